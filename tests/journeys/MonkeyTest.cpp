// A few short runs of random fingers; the long ones are ./play --monkey.
#include "engine/autoplay/Monkey.h"

#include "support/Hub.h"
#include "support/StartedGame.h"

namespace {

constexpr float Frame = 1 / 60.f;

struct Run {
    bool veteran;
    int seed;
};

// Without a network, so that a seed always plays the same game.
class RandomFingers : public BeforeHub, public testing::WithParamInterface<Run> {
  protected:
    // The parameter is already set when googletest constructs the fixture, so it can choose the
    // player here.
    RandomFingers() : BeforeHub(GetParam().veteran) {}
};

TEST_P(RandomFingers, NeverGetStuck) {
    constexpr float Seconds = 180;
    // The same number goes to `seed` and to the monkey, so that both the game's chance and the
    // fingers repeat.
    seed(uint64_t(GetParam().seed));
    // Odd seeds play in English, even ones in Chinese, so both kinds of player see both languages.
    playIn(GetParam().seed % 2 ? English : Chinese);
    arrive(WithPopups);
    Monkey monkey(uint64_t(GetParam().seed), finalNotices());
    // Up to 180 seconds, which are 10800 frames with one step each; a proper end stops the run
    // earlier and is no failure.
    for (const double end = director::time() + Seconds; director::time() < end && !monkey.properEnd();) {
        play(Frame);
        monkey.step(Frame);
        ASSERT_FALSE(monkey.isStuck()) << monkey.report();
    }
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomFingers,
                         testing::Values(Run{false, 1}, Run{false, 2}, Run{true, 1}, Run{true, 2}, Run{true, 3}),
                         [](const auto& run) {
                             // Both kinds of player share seeds, so the seed alone would give two
                             // tests one name, which googletest refuses.
                             return (run.param.veteran ? "Veteran" : "NewPlayer") + std::to_string(run.param.seed);
                         });

TEST_F(StartedGame, RandomFingersEndWellAtTheNoticeOfAVersionThatIsTooOld) {
    command("door outdated");
    launch();
    ASSERT_TRUE(untilSeen("客户端需要更新"));
    Monkey monkey(1, finalNotices());
    // One step must be enough to recognize the notice as an end.
    monkey.step(Frame);
    EXPECT_THAT(monkey.properEnd(), testing::Optional(testing::HasSubstr("final notice"))) << monkey.report();
}

}  // namespace
