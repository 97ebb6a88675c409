/*
 * Plays a surprise with either of two fingers: one taps on while it comes up, the other waits
 * until it rests and taps once. The listed entries of the server's player, copied beforehand, must
 * stay the same for the first finger and change for the second.
 */
#include "fates/Surprises.h"

#include "support/Fingers.h"

TEST_P(Surprises, CostNothingBeforeAGlance) {
    constexpr float Glance = 0.5f, Before = 0.7f, Burst = 2.4f;
    const Surprise& surprise = GetParam();
    if (surprise.prepare) surprise.prepare(*this);
    arrive();
    surprise.open(*this);

    const std::string finger = goOnAsEachOf({"TapsOn", "LooksFirst"});
    if (finger.empty()) return;
    SCOPED_TRACE(finger);
    const devserver::Record before = server().player();
    const Vec2 place = *player::place(surprise.place);
    const auto come = [&] {
        if (surprise.come) return surprise.come(*this);
        fingers::tap(place);
    };
    if (finger == "TapsOn") {
        fingers::at(0) = place;
        // Without come, a tap on the place itself brings the surprise, so early taps would bring
        // it too soon.
        if (surprise.come) tapOn(Before);
        come();
        // come may have left the finger elsewhere.
        fingers::at(0) = place;
        tapOn(surprise.seconds + Burst);
    } else {
        come();
        play(surprise.seconds + Glance);
        fingers::tap(place);
    }
    play(1);
    if (!surprise.closes.empty()) {
        EXPECT_EQ(shows(surprise.closes), finger == "TapsOn");
    }
    if (surprise.then) surprise.then(*this);
    for (const std::string& entry : surprise.changes)
        EXPECT_EQ(server().player().text(entry) != before.text(entry), finger == "LooksFirst")
            << entry << " was " << before.text(entry);
}
