// The rules of the classic kitchen: what a tap on a machine or a material does, how machines work through their
// cycle, and how an item gets onto a plate.
#pragma once

#include <functional>
#include <string>

#include "data/level/KitchenDisplay.h"
#include "data/level/LevelLayout.h"
#include "kitchen/classic/DishClass.h"
#include "kitchen/classic/MachineClass.h"

class machineUtils {
  public:
    static machineUtils* getInstance();

    // The level owns the records: when it goes, its kitchen is gone from here too.
    void init(bool instantComplete, bool autoSubmit, const RefList<MachineClass>& machines,
              const RefList<DishClass>& dishes, const RefList<RecipeClass>& recipes);

    // True while the cooking lesson runs; the level keeps it up to date. `init` with another level's machines ends it.
    bool cookTutorialActive = false;

    // --- Taps -----------------------------------------------------------------------------------------------------
    // Does what a tap on a machine of its type does. False when it holds an item that no plate takes: a customer may.
    bool tapMachine(MachineClass& machine);

    // A material or an opener was tapped, or a machine that opens others.
    void openMachine(const gameData& opener, MachineClass* tapped = nullptr);
    void openMixMachine(const gameData& opener);

    // These take the item out of a machine; `record` is its place. `automatic`: nobody tapped, so it is silent.
    bool touchMachine(MachineClass& machine, bool automatic);                   // false as for `tapMachine`
    void touchMachineFoundCustomerNeed(MachineClass& machine, bool automatic);  // a customer took it
    void limitMachine(const gameData& record, MachineClass& machine, bool automatic);
    void limitMachine1(const gameData& record, MachineClass& machine);
    bool touchStackMachine(const gameData& record, MachineClass& machine);  // whether a plate took a portion
    void touchMultipleMachine(const gameData& record, MachineClass& machine);
    void mixMachine(const gameData& record, MachineClass& machine);

    // --- Time: ticks of 0.1 s -------------------------------------------------------------------------------------
    void oneMachineWorking(int index);
    // A finished item waits. True when it has just spoiled.
    bool oneMachineSpoiling(int index, bool neverSpoils);
    void detectCookTUtorialMachine(const MachineClass& machine);

    // --- What a machine shows -------------------------------------------------------------------------------------
    enum Code { Working = 0, Spoiled = 1, Finished = 2, Starting = 3, Ending = 4, Idle = 5 };
    // With the work ring and the start sound that belong to it.
    void showMachineStartAnimation(MachineClass& machine, int code, bool loop = true);
    // Whatever was in it is gone: taken, or thrown away.
    void emptyMachine(MachineClass& machine);

    // --- Plates ---------------------------------------------------------------------------------------------------
    // Puts an item, or several with "," between them, onto the first plate of that kind where it makes a recipe.
    bool addMaterial(const std::string& material, int dishID, bool onlyEmpty);

  private:
    std::shared_ptr<MachineClass> machineAt(int index) const;  // null when there is none
    RefList<MachineClass> machinesOfKind(const std::string& machineID) const;
    void offerToEachPlate(std::string item, int dishID, const std::function<void(bool taken)>& offered);

    bool openTarget(const gameData& opener, MachineClass& target, MachineClass* tapped);
    bool fillLimitMachine(const gameData& opener, MachineClass& target, MachineClass* tapped);
    bool beginStage(const gameData& opener, MachineClass& target);

    void takeFromFeeder(MachineClass& feeder);
    void takePortion(MachineClass& stack);

    struct HandOver {
        bool automatic = false;
        bool ready = false;  // the next machine holds it as finished
        bool onlyOne = false;
    };
    void handOver(MachineClass& source, std::string item, const std::string& kind, HandOver how);
    void feedOthers(MachineClass& machine, bool automatic);
    void giveContents(MachineClass& machine, bool automatic);

    void finishWork(MachineClass& machine);
    void openAll(MachineClass& machine);

    bool _instantComplete = false;
    bool _autoSubmit = false;
    std::vector<std::weak_ptr<MachineClass>> _machines;
    std::vector<std::weak_ptr<DishClass>> _dishes;
    std::vector<std::weak_ptr<RecipeClass>> _recipes;
};
