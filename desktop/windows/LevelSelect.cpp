// The level chooser, the random challenge, and their small windows.
#include "desktop/Gallery.h"
#include "engine/stage/Director.h"
#include "frame/basics/Later.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/services/AdManager.h"
#include "frame/windows/HubInterface.h"
#include "levelselect/ChoosePartLayout_UI.h"
#include "offers/StaminaLackLayout.h"
#include "profile/pets/PetAnims.h"

namespace {

using Chooser = ChoosePartLayout_UI;

// Makes an opener for the chooser on one stage and tab. The stage and tab are set first, then the
// shop progress is taken, and arrange has the last word before the window is built: with fewStars,
// g_player_allStars is 40 when the chooser is created. The default arrange is an empty lambda
// rather than an empty std::function, which would throw when called.
gallery::Opener chooser(
    int stage, int tab, std::function<void()> arrange = [] {}) {
    return [=] {
        g_game_stage = stage;
        g_choosePartClassifyBtnIndex = tab;
        takeShopProgress();
        arrange();
        // The first pair of parentheses makes the opener, the second runs it.
        gallery::overShield<Chooser>()();
    };
}

// Stands in for the state after a level, and runs before the two popup calls that need no chooser
// beneath them.
void afterLevel() {
    hideHubInterface();
    takeShopProgress();
}

// Runs the chooser's opener at once, because the stamina window is opened on the chooser, found by
// name in the running scene. The reference lets entries go on to play a pet's show or open a
// further window on it.
StaminaLackLayout& staminaLack() {
    chooser(1, Chooser::LevelTab)();
    return *StaminaLackLayout::checkAndOpenLayout(runningScene()->child("ChoosePartLayout_UI"));
}

// Only every other chooser offers it.
void offerMysteryGift() {
    // The flag, the filled ad and the ten remaining times are set before the first chooser is
    // created, since the loop looks for the gift as soon as a window exists.
    g_ad_couldMysteryGiftShow = true;
    AdManager::getInstance()->fillAdData(AdManager::MysteryGift, "network");
    AdManager::getInstance()->setRestTimes(10);
    std::shared_ptr<Chooser> window;
    // The pointer starts null, so at least one chooser is made. If the second one has the gift,
    // the loop stops with tries at 2; the first was released when window was reassigned. After
    // forty tries the last one is shown as it is.
    for (int tries = 0; tries < 40 && !(window && window->child("specialGfitLayout")); ++tries) {
        takeShopProgress();
        window = Chooser::create();
    }
    gallery::showOverShield(window, "ChoosePartLayout_UI");
}

const std::string Bought = "until ChoosePartLayout_UI 60";
const gallery::Opener challenge = gallery::byHub(OpenLayout::RandomChallenge);

// The server knows better and would let the player begin, so this is what its refusal opens.
void lackForChallenge() {
    // Both are emptied before the challenge opens, so the later tap on diamondBaseBtn finds no
    // diamonds to pay with.
    g_player_stamina = 0, g_player_diamond = 0;
    challenge();
    // The half second gives RandomChallengeLayout time to be in the scene; the lookup by name
    // happens when the delay ends, not now.
    utils::runInDelay([] { StaminaLackLayout::checkAndOpenLayout(runningScene()->child("RandomChallengeLayout")); },
                      0.5f);
}

// Entries without a script are shown as their opener leaves them. Where a lambda joins two steps
// with a comma, the left one is finished first, so afterLevel has run before the popup is made.
const gallery::Lines lines{
    {"ChoosePartLayout_UI", chooser(1, Chooser::LevelTab)},
    {"ChoosePartLayout_UI/teaHouse", chooser(14, Chooser::LevelTab)},
    {"ChoosePartLayout_UI/coffeeBar", gallery::owning(20, chooser(20, Chooser::LevelTab)), Bought},
    {"ChoosePartLayout_UI/coffeeBarMachines", gallery::owning(20, chooser(20, Chooser::MachineTab)), Bought},
    {"ChoosePartLayout_UI/materials", chooser(1, Chooser::MaterialTab)},
    {"ChoosePartLayout_UI/machines", chooser(14, Chooser::MachineTab)},
    {"ChoosePartLayout_UI/mysteryGift", offerMysteryGift, "until specialGfitLayout; wait 1.5"},
    {"ChoosePartLayout_UI/exchange", chooser(1, Chooser::MaterialTab), "tap exchangeBtn"},
    {"ChoosePartLayout_UI/fewStars", chooser(1, Chooser::LevelTab, [] { g_player_allStars = 40; }),
     "scrollto createPart38; tap createPart38"},
    {"ChoosePartLayout_UI/fewCoins", chooser(1, Chooser::MachineTab, [] { g_player_currency = 20; }), "tap lvlUpBtn"},
    {"ChoosePartLayout_UI/fewDiamonds",
     chooser(1, Chooser::MachineTab, [] { g_player_currency = g_player_diamond = 0; }),
     "tap lvlUpBtn; tap goldLackWindow/buyBtn"},
    {"ChoosePartLayout_UI/continue", [] { afterLevel(), Chooser::popupContinueLayout(1, 6); }},
    {"ChoosePartLayout_UI/upgradesOnly", [] { afterLevel(), Chooser::popupUpgradeLayout(); }},
    {"RandomChallengeLayout_UI", challenge},
    {"RandomChallengeLayout_UI/noExtraRewards", [] { g_player_extraRewardTime = 0, challenge(); }, "tap beginBtn"},
    {"RandomChallengeLayout_UI/noStamina", lackForChallenge, "until energyLackWindow"},
    {"RandomChallengeLayout_UI/fewDiamonds", lackForChallenge, "until energyLackWindow; wait 0.7; tap diamondBaseBtn"},
    {"StaminaLackLayout", staminaLack},
    {"Pet200003Anim", [] { Pet200003Anim::play(&staminaLack()); }, "wait 1.7"},
    {"StaminaLackLayout/time", [] { staminaLack().createUpStaminaWindow(StaminaGift::ExtraStaminaTime); }},
    {"StaminaLackLayout/celebration", [] { staminaLack().popupStaminaUpAnimLayout(StaminaGift::StaminaCap8, {}); }},
};

}  // namespace
