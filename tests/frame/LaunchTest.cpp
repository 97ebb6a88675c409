#include "frame/GameApp.h"
#include "support/Game.h"

using Launch = Game;

TEST_F(Launch, DrawsOtherLotsThanTheLast) {
    const auto firstLot = [] {
        std::srand(1);  // as a new process begins
        GameApp game;
        game.launch();
        return std::rand();
    };
    const int first = firstLot();
    EXPECT_NE(firstLot(), first);
}
