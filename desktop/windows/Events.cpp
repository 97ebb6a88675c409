// The events, and the poster for sharing.
#include "desktop/Gallery.h"
#include "events/meet/MeetInTown.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Screens.h"

namespace {

using gallery::byHub;

void unsignedToday() {
    g_activityTodaysigned = "0";
    byHub(OpenLayout::SignInEvent)();
}

void fullCard() {
    g_foodCollectorInfo = "2-5-0-3-50-0;0-1-0-1-1-1-0-1-1;2100;0;6;1";
    byHub(OpenLayout::FoodCollector)();
}

const gallery::Lines lines{
    {"ActivityLayout_signIn", unsignedToday},
    {"Championship", byHub(OpenLayout::Championship), "wait 2"},
    {"Championship/gift", byHub(OpenLayout::Championship), "wait 2; tap sv/No2/gift"},
    {"FoodCollector", byHub(OpenLayout::FoodCollector)},
    {"FoodCollector/full", fullCard, "tap lineRewarLayout3"},
    {"FoodCollector/rules", byHub(OpenLayout::FoodCollector), "tap tilteLayout/descBtn"},
    {"IceCreamDay", byHub(OpenLayout::IceCreamDay)},
    {"FoodFestival", byHub(OpenLayout::FoodFestival)},
    {"MeetInTown", byHub(OpenLayout::MeetInTown)},
    {"MeetInTown/poster", [] { MeetInTown::opneShareLayout(ShareSource::Settings); }},
};

}  // namespace
