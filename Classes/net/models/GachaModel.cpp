/*
 * Turns the JSON of three replies into pools, remaining draws and shop goods, and answers the
 * windows' questions from them. Each parser marks its data as ready in its last step, so a reply
 * that it gives up on sets no mark. The questions about prizes build on each other: the pool is
 * looked up, its prizes are grouped by rarity, the first group gives the SSR items, and among
 * these the outfit is sought. For an unknown pool they yield null, an empty list, 0 or -1.
 */
#include "net/models/GachaModel.h"

#include "engine/base/Log.h"
#include "frame/basics/Fields.h"
#include "frame/globals/LiveEvents.h"
#include "net/Message.h"
#include "net/models/GoodsModel.h"

namespace {

const Members<GachaPoolInfo> poolMembers{
    {"type", &GachaPoolInfo::type},
    {"maxTimes", &GachaPoolInfo::maxTimes},
    {"diamond", &GachaPoolInfo::diamond},
};

const Members<GachaPrizeInfo> prizeMembers{
    {"rewardID", &GachaPrizeInfo::rewardID},
    {"type", &GachaPrizeInfo::type},
    {"prop", &GachaPrizeInfo::prop},
};

const Members<GachaGoodsInfo> goodsMembers{
    {"ID", &GachaGoodsInfo::ID},
    {"cate", &GachaGoodsInfo::cate},
    {"exchangeCount", &GachaGoodsInfo::exchangeCount},
    {"startTime", &GachaGoodsInfo::startTime},
    {"endTime", &GachaGoodsInfo::endTime},
};

// A member that is a list; an empty one when there is none.
const rapidjson::Value& listIn(const rapidjson::Value& object, const char* name) {
    // Static because a reference to it is returned; a local one would be gone by then.
    static const rapidjson::Value none(rapidjson::kArrayType);
    const auto member = object.FindMember(name);
    return member != object.MemberEnd() && member->value.IsArray() ? member->value : none;
}

// Nothing when anything in it can't be read.
std::optional<GachaPoolInfo> parsePool(const char* id, const rapidjson::Value& value) {
    // The test for an object comes first, as rapidjson's member lookups demand one. The pool's
    // number is no member: it is the key under which the pool stands.
    std::optional<GachaPoolInfo> pool = value.IsObject() ? poolMembers(value) : std::nullopt;
    const std::optional<int> poolId = utils::toInt(id);
    if (!pool || !poolId) return {};
    pool->poolId = *poolId;
    pool->startDateTime = utils::getLong(value, "startDateTime", -1);
    pool->finishDateTime = utils::getLong(value, "finishDateTime", -1);

    // Weights come as pairs: "SSR-5,SR-20" gives SSR 5 and SR 20. A pair without a readable number
    // spoils the whole pool; of two pairs with the same rarity the first counts.
    for (const std::string& entry : utils::strSplit(utils::getStringMember(value, "prob"), ",")) {
        const std::vector<std::string> parts = utils::strSplit(entry, "-");
        const std::optional<int> weight = parts.size() < 2 ? std::nullopt : utils::toInt(parts[1]);
        if (!weight) return {};
        pool->prob.emplace(parts[0], *weight);
    }
    for (const rapidjson::Value& entry : listIn(value, "prize").GetArray()) {
        std::optional<GachaPrizeInfo> prize = entry.IsObject() ? prizeMembers(entry) : std::nullopt;
        if (!prize) return {};
        prize->items = GoodsModel::parseRewardItem(listIn(entry, "items"));
        pool->prize.push_back(std::move(*prize));
    }
    return pool;
}

}  // namespace

// Stops at the first pool that can't be read. Those before it stay in `pools`, but `poolDataReady`
// isn't set.
void GachaModel::parsePoolData(const Reply& reply) {
    const rapidjson::Document body = reply.json();
    if (!body.IsObject()) return;
    for (const auto& [id, value] : body.GetObject()) {
        std::optional<GachaPoolInfo> pool = parsePool(id.GetString(), value);
        if (!pool) {
            engine::log::debug("[扭蛋机数据] 解析错误");
            return;
        }
        const auto type = GachaPoolType(pool->poolId);
        // The key "2" becomes `Exclusive`. `emplace` leaves a pool that is already there
        // untouched, so a further reply can add pools but not change them.
        pools.emplace(type, std::move(*pool));
    }
    poolDataReady = true;
}

