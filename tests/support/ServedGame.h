// A test that plays the game against the stand-in server, without a network: each answer comes with the next frame,
// and the server's clock is the game's. A request that the stand-in doesn't know fails the test.
//
//     TEST_F(VeteranGame, WhatIsBoughtIsPaidFor) {
//         open<ShopLayout>();
//         server().command("next 980 late 2");
//         tap("ShopLayout/buyBtn");
//         play(2);
//         EXPECT_EQ(server().player().count("items", "100001"), 4);
//     }
#pragma once

#include <deque>

#include "devserver/StandIn.h"
#include "support/TownGame.h"

class StandInLink : public MyWebSocket {
  public:
    explicit StandInLink(const devserver::Setup& setup);
    ~StandInLink() override;

    void command(const std::string& line);  // one of devserver/README.md; what it pushes comes with the next frame
    devserver::Player& player() { return standIn.world.player(g_userID); }
    const std::vector<std::string>& requests() const { return standIn.requests; }  // as "id:argument:argument..."
    std::string lastRequest() const { return requests().empty() ? "" : requests().back(); }

    void hear(const std::string& request);    // as the game sends it, deciphered
    std::vector<std::string> dropUnderWay();  // what the game hasn't got yet
    void send(std::string frame) override;
    void close() override {}

    devserver::StandIn standIn;
    std::function<void(const std::string&)>
        tell;  // brings the game a message; at first without a link that could break

  private:
    void queue(const std::vector<std::string>& messages, double late);
    void deliver();

    std::deque<std::pair<double, std::string>> _underWay;  // with the time at which each is due
};

// With a new player. The game's globals are filled only by the replies that it takes.
class ServedGame : public TownGame {
  protected:
    explicit ServedGame(bool veteran = false);
    ~ServedGame() override;

    StandInLink& server() { return *_link; }
    void restartServer();  // it knows only what it had saved

  private:
    bool _veteran;
    std::shared_ptr<StandInLink> _link;
};

class VeteranGame : public ServedGame {
  protected:
    VeteranGame() : ServedGame(true) {}
};
