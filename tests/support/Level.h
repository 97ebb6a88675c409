// A test that plays a level against the stand-in server, as a new player who has every prop opened.
//
//     TEST_F(Level, AGuestPays) {
//         define(1, 5).gameInfo = "201";
//         begin(1, 5);
//         cookUntil([] { return g_earnedCoins > 0; });
//     }
#pragma once

#include "data/level/LevelDefinitions.h"
#include "level/gameScene.h"
#include "net/Inbox.h"
#include "support/ServedGame.h"

class Level : public ServedGame {
  protected:
    using Condition = std::function<bool()>;
    Level();

    void readPlayer();                                      // all that the server knows, as the hub asks for it
    static stageLvlInfoClass& define(int shop, int level);  // for the game only: the server judges by its own
    void begin(int shop, int level, Place place = Place::current());  // play or a lesson has begun when it returns
    static gameScene& level() { return *gameScene::_instance; }

    // Without drawing. The test fails if it doesn't come about.
    void until(const Condition& done, float seconds = 30, Place place = Place::current());
    void untilShown(const std::string& window, float seconds = 30, Place place = Place::current());  // of the scene
    void cookUntil(const Condition& done, float seconds = 200, Place place = Place::current());
    std::vector<std::string> sent(int id);  // its requests of that id

    float frameTime = 1 / 30.f;
};
