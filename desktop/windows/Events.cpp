// The events, and the poster for sharing.
#include "desktop/Gallery.h"
#include "engine/system/Settings.h"
#include "events/meet/MeetInTown.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Social.h"
#include "net/Message.h"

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

// Among fifty players; 0 is no place.
gallery::Opener rankChange(int former, int place) {
    return [=] {
        constexpr int Players = 50;
        g_hardStarRankInfo.clear();
        for (int i = 0; i < Players; ++i) {
            const bool own = i + 1 == place;
            g_hardStarRankInfo += numbered(i ? "," : "", i) + "-" + (own ? g_userID : numbered("90", i)) +
                                  numbered("-0-", Players - i) + (own ? "-Me" : numbered("-Guest ", i)) + "-100-0";
        }
        settings::setText("activityFormerRank", numbered(g_userID + "-", former));
        byHub(OpenLayout::Championship)();
    };
}

const gallery::Lines lines{
    {"ActivityLayout_signIn", unsignedToday},
    {"Championship", byHub(OpenLayout::Championship), "wait 2"},
    {"Championship/gift", byHub(OpenLayout::Championship), "wait 2; tap sv/No2/gift"},
    {"Championship/climb", rankChange(12, 4)},
    {"Championship/enter", rankChange(0, 20)},
    {"Championship/leave", rankChange(40, 0)},
    {"FoodCollector", byHub(OpenLayout::FoodCollector)},
    {"FoodCollector/full", fullCard, "tap lineRewarLayout3"},
    {"FoodCollector/rules", byHub(OpenLayout::FoodCollector), "tap tilteLayout/descBtn"},
    {"IceCreamDay", byHub(OpenLayout::IceCreamDay)},
    {"FoodFestival", byHub(OpenLayout::FoodFestival)},
    {"MeetInTown", byHub(OpenLayout::MeetInTown)},
    {"MeetInTown/poster", [] { MeetInTown::opneShareLayout(ShareSource::Settings); }},
};

}  // namespace
