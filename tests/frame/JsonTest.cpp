/*
 * Members are read with a fallback that is returned when the member is absent or of another type,
 * so callers need no checks of their own. Text that can't be parsed gives a value without members.
 */
#include "frame/basics/Json.h"

using namespace utils;

TEST(Json, ReadsOnlyMembersOfTheRightType) {
    const auto object = stringToJson(
        R"({"a":7, "f":7.0, "s":"7", "big":4294967296, "ms":1700000000123, "huge":9223372036854775808,
            "name":"小明", "empty":"", "no":null, "yes":true})");
    // 7.0 is no int although it is a whole number, and 4294967296 is 2 to the 32nd, too large for
    // one.
    const std::pair<const char*, int> ints[] = {{"a", 7},   {"f", -1},   {"s", -1},      {"big", -1},
                                                {"no", -1}, {"yes", -1}, {"missing", -1}};
    for (const auto& [name, value] : ints) EXPECT_EQ(getInt(object, name, -1), value) << name;

    // "huge" is 2 to the 63rd, one more than a 64-bit integer holds.
    const std::pair<const char*, std::int64_t> longs[] = {{"ms", 1700000000123}, {"s", -1}, {"huge", -1}};
    for (const auto& [name, value] : longs) EXPECT_EQ(getLong(object, name, -1), value) << name;

    const std::pair<const char*, const char*> texts[] = {{"name", "小明"}, {"empty", ""}, {"a", "?"}, {"missing", "?"}};
    for (const auto& [name, value] : texts) EXPECT_EQ(getStringMember(object, name, "?"), value) << name;
}

TEST(Json, ValuesThatAreNoObjectsHaveNoMembers) {
    for (const char* text : {"[1]", "3", "null", "", "{", "\xff"}) {
        const auto value = stringToJson(text);
        EXPECT_EQ(getInt(value, "a", 5), 5) << text;
        EXPECT_EQ(getStringMember(value, {}, "?"), "?") << text;
    }
}

TEST(Json, WritesWhatItCanReadAgain) {
    auto object = createJson();
    addString(object, "k", "a\"\n中");
    addNumber(object, "n", -3);
    // A second "k" is added, not put in place of the first; both are written, and reading finds
    // the first.
    addNumber(object, "k", 1);
    EXPECT_EQ(jsonToString(object), R"({"k":"a\"\n中","n":-3,"k":1})");
    EXPECT_EQ(getStringMember(stringToJson(jsonToString(object)), "k"), "a\"\n中");
}

TEST(Json, KnowsJson) {
    for (const char* text : {"[]", "{}", " 12 ", "\"a\""}) EXPECT_TRUE(isJson(text)) << text;
    for (const char* text : {"", "{", "{\"a\":1,}", "[][]", "{'a':1}", "//x\n1"}) EXPECT_FALSE(isJson(text)) << text;
    // A million open brackets must be refused without recursion using up the call stack.
    EXPECT_FALSE(isJson(std::string(1'000'000, '[')));
}
