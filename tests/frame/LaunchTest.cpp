/*
 * The app is launched again and again within one process, to see what it has set up when play
 * begins: its luck, volume, language and the order of its layers. Options and settings have to be
 * in place before launch, which reads them. Settings outlive an app object, as the language test
 * shows, so a test that needs a fresh start removes them first.
 */
#include "GameApp.h"
#include "engine/base/Luck.h"
#include "engine/system/Settings.h"
#include "frame/basics/Chance.h"
#include "frame/globals/Screens.h"
#include "frame/windows/Popups.h"
#include "support/Game.h"

using Launch = Game;

TEST_F(Launch, DrawsOtherLotsThanTheLast) {
    const auto firstLot = [] {
        // Both launches start from the same seed, so only what launch itself does can make their
        // lots differ.
        luck::seed(1);  // as a new process begins
        GameApp game;
        game.launch();
        return randomInt(0, 1 << 30);
    };
    const int first = firstLot();
    EXPECT_NE(firstLot(), first);
}

TEST_F(Launch, LetsPopupsComeBeforeAllInTheFirstSceneButItsNotifications) {
    GameApp game;
    game.launch();
    play(0.1f);
    utils::popupLayout(Node::create(), "popup");
    // The later node comes after the popup and has a z of two billion, and yet the popup stays in
    // front of it.
    scene().addChild(Node::create(), 2'000'000'000, "later");
    EXPECT_EQ(scene().children().back()->name(), "NotiNode");
    EXPECT_GT(node("popup").z(), node("later").z());
}

TEST_F(Launch, StandsStillInTheBackgroundAndGoesOnAfterwards) {
    GameApp game;
    game.launch();
    play(0.1f);
    int frames = 0;
    // An interval of 0 runs in each frame, so the count tells whether frames went by.
    scene().schedule("frames", 0, [&](float) { ++frames; });
    game.enterBackground();
    play(1);
    EXPECT_EQ(frames, 0);
    game.enterForeground();
    play(1);
    EXPECT_GT(frames, 0);
}

TEST_F(Launch, BeginsAsLoudAsThePlayerWants) {
    struct : GameApp {
        // The volume is read while launch makes the first scene. Reading it after launch would not
        // show whether it was set in time; -1 remains if no scene is asked for.
        std::shared_ptr<Scene> firstScene() override {
            volume = g_music_bg;  // at which it plays its music
            return Scene::create();
        }
        float volume = -1;
    } game;
    settings::setFloat("BackgroundMusic", 0.25f);
    game.launch();
    EXPECT_EQ(game.volume, 0.25f);
}

TEST_F(Launch, SpeaksTheUsersLanguageUntilAnotherIsChosen) {
    const auto language = [](const char* locale, const char* chosen = nullptr) {
        setenv("LC_ALL", locale, 1);
        DesktopApp game;
        EXPECT_TRUE(!chosen || game.option("language", chosen));
        game.launch();
        return g_languageCode;
    };
    for (const auto& [locale, code] : {std::pair{"zh_CN.UTF-8", Chinese}, {"de_DE.UTF-8", English}}) {
        // A launch keeps its language in this setting, which would win over the next locale.
        settings::remove("UsingLanCode");
        EXPECT_EQ(language(locale), code);
    }
    // The loop ended with English stored, so the Chinese locale no longer matters. The option then
    // overrules what is stored and is itself stored, as the launch after it shows.
    EXPECT_EQ(language("zh_CN"), English);
    EXPECT_EQ(language("C", "zh"), Chinese);
    EXPECT_EQ(language("C"), Chinese);
    EXPECT_FALSE(DesktopApp().option("language", "9"));
}
