/*
 * Works out pet lists from the player's comma-separated globals, where "0" stands for no pet, and
 * hands back new lists or strings without changing those globals; only PetBag keeps a state,
 * namely whose turn is still to come.
 */
#include "profile/card/PetRules.h"

#include <algorithm>

#include "data/goods/ClothesPetDataMgr.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Player.h"
#include "frame/player/Ownership.h"

namespace {

// Drops the "0" entries, so "0,3,5" gives 3 and 5, and a plain "0" gives an empty list.
std::vector<std::string> petsIn(const std::string& list) {
    std::vector<std::string> pets = utils::strSplit(list, ",");
    std::erase(pets, "0");
    return pets;
}

// Takes out one occurrence at most; a pet that isn't there leaves the list as it was.
void dropFirst(std::vector<std::string>& pets, const std::string& pet) {
    if (const auto found = std::ranges::find(pets, pet); found != pets.end()) pets.erase(found);
}

}  // namespace

std::string petKind(const std::string& pet) {
    const auto record = ClothesPetDataMgr::getPetInstance()->getDataById(table::toInt(pet));
    return record ? record->type : "";
}

int getMaxCarryPetNum(const std::string& kind) { return kind == "1" ? 3 : kind == "2" ? 99 : 0; }

int getCurCarryingPetNum(const std::string& kind) {
    return int(std::ranges::count(petsIn(g_player_usingPet), kind, petKind));
}

std::vector<std::string> listedPets() {
    std::vector<std::string> pets = petsIn(g_player_ownedPets);
    std::erase_if(pets,
                  [](const auto& pet) { return !ClothesPetDataMgr::getPetInstance()->getDataById(table::toInt(pet)); });
    // False sorts before true, so a pet in use has (false, ...) and comes first, and kind "1" has
    // (..., false). The stable sort keeps the player's own order among equals.
    std::ranges::stable_sort(pets, {},
                             [](const auto& pet) { return std::pair(!isPetUsing(pet), petKind(pet) != "1"); });
    return pets;
}

std::string carryPet(const std::string& pet) {
    std::vector<std::string> pets = petsIn(g_player_usingPet);
    pets.push_back(pet);
    return utils::strVecJoin(pets, ",");
}

std::string uncarryPet(const std::string& pet) {
    std::vector<std::string> pets = petsIn(g_player_usingPet);
    dropFirst(pets, pet);
    // An empty list goes out as "0", the same sign that petsIn drops when reading.
    return pets.empty() ? "0" : utils::strVecJoin(pets, ",");
}

std::string PetBag::next(const std::vector<std::string>& owned) {
    if (left.empty()) {
        left = owned;
        // The pet shown last sits out the refilled round: with A, B and C owned and C shown last,
        // the next round has A and B. A single pet stays in, or there would be nothing to pick.
        // Changes in what is owned count from the next refill.
        if (left.size() > 1) dropFirst(left, lastShownPetId);
    }
    lastShownPetId = randomPick(left);
    dropFirst(left, lastShownPetId);
    return lastShownPetId;
}
