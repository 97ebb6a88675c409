/*
 * Ties JSON keys to the fields of the classic kitchen's lessons: one table for the levels that
 * teach, one for the steps.
 */
#include "data/level/CookTutorial.h"

// recipeID is kept as raw text: "12,15" gives one record, and its user must split it.
const Table<cookTutoriaLvlInfo> readCookTutoriaLvlInfoJson{
    {"stage", &cookTutoriaLvlInfo::stage},
    {"lvl", &cookTutoriaLvlInfo::lvl},
    {"recipeID", &cookTutoriaLvlInfo::recipeID},
};

const Table<CookTutorialClass> readCookTutorialFromJsonToMemo{
    ReadLog::terse,
    {
        {"ID", &CookTutorialClass::ID},
        {"sceneID", &CookTutorialClass::sceneID},
        {"node", &CookTutorialClass::node},
        {"parentNode", &CookTutorialClass::parentNode},
        {"person", &CookTutorialClass::person},
        {"dialog", &CookTutorialClass::dialog},
        {"pos", &CookTutorialClass::pos},
    },
};
