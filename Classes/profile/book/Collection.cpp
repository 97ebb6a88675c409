/*
 * Builds the pages of the collection book from the entry table and the player's progress. Shop
 * entries are reached by level and tiles by ownership; either way the result is combined with a
 * list of seen IDs in the settings to give Locked, New or Seen. markAsSeen writes to those same
 * lists, so a page built later finds the entries as Seen.
 */
#include "profile/book/Collection.h"

#include <limits>

#include "data/level/PlayerLevels.h"
#include "data/town/TownTables.h"
#include "engine/render/Frames.h"
#include "engine/system/Settings.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/TownMap.h"
#include "frame/services/Pictures.h"
#include "net/Message.h"

using Entry = illustratedInfoClass;
using Shown = illustratedDetailInfoClass;

const Table<Entry> readIllustratedInfoJson{
    ReadLog::named,
    {{"ID", &Entry::ID},
     {"name", &Entry::name},
     {"type", &Entry::type},
     {"shopID", &Entry::shopID},
     {"lvl", &Entry::lvl},
     {"info", &Entry::info},
     {"resource", &Entry::resource},
     {"item", &Entry::item},
     {"material", &Entry::material},
     {"dish", &Entry::dish},
     {"machine", &Entry::machine}},
};

namespace {

// Tiles share one list for each user, while the other types have one for each shop and type.
// Reading and writing both go through this key, so changing it would make seen entries new again.
std::string seenKey(const Entry& entry) {
    if (entry.type == Entry::Tile) return g_userID + "illustratedUnlockedTile";
    const char* const list = entry.type == Entry::Material ? "illustratedUnlockedMaterial"
                             : entry.type == Entry::Item   ? "illustratedUnlockedItem"
                                                           : "illustratedUnlockedMachine";
    return g_userID + "-" + std::to_string(entry.shopID) + "-" + list;
}

Shown shown(std::shared_ptr<const Entry> entry, bool reached) {
    // Must run before the move below, since it still reads the entry.
    const bool seen = utils::listHas(settings::getText(seenKey(*entry), "0"), std::to_string(entry->ID));
    return {std::move(entry), !reached ? Shown::Locked : seen ? Shown::Seen : Shown::New};
}

// The first level of the shop that isn't passed; beyond all when each is.
int currentLevel(int shop) {
    const auto levels = findAll(g_playerStageLvlInfos, &PlayerStageLvlInfo::stage, shop);
    // Without level records the shop counts as being at level 1, so entries up to lvl 1 are
    // reached.
    if (levels.empty()) return 1;
    return lookUp(levels, &PlayerStageLvlInfo::stars, 0, &PlayerStageLvlInfo::level, std::numeric_limits<int>::max());
}

}  // namespace

BookPage shopPage(const RefList<Entry>& entries, int shop, int type) {
    const int level = currentLevel(shop);
    BookPage page;
    for (const auto& entry : findAll(entries, &Entry::shopID, shop)) {
        // The type range keeps tiles and persons off a shop's page, even when type is 0.
        if (entry->type >= Entry::Material && entry->type <= Entry::Machine && (type == 0 || entry->type == type))
            page.push_back(shown(entry, entry->lvl <= level));
    }
    return page;
}

BookPage tilePage(const RefList<Entry>& entries, int category) {
    const std::vector<int> owned = utils::strSplitToInt(g_player_tiles, ",");
    BookPage page;
    for (const auto& entry : findAll(entries, &Entry::type, int(Entry::Tile))) {
        const auto tile = tileKind(entry->ID);
        // A tile that tileKind doesn't know appears only under category 0.
        if (category == 0 || (tile && tile->semiCate == category))
            page.push_back(shown(entry, std::ranges::find(owned, entry->ID) != owned.end()));
    }
    return page;
}

void markAsSeen(BookPage& page) {
    for (Shown& entry : page) {
        if (entry.state != Shown::New) continue;
        entry.state = Shown::Seen;
        const std::string key = seenKey(*entry.info), seen = settings::getText(key, "0");
        // "0" stands for an empty list and is replaced by the first ID: "0" becomes "12", then
        // "12,15". The key is read afresh for each entry, so every write extends the one before.
        settings::setText(key, (seen == "0" ? "" : seen + ",") + std::to_string(entry.info->ID));
    }
}

std::string entryPicture(int type, const std::string& id) {
    if (type == Entry::Material) return getSafeSpriteFrameName("material" + id + "L-1.png");
    if (type == Entry::Machine) return getSafeSpriteFrameName("machine" + id + "L-1.png");
    if (type == Entry::Tile) return getSafeSpriteFrameName("tile" + id + ".png");
    // An item may have a picture for each level; the one of level 1 is preferred, and the plain
    // one serves when that frame is absent.
    const std::string ofLevel = "item" + id + "-1.png";
    return frames::has(ofLevel) ? ofLevel : getSafeSpriteFrameName("item" + id + ".png");
}
