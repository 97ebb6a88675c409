/*
 * Answers a request by looking up its id in a list of tables and calling the function found there
 * with the player and the request. The functions read the player's record and may change it, then
 * return a status with a payload, a finished message or silence. The tables are filled while the
 * program starts, so answerTo() must not be called from another source's static initialisation.
 */
#include "devserver/Replies.h"

#include "devserver/LinkCipher.h"

namespace devserver {
namespace {

// Assigning a fresh Player in the last entry clears the id and the waiting pushes as well as the
// values.
const Replies linkReplies = {
    {15, [](Player&, const Request& r) { return whole(r.user().empty() ? "151:1" : "151:0"); }},
    {999880, [](Player&, const Request&) { return whole("999881"); }},
    {999997, [](Player&, const Request&) { return silence(); }},
    {9999990, [](Player& p, const Request&) { return p = Player(), whole("99999900"); }},
};

// What the player is and owns.
const Replies playerReplies = {
    {200,
     [](Player& p, const Request&) {
         const auto n = [&p](const char* name) { return p.number(name); };
         const auto t = [&p](const char* name) { return p.text(name); };
         // The order is the message: a field added in the middle moves all that follow. Names
         // never written still give 0 or "0", so they keep their places.
         return ok(t("name"), t("shops"), n("unlockStars"), n("coins"), n("diamonds"), n("stamina"),     // 4
                   n("staminaWait"), n("stars"), t("areas"), n("tools"), n("recharged"), n("potCoins"),  // 10
                   n("maxStamina"), n("hardStars"), n("likes"), n("staminaBought"), t("likedToday"),     // 16
                   t("avatar"), t("avatarFrame"), t("pet"), t("skin"), n("combo"), n("challenge"),       // 21
                   n("freeNames"), n("endlessStamina"), n("mapScore"), n("monthRecharged"),              // 27
                   n("colorfulStars"), n("extraRewards"), n("adsLeft"), n("freeTickets"),                // 31
                   n("coloredName"), n("shopScore"), n("appearance"), t("theme"), n("gachaPoints"),      // 35
                   n("staminaInBottle"));                                                                // 40
     }},
    {111, [](Player& p, const Request&) { return ok(p.text("skins"), p.text("avatars"), p.text("avatarFrames")); }},
    {112, [](Player& p, const Request&) { return ok(p.text("pets")); }},
    {411, [](Player& p, const Request&) { return ok(0, p.text("tiles")); }},
    {990, [](Player& p, const Request&) { return ok(p.text("items")); }},
    {1014, [](Player& p, const Request&) { return ok(p.text("customers")); }},
    {1021, [](Player& p, const Request&) { return ok(p.text("themes")); }},
};

// Goods, category, count. Everything costs the same as long as the server has no catalogue.
constexpr int GoodsPrice = 10;
const Replies shopReplies = {
    {980,
     [](Player& p, const Request& r) {
         // A missing or unreadable count reads as 0 and is refused below, before anything is paid.
         const int count = r.number(2);
         // The count is widened before multiplying, as 300000000 pieces would cost 3000000000,
         // more than a 32-bit int holds. Goods are added only after pay() has succeeded.
         if (count < 1 || !p.pay("diamonds", int64_t(count) * GoodsPrice)) return fail("余额不足");
         p.add("items", r.text(0), count);
         return ok(r.text(0) + "-" + std::to_string(count));
     }},
};

const Replies startReplies = {
    {661, [](Player& p, const Request&) { return ok(p.text("storyTasks"), p.text("unlockedTasks"), "0"); }},
    {922,
     [](Player&, const Request&) {
         return ok("0.0.0.100.0.0", "0.0.0.200.0.0", "5.0.0.0.0.0", "0.0.0.300.0.0", "0.0.0.400.0.0", "0.0.0.500.0.0",
                   "20.0.0.0.0.0");  // diamonds first, coins fourth
     }},
    {1025,
     [](Player&, const Request&) {
         // Encoded because the JSON holds colons of its own, which would read as field separators.
         return ok(
             toBase64(R"({"1":{"platform":"all","url":"http://127.0.0.1/","startDateTime":"","finishDateTime":""}})"));
     }},
};

// Holds addresses, so it doesn't matter in which order the sources fill their tables. If two
// tables knew the same id, the earlier one here would answer.
const Replies* const allReplies[] = {&linkReplies,      &playerReplies, &shopReplies, &startReplies,
                                     &neighbourReplies, &offerReplies,  &levelReplies};

}  // namespace

Answer answerTo(const Request& request, Player& player) {
    for (const Replies* replies : allReplies) {
        const auto found = replies->find(request.id);
        if (found != replies->end()) return found->second(player, request);
    }
    return ok();
}

}  // namespace devserver
