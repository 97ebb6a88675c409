// The rules of the classic kitchen: what a tap on a machine or a material does, how machines work through their
// cycle, and how an item gets onto a plate.
#pragma once

#include <string>

#include "data/KitchenDisplay.h"
#include "data/LevelLayout.h"
#include "level/DishClass.h"
#include "level/MachineClass.h"

class machineUtils {
  public:
    static machineUtils* getInstance();

    // The level owns the records: when it goes, its kitchen is gone from here too.
    void init(bool instantComplete, bool autoSubmit, const RefList<MachineClass>& machines,
              const RefList<DishClass>& dishes, const RefList<RecipeClass>& recipes);

    // True while the cooking lesson runs; the level keeps it up to date.
    bool cookTutorialActive = false;

    // --- Taps -----------------------------------------------------------------------------------------------------
    // Does what a tap on a machine of its type does. False when it holds an item that no plate takes: a customer may.
    bool tapMachine(MachineClass& machine);

    // A material or an opener was tapped, or a machine that opens others.
    void openMachine(const gameData& opener, MachineClass* tapped = nullptr);
    void openMixMachine(const gameData& opener);

    // These take the item out of a machine. `automatic`: nobody tapped, so it happens without the sounds of a tap.
    bool touchMachine(MachineClass& machine, bool automatic);                   // false as for `tapMachine`
    void touchMachineFoundCustomerNeed(MachineClass& machine, bool automatic);  // a customer took it
    void limitMachine(const gameData& record, MachineClass& machine, bool automatic);
    void limitMachine1(const gameData& record, MachineClass& machine);
    void touchStackMachine(const gameData& record, MachineClass& machine);
    void touchMultipleMachine(const gameData& record, MachineClass& machine);
    void mixMachine(const gameData& record, MachineClass& machine);

    // --- Work -----------------------------------------------------------------------------------------------------
    void oneMachineWorking(int index);  // a tick of 0.1 s
    void openAll(MachineClass& machine);
    void detectCookTUtorialMachine(const MachineClass& machine);

    // Shows a state of the machine, with the work ring and the start sound that belong to it.
    enum Code { Working = 0, Spoiled = 1, Finished = 2, Starting = 3, Ending = 4, Idle = 5 };
    void showMachineStartAnimation(MachineClass& machine, int code, bool loop = true);

    // --- Plates ---------------------------------------------------------------------------------------------------
    // Puts an item, or several with "," between them, onto the first plate of that kind where it makes a recipe.
    bool addMaterial(const std::string& material, int dishID, bool onlyEmpty);

  private:
    bool _instantComplete = false;
    bool _autoSubmit = false;
    std::vector<std::weak_ptr<MachineClass>> _machines;
    std::vector<std::weak_ptr<DishClass>> _dishes;
    std::vector<std::weak_ptr<RecipeClass>> _recipes;
};
