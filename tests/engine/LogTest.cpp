/*
 * Checks that debug lines reach the sink only while debugOn is set, and that a format with too few
 * arguments leaves the gap empty.
 */
#include "engine/base/Log.h"

using namespace engine;

TEST(Log, BuildsLinesOnlyWhenOn) {
    std::vector<std::string> lines;
    log::setSink([&](log::Level, std::string_view line) { lines.emplace_back(line); });
    log::debug("off %s", "x");
    log::debugOn = true;
    log::debug("界面:%s已经打开, %d of %.2f at 100%%, %s", std::string("shop"), 3, 0.5f);
    log::debugOn = false;
    log::setSink({});
    EXPECT_EQ(lines, std::vector<std::string>{"界面:shop已经打开, 3 of 0.5 at 100%, "});
}
