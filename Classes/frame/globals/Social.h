// Friends, mail, the player being visited, and the rankings.
#pragma once

#include <string>

#include "frame/Prelude.h"

struct FriendLayout_UI_friendInfoClass;
struct mailInfoClass;

// Friends
extern RefList<FriendLayout_UI_friendInfoClass> g_friend_friendClass;
extern RefList<FriendLayout_UI_friendInfoClass> g_friend_requestClass;      // the player asked them
extern RefList<FriendLayout_UI_friendInfoClass> g_friend_applyFriendClass;  // they asked the player
extern RefList<FriendLayout_UI_friendInfoClass> g_friend_sendClass;         // energy sent to
extern RefList<FriendLayout_UI_friendInfoClass> g_friend_receiveClass;      // energy waits from
inline int g_friend_sendTime = 0;                                           // energy gifts that can still be sent today
inline int g_friend_receiveTime = 0;                                        // and collected
inline int g_friend_point = 0;
inline bool g_friend_invitationUsed = false;
extern std::string g_friend_inviteCode;

// Mail
extern RefList<mailInfoClass> g_player_totalMail;

// The player being visited
extern std::string g_visit_userID;
extern std::string g_visit_friendName;
extern std::string g_visit_portrait;     // avatar id
extern std::string g_visit_portraitWin;  // avatar frame id
inline int g_visit_likeNum = 0;
inline int g_visit_starNum = 0;
inline int g_visit_mapScore = 0;
extern std::vector<std::string> g_visit_todayLike;  // user ids
extern std::string g_otherPlayer_ID;

// Rankings as the server sent them, and the player's places before that
extern std::string g_starRankInfo;
extern std::string g_greetRankInfo;
extern std::string g_challengeRankInfo;
extern std::string g_mapScoreRankInfo;
extern std::string g_hardStarRankInfo;
inline int g_rank_starFormeRank = 0;
inline int g_rank_greetFormerRank = 0;
inline int g_rank_challengeFormerRank = 0;
inline int g_rank_mapScoreFormerRank = 0;
extern std::string g_rank_friendList;
inline bool g_rankWindowAppear = false;
inline bool g_main_rankShield = false;
