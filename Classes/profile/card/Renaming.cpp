/*
 * Checks a wished name, sends it to the server, and takes the cost from the free changes first and
 * from the name tags after that.
 */
#include "profile/card/Renaming.h"

#include "engine/stage/Director.h"
#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "frame/player/Names.h"
#include "net/OpenRequests.h"
#include "story/StoryTexts.h"

namespace {

constexpr int Rename = 202;

}  // namespace

bool isShortName(const std::string& name) { return getStrLen(name) <= LongestName; }
bool isFitName(const std::string& name) { return isShortName(name) && isNameAllowed(name); }

bool canPayForName() { return g_player_freeChangeNameTime > 0 || getItemNum(NameTagItem) > 0; }

// Expects canPayForName() to hold, because the second branch takes a tag without counting them.
void payForName() {
    if (g_player_freeChangeNameTime > 0)
        --g_player_freeChangeNameTime;
    else
        addItemNum(NameTagItem, -1);
}

void askForName(const std::string& name) {
    if (!isAnswerOwed(nullptr, Rename)) requestFor(runningScene(), Rename, name);
}
