/*
 * Ties the JSON keys of the figure's voice lines to their records and finds the lines of one
 * outfit. ClothVoiceDataMgr loads its list with readLines and filters it by outfit; the other two
 * tables are shared through the header and play no part in that.
 */
#include "data/goods/OutfitVoices.h"

const Table<allSkinVoiceInfoClass> readAllSkinVoiceInfoClassJson{
    {"ID", &allSkinVoiceInfoClass::ID},       {"vocalName", &allSkinVoiceInfoClass::vocalName},
    {"word", &allSkinVoiceInfoClass::word},   {"time", &allSkinVoiceInfoClass::time},
    {"voice", &allSkinVoiceInfoClass::voice}, {"action", &allSkinVoiceInfoClass::action},
    {"state", &allSkinVoiceInfoClass::state},
};

const Table<skinVoiceInfo> readSkinVoiceInfoJson{
    {"ID", &skinVoiceInfo::ID},
    {"change", &skinVoiceInfo::change},
    {"fullStar1", &skinVoiceInfo::fullStar1},
    {"fullStar2", &skinVoiceInfo::fullStar2},
    {"notFullStar", &skinVoiceInfo::notFullStar},
    {"lose", &skinVoiceInfo::lose},
};

// Takes the same keys as readAllSkinVoiceInfoClassJson, but ID is text here, so outfits are
// compared as strings and "07" is not "7".
const Table<ClothVoiceData> readLines{
    {"ID", &ClothVoiceData::ID},         {"state", &ClothVoiceData::state}, {"vocalName", &ClothVoiceData::vocalName},
    {"word", &ClothVoiceData::word},     {"time", &ClothVoiceData::time},   {"voice", &ClothVoiceData::voice},
    {"action", &ClothVoiceData::action},
};

void ClothVoiceDataMgr::init() { records = readLines(languageFile("allSkinVoiceInfo")); }

RefList<ClothVoiceData> ClothVoiceDataMgr::getDataById(const std::string& outfit) const {
    // ID names the outfit, not the line, so several records may share it.
    return findAll(records, &ClothVoiceData::ID, outfit);
}
