// The level chooser, the random challenge, and their small windows.
#include "desktop/Gallery.h"
#include "engine/stage/Director.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "levelselect/ChoosePartLayout_UI.h"
#include "levelselect/RandomChallengeLayout_UI.h"
#include "offers/StaminaLackLayout.h"

namespace {

using Chooser = ChoosePartLayout_UI;

gallery::Opener chooser(
    int stage, int tab, std::function<void()> arrange = [] {}) {
    return [=] {
        g_game_stage = stage;
        g_choosePartClassifyBtnIndex = tab;
        takeShopProgress();
        arrange();
        gallery::overShield<Chooser>()();
    };
}

void challenge() { gallery::showOverShield(RandomChallengeLayout_UI::create(), "RandomChallengeLayout"); }

StaminaLackLayout& staminaLack() { return *StaminaLackLayout::checkAndOpenLayout(runningScene()); }

const gallery::Lines lines{
    {"ChoosePartLayout_UI", chooser(1, Chooser::LevelTab)},
    {"ChoosePartLayout_UI/teaHouse", chooser(14, Chooser::LevelTab)},
    {"ChoosePartLayout_UI/materials", chooser(1, Chooser::MaterialTab)},
    {"ChoosePartLayout_UI/machines", chooser(14, Chooser::MachineTab)},
    {"ChoosePartLayout_UI/exercise", chooser(1, Chooser::ExerciseTab)},
    {"ChoosePartLayout_UI/exchange", chooser(1, Chooser::MaterialTab), "tap exchangeBtn"},
    {"ChoosePartLayout_UI/fewStars", chooser(1, Chooser::LevelTab), "scrollto createPart38; tap createPart38"},
    {"ChoosePartLayout_UI/fewCoins", chooser(1, Chooser::MachineTab, [] { g_player_currency = 20; }), "tap lvlUpBtn"},
    {"ChoosePartLayout_UI/fewDiamonds",
     chooser(1, Chooser::MachineTab, [] { g_player_currency = g_player_diamond = 0; }),
     "tap lvlUpBtn; tap goldLackWindow/buyBtn"},
    {"ChoosePartLayout_UI/continue", [] { takeShopProgress(), Chooser::popupContinueLayout(1, 6); }},
    {"ChoosePartLayout_UI/upgradesOnly", [] { takeShopProgress(), Chooser::popupUpgradeLayout(); }},
    {"RandomChallengeLayout_UI", challenge},
    {"RandomChallengeLayout_UI/noExtraRewards", [] { g_player_extraRewardTime = 0, challenge(); }, "tap beginBtn"},
    {"StaminaLackLayout", staminaLack},
    {"StaminaLackLayout/time", [] { staminaLack().createUpStaminaWindow(StaminaGift::ExtraStaminaTime); }},
    {"StaminaLackLayout/celebration", [] { staminaLack().popupStaminaUpAnimLayout(StaminaGift::StaminaCap8, {}); }},
};

}  // namespace
