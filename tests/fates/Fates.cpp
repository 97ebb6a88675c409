/*
 * Plays each deed against the fates in the table below and compares the server's books with the
 * game afterwards. A fate's befall sets up the trouble before the deed's act, its after strikes
 * while the reply is out, and its flags say what must be true in the end. The test copies the
 * books before the act and right after it, and measures all later changes against these two
 * copies. Trouble has to be ended and the link restored before the final comparison, or the game
 * could not have caught up.
 */
#include "fates/Fates.h"

#include "net/Inbox.h"
#include "support/Books.h"

namespace {

constexpr float Frame = 1 / 30.f;

// Makes a befall that sends the server a command such as "next 301 refused", so only that request
// is met by it.
auto next(const char* trouble) {
    return [=](Fates& f, int request) { f.server().command("next " + std::to_string(request) + " " + trouble); };
}
auto late(float seconds) {
    return [=](Fates& f, int request) { f.link().answerLate(request, seconds); };
}
// Unlike late, this isn't tied to the deed's request, so the number is ignored.
auto wait(float seconds) {
    return [=](Fates& f, int) { f.link().answerAfter(seconds); };
}
// The moment decides the flags in the table: cut at Sent, nothing happens; at Heard, it happens
// but no answer comes; at Answered, both.
auto cutAt(BreakableLink::Moment moment) {
    return [=](Fates& f, int request) { f.link().cutAt(request, moment); };
}

// The seconds must outlast the trouble: an answer that is 33 seconds late gets 37, one of 70 gets
// 74. Names count as well, for the deeds' except lists and checks such as the one for HoursAway
// compare them.
const Fate fates[] = {
    {.name = "OnTime"},
    {.name = "TappedOn", .seconds = 4, .isTappedOn = true},
    {.name = "TappedOnInTheWait", .befall = wait(0.3f), .seconds = 4, .isTappedOn = true},
    {.name = "TappedOnInALongWait", .befall = wait(1), .seconds = 4, .isTappedOn = true},
    {.name = "Late", .befall = late(12)},
    {.name = "LateAndLeft", .befall = late(12), .isLeft = true},
    {.name = "TooLate", .befall = late(33), .seconds = 37},
    {.name = "TooLateAndLeft", .befall = late(33), .seconds = 37, .isLeft = true},
    {.name = "MuchTooLate", .befall = late(70), .seconds = 74},
    {.name = "MuchTooLateAndLeft", .befall = late(70), .seconds = 74, .isLeft = true},
    {.name = "Short", .befall = next("short")},
    {.name = "Refused", .befall = next("refused"), .happens = false},
    {.name = "Lost", .befall = next("lost"), .isAnswered = false},
    {.name = "LostAndLeft", .befall = next("lost"), .isLeft = true, .isAnswered = false},

    {.name = "CutBefore", .befall = cutAt(BreakableLink::Sent), .happens = false, .isAnswered = false},
    {.name = "CutAtTheReply", .befall = cutAt(BreakableLink::Heard), .isAnswered = false},
    {.name = "CutAfterIt", .befall = cutAt(BreakableLink::Answered)},
    {.name = "KeptForTheNextLink",
     .befall = [](Fates& f, int request) { f.link().keepMessages(), f.link().cutAt(request, BreakableLink::Heard); },
     .isAnswered = false},
    {.name = "DeadLine",
     .befall = [](Fates& f, int) { f.link().dieUnnoticed(); },
     .seconds = 45,
     .happens = false,
     .isAnswered = false},
    {.name = "Tunnel",
     .befall = late(1),
     .after = [](Fates& f) { f.link().tunnel(55); },
     .seconds = 60,
     .isAnswered = false},
    {.name = "HoursAway", .befall = late(1), .after = [](Fates& f) { f.link().background(5); }, .isAnswered = false},
};

// What time alone changes.
devserver::Record withoutTime(devserver::Record books) {
    // The record comes by value, so the server's own books keep these entries. A deed that changes
    // only stamina must therefore name it in changes, or it would seem to have done nothing.
    for (const char* name : {"staminaSince", "stamina"}) books.forget(name);
    return books;
}

// Entries of the books, but for the time and what is put on at once when it is bought.
std::string changesSince(const devserver::Record& before, const devserver::Record& now) {
    // Gives names such as "coins diamonds ", or an empty text if all is as before. Stamina counts
    // here, unlike in withoutTime.
    std::string names;
    for (const auto& [name, value] : now.values()) {
        const bool isFree = name == "staminaSince" || name == "skin" || name == "avatar" || name == "avatarFrame";
        if (!isFree && before.text(name) != value) names += name + " ";
    }
    return names;
}

}  // namespace

