// A test in which the player rearranges the town.
#pragma once

#include "frame/basics/Strings.h"
#include "tests/map/Town.h"

// Gives tests the player's gestures in edit mode, each followed by the time its animation needs,
// so that the next call finds the screen at rest. The order is that of the game: beginEditing(),
// then pick() or takeFromCase(), then dragBy() and a button of the ring, and endEditing() last.
// everyTile() adds up town and stock, the sum that an edit must not change.
class Editing : public BeforeTown {
  protected:
    static constexpr int Bench = 4001, Oak = 4020, Lamp = 5004, Hall = 9006, Bakery = 6001, Cottage = 6004;
    static constexpr const char* SmallTown = "4001--64-64-0-0-0-0,5004--66-64-0-0-0-0";

    void beginEditing() { ask(OpenLayout::MapEdit), play(0.3f); }
    void endEditing() { tap("StorehouseCloseBtn"), play(1.2f); }
    void pick(int id) { tapTile(id), play(1.2f); }
    void takeFromCase(int index) { tap("buildingLayout" + std::to_string(index)), play(1.1f); }
    void ring(const std::string& button) { tap("rangeLayout/" + button), play(0.7f); }

    void dragBy(Vec2 cells) {
        const Vec2 from = node("rangeLayout/circle").worldBox().center();
        // A cell's position includes the origin of the grid. Taking away the position of cell 0-0
        // leaves the pure offset for the finger.
        fingers::swipe(from, from + map().translateTileCorIntoMapPos(cells) - map().translateTileCorIntoMapPos({}));
        play(0.1f);
    }

    // Puts a tile away, and leaves edit mode.
    void store(
        int id, const std::function<void()>& beforeLeaving = [] {}) {
        beginEditing();
        // Goes straight to the map instead of tapping, so the tile need not be on the screen. The
        // callback then runs while edit mode is still on.
        map().setEditingTile(tile(id), false), map().tilePutIntoStock(), play(1);
        beforeLeaving();
        endEditing();
    }

    static TileCounts everyTile(const std::string& town, const std::string& stock) {
        TileCounts counts = countTiles(readMapString(town));
        // Adding to the count lets a kind that stands in the town and lies in stock be counted in
        // both places.
        for (const auto& entry : utils::idNumbers(stock)) counts[std::stoi(entry.id)] += entry.number;
        return counts;
    }
    static TileCounts everyTile() { return everyTile(map().convertMapInfoClsToString(), g_player_tiles); }
    TileCounts onServer() { return everyTile(savedTown(), server().player().text("tiles")); }
};
