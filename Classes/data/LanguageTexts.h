// The texts of the game in the player's language, by key or by number.
#pragma once

#include "data/Table.h"

struct descriptionClassWithKey {
    std::string ID;
    std::string name;  // the text
};

struct descriptionClass {
    int ID = 0;
    std::string name;  // the text
};

extern const Table<descriptionClassWithKey> readLanDesFromJsonWithKey;  // interfaceText, startupText, storyText
extern const Table<descriptionClass> readNpcNamesFromJson;              // npcName, shieldWord
extern const Table<descriptionClass>& readLanDesFromJson;
extern const Table<descriptionClass> readOutTimeDateFromJson;  // dates, from the keys "enter" and "date"

// After a change of language: reads the interface's and the start-up's texts, and every table that was needed before.
void reloadLanguageTables();
