// What the player is and owns, and the stamina that comes back with time.
#include "devserver/LinkCipher.h"
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

// One point of stamina grows in this time.
constexpr int64_t StaminaPeriod = 15 * Minute;
// Waits are reckoned in seconds here, but sent in milliseconds.
constexpr int64_t Milliseconds = 1000;

// "staminaSince": from when the next point grows. None does while the bar is full.
void restoreStamina(Player& player) {
    // Stamina may lie above the maximum; then nothing is missing, and nothing is taken away.
    const int64_t missing = std::max<int64_t>(player.number("maxStamina") - player.number("stamina"), 0);
    // After the clock was put back, the stored time may lie ahead, which would make the growth
    // negative.
    const int64_t since = std::min(player.number("staminaSince"), now());
    // With 2 of 5 points and 40 minutes gone, two whole periods fit and three points are missing,
    // so 2 grow.
    const int64_t grown = std::min((now() - since) / StaminaPeriod, missing);
    player.add("stamina", grown);
    // The begun period isn't lost: of those 40 minutes 30 are used up, and the other 10 count
    // towards the next point. A full bar starts from now, so that the first point spent takes a
    // whole period to return.
    player.set("staminaSince", grown == missing ? now() : since + grown * StaminaPeriod);
}

Answer playerData(Player& player, const Request&) {
    const auto v = [&](const char* name) { return player.text(name); };
    const bool full = player.number("stamina") >= player.number("maxStamina");
    // restoreStamina() has run before the request, so less than one period has passed: 10 minutes
    // after "staminaSince", 5 remain, sent as 300000.
    const int64_t wait = full ? 0 : player.number("staminaSince") + StaminaPeriod - now();
    const int64_t endless = std::max<int64_t>(player.number("endlessUntil") - now(), 0);
    // The game finds the fields by position, so their order is fixed. The number behind each row
    // is the position of its first field in the whole message, where the id is 0 and the name 4.
    return ok(v("name"), v("shops"), v("unlockStars"), v("coins"), v("diamonds"), v("stamina"),         // 4
              wait * Milliseconds, v("stars"), v("areas"), v("tools"), v("recharged"), v("potCoins"),   // 10
              v("maxStamina"), v("hardStars"), v("likes"), v("today.staminaBought"), v("today.liked"),  // 16
              v("avatar"), v("avatarFrame"), v("pet"), v("skin"), v("combo"), v("challenge"),           // 21
              v("freeNames"), endless * Milliseconds, v("mapScore"), v("monthRecharged"),               // 27
              v("colorfulStars"), v("extraRewards"), v("adsLeft"), v("freeTickets"), v("coloredName"),  // 31
              v("shopScore"), v("appearance"), v("theme"), v("gachaPoints"), v("staminaInBottle"));     // 36
}

Answer takeFromBottle(Player& player, const Request&) {
    // Checked before anything is taken, so that a full bar costs the bottle nothing.
    if (player.number("stamina") >= player.number("maxStamina")) return fail("体力已满");
    if (!player.take("staminaInBottle", 1)) return fail("储备体力不足");
    player.add("stamina", 1);
    // JSON contains colons, which separate the fields of a message; in Base64 there are none.
    return ok(toBase64(R"({"stamina": )" + player.text("stamina") + R"(, "staminaPool": )" +
                       player.text("staminaInBottle") + "}"));
}

void newPlayer(Player& player) {
    // Stamina equals its maximum, so a new player begins with a full bar.
    grant(player, {.diamonds = 100,
                   .coins = 1000,
                   .stamina = 5,
                   .skins = "100",
                   .avatarFrames = "1",
                   .themes = "1",
                   .maxStamina = 5});
    player.set("name", said("小满"));
    player.set("staminaSince", now());
    player.set("freeNames", 1);
    player.set("skin", "100");
    player.set("avatar", "100");
    player.set("avatarFrame", "1");
    player.set("theme", "1");
}

void veteran(Player& player) {
    // Comes on top of what newPlayer() grants: with its 100 diamonds and 1000 coins that makes
    // 2000 and 50000.
    grant(player, {.diamonds = 1900,
                   .coins = 49000,
                   .items = "100001-3,100002-3,100003-3,100004-5,100005-3,100006-3,100007-3,100008-1",
                   .pets = "200004,200006",
                   .skins = "101",
                   .avatarFrames = "2",
                   .themes = "2",
                   .tools = 20});
    // Replaces the name from newPlayer(), which has run before.
    player.set("name", said("阿满"));
    player.set("pet", "200004");
    player.set("staminaInBottle", 12);
    player.set("appearance", 60);
}

// The reply keeps only the pointer, so the name must last as long as the program, as a literal
// does.
auto tell(const char* list) {
    return [list](Player& player, const Request&) { return ok(player.text(list)); };
}

const Serve served({
    .replies = {{200, playerData},
                {111, [](Player& p,
                         const Request&) { return ok(p.text("skins"), p.text("avatars"), p.text("avatarFrames")); }},
                {112, tell("pets")},
                {990, tell("items")},
                {1014, tell("customers")},
                {1021, tell("themes")},
                {300, [](Player&, const Request&) { return ok(); }},
                {1027, takeFromBottle}},
    .commands = {{"give KIND [ID] COUNT", "to who plays, such as: give gold 500, give item 100001 3",
                  [](World& world, const Request& r) {
                      // The count is the last argument, with or without an id: in "gold 500" it is
                      // the second, in "item 100001 3" the third. With no arguments the index
                      // wraps round to a huge one, for which number() gives 0.
                      grant(world.current(), Reward::of(r.text(0), r.text(1), r.number(r.arguments.size() - 1)));
                  }}},
    .newPlayer = newPlayer,
    .veteran = veteran,
    .timePasses = restoreStamina,
});

}  // namespace
}  // namespace devserver
