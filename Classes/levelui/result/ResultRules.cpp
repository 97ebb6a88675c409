/*
 * Holds the rules behind a level's result: what was won, which level comes next, and what is said
 * about it. Rewards travel as one text, such as g-50,t-2, which is written here and read back into
 * a list by kind and value, so writer and reader must change together. Level records are looked up
 * in the current stage and may be missing. Moving on changes the global level number, so whatever
 * asks about the current level afterwards gets the next one. Story tasks are matched against that
 * same stage and level, and the bonus lines combine the totals of the level with the tables for
 * pets and outfits.
 */
#include "levelui/result/ResultRules.h"

#include "data/goods/ClothesPetDataMgr.h"
#include "data/level/PlayerLevels.h"
#include "engine/base/Log.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/player/Picks.h"
#include "level/rules/Goals.h"
#include "story/StoryTriggers.h"

namespace {

constexpr const char* ChooserScreen = "choosePartLayout";

int numberIn(const std::string& text) { return utils::toInt(text).value_or(0); }

PlayerStageLvlInfo* recordOf(int level) { return levelRecord(g_game_stage, level); }

bool triggers(const std::string& condition, const std::vector<std::string>& detail, int stars) {
    // Reads stage and level from two neighbouring pieces: with at = 0, 2-15 fits level 15 of stage
    // 2. Too few pieces never fit.
    const auto namesThisLevel = [&](size_t at) {
        return detail.size() > at + 1 && numberIn(detail[at]) == g_game_stage && numberIn(detail[at + 1]) == g_game_lvl;
    };
    if (detail.empty()) return false;
    if (condition == Trigger::LevelPassed) return namesThisLevel(0);
    // Adds the stars passed in to the stored total, so a total of 28 with 3 more meets a demand of
    // 30.
    if (condition == Trigger::Stars) return g_player_allStars + stars >= numberIn(detail[0]);
    if (condition != Trigger::OnScreen && condition != Trigger::FirstShop) return false;
    // The main scene fits at any level. The chooser fits alone or when the stage and level after
    // it are the current ones.
    return detail[0] == "mainScene" || (detail[0] == ChooserScreen && (detail.size() == 1 || namesThisLevel(1)));
}

// Gathers the lines of one pet or outfit.
struct Bonuses {
    // These are references, so a Bonuses must not outlive the table, the id or the list it was
    // made with.
    const ClothesPetDataMgr& table;
    const std::string& id;
    std::vector<BuffDetail>& lines;

    // Shows what the level really brought in, while given() shows the value from the table.
    void earned(const char* kind, int total) const {
        if (total > 0 && table.hasBuff(id, kind)) lines.push_back({id, kind, total});
    }
    void given(const char* kind, bool applies = true) const {
        if (applies && table.hasBuff(id, kind)) lines.push_back({id, kind, table.getBuffValue(id, kind)});
    }
};

}  // namespace

std::string levelRewardText(int coins, bool withStamina) {
    std::string text = "g-" + std::to_string(coins);
    if (numberIn(g_game_getToolNum) > 0) text += ",t-" + g_game_getToolNum;
    // An id of "0" stands for no tile.
    if (g_game_getTileID != "0") text += ",tile-" + g_game_getTileID;
    if (withStamina && !g_endLess_power) text += ",stamina-1";
    return text;
}

std::vector<LevelReward> levelRewards(const std::string& text) {
    std::vector<LevelReward> rewards;
    for (const std::string& entry : SplitString(text, ",")) {
        const std::vector<std::string> pieces = SplitString(entry, "-");
        const std::optional<int> value = pieces.size() == 2 ? utils::toInt(pieces[1]) : std::nullopt;
        // An entry that is not exactly a kind and a number becomes an empty reward instead of
        // vanishing, so the others keep their places in the row.
        rewards.push_back(value ? LevelReward{pieces[0], *value} : LevelReward{});
    }
    return rewards;
}

int amountOf(const std::vector<LevelReward>& rewards, const std::string& kind) {
    const auto found = std::ranges::find(rewards, kind, &LevelReward::kind);
    return found == rewards.end() ? 0 : found->value;
}

