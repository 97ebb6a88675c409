/*
 * Cooks the whole menu of two shops by tapping through each recipe in one open kitchen. A test
 * hands its menu to makeAll, which turns the words of a recipe into taps and waits and then
 * compares what the kitchen has served with what was asked for so far. The kitchen isn't opened
 * anew between drinks, so whatever one recipe leaves on a machine meets the next.
 */
#include <sstream>

#include "data/LevelLayout.h"
#include "support/Game.h"
#include "support/scenes/BareKitchen.h"

namespace {

// What the player taps for each drink; "..." is the time that the slowest machine needs.
using Menu = std::vector<std::pair<int, const char*>>;

class SampleKitchens : public Game {
  protected:
    void makeAll(int shop, const Menu& menu) {
        const BareKitchen& kitchen = *scene().addChild(BareKitchen::open(shop), 0, "kitchen");
        std::string all;
        for (const auto& [drink, steps] : menu) {
            std::istringstream words(steps);
            for (std::string word; words >> word;) {
                if (word == "...") {
                    play(6.2f);
                    continue;
                }
                tap("kitchen/" + word);
                play(0.4f);
            }
            // The record grows: after two drinks it must read "201 202 ", so a drink served twice
            // or out of turn fails here too.
            all += std::to_string(drink) + " ";
            EXPECT_EQ(kitchen.served, all);
        }
        // Holds the menu to the recipe file: a recipe added there without taps here makes the
        // sizes differ.
        EXPECT_EQ(menu.size(), readDishRecipeFromJson("recipe" + std::to_string(shop) + ".json").size());
    }
};

TEST_F(SampleKitchens, TheLemonadeBarMakesAllThatItSells) {
    makeAll(1, {
                   {201, "material1 ... machine12-0 dish0"},
                   {202, "material1 ... machine12-0 material4 dish0"},
                   {203, "material1 ... machine12-0 material5 dish0"},
                   {204, "material2 ... machine12-0 dish0"},
                   {205, "material2 ... machine12-0 material6 dish0"},
                   {206, "material52 ... machine16-0 dish0"},
                   {207, "material52 material3 ... machine16-0 machine30-0 dish0"},
                   {208, "material52 ... machine16-0 machine30-0 material6 dish0"},
                   {209, "material52 ... machine16-0 material6 dish0"},
                   {9, "... machine18-0"},
               });
}

TEST_F(SampleKitchens, TheMilkTeaHouseMakesAllThatItSells) {
    makeAll(14, {
                    {711, "material81-0 ... machine71-0 food711-0"},
                    {712, "material81-0 ... machine71-0 material82-0 food711-0"},
                    {713, "material81-0 machine72-0 ... machine71-0 material82-0 machine72-0 food711-0"},
                    {721, "material84-0 material86-0 ... machine73-0 food721-0"},
                    {731, "material85-0 ... machine74-0"},
                });
}

}  // namespace
