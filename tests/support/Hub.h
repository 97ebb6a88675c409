// A test that begins with the veteran standing free in the real hub, with the stand-in server behind it.
//
//     TEST_F(Hub, TheMailButtonOpensTheMailbox) {
//         press("FunctionBtn6");                  // or: ask(OpenLayout::Mail)
//         tap("MailLayout_UI/closeBtn");
//         play(1);
//         EXPECT_TRUE(isFree());
//     }
//
// To prepare the player or the server first, to be a new player or to be greeted by the popups, derive from
// `BeforeHub` and call `arrive` yourself.
#pragma once

#include "frame/globals/Screens.h"
#include "hub/MainScene.h"
#include "support/ServedGame.h"

class BeforeHub : public ServedGame {
  protected:
    enum Greeting { Quietly, WithPopups };

    explicit BeforeHub(bool veteran = true) : ServedGame(veteran) {}

    // Makes a hub, as after the login or a level, and plays until its loading screen has gone.
    void arrive(Greeting greeting = Quietly);

    // As the game's, in a town whose walkers stand still: they would come and go meanwhile.
    void expectNothingLeftBy(const std::function<void()>& visit, Place place = Place::current());
};

class Hub : public BeforeHub {
  protected:
    Hub() { arrive(); }
};
