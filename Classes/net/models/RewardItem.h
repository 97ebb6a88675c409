// Something that the player is given: a kind, which one of it, how many, and its picture.
#pragma once

#include <string>
#include <vector>

enum class EGameRes {
    None = 0,
    Gold = 1,
    Diamond = 2,
    Stamina = 3,
    StaminaLast = 4,  // for a time, levels cost no stamina
    MaxStamina = 5,
    Tile = 6,  // a building or decoration of the town
    Item = 7,
    Customer = 8,
    Cloth = 9,
    Portrait = 10,
    PortraitWin = 11,  // the frame around a portrait
    Pet = 12,
    ColoredName = 13,
    ProfileTheme = 14,
};

struct RewardItemType {
    EGameRes type = EGameRes::None;
    int id = 0;  // 0 for what has no kinds of its own, such as coins
    int num = 0;
    std::string icon;  // a sprite frame

    bool operator==(const RewardItemType&) const = default;
};

// What a gift holds, by kind. A list that begins with "0" is empty.
struct RewardColumns {
    int diamond = 0;
    int gold = 0;
    int stamina = 0;
    int staminaLast = 0;
    std::vector<std::string> customers;
    std::vector<std::string> cloths;
    std::vector<std::string> avatars;
    std::vector<std::string> avatarFrames;
    std::vector<std::string> items;  // id-count
    std::vector<std::string> pets;
};
