/*
 * Rebuilds the wheel's shared static lists from two JSON tables, one for the places on the wheel
 * and one for the queue of big prizes.
 */
#include "desktop/SampleWheel.h"

#include "frame/globals/LiveEvents.h"
#include "gacha/wheel/LuckyWheel.h"
#include "net/models/GoodsModel.h"

namespace {

struct Prize {
    std::string kind, which, count;
    RewardItemType item() const { return GoodsModel::parseRewardItem(kind, which, count); }
};
const Table<Prize> readPrizes{{"kind", &Prize::kind}, {"which", &Prize::which}, {"count", &Prize::count}};

}  // namespace

void fillSampleWheel() {
    // Both lists are cleared first, so that a second call doesn't double them.
    LuckyWheel::_prizeData.clear();
    LuckyWheel::_srPrizeQueue.clear();
    for (const auto& prize : readPrizes("server/wheelPlaces.json")) {
        const bool big = prize->kind == "big";
        // A "big" place only announces a big prize: it gets a picture, its type and count stay at
        // their defaults, and the goods come from the queue below.
        const RewardItemType item = big ? RewardItemType{.icon = "LuckyWheel_prize_sr.png"} : prize->item();
        LuckyWheel::_prizeData.push_back({.isSR = big, .kind = int(item.type), .count = item.num, .image = item.icon});
    }
    for (const auto& prize : readPrizes("server/wheelBigPrizes.json"))
        LuckyWheel::_srPrizeQueue.push_back(prize->item());
    g_luckyWheel_restTimeGetSrPrize = 10;
}
