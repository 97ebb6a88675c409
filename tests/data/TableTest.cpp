/*
 * Checks how a Table turns a JSON file into records, using a small record type made for these
 * tests. Text is written to drinks.json, readDrinks loads it, and the records are compared by
 * value with the expected ones. The cases cover the conversion of values, the choice of the list
 * to read, broken files and the lifetime of records.
 */
#include "data/Table.h"

#include "DataTest.h"
#include "engine/base/Log.h"

namespace {

struct Drink {
    int ID = 0;
    std::string name;
    // Not zero, so a key that is absent or has an unusable type (1.5 stays) can be told from text
    // that isn't a number (0).
    float size = 1.5f;
    bool hot = false;
    std::vector<std::string> fruits;

    bool operator==(const Drink&) const = default;
};

// GoogleTest finds this by its name and argument type and uses it to show a Drink when a
// comparison fails.
void PrintTo(const Drink& drink, std::ostream* out) {
    *out << drink.ID << " '" << drink.name << "' " << drink.size << (drink.hot ? " hot " : " cold ")
         << testing::PrintToString(drink.fruits);
}

const Table<Drink> readDrinks{
    ReadLog::checked,
    {
        {"ID", &Drink::ID},
        {"name", &Drink::name},
        {"size", &Drink::size},
        {"hot", &Drink::hot},
        {"fruits", &Drink::fruits},
    },
};

class TableTest : public DataTest {
  protected:
    std::vector<Drink> read(std::string_view text) {
        write("drinks.json", text);
        std::vector<Drink> drinks;
        for (const auto& drink : readDrinks("drinks.json")) drinks.push_back(*drink);
        return drinks;
    }
};

TEST_F(TableTest, FillsRecordsFromRowsWhateverTheirShape) {
    // Text is read up to the first character that doesn't fit, so " 12abc" gives 12, and numbers
    // out of range give 0. "lemon,,lime," keeps the empty middle piece but drops the one after the
    // last comma. Keys are case-sensitive, and of repeated keys the first counts, so ID 1 wins
    // over 2 and 3.
    const std::pair<const char*, Drink> cases[] = {
        {R"({"ID":"7","name":"柠檬茶","size":"0.5","hot":"1","fruits":"lemon,,lime,"})",
         {7, "柠檬茶", 0.5f, true, {"lemon", "", "lime"}}},
        {R"({"hot":"0","size":".5","name":"a\"b\n","ID":"-3"})", {-3, "a\"b\n", 0.5f, false}},
        {R"({})", {}},
        {R"({"ID":" 12abc","size":"2.5x","name":""})", {12, "", 2.5f}},
        {R"({"ID":"1.9","size":"1e1"})", {1, "", 10}},
        {R"({"ID":"abc","size":"x","hot":"yes"})", {0, "", 0}},
        {R"({"ID":"","size":""})", {0, "", 0}},
        {R"({"ID":"99999999999","size":"1e99"})", {0, "", 0}},
        {R"({"ID":7,"name":12,"size":2.25,"hot":1})", {7, "12", 2.25f, true}},
        {R"({"ID":1.9,"size":-2})", {1, "", -2}},
        {R"({"ID":null,"name":true,"size":["3"],"hot":{"ID":"5"}})", {}},
        {R"({"id":"1","Name":"x","other":{"name":["y"]},"ID":"4"})", {4}},
        {R"({"ID":"1","ID":"2","name":"first","ID":"3","name":"second"})", {1, "first"}},
    };
    for (const auto& [row, drink] : cases) {
        EXPECT_EQ(read(std::string(R"({"data":[)") + row + "]}"), std::vector{drink}) << row;
    }
}

TEST_F(TableTest, TakesTheRowsOfTheFirstListNamedDataOnly) {
    const std::vector<Drink> both{{2}, {1}};
    EXPECT_EQ(read(R"({"data":[{"ID":"2"},{"ID":"1"}]})"), both);
    // Entries of the list that aren't objects are skipped, and a later or nested "data" adds
    // nothing.
    EXPECT_EQ(read(R"({"version":"3","more":[{"ID":"9"}],"data":[{"ID":"2","size":null},["9"],5,"x",[{"ID":"8"}],)"
                   R"({"ID":"1"}],"data":[{"ID":"7"}],"last":{"data":[{"ID":"6"}]}})"),
              both);
    // The first "data" member decides even when it isn't a list: in the last text "x" hides the
    // proper list after it.
    for (const char* text : {"{}", "[]", "5", R"({"data":[]})", R"({"data":{"ID":"1"}})", R"([{"data":[{"ID":"1"}]}])",
                             R"({"data":"x","data":[{"ID":"1"}]})"}) {
        EXPECT_TRUE(read(text).empty()) << text;
    }
}

TEST_F(TableTest, GivesNothingForABrokenFileAndSaysSo) {
    std::vector<std::string> lines;
    engine::log::setSink([&](auto, std::string_view line) { lines.emplace_back(line); });

    EXPECT_TRUE(readDrinks("missing.json").empty());
    EXPECT_EQ(lines, (std::vector<std::string>{"detect parse errors", "GetParseError 1"}));

    lines.clear();
    // Nesting this deep could exhaust the stack of a parser that calls itself for each level.
    const std::string deep(1'000'000, '[');
    for (const std::string& text :
         {std::string(R"({"data":[{"ID":"1"},{"ID":"2")"), std::string(R"({"data":[{"ID":"1"},]})"),
          std::string(R"({"data":[{"ID":"1"}]} x)"), R"({"data":)" + deep}) {
        EXPECT_TRUE(read(text).empty()) << text.substr(0, 40);
    }
    // Four broken texts with two lines each.
    EXPECT_EQ(lines.size(), 8u);
    // The sink refers to the local lines, so it has to be replaced before they go away.
    engine::log::setSink({});
}

TEST_F(TableTest, ARecordOutlivesItsList) {
    writeTable("drinks.json", "ID name", {"1 tea", "2 juice", "2 water"});
    auto drinks = readDrinks("drinks.json");
    // Two rows have ID 2 and the first is found. The record must stay alive after drinks is
    // replaced below.
    const auto juice = findBy(drinks, &Drink::ID, 2);
    writeTable("drinks.json", "ID name", {"2 茶"});
    drinks = readDrinks("drinks.json");

    EXPECT_EQ(juice->name, "juice");
    EXPECT_EQ(lookUp(drinks, &Drink::ID, 2, &Drink::name, "?"), "茶");
    EXPECT_EQ(lookUp(drinks, &Drink::ID, 1, &Drink::name, "?"), "?");
    EXPECT_EQ(findBy(drinks, &Drink::ID, 1), nullptr);
}

}  // namespace
