// The classic kitchen on the counter: its materials, plates and machines, and what is thrown away or spoils in any.
#include "data/level/CookTutorial.h"
#include "engine/base/Log.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/Popups.h"
#include "kitchen/classic/MachineState.h"
#include "kitchen/classic/Plates.h"
#include "kitchen/classic/machineUtils.h"
#include "level/Props.h"
#include "level/gameScene.h"
#include "levelui/TopMidResourceLayout_UI.h"

namespace {

// Puts the level's materials, empty dishes and machines on the front layer, then steps the
// machines, answers taps and counts waste. The level's records say where a thing stands and how it
// looks, while the plate and machine objects hold what changes in play; the two are matched by ID
// and copy index. A machine's skeleton is set only when it was really drawn, so later code takes a
// missing skeleton to mean "not on the counter". Cooking and spoiling are left to the shared rules
// object, which first needs its lists from tellMachineRules. Spoiled and discarded food both end
// in a counter, a panel update and failBy.
constexpr int MixMachine = 57, FillableMachine = 93;

machineUtils& rules() { return *machineUtils::getInstance(); }

bool showsBadge(const std::string& type) {
    return isOneOf(type, "machine", "machine2", "autoMachine", "autoMachine2", "autoProducedMachine", "openMachine",
                   "openAll", "openAll2", "openAllMtM", "limitMachine", "limitMachine1", "multipleMachine");
}

// The three types added here are drawn with both kinds of ring, but addUnboildTimer goes by
// showsBadge and so leaves their spoil rings as first built.
bool standsOnCounter(const std::string& type) {
    return showsBadge(type) || isOneOf(type, "stackMachine", "mixMachine", "linkMachine");
}

Canvas::Spec placeOf(const gameData& record) {
    return {.at = {record.x, record.y}, .height = record.scale, .z = record.zorder};
}

// Base and progress ring use this same spec, so they lie exactly on each other. Size and depth are
// fixed and don't follow the record's own scale and zorder.
Canvas::Spec ringOver(const gameData& record) {
    return {.at = {record.x, record.y}, .height = 0.052f, .z = 1000, .hidden = true};
}

// Both overloads must give the same text for the same machine: record "machine12" with index 0 and
// machine "12" with copy 0 both become "machine12-0". Lesson steps are matched against this form.
std::string nodeName(const gameData& record) { return record.ID + "-" + std::to_string(record.index); }
std::string nodeName(const MachineClass& machine) {
    return "machine" + machine.machineID + "-" + std::to_string(machine.copyIndex);
}

// Null when the level has no place for this copy, so the result has to be checked unless the
// machine already has a skeleton.
std::shared_ptr<gameData> placeFor(const MachineClass& machine, const RefList<gameData>& objects) {
    return findBy(findAll(objects, &gameData::ID, "machine" + machine.machineID), &gameData::index, machine.copyIndex);
}

// A linkMachine swaps the "-0-5" in its idle name for "-0-0-" and its link count, so two links
// give "-0-0-2". A stackMachine adds its stock at the end, so a stock of 3 gives "-3".
std::string idleAnimation(const gameData& record, const MachineClass& machine) {
    std::string name = animationName(machine, machineUtils::Idle);
    if (record.type == "linkMachine") StringReplace(name, "-0-5", "-0-0-" + std::to_string(machine.linkCount));
    return record.type == "stackMachine" ? name + "-" + std::to_string(machine.stock) : name;
}

std::string shownFrame(const std::string& name) {
    if (!frames::has(name)) log::debug("res error %s", name);
    return getSafeSpriteFrameName(name);
}

}  // namespace

// --- Setting it up --------------------------------------------------------------------------------------------------

