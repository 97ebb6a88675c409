/*
 * Keeps the kitchen's lists, sends a tap to the rule for the machine's type and finds plates for
 * items. init must come before the other calls, which look up machines, plates and recipes in its
 * lists. The lists hold weak pointers, so each use locks them first and skips what the level has
 * let go.
 */
#include "kitchen/classic/machineUtils.h"

#include "engine/base/Log.h"
#include "kitchen/classic/MachineState.h"
#include "kitchen/classic/Plates.h"

namespace {

// Records that are gone are left out, so a position in this list may differ from the one in the
// member list; machineAt therefore reads _machines directly.
template <class Record>
RefList<Record> alive(const std::vector<std::weak_ptr<Record>>& records) {
    RefList<Record> list;
    for (const auto& record : records) {
        if (auto found = record.lock()) list.push_back(std::move(found));
    }
    return list;
}

}  // namespace

machineUtils* machineUtils::getInstance() {
    static machineUtils instance;
    return &instance;
}

void machineUtils::init(bool instantComplete, bool autoSubmit, const RefList<MachineClass>& machines,
                        const RefList<DishClass>& dishes, const RefList<RecipeClass>& recipes) {
    // This must be asked before the lists are replaced, since machineAt(0) still gives the old
    // first machine here. An empty list counts as another level.
    const bool sameLevel = !machines.empty() && machines.front() == machineAt(0);
    if (!sameLevel) cookTutorialActive = false;
    _instantComplete = instantComplete;
    _autoSubmit = autoSubmit;
    _machines.assign(machines.begin(), machines.end());
    _dishes.assign(dishes.begin(), dishes.end());
    _recipes.assign(recipes.begin(), recipes.end());
}

bool machineUtils::tapMachine(MachineClass& machine) {
    const std::string& type = machine.machineType;
    const gameData& record = *machine.record;
    // Only touchMachine can make the tap return false; the results of the other rules are dropped,
    // and an unknown type does nothing and gives true.
    if (isOneOf(type, "machine", "machine2", "autoMachine", "autoMachine2")) return touchMachine(machine, false);

    if (isOneOf(type, "openMachine", "openAll", "openAll2", "openAllMtM", "autoProducedMachine",
                "autoProducedMachine2")) {
        // The machine's own record acts as the opener and says what is to be opened.
        openMachine(record, &machine);
    } else if (type == "limitMachine") {
        limitMachine(record, machine, false);
    } else if (type == "limitMachine1") {
        limitMachine1(record, machine);
    } else if (type == "stackMachine") {
        touchStackMachine(record, machine);
    } else if (type == "multipleMachine") {
        touchMultipleMachine(record, machine);
    } else if (type == "mixMachine") {
        mixMachine(record, machine);
    }
    return true;
}

// Plates are tried in list order, and one that has no recipe for the material doesn't end the
// search. With onlyEmpty, a plate that has already reached a recipe is passed over.
bool machineUtils::addMaterial(const std::string& material, int dishID, bool onlyEmpty) {
    const RefList<RecipeClass> recipes = alive(_recipes);
    for (const auto& plate : alive(_dishes)) {
        if (plate->dishID != dishID || (onlyEmpty && plate->itemID != 0)) continue;
        log::debug("120604 dishTyoe %d", dishID);
        if (addToPlate(*plate, material, recipes)) return true;
    }
    return false;
}

// One offer for each plate of the kind, and each goes to the first that takes it: one item can fill several.
void machineUtils::offerToEachPlate(std::string item, int dishID, const std::function<void(bool)>& offered) {
    for (const auto& plate : alive(_dishes)) {
        // The callback may empty the machine the item came from, which can clear its itemID; the
        // item is a copy, so the later offers still carry the same text.
        if (plate->dishID == dishID) offered(addMaterial(item, dishID, false));
    }
}

std::shared_ptr<MachineClass> machineUtils::machineAt(int index) const {
    return index >= 0 && size_t(index) < _machines.size() ? _machines[index].lock() : nullptr;
}

RefList<MachineClass> machineUtils::machinesOfKind(const std::string& machineID) const {
    return findAll(alive(_machines), &MachineClass::machineID, machineID);
}
