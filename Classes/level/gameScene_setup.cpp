// From the shop's files and the level's definition to a counter that is ready.
#include "data/AtlasDepDataMgr.h"
#include "data/level/CookTutorial.h"
#include "data/level/PlayerLevels.h"
#include "engine/base/Log.h"
#include "engine/system/Settings.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Sums.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/globals/Story.h"
#include "frame/player/Ownership.h"
#include "frame/player/Picks.h"
#include "frame/services/AssetsMgr.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "kitchen/GameMgr.h"
#include "kitchen/classic/MachineState.h"
#include "level/gameScene.h"

namespace {

constexpr int MostOfALimit = 1'000'000;  // pets and purchases add to it

// In shop 3 "recipe" becomes "recipe3", and shopFile makes "recipe3.json" of it.
std::string ofShop(const char* stem) { return stem + std::to_string(g_game_stage); }
std::string shopFile(const char* stem) { return ofShop(stem) + ".json"; }

// A level without a record yields a default one, so callers needn't test for null. It is a copy:
// changes to it don't reach the stored record.
PlayerStageLvlInfo playerRecord() {
    const PlayerStageLvlInfo* const record = levelRecord(g_game_stage, g_game_lvl);
    return record ? *record : PlayerStageLvlInfo();
}

// A level that already has a star teaches nothing. Otherwise the first lesson for this shop and
// level counts, and "1001,1002" gives two recipes. No lesson gives an empty list.
std::vector<std::string> recipesToTeach() {
    if (playerRecord().stars > 0) return {};
    for (const auto& lesson : readCookTutoriaLvlInfoJson(shopFile("cookTutorialLvl"))) {
        if (lesson->stage == g_game_stage && lesson->lvl == g_game_lvl) return utils::strSplit(lesson->recipeID, ",");
    }
    return {};
}

// The tables write "", "0" or "null" where there is no sound, so callers can pass the fields as
// they are.
void preloadSounds(std::initializer_list<std::string> names) {
    for (const std::string& name : names) {
        if (!isOneOf(name, "", "0", "null")) AudioMgr::preload(name + ".mp3");
    }
}

}  // namespace

void gameScene::loadFixedResources() {
    _lessons = recipesToTeach();
    // Has to be read before _pictures is built from it below.
    _recipes = readDishRecipeFromJson(shopFile("recipe"));
    const RefList<GameItemInfo> items = readGameItemInfoFromJsonToMemo(shopFile("gameItemInfo"));
    log::debug("1116 gameItemInfos size %d", items.size());
    _pictures = {_recipes, items, readCustomerItemScale("customerItemScale.json")};
    _files = {.machineSounds = readGameMachineVolumeNameJson("gameMachineVolumeName.json"),
              .materialSounds = readGameMaterialVolemeNameJson("gameMaterialVolumeName.json"),
              .animationTimes = readMachineAnimationTimeInfoJson("machineAnimationTime.json")};

    _atlases = {ofShop("gameBG"),          ofShop("gameMaterial"),        ofShop("gameMachine"), "GameScene0",
                "NoviceGuideLayout_Base2", "NoviceGuideLayout_Character", ofShop("gameItem"),    ofShop("shopBase"),
                ofShop("gameDish"),        "game_newUI_Sprite2",          "game_newUI_Sprite0",  "StoryLayout_Sprite0"};
    // The atlases that the data lists for this layout join the fixed ones before loadAtlas gets
    // the whole list.
    for (const std::string& atlas : AtlasDepDataMgr::getInstance()->getAtlasByLayoutName("GameScene"))
        _atlases.push_back(atlas);
    AssetsMgr::getInstance()->loadAtlas(_atlases);
}

