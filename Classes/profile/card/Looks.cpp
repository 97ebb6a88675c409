/*
 * Keeps one row per kind of look, tying its pictures, its list in PlayerInfo, the global that says
 * what is in use and the request and event of a change together, so that callers can work through
 * a row instead of branching by kind.
 */
#include "profile/card/Looks.h"

#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"

const std::array<LookKind, 5> LookKinds{{
    {EGameRes::Cloth, "gui_Personal_Card_Btn_Portrait", "ProfileLayout_clothIcon_0.png", "ProfileLayout_portrait_",
     0.174f, &PlayerInfo::ownedSkins, &g_player_usingSkin, &PlayerInfo::skin, "clothItem", 113, Events::SkinChange},
    {EGameRes::Portrait, "gui_Personal_Card_Btn_Avatar", "ProfileLayout_avatarIcon_0.png", "avatar_", 0.12f,
     &PlayerInfo::ownedAvatars, &g_player_usingAvatar, &PlayerInfo::avatar, "avatarItem", 114, Events::AvatarChange},
    {EGameRes::PortraitWin, "gui_Personal_Card_Btn_Avatar_Frame", "ProfileLayout_avatarFrameIcon_0.png", "avatarFrame_",
     0.12f, &PlayerInfo::ownedAvatarFrames, &g_player_usingAvatarFrame, &PlayerInfo::avatarFrame, "avatarFrameItem",
     115, Events::AvatarFrameChange},
    {EGameRes::Pet, "gui_Personal_Card_Btn_Pet", "ProfileLayout_petIcon_0.png", "pet_", 0.12f, &PlayerInfo::ownedPets},
    {EGameRes::ProfileTheme, "gui_personalCard", "ProfileLayout_profileCardIcon_0.png", "profileTheme_", 0.171f,
     &PlayerInfo::ownedProfileThemes, &g_player_usingProfileTheme, &PlayerInfo::profileTheme,
     "appearProfileCardItemLayout", 1022, Events::ProfileThemeChange},
}};

// The result of the search is dereferenced at once, so the kind must have a row in the table.
const LookKind& lookKind(EGameRes kind) { return *std::ranges::find(LookKinds, kind, &LookKind::kind); }

PlayerInfo withoutPlaceholders(PlayerInfo info) {
    for (const LookKind& look : LookKinds) {
        if (look.kind != EGameRes::ProfileTheme) std::erase(info.*look.owned, "0");
        // Pets have no worn member and are passed over. For the others an empty id becomes "0",
        // which still makes a whole picture name, such as avatar_0.png.
        if (look.worn && (info.*look.worn).empty()) info.*look.worn = "0";
    }
    return info;
}
