// What the player's figure says in each outfit.
#pragma once

#include "data/DataMgr.h"

struct ClothVoiceData {
    std::string ID;         // the outfit
    std::string state;      // when it is said
    std::string vocalName;  // its title
    std::string word;
    float time = 0;
    std::string voice;   // the sound without ".mp3"
    std::string action;  // animations that go with it, "," between them
};

struct allSkinVoiceInfoClass {
    int ID = 0;
    std::string vocalName;
    std::string word;
    float time = 0;
    std::string voice;
    std::string action;
    std::string state;
};

struct skinVoiceInfo {
    int ID = 0;
    std::string change;
    std::string fullStar1;
    std::string fullStar2;
    std::string notFullStar;
    std::string lose;
};

extern const Table<allSkinVoiceInfoClass> readAllSkinVoiceInfoClassJson;  // allSkinVoiceInfoLan<code>.json
extern const Table<skinVoiceInfo> readSkinVoiceInfoJson;

struct ClothVoiceDataMgr : DataMgr<ClothVoiceDataMgr, ClothVoiceData> {
    void init();
    RefList<ClothVoiceData> getDataById(const std::string& outfit) const;  // all that it says
};
