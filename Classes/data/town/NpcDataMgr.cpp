/*
 * Loads the characters from a file chosen by language and finds them by shop, number or skeleton
 * name. The lookups search the records that init() fills.
 */
#include "data/town/NpcDataMgr.h"

const Table<NpcData> readNpcs{
    {"ID", &NpcData::ID},
    {"name", &NpcData::name},
    {"spineID", &NpcData::spineID},
    {"shopID", &NpcData::shopID},
};

void NpcDataMgr::init() { records = readNpcs(languageFile("npcInfo")); }

std::shared_ptr<NpcData> NpcDataMgr::getDataByShopId(int shop) const { return findBy(records, &NpcData::shopID, shop); }

std::string NpcDataMgr::getSpineNameById(int id) const {
    return lookUp(records, &NpcData::ID, id, &NpcData::spineID, "");
}

int NpcDataMgr::getIDBySpineId(int customer) const {
    // The number becomes a skeleton name before the search: 7 is looked up as "customer_7".
    return lookUp(records, &NpcData::spineID, "customer_" + std::to_string(customer), &NpcData::ID, -1);
}
