/*
 * Reads the server's sale times and gift contents into maps by product, and tells whether
 * something is still on sale. Each reply replaces the earlier list. Times are kept in milliseconds
 * as they come and divided by 1000 when asked for, since they are compared with a clock in
 * seconds.
 */
#include "net/models/GoodsModel.h"

#include "engine/base/Log.h"
#include "frame/basics/Fields.h"
#include "frame/basics/Time.h"

namespace {

constexpr int Second = 1000;

const Fields<GoodsModel::TimeLimitGoodsType> saleTime{
    {0, &GoodsModel::TimeLimitGoodsType::goodsId},
    {1, &GoodsModel::TimeLimitGoodsType::startTime},
    {2, &GoodsModel::TimeLimitGoodsType::endTime},
};

const Fields<GoodsModel::ServerGoodsType> gift{
    {0, &GoodsModel::ServerGoodsType::customers},
    {1, &GoodsModel::ServerGoodsType::cloths},
    {2, &GoodsModel::ServerGoodsType::avatars},
    {3, &GoodsModel::ServerGoodsType::avatarFrames},
    {7, &GoodsModel::ServerGoodsType::diamond},
    {8, &GoodsModel::ServerGoodsType::gold},
    {9, &GoodsModel::ServerGoodsType::stamina},
    {10, &GoodsModel::ServerGoodsType::staminaLast},
    {11, &GoodsModel::ServerGoodsType::items},
    {13, &GoodsModel::ServerGoodsType::productId},
    {15, &GoodsModel::ServerGoodsType::extraText},
    {16, &GoodsModel::ServerGoodsType::productName},
    {17, &GoodsModel::ServerGoodsType::price},
    {20, &GoodsModel::ServerGoodsType::pricePercent},  // what is left of the price, until fullPrice
};

// Of which `price` is so many percent; a discount that makes no sense is none.
int fullPrice(int price, int percent) {
    // 30 at 60 percent gives 50; 10 at 30 percent gives 33, rounded down. The division may yield
    // infinity at 0 percent, so the conversion to int waits for both checks.
    const float full = std::floor(float(price) * 100 / float(percent));
    return percent > 0 && std::abs(full) < float(std::numeric_limits<int>::max()) ? int(full) : price;
}

}  // namespace

void GoodsModel::parseTimeLimitGoodsData(const Reply& reply) {
    // Emptied before the size is checked: after a short reply no sale times are left, and
    // `isGoodsOutOfDate` says true for everything.
    timeLimitGoods.clear();
    if (reply.size() < 6) return;
    for (TimeLimitGoodsType& goods : saleTime.list(reply.text(4) + "," + reply.text(5), ",", "-"))
        timeLimitGoods[goods.goodsId] = std::move(goods);
}

void GoodsModel::parseServerGoodsData(const Reply& reply) {
    serverGoods.clear();
    for (ServerGoodsType& goods : gift.list(reply.text(4), ".", "&")) {
        goods.pricePercent = fullPrice(goods.price, goods.pricePercent);
        // Has to precede the move below, which takes the fields out of `goods`. `goodsContents`
        // isn't emptied above, so contents from an earlier list can still be found.
        goodsContents[goods.productId] = parseRewardItem(goods);
        serverGoods[goods.productId] = std::move(goods);
    }
}

const GoodsModel::ServerGoodsType* GoodsModel::getServerGoodsInfo(const std::string& productId) const {
    return findIn(serverGoods, productId);
}

std::vector<RewardItemType> GoodsModel::getGoodsContent(const std::string& productId) const {
    return lookUp(goodsContents, productId, {});
}

bool GoodsModel::isGoodsOutOfDate(const std::string& goodsId) const {
    const TimeLimitGoodsType* sale = findIn(timeLimitGoods, goodsId);
    if (!sale) {
        engine::log::debug("没有找到商品%s 的时间数据, 默认过期", goodsId);
        return true;
    }
    const std::int64_t now = utils::getNow();
    // Both ends are outside: with a sale from 5000 to 9000 the seconds 6 to 8 are in it, 5 and 9
    // are not.
    return now <= sale->startTime / Second || now >= sale->endTime / Second;
}

// In seconds, or -1 without a sale time.
std::int64_t GoodsModel::getEndTime(const GoodsData& goods) const {
    const TimeLimitGoodsType* sale = findIn(timeLimitGoods, std::to_string(goods.ID));
    return sale ? sale->endTime / Second : -1;
}

bool GoodsModel::isShopGoodsOutOfDate(int goodsId) const {
    const Goods goods = getGoodsDataByID(goodsId);
    if (!goods) {
        engine::log::debug("没有找到店铺%d信息, 默认过期", goodsId);
        return true;
    }
    // Only goods with tag 1 are bound to a sale time; others that are known never run out.
    return goods->tag == 1 && isGoodsOutOfDate(goods->ID);
}
