// A cooking lesson in a kitchen of states: it lies over the level and plays the steps that the shop's table gives it.
// When they are done it goes, and the level begins.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "kitchen/KitchenTables.h"

class gameScene;

class CookTutorialLayoutNew : public BaseLayout {
  public:
    static void startGuide(gameScene& level, int tutorialID);
    bool init(gameScene& level, int tutorialID);

  private:
    void runSteps();  // up to one that waits
    void runOneStep(const CookTutorialData& step);
    bool mustWait(const CookTutorialData& step) const;
    void onEvent(const std::string& event, const std::string& argument = {});
    void cleanAfterOneStep();
    void createCircle(const std::string& target);
    bool isAllMachineWorkingFinished(const CookTutorialData& step) const;

    gameScene* _level = nullptr;
    RefList<CookTutorialData> _steps;
    size_t _index = 0;
    bool _running = false;  // a step's command: what it causes is no answer to it
    bool _collecting = false;
    std::vector<std::string> _collected;  // machines that have finished meanwhile
};
