/*
 * Checks that settings survive a restart, convert between types and cope with broken files and a
 * blocked disk. The fixture points the writable path at a temporary folder and plays a restart by
 * flushing and reloading. The settings live in one store for the whole program, so it is reloaded
 * before and after each test. The log sink and the wall clock are put back too.
 */
#include "engine/system/Settings.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "support/TemporaryFolder.h"

using namespace engine;

namespace {

struct Settings : testing::Test {
    Settings() {
        files::setWritablePath(folder.path);
        settings::reload();
    }
    // The path is changed before the reload, so that the store lets go of this test's values. The
    // folder is a member and still exists while this runs.
    ~Settings() override {
        files::setWritablePath("");
        settings::reload();
        log::setSink({});
        wallclock::useRealTime();
    }
    void restart() {
        settings::flush();
        settings::reload();
    }
    TemporaryFolder folder;
};

}  // namespace

TEST_F(Settings, OutliveTheRunWithTheirExactValues) {
    // The length is given because the zero byte would end the text early. The character takes
    // three bytes in UTF-8, which makes nine, and the last byte is not valid UTF-8.
    const std::string odd("a\"\\\n\0中\xff", 9);
    settings::setText("name", odd);
    settings::setText("empty", "");
    settings::setFloat("volume", 0.1f);
    settings::setInt("least", INT32_MIN);
    settings::setBool("first", false);
    settings::setInt("gone", 1);
    settings::remove("gone");
    restart();
    EXPECT_EQ(settings::getText("name"), odd);
    EXPECT_EQ(settings::getText("empty", "default"), "");
    EXPECT_EQ(settings::getFloat("volume"), 0.1f);
    EXPECT_EQ(settings::getInt("least"), INT32_MIN);
    // The default is the opposite of the stored value, so a lost entry would show.
    EXPECT_FALSE(settings::getBool("first", true));
    EXPECT_FALSE(settings::has("gone"));
    EXPECT_EQ(settings::getText("gone", "default"), "default");
    EXPECT_TRUE(settings::getBool("gone", true));
    EXPECT_EQ(settings::getInt("gone", -1), -1);
}

TEST_F(Settings, ConvertBetweenTypes) {
    const struct {
        const char* stored;
        bool asBool;
        int asInt;
        float asFloat;
    } cases[] = {{"1", true, 1, 1},           {"0", false, 0, 0},    {"true", true, 1, 1},
                 {"-2.75", true, -2, -2.75f}, {"text", false, 0, 0}, {"1e30", true, INT32_MAX, 1e30f}};
    for (const auto& row : cases) {
        settings::setText("key", row.stored);
        EXPECT_EQ(settings::getBool("key", true), row.asBool) << row.stored;
        EXPECT_EQ(settings::getInt("key", 7), row.asInt) << row.stored;
        EXPECT_EQ(settings::getFloat("key", 7), row.asFloat) << row.stored;
    }
    settings::setInt("key", 12);
    EXPECT_EQ(settings::getText("key"), "12");
}

TEST_F(Settings, ABrokenFileReadsAsEmptyAndIsKept) {
    std::string warning;
    log::setSink([&](log::Level, std::string_view line) { warning = line; });
    // The first file is cut off after a complete "a", and even that entry must not be taken over.
    for (const std::string broken : {"{\"a\":\"1\",\"b\":", "[]", "{\"a\":{}}"}) {
        folder.put("settings.json", broken);
        settings::reload();
        EXPECT_FALSE(settings::has("a")) << broken;
        EXPECT_EQ(files::read(folder.path + "settings.json.broken"), broken);
    }
    EXPECT_NE(warning, "");
    settings::setInt("a", 2);
    restart();
    EXPECT_EQ(settings::getInt("a"), 2);
}

TEST_F(Settings, AreWrittenAgainOnceTheDiskTakesThem) {
    log::setSink([](log::Level, std::string_view) {});
    wallclock::set(1000);
    settings::setInt("stars", 3);
    // A folder of the same name makes the first flush fail. The second has to write the value
    // although nothing was set in between.
    files::makeFolder(folder.path + "settings.json");  // in the way of the file
    settings::flush();
    files::removeFolder(folder.path + "settings.json");
    settings::flush();
    settings::reload();
    EXPECT_EQ(settings::getInt("stars"), 3);

    for (int stars = 4; stars < 9; ++stars) {
        settings::setInt("stars", stars);
        settings::save();  // maybe still busy with the last one
    }
    EXPECT_EQ(settings::getInt("stars"), 8);
    // Whichever of the five saves got through, the flush has to leave the last value, 8, on disk.
    restart();
    EXPECT_EQ(settings::getInt("stars"), 8);
}
