// A level, and what lies over it.
#include "desktop/Cook.h"
#include "desktop/Gallery.h"
#include "frame/basics/Later.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/globals/Story.h"
#include "level/Props.h"
#include "level/SendingPage.h"
#include "level/gameScene.h"
#include "levelui/TopMidResourceLayout_UI.h"

namespace {

// Opens levels for show, some with a cook at work, some with a window, a tutorial or a loss
// brought about on purpose. An opener sets the globals, calls gallery::openLevel and, where more
// is needed, acts on gameScene::_instance, which that call has to have filled. The table pairs a
// name with an opener and a script of steps; building it makes closures and opens no level. The
// strings stand above the table because objects in one file are initialised in the order they are
// written.
const std::string Begun = "wait 5;";
// Scripts are joined by plain concatenation, hence the closing semicolon: an entry adding "tap
// returntownBtn" waits 5, taps pauseBtn, then taps that.
const std::string Paused = Begun + "tap pauseBtn;";

// Captures both numbers by value, since the opener runs after this call has returned. Cook::join
// comes last because it takes the scene that openLevel made.
gallery::Opener cooked(int shop, int level) {
    return [=] {
        g_itemChoosenVec = {Prop::DoubleCoins, Prop::NeverSpoil};
        gallery::openLevel(shop, level);
        Cook::join(*gameScene::_instance);
    };
}

// The level records are emptied before the level opens, so it finds no earlier result in them.
gallery::Opener forTheFirstTime(int shop, int level) {
    return [=] {
        g_playerStageLvlInfos.clear();
        gallery::openLevel(shop, level);
    };
}

// The list leaves out 100004 and 100006, the two props whose addBTn the scripts tap.
void withFewProps() {
    g_totalItems = "100001-2,100005-12,100003-1,100002-4";
    g_player_diamond = 16;
    g_itemChoosenVec = {Prop::NeverSpoil};
    gallery::openLevel(1, 15);
}

// Both changes must precede withFewProps, which opens the level. std::erase does nothing if "1035"
// is absent.
void withLockedProps() {
    g_openTaskUnlockStatus = false;
    std::erase(g_playerUnlockTaskList, "1035");
    withFewProps();
}

// As soon as the banner has gone.
gallery::Opener lostAtOnce(int level) {
    return [=] {
        gallery::openLevel(1, level);
        const auto lose = [] {
            g_game_advertisementAppearTime = 8;  // the video comes by chance, and for certain after so many offers
            // Read when the delay is over, so the limit type is that of the level just opened; the
            // value must stand before reduceLimitNum works on it.
            g_game_limitRemains = g_game_limitType == Limit::Customers ? 0 : -1;
            gameScene::_instance->child<TopMidResourceLayout_UI>("goalLayout")->reduceLimitNum();
        };
        utils::runInDelay(lose, 5, gameScene::_instance);
    };
}

void withoutAnswer() {
    gallery::openLevel(1, 5);
    const std::shared_ptr<SendingPage> page = SendingPage::create();
    page->offerWayOut([] { gameScene::_instance->enterMainScene(); });
    page->setPosition(visibleSize().center());
    gameScene::_instance->addChild(page, 9999998, "loadingPage");
}

// The two "lack" entries differ in order: withFewProps sets 16 diamonds, so the zero has to follow
// it, while lostAtOnce leaves diamonds alone and the zero can come first.
const gallery::Lines lines{
    {"gameScene", cooked(1, 30), "wait 25"},
    {"gameScene/milkTea", cooked(14, 36), "wait 25"},
    {"gameScene/coffee", gallery::owning(20, cooked(20, 36)), "until frontLayout 60; wait 25"},
    {"SendingPage", withoutAnswer, Begun},
    {"CookTutorialLayout", forTheFirstTime(1, 1), "until dialog; wait 0.5; tap 240,135; until finger"},
    {"CookTutorialLayoutNew", forTheFirstTime(14, 1), "until dialog; wait 0.5; tap 240,135; until finger"},
    {"CookTutorialLayoutNew/coffee", gallery::owning(20, forTheFirstTime(20, 1)),
     "until dialog 60; wait 0.5; tap 240,135; until finger"},
    {"InGameSettingLayout_UI", withFewProps, Paused + "tap prop100003"},
    {"InGameSettingLayout_UI/leave", withFewProps, Paused + "tap returntownBtn"},
    {"InGameSettingLayout_UI/buy", withFewProps, Paused + "tap PauseLayout/prop100006/addBTn"},
    {"InGameSettingLayout_UI/lack", withFewProps, Paused + "tap PauseLayout/prop100006/addBTn; tap buyBtn"},
    {"InGameSettingLayout_UI/locked", withLockedProps, Paused + "tap PauseLayout/prop100006"},
    {"TopLeftResourceLayout_UI", cooked(1, 10), "wait 8"},
    {"TopMidResourceLayout_UI", cooked(1, 4), "wait 20"},
    {"TopMidResourceLayout_UI/rule", cooked(1, 21), "wait 20"},
    {"TopRightMidResourceLayout_UI", withFewProps, Begun},
    {"TopRightMidResourceLayout_UI/buy", withFewProps, Begun + "tap prop100004/addBTn"},
    {"TopRightMidResourceLayout_UI/lack", [] { withFewProps(), g_player_diamond = 0; },
     Begun + "tap prop100004/addBTn; tap buyBtn"},
    {"AdvertisementLayout_UI", lostAtOnce(5), "until FailLayout 20"},
    {"AdvertisementLayout_UI/guests", lostAtOnce(4), "until FailLayout 20"},
    {"AdvertisementLayout_UI/lack", [] { g_player_diamond = 0, lostAtOnce(5)(); },
     "until FailLayout 20; wait 1; tap diamondsBtn"},
    {"AdvertisementLayout_UI/rule", [] { gallery::openLevel(1, 21); }, "until FailLayout 90"},
};

}  // namespace
