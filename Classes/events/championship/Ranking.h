// The championship's ranking as the server sends it, and the place that the player saw last.
#pragma once

#include <string>
#include <vector>

struct RankRow {
    int place = 0;  // from 1
    std::string userID, stars, name, avatar, frame;
};

std::vector<RankRow> readRanking(const std::string& text);

// Stores the place of who plays, and gives the one stored before; 0 for none.
int exchangeFormerRank(int place);
