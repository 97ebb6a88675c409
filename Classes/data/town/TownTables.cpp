/*
 * Turns the town's data files into records and keeps the tile catalogue in the global
 * `g_tileProperties`. Catalogue rows are first read into a wider private type, and a closing step
 * converts what the file writes differently. loadAllTiles() has to run before tileKind() and
 * nameDrinkShop() can find anything, since both search that global. The remaining tables map keys
 * straight to fields.
 */
#include "data/town/TownTables.h"

#include "frame/globals/LevelChoice.h"
#include "frame/globals/TownMap.h"

namespace {

// A row of the catalogue, with what the file writes otherwise than the record keeps it.
struct TileRow : tileClass {
    // Stays in `touchableText` when a row lacks the key, so that a missing key can be told from
    // one with a value.
    static constexpr const char* Absent = "absent";

    // The anchor is a pair in the record but two keys in the file, and a column fills one field.
    float anchorX = 0, anchorY = 0;
    // A row that doesn't give its size takes up one cell.
    int cellsX = 1, cellsY = 1;
    std::string randRotateText, touchableText = Absent;
};

const Table<TileRow> readTiles{ReadLog::tagged,
                               {{"ID", &TileRow::ID},
                                {"cate", &TileRow::cate},
                                {"semiCate", &TileRow::semiCate},
                                {"type", &TileRow::type},
                                {"scaleFactor", &TileRow::scaleFactor},
                                {"animation", &TileRow::animation},
                                {"anchorPointX", &TileRow::anchorX},
                                {"anchorPointY", &TileRow::anchorY},
                                {"name", &TileRow::name},
                                {"zorder", &TileRow::zorder},
                                {"touchable", &TileRow::touchableText},
                                {"randCount", &TileRow::randCount},
                                {"randRotate", &TileRow::randRotateText},
                                {"occupiedX", &TileRow::cellsX},
                                {"occupiedY", &TileRow::cellsY},
                                {"info", &TileRow::info},
                                {"limit", &TileRow::limit},
                                {"movable", &TileRow::movable},
                                {"stockable", &TileRow::stockable},
                                {"texture", &TileRow::texture},
                                {"score", &TileRow::score}},
                               [](TileRow& row) {
                                   row.anchorPoint = {row.anchorX, row.anchorY};
                                   row.occupiedX = float(row.cellsX);
                                   row.occupiedY = float(row.cellsY);
                                   // Multiplied in 64 bits, because the product of two large
                                   // counts could overflow an int, which is undefined behaviour. A
                                   // tile of 2 by 3 cells gets 6.
                                   row.occupiedCount = int(std::int64_t(row.cellsX) * row.cellsY);
                                   // Only the exact text "true" counts; "1" or "True" gives false.
                                   row.randRotate = row.randRotateText == "true";
                                   // The presence of the key decides, not its text.
                                   row.touchable = row.touchableText != TileRow::Absent;
                                   return true;
                               }};

}  // namespace

const Table<mapAreaInfoClass> readMapInfoFromJson{{"ID", &mapAreaInfoClass::ID},
                                                  {"x", &mapAreaInfoClass::x},
                                                  {"y", &mapAreaInfoClass::y},
                                                  {"mapID", &mapAreaInfoClass::mapID}};

// The closing check accepts stage numbers from 0 up; a row with stage -1 fails it.
const Table<tileIDStageID> loadTileIDStageIDRelationship{
    ReadLog::tagged,
    {{"tileID", &tileIDStageID::tileID}, {"stageID", &tileIDStageID::stageID}, {"unlock", &tileIDStageID::unlock}},
    [](const tileIDStageID& shop) { return shop.stageID >= 0; }};

const Table<WalkerFrequencyClass> readWalkerFrequencyClassInfo{{"shopID", &WalkerFrequencyClass::shopID},
                                                               {"time", &WalkerFrequencyClass::time},
                                                               {"num", &WalkerFrequencyClass::num}};

const Table<MapEditLayout_UI_semicateClass> readSemicateJson{
    ReadLog::checked, {{"ID", &MapEditLayout_UI_semicateClass::ID}, {"info", &MapEditLayout_UI_semicateClass::info}}};

const Table<MapEditLayout_UI_appearSemicateClass> readAppearSemicateJson{
    ReadLog::checked, {{"ID", &MapEditLayout_UI_appearSemicateClass::ID}}};

void loadAllTiles(const std::string& fileName) {
    const RefList<TileRow> rows = readTiles(fileName);
    // The records are shared as their base type, and shared_ptr still destroys them as the TileRow
    // they are. Records that others hold from the former catalogue stay alive, but tileKind() no
    // longer finds them.
    g_tileProperties.assign(rows.begin(), rows.end());
}

std::shared_ptr<tileClass> tileKind(int tileId) { return findBy(g_tileProperties, &tileClass::ID, tileId); }

void nameDrinkShop(const RefList<tileIDStageID>& shops, int stage) {
    const int tile = lookUp(shops, &tileIDStageID::stageID, stage, &tileIDStageID::tileID, 0);
    // A stage without a building gives tile 0. The name changes only if the catalogue knows the
    // tile, so the catalogue has to be loaded first.
    if (const auto kind = tileKind(tile)) g_drinkShopName = kind->name;
}
