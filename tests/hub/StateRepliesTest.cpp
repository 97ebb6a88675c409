// What the replies leave in the globals, and the hub's rules that need no scene.
#include "data/level/LevelDefinitions.h"
#include "data/level/PlayerLevels.h"
#include "data/level/stageDetailInfo.h"
#include "engine/system/Settings.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Time.h"
#include "frame/globals/Build.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Social.h"
#include "frame/globals/Story.h"
#include "frame/services/GameHelper.h"
#include "hub/interface/HubButtons.h"
#include "hub/replies/StateReplies.h"
#include "net/Dispatcher.h"
#include "net/models/FriendLayout_UI_friendInfoClass.h"
#include "net/models/mailInfoClass.h"
#include "story/StoryTriggers.h"
#include "support/Game.h"
#include "tasks/TaskRules.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Texts = std::vector<std::string>;

// Feeds reply texts to readStateReply and compares the globals they leave, then tests rules that
// work on globals and settings alone. A reply is split at colons, and its first field is the
// request's number with a 1 behind it, so 2001 answers request 200. Several tests read replies one
// after another on purpose, because some globals are replaced, some merged and some kept when a
// later reply lacks them. The order of reads within a test therefore matters.
struct State : Game {
    static bool read(const std::string& text) { return readStateReply(Reply(text)); }

    // Each field holds its own number, unless it is given.
    static std::string player(size_t fields, const std::map<size_t, std::string>& given = {}) {
        // These two count towards fields, so player(41) ends with field 40. As the others hold
        // their own index, a value read from the wrong place shows up as the wrong number.
        Texts all{"2001", "1"};
        for (size_t i = 2; i < fields; ++i) all.push_back(given.contains(i) ? given.at(i) : std::to_string(i));
        return utils::strVecJoin(all, ":");
    }
};

TEST_F(State, ThePlayersFieldsGoWhereTheyBelong) {
    std::map<std::string, int> changes;
    // The name is captured by value because the loop variable is gone by the time an event
    // arrives.
    for (const char* look :
         {Events::AvatarChange, Events::AvatarFrameChange, Events::SkinChange, Events::ProfileThemeChange})
        scene().listen(look, [&changes, look](const EventData&) { ++changes[look]; });
    ASSERT_TRUE(read(player(41, {{9, "4.5"}, {10, "59999"}, {14, "12345"}, {20, "a,b"}, {25, "x"}})));

    // Most of the expected numbers are simply field positions: stars come from field 6, and the
    // bottle from field 40, the last one.
    EXPECT_THAT((std::vector{g_player_stars, g_player_gold, g_player_diamond, g_player_allStars, g_player_tool,
                             g_maxStamina, g_player_mapScore, g_player_staminaInBottle, g_player_challengeCombo}),
                ElementsAre(6, 7, 8, 11, 13, 16, 29, 40, -1));
    EXPECT_EQ(g_player_stamina, 4.5f);
    // 59999 milliseconds are cut to 59 seconds, not rounded to 60.
    EXPECT_EQ(g_player_nextStaminaRestoreSec, 59);
    EXPECT_FLOAT_EQ(g_player_rechargeMoney, 123.45f);
    EXPECT_THAT(g_visit_todayLike, ElementsAre("a", "b"));
    EXPECT_TRUE(g_endLess_power);

    cidCache = "7";
    // With 31 fields the reply ends at field 30. The theme and the bottle are then set to 0
    // instead of keeping their earlier values, and the 0 in field 20 means an empty list, not a
    // like by player 0.
    read(player(31, {{14, "12345"}, {20, "0"}, {28, "0"}}));  // an older server
    EXPECT_FLOAT_EQ(g_player_rechargeMoney, 12.345f);
    EXPECT_EQ(g_player_usingProfileTheme, "0");
    EXPECT_EQ(g_player_staminaInBottle, 0);
    EXPECT_THAT(g_visit_todayLike, IsEmpty());
    EXPECT_FALSE(g_endLess_power);
    // The avatar, frame and skin were the same in both replies and are announced once. The theme
    // went to its own value and then to 0, hence twice.
    EXPECT_EQ(changes, (std::map<std::string, int>{{Events::AvatarChange, 1},
                                                   {Events::AvatarFrameChange, 1},
                                                   {Events::SkinChange, 1},
                                                   {Events::ProfileThemeChange, 2}}))
        << "the older server knows no theme";

    // More milliseconds than a signed 32-bit integer can hold, so this fails if the field is read
    // as one.
    read(player(41, {{28, "2592000000"}}));  // thirty days
    EXPECT_TRUE(g_endLess_power);
}

