/*
 * Turns the money a player has spent into progress along two reward ladders, and each step of them
 * into the icons and texts of a popup. A first gift takes its threshold from a price list and its
 * rewards from a compact string that is split on demand. For the track, init reads the tiers and
 * gathers their reward columns into one list each, which the getters then divide into a main
 * reward and minor ones. Both ladders end in the same TierDetails.
 */
#include "offers/recharge/RechargeRewards.h"

#include "data/goods/Products.h"
#include "data/town/tileClass.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/TownMap.h"
#include "net/models/GoodsModel.h"

namespace {

using Tier = RechargeGiftRewardData;

const Table<Tier> readTiers{
    {"ID", &Tier::ID},
    {"priceLvl", &Tier::priceLvl},
    {"type", &Tier::type},
    {"name", &Tier::name},
    {"amount", &Tier::amount},
    {"currency", &Tier::currency},
    {"diamond", &Tier::diamond},
    {"gold", &Tier::gold},
    {"stamina", &Tier::stamina},
    {"staminaLast", &Tier::staminaLast},
    {"items", &Tier::items},
    {"wood", &Tier::wood},
    {"cloth", &Tier::cloth},
    {"customer", &Tier::customer},
    {"pet", &Tier::pet},
    {"portrait", &Tier::portrait},
    {"portraitWin", &Tier::portraitWin},
    {"coloredName", &Tier::coloredName},
};

// A tier whose type is not a key here has no main reward, so its whole list counts as minor.
const std::map<std::string, EGameRes> mainKinds{
    {"customer", EGameRes::Customer},       {"cloth", EGameRes::Cloth},
    {"avatarFrame", EGameRes::PortraitWin}, {"pet", EGameRes::Pet},
    {"coloredName", EGameRes::ColoredName},
};

const std::map<std::string, std::string> countedIcons{{"b", "RechargeGiftLayout_wood.png"},
                                                      {"d", "RechargeGiftLayout_diamond.png"},
                                                      {"g", "RechargeGiftLayout_coin.png"}};

constexpr size_t MostMinorRewards = 8;

std::shared_ptr<inAppPurchaseCurrency> priceOf(const rechargeGiftInfoClass& gift) {
    return findBy(g_allCountryCurrency, &inAppPurchaseCurrency::priceLvl, gift.recharge);
}

void parseRewardItem(Tier& tier) {
    // An empty column is read as "0", so an unfilled column and one that says 0 give GoodsModel
    // the same input.
    const auto list = [](const std::string& ids) { return utils::strSplit(ids.empty() ? "0" : ids, ","); };
    tier.rewards = GoodsModel::parseRewardItem(RewardColumns{.diamond = tier.diamond,
                                                             .gold = tier.gold,
                                                             .stamina = tier.stamina,
                                                             .staminaLast = tier.staminaLast,
                                                             .customers = list(tier.customer),
                                                             .cloths = list(tier.cloth),
                                                             .avatars = list(tier.portrait),
                                                             .avatarFrames = list(tier.portraitWin),
                                                             .items = list(tier.items),
                                                             .pets = list(tier.pet)});
    // The coloured name is a flag outside the columns parsed above, so it is added last; a value
    // other than 1 adds nothing.
    if (tier.coloredName == 1)
        tier.rewards.push_back({EGameRes::ColoredName, 0, 1, "RechargeGiftLayout2_coloredName.png"});
}

}  // namespace

const Table<rechargeGiftInfoClass> readRechargeGiftInfoJsonFile{ReadLog::named,
                                                                {{"ID", &rechargeGiftInfoClass::ID},
                                                                 {"recharge", &rechargeGiftInfoClass::recharge},
                                                                 {"reward", &rechargeGiftInfoClass::reward}}};

float thresholdOf(const rechargeGiftInfoClass& gift) {
    const auto price = priceOf(gift);
    return price ? table::toFloat(price->info) : 0;
}

// Each gap between neighbouring gifts takes an equal share of the bar. With thresholds 1, 5 and 10
// and a total of 7, two gifts are reached and 2/5 of the next gap is done, so steps is 1.4 of 2
// and the result 70. The gifts must come in rising order, because the last index reached is taken
// as the current place.
float getLoadingBarPer(const RefList<rechargeGiftInfoClass>& gifts, float total) {
    int reached = 0;
    size_t last = 0;
    // A gift without a price has threshold 0, so the price is checked too; otherwise such a gift
    // would count as reached at once.
    for (size_t i = 0; i < gifts.size(); ++i)
        if (priceOf(*gifts[i]) && thresholdOf(*gifts[i]) <= total) ++reached, last = i;
    // Beyond this check there are at least two gifts, so last + 1 is a valid index and size - 1 is
    // not 0.
    if (last + 1 >= gifts.size()) return 100;
    const float from = thresholdOf(*gifts[last]), way = thresholdOf(*gifts[last + 1]) - from;
    const float steps = float(reached - 1) + (way != 0 ? (total - from) / way : 0);
    // Before the first gift is reached, steps is negative: thresholds 6 and 30 with a total of 3
    // give -1.125, which the clamp lifts to 0.
    return std::clamp(100 * steps / float(gifts.size() - 1), 0.f, 100.f);
}

