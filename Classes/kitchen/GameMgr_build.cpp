/*
 * Turns a shop's placement records into the objects, pictures and rings of a kitchen. initScene
 * drops the former kitchen, reads the player's three lists and then builds record by record: the
 * type picks the kind, the kind picks an add method, and the player's items have a say in what
 * appears. Machines and foods are made by the name of their class and go into gameObjects, where
 * taps find them; materials have a list of their own. The order of the records matters, since
 * attachments look up what has been built already.
 */
#include "data/level/LevelPrices.h"
#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "kitchen/GameMgr.h"
#include "kitchen/objects/Foods.h"
#include "kitchen/objects/Gingerbread.h"
#include "kitchen/objects/Machines.h"

namespace {

constexpr float RingHeight = 0.052f;
constexpr int RingZ = 1000;
constexpr float FoodHeight = 0.1f;

// Gives the factories of one base the same signature, so that plain function pointers to them fit
// into one map.
template <class Base, class Kind>
std::shared_ptr<Base> make() {
    return std::make_shared<Kind>();
}

template <class Base>
using Factories = std::map<std::string, std::shared_ptr<Base> (*)()>;

// The keys are the types as the records spell them. A machine class missing here is passed over by
// addMachine without a word.
const Factories<BaseMachine> machineKinds{
    {"AutoMachine", make<BaseMachine, AutoMachine>},
    {"GingerbreadCombinationMachine", make<BaseMachine, GingerbreadCombinationMachine>},
    {"MultiInputMachine", make<BaseMachine, MultiInputMachine>},
    {"SelfProduceMachine", make<BaseMachine, SelfProduceMachine>},
    {"SemiAutoMachine", make<BaseMachine, SemiAutoMachine>},
    {"SimpleDishMachine", make<BaseMachine, SimpleDishMachine>},
    {"SimpleMachine", make<BaseMachine, SimpleMachine>},
    {"WaitWorkMachine", make<BaseMachine, WaitWorkMachine>},
};

const Factories<BaseFood> foodKinds{
    {"CommonFood", make<BaseFood, CommonFood>},
    {"Gingerbread", make<BaseFood, Gingerbread>},
    {"MultipleFood", make<BaseFood, MultipleFood>},
    {"SimpleFood", make<BaseFood, SimpleFood>},
};

// Entries such as 5-2-3: the id first, then numbers, the level last. Further fields are ignored, shorter entries too.
std::vector<OwnedItem> parse(const std::string& list, size_t parts) {
    std::vector<OwnedItem> items;
    for (const std::string& entry : utils::strSplit(list, ",")) {
        const std::vector<std::string> fields = utils::strSplit(entry, "-");
        if (fields.size() < parts) continue;
        // With three parts, 5-2-3 gives id 5, count 2 and level 3. With two, 7-4 gives id 7 and
        // level 4, and the count stays 1.
        items.push_back(
            {fields[0], utils::safeStoi(fields[parts - 1], 1), parts > 2 ? utils::safeStoi(fields[1], 1) : 1});
    }
    return items;
}

// What the player doesn't have looks like the first level.
int levelOf(const OwnedItem* item) { return item ? item->level : 1; }

// Whether the level's list has the number in this id.
bool levelUses(const std::string& list, const std::string& id) {
    constexpr const char* Digits = "0123456789";
    const size_t start = id.find_first_of(Digits);
    // Takes the first run of digits: "machine12-0" asks for 12. When the digits reach the end, the
    // second search gives npos, and substr simply stops at the end of the id. An id without digits
    // is never in use.
    return start != id.npos && utils::listHas(list, id.substr(start, id.find_first_not_of(Digits, start) - start));
}
bool shouldMachineShow(const std::string& id) { return levelUses(g_game_machineList, id); }
bool shouldMaterialShow(const std::string& id) { return levelUses(g_game_materialList, id); }

bool shouldDishShow(const GameData& record) {
    // A bound machine settles it alone; the material is asked only when there is no machine. A
    // dish bound to neither is shown.
    if (record.followsMachine()) return shouldMachineShow(record.lvBindMachine);
    return !record.followsMaterial() || shouldMaterialShow(record.lvBindMaterial);
}

}  // namespace

GameMgr* GameMgr::getInstance() {
    static GameMgr manager;
    return &manager;
}

// Assigning a new manager resets every field in place, so pointers from getInstance stay valid. It
// also empties the callbacks and customerList, which is why the level sets them after initScene.
void GameMgr::clear() { *this = GameMgr(); }

