// Friends, mail and rankings.
#include "frame/globals/Social.h"
#include "desktop/Gallery.h"
#include "engine/stage/Director.h"
#include "frame/globals/Screens.h"
#include "frame/windows/HubInterface.h"
#include "net/Message.h"
#include "social/InvitationLayout_UI.h"
#include "social/MailLayout_UI.h"
#include "social/RankLayout.h"
#include "social/RankLayout_Pos.h"
#include "social/RankPlaces.h"

namespace {

// Shows friends, invitations, mail and the rankings with their places. The ranking of places opens
// through openPlaces, whose flag is set before the window is created and chooses between the list
// and the greeting; the hub's interface is hidden afterwards. Callers go on with the returned
// window, while the remaining entries rely on shared openers and scripts.
RankLayout_Pos& openPlaces(bool asList) {
    g_rankWindowAppear = asList;
    const std::shared_ptr<RankLayout_Pos> window = RankLayout_Pos::create();
    window->openLayout("RankLayout_Pos", 1000000);
    hideHubInterface();
    return *window;
}

void greetOnPlace(int place) {
    // Places are counted from 0 in this text, so place 42 is written as 41. It has to be set
    // before the window opens.
    g_greetRankInfo = std::to_string(place - 1) + "-" + g_userID + "-0-0-me-1-1";
    openPlaces(false).rankWindow(0);
}

// Without a third player there is nobody to show, and the line says so.
void lookAtThird() {
    RankLayout_Pos& window = openPlaces(true);
    const std::vector<rankInfo> players = readRanking(Ranking::Stars);
    // The third player has index 2, so at least three entries are needed.
    if (players.size() >= 3) window.createPortraitDetailInfoCase(players[2]);
}

void invite() {
    // The shield's z-order is one below the window's 1000000, so it covers the scene but not the
    // invitation.
    createShieldLayer(runningScene(), 999999, "shieldLayerInvite", visibleSize().center());
    InvitationLayout_UI::create()->openLayout("InvitationLayout_UI", 1000000);
}

const gallery::Opener rankings = gallery::overShield<RankLayout>();
const gallery::Opener friends = gallery::byHub(OpenLayout::Friends);
const std::string LookAtFriend = "tap friend1003; until ProfileLayout; ";

// LookAtFriend ends with a semicolon and a space, so further steps can be appended. It waits for
// ProfileLayout and not for a fixed time, as the card has to be there before visitBtn can be
// tapped.
const gallery::Lines lines{
    {"FriendLayout_UI", friends},
    {"InvitationLayout_UI", invite},
    {"MailLayout_UI", gallery::overShield<MailLayout_UI>()},
    {"RankLayout", rankings},
    {"RankLayout/stars", rankings, "tap tab2"},
    {"RankLayout/challenge", rankings, "tap tab3"},
    {"RankLayout/hardStars", rankings, "tap tab4"},
    {"RankLayout/town", rankings, "tap tab5"},
    {"RankLayout/appearance", rankings, "tap tab6"},
    {"RankLayout_Pos", [] { greetOnPlace(1); }, "wait 1"},
    {"RankLayout_Pos/digits", [] { greetOnPlace(42); }, "wait 1"},
    {"RankLayout_Pos/list", [] { openPlaces(true); }, "wait 2"},
    {"RankLayout_Pos/rewards", [] { openPlaces(true); }, "tap rankBtn0; wait 2; tap rewardBtn"},
    {"RankLayout_Pos/player", lookAtThird, "until portraitDetailInfoCase; wait 2"},
    {"ProfileLayout/friend", friends, LookAtFriend + "wait 3"},
    {"ProfileLayout/stranger", [] { openPlaces(true); },
     "wait 2; tap createLeftInfo3/portraitSpr; until ProfileLayout; wait 3"},
    {"VisitFriendLayout_UI", friends,
     LookAtFriend + "tap ProfileLayout/content/visitBtn; until VisitFriendLayout_UI 20; wait 1"},
};

}  // namespace