TierDetails detailsOf(const rechargeGiftInfoClass& gift) {
    std::optional<int> tile;
    std::vector<TierDetails::Extra> extras;
    for (const std::string& piece : utils::strSplit(gift.reward, ",")) {
        const std::vector<std::string> parts = utils::strSplit(piece, "-");
        // A piece needs at least a kind and a value. "tile-10001" gives the main icon and name,
        // "g-500" a coin icon with the count 500, and "item-3-2" the picture item3.png with the
        // count 2.
        if (parts.size() < 2) continue;
        if (parts[0] == "tile" && !tile)
            tile = table::toInt(parts[1]);
        else if (const std::string* const icon = findIn(countedIcons, parts[0]))
            extras.push_back({*icon, parts[1]});
        else if (parts.size() > 2)
            extras.push_back({parts[0] + parts[1] + ".png", parts[2]});
    }
    const int id = tile.value_or(0);
    return {"tile" + std::to_string(id) + ".png",
            lookUp(g_tileProperties, &tileClass::ID, id, &tileClass::name, "表没读到"), thresholdOf(gift), extras};
}

std::shared_ptr<RechargeGiftRewardDataMgr> RechargeGiftRewardDataMgr::getInstance() {
    return KeyedDataMgr::getInstance(g_languageCode);
}

void RechargeGiftRewardDataMgr::init() {
    records = readTiers(languageFile("rechargeReward2"));
    // The getters read only this prepared list, so it has to be filled for each tier before one of
    // them is called.
    for (const auto& tier : records) parseRewardItem(*tier);
}

// Returns the first reward of the kind, as a pointer into the tier's own list; it holds only while
// that list stays unchanged.
const RewardItemType* RechargeGiftRewardDataMgr::getOneRewardByType(const Tier& tier, EGameRes kind) {
    const auto found = std::ranges::find(tier.rewards, kind, &RewardItemType::type);
    return found == tier.rewards.end() ? nullptr : &*found;
}

// Null when the ID is unknown, when the type has no entry in mainKinds, or when the tier holds no
// reward of that kind.
const RewardItemType* RechargeGiftRewardDataMgr::getMainRewardById(int id) const {
    const auto tier = getDataById(id);
    const EGameRes* const kind = tier ? findIn(mainKinds, tier->type) : nullptr;
    return kind ? getOneRewardByType(*tier, *kind) : nullptr;
}

std::vector<RewardItemType> RechargeGiftRewardDataMgr::getMinorRewardsById(int id) const {
    const auto tier = getDataById(id);
    // Works on a copy, so the erasing below leaves the tier's own list whole.
    std::vector<RewardItemType> rewards = tier ? tier->rewards : std::vector<RewardItemType>();
    if (const RewardItemType* const main = getMainRewardById(id))
        std::erase_if(rewards, [&](const RewardItemType& reward) { return reward.type == main->type; });
    return rewards;
}

float calcProgress(const RefList<Tier>& tiers, float total) {
    if (tiers.empty()) return 0;
    // The empty check must come first, since minmax needs an element. With amounts from 10 to 110,
    // a total of 35 gives 25. If all amounts are equal, one of the next two lines returns, so the
    // division never meets a zero range.
    const auto [lowest, highest] = std::ranges::minmax(tiers, {}, &Tier::amount);
    if (total >= float(highest->amount)) return 100;
    if (total <= float(lowest->amount)) return 0;
    return 100 * (total - float(lowest->amount)) / (float(highest->amount) - float(lowest->amount));
}

TierDetails detailsOf(const Tier& tier) {
    const auto tiers = RechargeGiftRewardDataMgr::getInstance();
    const RewardItemType* const main = tiers->getMainRewardById(tier.ID);
    TierDetails details{main ? main->icon : "", tier.name, float(tier.amount)};
    for (const RewardItemType& reward : tiers->getMinorRewardsById(tier.ID))
        if (details.extras.size() < MostMinorRewards)
            details.extras.push_back({reward.icon, std::to_string(reward.num)});
    return details;
}
