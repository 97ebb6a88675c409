/*
 * Changes the player's looks, pet and name and redeems a gift code, each as a row that the Deeds
 * tests run through their fates. A row leads to the button, taps it, and then checks that the
 * screen shows the new state exactly if the request has happened. Since a window may have closed
 * in between, most checks open it again before they look. The helpers for tabs and lists serve
 * both the way there and the look afterwards.
 */
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "fates/Fates.h"

namespace {

// Asks for the profile only if it isn't open yet, so it can be called in either state. The tab is
// tapped in both cases.
void openTab(Fates& f, const char* tab) {
    if (!f.shows("ProfileLayout")) f.ask(OpenLayout::Profile);
    f.tap(tab);
}

// Scrolls before it taps, because an item further down the list can't be reached where it lies.
// Everything is captured by value, as the function outlives this call.
auto select(int list, std::string item) {
    return [=](Fates& f) {
        openTab(f, "tabBar2/nameLabel");
        f.tap("appearTabBar" + std::to_string(list));
        f.scrollTo(item);
        f.tap(item);
    };
}
void change(Fates& f) { f.tap("changeBtn"); }

// Makes the row for things that are worn, which differ in request, list and item but are chosen
// and confirmed alike. entry is the one field of the player's record that may change.
Deed putsOn(std::string name, int request, int list, std::string item, std::string entry) {
    const auto isMarked = [=](Fates& f, bool happened) {
        // After a fate that closed the window the item is out of sight, and is looked up the same
        // way as before the deed.
        if (!f.shows(item)) select(list, item)(f);
        EXPECT_EQ(f.shows(item + "/usingBadge"), happened);
    };
    return {.name = std::move(name),
            .request = request,
            .open = select(list, item),
            .act = change,
            .then = isMarked,
            .changes = {entry}};
}

const std::vector<Deed> deeds{
    putsOn("PutsAnOutfitOn", 113, 1, "clothItem101", "skin"),
    putsOn("TakesAnAvatar", 114, 2, "avatarItem2", "avatar"),
    putsOn("TakesAnAvatarFrame", 115, 3, "avatarFrameItem3", "avatarFrame"),
    {.name = "TakesATheme",
     .request = 1022,
     .open = select(4, "sv/appearProfileCardItemLayout[2]"),
     .act = change,
     .then =
         [](Fates& f, bool happened) {
             // The card on the other tab tells which theme is on by the name of its picture: the
             // one ending in 2 belongs to the item taken, the one ending in 1 to the theme worn
             // before.
             openTab(f, "tabBar1/nameLabel");
             EXPECT_EQ(f.node<Sprite>("tabBar1/nomal").frame()->name,
                       happened ? "ProfileLayout_tabBar_nomal_2.png" : "ProfileLayout_tabBar_nomal_1.png");
         },
     .changes = {"theme"}},
    {.name = "TakesAPetAlong",
     .request = 117,
     .open = [](Fates& f) { openTab(f, "tabBar3/nameLabel"), f.tap("pet0[2]"), f.tap("restBtn"); },
     .act = [](Fates& f) { f.tap("popupConformUsePetLayout/confirmBtn"); },
     .then =
         [](Fates& f, bool happened) {
             // The badge can be seen on the pets' tab alone, so the tab is opened again if it has
             // gone.
             if (!f.shows("petSvLayout")) openTab(f, "tabBar3/nameLabel");
             EXPECT_EQ(f.shows("pet0[2]/badge"), happened);
         },
     .changes = {"pet"}},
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
             // Holds for either outcome: what the hub shows is the name that the server has, even
             // if the change failed.
             EXPECT_EQ(f.node<Label>("playerName").text(), f.server().player().text("name"));
             if (!f.shows("uameLabel")) return;
             EXPECT_EQ(f.node<Label>("uameLabel").text() == "小橙", happened);
             f.tap("changeNameBtn");
             // prepare takes the free names away and adds one of item 100008, so a change has to
             // be paid with one. The window must then speak of 1 left, or still of 2 if nothing
             // happened.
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
     .then =
         [](Fates& f, bool happened) {
             // The code is worth 20 on top of 2000. A code that was paid twice would give 2040 and
             // fail here.
             EXPECT_EQ(f.server().player().number("diamonds"), happened ? 2020 : 2000) << "the code pays once";
         },
     .changes = {"diamonds"},
     .isOneOfMany = true},  // the server refuses the second time
};

INSTANTIATE_TEST_SUITE_P(Profile, Deeds, testing::ValuesIn(deeds), nameOfDeed);

}  // namespace