void GachaModel::parsePlayerData(const Reply& reply) {
    const rapidjson::Document body = reply.json();
    if (!body.IsObject()) return;
    // A number that is missing becomes -1, which keeps it apart from 0, nothing left.
    watchAdsRemainCount = utils::getInt(body, "WatchAdsRemainCount", -1);
    remainTimes = utils::getInt(body, "remainTimes", -1);
    remainTimes2 = utils::getInt(body, "remainTimes2", -1);
    g_luckyWheel_adTimes = watchAdsRemainCount;
    _drawsOwner = g_userID;
}

// Compares accounts instead of keeping a flag: after a change of `g_userID` the old draws no
// longer count as ready. Before the first reply there is no owner, which equals no id.
bool GachaModel::playerDataReady() const { return _drawsOwner == g_userID; }

void GachaModel::parseShopInfo(const Reply& reply) {
    const rapidjson::Document body = reply.json();
    // Without "info" the old goods stay. An "info" that is no list empties the shop and still
    // counts as read.
    if (!body.IsObject() || !body.HasMember("info")) return;
    shopGoods.clear();
    for (const rapidjson::Value& entry : listIn(body, "info").GetArray()) {
        std::optional<GachaGoodsInfo> goods = entry.IsObject() ? goodsMembers(entry) : std::nullopt;
        // Unlike a bad pool, a bad entry costs only itself.
        if (!goods) continue;
        // The member that is named like the category says which one it is.
        goods->reward = GoodsModel::parseRewardItem(goods->cate, utils::getStringMember(entry, goods->cate));
        shopGoods.push_back(std::move(*goods));
    }
    shopInfoReady = true;
}

const GachaPoolInfo* GachaModel::getPoolData(GachaPoolType pool) const { return findIn(pools, pool); }

std::vector<GachaPrizeInfo> GachaModel::getPrizeDataClassifiedWithType(GachaPoolType pool) const {
    const GachaPoolInfo* info = getPoolData(pool);
    if (!info) return {};
    std::vector<GachaPrizeInfo> groups;
    // `getSSRByPoolID` relies on SSR being first. The groups exist even when empty, and prizes of
    // another type are left out.
    for (const char* rarity : {"SSR", "SR", "R"}) {
        GachaPrizeInfo& group = groups.emplace_back(GachaPrizeInfo{"0", rarity, 0, {}});
        for (const GachaPrizeInfo& prize : info->prize) {
            if (prize.type == rarity) group.items.insert(group.items.end(), prize.items.begin(), prize.items.end());
        }
    }
    return groups;
}

std::vector<RewardItemType> GachaModel::getSSRByPoolID(GachaPoolType pool) const {
    const std::vector<GachaPrizeInfo> groups = getPrizeDataClassifiedWithType(pool);
    // No groups at all means that the pool isn't known.
    return groups.empty() ? std::vector<RewardItemType>() : groups.front().items;
}

// The first outfit among the exclusive pool's SSR items, in the order of the server's list.
int GachaModel::getClothPrize() const {
    for (const RewardItemType& item : getSSRByPoolID(GachaPoolType::Exclusive)) {
        if (item.type == EGameRes::Cloth) return item.id;
    }
    return -1;
}

// 0 stands for an unknown pool as well as for a rarity without a weight.
int GachaModel::getProbByIDAndType(GachaPoolType pool, const std::string& rarity) const {
    const GachaPoolInfo* info = getPoolData(pool);
    return info ? lookUp(info->prob, rarity, 0) : 0;
}

std::vector<GachaGoodsInfo> GachaModel::getGoodsByType(EGameRes kind) const {
    std::vector<GachaGoodsInfo> goods;
    std::copy_if(shopGoods.begin(), shopGoods.end(), std::back_inserter(goods),
                 [kind](const GachaGoodsInfo& entry) { return entry.reward.type == kind; });
    return goods;
}

// Sets the count, it doesn't subtract. Whatever isn't `Permanent` goes to the exclusive pool's
// count.
void GachaModel::updateRemains(GachaPoolType pool, int times) {
    (pool == GachaPoolType::Permanent ? remainTimes : remainTimes2) = times;
}
