// The five kinds of things that a player collects for the card, and what sets them apart.
#pragma once

#include <array>

#include "net/models/PlayerModel.h"
#include "net/models/RewardItem.h"

struct LookKind {
    EGameRes kind;
    const char* title;    // a text's key
    const char* icon;     // beside the count
    const char* picture;  // before the id
    float pictureHeight;  // in the overview's strip
    std::vector<std::string> PlayerInfo::*owned;

    // Of those that are worn, which is all but pets.
    std::string* inUse = nullptr;
    std::string PlayerInfo::*worn = nullptr;
    const char* item = nullptr;  // its node in the Dress tab
    int request = 0;
    const char* event = nullptr;

    std::string pictureOf(const std::string& id) const { return picture + id + ".png"; }
};

extern const std::array<LookKind, 5> LookKinds;  // in the order of the overview
const LookKind& lookKind(EGameRes kind);

// "0" in a list of owned things is no thing; among themes it is the default theme.
PlayerInfo withoutPlaceholders(PlayerInfo info);