void Fates::pass(float seconds) {
    constexpr float Silence = 2;
    // Goes in whole rounds of 2 seconds, so 35 seconds become 18 rounds, or 36.
    for (float passed = 0; passed < seconds; passed += Silence) {
        server().command("say 999881");
        for (float part = 0; part < Silence; part += Frame) director::step(Frame);
    }
    play(0.1f);
}

void Fates::takeRewards() {
    constexpr int MostWindows = 5;
    // The limit keeps a window that won't close from holding the test forever.
    for (int i = 0; i < MostWindows && player::find("ActivityGetRewardLayout"); ++i) play(2), tap("240,20"), play(1);
}

TEST_P(Deeds, LoseAndDoubleNothing) {
    const Deed& deed = GetParam();
    if (deed.prepare) deed.prepare(*this);
    arrive();
    deed.open(*this);
    // Both sides must agree here, or a later difference couldn't be blamed on the fate.
    ASSERT_EQ(differencesFrom(server().player()), "") << "before it began";

    std::vector<std::string> names;
    for (const Fate& possible : fates) {
        if (!std::ranges::count(deed.except, possible.name)) names.push_back(possible.name);
    }
    // Comes after open, so nothing before this line may depend on the fate. An empty name means
    // there is nothing to play here.
    const std::string name = goOnAsEachOf(names);
    if (name.empty()) return;
    SCOPED_TRACE(name);
    fate = *std::ranges::find(fates, name, &Fate::name);

    // Taken after open, whose own changes and requests mustn't count.
    const devserver::Record before = server().player();
    const int asked = timesAsked(deed.request);
    if (fate.befall) fate.befall(*this, deed.request);
    deed.act(*this);
    // Taken before the finger goes on, so whatever differs from it later was brought about by the
    // extra taps.
    const devserver::Record once = server().player();
    const size_t heard = server().requests().size();
    fate.isTappedOn ? tapOn(2.5f) : play(0.5f);
    ASSERT_GT(timesAsked(deed.request), asked) << "the deed was not done:\n" << tree().substr(0, 3000);
    const bool happens = fate.happens || deed.isSaved;
    const auto expectChanges = [&] {
        if (deed.changes.empty()) {
            EXPECT_EQ(withoutTime(server().player()) != withoutTime(before), happens);
        }
        for (const std::string& entry : deed.changes)
            EXPECT_EQ(server().player().text(entry) != before.text(entry), happens) << entry;
    };
    // A saved deed may reach the server only on a later try, so its changes are checked at the
    // end.
    if (!deed.isSaved) expectChanges();

    if (fate.after) fate.after(*this);
    if (fate.isLeft) {
        server().command("say 999881");  // lifts the waiting layer
        play(0.1f);
        deed.leave ? deed.leave(*this) : closeFront();
    }
    pass(fate.seconds);
    takeRewards();
    link().endTrouble();
    ASSERT_TRUE(untilLinked());
    play(1);

    if (deed.isSaved) {
        expectChanges();
    } else if (fate.isTappedOn && deed.isOneOfMany) {
        // Here each tap may rightly buy the next step, so the only demand is that no more diamonds
        // are spent.
        EXPECT_GE(server().player().number("diamonds"), once.number("diamonds"));
    } else {
        EXPECT_EQ(timesAsked(deed.request), asked + 1) << "it was sent again";
        if (fate.isTappedOn) {
            const auto& all = server().requests();
            EXPECT_EQ(changesSince(once, server().player()), "")
                << "nobody chose this: " << testing::PrintToString(std::vector(all.begin() + int(heard), all.end()));
        }
    }
    EXPECT_EQ(differencesFrom(server().player()), "");
    if (deed.then) deed.then(*this, happens);

    // A deed's then may have ended in a level, where there is no hub to get back to.
    if (!MainScene::running()) return;
    for (int window = 0; window < 12 && !isFree(); ++window) closeFront(), play(1);
    EXPECT_TRUE(isFree());
}
