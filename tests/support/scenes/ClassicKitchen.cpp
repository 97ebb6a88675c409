/*
 * Plays a shop whose machines follow the rules in `machineUtils`. `init` turns each table record
 * into a machine, a material button or a plate, and shares the machines and plates with the rules,
 * so that both sides work on the same objects. Material buttons feed the rules, and `tick` moves
 * work and spoiling on; after either, `drawPlates` shows what has landed on the plates. Other taps
 * go through `tap` to a plate or a machine, whose product is served if the guest wants it.
 */
#include "support/scenes/ClassicKitchen.h"

#include "engine/nodes/Shapes.h"
#include "engine/stage/Director.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Touches.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "kitchen/MachineState.h"

namespace {

machineUtils& rules() { return *machineUtils::getInstance(); }

std::shared_ptr<ProgressTimer> ring(const Canvas& canvas, Vec2 at, const char* picture) {
    ProgressTimer& ring = canvas.put("ring", ProgressTimer::create(picture), {.at = at, .height = 0.052f, .z = 1000});
    ring.setVisible(false);
    return ring.shared<ProgressTimer>();
}
std::shared_ptr<Node> ringBase(const Canvas& canvas, Vec2 at, const char* picture) {
    Sprite& base = canvas.picture("ringBase", picture, {.at = at, .height = 0.052f, .z = 1000});
    base.setVisible(false);
    return base.shared();
}

}  // namespace

bool ClassicKitchen::init(int shop) {
    if (!BareKitchen::init(shop)) return false;
    _recipes = readDishRecipeFromJson(tableOf("recipe"));
    _items = readGameItemInfoFromJsonToMemo(tableOf("gameItemInfo"));
    _sounds = readGameMachineVolumeNameJson("gameMachineVolumeName.json");
    _times = readMachineAnimationTimeInfoJson("machineAnimationTime.json");
    _upgrades = readMachineDishUpgradeInfoFromJsonToMemo(languageFile("machineDishPrice" + std::to_string(shop)));

    for (const auto& record : readGameDataFromJson(tableOf("gameData"))) {
        if (record->ID.starts_with("machine"))
            placeMachine(record);
        else if (record->ID.starts_with("material"))
            placeMaterial(*record);
        else
            placePlate(*record);
    }
    // Must follow the loop, because the rules are given the lists that it fills.
    rules().init(false, false, _machines, _plates, _recipes);
    schedule("machines", 0.1f, [this](float) { tick(); });
    listenTouch({.began = [this](const Touch& touch) { return tap(toLocal(touch.position)); }});
    return true;
}

void ClassicKitchen::placeMaterial(const gameData& record) {
    const Canvas canvas(*this);
    const std::string picture = getSafeSpriteFrameName(record.ID + "-1.png");
    const Canvas::Spec spec{.at = {record.x, record.y}, .height = record.scale, .z = record.zorder};
    // The handler keeps its own copy of the record, as it runs long after the reference passed in
    // here has served its turn.
    canvas.button(record.ID, picture, spec, [this, record] {
        // The first that applies wins: 57 opens the mix machine, any other number but 0 a usual
        // one, and `addMaterial` counts only when `openMachine` is 0.
        if (record.openMachine == 57)
            rules().openMixMachine(record);
        else if (record.openMachine != 0)
            rules().openMachine(record);
        else if (record.addMaterial != 0)
            rules().addMaterial(std::to_string(record.addMaterial), record.dish, false);
        // Drawn at once, so that the dish doesn't wait up to a tenth of a second for the next
        // tick.
        drawPlates();
    });
}

void ClassicKitchen::placeMachine(const std::shared_ptr<gameData>& record) {
    const Canvas canvas(*this);
    const Vec2 at{record->x, record->y};
    auto machine = std::make_shared<MachineClass>();
    // What follows the prefix is the ID: "machine12" gives "12".
    machine->machineID = record->ID.substr(strlen("machine"));
    machine->machineType = record->type;
    machine->record = record;
    machine->copyIndex = record->index;
    machine->level = 1;
    machine->dishID = record->dish;
    machine->flipX = record->flipX;
    machine->canSpoil = record->boiled != 0;
    machine->isPlaced = true;
    if (record->type.starts_with("auto")) machine->itemID = record->produced;
    // The table gives seconds as text, and "2" stands in when it has no entry. `tick` runs ten
    // times a second, so 2 becomes 20 ticks; a fraction of a tick is cut off, so 0.25 becomes 2.
    const std::string seconds =
        lookUp(_upgrades, &MachineDishUpgradeInfo::ID, record->ID, &MachineDishUpgradeInfo::upgradeInfo, "2");
    machine->workTicks = int(table::toFloat(seconds) * 10);
    machine->sounds = findBy(_sounds, &gameMachineVolumeName::ID, record->ID);
    if (const auto time = findBy(_times, &machineAnimationTimeClass::animationName, record->ID)) {
        machine->startAnimTicks = time->former / 3;
        machine->endAnimTicks = time->latter / 3;
    }
    Skeleton* const figure = canvas.figure(record->ID + "-" + std::to_string(record->index), record->ID, "",
                                           {.at = at, .height = record->scale, .z = record->zorder});
    // A machine without a figure is left out altogether, so each one in `_machines` has the
    // skeleton that `tap` uses unchecked.
    if (!figure) return;
    machine->skeleton = figure->shared<Skeleton>();
    machine->workTimerBase = ringBase(canvas, at, "game_machineTimerBase.png");
    machine->workTimer = ring(canvas, at, "game_machineTimerOuter.png");
    machine->spoilTimerBase = ringBase(canvas, at, "milkTeaLayout_badBase.png");
    machine->spoilTimer = ring(canvas, at, "milkTeaLayout_badLoad.png");
    rules().showMachineStartAnimation(*machine, machineUtils::Idle);
    _machines.push_back(std::move(machine));
}