TEST_F(State, AShortReplyWritesNothingAndStillCountsAsAnAnswer) {
    g_player_name = g_signedStatus = g_foodCollectorInfo = g_friend_inviteCode = g_player_todayRechargeInfo = "old";
    g_foodFestivalRewardInfo = {"old"};
    // Each text is refused as a whole. The player's has 30 fields, one fewer than the older
    // server's reply that is accepted above.
    const std::pair<std::string, int> cases[] = {
        {player(30), 200},
        {"9231:1:u:s:0,0", 923},
        {"8921:1:u:s:1:2:3:4:5:6:7:8:9", 892},
        {"5201:1:u:s:3:0:0:0:0:0:new:0:0:0", 520},
        {"9621:1:u:s:0:new:0:0:0", 962},
        {"10171:1:u:s:a:b:c:d", 1017},
    };
    for (const auto& [text, request] : cases) {
        EXPECT_FALSE(read(text)) << text;
        // The status is added even for a refused reply, and it is the last entry only until the
        // next read, so it is checked at once.
        EXPECT_EQ(g_severMsgStatus.back()->msgId, request);
    }
    EXPECT_THAT((Texts{g_player_name, g_signedStatus, g_foodCollectorInfo, g_friend_inviteCode,
                       g_player_todayRechargeInfo, g_foodFestivalRewardInfo.at(0)}),
                testing::Each("old"));
}

TEST_F(State, LevelsAreReplacedWholeAndProgressShopByShop) {
    const std::string level = "2&3&1&50&0&90&4,5&7&30&o&ma&mt&p&i&d&4001&abc&goals";
    // Three records arrive, one with an extra field, one as it stands and one with only two
    // fields, and a single level remains.
    read("3021:1:u:s:" + level + "&more|" + level + "|2&3");
    ASSERT_EQ(g_allStageLvlInfos.size(), 1u);
    const stageLvlInfoClass& first = *g_allStageLvlInfos[0];
    EXPECT_EQ(std::tie(first.lvlId, first.failType, first.customerInterval, first.resultValue, first.difficulty),
              std::tuple(3, "4,5", 7, -1, 1));

    // The same record, cut off before 4001. Here the second and third numbers change roles: 3 was
    // the level and 1 the difficulty above, while the challenge reads 1 as the level and 3 as the
    // difficulty.
    read("7201:1:u:s:0:4:0:" + level.substr(0, level.find("&4001")));
    const auto challenge = g_randomChallengeStageInfo.at(0);
    EXPECT_EQ(std::tie(challenge->stageId, challenge->lvlId, challenge->difficulty), std::tuple(2, 1, 3));
    // The empty last field clears the challenge's level, while the count of 9 is still taken over.
    read("7201:1:u:s:0:9:0:");
    EXPECT_THAT(g_randomChallengeStageInfo, IsEmpty());
    EXPECT_EQ(g_challenge_success, 9);

    // Shops are parted by dots. Shop 3 has no level list and is not kept, which leaves two.
    read("3061:1:u:s:1&500&a&b&c&1-2-1-1100-9.14&70&d&e&f&1-0-1.3&1&g&h&i");
    // Names shop 1 only: its currency goes from 500 to 600, and the entries of shop 14 stay.
    read("3061:0:u:s:1&600&a&b&c&1-3-1-1110-9");
    ASSERT_EQ(g_player_currencyInfo.size(), 2u);
    EXPECT_EQ(g_player_currencyInfo[0]->detail, "600");
    EXPECT_EQ(g_player_materialInfo[1]->detail, "e");
    EXPECT_EQ(g_playerStageLvlInfos.at(0)->stars, 3);
}

TEST_F(State, TheMailboxKeepsTheLastHundredThatAreStillGood) {
    const auto mail = [](int id, int secondsLeft, const std::string& end = "", const std::string& title = "t") {
        // The end is in milliseconds, while getNow counts seconds. A negative secondsLeft makes a
        // mail that has already run out, and the end parameter adds the optional field of
        // channels.
        return std::to_string(id) + "&" + title + "&c&n&0&d&" + std::to_string((utils::getNow() + secondsLeft) * 1000) +
               "&0&0&5&6&0&0&0&0&0&0" + end;
    };
    const auto kept = [](const Texts& mails) {
        // Mails are joined by dots, so none of their texts may contain one.
        read("1401:1:u:s:0:" + utils::strVecJoin(mails, "."));
        std::vector<int> ids;
        for (const auto& one : g_player_totalMail) ids.push_back(one->id);
        return ids;
    };
    cidCache = "3";
    // Mail 2 has run out, and so has 5, whose end is 9 milliseconds after the epoch. Mail 3 lists
    // channel 3 among others; mail 4 is for 13, which must not match 3 as a mere part of the text.
    EXPECT_THAT(kept({mail(1, 1), mail(2, -1), mail(3, 9, "&1,3"), mail(4, 9, "&13"), "5&t&c&n&0&d&9&0&0&5&6"}),
                ElementsAre(1, 3));
    EXPECT_EQ(std::pair(g_player_totalMail[0]->gold, g_player_totalMail[0]->diamond), std::pair(5, 6));

    Texts many;
    for (int id = 1; id <= 150; ++id) many.push_back(mail(id, 9));
    // Of ids 1 to 150 the last hundred are 51 to 150, so finding both ends and the right size is
    // enough.
    EXPECT_THAT(kept(many), testing::AllOf(testing::SizeIs(100), testing::Contains(51), testing::Contains(150)));
    EXPECT_THAT(kept({"0"}), IsEmpty());

    g_areaCode = "hk";
    // In this area only the mail titled welcome remains, and its title is replaced by the local
    // word.
    EXPECT_THAT(kept({mail(1, 9), mail(2, 9, "", "welcome")}), ElementsAre(2));
    EXPECT_EQ(g_player_totalMail[0]->title, "欢迎！");
}

