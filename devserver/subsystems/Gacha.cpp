// The capsule machine's pools, its draws, and the counter for the stamps that they bring.
#include "devserver/LinkCipher.h"
#include "devserver/subsystems/Wheel.h"

namespace devserver {
namespace {

// Runs the capsule machine: a turn is paid for as a whole, then drawn prize by prize, and each
// draw grants its prize, moves the pool's counter and leaves a record and a stamp point. The
// points buy goods through exchange. Most answers are JSON put together by member and object and
// sent as Base64. Request 897 and the records are shared with the wheel, so lastDraw must tell
// which of the two was used last.
constexpr const char* ExclusiveCoin = "100009";

// The type chooses the form: a text is quoted, a number stands bare, and Texts become an array of
// finished objects, even when there is just one. Nothing is escaped, so texts must be free of
// quotes and backslashes.
std::string member(const std::string& name, const std::string& text) { return '"' + name + "\":\"" + text + '"'; }
std::string member(const std::string& name, int64_t number) { return '"' + name + "\":" + std::to_string(number); }
std::string member(const std::string& name, const Texts& objects) {
    return '"' + name + "\":[" + (objects.empty() ? "" : list(',', objects)) + "]";
}
template <class... Members>
std::string object(const Members&... members) {
    return "{" + joined(',', members...) + "}";
}

std::vector<Row> prizesOf(const Row& pool) {
    // A copy of the table, so that callers may strike out prizes without changing it.
    std::vector<Row> prizes = rows("gachaPrizes");
    std::erase_if(prizes, [&](const Row& prize) { return prize.text("pool") != pool.text("ID"); });
    return prizes;
}

std::string asItem(const Row& row, int64_t count) {
    return object(member("type", row.text("kind")), member("id", row.text("which")), member("num", count));
}

bool isOwned(const Player& player, const Row& row) {
    // Kinds that can be owned once, with the player's list for each. Any other kind, such as
    // stamina, never counts as owned and can be won again and again.
    static const std::map<std::string, std::string> lists = {
        {"cloth", "skins"}, {"pet", "pets"}, {"customer", "customers"}, {"portraitWin", "avatarFrames"}};
    const auto kept = lists.find(row.text("kind"));
    return kept != lists.end() && player.has(kept->second, row.text("which"));
}

// The counter holds the draws since the last top prize. With a promise of 50 and a counter of 49
// one turn is left, and that draw has to keep the promise.
int64_t turnsLeft(const Player& player, const Row& pool) {
    return pool.number("promise") - player.number(pool.text("counter"));
}

Answer pools(Player&, const Request&) {
    Texts described;
    for (const Row& pool : rows("gachaPools")) {
        Texts prizes;
        Record chances;
        for (const Row& prize : prizesOf(pool)) {
            chances.add("all", prize.text("rarity"), prize.number("weight"));
            prizes.push_back(object(member("rewardID", prize.text("ID")), member("type", prize.text("rarity")),
                                    member("prop", prize.text("weight")),
                                    member("items", Texts{asItem(prize, prize.number("count"))})));
        }
        described.push_back('"' + pool.text("ID") + "\":" +
                            object(member("type", pool.text("ID")), member("startDateTime", toNumber(inDays(-1))),
                                   member("finishDateTime", toNumber(inDays(7))),
                                   member("maxTimes", pool.text("promise")), member("diamond", "10"),
                                   member("prob", chances.text("all")), member("prize", prizes)));
    }
    return ok(toBase64(object(list(',', described))));
}

Answer counters(Player& player, const Request&) {
    // The answer has a fixed field for each of two pools, so the table needs both, in this order.
    const std::vector<Row>& both = rows("gachaPools");
    return ok(toBase64(object(member("WatchAdsRemainCount", player.number("adsLeft")),
                              member("remainTimes", turnsLeft(player, both[0])),
                              member("remainTimes2", turnsLeft(player, both[1])))));
}

// What the player owns isn't drawn again; a promise that nothing is left to keep begins anew.
Row drawOne(Player& player, const Row& pool) {
    std::vector<Row> prizes = prizesOf(pool);
    std::erase_if(prizes, [&](const Row& prize) { return isOwned(player, prize); });
    const auto isTop = [](const Row& prize) { return prize.text("rarity") == "SSR"; };
    // Due means that this draw is the last of the promise; promised, that a top prize is also left
    // to give. Both must be known before the counter moves.
    const bool due = turnsLeft(player, pool) <= 1, promised = due && std::ranges::any_of(prizes, isTop);
    std::vector<int64_t> weights;
    // Under a promise the other prizes weigh nothing, which leaves the choice to the top ones. The
    // list stays as long as prizes, since the drawn index is used there.
    for (const Row& prize : prizes) weights.push_back(promised && !isTop(prize) ? 0 : prize.number("weight"));
    const Row& prize = prizes[drawByWeight(weights)];

    player.set(pool.text("counter"), due || isTop(prize) ? 0 : player.number(pool.text("counter")) + 1);
    // Stamina won with a full bar goes into the bottle instead of on top.
    if (prize.text("kind") == "stamina" && player.number("stamina") >= player.number("maxStamina"))
        player.add("staminaInBottle", prize.number("count"));
    else
        grant(player, Reward::of(prize.text("kind"), prize.text("which"), prize.number("count")));
    player.add("gachaPoints", 1);
    player.add("capsules", 1);
    // The number at the end keeps records apart: ten like prizes may fall in one millisecond, but
    // capsules has grown by one for each, and include would drop an equal entry.
    player.include("gachaRecords",
                   joined('&', pool.text("ID"), prize.text("kind"), prize.text("which"), prize.text("count"),
                          toNumber(milliseconds(now())) + player.number("capsules") % 1000));
    return prize;
}

Answer turnMachine(Player& player, const Request& request) {
    const Row* const pool = findRow("gachaPools", request.text(0));
    const int times = request.number(1);
    if (!pool || (times != 1 && times != 10)) return withStatus(0);
    // Only the first pool takes free tickets, and coins make up the rest: ten turns with 4 tickets
    // cost those 4 and "100009-6". Both go into a single payment before the first draw, so a turn
    // is never half paid.
    const int64_t common = request.number(0) == 1 ? std::min<int64_t>(times, player.number("freeTickets")) : 0;
    if (!pay(player,
             {.items = common < times ? joined('-', ExclusiveCoin, times - common) : "0", .freeTickets = common}))
        return withStatus(0);

    Texts won;
    for (int i = 0; i < times; ++i) {
        const Row prize = drawOne(player, *pool);
        won.push_back(object(member("property", prize.text("kind")), member("ID", prize.text("which")),
                             member("count", prize.number("count"))));
    }
    player.set("lastDraw", "machine");
    announce(player, {Deed::Drew, times});
    return ok(toBase64(object(member("poolID", pool->text("ID")), member("remainTimes", turnsLeft(player, *pool)),
                              member("ticketFree", player.number("freeTickets")),
                              member("ticketPay", player.count("items", ExclusiveCoin)),
                              member("lotteryStamp", player.number("gachaPoints")), member("rewardList", won))));
}

Answer records(Player& player, const Request&) {
    // Records are added at the end, so turning the list round puts the newest first.
    Texts won = player.ids(player.text("lastDraw") == "wheel" ? "wheelRecords" : "gachaRecords");
    std::ranges::reverse(won);
    return ok(list('.', won));
}

Answer stampGoods(Player&, const Request&) {
    Texts goods;
    // The kind serves twice, as the category and as the name of the member that holds the id.
    for (const Row& row : rows("stampGoods")) {
        goods.push_back(object(member("ID", row.text("ID")), member("cate", row.text("kind")),
                               member(row.text("kind"), row.text("which")), member("exchangeCount", row.text("stamps")),
                               member("startTime", inDays(-1)), member("endTime", inDays(7))));
    }
    return ok(toBase64(object(member("info", goods))));
}

Answer exchange(Player& player, const Request& request) {
    const Row* const goods = findRow("stampGoods", request.text(0));
    // The payment stands last, so that goods already owned cost no points.
    if (!goods || isOwned(player, *goods) || !pay(player, {.gachaPoints = goods->number("stamps")}))
        return withStatus(0);
    grant(player, Reward::of(goods->text("kind"), goods->text("which"), 1));
    return ok(toBase64(
        object(member("lotteryStamp", player.number("gachaPoints")), member("items", Texts{asItem(*goods, 1)}))));
}

// The machine's request names a pool and a number of turns, so more than one argument means the
// machine, and fewer the wheel.
const Serve served({
    .replies = {{897,
                 [](Player& player, const Request& request) {
                     return (request.arguments.size() > 1 ? turnMachine : turnWheel)(player, request);
                 }},
                {899, counters},
                {996, pools},
                {1019, records},
                {1026, exchange},
                {1028, stampGoods}},
    .veteran = [](Player& player) { grant(player, {.items = "100009-12", .freeTickets = 12, .gachaPoints = 240}); },
});

}  // namespace
}  // namespace devserver
