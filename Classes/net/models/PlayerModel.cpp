/*
 * Fills PlayerInfo from two sources: the globals for the player's own profile, built anew at each
 * call, and a server reply for anyone else. For others requestPlayerInfo asks, parsePlayerInfo
 * stores the reply under its user id, and getPlayerInfo finds it there afterwards.
 */
#include "net/models/PlayerModel.h"

#include "data/Records.h"
#include "engine/base/Log.h"
#include "frame/basics/Fields.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "net/Message.h"

namespace {

// The number is the place in the reply. A new member needs an entry here and another in
// getSelfInfo, or one of the two sources leaves it at its default.
const Fields<PlayerInfo> profile{
    {4, &PlayerInfo::userId},        {5, &PlayerInfo::name},
    {6, &PlayerInfo::avatar},        {7, &PlayerInfo::avatarFrame},
    {8, &PlayerInfo::profileTheme},  {9, &PlayerInfo::greet},
    {10, &PlayerInfo::openedShops},  {11, &PlayerInfo::challenge},
    {12, &PlayerInfo::skin},         {13, &PlayerInfo::allStars},
    {14, &PlayerInfo::allHardStars}, {15, &PlayerInfo::mapScore},
    {16, &PlayerInfo::coloredName},  {17, &PlayerInfo::shopScore},
    {18, &PlayerInfo::appearance},   {19, &PlayerInfo::ownedSkins},
    {20, &PlayerInfo::ownedAvatars}, {21, &PlayerInfo::ownedAvatarFrames},
    {22, &PlayerInfo::ownedPets},    {23, &PlayerInfo::ownedProfileThemes},
};

std::vector<std::string> ids(const std::string& text) { return utils::strSplit(text, ","); }

}  // namespace

PlayerInfo PlayerModel::getSelfInfo() const {
    // Designated initializers must follow the order in which PlayerInfo declares its members.
    PlayerInfo info{
        .userId = g_userID,
        .name = g_player_name,
        .avatar = g_player_usingAvatar,
        .avatarFrame = g_player_usingAvatarFrame,
        .profileTheme = g_player_usingProfileTheme,
        .greet = g_player_greet,
        .openedShops = utils::strSplitToInt(g_player_shopOpened, ","),
        .challenge = g_player_challenge,
        .skin = g_player_usingSkin,
        .allStars = g_player_allStars,
        .allHardStars = g_player_allHardStar,
        .mapScore = g_player_mapScore,
        .coloredName = g_player_coloredName,
        .shopScore = g_player_shopScore,
        .appearance = g_player_appearance,
        .ownedSkins = ids(g_player_ownedSkin),
        .ownedAvatars = ids(g_player_ownedAvatar),
        .ownedAvatarFrames = ids(g_player_ownedAvatarFrame),
        .ownedPets = ids(g_player_ownedPets),
        .ownedProfileThemes = ids(g_player_ownedProfileTheme),
    };
    // Both sources drop the "0", so that an empty list means no pets.
    utils::removeStr(info.ownedPets, "0");
    return info;
}

PlayerInfo PlayerModel::getPlayerInfo(const std::string& userId) const { return lookUp(players, userId, {}); }

void PlayerModel::requestPlayerInfo(const std::string& userId) { request(1023, userId); }

void PlayerModel::parsePlayerInfo(const Reply& reply) {
    std::optional<PlayerInfo> info = profile(reply.fields());
    // A profile is taken whole or not at all; after a failure nothing new is stored.
    if (!info) {
        engine::log::debug("[解析玩家数据]解析出错:%s", "a field is missing or is no number");
        return;
    }
    utils::removeStr(info->ownedPets, "0");
    const std::string userId = info->userId;
    // emplace keeps an existing entry, so a second reply for the same user changes nothing.
    players.emplace(userId, std::move(*info));
}
