/*
 * Decides when a place may show an ad, asks the Java side to play it and pays out once Java
 * reports it. A rewarded video runs from play through rewardVideoState and sdkPlay to
 * giveEarnedReward, with _reward carrying the callback; a screen ad runs from playScreenAd to
 * screenAdState, with _screenAd in that role. Each of the two holds a single request, so a new one
 * replaces the one that waits. Ads tied to a place need fillAdData first, because they are looked
 * up by its id.
 */
#include "frame/services/AdManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "engine/stage/Scheduler.h"
#include "engine/system/Java.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/PerPlayer.h"
#include "frame/player/Prices.h"
#include "frame/windows/CommonLoadingLayout.h"
#include "frame/windows/Popups.h"
#include "net/OpenRequests.h"

namespace {

constexpr const char* Activity = "AppActivity";
constexpr const char* Waiting = "CommonLoadingLayout";
constexpr double ScreenAdGap = 900;  // seconds, and as many again for each that was shown
constexpr float RewardDelay = 0.1f;

// The videos' and the full-screen ads' states, as the Java side counts them.
namespace Video {
enum State { Loading = 0, Ready = 1, Watched = 2, Failed = 4, Skipped = 5, Closed = 6 };
}
namespace FullScreen {
enum State { Ready = 1, Failed = 2, Shown = 4 };
}

void giveReward(const java::Arguments&) {
    log::debug("这是rewardPart，开始处理奖励发放的操作");
    AdManager::getInstance()->sdkPlay();
}

// The fallback of -1 is no known state, and neither state handler acts on it.
const java::Export videoState("ZuvoNativeHelper", "rewardVideoAdState", [](const java::Arguments& arguments) {
    AdManager::getInstance()->rewardVideoState(java::integer(arguments, 0, -1));
});
const java::Export screenState("ZuvoNativeHelper", "interstitalAdState", [](const java::Arguments& arguments) {
    AdManager::getInstance()->screenAdState(java::integer(arguments, 0, -1));
});
const java::Export networkReward("csjAdHelper", "rewardPart", giveReward);
const java::Export publisherReward("mQarvHelper", "rewardQarvAD", giveReward);

}  // namespace

bool AdManager::_adDataFilled = false;

AdManager::AdManager() { init(); }

void AdManager::init() { _lastScreenAd = wallclock::now(); }

AdManager* AdManager::getInstance() {
    static AdManager manager;
    static const PerPlayer ofPlayer([] {
        // The contents are replaced in place, so pointers handed out earlier stay valid, while the
        // ad list, the counts and a pending reward are dropped.
        manager = AdManager();
        _adDataFilled = false;
    });
    return &manager;
}

void AdManager::fillAdData(int adID, const std::string& networkID) {
    _ads[adID] = {networkID};
    _adDataFilled = true;
}

// The lucky wheel has a counter of its own; the other places share one.
int AdManager::getRestTimes(int adID) const { return adID == LuckyWheel ? g_luckyWheel_adTimes : _restTimes; }

int AdManager::getAdCD(int adID) const {
    const auto found = _ads.find(adID);
    // The fraction is cut off: with 0.9 seconds left this is 0, and canPlay, which asks for less
    // than 1, already agrees. An unknown place also gives 0, which is why canPlay checks hasAdInfo
    // separately.
    return found == _ads.end() ? 0 : int(double(found->second.availableFrom) - wallclock::now());
}

bool AdManager::canPlay(int adID) const { return hasAdInfo(adID) && getRestTimes(adID) >= 1 && getAdCD(adID) < 1; }

const AdManager::AdInfo* AdManager::infoOrTip(int adID) const {
    const auto found = _ads.find(adID);
    if (found != _ads.end()) return &found->second;
    GlobalTipsLayer(getLanTextByCode("gui_didnotGetAdInfo"));
    return nullptr;
}

// --- Videos with a reward -----------------------------------------------------------------------------------------

void AdManager::play(int adID, int restSeconds, std::function<void()> onReward) {
    const AdInfo* const ad = infoOrTip(adID);
    if (!ad) return;
    // Only the rest period is checked here. How many ads the player has left is canPlay's
    // business, so ask that before offering the video.
    if (getAdCD(adID) >= 1) {
        log::debug("广告冷却中");
        return GlobalTipsLayer(getLanTextByCode("gui_ADInCD"));
    }
    // Stored before Java is called, so that its reports find the reward.
    _reward = {adID, restSeconds, std::move(onReward)};
    java::call(Activity, "csjRewardAds", {ad->networkID});
}

