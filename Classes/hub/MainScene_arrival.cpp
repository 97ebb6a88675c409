// The popups that greet the player, one after the other; the town can't be touched until the last has gone.
#include "data/goods/Products.h"
#include "engine/system/Settings.h"
#include "frame/basics/Later.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Time.h"
#include "frame/basics/Touches.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/player/Activities.h"
#include "frame/player/Ownership.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/TaskQueue.h"
#include "frame/windows/WoxletActivityLayout.h"
#include "hub/HubCodes.h"
#include "hub/MainScene.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "map/MapLayout.h"
#include "net/OpenRequests.h"
#include "offers/GiftOffers.h"
#include "offers/NewInShopLayout.h"
#include "shop/QuickBuyShopLayout.h"

namespace {

// Names both the task in the queue and the timer that gives up on the reply.
constexpr const char* WeekCard = "ClaimWeekCard";
constexpr float WeekCardPatience = 10;
constexpr const char* CleaningPet = "200001";

// One row of the arrival's list. Whether it is due is settled when the list is built, while begin
// runs only when the queue comes to it.
struct Popup {
    const char* task;  // the window finishes it by this name
    bool due;
    std::function<bool()> begin;  // false: nothing has come of it that would finish the task
};

template <class Window>
std::function<bool()> popUp(const char* name = "") {
    // Only the pointer is captured, so the name must outlive the queue's run, as a literal does.
    return [name] {
        const auto window = Window::create();
        if (window) window->openLayout(name, AboveAllWindows);
        return window != nullptr;
    };
}

// --- Activities open by themselves once a day ---------------------------------------------------------------------

std::string autoOpenKey() { return g_userID + "_autoOpenData"; }

// The key holds the user's id, so each account on a device has its own day.
bool haveOpenedToday() {
    g_autoOpenData = settings::getText(autoOpenKey());
    return g_autoOpenData == utils::getShortDate();
}

void noteOpenedToday() {
    if (!haveOpenedToday()) settings::setText(autoOpenKey(), utils::getShortDate());
}

}  // namespace

// Queues the rows that are due in the order of the table. A begin that returns true leaves its
// task open until something finishes it by name; false finishes it at once. RemoveTouchBlocker has
// to stay last and be due each time, since it gives back the touches that are blocked at the end
// here.
void MainScene::addAutoTask() {
    const auto window = [this](int code) { return [this, code] { return greetWith(code); }; };
    // Two rows share this value, so that the day is noted in the queue only when the festival was
    // due to open.
    const bool festival =
        !g_mainRemainAppearActivity.empty() && !haveOpenedToday() && isActivityOpening(Activity::FoodFestival);
    const auto cleanTown = [this] { return mapLayer()->checkCleanAllTrash(), true; };

    // clang-format off
    const Popup popups[] = {
        {"WoxletActivity", WoxletActivityLayout::canOpen(), popUp<WoxletActivityLayout>()},
        {"SignIn", g_today_signed == "0", window(OpenLayout::DailySignIn)},
        {"Rank", true, window(OpenLayout::RankChange)},
        {"NewInShop", NewInShopLayout::canOpen(), popUp<NewInShopLayout>()},
        {WeekCard, true, [this] { return claimWeekCard(); }},
        {"PetCleanAllTrash", isPetUsing(CleaningPet) && mapLayer(), cleanTown},
        {"QuickBuyShop", QuickBuyShopLayout::canPopupToday(), [] { return QuickBuyShopLayout::checkAndOpenLayout(), true; }},
        {"DailyGift", DailyGiftLayout::canPopupToday(), popUp<DailyGiftLayout>("DailyGiftLayout")},
        {"ActivityFoodFestival", festival, window(OpenLayout::FoodFestival)},
        {"SaveAutoOpenData", festival, [] { return noteOpenedToday(), false; }},
        {"RemoveTouchBlocker", true, [this] { return endArrival(), false; }},
    };
    // clang-format on
    for (const Popup& popup : popups) {
        if (!popup.due) continue;
        // The row is copied, because the table is gone by the time the queue runs this.
        TaskQueue::getInstance()->addTask(popup.task, [popup] {
            if (!popup.begin()) TaskQueue::getInstance()->finishTask(popup.task);
        });
    }

    // Must be set before the queue starts: endArrival slides the interface in only when it finds
    // Greeting here.
    _arrival = Arrival::Greeting;
    if (mainInterface()) utils::blockTouch(mainInterface(), -1);
    blockMap(true);
}

