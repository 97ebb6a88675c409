// What the player wears, which pets come along, and the name.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

// Changes what the player wears, carries and is called. The replies check ownership, limits or
// price before they write, so a refusal leaves the old choice in place. wear builds the handlers
// for outfits, avatars and frames, and useTheme borrows it for themes that must be owned.
constexpr int MostOfKindOne = 3;
constexpr size_t LongestName = 8;

// The lambda keeps the pointers and not the text, so pass literals, which outlive it.
auto wear(const char* worn, const char* owned) {
    return [=](Player& player, const Request& request) {
        if (!player.has(owned, request.text(0))) return fail("尚未拥有");
        player.set(worn, request.text(0));
        return ok(request.text(0));
    };
}

Answer useTheme(Player& player, const Request& request) {
    if (request.text(0) != "0") return wear("theme", "themes")(player, request);
    player.set("theme", "0");  // everybody has it
    return ok("0");
}

Answer carryPets(Player& player, const Request& request) {
    Record wanted;
    int ofKindOne = 0;
    for (const std::string& pet : entriesOf(request.text(0))) {
        const Row* const row = findRow("petsShopIDLan", pet);
        if (!row || !player.has("pets", pet)) return fail("尚未拥有");
        // include comes first because it has to run for pets of other kinds too. It also makes a
        // pet that is named twice count once.
        if (wanted.include("pet", pet) && row->text("type") == "1") ++ofKindOne;
    }
    if (ofKindOne > MostOfKindOne) return fail("携带数量已达上限");
    player.set("pet", wanted.text("pet"));
    return ok(player.text("pet"));
}

Answer rename(Player& player, const Request& request) {
    const std::string name = request.text(0);
    // Counts the bytes that begin a UTF-8 character: "阿柠" has six bytes but two letters.
    const auto letters = size_t(std::ranges::count_if(name, [](char byte) { return (byte & 0xC0) != 0x80; }));
    if (letters == 0 || letters > LongestName || request.arguments.size() != 1) return fail("名字不可用");
    const bool isFirst = player.take("firstName", 1);  // the opening story asks for it
    // The order decides what is spent: the first naming, then a free one, and the item last.
    if (!isFirst && !player.take("freeNames", 1) && !pay(player, {.items = "100008-1"})) return fail("改名卡不足");
    player.set("name", name);
    return ok(name);
}

const Serve served({
    .replies = {{113, wear("skin", "skins")},
                {114, wear("avatar", "avatars")},
                {115, wear("avatarFrame", "avatarFrames")},
                {1022, useTheme},
                {117, carryPets},
                {202, rename}},
    .newPlayer = [](Player& player) { player.set("firstName", 1); },
    .veteran =
        [](Player& player) {
            player.forget("firstName");
            grant(player, {.pets = "200002,200007,200008", .avatars = "2,5", .avatarFrames = "3"});
        },
});

}  // namespace
}  // namespace devserver
