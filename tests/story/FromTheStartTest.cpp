// The new player's story in the whole game: from the login on, over a link that breaks and a game that is ended.
#include "frame/globals/Player.h"
#include "level/gameScene.h"
#include "story/StoryTaskMgr.h"
#include "support/StartedGame.h"

namespace {

class FromTheStart : public StartedGame {
  protected:
    void giveName() {
        ASSERT_TRUE(untilShown("scene1Layout"));
        play(12.5f);
        tap("scene1Layout");
        tap("skipLayout");
        tapWhenShown("changeLayout");
        tap("submitLayout[1]");
        type("Mina");
        tap("submitLayout[2]");
    }

    // Does what the guide asks until that step has begun.
    testing::AssertionResult followTo(int task, int step) {
        return until([&] {
            const bool begun = guide.eventType != StoryTaskMgr::BetweenSteps;
            if (guide.currentTaskId == task && guide.stepIndex == step && begun) return true;
            if (const Node* const ring = scene().child("fingerSpr")) {
                tap(std::to_string(ring->position().x) + "," + std::to_string(ring->position().y));
                play(0.3f);
            } else if (scene().find("StoryTaskLayout/windowLayout") && guide.isGuideRuning()) {
                tap("240,150");
            }
            return false;
        });
    }

    void loseTheLinkAndRetry() {
        play(1.5f);
        const int step = guide.stepIndex;
        command("drop");
        ASSERT_TRUE(untilShown("ReconnectingLayout/content/confirmBtn"));
        play(21);  // longer than the guide waits for anything
        tap("ReconnectingLayout/content/confirmBtn");
        ASSERT_TRUE(until([] { return !scene().child("ReconnectingLayout"); }));
        EXPECT_EQ(guide.stepIndex, step);
    }

    StoryTaskMgr& guide = *StoryTaskMgr::getInstance();
};

TEST_F(FromTheStart, TheGuideGoesOnAfterALostLinkAndBeginsItsTaskAgainAfterAnEnd) {
    launch();
    enterTown();
    giveName();
    // At the finger on the shop, and at a dialogue in the level.
    for (const auto& [task, step] : {std::pair{1000, 2}, {1000, 6}}) {
        ASSERT_TRUE(followTo(task, step)) << task << ", step " << step;
        loseTheLinkAndRetry();
    }
    ASSERT_TRUE(followTo(1000, 7));
    EXPECT_TRUE(dynamic_cast<gameScene*>(&scene()));

    launch();
    enterTown();
    EXPECT_TRUE(followTo(1000, 0));
    EXPECT_EQ(g_player_name, "Mina");
    EXPECT_TRUE(followTo(1000, 7));
    EXPECT_EQ(warnings(), "");
}

}  // namespace
