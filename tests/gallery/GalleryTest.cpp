// Every line of ./play --window opens over the veteran's hub, does its taps, and finds all that it asks for.
#include "desktop/Gallery.h"

#include "engine/autoplay/Script.h"
#include "support/Hub.h"

namespace {

std::vector<std::string> names() {
    std::vector<std::string> all;
    for (const auto& [name, line] : gallery::lines()) all.push_back(name);
    return all;
}

class Window : public BeforeHub, public testing::WithParamInterface<std::string> {};

}  // namespace

TEST_P(Window, OpensWithNothingMissing) {
    playIn(English);
    arrive();
    const gallery::Line& line = gallery::lines().at(GetParam());
    line.open();
    Script script("wait 0.7;" + line.then + "; wait 1", [](const std::string&) { return false; });
    constexpr float Frame = 1 / 60.f;
    while (script.step(Frame) == Script::State::Running) play(Frame);
    EXPECT_EQ(script.error(), "");
    EXPECT_FALSE(sees("未知"));
}

INSTANTIATE_TEST_SUITE_P(Every, Window, testing::ValuesIn(names()), [](const auto& info) {
    std::string name = info.param;
    std::ranges::replace_if(
        name, [](unsigned char letter) { return !std::isalnum(letter); }, '_');
    return name;
});
