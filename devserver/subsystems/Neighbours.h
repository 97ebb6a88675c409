// The other players of the town.
#pragma once

#include "devserver/Subsystem.h"

namespace devserver {

struct Neighbour {
    std::string id;
    std::string name;
    std::string skin;
    std::string pet;
    int64_t likes = 0;
    int64_t stars = 0;
    int64_t hardStars = 0;
    int64_t challenge = 0;
    int64_t mapScore = 0;
    int64_t shopScore = 0;
    int64_t appearance = 0;
    std::string frame = "1";
    std::string shops = "1";
    std::string theme = "1";
    std::string avatar = skin;
    Texts owned = {skin, avatar, frame, pet, theme};  // the lists of each kind
};

const std::vector<Neighbour>& neighbours();
// The player's own id gives the player, and one that nobody has somebody new in town.
Neighbour findNeighbour(const Player& player, const std::string& id);
size_t placeOf(const Player& player, int64_t Neighbour::*score);  // from 1

}  // namespace devserver
