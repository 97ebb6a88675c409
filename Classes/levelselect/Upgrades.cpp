/*
 * Turns the price tables of the chosen shop and the player's progress strings into Upgrade
 * records, and keeps the working copy of that progress in step with the per-shop one. The lists
 * are built from what loadUpgradeTables and takeShopProgress have put into the globals, so both
 * have to be up to date for g_game_stage first. Upgrades are built anew on each call and show the
 * state of that moment, not later changes. The store functions write a new list or coin count to
 * both copies.
 */
#include "levelselect/Upgrades.h"

#include "data/level/stageDetailInfo.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"

using enum UpgradeForm;

namespace {

// The entries of a list such as "12-1-3,16-2-1" that have so many numbers.
std::vector<std::vector<int>> entriesOf(const std::string& list, size_t numbers) {
    // Shorter entries are dropped, so callers can index up to numbers - 1 unchecked: with 3 asked
    // for, "12-1-3" stays and "12-1" goes.
    std::vector<std::vector<int>> entries;
    for (const std::string& text : utils::strSplit(list, ",")) {
        if (std::vector<int> entry = utils::strSplitToInt(text, "-"); entry.size() >= numbers)
            entries.push_back(std::move(entry));
    }
    return entries;
}

// The number of values is the highest level. With three values, level 5 is cut to 3 and marked
// best, while level 0 stays 0 and gives panelLevel 1, or 0 if it is a count.
void setLevel(Upgrade& upgrade, int level, bool isCount) {
    const int highest = int(utils::strSplit(upgrade.values, ",").size());
    upgrade.isBest = highest <= level;
    upgrade.level = std::min(level, highest);
    upgrade.panelLevel = std::min(isCount ? level : std::max(level, 1), highest);
}

// A row counts as Material until its ID matches an entry of the player's lists. For the entry
// "12-1-3", the row "machine12" becomes a Machine with count 1 and level 3; an unmatched row keeps
// id 0 and level 0.
Upgrade resolve(const MachineDishUpgradeInfo& row) {
    Upgrade upgrade{.type = row.type, .values = row.upgradeInfo, .costs = row.prices};
    int count = 0, level = 0;
    for (const std::vector<int>& machine : entriesOf(g_currentStage_MachineStr, 3)) {
        if (row.ID != "machine" + std::to_string(machine[0])) continue;
        upgrade.form = Machine, upgrade.id = machine[0], count = machine[1], level = machine[2];
        upgrade.isUnlocked = utils::listHas(g_unlock_machine, std::to_string(upgrade.id));
    }
    for (const std::vector<int>& dish : entriesOf(g_currentStage_DishList, 2)) {
        if (row.ID != "dish" + std::to_string(dish[0])) continue;
        upgrade.form = Dish, upgrade.id = dish[0], level = dish[1];
        upgrade.isUnlocked = utils::listHas(g_unlock_dish, std::to_string(upgrade.id));
    }
    if (upgrade.form == Material) upgrade.costs.clear();  // the player has no such thing to improve

    // Needs the form that the loops have found: type 3 is a count for a machine, but a level
    // otherwise.
    const bool isCount = row.type == 2 || (row.type == 3 && upgrade.form == Machine);
    setLevel(upgrade, isCount ? count : level, isCount);
    const auto named = getMacineAndDishPriceInfo(upgrade.id, row.type);
    upgrade.name = named ? named->name : "没这东西";
    return upgrade;
}

std::string ofChosenShop(const RefList<stageDetailInfo>& shops) {
    return lookUp(shops, &stageDetailInfo::stageID, g_game_stage, &stageDetailInfo::detail, "");
}

}  // namespace

// A dish 12 at level 2 gives "dish12L-2.png"; a machine 12 of type 2 gives "machine12LP-2.png". A
// machine of an unknown type has no picture.
std::string Upgrade::picture(int atLevel) const {
    const auto named = [&](const char* stem, const char* mark) {
        return stem + std::to_string(id) + mark + std::to_string(atLevel) + ".png";
    };
    if (form == Material) return named("material", "L-");
    if (form == Dish) return named("dish", "L-");
    return requestId() == 0 ? "" : named("machine", type == 1 ? "L-" : "LP-");
}

std::optional<int> Upgrade::cost() const {
    const std::optional<int> price = utils::toInt(valueAtLevel(costs, panelLevel));
    // An unreadable price is an empty optional, which compares as less than 0, so it ends as no
    // cost just as a negative price does.
    return !isBest && price >= 0 ? price : std::nullopt;
}

