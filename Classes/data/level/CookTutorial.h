// The lessons of the classic kitchen: which recipes a level teaches, and the steps of each lesson.
#pragma once

#include "data/Table.h"

struct CookTutorialClass {
    int ID = 0;        // the step, from 1
    int sceneID = 0;   // 1 waits until the machine has finished, 2 points at the object, 3 works the object by itself
    std::string node;  // "machine16-0", or "0" for none
    std::string parentNode;
    std::string person;  // whose portrait speaks
    std::string dialog;
    int pos = 0;  // of the dialogue box: one of four places
};

struct cookTutoriaLvlInfo {
    int stage = 0;
    int lvl = 0;
    std::string recipeID;  // several with "," between them
};

extern const Table<cookTutoriaLvlInfo> readCookTutoriaLvlInfoJson;     // cookTutorialLvl<shop>.json
extern const Table<CookTutorialClass> readCookTutorialFromJsonToMemo;  // cookTutorialDataItem<recipe>Lan<code>.json
