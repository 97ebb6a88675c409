#include "kitchen/objects/StateTables.h"

#include "data/town/GameShopDataMgr.h"
#include "engine/base/Missing.h"

const Table<StateData> readStates{
    {"type", &StateData::type},
    {"state", &StateData::state},
    {"nextState", &StateData::nextState},
    {"event", &StateData::event},
};

const Table<StateDetailData> readStateDetails{
    {"id", &StateDetailData::id},           {"state", &StateDetailData::state}, {"need", &StateDetailData::need},
    {"product", &StateDetailData::product}, {"anim", &StateDetailData::anim},   {"se", &StateDetailData::se},
};

void StateDataMgr::init() { records = readStates("allGameObjectState.json"); }

std::shared_ptr<StateData> StateDataMgr::getDataByType(const std::string& type) const {
    return findBy(records, &StateData::type, type);
}

RefList<StateData> StateDataMgr::getDatasByType(const std::string& type) const {
    return findAll(records, &StateData::type, type);
}

void StateDetailDataMgr::init() {
    const std::vector<int> shops = GameShopDataMgr::getInstance()->getAllShopId();
    const missing::Probe classicShopsHaveNone;
    for (const int shop : shops) loadFromJson(shop);
}

void StateDetailDataMgr::loadFromJson(int shop) {
    const auto rows = readStateDetails("allGameObjectDetail" + std::to_string(shop) + ".json");
    records.insert(records.end(), rows.begin(), rows.end());
}

std::shared_ptr<StateDetailData> StateDetailDataMgr::getDataById(const std::string& id) const {
    return findBy(records, &StateDetailData::id, id);
}

RefList<StateDetailData> StateDetailDataMgr::getDatasById(const std::string& id) const {
    return findAll(records, &StateDetailData::id, id);
}