void gameScene::readGameDataToScene() {
    log::debug("readGameDataToScene");
    const Canvas c(*_front);
    for (const auto& record : _files.objects) {
        // Some records have an ID that starts with "material" but are of another kind, so the type
        // is tested as well as the prefix.
        if (isOneOf(record->type, "item", "machine", "dish") || !record->ID.starts_with("material")) continue;
        const std::string id = record->ID.substr(std::string_view("material").size());
        if (!utils::listHas(g_game_materialList, id)) continue;

        // A material that isn't owned is shown at level 1, and its cap is then asked for ID 0. An
        // owned one never shows more than its cap: level 5 with a cap of 3 gives the picture "-3".
        const std::optional<int> owned = ownedMaterialLevel(record->ID);
        const int level = std::min(owned.value_or(1), getMaxLvInfo(owned ? table::toInt(id) : 0));
        const std::string picture = shownFrame(record->ID + "-" + std::to_string(level) + ".png");
        log::debug("092801 %s", picture);
        // Only a material that neither goes on a plate nor opens a machine stays a plain picture;
        // the others become buttons.
        if (record->addMaterial == 0 && record->type != "open") {
            c.picture(record->ID, picture, placeOf(*record));
            continue;
        }
        log::debug("101305 %s", record->ID);
        Canvas::Spec button = placeOf(*record);
        button.zoom = true;
        // The lambda copies the shared pointer, so the record stays valid for the button after
        // this loop has ended.
        c.button(record->ID, picture, button, [this, record] { touchMaterial(*record); });
    }
}

void gameScene::readEmptyDishToScene() {
    const Canvas c(*_front);
    for (const auto& record : _files.objects) {
        if (!isOneOf(record->type, "emptyDish", "emptyDish2", "emptyDish3")) continue;
        // Owned means that a plate exists with this dish ID and this index. Each copy is judged by
        // itself, so one can be open while its neighbour shows the lock.
        const bool owned = std::ranges::any_of(_plates, [&](const auto& plate) {
            return std::to_string(plate->dishID) == record->ID && plate->index == record->index;
        });
        const bool holdsItem = record->type == "emptyDish2";
        std::string picture = (owned ? "dish" : "dishLock") + record->ID;
        // Only an emptyDish2 with lvlUp set has a level in its picture. It comes from the linked
        // material, or is 0 when that isn't owned; a locked dish always shows level 1, as in
        // "dishLock101-1".
        if (holdsItem && record->lvlUp != 0)
            picture += "-" + std::to_string(owned ? ownedMaterialLevel(record->linkLvlMachine).value_or(0) : 1);
        log::debug("102801 %s", picture + ".png");
        const std::string place = std::to_string(record->dish) + "-" + std::to_string(record->index);
        // An emptyDish2 gets a name of its own, such as "dish101-0" for dish 101 with index 0. The
        // others share the name "dish", so a search by name can't tell them apart.
        c.picture(holdsItem ? "dish" + place : "dish", shownFrame(picture + ".png"), placeOf(*record));
    }
}

void gameScene::addMachineToScene() {
    for (const auto& machine : _machines) {
        log::debug("112901 machineID %s index %d", machine->machineID, machine->copyIndex);
        const auto record = placeFor(*machine, _files.objects);
        // Needs both a record on the counter and an entry in the level's machine list. It can be
        // true without a skeleton, when the record's type isn't one that stands on the counter.
        machine->isPlaced = record && utils::listHas(g_game_machineList, machine->machineID);
        if (!machine->isPlaced) continue;
        log::debug("112901 exist machineID %s index %d", machine->machineID, machine->copyIndex);
        log::debug("112901 machine type %s", record->type);
        if (standsOnCounter(record->type)) createOneMachineOnScene(*record, *machine);
    }
}

void gameScene::createOneMachineOnScene(const gameData& record, MachineClass& machine) {
    const Canvas c(*_front);
    const std::string name = nodeName(record), idle = idleAnimation(record, machine);
    // Copies of the mixing machine load files by their full name, such as "machine57-1", while
    // other machines share one set of files among all copies.
    const std::string files = machine.machineID == std::to_string(MixMachine) ? name : record.ID;
    Skeleton* const figure = c.figure(name, files, idle, placeOf(record));
    // Leaving before the skeleton is set keeps the machine out of taps and ring updates, which
    // both test for it.
    if (!figure) return log::debug("res error %s", record.ID);
    log::debug("machineClass success %s", files);
    log::debug("%s animation name %s", record.ID, idle);
    log::debug("101304 createOneMachineOnScene %s", name);

    machine.skeleton = figure->shared<Skeleton>();
    machine.workTimerBase = c.picture("timerBase" + name, "game_machineTimerBase.png", ringOver(record)).shared();
    machine.workTimer = ProgressTimer::create("game_machineTimerOuter.png");
    c.put("timerInner" + name, machine.workTimer, ringOver(record));
    addBoilTimer(record, machine);
}

