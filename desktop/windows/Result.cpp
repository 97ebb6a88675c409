// Before and after a level.
#include "desktop/Gallery.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "level/gameScene.h"
#include "levelui/result/ResultLayout_UI.h"

namespace {

using Setup = std::function<void()>;

// Opens a level of shop 1 with the given pets in use, set beforehand so that the banner can reckon
// with them. The capture copies the pointer and not the text, so pets must outlive the opener, as
// string literals do.
gallery::Opener banner(int level, const char* pets) {
    return [=] {
        g_player_usingPet = pets;
        gallery::openLevel(1, level);
    };
}

// Without playing: the server knows nothing of it.
gallery::Opener result(
    int level, int stars, Setup setup = [] {}) {
    return [=] {
        gallery::openLevel(1, level);
        gameScene& scene = *gameScene::_instance;
        // Taken out so that it does not share the scene with the result.
        scene.removeChild("myLayout");
        g_game_finishStar = stars;
        g_earnedCoins = 350, g_comboReward = 50, g_game_finishNum = 42;
        // The coins are added here because no level was played to add them: a player with 1000 has
        // 1350 when the window is created. The combo reward of 50 is not added.
        g_player_currency += g_earnedCoins;
        g_game_getToolNum = g_game_getTileID = "0";
        // Zero stars means a lost level, here and again in the call to create.
        g_game_resulrCreate = stars > 0 ? Pending::Nothing : Pending::LoseWindow;
        // Runs after the defaults and before the window is created, so a setup can replace what
        // was set above and the window still finds it.
        setup();
        const auto window = ResultLayout_UI::create(stars > 0);
        window->setPosition(visibleSize().center());
        scene.addChild(window, 999999, ResultLayout_UI::Name);
    };
}

// As a setup it replaces the "0" that result gave to tool and tile with "2" and "4001".
void withEverything() {
    g_game_getToolNum = "2", g_game_getTileID = "4001", g_game_isGetStamina = true;
    g_player_usingPet = "200004,200006,200010", g_player_usingSkin = "104";
    g_game_petAddGold = 30, g_game_tips = 12;
}

// Leaves the other defaults alone, so tool and tile stay at "0".
void withDiamonds() { g_player_usingPet = "200000", g_game_petAddDiamond = 3; }

void withoutStamina() {
    // The opener is made and run at once, because the next line needs the window in the scene. It
    // is found by the same Name constant it was added under.
    result(13, 2, [] { g_player_stamina = 0, g_player_diamond = 0; })();
    gameScene::_instance->child<ResultLayout_UI>(ResultLayout_UI::Name)->createEnergyLackWindow();
}

// Entries that share an opener show stages of one path: "everything" waits for the full result,
// "leaving" then taps its close button. The "lost" entry passes 0 stars and gives the reason in
// its setup.
const gallery::Lines lines{
    {"StartBannerLayout_UI", banner(5, "0")},
    {"StartBannerLayout_UI/rule", banner(21, "0")},
    {"StartBannerLayout_UI/time", banner(5, "200002"), "wait 1"},
    {"StartBannerLayout_UI/guests", banner(4, "200008"), "wait 0.6"},
    {"StartBannerLayout_UI/song", banner(5, "200005"), "wait 0.6"},
    {"StartBannerLayout_UI/tips", banner(5, "200006"), "wait 0.6"},
    {"StartBannerLayout_UI/guest", banner(4, "200007"), "wait 0.6"},
    {"StartBannerLayout_UI/patience", banner(5, "200009"), "wait 0.6"},
    {"StartBannerLayout_UI/combo", banner(5, "200010"), "wait 0.6"},
    {"ResultLayout_UI", result(13, 2), "wait 2"},
    {"ResultLayout_UI/everything", result(13, 3, withEverything), "wait 3"},
    {"ResultLayout_UI/leaving", result(13, 3, withEverything), "wait 3; tap SettlementLayout/closeBtn"},
    {"ResultLayout_UI/hard", result(1, 4, [] { g_game_enterType = Entry::Hard; }), "wait 3"},
    {"ResultLayout_UI/diamonds", result(13, 1, withDiamonds), "wait 1.5"},
    {"ResultLayout_UI/next", result(12, 3), "wait 2; tap successLayout/continueBtn"},
    {"ResultLayout_UI/lost", result(21, 0, [] { g_game_getFail = Fail::CustomerLeft; }), "wait 2.5"},
    {"ResultLayout_UI/noStamina", withoutStamina, "wait 2"},
    {"ResultLayout_UI/fewDiamonds", withoutStamina, "wait 2; tap diamondBaseBtn"},
    {"HardWindowLayout", gallery::byHub(OpenLayout::HardLevelTips), "wait 1.5"},
};

}  // namespace