TEST_F(State, FriendListsKeepTheirOddities) {
    const std::string nina = "7-Nina-3-2-500-p-4-1-9";
    read("5201:1:u:s:5:1-A-1-1-1&" + nina + "&8-Bo-x-1-1-q:" + nina + ":" + nina + ":12:0:CODE:0:7,8:3:undefined");
    // Has 0 where the first reply had its third list and undefined where it had 12. Both must
    // leave the earlier values standing: one application and 12 points.
    read("5201:1:u:s:5:1-A-1-1-1&" + nina + "&8-Bo-x-1-1-q:" + nina + ":0:undefined:0:CODE:undefined:7,8:3:0");
    ASSERT_EQ(g_friend_friendClass.size(), 2u);
    // Friends take the theme from the ninth part, 9 for Nina, and 0 if it is missing, as for Bo. A
    // request takes the eighth, so the same text gives 1 there. The entry with five parts is
    // dropped.
    EXPECT_EQ(g_friend_friendClass[0]->theme, "9");
    EXPECT_EQ(g_friend_friendClass[1]->theme, "0");
    EXPECT_EQ(g_friend_requestClass.at(0)->theme, "1");
    EXPECT_EQ(g_friend_applyFriendClass.size(), 1u);
    EXPECT_EQ(g_friend_receiveClass.size(), 2u);
    EXPECT_EQ(g_friend_point, 12);
    EXPECT_TRUE(g_friend_invitationUsed);
}

TEST_F(State, ActivitiesOpenByThemselvesOnlyFromTheFirstList) {
    read("8881:1:u:s:4,11:5.x.a.b.x.1.x.0");
    // The second list replaces the server's ids but not those that still have to open by
    // themselves.
    read("8881:1:u:s:7:0");
    EXPECT_THAT(g_mainRemainAppearActivity, ElementsAre("4", "11"));
    EXPECT_THAT(g_serverAppearActivityID, ElementsAre("7"));

    read("8881:1:u:s:4:4.x.a.b.x.77.x.1,5.x.a.b.x.88.x.0");  // the sign-in event is still locked
    // Taken from the sixth part of the entry for 4; the 88 in the same place of entry 5 is
    // ignored.
    EXPECT_EQ(g_activityUnlockTaskID, "77");
    EXPECT_THAT(g_mainRemainAppearActivity, IsEmpty());
    EXPECT_TRUE(g_rankWindowAppear);
}

TEST_F(State, TheDailySignInDecidesWhatGreetsThePlayer) {
    struct Case {
        Texts tasks;
        const char* today;
        const char* eventToday;
        int window;
        bool goesOn;
    };
    // Task 4003 without today's sign-in holds the player back; without that task things go on at
    // once. Once signed, the sign-in event comes next if task 77 is unlocked and the event is not
    // yet signed today. Where 77 is locked, the rank window takes its place.
    for (const Case& c :
         {Case{{"4003"}, "0", "0", OpenLayout::None, false},
          Case{{"4003", "77"}, "1", "0", OpenLayout::SignInEvent, true},
          Case{{"4003", "77"}, "1", "1", OpenLayout::None, true},
          Case{{"4003"}, "1", "0", OpenLayout::RankChange, true}, Case{{}, "0", "0", OpenLayout::None, true}}) {
        // Set anew in each round, because the reply writes into the same globals and a result
        // would leak into the next case.
        g_activityUnlockTaskID = "77";
        g_playerUnlockTaskList = c.tasks;
        g_activityTodaysigned = c.eventToday;
        g_finishSign = g_dailySignFinish = false;
        g_openSpecificLayout = OpenLayout::None;
        read(std::string("9231:1:u:s:1,0,0,0,0,0,0:") + c.today);
        EXPECT_EQ(std::pair(g_openSpecificLayout, g_dailySignFinish), std::pair(c.window, c.goesOn));
    }
}

