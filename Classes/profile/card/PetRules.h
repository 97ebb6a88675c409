// Which pets may come along, in which order they are listed, and whose turn it is to walk over the card.
#pragma once

#include <string>
#include <vector>

std::string petKind(const std::string& pet);  // "1" or "2"; empty for one that the table doesn't know
int getMaxCarryPetNum(const std::string& kind);
int getCurCarryingPetNum(const std::string& kind);

// Those in use first, and among equals those of kind "1".
std::vector<std::string> listedPets();

// The pets in use as the server is told them, with this one or without. Nothing changes.
std::string carryPet(const std::string& pet);
std::string uncarryPet(const std::string& pet);

// Each pet once a round, by chance, and none twice in a row while there is another.
class PetBag {
  public:
    std::string next(const std::vector<std::string>& owned);  // which isn't empty

  private:
    std::vector<std::string> left;
    std::string lastShownPetId;
};
