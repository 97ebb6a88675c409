/*
 * Lays a card with the host's face, name and three scores over a visited town, and a home button
 * at the lower right. The name and the scores come as arguments, but the portrait and its frame
 * are read from globals, which must be filled before the layer is created.
 */
#include "social/VisitFriendLayout_UI.h"

#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Social.h"
#include "frame/globals/TownMap.h"
#include "social/SocialWindow.h"

bool VisitFriendLayout_UI::init(Size visible, Vec2 origin, const std::string& name, int likes, int stars,
                                int mapScore) {
    if (!BaseLayout::init()) return false;
    _atlasGroup = "SocialLayout";
    loadAssets();
    setContentSize(visible);
    setPosition(origin + visible.center());

    const Canvas c(*this);
    const Size room = c.room();
    // Hung by its upper left corner from the top of the room, so the margin of 0.025 stays the
    // same at any height.
    const Canvas host =
        c.in(c.box("host", {.at = {0.03f, room.height - 0.025f}, .height = 0.17f, .width = 0.72f, .anchor = {0, 1}}));
    host.picture("bg", "SocialLayout_card.png",
                 {.at = host.middle(), .height = 0.17f, .width = 0.72f, .slices = Thirds, .slicedHeight = 0.17f});
    // The globals hold text; what can't be read as a number becomes 0.
    playerFace(host, "avatar", utils::toInt(g_visit_portrait).value_or(0),
               utils::toInt(g_visit_portraitWin).value_or(0), {.at = {0.09f, 0.087f}, .height = 0.145f});
    playerName(host, name, 0, {.at = {0.18f, 0.122f}, .height = 0.046f, .anchor = {0, 0.5f}, .shrink = 0.5f});
    scoreBadge(host, "likes", "RankLayout_likes.png", likes, {0.205f, 0.056f}, 0.05f);
    scoreBadge(host, "stars", "RankLayout_yellowStar.png", stars, {0.38f, 0.056f}, 0.05f);
    scoreBadge(host, "mapScore", "RankLayout_map.png", mapScore, {0.555f, 0.056f}, 0.05f);

    c.button("returnBtn", "SocialLayout_homeBtn.png",
             {.at = {room.width - 0.13f, 0.14f}, .height = 0.17f, .zoom = true, .sound = Sounds::Click}, [this] {
                 // Leaving is only signalled here by the flag. The removal comes last, since it
                 // may let go of the layer and this closure with it.
                 g_exitOtherPlayerMap = true;
                 removeFromParent();
             });
    c.text("returnLabel", getLanTextByCode("gui_Visit_Btn_Home"),
           {.at = {room.width - 0.13f, 0.055f}, .height = 0.05f, .outline = {2, SocialInk}});
    return true;
}
