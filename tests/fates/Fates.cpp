#include "fates/Fates.h"

#include "net/Inbox.h"
#include "support/Books.h"

namespace {

constexpr float Settled = 35;
constexpr float Frame = 1 / 30.f;

constexpr Fate fates[] = {
    {"OnTime", ""},
    {"Late", "late 12"},
    {"LateAndLeft", "late 12", true},
    {"Short", "short"},
    {"Refused", "refused", false, false},
    {"Lost", "lost"},
    {"LostAndLeft", "lost", true},
};

// What time alone changes.
devserver::Record withoutTime(devserver::Record books) {
    for (const char* name : {"staminaSince", "stamina"}) books.forget(name);
    return books;
}

}  // namespace

void Fates::pass(float seconds) {
    constexpr float Silence = 2;
    for (float passed = 0; passed < seconds; passed += Silence) {
        server().command("say 999881");
        for (float part = 0; part < Silence; part += Frame) director::step(Frame);
    }
    play(0.1f);
}

void Fates::takeRewards() {
    constexpr int MostWindows = 5;
    for (int i = 0; i < MostWindows && player::find("ActivityGetRewardLayout"); ++i) play(2), tap("240,20"), play(1);
}

int Fates::timesAsked(int request) { return int(std::ranges::count(server().requests(), request, messageId)); }

auto everyFateOf(const std::vector<Deed>& deeds) -> decltype(testing::ValuesIn(std::vector<std::pair<Deed, Fate>>())) {
    std::vector<std::pair<Deed, Fate>> all;
    for (const Deed& deed : deeds) {
        for (const Fate& fate : fates) {
            if (std::ranges::count(deed.except, fate.name) == 0) all.emplace_back(deed, fate);
        }
    }
    return testing::ValuesIn(all);
}

std::string nameOfFate(const testing::TestParamInfo<std::pair<Deed, Fate>>& info) {
    return info.param.first.name + info.param.second.name;
}

TEST_P(Fates, LoseAndDoubleNothing) {
    const auto& [deed, fate] = GetParam();
    if (deed.prepare) deed.prepare(*this);
    arrive();
    deed.open(*this);
    ASSERT_EQ(differencesFrom(server().player()), "") << "before it began";

    const devserver::Record before = server().player();
    const int asked = timesAsked(deed.request);
    if (*fate.command) server().command("next " + std::to_string(deed.request) + " " + fate.command);
    deed.act(*this);
    play(0.5f);
    ASSERT_EQ(timesAsked(deed.request), asked + 1) << "the deed was not done:\n" << tree().substr(0, 3000);
    if (fate.isLeft) deed.leave ? deed.leave(*this) : closeFront();
    pass(Settled);
    takeRewards();

    EXPECT_EQ(timesAsked(deed.request), asked + 1) << "it was sent again";
    if (deed.changes.empty()) {
        EXPECT_EQ(withoutTime(server().player()) != withoutTime(before), fate.happens);
    }
    for (const std::string& entry : deed.changes)
        EXPECT_EQ(server().player().text(entry) != before.text(entry), fate.happens) << entry;
    EXPECT_EQ(differencesFrom(server().player()), "");
    if (deed.then) deed.then(*this, fate.happens);

    if (!MainScene::running()) return;
    for (int window = 0; window < 12 && !isFree(); ++window) closeFront(), play(1);
    EXPECT_TRUE(isFree());
}
