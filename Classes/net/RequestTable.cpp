#include "net/RequestTable.h"

#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "net/Inbox.h"

using namespace requestTable;

namespace {

const std::vector<int> Anything{Player, Props, Stock, Looks, Pets, Customers, Themes};

std::vector<int> anythingAnd(int state) {
    std::vector<int> states = Anything;
    states.push_back(state);
    return states;
}

// A prop is a purse of its own, by its id.
enum Purse : int { Diamonds, Coins, Stamina, ShopCoins, FreeTickets, Stamps, FreeNames, PropsAskedFor };
constexpr int NameTag = 100008, ExclusiveCoin = 100009;

// What is followed: the request, the fields of its whole success (2 where that it was granted says enough), the states
// that it may have changed, and what it may cost. What is seen in the state itself, such as work in the town, has no
// price here.
struct Row {
    int request;
    size_t fields;
    std::vector<int> states;
    std::vector<int> purses = {};
};
const Row rows[] = {
    // Buying and drawing
    {980, 5, Anything, {Diamonds, Coins}},
    {964, 6, {Player}, {Diamonds}},
    {897, 5, anythingAnd(DrawsLeft), {FreeTickets, ExclusiveCoin}},
    {898, 11, {Player, Props}},
    {1026, 5, Anything, {Stamps}},
    // Levels
    {301, 5, {Player}, {Stamina}},
    {963, 5, {Player}, {Diamonds}},
    {991, 2, {Props}, {PropsAskedFor}},
    {921, 2, {Player}, {Diamonds}},
    {310, 12, {Player, Progress, Stock}},
    {930, 2, {Player, Progress}},
    // Upgrades and exchanges
    {320, 7, {Progress}, {ShopCoins}},
    {321, 7, {Progress}, {ShopCoins}},
    {322, 7, {Progress}, {ShopCoins}},
    {323, 7, {Progress}, {ShopCoins}},
    {324, 7, {Progress}, {ShopCoins}},
    {1006, 6, {Player, Progress}, {ShopCoins}},
    {1007, 6, {Player, Progress}, {Diamonds}},
    // The town
    {201, 5, {Town, Stock}},
    {910, 7, {Player, Town, Stock}},
    {605, 5, {Player, Progress, Levels}},
    // Rewards
    {924, 7, {Player, SignInDays}},
    {1008, 7, {Player}},
    {1027, 5, {Player}},
    {1001, 10, {Player, Props, Stock}},
    {1009, 7, {Player, Tasks}},
    {1003, 5, {Player, Achievements}},
    {891, 12, {Player, Props, Stock, EventSignInDays}},
    {893, 2, {StampCard}},
    {894, 5, {StampCard}},
    {895, 10, {Player, Props, StampCard}},
    {901, 10, {Player, Props, IceCreamTiers}},
    {1016, 15, anythingAnd(FestivalTiers)},
    {801, 11, anythingAnd(MeetInTown)},
    {803, 2, {MeetInTown}},
    {807, 6, anythingAnd(WeeklyShare)},
    {805, 6, Anything},
    // Looks in use, and the pets that come along
    {113, 5, {Player}},
    {114, 2, {Player}},
    {115, 2, {Player}},
    {117, 5, {Player}},
    {1022, 2, {Player}},
    // The rest
    {202, 5, {Player, Props}, {FreeNames, NameTag}},
    {1013, 5, Anything},
    {501, 9, {Player, Props, Ads}},
};

const Row* rowOf(int request) {
    const auto found = std::ranges::find(rows, request, &Row::request);
    return found == std::end(rows) ? nullptr : found;
}

}  // namespace

namespace requestTable {

bool isState(int request) {
    return std::ranges::any_of(rows, [=](const Row& row) { return std::ranges::count(row.states, request) > 0; });
}

bool isListed(int request) { return rowOf(request); }

const std::vector<int>& statesAfter(int request) {
    static const std::vector<int> none;
    const Row* const row = rowOf(request);
    return row ? row->states : none;
}

bool mayChange(int request, int state) { return std::ranges::count(statesAfter(request), state) > 0; }

bool isCutShort(const std::string& message) {
    const Reply reply(message);
    const Row* const row = rowOf(reply.id() / 10);
    return row && reply.ok() && reply.size() < row->fields;
}

std::vector<int> pursesFor(int request, const std::vector<std::string>& arguments) {
    const Row* const row = rowOf(request);
    if (!row) return {};
    if (row->purses != std::vector<int>{PropsAskedFor}) return row->purses;
    std::vector<int> props;
    for (const utils::IdNumber& prop : utils::idNumbers(arguments.empty() ? "" : arguments.front()))
        props.push_back(utils::safeStoi(prop.id, 0));
    return props;
}

int heldIn(int purse) {
    switch (purse) {
        case Diamonds:
            return g_player_diamond;
        case Coins:
            return g_player_gold;
        case Stamina:  // some may have come back by itself; then nobody is said to have paid
            return int(g_player_stamina);
        case ShopCoins:
            return addCurrency(g_game_stage, 0);
        case FreeTickets:
            return g_player_lottoTicket_free;
        case Stamps:
            return g_gacha_exchangePoint;
        case FreeNames:
            return g_player_freeChangeNameTime;
        default:
            return getItemNum(purse);
    }
}

int stateThatTells(int purse) { return purse == ShopCoins ? Progress : purse < PropsAskedFor ? Player : Props; }

}  // namespace requestTable
