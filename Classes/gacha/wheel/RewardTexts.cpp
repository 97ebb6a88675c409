/*
 * Writes a player's gains as one comma-separated text and takes such texts apart again. A reward
 * is a type, a dash and an amount, with the id in between for a prop. The functions share no
 * state, so this layout is the contract between the one that writes and those that read. Only
 * addRes changes what the player has.
 */
#include "gacha/wheel/RewardTexts.h"

#include "data/Records.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Sums.h"
#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "frame/services/Pictures.h"

std::string getRewardString(const Gains& gains) {
    std::vector<std::string> parts;
    // Empty and "0" amounts are left out: 20 diamonds and 5 stamina alone give "D-20,stamina-5".
    const auto add = [&](const char* type, const std::string& amount) {
        if (!amount.empty() && amount != "0") parts.push_back(type + amount);
    };
    add("D-", std::to_string(gains.diamonds));
    add("G-", std::to_string(gains.coins));
    add("stamina-", std::to_string(gains.stamina));
    add("S-", std::to_string(gains.staminaMinutes));
    add("item-", gains.items);
    return utils::strVecJoin(parts, ",");
}

std::string getRewardImgPath(const std::string& reward) {
    static const std::map<std::string, std::string> icons{
        {"D", "diamond"}, {"G", "coin"}, {"R", "LuckyWheel_prize3"}, {"S", "staminaUnlimited"}};
    // Without a dash, find gives npos and the whole text is the type. A type that the map lacks
    // serves as the picture's name itself.
    const std::string type = reward.substr(0, reward.find('-'));
    return getSafeSpriteFrameName(lookUp(icons, type, type) + ".png");
}

int getRewardNum(const std::string& reward) {
    return utils::toInt(utils::safeAt(utils::strSplit(reward, "-"), 1, "")).value_or(-1);
}

int getRewardType(const std::string& type) {
    static const std::map<std::string, int> types{{"G", 1}, {"E", 2}, {"D", 3}, {"S", 4}};
    return lookUp(types, type, 5);
}

void addRes(const std::string& rewards) {
    for (const std::string& reward : utils::strSplit(rewards, ",")) {
        const std::vector<std::string> parts = utils::strSplit(reward, "-");
        // A piece without a dash has no amount; passing over it also keeps parts[1] in range
        // below.
        if (parts.size() < 2) continue;
        const std::string& type = parts[0];
        // The last piece is the count, so "D-20" gives 20 and "item-100004-1" gives 1, with the id
        // left in parts[1].
        const int count = utils::toInt(parts.back()).value_or(0);
        if (type == "D") g_player_diamond = utils::sum(g_player_diamond, count);
        if (type == "G") g_player_gold = utils::sum(g_player_gold, count);
        if (type == "S" || type == "stamina") g_player_stamina += float(count);
        const std::vector<utils::IdNumber> known = utils::idNumbers(g_totalItems);
        if (type == "item" && std::ranges::count(known, parts[1], &utils::IdNumber::id))
            addItemNum(utils::toInt(parts[1]).value_or(0), count);
    }
}
