// The town's characters, who come to its shops as customers.
#pragma once

#include "data/DataMgr.h"

struct NpcData {
    int ID = 0;
    std::string name;
    std::string spineID;  // the name of the skeleton, such as "customer_7"
    int shopID = 0;       // where they belong
};

struct NpcDataMgr : DataMgr<NpcDataMgr, NpcData> {
    void init();
    std::shared_ptr<NpcData> getDataByShopId(int shop) const;
    std::string getSpineNameById(int id) const;  // "" for nobody
    int getIDBySpineId(int customer) const;      // whose skeleton is "customer_" and this number, or -1
};
