/*
 * Reads the server's lists of owned machines and plates and matches them with the shop's object
 * records. Machines must be read first, since a plate is made only if one of them has its dishID.
 * For each machine standingOf settles copies and level, and addCopies builds the records from
 * that. The globals with the level's machine list and the player's materials must be filled
 * before.
 */
#include "level/rules/PlayerKitchen.h"

#include "data/level/LevelPrices.h"
#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "kitchen/DishPrice.h"
#include "kitchen/classic/MachineState.h"

namespace {

constexpr int TicksPerSecond = 10, UsualWorkTicks = 20, AnimationFramesPerTick = 3;
constexpr int MostCopies = 64;

struct OwnedMachine {
    std::string id;
    int count = 0;
    int level = 0;
};

std::vector<OwnedMachine> ownedMachines(std::string_view text) {
    std::vector<OwnedMachine> machines;
    for (const std::string& entry : utils::strSplit(text, ",")) {
        const std::vector<std::string> fields = utils::strSplit(entry, "-");
        // Entries with fewer than three fields or an ID that isn't plain are dropped, and fields
        // behind the third are ignored.
        if (fields.size() < 3 || !isPlainId(fields[0])) continue;
        machines.push_back({fields[0], table::toInt(fields[1]), table::toInt(fields[2])});
    }
    return machines;
}

// The first upgrade record of type 1 or 4 for the machine decides. Without one, or without a value
// for its level, the time is 20 ticks. A value of 0.25 seconds makes 2.5 ticks and rounds to 3.
int workTicksOf(const OwnedMachine& machine) {
    if (utils::listHas("121,122,123,124,125,126,169,170,171,172,175,176,24,63", machine.id)) return 0;
    for (const auto& upgrade : g_allMachineDishUpgradeInfo) {
        if (upgrade->ID != "machine" + machine.id || (upgrade->type != 1 && upgrade->type != 4)) continue;
        const std::string seconds = valueAtLevel(upgrade->upgradeInfo, machine.level);
        return seconds.empty() ? UsualWorkTicks : int(std::lround(TicksPerSecond * table::toFloat(seconds)));
    }
    return UsualWorkTicks;
}

// How many copies stand on the counter, and what they look like.
struct Standing {
    int copies = 0;
    int level = 1;
    int linkCount = 1;
};

// Later rules here override earlier ones, so their order matters. The amount is the level for auto
// machines outside the list and the count for all others: "30-1-3" gives 3 for an autoMachine and
// 1 for another type.
Standing standingOf(const OwnedMachine& machine, const gameData& kind, const std::vector<OwnedMachine>& all) {
    const bool copiesByLevel =
        isOneOf(kind.type, "autoMachine", "autoMachine2") && !utils::listHas("145,183,18,22,15,64", machine.id);
    const int amount = copiesByLevel ? machine.level : machine.count;
    Standing standing{.copies = amount, .level = machine.level};
    if (isOneOf(machine.id, "148", "150", "65")) standing = {.copies = 1, .level = amount};
    if (machine.id == "24") standing.level = amount;

    // Without lvlUp the level goes back to 1, even if a line above has set it.
    if (kind.lvlUp == 0) return {.copies = standing.copies};
    // The level may come from another machine the player owns, and the first match counts. A
    // linkMachine stands there once and carries the other's count as linkCount.
    for (const OwnedMachine& linked : all) {
        if ("machine" + linked.id != kind.linkLvlMachine) continue;
        if (kind.type == "linkMachine") return {.copies = 1, .level = linked.level, .linkCount = linked.count};
        return {.copies = standing.copies, .level = linked.level};
    }
    // No owned machine matched, so the link is tried as a material. Failing that, the machine
    // keeps the level found above.
    standing.level = ownedMaterialLevel(kind.linkLvlMachine).value_or(standing.level);
    return standing;
}

void addCopies(RefList<MachineClass>& machines, const OwnedMachine& owned, const std::vector<OwnedMachine>& all,
               const KitchenFiles& files) {
    const RefList<gameData> places = findAll(files.objects, &gameData::ID, "machine" + owned.id);
    // Of several places with this ID the last one decides the type and the link.
    const gameData kind = places.empty() ? gameData{} : *places.back();
    const Standing standing = standingOf(owned, kind, all);

    MachineClass machine{.machineID = owned.id,
                         .level = standing.level,
                         .workTicks = workTicksOf(owned),
                         .machineType = kind.type,
                         .linkCount = standing.linkCount};
    const auto times = findBy(files.animationTimes, &machineAnimationTimeClass::animationName, "machine" + owned.id);
    if (times && isOneOf(kind.type, "autoMachine2", "limitMachine", "machine2", "openAll2")) {
        machine.startAnimTicks = times->former / AnimationFramesPerTick;
        machine.endAnimTicks = times->latter / AnimationFramesPerTick;
    }

    // One template serves all copies, so what one round sets is still there in the next. After the
    // first round machineID is that of the place found, and the next search starts from it. A
    // negative number of copies makes none, and 64 is the most.
    for (int copy = 0; copy < std::min(standing.copies, MostCopies); ++copy) {
        const std::string name = "machine" + machine.machineID;
        const auto place = std::ranges::find_if(files.objects, [&](const auto& object) {
            return object->ID == name || object->ID == name + "-" + std::to_string(object->index);
        });
        if (place == files.objects.end()) return;
        machine.record = *place;
        machine.machineID = (*place)->ID.substr(std::string_view("machine").size());
        machine.copyIndex = copy;
        machine.dishID = (*place)->dish;
        machine.sounds = findBy(files.machineSounds, &gameMachineVolumeName::ID, (*place)->ID);
        machine.canSpoil |= (*place)->boiled != 0;
        // The bound keeps a copy from reading past the end of the list, and such a copy isn't
        // flipped.
        machine.flipX = copy < files.objects.end() - place ? place[copy]->flipX : 0;  // the copies' places follow
        if (isOneOf(kind.type, "autoProducedMachine", "autoMachine2", "autoMachine"))
            machine.itemID = (*place)->produced;
        machines.push_back(std::make_shared<MachineClass>(machine));
    }
}

}  // namespace

