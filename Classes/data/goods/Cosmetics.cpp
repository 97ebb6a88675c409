/*
 * Loads the combo packs, profile themes and avatar frames, each kind into the records of its own
 * manager. Packs and themes come from files in the player's language, the frames from one file for
 * all languages. The look-ups go through the loaded records in file order, so init must have
 * filled them first.
 */
#include "data/goods/Cosmetics.h"

// Keys must match the file exactly, capitals included: "descTitleOutLine" and "descOutline" differ
// in that. Listing them in the file's order lets the reader find each at its first try.
const Table<ComboPackData> readPacks{
    {"ID", &ComboPackData::ID},
    {"petID", &ComboPackData::petID},
    {"clothID", &ComboPackData::clothID},
    {"profileTheme", &ComboPackData::profileTheme},
    {"restTimeLabelColor", &ComboPackData::restTimeLabelColor},
    {"tagLabelColor", &ComboPackData::tagLabelColor},
    {"tagLabelOutline", &ComboPackData::tagLabelOutline},
    {"descTitleColor", &ComboPackData::descTitleColor},
    {"descTitleOutLine", &ComboPackData::descTitleOutLine},
    {"descTitleTxt", &ComboPackData::descTitleTxt},
    {"descColor", &ComboPackData::descColor},
    {"descOutline", &ComboPackData::descOutline},
    {"rewardNumColor", &ComboPackData::rewardNumColor},
    {"rewardNumOutline", &ComboPackData::rewardNumOutline},
    {"moreLabelColor", &ComboPackData::moreLabelColor},
    {"moreLabelOutline", &ComboPackData::moreLabelOutline},
    {"priceColor", &ComboPackData::priceColor},
    {"priceOutline", &ComboPackData::priceOutline},
    {"petNameColor", &ComboPackData::petNameColor},
    {"petNameOutline", &ComboPackData::petNameOutline},
};

const Table<ProfileThemeData> readThemes{
    {"ID", &ProfileThemeData::ID},
    {"name", &ProfileThemeData::name},
    {"tabBarColor", &ProfileThemeData::tabBarColor},
    {"tabBarOutline", &ProfileThemeData::tabBarOutline},
    {"mainUINameOutline", &ProfileThemeData::mainUINameOutline},
    {"mainUILabelColor", &ProfileThemeData::mainUILabelColor},
    {"shopItemID", &ProfileThemeData::shopItemID},
};

const Table<AvatarFrameData> readFrames{
    {"ID", &AvatarFrameData::ID},     {"name", &AvatarFrameData::name},       {"score", &AvatarFrameData::score},
    {"type", &AvatarFrameData::type}, {"inCount", &AvatarFrameData::inCount},
};

void ComboPackDataMgr::init() { records = readPacks(languageFile("comboPackInfo")); }

void ProfileThemeDataMgr::init() { records = readThemes(languageFile("profileTheme")); }

std::string ProfileThemeDataMgr::getNameByID(const std::string& id) const {
    return lookUp(records, &ProfileThemeData::ID, id, &ProfileThemeData::name, "");
}

// The way back from goods to theme: it compares shopItemID, a number, and returns the theme's own
// ID, a text. If several themes name the same goods, the first in the file wins.
std::string ProfileThemeDataMgr::getIDByGoodsID(int goods) const {
    return lookUp(records, &ProfileThemeData::shopItemID, goods, &ProfileThemeData::ID, "");
}

// No language code in the name, so these records need no rereading when the language changes.
void AvatarFrameDataMgr::init() { records = readFrames("portraitWin.json"); }

// Not the size of the list: frames whose inCount is 0 are loaded but left out, so five records
// with two such give 3.
int AvatarFrameDataMgr::getCount() const {
    return int(std::count_if(records.begin(), records.end(), [](const auto& frame) { return frame->inCount != 0; }));
}