int Upgrade::requestId() const {
    if (form == Material) return 320;
    if (form == Dish) return 323;
    return type == 1 ? 321 : type == 2 || type == 3 ? 322 : type == 4 ? 324 : 0;
}

std::vector<Upgrade> materialUpgrades() {
    const std::vector<std::vector<int>> owned = entriesOf(g_currentStage_MaterialStr, 2);
    const size_t listed = utils::strSplit(g_currentStage_MaterialStr, ",").size();
    std::vector<Upgrade> upgrades;
    for (const auto& row : findAll(g_allMaterialPriceInfo, &MaterialPriceInfo::stage, g_game_stage)) {
        // Stops at as many rows as the player's list has entries, even if the table holds more for
        // this shop.
        if (upgrades.size() == listed) break;
        // Can't be null, as the row comes from the very table that is searched.
        const auto price = getMaterialPrice(row->materialID);
        Upgrade upgrade{.id = row->materialID,
                        .isUnlocked = utils::listHas(g_unlock_material, std::to_string(row->materialID)),
                        .name = price->name,
                        .values = price->prices,
                        .costs = price->upgradePrice};
        // A material that the player's list lacks is still shown, at level 0.
        const auto own = std::ranges::find_if(owned, [&](const auto& entry) { return entry[0] == upgrade.id; });
        setLevel(upgrade, own == owned.end() ? 0 : (*own)[1], false);
        upgrades.push_back(std::move(upgrade));
    }
    return upgrades;
}

std::vector<Upgrade> machineUpgrades() {
    std::vector<Upgrade> upgrades;
    for (const auto& row : findAll(g_allMachineDishUpgradeInfo, &MachineDishUpgradeInfo::stage, g_game_stage))
        upgrades.push_back(resolve(*row));
    return upgrades;
}

int upgradeCost(int requestId, int id, int level) {
    for (const auto& upgrades : {materialUpgrades(), machineUpgrades()}) {
        for (const Upgrade& upgrade : upgrades) {
            // The price is stored at the level that one starts from, so raising a thing to level 3
            // reads the price at level 2. No match or no readable price gives 0.
            if (upgrade.requestId() == requestId && upgrade.id == id)
                return utils::toInt(valueAtLevel(upgrade.costs, level - 1)).value_or(0);
        }
    }
    return 0;
}

void loadUpgradeTables(int stage) {
    const std::string shop = std::to_string(stage);
    g_allMaterialPriceInfo = readMaterialInfoFromJsonToMemo(languageFile("materialPrice" + shop));
    g_allMachineDishUpgradeInfo = readMachineDishUpgradeInfoFromJsonToMemo(languageFile("machineDishPrice" + shop));
}

std::shared_ptr<MaterialPriceInfo> getMaterialPrice(int materialID) {
    return findBy(g_allMaterialPriceInfo, &MaterialPriceInfo::materialID, materialID);
}

std::shared_ptr<MachineDishUpgradeInfo> getMacineAndDishPriceInfo(int id, int type) {
    const std::string number = std::to_string(id);
    for (const auto& row : g_allMachineDishUpgradeInfo) {
        if (row->type == type && (row->ID == "dish" + number || row->ID == "machine" + number)) return row;
    }
    return nullptr;
}

void takeShopProgress() {
    g_currentStage_MaterialStr = ofChosenShop(g_player_materialInfo);
    g_currentStage_MachineStr = ofChosenShop(g_player_machineInfo);
    g_currentStage_DishList = ofChosenShop(g_player_dishInfo);
    g_player_currency = utils::toInt(ofChosenShop(g_player_currencyInfo)).value_or(0);
}

void storeShopList(UpgradeForm form, const std::string& list) {
    (form == Material  ? g_currentStage_MaterialStr
     : form == Machine ? g_currentStage_MachineStr
                       : g_currentStage_DishList) = list;
    // The per-shop record has to change too, or the next takeShopProgress would bring the old list
    // back.
    setDetail(form == Material  ? g_player_materialInfo
              : form == Machine ? g_player_machineInfo
                                : g_player_dishInfo,
              g_game_stage, list);
}

void storeShopCoins(int coins) {
    g_player_currency = coins;
    setDetail(g_player_currencyInfo, g_game_stage, std::to_string(coins));
}