// These globals outlive the scene, so without this a level would go on with the numbers of the one
// before. It has to run before readCurrentGameInfo, which leaves g_game_failType alone when a
// level has several rules and so relies on the 0 set here.
void gameScene::initGlobalValue() {
    // The list takes pointers to int and the next one pointers to bool; values of another kind or
    // with another start are set one by one below.
    for (int* const counter :
         {&g_game_pause, &g_game_finishNum, &g_combo, &g_comboReward, &g_game_maxCombo, &g_game_totalAngryNum,
          &g_game_overCookNum, &g_game_discardNum, &g_game_petAddDiamond, &g_game_petAddGold, &g_game_skinAddGold,
          &g_finishedCups, &g_finishedCustomers, &g_satisfiedCustomers, &g_earnedCoins, &g_game_tips,
          &g_game_advertisementAppearTime, &g_game_failType, &g_game_resulrCreate})
        *counter = 0;
    for (bool* const flag : {&g_storyTaskStart, &g_storyTask_waitRenewTaskMsg, &g_game_start, &g_game_isGetStamina,
                             &g_firstOrderSatisfied, &g_game_limitFail_ad_shown, &g_tutorialLayout_on})
        *flag = false;
    g_game_isPlayAnyLv = g_game_playing = g_comboTimeReduceOn = true;
    g_combo_remainTimes = 0;
    g_game_finishInfo = "0000";
    g_clickTimesToDrop = float(settings::getInt("ClickTimesToDrop", 2));
    g_cookTutorialIndex = 1;

    _comboEndurance = int(getComboEndurance());
    _pool = customerPool(readCustomerAppearInfoJson("customerAppearInfo.json"));
    log::debug("092801 material %s,", g_currentStage_MaterialStr);
    log::debug("092801 machine %s,", g_currentStage_MachineStr);
    log::debug("102802 dish %s", g_currentStage_DishList);
}

// Loads sounds and skeletons ahead so that play needn't wait for them. loadFixedResources must
// have filled _files before, or the loops over machine and material sounds have nothing to load.
void gameScene::preload() const {
    preloadSounds({ofShop("bgm_shop_") + "_tolvane"});
    // One counter serves two sets: the voices of customers 1 to 10, and the combo sounds, which
    // begin only at FirstPaidCombo.
    for (int n = 1; n <= 10; ++n) {
        const std::string number = std::to_string(n);
        preloadSounds({"vo_Customer_" + number + "_Happy_tolvane", "vo_Customer_" + number + "_Angry_tolvane"});
        if (n >= FirstPaidCombo) preloadSounds({"se_cookTips_combo" + number + "_tolvane"});
    }
    for (const auto& s : _files.machineSounds)
        preloadSounds({s->stage0, s->stage1, s->stage2, s->stage3, s->stage4, s->stage5, s->fail2, s->fail3});
    for (const auto& sound : _files.materialSounds) preloadSounds({sound->success});
    preloadSounds(
        {"se_cookAnima_peopPay01_tolvane", "se_cookAnima_peopPay02_tolvane", "se_cookAnima_peopDemand_tolvane",
         "se_cookAnima_peopGetFood_tolvane", "se_cookAnima_peopImpatient_tolvane", "se_cookAnima_peopAnger_tolvane",
         "se_cookButton_invalidClick_tolvane", "se_cookAnima_newFood_tolvane", "se_cookButton_discardFood_tolvane",
         "vo_normalWindow_notFullStarVoice_tolvane", "vo_normalWindow_fullStarVoice1_tolvane",
         "vo_normalWindow_fullStarVoice2_tolvane", "vo_normalWindow_gameFailVoice_tolvane"});

    if (isPlainId(g_player_usingSkin)) utils::preLoadSpine("Usher_" + g_player_usingSkin);
    if (isPetUsing("200000")) utils::preLoadSpine("pet-200000-skill");
    if (isPetUsing("200002")) preloadSounds({"se_pet_3_skill", "se_pet_3_exit"});
}