TEST_F(State, StampsRankingsAndPurchasesAreTakenApart) {
    read("8921:1:u:s:d:159:a:b:e:c:ten:eleven:f:thirteen");
    // The digits of 159 become nine flags, with a 1 in the first, fifth and ninth place, and their
    // number, 3, is stored as well. The letters show that the fields arrive in another order than
    // they are kept.
    EXPECT_EQ(g_foodCollectorInfo, "a-b-c-d-e-f;1-0-0-0-1-0-0-0-1;thirteen;ten;3;eleven");

    read("9201:1:u:s:likes.a:b:c.d.e:f");
    // Only the first ranking loses the part before its dot; the third keeps its dots.
    EXPECT_THAT((Texts{g_greetRankInfo, g_starRankInfo, g_challengeRankInfo, g_mapScoreRankInfo}),
                ElementsAre("a", "b", "c.d.e", "0"));

    read("9621:1:u:s:0:today:0:0:0:samplePot-1,sampleSix-2");
    // The number behind each name is cut off.
    EXPECT_EQ(g_player_totalRechargeInfo, "samplePot,sampleSix");
    EXPECT_EQ(std::pair(g_bank_isPurchase, g_firstDiamdond_isPurcha), std::pair(1, 0));
}

TEST_F(State, TheShortcutLeadsToTheShopToGoOnWith) {
    g_player_shopOpened = "1,14";
    EXPECT_EQ(getContinueGameShop(), 14);  // never played
    // Winning level 40 leads from shop 1 to the next open shop, but shop 14 has none after it and
    // stays. A lost level 40 or a won level 12 keeps the player in shop 1.
    for (const auto& [shop, level, won, next] :
         {std::tuple{1, 40, true, 14}, {1, 40, false, 1}, {1, 12, true, 1}, {14, 40, true, 14}, {1, 0, false, 1}}) {
        // The keys begin with the player's id, so each player on a device has a shortcut of their
        // own.
        settings::setInt(g_userID + "lastPlayShop", shop);
        settings::setInt(g_userID + "lastPlayLvl", level);
        settings::setBool(g_userID + "lastPlaySuccess", won);
        EXPECT_EQ(getContinueGameShop(), next) << shop << "-" << level;
    }
}

TEST_F(State, ManyLikesAreCutNotRounded) {
    // From 10000 on, likes are shown in ten-thousands with one decimal: 10999 is 1.0999 and
    // becomes 1.0, where rounding would give 1.1.
    for (const auto& [likes, word] : {std::pair{9999, "9999"}, {10999, "1.0万"}, {123456, "12.3万"}})
        EXPECT_EQ(getGreetNumWord(likes), word);
}

TEST_F(State, AStoryTaskIsDueWhenItsTriggerIsMet) {
    readPlayerStageLvlInfoToMemo("5-1-1,6-0-1", 1);
    g_currentLayout = "choosePartLayout";
    g_player_allStars = 10;
    const auto isDue = [](int id, const char* trigger, const char* detail, int map = -1) {
        g_allStoryTaskInfos = {std::make_shared<StoryTaskGeneralInfo>(
            StoryTaskGeneralInfo{.ID = id, .type = map, .triggerCondition = trigger, .triggerDetail = detail})};
        // Task 7 has no definition here and must be passed over without hiding the one under test.
        g_storyTaskList = "7," + std::to_string(id);
        return !dueStoryTasks().empty();
    };
    EXPECT_TRUE(isDue(1, "5", "1-5"));
    // Shop 1 has level 5 won and level 6 not. A detail without a level, or a task tied to map 2,
    // is not due either.
    EXPECT_FALSE(isDue(1, "5", "1-6"));
    EXPECT_FALSE(isDue(1, "5", "1"));
    EXPECT_FALSE(isDue(1, "5", "1-5", 2));
    // The stars only have to reach the number: 10 are enough for 10.
    EXPECT_TRUE(isDue(1, "8", "10"));
    EXPECT_FALSE(isDue(1, "8", "11"));
    EXPECT_FALSE(isDue(1, "6", "mainScene"));
    EXPECT_TRUE(isDue(1, "6", "choosePartLayout-1-5"));
    EXPECT_FALSE(isDue(1015, "6", "choosePartLayout-1-5"));  // it would start a level, without stamina
    // Less than a whole point counts as no stamina, so the task may now come.
    g_player_stamina = 0.5f;
    EXPECT_TRUE(isDue(1015, "6", "choosePartLayout-1-5"));
    // The layout still fits, but the detail names shop 1 and the player is now in 14.
    g_game_stage = 14;
    EXPECT_FALSE(isDue(1015, "6", "choosePartLayout-1-5"));
}

}  // namespace