// With NeverSpoil at work there is a base picture but no progress ring, so spoilTimer can be null
// and has to be tested before use.
void gameScene::addBoilTimer(const gameData& record, MachineClass& machine) {
    const Canvas c(*_front);
    const char* const base = works(Prop::NeverSpoil) ? "milkTeaLayout_neverBad.png" : "milkTeaLayout_badBase.png";
    machine.spoilTimerBase = c.picture("boilTimerBase" + nodeName(record), base, ringOver(record)).shared();
    machine.spoilTimer = works(Prop::NeverSpoil) ? nullptr : ProgressTimer::create("milkTeaLayout_badLoad.png");
    if (machine.spoilTimer) c.put("boilTimerInner" + nodeName(record), machine.spoilTimer, ringOver(record));
}

// Swaps the spoil rings of machines already drawn, so that they match whether NeverSpoil works
// now.
void gameScene::addUnboildTimer() {
    log::debug("102302 %s", g_game_machineList);
    for (const auto& machine : _machines) {
        const auto record = placeFor(*machine, _files.objects);
        // The skeleton must be tested first: without one the record may be null, and with one it
        // was found when the machine was drawn.
        if (!machine->skeleton || !showsBadge(record->type)) continue;
        // The old nodes go first because addBoilTimer overwrites the pointers to them. They would
        // otherwise stay on the layer with no handle left to remove them.
        _front->removeChild(machine->spoilTimerBase.get());
        if (machine->spoilTimer) _front->removeChild(machine->spoilTimer.get());
        addBoilTimer(*record, *machine);
    }
}

// The rules object keeps a lesson flag of its own, so it is handed over here together with the
// lists. A later change of _cookTutorial alone doesn't reach it.
void gameScene::tellMachineRules() const {
    rules().init(works(Prop::InstantComplete), works(Prop::AutoSubmit), _machines, _plates, _recipes);
    rules().cookTutorialActive = _cookTutorial;
}

// --- Time -----------------------------------------------------------------------------------------------------------

void gameScene::machineWorking() {
    // Play is tested again before each machine, so the first loop stops as soon as one step ends
    // it.
    const int count = int(_machines.size());
    for (int i = 0; i < count && g_game_playing; ++i) rules().oneMachineWorking(i);
    // In a lesson all stands still but the machine that the step names.
    for (int i = 0; i < count && _cookTutorial; ++i) {
        // The step's node is compared with the full name, so "machine12-0" works the first copy
        // only and leaves "machine12-1" standing.
        const auto step = findBy(g_cookTutorialData, &CookTutorialClass::ID, g_cookTutorialIndex);
        if (step && step->node == nodeName(*_machines[size_t(i)])) rules().oneMachineWorking(i);
    }
}

void gameScene::machineBoiling() {
    if (!g_game_playing) return;
    for (int i = 0; i < int(_machines.size()); ++i) {
        if (rules().oneMachineSpoiling(i, works(Prop::NeverSpoil))) onBoiledSomething();
    }
}

// Gives food that hasn't spoiled yet its full time again. What is already spoiled keeps its state
// and still has to be thrown away.
void gameScene::refreshAllBoiledCurSecs() {
    for (const auto& machine : _machines) {
        if (!machine->isSpoiled) machine->spoilCount = 0;
    }
}

// --- Taps -----------------------------------------------------------------------------------------------------------

