// The kitchen of a level in the shops 14, 15, 20, 21, 26 and 34, where the shop's files say what stands on the counter
// and what each thing does. The level builds it, starts it, and passes on touches and time:
//
//     GameMgr& kitchen = *GameMgr::getInstance();
//     kitchen.initScene(*frontLayout, g_game_stage, g_currentStage_MachineStr, g_currentStage_MaterialStr,
//                       g_currentStage_DishList);
//     kitchen.customerList = &customers;
//     kitchen.orderSatisfiedCallback = [this](const auto& customer, Sprite* picture, const std::string& item) { ... };
//     kitchen.gameStart();
//     kitchen.update(seconds);       // every frame
//     kitchen.clickScene(touches);   // while the level takes touches
//
// All of it is gone when the layout leaves the stage.
#pragma once

#include "engine/widgets/Widget.h"
#include "kitchen/CustomerClass.h"
#include "kitchen/objects/BaseMachine.h"
#include "kitchen/objects/GameMaterial.h"

class BaseFood;

// A material, machine or dish that the player has in this shop.
struct OwnedItem {
    std::string id;
    int level = 1;
    int count = 1;  // of machines
};

class GameMgr {
  public:
    static GameMgr* getInstance();

    // --- Building -------------------------------------------------------------------------------------------------
    // Machines are listed as id-count-level, materials and dishes as id-level.
    void initScene(Node& layout, int stage, const std::string& machineList, const std::string& materialList,
                   const std::string& dishList);
    void clear();  // drops every object and what the level has set here; the nodes stay on the layout

    // Set by the level after `initScene`.
    const RefList<CustomerClass>* customerList = nullptr;
    // The picture stands in the kitchen, to fly from there to the customer; null when there is none to show.
    std::function<void(const std::shared_ptr<CustomerClass>&, Sprite* picture, const std::string& product)>
        orderSatisfiedCallback;
    std::function<void()> boiledCallback;
    std::function<void()> droppedCallback;

    // Null when the player has none.
    const OwnedItem* getMaterialInfo(const std::string& id) const { return find(materialInfos, id); }
    const OwnedItem* getMachineInfo(const std::string& id) const { return find(machineInfos, id); }
    const OwnedItem* getDishInfo(const std::string& id) const { return find(dishInfos, id); }

    static float getMachineWorkingTime(const std::string& id, int level);  // seconds
    // A food that is put together from pieces, each on those before, for whoever wants to show it.
    std::shared_ptr<Layout> createFoodSpr(const std::vector<std::string>& pieces) const;
    std::string piecePicture(const std::string& id) const;

    // --- Playing --------------------------------------------------------------------------------------------------
    void gameStart();
    void update(float seconds);
    // The first object under each touch is tapped; quick taps on the same one throw away what it holds.
    void clickScene(const std::vector<Touch>& touches);
    // Counts a tap, by when the finger came down: whether something was thrown away.
    bool checkIsDrop(const std::shared_ptr<GameObject>& object, double time);

    // Props
    void setInstantComplete(bool on);
    void setUnboiled(bool on);  // machines that are told to keep what they hold go on doing so
    bool getUnboiled() const { return !started || unboiledOn; }
    bool autoSubmitOn = false;

    // --- For the objects ------------------------------------------------------------------------------------------
    void reg(const std::shared_ptr<GameObject>& object) { gameObjects.push_back(object); }
    RefList<GameObject> getAllNeedProductObject(const std::string& product) const;  // in the order of the layout
    // Who has the least patience left, or null.
    std::shared_ptr<CustomerClass> getAllNeedProductCustomer(const std::string& product) const;
    void satisfyCustomerOrder(const std::shared_ptr<CustomerClass>& customer, Sprite* picture,
                              const std::string& product) const;
    void notiBoiled() const;
    void notiDropped() const;

    // --- For lessons ----------------------------------------------------------------------------------------------
    // By the node's name: "machine5-0", "food501-1", "material3-0". Without such an object they do nothing.
    std::shared_ptr<GameObject> getGameObjectByNodeName(const std::string& name) const;
    void triggerClickEvent(const std::string& name);  // a tap, which also wakes an object that waits for the start
    void setGameObjectState(const std::string& name, const std::string& state);
    void initGameObjects(const std::string& names);            // wakes those, with "," between them
    static std::string getMachineId(const std::string& name);  // "machine5-0" is "5-0"

    // --- A clock that writes to the log while it runs, for finding faults -------------------------------------------
    void startSchdule();
    void stopSchdule();
    void gameOver() { stopSchdule(); }

  private:
    enum class Kind { Machine, Food, Dish, Material, Decoration, Attachment };
    static Kind getGameObjectType(const GameData& record);

    static const OwnedItem* find(const std::vector<OwnedItem>& items, const std::string& id);
    void build(const GameData& record);
    void addMachine(const GameData& record);
    void addFood(const GameData& record);
    void addDish(const GameData& record) const;
    void addMaterial(const GameData& record);
    void addAttachment(const GameData& record) const;
    void addMachineTimer(BaseMachine& machine, const GameData& record) const;
    void add(const std::shared_ptr<GameObject>& object, const GameData& record);
    int getViewLvl(const GameData& record) const;  // of a machine
    int getFoodLv(const GameData& record) const;
    RefList<BaseMachine> machines() const;

    Node* sceneLayout = nullptr;
    RefList<GameObject> gameObjects;  // machines and foods
    RefList<GameMaterial> materials;
    std::vector<OwnedItem> materialInfos;
    std::vector<OwnedItem> machineInfos;
    std::vector<OwnedItem> dishInfos;

    bool started = false;
    bool wasPlaying = true;  // `g_game_playing` a frame ago
    bool unboiledOn = false;

    struct {
        std::weak_ptr<GameObject> object;
        double time = 0;
        int count = 0;
    } lastTap;
};