// Digits and dashes pass, so "12-1" is plain, while an empty text is not.
bool isPlainId(std::string_view id) { return !id.empty() && id.find_first_not_of("0123456789-") == id.npos; }

std::optional<int> ownedMaterialLevel(std::string_view name) {
    for (const auto& [id, level] : utils::idNumbers(g_currentStage_MaterialStr)) {
        if ("material" + id == name) return level;
    }
    return std::nullopt;
}

RefList<MachineClass> readPlayerGameDataFromServer(std::string_view text, const KitchenFiles& files) {
    const std::vector<OwnedMachine> all = ownedMachines(text);
    RefList<MachineClass> machines;
    for (const OwnedMachine& owned : all) {
        // A machine that the level doesn't use gets no record but stays in the full list, since
        // another may take its level from it.
        if (utils::listHas(g_game_machineList, owned.id)) addCopies(machines, owned, all, files);
    }
    log::debug("init total machine size %d", machines.size());
    return machines;
}

RefList<DishClass> readPlayerDishDataFromServer(std::string_view text, const RefList<MachineClass>& machines,
                                                const KitchenFiles& files, float unit) {
    log::debug("init readPlayerDishDataFromServer %s", text);
    RefList<DishClass> plates;
    for (const auto& [id, count] : utils::idNumbers(text)) {
        const int kind = table::toInt(id);
        if (!findBy(machines, &MachineClass::dishID, kind)) continue;
        const std::string name = std::to_string(kind);
        for (int index = 0; index < std::min(count, MostCopies); ++index) {
            // The search goes on after a hit, so two rows with the same ID and index give two
            // plates.
            for (size_t row = 0; row < files.objects.size(); ++row) {
                const gameData& place = *files.objects[row];
                // The 28 is a position in the shop's list, counted from 0, so a row put in before
                // it would shift the exception to another place.
                const bool onlyAPicture = kind == 95 && row == 28;
                if (place.ID != name || place.index != index || onlyAPicture) continue;
                if (!isOneOf(place.type, "emptyDish2", "dish")) continue;
                plates.push_back(std::make_shared<DishClass>(
                    DishClass{.index = index,
                              .dishID = kind,
                              .sounds = findBy(files.machineSounds, &gameMachineVolumeName::ID, name),
                              .scale = place.scale,
                              .zOrder = place.zorder,
                              .position = Vec2{place.x, place.y} * unit,
                              .nameIndex = index,
                              .contents = {kind}}));
            }
        }
    }
    return plates;
}

void calculateRecipePrice1(const RefList<RecipeClass>& recipes) {
    g_currentStage_dishPrices.clear();
    for (const auto& recipe : recipes) {
        DishPrice dish{.recipeId = recipe->ID};
        for (const std::string& id : utils::strSplit(recipe->material, ",")) {
            if (const auto material =
                    findBy(g_allMaterialPriceInfo, &MaterialPriceInfo::materialID, table::toInt(id))) {
                const int level = ownedMaterialLevel("material" + id).value_or(1);
                // Keeps the level within the prices there are: with "5,7,9" an owned level of 4 is
                // looked up as 3, and one of 0 as 1.
                const int known = std::max(1, std::min(level, getMaxLvInfo(material->materialID)));
                dish.price += table::toInt(valueAtLevel(material->prices, known));
            } else {
                // The recipe still gets its record, only without this material's share in the
                // price.
                log::debug("没有找到材料 %s 的价格信息", id);
            }
        }
        g_currentStage_dishPrices.push_back(std::make_shared<DishPrice>(dish));
    }
}

int getMaxLvInfo(int materialID) {
    const auto material = findBy(g_allMaterialPriceInfo, &MaterialPriceInfo::materialID, materialID);
    return material ? int(utils::strSplit(material->prices, ",").size()) : 0;
}
