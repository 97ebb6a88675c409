/*
 * Holds the friend lists, mail, visited player's details and ranking texts as plain shared
 * globals. The counters that go with them are inline in the header. ofPlayer takes in both, so
 * that one player's friends and mail are not shown to the next.
 */
#include "frame/globals/Social.h"

#include "frame/globals/PerPlayer.h"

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
// This ranking, the challenge one and the map score one start as "0", while the star and hard star
// ones start empty, so a test for "nothing received" has to know which form applies.
std::string g_greetRankInfo = "0";
std::string g_challengeRankInfo = "0";
std::string g_mapScoreRankInfo = "0";
std::string g_hardStarRankInfo;
std::string g_rank_friendList;

// Names every variable that the header declares; a new one is reset only if it is added here as
// well.
const PerPlayer ofPlayer(g_friend_friendClass, g_friend_requestClass, g_friend_applyFriendClass, g_friend_sendClass,
                         g_friend_receiveClass, g_friend_sendTime, g_friend_receiveTime, g_friend_point,
                         g_friend_invitationUsed, g_friend_inviteCode, g_player_totalMail, g_visit_userID,
                         g_visit_friendName, g_visit_portrait, g_visit_portraitWin, g_visit_likeNum, g_visit_starNum,
                         g_visit_mapScore, g_visit_todayLike, g_otherPlayer_ID, g_starRankInfo, g_greetRankInfo,
                         g_challengeRankInfo, g_mapScoreRankInfo, g_hardStarRankInfo, g_rank_starFormeRank,
                         g_rank_greetFormerRank, g_rank_challengeFormerRank, g_rank_mapScoreFormerRank,
                         g_rank_friendList, g_rankWindowAppear, g_main_rankShield);
