#include "engine/nodes/Label.h"
#include "fates/Fates.h"

namespace {

const std::vector<Deed> deeds{
    {.name = "TakesAnotherName",
     .request = 202,
     .open =
         [](Fates& f) {
             f.ask(OpenLayout::Profile);
             f.tap("changeNameBtn"), f.tap("changeCase");
             f.type("小橙");
         },
     .act = [](Fates& f) { f.tap("changeNameWindow/changeBtn"); },
     .then =
         [](Fates& f, bool happened) {
             if (!f.shows("uameLabel")) return;
             EXPECT_EQ(f.node<Label>("uameLabel").text() == "小橙", happened);
             f.tap("changeNameBtn");
             EXPECT_THAT(f.node<Label>("wordLabel").text(), testing::HasSubstr(happened ? "1" : "2"));
         },
     .changes = {"name", "items"},
     .prepare =
         [](Fates& f) { f.server().player().set("freeNames", 0), f.server().player().add("items", "100008", 1); }},
    {.name = "RedeemsAGiftCode",
     .request = 1013,
     .open =
         [](Fates& f) {
             f.ask(OpenLayout::Settings);
             f.tap("redeemCodeBtn"), f.tap("textfield2");
             f.type("LEMONADE");
         },
     .act = [](Fates& f) { f.tap("popupRedeemCodeLayout/confirmBtn"); },
     .changes = {"diamonds"}},
};

INSTANTIATE_TEST_SUITE_P(Profile, Fates, testing::ValuesIn(deeds), nameOfDeed);

}  // namespace
