// A player in one of the friend lists.
#pragma once

#include <string>

struct FriendLayout_UI_friendInfoClass {
    std::string userID;
    std::string nickname;
    int show = 1;
    int avatar = 0;
    int avatarFrame = 0;
    int mapScore = 0;
    std::string profileText;  // these two go along to the profile window, unseen
    int profileNumber = 0;
    int coloredName = 0;
    std::string theme = "0";
};
