#include "data/LanguageTexts.h"

#include "data/ClothesPetDataMgr.h"
#include "data/Cosmetics.h"
#include "data/GameShopDataMgr.h"
#include "data/GoodsDataMgr.h"
#include "data/MailInfoDataMgr.h"
#include "data/NpcDataMgr.h"
#include "data/OutfitVoices.h"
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

const Table<descriptionClass>& readLanDesFromJson = readNpcNamesFromJson;

const Table<descriptionClass> readOutTimeDateFromJson{
    ReadLog::announced,
    {
        {"enter", &descriptionClass::ID},
        {"date", &descriptionClass::name},
    },
};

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