void AdManager::play(std::function<void()> onReward) {
    // The adID stays 0, which is none of the listed places, and no rest time is set. The shared
    // count of ads still goes down by one when the reward is given.
    _reward = {.give = std::move(onReward)};
    java::call(Activity, "playQarvAd");
}

void AdManager::sdkPlay() {
    // A report with no reward pending ends here, such as one that comes after the reward was taken
    // out.
    if (!runningScene() || !_reward.give) return;
    _reward.earned = true;
    giveEarnedRewardSoon();
}

// The scene may be paused meanwhile, or go.
void AdManager::giveEarnedRewardSoon() {
    scheduler::scheduleOnce(this, "reward", RewardDelay, [this](float) { giveEarnedReward(); });
}

void AdManager::giveEarnedReward() {
    // While the server can't be asked, this tries again every 0.1 seconds. _reward stays where it
    // is, and its earned flag keeps a Closed report from dropping it meanwhile.
    if (!_reward.earned) return;
    if (!openRequests::canAsk()) return giveEarnedRewardSoon();  // what it asks the server for would be lost
    // Taken out first: the reward may start the next ad, and what is reported after it doesn't count twice.
    const Reward reward = std::exchange(_reward, {});
    // A wheel ad lowers both its own counter and the shared one.
    if (reward.adID == LuckyWheel) --g_luckyWheel_adTimes;
    --_restTimes;
    if (const auto ad = _ads.find(reward.adID); ad != _ads.end())
        ad->second.availableFrom = std::int64_t(wallclock::now()) + reward.restSeconds;
    reward.give();
}

void AdManager::rewardVideoState(int state) {
    log::debug("激励视频回调：%d", state);
    switch (state) {
        // Opens the waiting window under a fixed name, by which the end states close it again.
        // Ready leaves it open while the video is being started.
        case Video::Loading:
            CommonLoadingLayout::popupLayout(getLanTextByCode("gui_ADLoading"), Waiting);
            break;
        case Video::Ready:
            java::call(Activity, "showVideoAd");
            break;
        case Video::Watched:
            CommonLoadingLayout::closeLayout(Waiting, false);
            giveReward({});
            break;
        case Video::Failed:
        case Video::Skipped:
        case Video::Closed:
            CommonLoadingLayout::closeLayout(Waiting, false);
            if (!_reward.earned) _reward = {};  // its window may be gone before the next video is watched
            break;
        default:
            break;
    }
}

// --- Ads around and in levels -------------------------------------------------------------------------------------

void AdManager::playScreenAd(int adID, std::function<void()> onSuccess, std::function<void()> onFailure) {
    const AdInfo* const ad = infoOrTip(adID);
    if (!ad) return;
    // Wraps the caller's callback so that an ad around levels counts only once it was really
    // shown. Other full-screen ads neither restart the wait nor lengthen it.
    const auto shown = [this, adID, onSuccess = std::move(onSuccess)] {
        if (onSuccess) onSuccess();
        if (adID != AroundLevels) return;
        ++_screenAdsShown;
        _lastScreenAd = wallclock::now();
    };
    _screenAd = {shown, std::move(onFailure)};
    java::call(Activity, "loadInterstitialAd", {ad->networkID});
}

void AdManager::screenAdState(int state) {
    // _screenAd is kept here, since Shown or Failed is still to come.
    if (state == FullScreen::Ready) return java::call(Activity, "ShowInterstitialAd");
    if (state != FullScreen::Failed && state != FullScreen::Shown) return;
    // Taken out before either callback runs, so a callback may request the next ad and a repeated
    // report finds nothing to call. Success waits for the next frame, failure is told at once.
    const auto [onSuccess, onFailure] = std::exchange(_screenAd, {});
    if (state == FullScreen::Shown && onSuccess) utils::runInNextFrame(onSuccess);
    if (state == FullScreen::Failed && onFailure) onFailure();
}

bool AdManager::shouldEnterGameAdPlay() const {
    if (g_ads_disAppear || !hasAdInfo(AroundLevels)) return false;
    const int player = getRechargePlayerType();
    if (player == 1 || player == 4) return false;
    // The wait grows with each ad shown: more than 900 seconds for the first, more than 2700 after
    // two. It counts from the last one, or from init when there was none.
    return wallclock::now() - _lastScreenAd > ScreenAdGap * (_screenAdsShown + 1);
}

void AdManager::playBannerAd(int adID) const {
    // Unlike the other ads, a banner without data is left out silently, with no tip to the player.
    const auto found = _ads.find(adID);
    if (found != _ads.end()) java::call(Activity, "loadAndShowBanner", {found->second.networkID, 370, 50, 0, 0});
}

void AdManager::closeBannerAd() const { java::call(Activity, "closeAdBanner"); }
