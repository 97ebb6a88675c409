// A test in the real hub whose link can break: the game's own connection manager, key exchange and login stand between
// it and the stand-in server, and all of it happens in game time.
//
//     TEST_F(LinkedHub, WhatIsPaidForIsThereAfterTheNextLogin) {
//         arrive();
//         ShopLayout::openAndBuy(Prop), play(1);
//         link().cutAt(980, BreakableLink::Heard);
//         tap("confirmBuyLayout/buyBtn");
//         EXPECT_TRUE(untilLinked());
//         play(1);
//         EXPECT_EQ(differencesFrom(server().player()), "");
//     }
#pragma once

#include "support/Hub.h"

class BreakableLink {
  public:
    explicit BreakableLink(StandInLink& server);
    ~BreakableLink();
    void logIn();  // the first link, as the login scene leaves it

    // --- What becomes of it ---------------------------------------------------------------------------------------
    void cut();                  // both ends see it, the game in its next frame
    void dieUnnoticed();         // nothing gets through any more, and the game must find out; a new link works
    void tunnel(float seconds);  // nothing gets through on any link; then what was under way arrives
    void background(int hours);  // the phone stops the game, and the server ends the link

    enum Moment {
        Sent,      // the server never hears the request
        Heard,     // it acts, and its answer is lost
        Answered,  // its answer arrives, and what the game asks next isn't heard
    };
    void cutAt(int request, Moment moment);               // the next one with this id
    void answerLate(int request, float seconds);          // the next one; the server says other things meanwhile
    void answerAfter(float seconds) { _wait = seconds; }  // whatever is asked
    void keepMessages() { _keepsMessages = true; }  // what a link didn't bring any more comes after the next login
    void endTrouble();                              // what was planned and hasn't happened doesn't any more

    // --- How it stands --------------------------------------------------------------------------------------------
    bool isLinked() const;             // logged in, and nothing is wrong that the game only hasn't seen yet
    int timesSent(int request) const;  // by the game, heard or not

  private:
    struct Socket;
    struct Message {
        double due;
        std::string text;
    };

    void step();
    void take(Socket& socket, const std::string& frame);
    void tell(const std::string& message);
    void lose();  // what is under way
    bool isInTunnel() const;

    StandInLink& _server;
    std::weak_ptr<Socket> _socket;
    std::vector<int> _sent;
    std::vector<std::string> _toServer;  // both are filled in a tunnel only, but for late answers
    std::vector<Message> _toGame;
    std::vector<std::string> _kept;
    std::map<int, Moment> _cuts;
    std::map<int, float> _late;  // by the answer's id
    int _lastAnswer = 0;         // 0: the link holds
    bool _isAnswered = false;
    double _tunnelEnds = 0;
    float _wait = 0;  // for an answer
    bool _keepsMessages = false;
};

class LinkedHub : public BeforeHub {
  protected:
    explicit LinkedHub(bool veteran = true);

    BreakableLink& link() { return _link; }
    testing::AssertionResult untilLinked(float seconds = 90);  // again

  private:
    BreakableLink _link;
};
