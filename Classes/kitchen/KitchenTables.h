// The kitchens of shops 14, 15, 20, 21, 26 and 34 as their files describe them: what stands where, how items are
// anchored, and the lessons that teach them.
#pragma once

#include "data/DataMgr.h"
#include "engine/base/Geometry.h"

// One placed object. Places and sizes are parts of the screen's height.
struct GameData {
    int stage = 0;
    std::string name;
    int index = 0;  // among the places of the same ID, from 0: the player's count or level says how many are in use
    float x = 0;
    float y = 0;
    float scale = 0;  // the height at which it is drawn
    int zorder = 0;
    std::string type;           // "Decoration", "Attachment", "Material", "dish", or the class of a food or machine
    std::string ID;             // of a decoration: its picture without ".png"
    int productNum = 0;         // how many waiting objects one hand-over serves at most
    std::string lvBindMachine;  // whose level its look follows; "0" for none
    std::string lvBindMaterial;
    int lvlUp = 0;   // of a food: its pictures follow its level
    int boiled = 0;  // of a machine: what it made can spoil
    bool isFlipX = false;

    bool followsMachine() const { return !lvBindMachine.empty() && lvBindMachine != "0"; }
    bool followsMaterial() const { return !lvBindMaterial.empty() && lvBindMaterial != "0"; }
};

struct GameItemData {
    int shopID = 0;
    std::string ID;
    float apx = 0;  // the picture's anchor
    float apy = 0;
    int lookLvlUp = 0;
    std::string material;
};

// A step of a cooking lesson.
struct CookTutorialData {
    int ID = 0;     // the lesson
    int index = 0;  // the step's place in it
    std::string cmd;
    std::string dialog;  // for "ForceSetState" the state
    std::string face;    // whose portrait speaks
    std::string pos;
    std::string target;  // a node's name; for "InitGameObjects" several, with "," between them
    std::string waitEvent;
    std::string eventArg;
};

// gameData<shop>.json, by shop
struct GameDataMgr : KeyedDataMgr<GameDataMgr, int, GameData> {
    void init();
};

// gameItemInfo<shop>.json of every shop
struct GameItemDataMgr : DataMgr<GameItemDataMgr, GameItemData> {
    void init();
    void loadFromJson(int shop);  // adds to what is there
    Vec2 getAPById(const std::string& id) const;
    bool isLookLvlUp(const std::string& id) const;
};

// cookTutorial<shop>Lan<code>.json of the current shop and language
struct CookTutorialDataMgr : KeyedDataMgr<CookTutorialDataMgr, std::string, CookTutorialData> {
    static std::shared_ptr<CookTutorialDataMgr> getInstance();
    void init();
    RefList<CookTutorialData> getDataSetByID(int id) const;  // the steps of a lesson in their order
};
