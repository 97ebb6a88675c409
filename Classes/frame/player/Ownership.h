// Yes-or-no questions about the player: what is owned, passed, bought, liked and done.
#pragma once

#include <string>
#include <string_view>

bool isSkinUnlocked(std::string_view skin);
bool isPetUnlocked(std::string_view pet);
bool isPetUsing(std::string_view pet);
bool isOwnAvatar(int avatar);
bool isOwnAvatarFrame(int frame);
bool isOwnCustomer(std::string_view customer);
bool isOwnCustomer(int customer);
bool isOwnProfileTheme(std::string_view theme);
bool findPalyerGotDecoTile(int tile);

bool isLevelPassed(int stage, int level);
bool taskFinish(std::string_view task);  // features open with story tasks
int getTutorialSceneID(int tutorial);    // where it begins; -1 for an unknown one

bool isGoodsPurchased(std::string_view goods);  // for money
bool isGoodsPurchasedToday(std::string_view goods);

bool hasLikedPlayer(std::string_view userID);  // today
void setLikedPlayer(const std::string& userID);
bool isFriend(std::string_view userID);

// What the level chooser still loads: while something is there, it doesn't open.
void loadPartInfo(int id);
void finishPartInfo(int id);
