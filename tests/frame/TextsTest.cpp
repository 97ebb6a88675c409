/*
 * Checks the lookup of texts by key, splitting and replacing, the markers in story texts and the
 * clock format. The lookup reads the global g_allTextInLanguage, so its test fills that list and
 * empties it again for those that follow.
 */
#include "frame/basics/Texts.h"

#include "data/LanguageTexts.h"
#include "frame/globals/Screens.h"

using Texts = std::vector<std::string>;

TEST(Texts, TheFirstTextOfAKeyCounts) {
    const auto text = [](const char* key, const char* name) {
        return std::make_shared<descriptionClassWithKey>(descriptionClassWithKey{key, name});
    };
    // An empty text is an answer of its own, while a missing key gives "未知".
    g_allTextInLanguage = {text("gui_ok", "好"), text("gui_ok", "好的"), text("gui_none", "")};
    EXPECT_EQ(getLanTextByCode("gui_ok"), "好");
    EXPECT_EQ(getLanTextByCode("gui_none"), "");
    EXPECT_EQ(getLanTextByCode("gui_OK"), "未知");
    EXPECT_EQ(getLanTextStoryByCode("gui_ok"), "未知");
    g_allTextInLanguage.clear();
}

TEST(Texts, SplitAppendsToAList) {
    Texts pieces{"0"};
    SplitString("1-2,,3,", pieces, ",");
    EXPECT_EQ(pieces, (Texts{"0", "1-2", "", "3"}));
}

TEST(Texts, ReplacesOneOrAll) {
    std::string text = "aaa";
    EXPECT_EQ(replace_str(text, "a", "aa"), "aaaaaa");
    text = "x1x";
    EXPECT_TRUE(StringReplace(text, "x", "9"));
    EXPECT_FALSE(StringReplace(text, "X", "9"));
    EXPECT_EQ(text, "91x");
}

// A marker is written as name, first and last position, counted from 1 with the brackets: [[NAME]]
// in the first text covers 4 to 11. Filling replaces NAME and leaves X as it is; the braces go
// where a NAME was filled in and stay where there was none.
TEST(Texts, FillsTheMarkersOfAStory) {
    const struct {
        const char* text;
        Texts markers;
        const char* filled;
    } cases[] = {
        {"Hi [[NAME]], go [[X]] now", {"NAME-4-11", "X-17-21"}, "Hi T, go [[X]] now"},
        {"[[NAME]]{!}", {"NAME-1-8"}, "T!"},
        {"go [[X]] {now}", {"X-4-8"}, "go [[X]] {now}"},
        {"[[]] [[NAME", {}, "[[]] [[NAME"},
        {"", {}, ""},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(SearchStringFunction(c.text), c.markers) << c.text;
        EXPECT_EQ(SwapStringFunction(c.text, "T", c.markers), c.filled) << c.text;
    }
}

TEST(Texts, SecondsReadAsAClock) {
    // 90061 is 86400 + 3600 + 60 + 1: a day and an hour, or 25 hours where days aren't shown.
    const std::tuple<int, const char*, const char*> cases[] = {
        {59, "00:00:59", "0:00:00:59"}, {36000, "10:00:00", "0:10:00:00"}, {90061, "25:01:01", "1:01:01:01"}};
    for (const auto& [seconds, clock, withDays] : cases) {
        EXPECT_EQ(translateIntSecsToStr2(seconds), clock);
        EXPECT_EQ(translateIntSecsToStr(seconds), withDays);
    }
}
