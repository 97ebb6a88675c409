/*
 * Checks the text helpers, mostly on small tables of input and expected result. The helpers answer
 * bad input with a fallback or an empty result, and some of them log it; a LoggedLines object
 * catches those lines while it lives. Positions and lengths count UTF-8 characters where a test
 * says so, not bytes.
 */
#include "frame/basics/Strings.h"

#include "engine/base/Log.h"

using namespace utils;
using Texts = std::vector<std::string>;

namespace {

// What was logged while it lives.
struct LoggedLines {
    LoggedLines() {
        // The sink holds `this`, so the destructor must take it off before the object goes.
        log::setSink([this](log::Level, std::string_view line) { lines.emplace_back(line); });
    }
    ~LoggedLines() { log::setSink({}); }
    Texts lines;
};

}  // namespace

// One empty piece at the end is dropped, so "," gives one piece and "" none. An empty separator
// splits into characters, and the bytes of a character cut short stay together as one piece.
TEST(Strings, SplitKeepsInnerEmptyPiecesOnly) {
    const struct {
        const char *text, *separator;
        Texts pieces;
    } cases[] = {
        {"a,,b,", ",", {"a", "", "b"}},
        {",", ",", {""}},
        {",a", ",", {"", "a"}},
        {"", ",", {}},
        {"a,b", ",,", {"a,b"}},
        {"1::2::", "::", {"1", "2"}},
        {"aaa", "aa", {"", "a"}},
        {"a中é😀\x80", "", {"a", "中", "é", "😀", "\x80"}},
        {"a\xe4\xb8", "", {"a", "\xe4\xb8"}},  // cut in the middle of a character
    };
    for (const auto& c : cases) EXPECT_EQ(strSplit(c.text, c.separator), c.pieces) << c.text;
}

// Spaces and one sign may come first, and reading stops at the first character that is no digit:
// "3.7" is 3. 2147483648 is one more than an int holds, so it gives the fallback and a message of
// its own.
TEST(Strings, NumbersComeFromTheFrontOfATextOrElseTheFallback) {
    LoggedLines log;
    const struct {
        const char* text;
        int number;
        const char* logged;
    } cases[] = {
        {"12abc", 12, ""},
        {" +7", 7, ""},
        {"-12", -12, ""},
        {"3.7", 3, ""},
        {"", 5, "无效参数"},
        {"abc", 5, "无效参数"},
        {"-", 5, "无效参数"},
        {"+-3", 5, "无效参数"},
        {"2147483647", INT_MAX, ""},
        {"2147483648", 5, "转换后的数值超出范围"},
    };
    for (const auto& c : cases) {
        log.lines.clear();
        EXPECT_EQ(safeStoi(c.text, 5), c.number) << c.text;
        EXPECT_EQ(log.lines.empty(), !*c.logged) << c.text;
        EXPECT_THAT(log.lines.empty() ? "" : log.lines[0], testing::StartsWith(c.logged));
    }
    EXPECT_EQ(strSplitToInt("3,,4,", ","), (std::vector{3, -1, 4}));
}

TEST(Strings, CharactersAreCountedAsTheGameWritesThem) {
    EXPECT_EQ(strLen("中a文"), 3);
    EXPECT_EQ(strLen("ab\xe4"), 3);

    EXPECT_EQ(strFind("中a", "a"), 1);
    EXPECT_EQ(strFind("a中中文", "中文"), 2);
    // The bytes of 中 include \xb8, but a match must begin where a character does.
    EXPECT_EQ(strFind("中", "\xb8"), -1);  // inside a character
    EXPECT_EQ(strFind("ab", "abc"), -1);
    EXPECT_EQ(strFind("", ""), 0);

    EXPECT_EQ(strAt("a中b", 1), "中");
    EXPECT_EQ(strAt("a中b", 2), "b");
    EXPECT_EQ(strAt("a\xe4", 1), "\xe4");
    for (const int outside : {-1, 2, INT_MAX}) EXPECT_EQ(strAt("ab", outside), "越界");
}

// The search goes on behind the inserted text; otherwise turning "a" into "aa" would never end. An
// empty search text changes nothing.
TEST(Strings, ReplacesWithoutLookingAtWhatItPutIn) {
    const struct {
        const char *text, *from, *to, *result;
    } cases[] = {
        {"x{{num}}y{{num}}", "{{num}}", "12", "x12y12"},
        {"aa", "a", "aa", "aaaa"},
        {"abc", "b", "", "ac"},
        {"abc", "x", "y", "abc"},
        {"abc", "", "y", "abc"},
    };
    for (const auto& c : cases) {
        std::string text = c.text;
        strReplace(text, c.from, c.to);
        EXPECT_EQ(text, c.result) << c.text;
    }
}

