// The events, and the poster for sharing.
#include "desktop/Gallery.h"
#include "engine/autoplay/Player.h"
#include "engine/stage/Director.h"
#include "engine/system/Settings.h"
#include "events/meet/MeetInTown.h"
#include "frame/basics/Later.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Social.h"
#include "net/Message.h"

namespace {

using gallery::byHub;

void unsignedToday() {
    // Set before the hub is asked, so the window finds the day unsigned however often this player
    // has signed in. byHub only makes an opener; the second pair of brackets runs it.
    g_activityTodaysigned = "0";
    byHub(OpenLayout::SignInEvent)();
}

void fullCard() {
    // Replaces what the server told of the card. The hub only gets a code here and opens the
    // window later, by which time the new text is in place.
    g_foodCollectorInfo = "2-5-0-3-50-0;0-1-0-1-1-1-0-1-1;2100;0;6;1";
    byHub(OpenLayout::FoodCollector)();
}

// Among fifty players; 0 is no place.
gallery::Opener rankChange(int former, int place) {
    return [=] {
        constexpr int Players = 50;
        // Cleared because the loop only appends; otherwise the fifty would follow the real
        // ranking.
        g_hardStarRankInfo.clear();
        for (int i = 0; i < Players; ++i) {
            // Places count from 1 and i from 0. With place 0 this is never true, so the player is
            // missing from the list.
            const bool own = i + 1 == place;
            // Entries are joined by commas, and the third number falls from 50 to 1. For place 4,
            // i is 3 and the entry is ",3-", the player's id and "-0-47-Me-100-0"; the first one
            // reads "0-900-0-50-Guest 0-100-0".
            g_hardStarRankInfo += numbered(i ? "," : "", i) + "-" + (own ? g_userID : numbered("90", i)) +
                                  numbered("-0-", Players - i) + (own ? "-Me" : numbered("-Guest ", i)) + "-100-0";
        }
        // The former place goes with the player's id, as in the id followed by "-12" for
        // rankChange(12, 4), and must be stored before the window opens.
        settings::setText("activityFormerRank", numbered(g_userID + "-", former));
        byHub(OpenLayout::Championship)();
    };
}

// A gift shows what it holds only while a finger rests on it, so this one is never lifted.
void lookIntoGift() {
    byHub(OpenLayout::MeetInTown)();
    const auto press = [] {
        // Both ends of the gesture are the same point, and a single step puts the finger down
        // there. If the gift isn't on the screen, place gives nothing and no finger is put down.
        if (const std::optional<Vec2> at = player::place("giftLayout1")) player::Gesture({{*at, *at}}, 1).step(0);
    };
    // The hub opens the window in its own time, so the press waits two seconds. That is longer
    // than the visit's first 0.7, which is why this line's script says "until popupFloatWindow".
    utils::runInDelay(press, 2, runningScene());
}

// The three changes of rank are a climb from 12 to 4, an entry from no place to 20 and a fall from
// 40 to none.
const gallery::Lines lines{
    {"ActivityLayout_signIn", unsignedToday},
    {"ActivityLayout_signIn/rules", byHub(OpenLayout::SignInEvent), "tap descBtn"},
    {"Championship", byHub(OpenLayout::Championship), "wait 2"},
    {"Championship/gift", byHub(OpenLayout::Championship), "wait 2; tap sv/No2/gift"},
    {"Championship/rules", byHub(OpenLayout::Championship), "wait 2; tap descBtn"},
    {"Championship/climb", rankChange(12, 4)},
    {"Championship/enter", rankChange(0, 20)},
    {"Championship/leave", rankChange(40, 0)},
    {"FoodCollector", byHub(OpenLayout::FoodCollector)},
    {"FoodCollector/full", fullCard, "tap lineRewarLayout3"},
    {"FoodCollector/rules", byHub(OpenLayout::FoodCollector), "tap tilteLayout/descBtn"},
    {"IceCreamDay", byHub(OpenLayout::IceCreamDay)},
    {"IceCreamDay/rules", byHub(OpenLayout::IceCreamDay), "tap descBtn"},
    {"IceCreamDay/tier", byHub(OpenLayout::IceCreamDay), "tap rewardLayout/item3/bg"},
    {"FoodFestival", byHub(OpenLayout::FoodFestival)},
    {"FoodFestival/rules", byHub(OpenLayout::FoodFestival), "tap descBtn"},
    {"FoodFestival/tier", byHub(OpenLayout::FoodFestival), "tap rewardLayout/item3/bg"},
    {"MeetInTown", byHub(OpenLayout::MeetInTown)},
    {"MeetInTown/gift", lookIntoGift, "until popupFloatWindow"},
    {"MeetInTown/rules", byHub(OpenLayout::MeetInTown), "tap descBtn"},
    {"MeetInTown/poster", [] { MeetInTown::opneShareLayout(ShareSource::Settings); }},
};

}  // namespace
