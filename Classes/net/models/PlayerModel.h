// The public profiles of players: the player's own, and those that were looked at in this run.
#pragma once

#include <map>

#include "net/Inbox.h"
#include "net/models/BaseModel.h"

struct PlayerInfo {
    std::string userId;
    std::string name;
    std::string avatar;  // ids of what the player uses now, "0" for nothing
    std::string avatarFrame;
    std::string profileTheme;
    int greet = 0;  // likes received
    std::vector<int> openedShops;
    int challenge = 0;  // score of the random challenge
    std::string skin;
    int allStars = 0;
    int allHardStars = 0;
    int mapScore = 0;
    int coloredName = 0;
    int shopScore = 0;
    int appearance = 0;
    std::vector<std::string> ownedSkins;
    std::vector<std::string> ownedAvatars;
    std::vector<std::string> ownedAvatarFrames;
    std::vector<std::string> ownedPets;  // empty when there is none; the others are then "0"
    std::vector<std::string> ownedProfileThemes;
};

class PlayerModel : public Model<PlayerModel> {
  public:
    PlayerInfo getSelfInfo() const;  // as it is at this moment

    // Each profile is asked for once a run: without hasPlayerInfo, send the request and give its reply to the parser.
    bool hasPlayerInfo(const std::string& userId) const { return players.count(userId) > 0; }
    PlayerInfo getPlayerInfo(const std::string& userId) const;  // an empty one when it isn't here
    void requestPlayerInfo(const std::string& userId);
    void parsePlayerInfo(const Reply& reply);  // 10231

  private:
    std::map<std::string, PlayerInfo> players;
};
