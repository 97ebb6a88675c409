// What a level costs: the sample world's busiest, played by the cook for as long as it is measured.
#include "SampleFolder.h"
#include "data/LanguageTexts.h"
#include "data/Table.h"
#include "data/level/LevelDefinitions.h"
#include "desktop/Cook.h"
#include "desktop/DesktopApp.h"
#include "engine/bench/Bench.h"
#include "engine/system/Files.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "hub/loading/FixedData.h"
#include "level/gameScene.h"
#include "levelselect/Upgrades.h"
#include "tests/support/RecordingRenderer.h"

namespace {

using Definition = stageLvlInfoClass;
// Pairs the names in the file with the members they fill. limitNum isn't among them, so
// openBusiestLevel() sets it itself.
const Table<Definition> readLevels{
    {"stageId", &Definition::stageId},
    {"lvlId", &Definition::lvlId},
    {"targetNum", &Definition::targetNum},
    {"customerInterval", &Definition::customerInterval},
    {"customerPatience", &Definition::customerPatience},
    {"orderList", &Definition::orderList},
    {"machineList", &Definition::machineList},
    {"materialList", &Definition::materialList},
    {"orderProb", &Definition::orderProb},
    {"gameInfo", &Definition::gameInfo},
    {"targetInfo", &Definition::targetInfo},
};

// Steps the game by its own time, 60 frames a second, however long they really take: 20 seconds
// are 1200 steps. A run that ends before the first cup throws, as an idle level would give a
// figure that means nothing.
void play(int seconds) {
    for (int frame = 0; frame < 60 * seconds; ++frame) director::step(1 / 60.f);
    if (g_finishedCups == 0) throw std::runtime_error("nothing was cooked, so nothing was measured");
}

// The order matters: the root comes before the files that are read, stage and level before the
// definition that is looked up by them, and the scene before the cook who joins it. The app is
// static, so a repeated run uses the same one.
void openBusiestLevel() {
    static DesktopApp app;
    files::setRoot(WORLD);
    app.prepare();
    reloadLanguageTables();
    loadFixedTables();
    g_game_stage = 1;
    g_game_lvl = 39;
    loadUpgradeTables(g_game_stage);
    g_allStageLvlInfos = readLevels("server/levels.json");
    currentLevelDefinition()->limitNum = 3600;
    g_currentStage_MachineStr = "12-2-3,16-2-3,18-1-3,30-1-3";
    g_currentStage_MaterialStr = "1-3,2-3,3-3,4-3,5-3,6-3,7-3,52-3";
    g_currentStage_DishList = "101-4";
    gameScene::enter();
    Cook::join(*gameScene::_instance);
}

// With all that drawing costs the game itself, but without the graphics card.
const Bench frame{"level-frame", 20,
                  [](int secondsBefore) {
                      // Done before the returned function, so that the opening and the play don't
                      // count towards the frame.
                      openBusiestLevel();
                      play(secondsBefore);
                      return [] {
                          // A new one for each frame, so that recordings don't pile up.
                          RecordingRenderer nowhere;
                          director::draw(nowhere);
                      };
                  },
                  Bench::Undrawn};

// With the opening of the level.
const Bench whole{"level-whole", 180,
                  [](int seconds) {
                      // Here everything is inside the returned function and is measured.
                      return [seconds] {
                          openBusiestLevel();
                          play(seconds);
                      };
                  },
                  Bench::Once};

}  // namespace
