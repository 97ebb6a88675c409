// What a change of the language costs: every table of texts is read anew.
#include "data/LanguageTexts.h"
#include "data/MailInfoDataMgr.h"
#include "data/goods/ClothesPetDataMgr.h"
#include "data/goods/Cosmetics.h"
#include "data/goods/GoodsDataMgr.h"
#include "data/goods/OutfitVoices.h"
#include "data/town/GameShopDataMgr.h"
#include "data/town/NpcDataMgr.h"
#include "engine/bench/Bench.h"
#include "engine/system/Files.h"
#include "frame/globals/Screens.h"

namespace {

// Rows come out in the shape that the game's tables have: a "data" array whose values are strings,
// the numbers included. The stem alone is passed to languageFile(), so the language has to be set
// before the first call. With no rows the array is empty, but the file is still valid JSON.
void write(const std::string& stem, int rows, const std::vector<std::string>& texts,
           const std::vector<std::string>& numbers) {
    std::string file = R"({"data":[)";
    for (int row = 0; row < rows; ++row) {
        file += row ? ",\n{" : "\n{";
        file += R"("ID":")" + std::to_string(row) + '"';
        // The raw string keeps the backslash and the n as two characters, so the reader has an
        // escape to resolve in each text, as well as letters of several bytes. Row 7 gives
        // "第7杯茶\n很好喝".
        for (const std::string& key : texts)
            file += ",\"" + key + R"(":"第)" + std::to_string(row) + R"(杯茶\n很好喝")";
        // Numbers start again after a hundred rows: row 250 holds "50".
        for (const std::string& key : numbers) file += ",\"" + key + "\":\"" + std::to_string(row % 100) + '"';
        file += '}';
    }
    engine::files::write(engine::files::writablePath() + languageFile(stem), file + "]}");
}

// The reload has to come first, so that the getInstance() calls ask for managers with new texts
// and not for those of the last round.
void readAll() {
    reloadLanguageTables();
    ClothVoiceDataMgr::getInstance();
    ClothesPetDataMgr::getClothInstance();
    ClothesPetDataMgr::getPetInstance();
    ComboPackDataMgr::getInstance();
    GameShopDataMgr::getInstance();
    GoodsDataMgr::getInstance();
    MailInfoDataMgr::getInstance();
    NpcDataMgr::getInstance();
    ProfileThemeDataMgr::getInstance();
}

// The three that grow longest have `rows` rows.
const engine::Bench tables{
    "tables", 5000,
    [](int rows) {
        g_languageCode = 1;
        write("interfaceText", rows, {"name"}, {});
        write("ShopInfo", rows, {"name", "inCateRmd", "identifier", "desc"},
              {"cate", "semicate", "type", "price", "CurrencyType", "restNum", "discount", "PackageContent", "special",
               "require", "refreshType", "tag", "recommend", "frameSize"});
        write("allSkinVoiceInfo", rows, {"vocalName", "word", "voice", "action", "state"}, {"time"});
        write("startupText", 200, {"name"}, {});
        write("npcInfo", 300, {"name", "spineID"}, {"shopID"});
        write("petsShopID", 300, {"name", "type", "shopDes", "buffType"},
              {"portraitID", "portraitWinID", "canSkipAnim"});
        write("clothesID", 300, {"name", "type", "shopDes", "buffType"},
              {"portraitID", "portraitWinID", "canSkipAnim"});
        write("MailInfo", 100, {"title", "content"}, {});
        write("allShop", 50, {"name", "lock"}, {"tileID", "getMethod", "starReq", "map"});
        write("comboPackInfo", 50, {"petID", "clothID", "profileTheme", "descTitleTxt"}, {});
        write("profileTheme", 50, {"name", "tabBarColor"}, {"shopItemID"});
        // Managers that an earlier run left behind would still hold its rows, and the files just
        // written would go unread.
        forgetDataMgrs();
        // One round passes before the bench gets the function, which therefore starts with tables
        // in memory, as a change of language does.
        readAll();
        return readAll;
    },
    engine::Bench::Undrawn};

}  // namespace
