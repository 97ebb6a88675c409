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
// ctest runs each test in a process of its own, so that the game's globals begin fresh. With KEEP_PICTURES=FOLDER
// every test leaves pictures there: before each touch, and of its last moment.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <source_location>

#include "desktop/DesktopApp.h"
#include "engine/autoplay/Player.h"
#include "engine/stage/Director.h"
#include "support/ScriptedServer.h"
#include "support/TemporaryFolder.h"

class Game : public testing::Test {
  protected:
    using Place = std::source_location;  // of the test's own line, for what it does wrong

    Game();
    ~Game() override;

    // Shows a window as the hub does: under its class's name, in the middle of the scene, with a shield below. It has
    // popped in when the call returns.
    template <class Window, class... Arguments>
    Window& open(Arguments&&... arguments) {
        return static_cast<Window&>(
            show(Window::create(std::forward<Arguments>(arguments)...), nameOf(typeid(Window))));
    }

    // --- The player -----------------------------------------------------------------------------------------------
    // Where is a path of node names, such as "ShopLayout/buyBtn", or a point, such as "240,135".
    void tap(std::string_view where, Place place = Place::current());
    void hold(std::string_view where, float seconds, Place place = Place::current());
    void drag(std::string_view from, std::string_view to, float seconds = 0.2f, Place place = Place::current());
    void type(const std::string& text, Place place = Place::current());  // into the field that was tapped
    static void play(float seconds);

    // --- What the player sees -------------------------------------------------------------------------------------
    bool sees(std::string_view text) const;  // also as a part of a longer one
    bool shows(std::string_view path) const;
    template <class T = Node>
    T& node(std::string_view path) const {
        T* found = dynamic_cast<T*>(player::find(path));
        if (!found) throw std::runtime_error("there is no " + std::string(path) + " on the stage:\n" + tree());
        return *found;
    }
    static std::string tree();

    ScriptedServer& server() { return *_server; }
    static Scene& scene() { return *runningScene(); }

    TemporaryFolder folder;  // the game's own: files in it go before those of the sample world

  private:
    static std::string nameOf(const std::type_info& type);
    Node& show(std::shared_ptr<Node> window, const std::string& name);
    void photograph();
    void touch(std::string_view from, std::string_view to, float seconds, const Place& place);

    DesktopApp _app;
    std::shared_ptr<ScriptedServer> _server;
    int _pictures = 0;
};