void MainScene::onLoadingFinish() {
    if (_quiet) g_openSpecificLayout = OpenLayout::None;
    // A quiet hub, or a player who hasn't finished the story task for the whole hub, gets no
    // popups and goes straight to the end of the arrival.
    if (!_quiet && taskFinish(StoryTask::WholeHub)) {
        addAutoTask();
        TaskQueue::getInstance()->startRun();
    } else {
        endArrival();
        g_currentLayout = "mainScene";
    }
}

// At once, so that no reply's own request for a window can take this one's place.
bool MainScene::greetWith(int window) {
    // The window takes the place of a request that was already waiting. Only one for the hard
    // level tips is put back afterwards.
    const int waiting = std::exchange(g_openSpecificLayout, window);
    const bool opened = openCertainLayout();
    if (waiting == OpenLayout::HardLevelTips) g_openSpecificLayout = waiting;  // a level's result asked for it
    return opened;
}

void MainScene::endArrival() {
    // Without a greeting the state goes from Loading to Over, and the interface isn't slid in.
    if (std::exchange(_arrival, Arrival::Over) == Arrival::Greeting) slideInterface(true);
    if (mainInterface()) utils::enableTouch(mainInterface());
    blockMap(false);
    g_dailySignFinish = true;  // also where the server has never said how the sign-in stands
}

// What the loading screen has left to do comes with the next frame.
bool MainScene::isFree() const { return _arrival == Arrival::Over && !g_sceneInited; }

void MainScene::noteActivitiesShown() {
    // Asked each frame, but acts once a hub. It covers the day on which no activity is left to
    // appear, when the festival's rows aren't due and so don't note it.
    if (_activitiesShown || !g_remainLimt || !g_mainRemainAppearActivity.empty()) return;
    _activitiesShown = true;
    noteOpenedToday();
}

// --- The week card's daily gift -------------------------------------------------------------------------------------

void MainScene::finishWeekCard() { TaskQueue::getInstance()->finishTask(WeekCard); }

bool MainScene::claimWeekCard() {
    requestFor(this, 1008, RechargePointDataMgr::getInstance()->getIDByName("WeeklyCard"));
    // The task stays open until the reply comes. Without one this timer finishes it after 10
    // seconds, so that the popups behind it aren't held up.
    scheduleOnce(WeekCard, WeekCardPatience, [](float) { finishWeekCard(); });
    return true;
}

void MainScene::receiveWeekCard(const Reply& reply) {
    // Stopped first, or it could finish the task while the gift's window still stands.
    unschedule(WeekCard);
    const bool claimedBefore = reply.text(1) == "2";
    // A granted claim needs 7 fields, as field 6 is read below; one claimed before needs 5, for
    // field 4; another refusal needs none. A reply that is too short ends the task and leaves the
    // stored time as it was.
    if (reply.size() < (reply.ok() ? 7 : claimedBefore ? 5 : 0)) return finishWeekCard();

    const auto secondsIn = [&](size_t field) { return std::int64_t(reply.integer(field, -1)); };
    g_player_weekCardRestTime = reply.ok() ? secondsIn(6) : claimedBefore ? secondsIn(4) : -1;
    g_lastGetWeekCardRestTime = utils::getNow();

    ActivityGetRewardLayout* const gift = reply.ok() ? ActivityGetRewardLayout::popupGetRewardWindow(Gains{
                                                           .diamonds = reply.integer(4), .coins = reply.integer(5)})
                                                     : nullptr;
    // With a gift the queue goes on when the player closes its window, without one at once.
    gift ? gift->setOnCloseCb(finishWeekCard) : finishWeekCard();
}
