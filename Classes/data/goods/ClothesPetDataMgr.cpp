/*
 * Loads pets or outfits, whichever the manager's key names, and answers questions about their
 * names, portraits and bonuses. The bonus text is parsed once, while the file is read, so later
 * queries only search the finished list. Ids given as text all pass through find, and the bonus
 * queries build on getBuffByIdAndType.
 */
#include "data/goods/ClothesPetDataMgr.h"

#include "frame/basics/Strings.h"
#include "frame/globals/Player.h"

const Table<ClothesPetData> readItems{
    ReadLog::silent,
    {
        {"ID", &ClothesPetData::ID},
        {"name", &ClothesPetData::name},
        {"type", &ClothesPetData::type},
        {"portraitID", &ClothesPetData::portraitID},
        {"portraitWinID", &ClothesPetData::portraitWinID},
        {"shopDes", &ClothesPetData::shopDes},
        {"buffType", &ClothesPetData::buffType},
        {"canSkipAnim", &ClothesPetData::canSkipAnim},
    },
    [](ClothesPetData& item) {
        // Runs after all columns of the row are filled, so the place of "buffType" in the file
        // does not matter.
        item.buffs = parseBuffType(item.buffType);
        return true;
    },
};

std::vector<Buff> parseBuffType(const std::string& text) {
    std::vector<Buff> buffs;
    for (const std::string& entry : utils::strSplit(text, ",")) {
        const std::vector<std::string> parts = utils::strSplit(entry, "-");
        // An entry without a value is skipped, which is how "0" gives no bonus.
        if (parts.size() < 2) continue;
        // "addTips-20-30" gives value 20 and rate 0.3; without a third part the rate is 0.
        buffs.push_back({parts[0], table::toFloat(parts[1]), parts.size() > 2 ? table::toFloat(parts[2]) / 100 : 0});
    }
    return buffs;
}

// The key picks the file; with any other key the records stay as they are.
void ClothesPetDataMgr::init() {
    if (key == "pet") records = readItems(languageFile("petsShopID"));
    if (key == "cloth") records = readItems(languageFile("clothesID"));
}

std::shared_ptr<ClothesPetData> ClothesPetDataMgr::find(const std::string& id) const {
    // toInt reads just the number at the start of a text, so without this test "12,13" would find
    // item 12.
    const bool isNumber = !id.empty() && id.find_first_not_of("0123456789") == std::string::npos;
    return isNumber ? getDataById(table::toInt(id)) : nullptr;
}

// A known item without a portrait gives 0, so only -1 tells that the id is unknown.
int ClothesPetDataMgr::getAvatarIdById(int id) const {
    return lookUp(records, &ClothesPetData::ID, id, &ClothesPetData::portraitID, -1);
}

std::string ClothesPetDataMgr::getDescById(int id) const {
    return lookUp(records, &ClothesPetData::ID, id, &ClothesPetData::shopDes, "");
}

std::string ClothesPetDataMgr::getNameById(int id) const {
    return lookUp(records, &ClothesPetData::ID, id, &ClothesPetData::name, "");
}

std::string ClothesPetDataMgr::getNameById(const std::string& id) const {
    const auto item = find(id);
    return item ? item->name : "";
}

bool ClothesPetDataMgr::canSkipAnim(const std::string& id) const {
    const auto item = find(id);
    return item && item->canSkipAnim;
}

std::vector<Buff> ClothesPetDataMgr::getBuffById(const std::string& id) const {
    const auto item = find(id);
    return item ? item->buffs : std::vector<Buff>();
}

std::shared_ptr<const Buff> ClothesPetDataMgr::getBuffByIdAndType(const std::string& id,
                                                                  const std::string& type) const {
    const auto item = find(id);
    if (!item) return nullptr;
    const auto buff =
        std::find_if(item->buffs.begin(), item->buffs.end(), [&](const Buff& b) { return b.type == type; });
    if (buff == item->buffs.end()) return nullptr;
    // Points at the bonus but shares ownership of the item, so it stays valid even if the records
    // are replaced meanwhile.
    return {item, &*buff};
}

bool ClothesPetDataMgr::hasBuff(const std::string& id, const std::string& type) const {
    return getBuffByIdAndType(id, type) != nullptr;
}

int ClothesPetDataMgr::getBuffValue(const std::string& id, const std::string& type) const {
    const auto buff = getBuffByIdAndType(id, type);
    // The fraction is cut off: 5.9 gives 5. A result of 0 means a bonus of less than 1, not a
    // lacking one.
    return buff ? int(buff->value) : -1;
}

int ClothesPetDataMgr::getCurBuffValue(const std::string& type) const {
    int sum = 0;
    // The ids in use are read afresh on each call, so a change of pet or outfit counts at once.
    for (const std::string& id : utils::strSplit(key == "pet" ? g_player_usingPet : g_player_usingSkin, ",")) {
        // Each value is cut before adding, so two bonuses of 1.5 make 2, not 3. Items without this
        // bonus add nothing.
        if (const auto buff = getBuffByIdAndType(id, type)) sum += int(buff->value);
    }
    return sum;
}
