#include "frame/globals/Social.h"

RefList<FriendLayout_UI_friendInfoClass> g_friend_friendClass;
RefList<FriendLayout_UI_friendInfoClass> g_friend_requestClass;
RefList<FriendLayout_UI_friendInfoClass> g_friend_applyFriendClass;
RefList<FriendLayout_UI_friendInfoClass> g_friend_sendClass;
RefList<FriendLayout_UI_friendInfoClass> g_friend_receiveClass;
std::string g_friend_inviteCode = "123456";
RefList<mailInfoClass> g_player_totalMail;
std::string g_visit_userID;
std::string g_visit_friendName;
std::string g_visit_portrait;
std::string g_visit_portraitWin;
std::vector<std::string> g_visit_todayLike;
std::string g_otherPlayer_ID;
std::string g_starRankInfo;
std::string g_greetRankInfo = "0";
std::string g_challengeRankInfo = "0";
std::string g_mapScoreRankInfo = "0";
std::string g_hardStarRankInfo;
std::string g_rank_friendList;