bool isFirstClear(int level) {
    const PlayerStageLvlInfo* const record = recordOf(level);
    // A level without a record does not count as a first clear.
    return record && record->stars < 1;
}

void unlockLevel(int level) {
    // Takes the larger value, so a level that is already open is never set back.
    if (PlayerStageLvlInfo* const record = recordOf(level)) record->unlocked = std::max(record->unlocked, 1);
}

void advanceAfterDoubleReward(int stars) {
    if (g_game_enterType == Entry::Challenge || g_game_lvl > LevelsPerShop) return;
    g_touchOpenStageChooseLvlLayout = true;
    const bool isLast = g_game_lvl == LevelsPerShop;
    if (isLast && g_game_enterType != Entry::Normal) return;
    // Must come before the stars are stored, because isFirstClear looks for a record that has
    // none.
    if (isLast && isFirstClear(g_game_lvl)) g_openSpecificLayout = OpenLayout::HardLevelTips;
    if (PlayerStageLvlInfo* const record = recordOf(g_game_lvl)) record->stars = std::max(record->stars, stars);
    // Moves the global level on and opens it: from 4 to 5. The last level of the shop stays where
    // it is.
    if (!isLast) unlockLevel(++g_game_lvl);
}

bool haveGuideInMainScene(int stars) {
    if (g_storyTaskList == "0") return false;
    for (const int id : utils::strSplitToInt(g_storyTaskList, ",")) {
        for (const auto& task : g_allStoryTaskInfos) {
            if (task->ID != id) continue;
            const std::vector<std::string> detail = SplitString(task->triggerDetail, "-");
            if (!triggers(task->triggerCondition, detail, stars)) continue;
            log::debug("下一关之前会触发: %d %s", id, task->triggerDetail);
            // detail[0] exists here, since triggers() turns down an empty detail.
            if (detail[0] == ChooserScreen) g_touchOpenStageChooseLvlLayout = true;
            return true;
        }
    }
    return false;
}

std::string BuffDetail::text() const {
    return filledText(getLanTextByCode("gui_buffName_" + kind), {{"{{num}}", std::to_string(value)}});
}

std::vector<BuffDetail> getPetBuff() {
    std::vector<BuffDetail> lines;
    const auto table = ClothesPetDataMgr::getPetInstance();
    // Several pets may be in use at once, and each adds its own lines.
    for (const std::string& id : SplitString(g_player_usingPet, ",")) {
        const Bonuses pet{*table, id, lines};
        pet.earned("addDiamond", g_game_petAddDiamond);
        pet.earned("addTips", g_game_tips);
        pet.earned("addCoin", g_game_petAddGold);
        pet.given("addTime", g_game_limitType == Limit::Time);
        pet.given("addComboTime");
        pet.given("addCustomer", g_game_limitType == Limit::Customers);
        pet.given("addPatience", g_game_limitType == Limit::Customers);
    }
    return lines;
}

std::vector<BuffDetail> getClothBuff() {
    std::vector<BuffDetail> lines;
    // The outfit's coins are listed without asking the table, unlike those of a pet.
    if (g_game_skinAddGold > 0) lines.push_back({g_player_usingSkin, "addCoin", g_game_skinAddGold});
    const auto table = ClothesPetDataMgr::getClothInstance();
    const Bonuses outfit{*table, g_player_usingSkin, lines};
    outfit.given("addTime", g_game_limitType == Limit::Time);
    outfit.given("addCustomer", g_game_limitType == Limit::Customers);
    outfit.given("addPatience");
    outfit.given("addComboTime");
    return lines;
}

std::string resultVoice(bool won, bool allStars) {
    const auto line = [](const char* state) { return getKanbanVoiceByIDAndState(g_player_usingSkin, state); };
    if (!won) return line("lose");
    if (!allStars) return line("notFullStar");
    // A second line of "0" means there is none, and the first is used. Otherwise chance picks
    // between the two.
    return line("fullStar2") != "0" && randomHit(0.5f) ? line("fullStar2") : line("fullStar1");
}