void ClassicKitchen::placePlate(const gameData& record) {
    const Canvas canvas(*this);
    const int kind = table::toInt(record.ID);
    // Any other type is mere scenery: it is drawn once and never reaches the rules or `tap`.
    if (record.type != "dish") {
        canvas.item("tray", "dish" + record.ID + ".png",
                    {.at = {record.x, record.y}, .height = record.scale, .z = record.zorder});
        return;
    }
    // An empty plate holds only its own kind in `contents`; `tapPlate` goes back to this same
    // state when the dish is gone.
    _plates.push_back(std::make_shared<DishClass>(DishClass{.index = record.index,
                                                            .dishID = kind,
                                                            .scale = record.scale,
                                                            .zOrder = record.zorder,
                                                            .position = canvas.point({record.x, record.y}),
                                                            .contents = {kind}}));
}

void ClassicKitchen::drawPlates() {
    const Canvas canvas(*this);
    for (const auto& plate : _plates) {
        // Plates that are empty or already drawn are passed over, so this can be called after any
        // change. A new picture comes only once `picture` is null again.
        if (plate->itemID == 0 || plate->picture) continue;
        const auto info = findBy(_items, &GameItemInfo::ID, plate->itemID);
        Sprite& picture =
            canvas.item("dish" + std::to_string(plate->index), "item" + std::to_string(plate->itemID) + ".png",
                        {.at = plate->position / canvas.unit(),
                         .height = plate->scale,
                         .anchor = info ? Vec2{info->apx, info->apy} : Center,
                         .z = plate->zOrder});
        plate->picture = picture.shared();
        utils::btnClickAction(&picture);
    }
}

void ClassicKitchen::tick() {
    // All machines work before any spoils, so spoiling sees what this tick's work has led to.
    for (int i = 0; i < int(_machines.size()); ++i) rules().oneMachineWorking(i);
    for (int i = 0; i < int(_machines.size()); ++i) rules().oneMachineSpoiling(i, false);
    drawPlates();
}

bool ClassicKitchen::tap(Vec2 place) {
    // Plates are asked before machines, so a plate wins where the two overlap. The touch is
    // claimed even if the tap changes nothing; only one that hits neither returns false.
    for (const auto& plate : _plates) {
        if (plate->picture && plate->picture->boundingBox().contains(place)) return tapPlate(*plate), true;
    }
    for (const auto& machine : _machines) {
        if (machine->skeleton->shownBox().contains(place)) return tapMachine(*machine), true;
    }
    return false;
}

// What the guest doesn't want is thrown away by a second, quick tap.
void ClassicKitchen::tapPlate(DishClass& plate) {
    constexpr double QuickTap = 0.2;
    const double now = director::time();
    // `exchange` remembers this plate whatever comes of the tap. After a tap at 1.0, another at
    // 1.15 is quick and one at 1.3 isn't; a tap on a different plate in between breaks the pair.
    const bool again = std::exchange(_lastPlate, &plate) == &plate && now - _lastTap <= QuickTap;
    _lastTap = now;
    const std::string item = std::to_string(plate.itemID);
    // Asked before `again`, so that a dish the guest wants is served even by a quick second tap,
    // not thrown away.
    if (guest().wants(item)) {
        serve(item, plate.picture.get());
    } else if (again) {
        plate.picture->removeFromParent();
    } else {
        // Returns early, so that the plate keeps its dish and a second tap can still follow.
        return utils::btnClickAction(plate.picture.get());
    }
    // Reached once the dish is served or thrown away. With no picture and no item, the plate is
    // free for `drawPlates` to show the next dish.
    plate.picture = nullptr;
    plate.itemID = 0;
    plate.contents = {plate.dishID};
}

void ClassicKitchen::tapMachine(MachineClass& machine) {
    // A spoiled product is never offered to the guest; the tap only empties the machine.
    if (machine.isSpoiled) {
        rules().emptyMachine(machine);
    } else if (!rules().tapMachine(machine) && guest().wants(machine.itemID)) {
        const Canvas canvas(*this);
        serve(machine.itemID,
              &canvas.item("", "item" + machine.itemID + ".png",
                           {.at = machine.skeleton->position() / canvas.unit(), .height = 0.15f, .z = 100}));
        rules().touchMachineFoundCustomerNeed(machine, false);
    }
    drawPlates();
}
