// The lucky wheel, which nothing in the game opens.
#include "desktop/Gallery.h"
#include "desktop/SampleWheel.h"
#include "frame/basics/Later.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "gacha/wheel/LuckyWheel.h"

namespace {

// The local shared pointer ends with this function, so the returned reference is good only while
// another owner keeps the window.
LuckyWheel& wheel() {
    fillSampleWheel();
    // Set before create(), so that the window can read them from its first step on.
    g_luckyWheel_adTimes = 3;
    g_luckyWheel_colorCom = "222", g_luckyWheel_typeCom = "ABC";
    const std::shared_ptr<LuckyWheel> window = LuckyWheel::create();
    window->createAdLottoBtn();
    window->updateRewardLayout();
    gallery::showOverShield(window, "LuckyWheel");
    return *window;
}

void withoutTickets() {
    // These come before wheel(), so they reach the window only as long as fillSampleWheel() leaves
    // them alone.
    g_player_lottoTicket_free = 0, g_totalItems = "0";
    wheel();
}

void claimingCoins() {
    LuckyWheel& window = wheel();
    const Canvas c(window);
    // Runs after this function has returned: the canvas is therefore copied, and the captured
    // reference means the window itself, not the local name for it.
    const auto claim = [&window, c] {
        c.in(c.box("popupGetRewardWindow", {.z = 100}))
            .picture("item", "LuckyWheel_prize1.png", {.at = {1.06f, 0.522f}, .height = 0.14f});
        window.claimEffect("G-500");
    };
    utils::runInDelay(claim, 2, &window);
}

const gallery::Lines lines{
    {"LuckyWheel", wheel},
    {"LuckyWheel/bigPrizes", [] { wheel().popupBigPrizeDetailLayout(); }},
    {"LuckyWheel/buy", withoutTickets, "tap paidLottoBtnLayout"},
    {"LuckyWheel/claim", claimingCoins, "wait 1"},
    {"LuckyWheel/lack", withoutTickets, "tap freeLottoBtnLayout"},
    {"LuckyWheel/records", wheel, "tap freeLottoBtnLayout; wait 8; tap 20,20; wait 1; tap recordBtnLayout"},
    {"LuckyWheel/rules", wheel, "tap qBtn"},
    {"LuckyWheel/trialVideo", [] { wheel().popupTempAdWindow([] {}, [] {}); }},
    {"LuckyWheel/video", wheel, "tap adLottoBtn"},
};

}  // namespace
