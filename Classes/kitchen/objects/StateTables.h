// What kitchen objects do: the ways between their states, one table for each kind of object, and what each placed
// object takes, offers, shows and sounds like in each of its states.
#pragma once

#include "data/DataMgr.h"

struct StateData {
    std::string type;  // the kind of object, such as "SimpleMachine"
    std::string state;
    std::string nextState;
    std::string event;
};

struct StateDetailData {
    std::string id;  // of the object, as the shop's layout has it
    std::string state;
    std::vector<std::string> need;  // products and materials that it takes
    std::string product;            // "0" or "": nothing to serve; only "" can be thrown away
    std::string anim;               // of a machine: "0" for the state's own name, "" to go on with what plays
    std::string se;                 // a sound without its ending, "0" or "" for none

    bool offersProduct() const { return !product.empty() && product != "0"; }
};

// allGameObjectState.json
struct StateDataMgr : DataMgr<StateDataMgr, StateData> {
    void init();
    std::shared_ptr<StateData> getDataByType(const std::string& type) const;
    RefList<StateData> getDatasByType(const std::string& type) const;
};

// allGameObjectDetail<shop>.json of every shop, in the order of the shops.
struct StateDetailDataMgr : DataMgr<StateDetailDataMgr, StateDetailData> {
    void init();
    void loadFromJson(int shop);  // adds to what is there
    std::shared_ptr<StateDetailData> getDataById(const std::string& id) const;
    RefList<StateDetailData> getDatasById(const std::string& id) const;
};
