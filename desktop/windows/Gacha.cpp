// The capsule machine and its stamp shop.
#include "desktop/Gallery.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"

namespace {

// Must stay above the table, which copies it while the globals are being constructed; below it,
// the copies would be empty.
const gallery::Opener machine = gallery::byHub(OpenLayout::Gacha);

gallery::Opener withCoins(int common, int exclusive, int diamonds = 500) {
    return [=] {
        // Only the game's own counts are overwritten, and no request goes out. It has to happen
        // before machine runs, so that the window opens with these numbers.
        g_player_lottoTicket_free = common, g_player_lottoTicket_paid = exclusive, g_player_diamond = diamonds;
        machine();
    };
}

// The waits pick the moment to look at: "falling" and "ten" tap the same button but look 2.2 and 7
// seconds later, plus the 0.7 that the visit adds at the end. withCoins(0, 4) leaves four
// exclusive coins for a draw of ten and the usual 500 diamonds, while "lackDiamonds" takes those
// away too.
const gallery::Lines lines{
    {"GachaLayout", machine},
    {"GachaLayout/permanent", machine, "tap nextPoolBtn; wait 1"},
    {"GachaLayout/once", machine, "tap onceBtn; wait 5"},
    {"GachaLayout/falling", machine, "tap tenceBtn; wait 2.2"},
    {"GachaLayout/ten", machine, "tap tenceBtn; wait 7"},
    {"GachaLayout/prizes", machine, "tap nextPoolBtn; tap prizeBtn"},
    {"GachaLayout/records", machine, "tap tenceBtn; wait 6; tap 20,20; wait 3; tap recordBtn"},
    {"GachaLayout/rules", machine, "tap descBtn"},
    {"GachaLayout/outfit", machine, "tap clothDetailBtn"},
    {"GachaLayout/buy", machine, "tap buyCoin2Btn"},
    {"GachaLayout/lackCommon", withCoins(0, 0), "tap nextPoolBtn; tap onceBtn"},
    {"GachaLayout/lackExclusive", withCoins(0, 4), "tap tenceBtn"},
    {"GachaLayout/covered", withCoins(3, 10), "tap nextPoolBtn; tap tenceBtn"},
    {"GachaLayout/lackDiamonds", withCoins(0, 0, 0), "tap onceBtn; tap yesBtn"},
    {"GachaShopLayout", machine, "tap exchangeBtn"},
    {"GachaShopLayout/outfits", machine, "tap exchangeBtn; wait 0.5; tap tabbar2"},
    {"GachaShopLayout/pets", machine, "tap exchangeBtn; wait 0.5; tap tabbar3"},
    {"GachaShopLayout/guests", machine, "tap exchangeBtn; wait 0.5; tap tabbar4"},
    {"GachaShopLayout/frames", machine, "tap exchangeBtn; wait 0.5; tap tabbar6"},
    {"GachaShopLayout/confirm", machine, "tap exchangeBtn; wait 0.5; tap goodsItem0"},
};

}  // namespace
