// The sample world hangs together: its tables load, and what they name is there. Whoever adds a row learns here what
// they forgot.
#include <gmock/gmock.h>
#include <rapidjson/document.h>

#include <filesystem>
#include <set>

#include "SampleFolder.h"
#include "data/ActivityButtons.h"
#include "data/AtlasDepDataMgr.h"
#include "data/LanguageTexts.h"
#include "data/MailInfoDataMgr.h"
#include "data/StoryTasks.h"
#include "data/Unlocks.h"
#include "data/goods/ClothesPetDataMgr.h"
#include "data/goods/Cosmetics.h"
#include "data/goods/GoodsDataMgr.h"
#include "data/goods/OutfitVoices.h"
#include "data/goods/Products.h"
#include "data/level/CookTutorial.h"
#include "data/level/KitchenDisplay.h"
#include "data/level/LevelLayout.h"
#include "data/level/LevelPrices.h"
#include "data/level/LevelRules.h"
#include "data/level/LevelWindows.h"
#include "data/town/ColliderDataMgr.h"
#include "data/town/GameShopDataMgr.h"
#include "data/town/NpcDataMgr.h"
#include "data/town/TownAnimations.h"
#include "data/town/TownPlacement.h"
#include "data/town/Walkers.h"
#include "engine/base/Log.h"
#include "engine/nodes/Skeleton.h"
#include "engine/render/Frames.h"
#include "engine/system/Files.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Screens.h"

namespace {

using Ids = std::set<std::string>;

// A row as it stands in the file; a key that it lacks reads as "0", which means none.
class Row {
  public:
    // The texts are copied, so a row outlives the document it was read from. GetString() requires
    // a string: a number without quotes in a table breaks this reader.
    explicit Row(const rapidjson::Value& row) {
        for (const auto& member : row.GetObject()) values[member.name.GetString()] = member.value.GetString();
    }
    // Since the table is const and operator[] of a map would insert, the lookup goes through
    // find().
    std::string operator[](const std::string& key) const {
        const auto found = values.find(key);
        return found == values.end() ? "0" : found->second;
    }
    // "5-2,7-1" lists 5 and 7.
    std::vector<std::string> list(const std::string& key) const {
        std::vector<std::string> ids;
        // An entry without a dash is taken whole, because substr() accepts npos as a length. A
        // dash inside an id would cut it, so ids that are compared through this function mustn't
        // contain one.
        for (const std::string& entry : utils::strSplit((*this)[key], ",")) {
            const std::string id = entry.substr(0, entry.find('-'));
            // This also makes the list of an absent key empty, as its value reads as "0".
            if (id != "0") ids.push_back(id);
        }
        return ids;
    }
    // For lookups, where order and repeats don't matter. Where they do, as in the steps of a
    // recipe, list() is the one to use.
    Ids set(const std::string& key) const {
        // Both iterators have to come from the same vector, so it needs a name: two calls of
        // list() would give two vectors.
        const auto ids = list(key);
        return {ids.begin(), ids.end()};
    }

  private:
    std::map<std::string, std::string> values;
};

// Points the engine's global settings at the sample world for the length of one test. The tests
// compare two views of the data: the game's own readers and managers, and the plain rows of the
// files, which rows() and column() read without them.
class SampleWorld : public testing::Test {
  protected:
    SampleWorld() {
        engine::files::setRoot(WORLD);
        // With the server's folder among the paths, rows() reaches tables of both sides by name
        // alone.
        engine::files::setSearchPaths({"assets", "server"});
        g_languageCode = English;
        // Managers of an earlier test may hold rows from another folder or language.
        forgetDataMgrs();
    }
    // Root, paths, log and frames belong to the whole process, and a test can end early at an
    // ASSERT. Undoing them here covers that case too.
    ~SampleWorld() override {
        engine::log::setSink({});
        engine::files::setRoot("");
        engine::files::setSearchPaths({""});
        engine::frames::removeAll();
        forgetDataMgrs();
    }

    // A table that can't be parsed marks the test as failed and gives no rows. Loops over the
    // result then do nothing, but the failure stands, so callers needn't check.
    static std::vector<Row> rows(const std::string& table) {
        rapidjson::Document document;
        document.Parse(engine::files::read(table + ".json").c_str());
        std::vector<Row> rows;
        if (document.HasParseError())
            ADD_FAILURE() << "no table " << table;
        else
            for (const auto& row : document["data"].GetArray()) rows.emplace_back(row);
        return rows;
    }

