// Offers a pet that would help, to a player who keeps falling short on one level.
#pragma once

#include <map>

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"

struct ClothesPetData;

class QuickBuyPetLayout : public BaseLayout {
  public:
    static std::shared_ptr<QuickBuyPetLayout> create(const ClothesPetData& pet) { return make<QuickBuyPetLayout>(pet); }
    static void checkAndPopup(int stage, int level, int limitType);  // counts one more such play
    static bool canPopupToday();
    static void setCanPopUpToday(bool can);
    bool init(const ClothesPetData& pet);

  private:
    void createPet(const Canvas& c, const std::string& id);

    static inline std::map<int, int> _playRecord;
    int _petSound = 0;
};
