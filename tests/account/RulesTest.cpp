// Phone numbers, passwords, ages, a platform's answer, and the device's list of accounts.
#include "account/AccountRules.h"
#include "account/StoredAccounts.h"
#include "support/Game.h"

using testing::ElementsAre;

// The lengths allowed are 8 to 16: the good ones have exactly these, and among the bad are one of
// 7 and one of 17.
TEST(AccountRules, APasswordHasAllThreeKindsAndNothingElse) {
    for (const char* good : {"Abcdefg1", "Abcdefg123456789"}) EXPECT_TRUE(ZuvoLogin_judgeSpeciasymbol(good)) << good;
    for (const char* bad :
         {"abcdefg1", "ABCDEFG1", "Abcdefgh", "Abcdef1", "Abcdefg1234567890", "Abcd efg1", "Abcdefg1_", "Abcdefg1茶"})
        EXPECT_FALSE(ZuvoLogin_judgeSpeciasymbol(bad)) << bad;
}

TEST(AccountRules, OneIsOfAgeFromTheDayAfterThe18thBirthday) {
    // Months count from 0 and years from 1900, so this is 20 October 2025.
    const std::tm today{.tm_mday = 20, .tm_mon = 9, .tm_year = 125};
    const struct {
        const char* number;
        int years;
        bool adult;
    } cases[] = {
        {"000000200710190000", 18, true},  {"000000200710200000", 18, false},  {"000000200709300000", 18, true},
        {"000000200711010000", 18, false}, {"000000200612310000", 19, true},   {"000000200801010000", 17, false},
        {"0000002020010", 2025, true},     {"000000x02001010000", 2025, true},
    };
    for (const auto& c : cases) {
        const AgeByNumber age = ageByIdentityNumber(c.number, today);
        EXPECT_EQ(std::pair(age.years, age.adult), std::pair(c.years, c.adult)) << c.number;
    }
}

TEST(AccountRules, APlatformsAnswerBecomesARequestWhoseFieldsCantShift) {
    const struct {
        std::string members;
        int id;
        const char* body;
    } cases[] = {
        {R"("loginPlatId":7,"authorizationCode":"c","accessToken":"t","userName":"Ann","email":"a.b")", 34,
         "u1:c:t:Ann:a&b"},
        {R"("loginPlatId":3,"ageRange":2,"userName":7)", 35, "u1:::::2"},
        {R"("loginPlatId":15,"userName":"A:nn")", 40, "u1:::A：nn:"},
        {R"("loginPlatId":7,"accessToken":"t:t")", 0, ""},
        {R"("loginPlatId":5)", 0, ""},
        {"no json", 0, ""},
    };
    for (const auto& c : cases) {
        const ChannelRequest request = channelRequestFor(R"({"userIdentifier":"u1",)" + c.members + "}");
        EXPECT_EQ(request.id, c.id) << c.members;
        EXPECT_EQ(request.body, c.body);
    }
}

TEST_F(Game, TheDeviceKeepsTheLastThreeAccountsThatFitItsList) {
    // D pushes out A. The second C keeps its place but becomes the most recent, and the last three
    // names are refused.
    for (const std::string account : {"A", "B", "C", "D", "C", "E,F", "allAccount", ""}) {
        g_RMID = "session" + account;
        rememberAccount(account);
    }
    EXPECT_THAT(storedAccounts(), ElementsAre("B", "C", "D"));
    EXPECT_EQ(getRecentlyLoginAccount(), "C");
    EXPECT_EQ(sessionOfAccount("D"), "sessionD:u");
}
