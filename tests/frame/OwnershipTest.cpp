/*
 * What a player owns, has bought, passed or liked is kept in global lists and texts, and the
 * functions here answer yes or no from them. The tests fill these globals, ask, and look above all
 * for false matches, where one id is part of another. Some lists are cleared at the end, as they
 * would otherwise reach the tests that run later in the same process.
 */
#include "frame/player/Ownership.h"

#include "data/ActivityButtons.h"
#include "data/level/PlayerLevels.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Social.h"
#include "frame/globals/TownMap.h"
#include "net/models/FriendLayout_UI_friendInfoClass.h"

TEST(Ownership, IdsMatchWhole) {
    // Each text is paired with the function that reads it, so that one set of checks serves all
    // seven. Those that take a string get the number converted.
    const std::pair<std::string*, std::function<bool(int)>> questions[] = {
        {&g_player_ownedSkin, [](int id) { return isSkinUnlocked(std::to_string(id)); }},
        {&g_player_ownedPets, [](int id) { return isPetUnlocked(std::to_string(id)); }},
        {&g_player_usingPet, [](int id) { return isPetUsing(std::to_string(id)); }},
        {&g_player_ownedProfileTheme, [](int id) { return isOwnProfileTheme(std::to_string(id)); }},
        {&g_player_ownedAvatar, isOwnAvatar},
        {&g_player_ownedAvatarFrame, isOwnAvatarFrame},
        {&g_player_ownedCustomer, [](int id) { return isOwnCustomer(id); }},
    };
    // Entries are compared as text: "05" is not 5.
    g_playerOwnedDecoTiles = {"05", "3"};
    EXPECT_TRUE(findPalyerGotDecoTile(3));
    EXPECT_FALSE(findPalyerGotDecoTile(5));
    for (const auto& [list, owns] : questions) {
        EXPECT_FALSE(owns(3));
        *list = "05,3,12";
        EXPECT_TRUE(owns(3));
        // 1 is only part of "12", 5 is not "05", and 0 is not in the list.
        for (const int id : {1, 5, 0}) EXPECT_FALSE(owns(id));
        *list = "0";
    }
}

TEST(Ownership, ATutorialBeginsInTheSceneOfItsFirstStep) {
    for (const auto& [tutorial, scene] : {std::pair{3, 1}, {7, 2}, {7, 5}})
        g_guildData.push_back(std::make_shared<GuildClass>(GuildClass{.ID = tutorial, .sceneID = scene}));
    // Two records have tutorial 7, and the first decides. One without a record gives -1.
    EXPECT_EQ(getTutorialSceneID(7), 2);
    EXPECT_EQ(getTutorialSceneID(4), -1);
    g_guildData.clear();
}

TEST(Ownership, PurchasesAreFoundInEveryRecord) {
    // In these records the id ends at the dot, so 101 is found. In the text below it the whole
    // entry counts, and "104.1" is not a purchase of 104.
    g_rechargeRec = {"101.20230501", "", "102"};
    g_player_rechargeInfo = "103,104.1";
    g_player_todayRechargeInfo = "0";
    for (const char* goods : {"101", "102", "103"}) EXPECT_TRUE(isGoodsPurchased(goods)) << goods;
    // The empty id is refused although there is an empty record, and so is "0", which stands in
    // today's text when nothing was bought; "10" is only the beginning of other ids.
    for (const char* goods : {"", "0", "10", "104"}) EXPECT_FALSE(isGoodsPurchased(goods)) << goods;

    EXPECT_FALSE(isGoodsPurchasedToday("0"));
    g_player_todayRechargeInfo = "101.x,,102";
    for (const char* goods : {"101", "102"}) EXPECT_TRUE(isGoodsPurchasedToday(goods)) << goods;
    for (const char* goods : {"", "x", "103"}) EXPECT_FALSE(isGoodsPurchasedToday(goods)) << goods;
}

TEST(Ownership, ALevelIsPassedWithItsFirstStar) {
    const auto played = [](int stage, int level, int stars) {
        return std::make_shared<PlayerStageLvlInfo>(PlayerStageLvlInfo{.stage = stage, .level = level, .stars = stars});
    };
    g_playerStageLvlInfos = {played(1, 13, 0), played(2, 13, 1)};
    EXPECT_FALSE(isLevelPassed(1, 13));
    EXPECT_TRUE(isLevelPassed(2, 13));
    // Stage 2 has a record for level 13 only; the 1 in it must not count as level 1.
    EXPECT_FALSE(isLevelPassed(2, 1));
    g_playerStageLvlInfos.clear();
}

TEST(Ownership, KnowsFriendsAndLikes) {
    g_friend_friendClass = {std::make_shared<FriendLayout_UI_friendInfoClass>()};
    g_friend_friendClass[0]->userID = "u7";
    EXPECT_TRUE(isFriend("u7"));
    EXPECT_FALSE(isFriend("u"));
    g_friend_friendClass.clear();

    EXPECT_FALSE(hasLikedPlayer("u7"));
    setLikedPlayer("u7");
    // Liking twice leaves one entry.
    setLikedPlayer("u7");
    EXPECT_TRUE(hasLikedPlayer("u7"));
    EXPECT_EQ(g_visit_todayLike.size(), 1u);
    g_visit_todayLike.clear();
}
