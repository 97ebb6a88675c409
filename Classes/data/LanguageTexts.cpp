/*
 * Ties the keys of the language files to two small records, one found by a text key and one by a
 * number, and rereads the texts after a change of language. The readers hold no rows themselves:
 * each call parses one file and hands back a new list.
 */
#include "data/LanguageTexts.h"

#include "data/MailInfoDataMgr.h"
#include "data/goods/ClothesPetDataMgr.h"
#include "data/goods/Cosmetics.h"
#include "data/goods/GoodsDataMgr.h"
#include "data/goods/OutfitVoices.h"
#include "data/town/GameShopDataMgr.h"
#include "data/town/NpcDataMgr.h"
#include "frame/globals/Screens.h"

const Table<descriptionClassWithKey> readLanDesFromJsonWithKey{
    ReadLog::announced,
    {
        {"ID", &descriptionClassWithKey::ID},
        {"name", &descriptionClassWithKey::name},
    },
};

const Table<descriptionClass> readNpcNamesFromJson{
    ReadLog::announced,
    {
        {"ID", &descriptionClass::ID},
        {"name", &descriptionClass::name},
    },
};

// A second name for the same table, not a copy, so a column added above serves both.
const Table<descriptionClass>& readLanDesFromJson = readNpcNamesFromJson;

// Reuses the numbered record under other keys: "enter" fills ID and "date" fills name.
const Table<descriptionClass> readOutTimeDateFromJson{
    ReadLog::announced,
    {
        {"enter", &descriptionClass::ID},
        {"date", &descriptionClass::name},
    },
};

// languageFile takes the language code at the moment of the call, so the new code must be set
// before this runs.
void reloadLanguageTables() {
    g_allTextInLanguage = readLanDesFromJsonWithKey(languageFile("interfaceText"));
    g_allTextStartLanguage = readLanDesFromJsonWithKey(languageFile("startupText"));

    ClothesPetDataMgr::changeLanguage();
    ComboPackDataMgr::changeLanguage();
    GameShopDataMgr::changeLanguage();
    GoodsDataMgr::changeLanguage();
    NpcDataMgr::changeLanguage();
    MailInfoDataMgr::changeLanguage();
    ClothVoiceDataMgr::changeLanguage();
    ProfileThemeDataMgr::changeLanguage();
}
