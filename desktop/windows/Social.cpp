// Friends, mail and rankings.
#include "frame/globals/Social.h"
#include "desktop/Gallery.h"
#include "engine/stage/Director.h"
#include "frame/services/Visits.h"
#include "frame/windows/HubInterface.h"
#include "net/Message.h"
#include "social/FriendLayout_UI.h"
#include "social/InvitationLayout_UI.h"
#include "social/MailLayout_UI.h"
#include "social/RankLayout.h"
#include "social/RankLayout_Pos.h"

namespace {

RankLayout_Pos& openPlaces(bool asList) {
    g_rankWindowAppear = asList;
    const std::shared_ptr<RankLayout_Pos> window = RankLayout_Pos::create();
    window->openLayout("RankLayout_Pos", 1000000);
    hideHubInterface();
    return *window;
}

void greetOnPlace(int place) {
    g_greetRankInfo = std::to_string(place - 1) + "-" + g_userID + "-0-0-me-1-1";
    openPlaces(false).rankWindow(0);
}

void invite() {
    createShieldLayer(runningScene(), 999999, "shieldLayerInvite", visibleSize().center());
    InvitationLayout_UI::create()->openLayout("InvitationLayout_UI", 1000000);
}

const gallery::Opener rankings = gallery::overShield<RankLayout>();

const gallery::Lines lines{
    {"FriendLayout_UI", gallery::overShield<FriendLayout_UI>()},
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
    {"RankLayout_Pos/player",
     [] { openPlaces(true).createPortraitDetailInfoCase({.userID = "1001", .nickname = "Lemony", .avatar = 2}); }},
    {"VisitFriendLayout_UI", [] { askToVisit("1003"); }, "wait 1"},
};

}  // namespace
