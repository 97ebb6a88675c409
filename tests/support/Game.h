// A test that plays the game: without a display or a network, in a folder of its own, against a server that says what
// the test wants.
//
//     TEST_F(Game, BuyingThePotPaysOnlyWhenTheServerAgrees) {
//         g_player_diamond = 500;
//         open<SavingPotLayout>();
//         tap("SavingPotLayout/buyBtn");
//         EXPECT_EQ(server().lastRequest(), "980:7:2:1");
//         server().answer("9801:0:::sold out");
//         EXPECT_EQ(g_player_diamond, 500);
//         EXPECT_TRUE(sees("sold out"));
//     }
//
// Tests play in the build's own language, Simplified Chinese, unless they call `playIn(English)`; on the morning of
// 20 January 2023; with the same luck every time; with the texts and the price tables loaded. They draw, without a
// graphics card: twice a second, before each touch and at their end. A test fails when the game has asked for a frame,
// text, figure, movement, particle file, sound or table that isn't there (see engine/base/Missing.h).
//
// ctest runs each test in a process of its own, so that the game's globals begin fresh. With KEEP_PICTURES=FOLDER
// every test leaves pictures there: before each touch, and of its last moment.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <source_location>

#include "desktop/DesktopApp.h"
#include "desktop/Gallery.h"
#include "engine/autoplay/Player.h"
#include "engine/stage/Director.h"
#include "support/ScriptedServer.h"
#include "support/TemporaryFolder.h"

class Game : public testing::Test {
  protected:
    using Place = std::source_location;  // of the test's own line, for what it does wrong

    Game();
    ~Game() override;

    // Shows a window as the hub does: under its class's name, in the middle of the scene, with a shield below and
    // the hub's interface out. It has popped in when the call returns.
    template <class Window, class... Arguments>
    Window& open(Arguments&&... arguments) {
        return static_cast<Window&>(
            show(Window::create(std::forward<Arguments>(arguments)...), gallery::className(typeid(Window))));
    }

    static constexpr int Chinese = 0, English = 3;
    static void playIn(int language);
    static void seed(uint64_t seed);  // other luck

    // --- The player -----------------------------------------------------------------------------------------------
    // Where is a path of node names, such as "ShopLayout/buyBtn" or "list/card[2]/buyBtn" (on the second card), or a
    // point, such as "240,135". The test fails if the node is out of sight, or if something over it takes the touch.
    // What costs something is tapped when it heeds that, as who pays looks first.
    void tap(std::string_view where, Place place = Place::current());
    // Lands where the node lies, on whatever is there: for a second tap that must do no harm, or a clear touch area.
    void tryTap(std::string_view path);
    void tapOn(float seconds);             // again and again where the finger was last
    void scrollTo(std::string_view path);  // brings it into the middle of the views around it
    void hold(std::string_view where, float seconds, Place place = Place::current());
    void drag(std::string_view from, std::string_view to, float seconds = 0.2f, Place place = Place::current());
    void type(const std::string& text, Place place = Place::current());  // into the field that was tapped
    static void play(float seconds);

    // --- What the player sees -------------------------------------------------------------------------------------
    // Not what is hidden, scrolled away, clipped, off the screen, scaled to nothing or wholly transparent.
    static bool sees(std::string_view text) { return player::sees(text); }  // also as a part of a longer one
    static bool shows(std::string_view path) { return player::shows(path); }
    template <class T = Node>
    T& node(std::string_view path) const {
        T* found = dynamic_cast<T*>(player::find(path));
        if (!found) throw std::runtime_error("there is no " + std::string(path) + " on the stage:\n" + tree());
        return *found;
    }
    static std::string tree();

    // --- What the game must not do --------------------------------------------------------------------------------
    // The game is going to ask for things that aren't there, with these words in their names. It fails if it doesn't.
    void expectMissing(std::initializer_list<std::string> names);

    // Plays a visit a few times: each must leave as many nodes, timers, listeners and atlases as the one before.
    //
    //     expectNothingLeftBy([&] { open<MailLayout>(), tap("MailLayout/closeBtn"); });
    void expectNothingLeftBy(const std::function<void()>& visit, Place place = Place::current());

    // --- What may come next ---------------------------------------------------------------------------------------
    // The test goes on in a copy of this process for each of these, one after the other, and is told which it is. So
    // they share the way to here. "" when all have ended; the test fails if one of them has.
    // With ONLY=NAME there is that one alone and no copy: for pictures and debuggers.
    std::string goOnAsEachOf(const std::vector<std::string>& names);

    // --- The others -----------------------------------------------------------------------------------------------
    static void standInForHub();  // gives the scene a hub's interface that only knows whether it is in; `open` does too
    static bool hubIsIn();
    ScriptedServer& server() { return *_server; }
    static Scene& scene() { return *runningScene(); }

    TemporaryFolder folder;  // the game's own: files in it go before those of the sample world

  private:
    Node& show(std::shared_ptr<Node> window, const std::string& name);
    void photograph();
    void touch(std::string_view from, std::string_view to, float seconds, const Place& place);
    static void perform(player::Gesture gesture);
    void checkMissing() const;

    DesktopApp _app;
    std::shared_ptr<ScriptedServer> _server;
    std::vector<std::string> _expectedMissing;
    int _pictures = 0;
};
