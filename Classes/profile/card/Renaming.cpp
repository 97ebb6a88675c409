#include "profile/card/Renaming.h"

#include <optional>
#include <utility>

#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "frame/player/Names.h"
#include "net/Message.h"
#include "story/StoryTexts.h"

namespace {

constexpr int LongestName = 8;  // characters

// What the player had before the change that the server hasn't answered yet.
struct Before {
    std::string user;
    std::string name;
    int freeChanges;
    int nameTags;
};
std::optional<Before> before;

}  // namespace

bool isFitName(const std::string& name) { return getStrLen(name) <= LongestName && isNameAllowed(name); }

bool canPayForName() { return g_player_freeChangeNameTime > 0 || getItemNum(NameTagItem) > 0; }

void takeName(const std::string& name) {
    before = {g_userID, g_player_name, g_player_freeChangeNameTime, getItemNum(NameTagItem)};
    if (g_player_freeChangeNameTime > 0)
        --g_player_freeChangeNameTime;
    else
        addItemNum(NameTagItem, -1);
    g_player_name = name;
    dispatchEvent(OwnNameChange);
    request(202, name);
}

void settleName(bool accepted) {
    const std::optional<Before> was = std::exchange(before, {});
    if (accepted || !was || was->user != g_userID) return;
    g_player_name = was->name;
    g_player_freeChangeNameTime = was->freeChanges;
    if (getItemNum(NameTagItem) < was->nameTags) addItemNum(NameTagItem, 1);
    dispatchEvent(OwnNameChange);
}
