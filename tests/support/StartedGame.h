// A test that starts the whole game as a player does, at the login scene, against the stand-in server over real
// sockets. Answers take real time there, so it waits for what it expects:
//
//     TEST_F(StartedGame, TheSecondStartLogsInByItself) {
//         launch();
//         enterTown();
//         launch();
//         closeNotices();
//         EXPECT_TRUE(untilShown(BeginButton));
//     }
//
// The channel is the desktop's, whose login is one tap; call `setDesktopChannel` before `launch` for another.
#pragma once

#include <atomic>
#include <mutex>

#include "desktop/DesktopActivity.h"
#include "devserver/Server.h"
#include "support/TownGame.h"

class StartedGame : public TownGame {
  protected:
    static constexpr const char* Notices = "loadingBarLayout/noticeWindow";
    static constexpr const char* AccountButton = "zuvologinlayout/mainLayout/accountBtn";
    static constexpr const char* BeginButton = "loadingBarLayout/beginBtnLayout";

    explicit StartedGame(bool veteran = false);
    ~StartedGame() override;

    // A game that runs is ended first, wherever it is. The next has its folder and settings; of its globals, only
    // those of the link and the login begin fresh.
    void launch();

    // Plays until then; the failure shows what is on the stage.
    testing::AssertionResult until(const std::function<bool()>& condition);
    testing::AssertionResult untilShown(std::string_view path);
    testing::AssertionResult untilSeen(std::string_view text);
    testing::AssertionResult untilInTown();                                    // its loading screen has gone
    void tapWhenShown(std::string_view path, Place place = Place::current());  // and has come to rest

    // The way in, step by step or all of it. These throw when the game doesn't get there.
    void closeNotices();
    void logIn();      // from the start, up to the begin button; with the one tap, unless the game does it by itself
    void enterTown();  // and on, until the hub's loading screen has gone: see `dismissPopups`

    devserver::Server& server() { return *_server; }
    void command(const std::string& line);  // one of devserver/README.md
    int timesAsked(int request) const;
    std::string lastAsked(int request) const;  // as "id:argument:argument...", "" when it never was
    std::string codeOnPhone() const;           // the last that the server has sent
    std::string logged() const;                // all that the game has logged, debug lines too
    std::string warnings() const;              // of these, what a player reads as well

    // The stand-in starts anew, and knows only the players that this folder keeps.
    void serve(const std::string& players);

    TemporaryFolder offered;  // the files that the server offers as an update; none at first

  private:
    void keepPace();
    void require(const testing::AssertionResult& result);

    bool _veteran;
    TemporaryFolder _players;
    std::atomic<int64_t> _now;
    mutable std::mutex _mutex;  // for the texts, which other threads write
    std::string _code, _log, _warnings;
    std::unique_ptr<devserver::Server> _server;
};