void GameMgr::initScene(Node& layout, int stage, const std::string& machineList, const std::string& materialList,
                        const std::string& dishList) {
    clear();
    sceneLayout = &layout;
    // sceneLayout is a plain pointer and must not be used once the layout is gone. As a child of
    // the layout, the watcher leaves the stage with it and can clear in time.
    const auto watcher = Node::create();
    watcher->setExitCallback([this, &layout] {
        if (sceneLayout == &layout) clear();  // else the next kitchen is there already
    });
    layout.addChild(watcher);

    materialInfos = parse(materialList, 2);
    machineInfos = parse(machineList, 3);
    dishInfos = parse(dishList, 2);
    // An attachment finds its machine and material only if their records come earlier. The same
    // order decides which of two overlapping objects gets a tap.
    for (const auto& record : GameDataMgr::getInstance(stage)->getAllData()) build(*record);
}

// --- One object of the layout ----------------------------------------------------------------------------------------

GameMgr::Kind GameMgr::getGameObjectType(const GameData& record) {
    if (record.type == "Decoration") return Kind::Decoration;
    if (record.type == "Attachment") return Kind::Attachment;
    if (record.type == "Material") return Kind::Material;
    if (record.type == "dish") return Kind::Dish;
    // Whatever is neither named above nor a known food counts as a machine, misspelt types
    // included.
    return foodKinds.contains(record.type) ? Kind::Food : Kind::Machine;
}

void GameMgr::build(const GameData& record) {
    log::debug("正在处理gamedata: %s %d", record.ID, record.index);
    switch (getGameObjectType(record)) {
        case Kind::Machine:
            return addMachine(record);
        case Kind::Food:
            return addFood(record);
        case Kind::Dish:
            return addDish(record);
        case Kind::Material:
            return addMaterial(record);
        case Kind::Attachment:
            return addAttachment(record);
        case Kind::Decoration:
            GameObject::canvas(*sceneLayout)
                .picture("decoration-" + record.ID, record.ID + ".png", GameObject::place(record));
    }
}

void GameMgr::add(const std::shared_ptr<GameObject>& object, const GameData& record) {
    // These are set before init and setParent, so both can rely on them.
    object->id = record.ID;
    object->type = object->name = record.type;
    object->index = record.index;
    reg(object);
    object->init();
    object->setParent(*sceneLayout, record);
}

void GameMgr::addMachine(const GameData& record) {
    const OwnedItem* const owned = getMachineInfo(record.ID);
    const auto kind = machineKinds.find(record.type);
    // The level must use the machine and the player must own it. With a count of 2, the places 0
    // and 1 are filled and place 2 stays empty.
    if (!shouldMachineShow(record.ID) || !owned || record.index >= owned->count || kind == machineKinds.end()) return;

    const auto machine = kind->second();
    machine->lv = owned->level;
    // The look may follow the level of another machine or a material, while lv and the working
    // time go by the machine's own level.
    machine->viewLevel = getViewLvl(record);
    machine->productNum = record.productNum;
    machine->canBild = record.boiled != 0;
    machine->workingTime = getMachineWorkingTime(record.ID, owned->level);
    add(machine, record);
    addMachineTimer(*machine, record);
}

void GameMgr::addMachineTimer(BaseMachine& machine, const GameData& record) const {
    // Asked only after add has run init and setParent. A machine without a spine gets no rings.
    if (!machine.getSpine()) return;
    const Canvas kitchen = GameObject::canvas(*sceneLayout);
    const Canvas::Spec place{.at = {record.x, record.y}, .height = RingHeight, .z = RingZ};
    // Base and timer share one place and stand on the layout, not on the machine's node. Both
    // start hidden.
    const auto ring = [&](const char* base, const char* basePicture, const char* timer, const char* timerPicture) {
        const BaseMachine::Ring made{
            kitchen.picture(GameObject::nodeName(base, record), basePicture, place).shared<Sprite>(),
            kitchen.put(GameObject::nodeName(timer, record), ProgressTimer::create(timerPicture), place)
                .shared<ProgressTimer>()};
        made.show(false);
        return made;
    };
    machine.workingRing = ring("timerBase", "game_machineTimerBase.png", "timerInner", "game_machineTimerOuter.png");
    machine.boilRing =
        ring("boilTimerBase", "milkTeaLayout_badBase.png", "boilTimerInner", "milkTeaLayout_badLoad.png");
}

void GameMgr::addFood(const GameData& record) {
    const OwnedItem* const owned = getDishInfo(record.ID);
    // The level of the dish is the number of its places: at level 2, the indexes 0 and 1 get a
    // food. The level's lists aren't asked here.
    if (!owned || record.index >= owned->level) return;
    // The type is known to be in the map, or getGameObjectType wouldn't have chosen Food; at would
    // throw otherwise.
    const auto food = foodKinds.at(record.type)();
    food->lvlUp = record.lvlUp != 0;
    food->lv = getFoodLv(record);
    add(food, record);
}

