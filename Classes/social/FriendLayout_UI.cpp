/*
 * Lays out the friends as a scrolling grid of two columns, with the invitation code and the share
 * button below. A tap on a card goes to lookAt(), which shows a profile already known at once and
 * otherwise asks the server for it. The answer is picked up by update() and handed to
 * receiveProfile(); _awaitedId links the two, so a profile opens just for the friend tapped last.
 */
#include "social/FriendLayout_UI.h"

#include "events/meet/MeetInTown.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Social.h"
#include "frame/windows/Popups.h"
#include "net/Inbox.h"
#include "net/models/FriendLayout_UI_friendInfoClass.h"
#include "net/models/PlayerModel.h"

namespace {

constexpr int Columns = 2;
constexpr Size Cell{0.54f, 0.16f};

// A failed request is explained with the server's own text, and passes silently if there is none.
void tellOfFriendRequest(const Reply& reply) {
    if (reply.ok()) return GlobalTipsLayer(getLanTextByCode("gui_Friend_Float_Add_Send_2"));
    if (!reply.text(4).empty()) GlobalTipsLayer(reply.text(4));
}

}  // namespace

bool FriendLayout_UI::init() {
    if (!initBoard("gui_Friend_Title", {1.2f, 0.8f})) return false;

    const Canvas c(*this);
    ScrollView& view = c.scroll("friends", {.at = {0.889f, 0.52f}, .height = 0.55f, .width = Columns * Cell.width});
    // Rounded up, so an odd friend gets a row: 5 friends make (5 + 1) / 2 = 3 rows, 0.48 high.
    const int count = int(g_friend_friendClass.size()), rows = (count + Columns - 1) / Columns;
    view.setInnerSize(c.size(Columns * Cell.width, float(rows) * Cell.height));
    const Canvas list = c.in(view);
    // Heights count from the bottom, so rows are measured down from the top. Friend 3 is in column
    // 1 of row 1, at x 0.81 and 0.24 below the top.
    for (int i = 0; i < count; ++i) {
        const Vec2 at{(float(i % Columns) + 0.5f) * Cell.width,
                      list.room().height - (float(i / Columns) + 0.5f) * Cell.height};
        createCard(list, *g_friend_friendClass[size_t(i)], at);
    }
    if (count == 0) sayEmpty(list, "gui_Friend_Empty");
    createInvitation(c);
    scheduleUpdate();
    return true;
}

void FriendLayout_UI::createInvitation(const Canvas& c) {
    c.text("inviteCode", getLanTextByCode("gui_Invitation_Code") + ": " + g_friend_inviteCode,
           {.at = {0.37f, 0.18f}, .height = 0.042f, .anchor = {0, 0.5f}, .color = SocialInk, .shrink = 0.74f});
    c.button("shareBtn", "SocialLayout_greenBtn.png", {.at = {1.29f, 0.18f}, .height = 0.088f, .sound = Sounds::Click},
             [] { MeetInTown::opneShareLayout(ShareSource::Friends); });
    c.text("shareLabel", getLanTextByCode("gui_Friend_Btn_Invite"),
           {.at = {1.29f, 0.184f}, .height = 0.044f, .outline = {2, SocialInk}, .shrink = 0.2f});
}

void FriendLayout_UI::createCard(const Canvas& c, const FriendLayout_UI_friendInfoClass& info, Vec2 at) {
    const Canvas card =
        c.in(c.panel("friend" + info.userID, {.at = at, .height = 0.148f, .width = 0.525f, .sound = Sounds::Click},
                     [this, id = info.userID] { lookAt(id); }));
    card.picture("bg", "SocialLayout_card.png", {.at = card.middle(), .height = 0.148f});
    playerFace(card, "avatar", info.avatar, info.avatarFrame, {.at = {0.08f, 0.076f}, .height = 0.125f});
    playerName(card, info.nickname, info.coloredName,
               {.at = {0.16f, 0.104f}, .height = 0.042f, .anchor = {0, 0.5f}, .shrink = 0.27f});
    scoreBadge(card, "mapScore", "RankLayout_map.png", info.mapScore, {0.183f, 0.05f}, 0.048f);
    card.picture("more", "SocialLayout_rightBtn.png", {.at = {0.475f, 0.076f}, .height = 0.055f});
}

void FriendLayout_UI::lookAt(const std::string& userId) {
    PlayerModel& players = *PlayerModel::getInstance();
    // Forgets an earlier tap first, or its late answer would open a second profile over this one.
    _awaitedId.clear();
    if (players.hasPlayerInfo(userId)) return showProfile(players.getPlayerInfo(userId));
    // Set before the request goes out, so that the answer finds it whenever it comes.
    _awaitedId = userId;
    players.requestPlayerInfo(userId);
}

void FriendLayout_UI::receiveProfile(const Reply& reply) {
    PlayerModel& players = *PlayerModel::getInstance();
    players.parsePlayerInfo(reply);
    // The reply has been stored by now even if nobody waits for it, so a later tap on that friend
    // needs no request.
    if (_awaitedId.empty() || !players.hasPlayerInfo(_awaitedId)) return;
    // Emptied as it is read, so further profile replies don't open the window again.
    showProfile(players.getPlayerInfo(std::exchange(_awaitedId, {})));
}

void FriendLayout_UI::update(float) {
    takeReplies({
        {10231, [this](const Reply& reply) { receiveProfile(reply); }},
        {5241, tellOfFriendRequest},
    });
}