bool gameScene::tapKitchen(const Touch& touch) {
    // The touch is brought into the front layer's space, in which the boxes are measured. Plates
    // are tried before machines and the first hit takes the tap, so one touch never does two
    // things.
    const Vec2 place = _front->toLocal(touch.position);
    for (const auto& plate : _plates) {
        if (plate->itemID == 0 || !plate->picture) continue;
        if (!utils::getUnionBoundingBox(*plate->picture).contains(place)) continue;
        // Serving comes before discarding: a tap on a dish that a customer wants never counts
        // towards throwing it away.
        if (satisfyOrder(*plate, false)) return _taps.served(), true;
        utils::btnClickAction(plate->picture.get());
        // Only when onPlate says that the taps suffice is the dish thrown away, and that can cost
        // the level.
        if (_taps.onPlate(plate.get(), touch.time, g_clickTimesToDrop)) cleanDish(*plate);
        return true;
    }
    for (const auto& machine : _machines) {
        if (!machine->skeleton || machine->machineType == "linkMachine") continue;
        if (!machine->skeleton->shownBox().contains(place)) continue;
        utils::btnClickAction(machine->skeleton.get());
        // onMachine stands first in the condition, so taps on a machine that isn't spoiled are
        // passed on too. Only spoiled content is thrown away, and the normal tap follows in either
        // case.
        if (_taps.onMachine(machine.get(), g_clickTimesToDrop) && machine->isSpoiled) cleanMachine(*machine);
        touchMachineCallBack(*machine);
        return true;
    }
    return false;
}

void gameScene::touchMaterial(const gameData& record) {
    if (record.addMaterial != 0) {
        log::debug("111501 touch material");
        // The record's own ID serves as the key for the sound. A refused material leaves the
        // plates as they were, and the player gets a tip.
        if (!addMaterial(std::to_string(record.addMaterial), record.dish, record.ID))
            GlobalTipsLayer(getLanTextByCode("gui_cantPlaceThisMaterialNow"));
        return;
    }
    // A lesson that has just worked this machine keeps it to itself.
    const auto before = findBy(g_cookTutorialData, &CookTutorialClass::ID, g_cookTutorialIndex - 1);
    // With step 4 current it is step 3 that is looked at, as the index has already moved on when
    // the tap arrives.
    if (record.openMachine == 16 && record.ID == "material52" && before && before->node == "machine16-0") return;

    log::debug("20240308 open machine ID %d", record.openMachine);
    record.openMachine == MixMachine ? rules().openMixMachine(record) : rules().openMachine(record);
}

// The machine's own reaction goes first. Only a tap that it didn't use looks for a customer who
// ordered what the machine holds.
void gameScene::touchMachineCallBack(MachineClass& machine) {
    log::debug("110302 u touched  %s", machine.machineType);
    if (rules().tapMachine(machine)) return;
    if (findCustomerOrder(&machine, machine.itemID, nullptr)) rules().touchMachineFoundCustomerNeed(machine, false);
}

// The first plate of this dish that accepts the material takes it, and the search ends there. A
// sound key without an entry makes the call silent, both on success and on refusal.
bool gameScene::addMaterial(const std::string& materials, int dishID, const std::string& soundKey) {
    const auto sound = findBy(_files.materialSounds, &gameMaterialVolumeName::ID, soundKey);
    bool placed = false;
    for (const auto& plate : _plates) {
        if (plate->dishID != dishID) continue;
        log::debug("120604 dishTyoe %d", dishID);
        placed = addToPlate(*plate, materials, _recipes);
        if (placed) {
            showDishPics(*plate, false);
            break;
        }
        if (sound && plate == _plates.back()) AudioMgr::playEffect("se_cookButton_invalidClick_tolvane.mp3");
    }
    // The fillable machine is tried even when a plate took the material, and |= keeps the plate's
    // success if the machine refuses.
    if (dishID == FillableMachine) placed |= addToMachine(materials, std::to_string(dishID));
    if (placed && sound) AudioMgr::playEffect(sound->success + ".mp3");
    return placed;
}

