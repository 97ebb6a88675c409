// What the days, the tasks and the events give.
#include "engine/base/Clock.h"
#include "engine/nodes/Label.h"
#include "fates/Fates.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Story.h"

namespace {

// The veteran has signed today.
void comeTomorrow(Fates& f) {
    // The server's day moves on first. Then the game forgets what it knew of signing in, so the
    // arrival must tell it anew, and the window for the new day can come up.
    f.server().command("clock +1d");
    g_signedStatus.clear();
    g_dailySignFinish = false;
    f.arriveGreeted();
    f.play(2);
}

const std::vector<Deed> signIn{
    {.name = "SignsIn",
     .request = 924,
     .open = comeTomorrow,
     .act = [](Fates& f) { f.tap("ItemBaseBtn"), f.play(1.5f); },
     .leave = [](Fates&) {},  // the window has gone by itself
     .then =
         [](Fates& f, bool happened) {
             f.dismissPopups();
             // Judges the game's own memory first. After that a second arrival on the same day
             // shows whether the offer is gone or still there.
             EXPECT_EQ(g_today_signed, happened ? "1" : "0");
             f.arriveGreeted();
             f.play(2);
             EXPECT_EQ(f.shows("ItemBaseBtn"), !happened) << "the day that is paid is offered again, or the other not";
             // If the day wasn't paid, it is signed now, which shows that a failed attempt can be
             // made good. The reward has to be taken before the button to return is pressed.
             if (!happened) f.tap("ItemBaseBtn"), f.play(3), f.takeRewards(), f.press("ReturnBtn");
             f.dismissPopups();
         },
     .changes = {"signedDays", "diamonds"}},
};

INSTANTIATE_TEST_SUITE_P(SignIn, Deeds, testing::ValuesIn(signIn), nameOfDeed);

// --- Tasks -------------------------------------------------------------------------------------------------------

void openTasks(Fates& f, int tab) {
    // The tabs belong to the window, so half a second is played for it to open before one is
    // pressed. Tab 0 holds the main tasks, tab 1 the daily ones.
    f.press("missionBtn");
    f.play(0.5f);
    f.press("tabbarLayout" + std::to_string(tab));
}

// Set by the act of ClaimsAMainTask and read by its check afterwards. It lives out here because
// the functions of a row share nothing but the Fates they are given.
std::string claimedTask;  // as the window tells it

const std::vector<Deed> tasks{
    {.name = "ClaimsADailyTask",
     .request = 1001,
     .open =
         [](Fates& f) {
             // Three won levels make a daily task ready to be claimed. They are told to the server
             // before the window opens, so the window already shows the button.
             announce(f.server().player(), {devserver::Deed::WonLevel, 3});
             openTasks(f, 1);
         },
     .act = [](Fates& f) { f.tap("dailyTaskItemLayout0/rewardBtn"); },
     .then =
         [](Fates& f, bool happened) {
             // Looks at whatever is on the screen at the moment of the call, so it is asked once
             // in the old window and once in the new.
             const auto isClaimed = [] { return player::find("rewardClaimedMark") != nullptr; };
             f.takeRewards();
             // The window may have survived the deed. If so it must already show the outcome,
             // without being opened again; then it is closed, so that the next one is built from
             // scratch.
             if (player::find("tabbarLayout1")) {
                 EXPECT_EQ(isClaimed(), happened) << "in the same window";
                 f.closeFront();
             }
             f.play(1);
             openTasks(f, 1);
             EXPECT_EQ(isClaimed(), happened);
         },
     .changes = {"today.claimedTasks"},
     .isOneOfMany = true},
    {.name = "ClaimsAMainTask",
     .request = 1009,
     .open = [](Fates& f) { openTasks(f, 0); },
     .act = [](Fates& f) { claimedTask = f.node<Label>("desc").text(), f.tap("goBtn"); },
     .then =
         [](Fates& f, bool happened) {
             f.takeRewards();
             f.play(2);
             if (!player::find("tabbarLayout0")) openTasks(f, 0);
             // A claimed task is gone from the list, and one that failed is still offered under
             // the same text.
             EXPECT_EQ(f.sees(claimedTask), !happened);
         },
     .changes = {"unclaimedTasks", "diamonds"},
     .isOneOfMany = true},
    {.name = "ClaimsAnAchievement",
     .request = 1003,
     .open = [](Fates& f) { f.ask(OpenLayout::Achievements), f.play(0.5f); },
     .act = [](Fates& f) { f.tap("myLayout0/reward"); },
     .then =
         [](Fates& f, bool) {
             f.takeRewards();
             if (!player::find("AchievementLayer")) f.ask(OpenLayout::Achievements), f.play(0.5f);
             // Doesn't ask whether the deed happened: game and server must hold the same list in
             // either case.
             EXPECT_EQ(g_playerAchRewarded, f.server().player().text("achievements"));
         },
     .changes = {"achievements", "diamonds"},
     .isOneOfMany = true},
    {.name = "TakesStaminaFromTheBottle",
     .request = 1027,
     .open = [](Fates& f) { f.press("staminaBtn"); },
     .act = [](Fates& f) { f.tap("getBtn"); },
     .changes = {"staminaInBottle"},
     .isOneOfMany = true,
     .prepare = [](Fates& f) { f.server().player().set("stamina", 2); }},
};

INSTANTIATE_TEST_SUITE_P(Tasks, Deeds, testing::ValuesIn(tasks), nameOfDeed);

// --- Events

auto visit(int window) {
    // Also used after the deed, to open a window again that has been closed. The half second lets
    // its content appear.
    return [window](Fates& f) { f.ask(window), f.play(0.5f); };
}

// Makes the row for a button in an event's window. If the deed failed, its check taps the same
// button again and wants a new request to reach the server; if it succeeded, the comparison named
// in changes is enough.
Deed event(std::string name, int request, int window, std::string button, std::vector<std::string> changes) {
    return {.name = std::move(name),
            .request = request,
            .open = visit(window),
            .act = [button](Fates& f) { f.tap(button); },
            .then =
                [window, button](Fates& f, bool happened) {
                    f.takeRewards();
                    // The close button stands for the window: without it the window has gone and
                    // must be opened before the button can be tried.
                    if (!player::find("content/closeBtn")) visit(window)(f);
                    if (happened) return;
                    // Counted after the window is back, because opening it may send requests of
                    // its own, and these mustn't pass for the second try.
                    const size_t asked = f.server().requests().size();
                    f.tap(button);
                    f.play(0.3f);
                    EXPECT_GT(f.server().requests().size(), asked) << "it can't be tried again";
                    f.takeRewards();
                },
            .changes = std::move(changes)};
}

// Takes the row by value, marks it and hands it back, so it can be wrapped around event() inside
// the table. The helpers below do the same, but each of them replaces prepare, so two of those
// can't be combined on one row.
Deed oneOfMany(Deed deed) {
    deed.isOneOfMany = true;
    return deed;
}

Deed withTiers(Deed deed) {
    // Eleven levels and forty stars are put on the server's account before the player arrives at
    // the window, so a reward can be taken at once.
    deed.prepare = [](Fates& f) {
        announce(f.server().player(), {devserver::Deed::WonLevel, 11});
        announce(f.server().player(), {devserver::Deed::WonStars, 40});
    };
    return deed;
}

Deed withTomorrow(Deed deed) {
    // Without this entry the server takes today's reward of the event as not yet given.
    deed.prepare = [](Fates& f) { f.server().player().forget("today.eventSignedDays"); };
    return deed;
}

Deed withTwoLines(Deed deed) {
    // The cells and the lines are set together, as the lines to be claimed follow from the cells
    // that are stamped.
    deed.prepare = [](Fates& f) {
        f.server().player().set("stampedCells", "123456");
        f.server().player().set("stampLines", "0100");
    };
    return deed;
}

// Enough for the next two.
Deed withPoints(Deed deed) {
    deed.prepare = [](Fates& f) { f.server().player().set("meetPoints", 8); };
    return deed;
}

// An empty list of changes means that the row names no field of the record. Rows that don't fit
// event() are written out: the gift of the week card comes with the arrival and not from a button,
// and the poster is shared from a window within a window.
const std::vector<Deed> events{
    withTomorrow(event("SignsTheEvent", 891, OpenLayout::SignInEvent, "claim/btn", {"eventSignedDays"})),
    event("EarnsAStamp", 893, OpenLayout::FoodCollector, "taskItem3/claimBtn", {"stampChances"}),
    oneOfMany(event("Stamps", 894, OpenLayout::FoodCollector, "stampBtnLayout/btn", {"stampedCells"})),
    withTwoLines(event("ClaimsTwoLines", 895, OpenLayout::FoodCollector, "lineRewarLayout2", {"stampLines", "coins"})),
    withTiers(event("FeedsTheIceCream", 901, OpenLayout::IceCreamDay, "rewardLayout/item1/bg", {})),
    withTiers(event("FeedsTheFestival", 1016, OpenLayout::FoodFestival, "rewardLayout/item1/bg", {})),
    event("Assists", 803, OpenLayout::MeetInTown, "task2/assistBtn", {}),
    {.name = "TakesTheWeekCardsGift",
     .request = 1008,
     .open = [](Fates& f) { f.server().player().set("weekCardUntil", int64_t(wallclock::now()) + 90000); },
     .act =
         [](Fates& f) {
             // The arrival itself is the deed. Other windows may come first, so one is closed each
             // second until the request has been sent, for 12 s at most.
             f.arriveGreeted();
             for (int i = 0; i < 12 && f.timesAsked(1008) == 0; ++i) f.play(1), f.closeFront();
         },
     .leave = [](Fates&) {},
     .then = [](Fates& f, bool) { f.dismissPopups(); },
     .changes = {"today.weekCardGift"},
     .except = {"DeadLine"}},  // the arrival, which brings it, waits for the next link
    {.name = "SharesThePoster",
     .request = 807,
     .open = [](Fates& f) { f.ask(OpenLayout::MeetInTown), f.play(0.5f), f.tap("content/share"), f.play(0.5f); },
     .act = [](Fates& f) { f.tap("shareLayout/shareBtn0"), f.play(4); },
     .then = [](Fates&, bool happened) { EXPECT_EQ(g_share_isGotWeeklyReward, happened); },
     .changes = {"sharedUntil", "diamonds"},
     .isOneOfMany = true},
    event("OpensASharedGift", 801, OpenLayout::MeetInTown, "giftLayout0", {"meetClaimed"}),
    withPoints(event("BuysAnOffer", 801, OpenLayout::MeetInTown, "claimState", {"meetClaimed", "meetPoints"})),
};

INSTANTIATE_TEST_SUITE_P(Events, Deeds, testing::ValuesIn(events), nameOfDeed);

}  // namespace
