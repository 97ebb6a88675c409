/*
 * Asks for the balances, or has the reward layout ask for new data, given one bare entry for each
 * listed kind.
 */
#include "gacha/Refreshes.h"

#include "frame/rewards/ActivityGetRewardLayout.h"
#include "shop/Requests.h"

void askForBalances() { request(shop::Ask::PlayerData), request(shop::Ask::Items); }

void askForAnythingWon() {
    using enum EGameRes;
    std::vector<RewardItemType> oneOfEach;
    for (const EGameRes kind : {Cloth, Pet, Item, ProfileTheme, Customer, Tile}) oneOfEach.push_back({.type = kind});
    ActivityGetRewardLayout::requestNewData(oneOfEach);
}
