// The four rankings as the hub keeps them in texts, and how a list shows that the player's place has changed.
#pragma once

#include <string>
#include <vector>

enum class Ranking { Likes, Stars, Challenge, TownScore };
inline constexpr int RankingCount = 4;

inline constexpr int FirstRowPlace = 4;  // those before it have cards
inline constexpr int LastPlaceInSight = 8;
inline constexpr int LastPlace = 100;

struct rankInfo {
    int place = 0;  // from 1
    std::string userID;
    std::string nickname;
    int avatar = 0;
    int avatarFrame = 0;
    int coloredName = 0;
    int score = 0;
    int likes = 0;
    int toldFormerPlace = 0;  // counts in the challenge only
};

const std::string& rankingText(Ranking ranking);
std::vector<rankInfo> readRanking(Ranking ranking);      // its first hundred, without the unreadable ones
const rankInfo* ownEntry(const std::vector<rankInfo>&);  // null when the player isn't among them

std::string medalAnimation(int place, Ranking ranking);  // its entrance; the loop has "-0" behind it
std::string medalParticles(int place);

enum class RankChange { None, ShortRise, Rise, Entry, Fall, OutOfTheTop };
RankChange chooseRankChange(int former, int now);  // 0: not in the list
float scrollPercentOf(int place);