// A dish is only a picture: it isn't registered, so taps and pauses from here don't reach it.
void GameMgr::addDish(const GameData& record) const {
    const OwnedItem* const owned = getDishInfo(record.ID);
    if (!owned) return;
    // An owned dish shows its lock where the place is beyond its level or the level doesn't use
    // what it is bound to. One that isn't owned shows nothing.
    std::string picture = "dishLock" + record.ID + ".png";
    if (record.index < owned->level && shouldDishShow(record)) {
        picture = "dish" + record.ID + ".png";
        // A picture without a level comes first: dish501.png, and only if there is none,
        // dish501-2.png at level 2.
        if (!frames::has(picture)) picture = "dish" + record.ID + "-" + std::to_string(owned->level) + ".png";
    }
    GameObject::canvas(*sceneLayout).picture(GameObject::nodeName("dish", record), picture, GameObject::place(record));
}

void GameMgr::addMaterial(const GameData& record) {
    const OwnedItem* const owned = getMaterialInfo(record.ID);
    if (!shouldMaterialShow(record.ID) || !owned) return;
    const auto material = std::make_shared<GameMaterial>();
    material->id = record.ID;
    material->lv = owned->level;
    material->index = record.index;
    material->productNum = record.productNum;
    material->setParent(*sceneLayout, record);
    // Kept apart from gameObjects, so clickScene and update pass materials by.
    // getGameObjectByNodeName still finds them, by the "material" at the start of the name.
    materials.push_back(material);
}

void GameMgr::addAttachment(const GameData& record) const {
    if (!record.followsMachine()) return;
    // The attachment belongs to the machine with its own index: bound to 5 with index 1, it looks
    // for machine5-1. Without that machine it is left out.
    const auto machine = getGameObjectByNodeName("machine" + record.lvBindMachine + "-" + std::to_string(record.index));
    if (!machine) return;
    // The material is always the one at place 0, and may be null.
    const auto material =
        record.followsMaterial() ? getGameObjectByNodeName("material" + record.lvBindMaterial + "-0") : nullptr;
    machine->attachments.push_back(std::make_shared<SpriteAttachment>(*sceneLayout, record, *machine, material.get()));
}

// --- Levels and times ------------------------------------------------------------------------------------------------

const OwnedItem* GameMgr::find(const std::vector<OwnedItem>& items, const std::string& id) {
    const auto found = std::find_if(items.begin(), items.end(), [&](const OwnedItem& item) { return item.id == id; });
    // The pointer leads into the vector, so it holds only until clear or the next initScene. The
    // first entry with the id wins.
    return found == items.end() ? nullptr : &*found;
}

int GameMgr::getViewLvl(const GameData& record) const {
    // The machine goes before the material here; getFoodLv asks in the opposite order.
    if (record.followsMachine()) return levelOf(getMachineInfo(record.lvBindMachine));
    if (record.followsMaterial()) return levelOf(getMaterialInfo(record.lvBindMaterial));
    return levelOf(getMachineInfo(record.ID));
}

int GameMgr::getFoodLv(const GameData& record) const {
    // A food bound to nothing has level 1, whatever the level of its dish.
    if (record.followsMaterial()) return levelOf(getMaterialInfo(record.lvBindMaterial));
    return record.followsMachine() ? levelOf(getMachineInfo(record.lvBindMachine)) : 1;
}

float GameMgr::getMachineWorkingTime(const std::string& id, int level) {
    constexpr float Usual = 5;
    for (const auto& upgrade : g_allMachineDishUpgradeInfo) {
        // The first upgrade of this machine with type 1 or 4 decides, even if its time isn't above
        // zero; then the usual 5 seconds hold.
        if (upgrade->ID != "machine" + id || (upgrade->type != 1 && upgrade->type != 4)) continue;
        const float time = table::toFloat(valueAtLevel(upgrade->upgradeInfo, level));
        return time > 0 ? time : Usual;
    }
    return Usual;
}

// --- Food put together from pieces -----------------------------------------------------------------------------------

std::string GameMgr::piecePicture(const std::string& id) const {
    return "semiItem" + id + "-" + std::to_string(levelOf(getMaterialInfo(id))) + ".png";
}

std::shared_ptr<Layout> GameMgr::createFoodSpr(const std::vector<std::string>& pieces) const {
    // With a height() of 1000 the food is a square with sides of 100.
    const float side = FoodHeight * GameObject::height();
    const auto food = Layout::create({side, side});
    food->setAnchor(Center);
    for (const std::string& id : pieces) {
        const auto piece = Sprite::create(piecePicture(id));
        // Each piece fills the whole square, so where it lies on the others is up to its picture.
        piece->setContentSize(food->contentSize());
        piece->setPosition(food->contentSize().center());
        food->addChild(piece, 0, "semiItem" + id);
    }
    return food;
}
