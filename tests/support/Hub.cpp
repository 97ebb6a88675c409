/*
 * Puts a test into the hub scene and steps the game until the loading tip has gone. Visits are
 * checked for leftovers with the town's nodes paused after each one.
 */
#include "support/Hub.h"

#include "frame/basics/NodeTree.h"
#include "map/MapLayout.h"

namespace {

constexpr float Step = 0.1f;
constexpr int LongestLoading = 600;  // steps

}  // namespace

void BeforeHub::arrive(Greeting greeting) {
    MainScene::lastTimeCreate = -std::numeric_limits<double>::infinity();
    const std::shared_ptr<MainScene> next = MainScene::create();
    if (greeting == Quietly) next->arriveQuietly();
    director::replaceScene(next);

    play(Step);
    // At most 600 steps of 0.1 s, so it gives up after 60 s of play.
    for (int i = 0; i < LongestLoading && !g_loadingTipLayoutExit; ++i) play(Step);
    EXPECT_TRUE(g_loadingTipLayoutExit) << "the hub still waits for the answer to " << server().lastRequest();
    play(Step);
}

void BeforeHub::expectNothingLeftBy(const std::function<void()>& visit, Place place) {
    const auto visitStillTown = [&] {
        visit();
        traverseNodeTree(hub().mapLayer(), [](Node* part) { return part->pause(), true; });
    };
    Game::expectNothingLeftBy(visitStillTown, place);
}
