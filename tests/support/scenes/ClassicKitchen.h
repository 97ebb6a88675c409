// A kitchen of machines with fixed rules. The player has all that stands in its tables.
#pragma once

#include "data/LevelPrices.h"
#include "kitchen/machineUtils.h"
#include "support/scenes/BareKitchen.h"

// Keeps every list of kitchen objects and table records as a member. Material and plate records
// are only read by reference, while a machine's record comes as a shared pointer that can be held
// beyond the call.
class ClassicKitchen : public BareKitchen {
  public:
    bool init(int shop);

  private:
    void placeMaterial(const gameData& record);
    void placeMachine(const std::shared_ptr<gameData>& record);
    void placePlate(const gameData& record);
    void drawPlates();
    void tick();
    bool tap(Vec2 place);
    void tapPlate(DishClass& plate);
    void tapMachine(MachineClass& machine);

    RefList<MachineClass> _machines;
    RefList<DishClass> _plates;
    RefList<RecipeClass> _recipes;
    RefList<gameMachineVolumeName> _sounds;
    RefList<machineAnimationTimeClass> _times;
    RefList<MachineDishUpgradeInfo> _upgrades;
    RefList<GameItemInfo> _items;
    // Owns nothing: it is null at first and must not outlive the plate it points to.
    const DishClass* _lastPlate = nullptr;
    double _lastTap = 0;
};
