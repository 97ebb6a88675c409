/*
 * Answers questions about what the player owns, has passed, bought and liked, by searching lists
 * that the globals hold. A list kept as one text is searched with utils::listHas, a vector with
 * has. Purchase records carry more than the id and need hasPurchase. Only setLikedPlayer,
 * loadPartInfo and finishPartInfo change anything.
 */
#include "frame/player/Ownership.h"

#include "data/ActivityButtons.h"
#include "data/Records.h"
#include "data/level/PlayerLevels.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Social.h"
#include "frame/globals/Story.h"
#include "frame/globals/TownMap.h"
#include "net/models/FriendLayout_UI_friendInfoClass.h"

namespace {

bool has(const std::vector<std::string>& texts, std::string_view text) {
    return std::find(texts.begin(), texts.end(), text) != texts.end();
}

// Records of purchases are "101.20230501": the goods, then what else was noted.
bool hasPurchase(const std::vector<std::string>& records, std::string_view goods) {
    // Compares the whole id before the first dot, so "1015.20230501" doesn't count for "101". A
    // record without a dot is compared as it is, because find then gives npos and substr takes
    // everything.
    return std::any_of(records.begin(), records.end(),
                       [&](std::string_view record) { return record.substr(0, record.find('.')) == goods; });
}

// An empty id and "0" stand for no goods, and so they never count as purchased, whatever the
// records hold.
bool isGoods(std::string_view id) { return !id.empty() && id != "0"; }

}  // namespace

bool isSkinUnlocked(std::string_view skin) { return utils::listHas(g_player_ownedSkin, skin); }
bool isPetUnlocked(std::string_view pet) { return utils::listHas(g_player_ownedPets, pet); }
bool isPetUsing(std::string_view pet) { return utils::listHas(g_player_usingPet, pet); }
bool isOwnAvatar(int avatar) { return utils::listHas(g_player_ownedAvatar, std::to_string(avatar)); }
bool isOwnAvatarFrame(int frame) { return utils::listHas(g_player_ownedAvatarFrame, std::to_string(frame)); }
bool isOwnCustomer(std::string_view customer) { return utils::listHas(g_player_ownedCustomer, customer); }
bool isOwnCustomer(int customer) { return isOwnCustomer(std::to_string(customer)); }
bool isOwnProfileTheme(std::string_view theme) { return utils::listHas(g_player_ownedProfileTheme, theme); }

bool findPalyerGotDecoTile(int tile) { return has(g_playerOwnedDecoTiles, std::to_string(tile)); }

bool isLevelPassed(int stage, int level) {
    // A level that was played but has 0 stars isn't passed.
    return std::any_of(g_playerStageLvlInfos.begin(), g_playerStageLvlInfos.end(), [&](const auto& played) {
        return played->stage == stage && played->level == level && played->stars > 0;
    });
}

// While g_openTaskUnlockStatus is set, every task counts as finished and the list isn't asked.
bool taskFinish(std::string_view task) { return g_openTaskUnlockStatus || has(g_playerUnlockTaskList, task); }

int getTutorialSceneID(int tutorial) {
    const auto first = findBy(g_guildData, &GuildClass::ID, tutorial);
    return first ? first->sceneID : -1;
}

bool isGoodsPurchased(std::string_view goods) {
    // Either source is enough: the records with their notes, or the plain list of ids.
    return isGoods(goods) && (hasPurchase(g_rechargeRec, goods) || utils::listHas(g_player_rechargeInfo, goods));
}

bool isGoodsPurchasedToday(std::string_view goods) {
    // Today's purchases come as one text, so it is cut at the commas into records of the same form
    // first.
    return isGoods(goods) && hasPurchase(utils::strSplit(g_player_todayRechargeInfo, ","), goods);
}

bool hasLikedPlayer(std::string_view userID) { return has(g_visit_todayLike, userID); }

void setLikedPlayer(const std::string& userID) {
    if (!hasLikedPlayer(userID)) g_visit_todayLike.push_back(userID);
}

bool isFriend(std::string_view userID) {
    return std::any_of(g_friend_friendClass.begin(), g_friend_friendClass.end(),
                       [&](const auto& row) { return row->userID == userID; });
}

void loadPartInfo(int id) {
    const auto& loading = g_openChoosePartInfo;
    // An id is entered once, however often its loading is announced. This is no counter: a single
    // finishPartInfo clears it.
    if (std::find(loading.begin(), loading.end(), id) == loading.end()) g_openChoosePartInfo.push_back(id);
}

void finishPartInfo(int id) { std::erase(g_openChoosePartInfo, id); }