    // All that a column holds: "recipe1.ID". With `before`, each behind it: "machine" makes 12 "machine12".
    static Ids column(const std::string& name, const std::string& before = "") {
        // The part behind the last point is the key, the rest the file: "gameData1.produced" reads
        // the key "produced" of gameData1.json.
        const size_t point = name.rfind('.');
        Ids ids;
        for (const Row& row : rows(name.substr(0, point))) {
            // A cell may list several ids, and each goes in by itself. Since list() drops "0", a
            // column never yields it.
            for (const std::string& id : row.list(name.substr(point + 1))) ids.insert(before + id);
        }
        return ids;
    }

    // These are the numbers in the file names: the tables below that end in Lan3 are the English
    // ones.
    static constexpr int Chinese = 0, English = 3;
};

// Gives readers with different row types one common signature, so that they fit into a single
// array. Only a reference to the reader is kept, so it has to live longer than the function
// returned.
template <class T>
std::function<size_t(const std::string&)> counts(const Table<T>& read) {
    return [&read](const std::string& file) { return read(file).size(); };
}

// Asks for the instance at the time of the call, not when the array is built, so it counts the
// rows of the language chosen by then.
template <class Manager>
size_t count() {
    return Manager::getInstance()->getAllData().size();
}

TEST_F(SampleWorld, EveryTableOfTheGameLoadsInEveryLanguage) {
    // A reader may skip a bad row with a warning and still return others, which the counts below
    // wouldn't notice. So a warning fails the test as well. The sink stays until the fixture is
    // taken down.
    engine::log::setSink([](engine::log::Level level, std::string_view line) {
        if (level == engine::log::Level::Warning) ADD_FAILURE() << line;
    });
    // A stem that ends in "Lan" gets the number of the language behind it. One without it names
    // the same file in each round.
    const std::pair<const char*, std::function<size_t(const std::string&)>> tables[] = {
        {"recipe1", counts(readDishRecipeFromJson)},
        {"recipe14", counts(readDishRecipeFromJson)},
        {"recipe20", counts(readDishRecipeFromJson)},
        {"gameData1", counts(readGameDataFromJson)},
        {"gameData14", counts(readGameDataFromJson)},
        {"gameData20", counts(readGameDataFromJson)},
        {"gameBaseData1", counts(readGameBaseDataFromJson)},
        {"gameBaseData14", counts(readGameBaseDataFromJson)},
        {"gameBaseData20", counts(readGameBaseDataFromJson)},
        {"gameItemInfo1", counts(readGameItemInfoFromJsonToMemo)},
        {"gameItemInfo14", counts(readGameItemInfoFromJsonToMemo)},
        {"gameItemInfo20", counts(readGameItemInfoFromJsonToMemo)},
        {"materialPrice1Lan", counts(readMaterialInfoFromJsonToMemo)},
        {"materialPrice14Lan", counts(readMaterialInfoFromJsonToMemo)},
        {"materialPrice20Lan", counts(readMaterialInfoFromJsonToMemo)},
        {"machineDishPrice1Lan", counts(readMachineDishUpgradeInfoFromJsonToMemo)},
        {"machineDishPrice14Lan", counts(readMachineDishUpgradeInfoFromJsonToMemo)},
        {"machineDishPrice20Lan", counts(readMachineDishUpgradeInfoFromJsonToMemo)},
        {"cookTutorialLvl1", counts(readCookTutoriaLvlInfoJson)},
        {"cookTutorialLvl14", counts(readCookTutoriaLvlInfoJson)},
        {"cookTutorialLvl20", counts(readCookTutoriaLvlInfoJson)},
        {"lvlStarSeq", counts(readLvlStarReqInfoJson)},
        {"recipeToMaterial", counts(readRecipeToMaterialInfoJson)},
        {"customerAppearInfo", counts(readCustomerAppearInfoJson)},
        {"itemClassLan", counts(readItemDetialInfoJson)},
        {"rateNumInfo", counts(readRateNumInfoJson)},
        {"goalTraitInfoLan", counts(readGoalTraitInfoJson)},
        {"choosePartPosInfo", counts(readChoosePartLevelUPPosInfoJson)},
        {"ResultLayout_userPosInfo", counts(readUserSkinPosInfoJson)},
        {"gameMachineVolumeName", counts(readGameMachineVolumeNameJson)},
        {"gameMaterialVolumeName", counts(readGameMaterialVolemeNameJson)},
        {"machineAnimationTime", counts(readMachineAnimationTimeInfoJson)},
        {"customerItemScale", counts(readCustomerItemScale)},
        {"tempTest", counts(readDecorateTileInfoJson)},
        {"renovatedTileLocation", counts(readRenovatedTileLocationInfoJson)},
        {"trashProductionInfo", counts(readGarbageInfoJson)},
        {"mapMoveScale", counts(readMapMoveScaleInfoJson)},
        {"animationTimeInfo", counts(readUIAnimationTimeInfoJson)},
        {"interfaceTextLan", counts(readLanDesFromJsonWithKey)},
        {"startupTextLan", counts(readLanDesFromJsonWithKey)},
        {"storyTextLan", counts(readLanDesFromJsonWithKey)},
        {"npcNameLan", counts(readNpcNamesFromJson)},
        {"shieldWordLan", counts(readNpcNamesFromJson)},
        {"taskAchievementLan", counts(readDailyTaskInfoJson)},
        {"itemUnlockInfo", counts(readItemUnlockInfoJson)},
        {"shopUnlockStarNum", counts(readShopUnlockStarNumInfoJson)},
        {"taskInfo", counts(readStoryGeneralInfoJson)},
        {"ActivityInfo", counts(readActivityJson)},
        {"countryPricing-86", counts(readInAppPurchaseCurrency)},
        {"inAppPurchase-0", counts(readInAppPurchase)},
        {"allSkinVoiceInfoLan", counts(readAllSkinVoiceInfoClassJson)},
    };
    // Pets and outfits are two instances of one class without a common getInstance(), so they need
    // lambdas of their own.
    const std::pair<const char*, size_t (*)()> managers[] = {
        {"shops", count<GameShopDataMgr>},
        {"guests", count<NpcDataMgr>},
        {"atlases", count<AtlasDepDataMgr>},
        {"run-down buildings", count<PreRenovateTileDataMgr>},
        {"renovation", count<RenovateCostDataMgr>},
        {"walkers", count<MapMoveDataMgr>},
        {"map figures", count<MapSpinePosDataMgr>},
        {"outlines", count<ColliderDataMgr>},
        {"mails", count<MailInfoDataMgr>},
        {"goods", count<GoodsDataMgr>},
        {"packs", count<ComboPackDataMgr>},
        {"themes", count<ProfileThemeDataMgr>},
        {"frames", count<AvatarFrameDataMgr>},
        {"products", count<RechargePointDataMgr>},
        {"voices", count<ClothVoiceDataMgr>},
        {"pets", [] { return ClothesPetDataMgr::getPetInstance()->getAllData().size(); }},
        {"outfits", [] { return ClothesPetDataMgr::getClothInstance()->getAllData().size(); }},
    };
    for (const int language : {0, 1, 2, 3, 4, 5}) {
        g_languageCode = language;
        // Without this the managers would go on showing the rows of the language before, and the
        // later rounds would prove nothing.
        forgetDataMgrs();
        for (const auto& [stem, read] : tables) {
            // In language 3, "materialPrice1Lan" becomes materialPrice1Lan3.json, while "recipe1"
            // stays recipe1.json.
            const bool translated = std::string_view(stem).ends_with("Lan");
            EXPECT_GT(read(stem + (translated ? std::to_string(language) : "") + ".json"), 0u) << stem << language;
        }
        for (const auto& [name, size] : managers) EXPECT_GT(size(), 0u) << name << " in language " << language;
    }
    // Row counts alone wouldn't show that two languages had changed places, so one known text is
    // compared. The loop has left the last language behind, hence the new choice and the fresh
    // managers.
    g_languageCode = Chinese;
    forgetDataMgrs();
    EXPECT_EQ(GameShopDataMgr::getInstance()->getDataById(14)->name, "奶茶屋");
}

TEST_F(SampleWorld, WhatATableNamesIsInTheTableThatTellsMore) {
    // Each id of `named` has to occur in at least one of the columns in `where`. The text in
    // `before` is put in front of the id that is looked for, not of those it is compared with. So
    // 3 in customerAppearInfo.ID is sought as "customer_3" among the spineIDs. To cover a new
    // reference between tables, add a line here.
    const struct {
        const char* named;
        std::vector<const char*> where;
        const char* before = "";
    } links[] = {
        {"recipeToMaterial.materialID", {"materialPrice1Lan3.materialID", "materialPrice14Lan3.materialID"}},
        {"gameItemInfo1.ID", {"recipe1.ID"}},
        {"gameMaterialVolumeName.ID", {"gameData1.ID"}},
        {"machineAnimationTime.animationName", {"gameData1.ID"}},
        {"allGameObjectDetail14.id", {"gameData14.ID"}},
        {"allGameObjectDetail20.id", {"gameData20.ID"}},
        {"gameData14.type", {"allGameObjectState.type", "kinds without states"}},
        {"gameData20.type", {"allGameObjectState.type", "kinds without states"}},
        {"cookTutorialLvl14.recipeID", {"cookTutorial14Lan3.ID"}},
        {"cookTutorialLvl20.recipeID", {"cookTutorial20Lan3.ID"}},
        {"customerAppearInfo.ID", {"npcInfoLan3.spineID"}, "customer_"},
        {"customerAppearInfo.shopID", {"allShopLan3.tileID"}},
        {"npcInfoLan3.shopID", {"allShopLan3.ID"}},
        {"allShopLan3.tileID", {"allTilePropertiesLan3.ID"}},
        {"allShopLan3.ID", {"tileStageID.stageID"}},
        {"allShopLan3.ID", {"shopUnlockStarNum.stage"}},
        {"tempTest.info", {"allTilePropertiesLan3.ID"}},
        {"tempTest1.info", {"allTilePropertiesLan3.ID"}},
        {"towns.tile", {"allTilePropertiesLan3.ID"}},
        {"renovateCost.afterID", {"allTilePropertiesLan3.ID"}},
        {"mapMoveInfo.mapMoveID", {"mapMoveScale.ID"}, "mapMove_"},
        {"mapMoveInfo.areaID", {"mapInfos0.ID"}},
        {"comboPackInfoLan3.ID", {"ShopInfoLan3.ID"}},
        {"comboPackInfoLan3.petID", {"petsShopIDLan3.ID"}},
        {"comboPackInfoLan3.clothID", {"clothesIDLan3.ID"}},
        {"comboPackInfoLan3.profileTheme", {"profileThemeLan3.ID"}},
        {"profileThemeLan3.shopItemID", {"ShopInfoLan3.ID"}},
        {"allSkinVoiceInfoLan3.ID", {"clothesIDLan3.ID"}},
        {"ResultLayout_userPosInfo.ID", {"clothesIDLan3.ID"}},
        {"RechargeAreaID.id", {"inAppPurchase-0.identifier"}},
        {"ShopInfoLan3.identifier", {"inAppPurchase-0.identifier"}},
        {"inAppPurchase-0.priceLvl", {"countryPricing-86.priceLvl"}},
        {"itemUnlockInfo.itemID", {"itemClassLan3.ID"}},
        {"taskAchievementLan3.PreID", {"taskAchievementLan3.ID"}},
        {"taskInfo.unlockTaskID", {"taskInfo.ID"}},
        {"kitchens.stage", {"allShopLan3.ID"}},
        {"levels.targetInfo", {"goalTraitInfoLan3.type"}},
    };
    for (const auto& [named, where, before] : links) {
        Ids known;
        for (const std::string place : where) {
            // Not a table but a marker: objects of these four kinds may stand in a kitchen without
            // having rows in allGameObjectState.
            if (place == "kinds without states")
                known.insert({"Decoration", "Attachment", "Material", "dish"});
            else
                known.merge(column(place));
        }
        // Both sides went through list(), so what follows a dash is cut from both, and an empty
        // reference, "0", isn't looked for.
        for (const std::string& id : column(named, before)) EXPECT_TRUE(known.contains(id)) << named << " " << id;
    }

    // What is sold is told apart by its category.
    const std::pair<const char*, const char*> goods[] = {
        {"0", "comboPackInfoLan3.ID"}, {"3", "clothesIDLan3.ID"},
        {"4", "allShopLan3.tileID"},   {"5", "allTilePropertiesLan3.ID"},
        {"6", "itemClassLan3.ID"},     {"7", "petsShopIDLan3.ID"},
        {"8", "npcInfoLan3.ID"},       {"10", "profileThemeLan3.shopItemID"},
    };
    for (const Row& sold : rows("ShopInfoLan3")) {
        // Goods of a category that isn't in the list above pass unchecked, so a new category needs
        // a line there.
        for (const auto& [category, table] : goods) {
            const bool helpsInLevels = sold["ID"] != "100008" && sold["ID"] != "100009";  // name tag, golden ticket
            if (sold["cate"] != category || !helpsInLevels) continue;
            // A row without a price reads as "0" and is passed over too.
            if (sold["price"] == "0") continue;  // for an ad: the server chooses what it brings
            EXPECT_TRUE(column(table).contains(sold["ID"])) << sold["name"];
        }
    }
}

TEST_F(SampleWorld, EveryStoryAndLessonHasAllItsSteps) {
    for (const Row& task : rows("taskInfo")) {
        // The fixture has chosen English, so these are the English steps. The same goes for the
        // lessons below.
        const auto steps = readStoryDetailInfoJson(languageFile("storyTaskID" + task["ID"]));
        // Steps count from 0: an indexCount of 3 asks for 0, 1 and 2. Their order in the file
        // doesn't matter here, and steps beyond the count aren't looked at.
        for (int i = 0; i < std::stoi(task["indexCount"]); ++i)
            EXPECT_TRUE(findBy(steps, &StoryTaskOneStep::indexNo, i)) << task["name"] << " " << i;
    }
    // Only the first kitchen has a file for each recipe. The lessons of 14 and 20 stand in one
    // table each, which the links above check.
    for (const std::string& recipe : column("cookTutorialLvl1.recipeID")) {
        const auto steps = readCookTutorialFromJsonToMemo(languageFile("cookTutorialDataItem" + recipe));
        // Without this an empty lesson would pass, as the loop below would have nothing to
        // compare.
        ASSERT_FALSE(steps.empty()) << recipe;
        // Unlike the steps of a story, these count from 1 and must stand in the file in that
        // order.
        for (size_t i = 0; i < steps.size(); ++i) EXPECT_EQ(steps[i]->ID, int(i) + 1) << recipe;
    }
}

// The number is written in three places: the shop's row, the sign and the first words of the
// story. Whoever changes one has to change the others, and the dialog must give it in digits.
TEST_F(SampleWorld, TheStoryTellsHowManyStarsTheTeaHouseTakes) {
    const int stars = GameShopDataMgr::getInstance()->getDataById(14)->starReq;
    const auto signs = readShopUnlockStarNumInfoJson("shopUnlockStarNum.json");
    EXPECT_EQ(findBy(signs, &shopUnlockStarNumInfoClass::stage, std::string("14"))->unlockStar, stars);
    const auto story = readStoryDetailInfoJson(languageFile("storyTaskID4003"));
    EXPECT_THAT(story.front()->dialog, testing::HasSubstr(std::to_string(stars)));
}

TEST_F(SampleWorld, EverySoundThatATableNamesIsThere) {
    // Columns that name a sound. Cells with "0" are silent and ask for no file.
    for (const char* name :
         {"gameMachineVolumeName.stage1", "gameMachineVolumeName.stage2", "gameMachineVolumeName.stage3",
          "gameMachineVolumeName.stage4", "gameMachineVolumeName.stage5", "gameMachineVolumeName.fail2",
          "gameMachineVolumeName.fail3", "gameMaterialVolumeName.success", "allGameObjectDetail14.se",
          "allGameObjectDetail20.se", "animationTimeInfo.se", "allSkinVoiceInfoLan3.voice"}) {
        // The tables give names without an ending. As the names come through column(), a dash in
        // one would cut it short.
        for (const std::string& sound : column(name)) EXPECT_TRUE(engine::files::exists(sound + ".mp3")) << sound;
    }
}

TEST_F(SampleWorld, SoundsNeitherClickNorClip) {
    // Only the folder itself is gone through, not folders within it.
    for (const auto& entry : std::filesystem::directory_iterator(WORLD "assets")) {
        if (entry.path().extension() != ".mp3") continue;
        const std::string file = engine::files::read(entry.path().string());
        // The samples begin behind this many bytes. Whatever the file's ending says, the rest is
        // read as plain 16-bit numbers.
        constexpr size_t head = 44;
        std::vector<int16_t> samples((file.size() - head) / 2);
        // Copied rather than cast, because the bytes of a string needn't be aligned for 16-bit
        // numbers.
        std::memcpy(samples.data(), file.data() + head, samples.size() * 2);
        // It has to be an ASSERT: front() and back() below must not be called on an empty vector.
        ASSERT_GT(samples.size(), 1000u) << entry.path();
        // A sound begins and ends in silence, a tune goes on from its end.
        EXPECT_LT(std::abs(samples.front() - samples.back()), 600) << entry.path();
        const auto [lowest, highest] = std::ranges::minmax(samples);
        // A 16-bit sample reaches from -32768 to 32767, so these limits keep some distance from
        // both ends.
        EXPECT_GT(lowest, -30000) << entry.path();
        EXPECT_LT(highest, 30000) << entry.path();
        // A file that is silent, or nearly so, fails here.
        EXPECT_GT(highest, 3000) << entry.path();
    }
}

// What a level's orders need can be made with the level's own machines and materials.

TEST_F(SampleWorld, TheLemonadeBarCanMakeWhatItsGuestsOrder) {
    const std::vector<Row> placed = rows("gameData1"), recipes = rows("recipe1");
    Ids steps;
    // The whole text of the cell goes in, not its single parts, because it is compared below with
    // a chain that is put together step by step.
    for (const Row& recipe : recipes) steps.insert(recipe["material"]);

    for (const Row& level : rows("levels")) {
        if (level["stageId"] != "1") continue;
        const Ids machines = level.set("machineList");
        const Ids materials = level.set("materialList");
        // Part 101 is there from the start, whatever machines and materials the level has.
        Ids parts{"101"};
        for (const Row& object : placed) {
            const std::string id = object["ID"];
            // The level lists bare numbers while the placed objects carry a prefix of seven
            // letters: "machine12" is sought as "12". For "material" below it is eight.
            if (id.starts_with("machine") && machines.contains(id.substr(7))) parts.insert(object["produced"]);
            if (!id.starts_with("material") || !materials.contains(id.substr(8))) continue;
            parts.insert(object["addMaterial"]);
            // A material that goes into a machine yields a product only if the level has that
            // machine. Without an openMachine the value is "0", which a set never contains.
            if (machines.contains(object["openMachine"])) parts.insert(object["produced"]);
        }
        for (const std::string& order : level.list("orderList")) {
            const auto recipe = std::ranges::find_if(recipes, [&](const Row& row) { return row["ID"] == order; });
            // Stops the test before the iterator is used below.
            ASSERT_NE(recipe, recipes.end()) << order;
            std::string step;
            // The order of the parts counts here, so this must be list(): a set would sort them
            // and build other steps.
            for (const std::string& part : recipe->list("material")) {
                EXPECT_TRUE(parts.contains(part)) << "level " << level["lvlId"] << ": " << order << " needs " << part;
                // For the material "101,205,301" the chain is "101", then "101,205", then
                // "101,205,301". Each except the first must be the material of some recipe, since
                // a guest's order is put together one part at a time.
                step += (step.empty() ? "" : ",") + part;
                EXPECT_TRUE(step == "101" || steps.contains(step)) << order << " grows by " << step;
            }
        }
    }
}

TEST_F(SampleWorld, KitchensRunByStatesCanMakeWhatTheirGuestsOrder) {
    const std::vector<Row> changes = rows("allGameObjectState");
    // An object has one row for each of its states, so both together are the key. Should both
    // tables hold the same pair, emplace() keeps the one read first.
    std::map<std::pair<std::string, std::string>, Row> details;
    for (const char* table : {"allGameObjectDetail14", "allGameObjectDetail20"}) {
        for (const Row& detail : rows(table)) details.emplace(std::pair(detail["id"], detail["state"]), detail);
    }

    for (const Row& level : rows("levels")) {
        // This kitchen doesn't run by states and has the test above.
        if (level["stageId"] == "1") continue;
        const std::vector<Row> placed = rows("gameData" + level["stageId"]);
        // Products begin with the materials, which the level simply has. They grow below as the
        // allowed machines and dishes reach new states.
        Ids allowed = level.set("machineList"), products = level.set("materialList");
        allowed.merge(level.set("dishList"));
        // Every object goes wherever what is there already can bring it, until nothing new comes of it.
        for (size_t before = 0; before != products.size();) {
            // One object's product may feed another that was already passed, so a single pass
            // isn't enough. With 3 materials and a pass that makes 5 products of them, the next
            // pass starts at 5 and, if it ends at 5, is the last. The set only grows, so the loop
            // comes to an end.
            before = products.size();
            for (const Row& object : placed) {
                if (!allowed.contains(object["ID"])) continue;
                std::vector<std::string> reached{"start"};
                // The vector grows while it is gone through, which may move its contents. An index
                // stays valid where an iterator wouldn't.
                for (size_t i = 0; i < reached.size(); ++i) {
                    const auto detail = details.find({object["ID"], reached[i]});
                    // Stays false for a state without a row of details, which can then be left
                    // only by events that need nothing.
                    bool fed = false;
                    if (detail != details.end()) {
                        products.insert(detail->second["product"]);
                        // One of the needs is enough, not all of them: they are alternatives.
                        for (const std::string& need : detail->second.list("need")) fed |= products.contains(need);
                    }
                    for (const Row& change : changes) {
                        // Only these events need something put in or taken from elsewhere. Others
                        // are taken to happen without any product.
                        const bool needs =
                            change["event"].starts_with("addMaterial") || change["event"] == "getProduct";
                        // The states may lead in a circle, say back to "start". Taking each only
                        // once keeps the vector from growing for ever.
                        if (change["type"] == object["type"] && change["state"] == reached[i] && (fed || !needs) &&
                            !std::ranges::count(reached, change["nextState"]))
                            reached.push_back(change["nextState"]);
                    }
                }
            }
        }
        for (const std::string& order : level.list("orderList"))
            EXPECT_TRUE(products.contains(order))
                << level["stageId"] << "-" << level["lvlId"] << " can't make " << order;
    }
}

// Whoever adds something to a kitchen or to the town learns here what is left to draw.

std::string missingFrames(const Ids& names, const std::string& before, const std::vector<std::string>& after = {""}) {
    // The names are collected instead of failing one by one, so a comparison with an empty text
    // shows in one message what is left to draw. With the endings "-1", "-2" and "-3", material 5
    // asks for material5-1.png to material5-3.png.
    std::string missing;
    for (const std::string& name : names) {
        for (const std::string& end : after) {
            const std::string frame = before + name + end + ".png";
            // The callers load the atlases first, for it is their frames that are asked for here.
            if (!engine::frames::has(frame)) missing += frame + " ";
        }
    }
    return missing;
}

// Of a figure, for each of the three levels.
std::string missingAnimations(const std::string& figure, const Ids& animations) {
    const auto skeleton = engine::Skeleton::create(figure + ".json", figure + ".atlas");
    // Without a skeleton there are no animations to ask for, so the figure itself is reported as
    // missing.
    if (!skeleton) return figure + " ";
    std::string missing;
    for (const std::string level : {"1-", "2-", "3-"}) {
        for (const std::string& name : animations) {
            // The level stands in front: "0-5" is sought as "1-0-5", "2-0-5" and "3-0-5".
            if (!skeleton->hasAnimation(level + name)) missing += figure + ":" + level + name + " ";
        }
    }
    return missing;
}

TEST_F(SampleWorld, WhatTheKitchensShowIsDrawn) {
    for (const std::string shop : {"1", "14", "20"}) {
        for (const std::string atlas : {"gameBG", "gameMaterial", "gameMachine", "gameItem", "shopBase", "gameDish"}) {
            const std::string name = atlas + shop;
            // The frames of this shop are looked up below, so its atlases are loaded before that.
            EXPECT_TRUE(engine::frames::load(name + ".plist", name + ".pvr.ccz")) << name;
        }
        std::string missing =
            missingFrames({shop}, "shopBG") + missingFrames(column("gameBaseData" + shop + ".ID"), "") +
            missingFrames(column("gameItemInfo" + shop + ".ID"), "item") +
            missingFrames(column("materialPrice" + shop + "Lan3.materialID"), "material", {"-1", "-2", "-3"});
        for (const Row& object : rows("gameData" + shop)) {
            const Ids id{object["ID"]};
            const bool plate = object["type"] == "dish" || object["type"] == "emptyDish";
            // Whatever can hold or be a dish needs a second picture for the time when it is
            // locked.
            if (plate) missing += missingFrames(id, "dish") + missingFrames(id, "dishLock");
            // Decorations have no prefix: the ID is the name of the picture.
            if (object["type"] == "Decoration") missing += missingFrames(id, "");
        }
        EXPECT_EQ(missing, "");
    }

    const std::vector<Row> classic = rows("gameData1");
    for (const Row& machine : classic) {
        if (!machine["ID"].starts_with("machine")) continue;
        // What a machine shows comes from two places: its own products, and those of the rows that
        // name it as their openMachine.
        Ids shown{"0-5"}, made = machine.set("produced");
        for (const Row& opener : classic) {
            if ("machine" + opener["openMachine"] == machine["ID"]) made.merge(opener.set("produced"));
        }
        for (const std::string& item : made) {
            // Item 205 needs "205-0" and "205-2", and "205-1" too if the machine has a value for
            // boiled. Together with "0-5" and for three levels that makes 12 animations.
            shown.insert({item + "-0", item + "-2"});
            if (machine["boiled"] != "0") shown.insert(item + "-1");
        }
        EXPECT_EQ(missingAnimations(machine["ID"], shown), "");
    }
    for (const std::string shop : {"14", "20"}) {
        // In these two kitchens the animations are named after the states, so the table of details
        // tells which ones a machine needs.
        std::map<std::string, Ids> states;
        for (const Row& detail : rows("allGameObjectDetail" + shop)) states[detail["id"]].insert(detail["state"]);
        for (const Row& machine : rows("gameData" + shop)) {
            if (!machine["type"].ends_with("Machine")) continue;
            // The figure's name gets its prefix here, as the IDs of these kitchens come without
            // it. A machine without details gets an empty set, and then only its skeleton has to
            // be there.
            EXPECT_EQ(missingAnimations("machine" + machine["ID"], states[machine["ID"]]), "");
        }
    }
}

TEST_F(SampleWorld, WhoeverLivesInTheTownIsDrawn) {
    for (const Row& tile : rows("allTilePropertiesLan3")) {
        const std::string atlas = tile["texture"];
        // Each tile names its own atlas, which has to be loaded before the tile's frame is looked
        // up in the next line. Tiles that share an atlas ask for it again.
        EXPECT_TRUE(engine::frames::load(atlas + ".plist", atlas + ".pvr.ccz")) << atlas;
        EXPECT_EQ(missingFrames({tile["ID"]}, "tile"), "");
    }
    // No column is read for these three names, so an atlas added for such tiles must be added here
    // too.
    for (const std::string atlas : {"preTile0", "preTile1", "trashTile"})
        EXPECT_TRUE(engine::frames::load(atlas + ".plist", atlas + ".pvr.ccz")) << atlas;
    EXPECT_EQ(missingFrames(column("renovatedTileLocation.preTileID"), "preTile"), "");
    EXPECT_EQ(missingFrames(column("trashProductionInfo.garbage"), "trash_"), "");
    // Guests, walkers and outfits are gathered in one set, so a figure that several rows use is
    // opened once.
    Ids figures = column("npcInfoLan3.spineID");
    figures.merge(column("mapMoveScale.ID"));
    // An outfit is drawn as a figure of its own: the one with ID 3 needs Usher_3.json and
    // Usher_3.atlas.
    figures.merge(column("clothesIDLan3.ID", "Usher_"));
    for (const std::string& figure : figures)
        EXPECT_TRUE(engine::Skeleton::create(figure + ".json", figure + ".atlas")) << figure;
}

}  // namespace
