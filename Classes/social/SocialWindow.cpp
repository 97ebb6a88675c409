/*
 * Builds the parts that windows about other players have in common: the board with its title and
 * close button, the notice for an empty list, and a player's face, name and scores. A subclass
 * calls initBoard from its own init, because that runs the base init and loads the atlas the
 * pictures come from. The free functions draw on whatever Canvas they are given, so layers that
 * aren't a SocialWindow can use them too, once they have loaded that atlas.
 */
#include "social/SocialWindow.h"

#include "frame/basics/Texts.h"
#include "frame/windows/NameBox.h"
#include "frame/windows/UIMgr.h"
#include "net/models/PlayerModel.h"
#include "profile/card/ProfileLayout.h"

bool SocialWindow::initBoard(const std::string& titleKey, Size board) {
    if (!BaseLayout::init()) return false;
    _atlasGroup = "SocialLayout";
    loadAssets();

    const Canvas c(*this);
    // The corner is the board's upper right one. A board of 1.2 by 0.8 has it at (1.489, 0.88), so
    // the title lies on the upper edge at 0.88.
    const Vec2 middle{0.889f, 0.48f}, corner = middle + board.center();
    c.picture("bg", "SocialLayout_bg.png",
              {.at = middle, .height = board.height, .width = board.width, .slices = Thirds, .slicedHeight = 0.42f});
    c.picture("titleBase", "SocialLayout_titleBase.png", {.at = {middle.x, corner.y}, .height = 0.12f});
    c.text("title", getLanTextByCode(titleKey),
           {.at = {middle.x, corner.y + 0.012f},
            .height = 0.062f,
            .font = Fonts::Title,
            .outline = {1, SocialInk},
            .shrink = 0.36f});
    c.button("closeBtn", "SocialLayout_closeBtn.png",
             {.at = corner - Vec2{0.02f, 0.02f}, .height = 0.09f, .z = 5, .zoom = true, .sound = Sounds::HideWindow},
             [this] { close(); });
    appearSoftly();
    return true;
}

void SocialWindow::close() { UIMgr::getInstance()->close(this); }

void SocialWindow::sayEmpty(const Canvas& c, const std::string& textKey) {
    c.picture("emptyPicture", "SocialLayout_empty.png", {.at = c.middle() + Vec2{0, 0.06f}, .height = 0.2f});
    c.text("emptyLabel", getLanTextByCode(textKey),
           {.at = c.middle() - Vec2{0, 0.09f}, .height = 0.04f, .color = SocialFaintInk});
}

Layout& playerFace(const Canvas& c, std::string name, int avatar, int frame, const Canvas::Spec& spec,
                   Widget::Click click) {
    Canvas::Spec square = spec;
    // The face is square by its height; a width given by the caller is overwritten.
    square.width = spec.height;
    Layout& face = click ? c.panel(std::move(name), square, std::move(click)) : c.box(std::move(name), square);
    const Canvas inside = c.in(face);
    inside.item("portrait", "avatar_" + std::to_string(avatar) + ".png",
                {.at = inside.middle(), .height = spec.height * 0.84f});
    const std::string picture = "avatarFrame_" + std::to_string(frame) + ".png";
    // A frame number without a picture falls back to frame 0; the portrait above has no such
    // fallback. At 1.32 heights the frame reaches beyond the box.
    inside.picture("frame", frames::has(picture) ? picture : "avatarFrame_0.png",
                   {.at = inside.middle(), .height = spec.height * 1.32f});
    return face;
}

Label& playerName(const Canvas& c, const std::string& name, int colored, Canvas::Spec spec) {
    // A colour from the caller counts only together with an outline; without one the ink replaces
    // it.
    if (spec.outline.width == 0) spec.color = SocialInk;
    Label& label = c.text("name", name, spec);
    setColoredName(&label, colored, spec.outline.width);
    return label;
}

void scoreBadge(const Canvas& c, std::string name, const std::string& icon, int score, Vec2 at, float height) {
    // The box is only as wide as the sign, and the number stands outside it. Neighbouring badges
    // must leave room for that.
    const Canvas badge = c.in(c.box(std::move(name), {.at = at, .height = height, .width = height}));
    badge.picture("icon", icon, {.at = badge.middle(), .height = height});
    badge.text("score", std::to_string(score),
               {.at = {height * 1.1f, height / 2},
                .height = height * 0.7f,
                .anchor = {0, 0.5f},
                .color = SocialInk,
                .shrink = height * 2.2f});
}

void showProfile(const PlayerInfo& player) { ProfileLayout::openLayout(player, ProfileLayout::NotGiven, false); }