TEST(Strings, ShowsSizesAndPricesAsPeopleReadThem) {
    const std::pair<std::uint64_t, const char*> sizes[] = {{0, "0B"},        {1023, "1023B"},  {1024, "1KB"},
                                                           {1536, "1.50KB"}, {1 << 20, "1MB"}, {UINT64_MAX, "16EB"}};
    for (const auto& [size, text] : sizes) EXPECT_EQ(formatBytes(size), text);

    // A second value of 1 keeps the decimals of a whole price, 6.00. With 0, zeros behind the
    // point are cut, but not those of 100.
    const std::tuple<float, float, const char*> prices[] = {{6.f, 0, "6"},     {6.f, 1, "6.00"}, {0.5f, 0, "0.5"},
                                                            {100.f, 0, "100"}, {0.f, 0, "0"},    {12.345f, 0, "12.35"}};
    for (const auto& [price, keep, text] : prices) EXPECT_EQ(floatPriceToString(price, keep), text);
}

TEST(Strings, ReadsColorsPartByPart) {
    EXPECT_EQ(strToColor3B("be8edd"), (Color{190, 142, 221}));
    EXPECT_EQ(strToColor4B("FFa800"), (Color{255, 168, 0, 255}));
    EXPECT_EQ(strToColor3B("ff8"), (Color{255, 8, 0}));
    EXPECT_EQ(strToColor3B(""), (Color{0, 0, 0}));

    LoggedLines log;
    // Read in pairs: "zz" and "-8" are no numbers, so each becomes 255 and logs a line, while "00"
    // is 0.
    EXPECT_EQ(strToColor3B("zz-800"), (Color{255, 255, 0}));
    EXPECT_EQ(log.lines, (Texts{"非法16进制数", "非法16进制数"}));
}

TEST(Strings, TakesListsOfEntriesApart) {
    EXPECT_TRUE(listHas("1,3,12", "3"));
    EXPECT_FALSE(listHas("12,13", "1"));
    EXPECT_FALSE(listHas("", ""));

    // "0", the empty entry and "x-" are dropped for want of a number, and the third part of
    // "7-10-1" is ignored. That leaves 3 with 2 and 7 with 10, and 2 * 100 + 10 is 210.
    const std::vector<IdNumber> entries = idNumbers("3-2,0,,x-,7-10-1");
    ASSERT_EQ(entries.size(), 2u);
    EXPECT_EQ(entries[0].id + "/" + entries[1].id, "3/7");
    EXPECT_EQ(entries[0].number * 100 + entries[1].number, 210);

    Texts list{"a", "b", "a"};
    // The text to remove is an element of the list itself, so its value must outlast the removal
    // of its own place.
    removeStr(list, list[0]);
    EXPECT_EQ(list, Texts{"b"});
    EXPECT_EQ(strVecJoin({"a", "", "a"}, "--"), "a----a");
    EXPECT_EQ(intVecJoin({1, -2}, ","), "1,-2");
}

TEST(Strings, AnswersOutsideATextWithSomethingHarmless) {
    EXPECT_EQ(subStr("abc", 2), "c");
    EXPECT_EQ(subStr("abc", 3) + subStr("abc", -1), "");
    EXPECT_EQ(readLine("l0\nl1", 1, false), "l1");
    EXPECT_EQ(readLine("l0\nl1", 2, false) + readLine("", 0, true), "");
    EXPECT_EQ(readLine("l0\nl1", -1, true), "l1");
    EXPECT_EQ(safeAt({"a"}, 1, "0"), "0");
}

TEST(Strings, FindsEveryMatch) {
    EXPECT_EQ(reMatchAll("shopLan4.json,Lan12", "Lan[0-9]+"), (Texts{"Lan4", "Lan12"}));
    EXPECT_EQ(reMatchAll("{{a}} {{b}}", R"(\{\{.*?\}\})"), (Texts{"{{a}}", "{{b}}"}));
    std::string many;
    for (int i = 0; i < 3000; ++i) many += "{{name}}, ";
    EXPECT_EQ(reMatchAll(many, R"(\{\{.*?\}\})"), Texts(3000, "{{name}}"));
    reMatchAll("Lan" + std::string(100'000, '1'), "Lan[0-9]+");  // takes no more stack than there is
}