// Copies the level's definition into the globals and members that the level works with. Without a
// definition the block is skipped, and the last two lines read whatever g_game_info and
// g_game_limitRemains already held.
void gameScene::readCurrentGameInfo() {
    g_game_playerTargetInfo = playerRecord().starFlags;
    if (const auto level = currentLevelDefinition()) {
        g_game_targetType = level->targetType;
        log::debug("101601 %d", g_game_targetType);
        g_game_targetNums = level->targetNum;
        g_game_limitType = level->limitType;
        log::debug("102501 limit type %d", g_game_limitType);
        // The cap leaves room in an int for what is added later: 5,000,000 becomes 1,000,000,
        // while 30 stays 30.
        g_game_limitRemains = std::min(level->limitNum, MostOfALimit);
        // Several rules are shown, but none of them is kept.
        if (utils::strSplit(level->failType, ",").size() == 1) g_game_failType = table::toInt(level->failType);
        g_game_stageTargetInfo = level->targetInfo;
        g_game_orderList = level->orderList;
        g_game_machineList = level->machineList;
        g_game_materialList = level->materialList;
        g_game_orderProb = level->orderProb;
        g_game_info = level->gameInfo;
        g_game_dishList = level->dishList;
        log::debug("102801 %s", g_game_dishList);
        _arrivalInterval = level->customerInterval;
        // The extra patience is already in this sum and mustn't be added again for each customer.
        _patience = utils::sum(level->customerPatience, extraCustomerPatience());
    }
    // "0" means that the level has no fixed orders; _fixedOrders is then left as it was.
    if (g_game_info != "0") _fixedOrders = utils::strSplit(g_game_info, ",");
    // Taken from the capped limit, whatever kind of limit the level has.
    customerTotal = g_game_limitRemains;
}

void gameScene::readGameBaseDataToScene() {
    const Canvas c(*_front);
    float scale = 0;  // a part without a height is scaled like the one before
    for (const auto& part : readGameBaseDataFromJson(shopFile("gameBaseData"))) {
        // Parts of other shops are passed over and don't touch `scale`, so "the one before" means
        // the one before in this shop.
        if (part->stage != g_game_stage) continue;
        const std::string picture = part->ID + ".png";
        // A missing picture is only logged; the part is still created.
        if (!frames::has(picture)) log::debug("res error %s", picture);
        log::debug("110203 zorder %d", part->zorder);
        Sprite& shown = c.item(
            part->ID, picture,
            {.at = {part->x, part->y}, .height = part->scale, .anchor = {part->apx, part->apy}, .z = part->zorder});
        // The order in the file matters: if the first part's height leads to a scale of 0.5 and
        // the second part has height 0, the second gets 0.5 too. The first part of a shop needs a
        // height, as `scale` starts at 0.
        if (part->scale != 0) scale = shown.scale();
        shown.setScale(scale);
    }
}

// Sets up one of two kitchens. In the new system GameMgr runs it and reports back through
// callbacks; the classic one is built here from _files, _machines and _plates, which the first
// branch leaves alone.
void gameScene::createKitchen() {
    if (useNewSystem()) {
        GameMgr& kitchen = *GameMgr::getInstance();
        kitchen.initScene(*_front, g_game_stage, g_currentStage_MachineStr, g_currentStage_MaterialStr,
                          g_currentStage_DishList);
        // GameMgr gets the address of the list, not a copy, so it sees guests come and go. This
        // pointer and the callbacks, which hold `this`, are valid only as long as the scene lives.
        kitchen.customerList = &_customers;
        kitchen.orderSatisfiedCallback = std::bind_front(&gameScene::satisfyCustomerOrder1, this);
        kitchen.boiledCallback = [this] { onBoiledSomething(); };
        kitchen.droppedCallback = [this] { onDroppedSomething(); };
        return calculateRecipePrice1(_recipes);
    }
    calculateRecipePrice(_recipes, readRecipeToMaterialInfoJson("recipeToMaterial.json"));
    // Set before the machines and plates are read, since both readers are given _files.
    _files.objects = findAll(readGameDataFromJson(shopFile("gameData")), &gameData::stage, g_game_stage);
    readGameDataToScene();
    _machines = readPlayerGameDataFromServer(g_currentStage_MachineStr, _files);
    // The reader of the plates is given the machines, so these have to be there first.
    _plates = readPlayerDishDataFromServer(g_currentStage_DishList, _machines, _files, unitHeight());
    readEmptyDishToScene();
    addMachineToScene();
}