// What such a machine holds becomes a richer recipe, in the recipe's own order.
bool gameScene::addToMachine(const std::string& materials, const std::string& machineID) {
    // Only this stage's recipes count, so the same materials can't turn into another shop's dish.
    const RefList<RecipeClass> recipes = findAll(_recipes, &RecipeClass::shopID, g_game_stage);
    for (const auto& machine : findAll(_machines, &MachineClass::machineID, machineID)) {
        const std::string held =
            lookUp(recipes, &RecipeClass::ID, table::toInt(machine->itemID), &RecipeClass::material, "");
        // The text must equal the recipe's list exactly: "3" with "5" added gives "3,5", which
        // doesn't match a recipe written "5,3".
        const std::string together = held + "," + materials;
        log::debug("111501 materialStr %s", together);
        const auto recipe = findBy(recipes, &RecipeClass::material, together);
        if (!recipe || detectIsRepeatedMaterial(together)) continue;
        log::debug("111501 fin one matched %d %s", recipe->ID, together);
        // Changed only after a match, so a copy that refuses keeps what it holds and the next one
        // is tried.
        machine->itemID = std::to_string(recipe->ID);
        if (machine->skeleton)
            machine->skeleton->setAnimation(0, animationName(*machine, machineUtils::Finished), true);
        return true;
    }
    return false;
}

// The tap count starts again, so that taps on the former content don't help to discard the new
// one. The old picture is taken off before the new one gets the same node name.
void gameScene::showDishPics(DishClass& dish, bool pop) {
    log::debug("show dish pics %d", dish.itemID);
    _taps.restart();
    if (dish.picture) dish.picture->removeFromParent();
    dish.picture = _pictures.inKitchen(std::to_string(dish.itemID));
    Node& picture = *_front->addChild(dish.picture, dish.zOrder,
                                      "dish" + std::to_string(dish.dishID) + "-" + std::to_string(dish.nameIndex));
    picture.setPosition(dish.position);
    // dish.scale is a share of the visible height: 0.1 on a height of 640 with a picture 128 high
    // gives 0.1 * 640 / 128 = 0.5.
    const float full = dish.scale * visibleSize().height / picture.height();
    picture.setScale(full);
    utils::btnClickAction(&picture);
    if (pop) picture.setScale(dish.scale);  // the same pulse, from small
}

// Machines fill plates without showing it.
void gameScene::showNewDishes() {
    for (const auto& plate : _plates) {
        if (plate->itemID != 0 && !plate->picture) showDishPics(*plate, true);
    }
}

// --- Waste ----------------------------------------------------------------------------------------------------------

void gameScene::cleanDish(DishClass& dish) {
    // An empty plate must not count as a discard, since that could lose the level.
    if (dish.itemID == 0) return;
    // The smoke takes its place from the picture, so it has to come before the plate is emptied.
    if (dish.picture) puff(dish.picture->position());
    emptyPlate(dish);
    onDroppedSomething();
}

// The skeleton is used without a test, so call this only for a machine that is drawn, as
// tapKitchen does.
void gameScene::cleanMachine(MachineClass& machine) {
    rules().emptyMachine(machine);
    puff(machine.skeleton->position());
    onDroppedSomething();
}

// The place comes in the layer's own measure and is divided by the canvas unit, because a spec
// counts in units. The smoke removes itself after 0.2 seconds, and without a figure nothing is
// shown.
void gameScene::puff(Vec2 place) {
    const Canvas c(*_front);
    if (auto* const smoke =
            c.figure("", "delete", "normal", {.at = place / c.unit(), .height = 0.18f, .z = WindowZ}, false))
        smoke->runAction(sequence(delay(0.2f), removeSelf()));
}

// The count goes up before the panel is refreshed, so that the panel can show it. failBy ends the
// level only if this is the way in which it can be lost.
void gameScene::onBoiledSomething() {
    ++g_game_overCookNum;
    _goalPanel->changeGoal();
    failBy(Fail::Spoiled);
}

void gameScene::onDroppedSomething() {
    ++g_game_discardNum;
    _goalPanel->changeGoal();
    AudioMgr::playEffect("se_cookButton_discardFood_tolvane.mp3");
    failBy(Fail::Discarded);
}
