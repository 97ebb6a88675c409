// From the first picture to the town.
#include "engine/system/Settings.h"
#include "net/Message.h"
#include "support/StartedGame.h"

using testing::HasSubstr;
using testing::Not;

TEST_F(StartedGame, TheFirstStartTakesOneTapAndTheSecondLogsInByItself) {
    launch();
    closeNotices();
    EXPECT_THAT(lastAsked(1), testing::EndsWith(":0:null"));
    tapWhenShown(AccountButton);
    tapWhenShown(BeginButton);
    ASSERT_TRUE(untilInTown());
    const std::string user = g_userID;

    launch();
    closeNotices();
    ASSERT_TRUE(untilShown(BeginButton));
    EXPECT_FALSE(shows(AccountButton));
    tapWhenShown(BeginButton);
    ASSERT_TRUE(untilInTown());
    EXPECT_EQ(g_userID, user);
    EXPECT_EQ(timesAsked(15), 2);
}

TEST_F(StartedGame, NoSecretIsLogged) {
    for (int start = 0; start < 2; ++start) {
        launch();
        enterTown();
        ASSERT_THAT(logged(), HasSubstr("msg consumed:151"));
        for (const std::string& secret : {g_token, g_RMID, g_AESKey}) {
            ASSERT_GT(secret.size(), 8u);
            EXPECT_EQ(logged().find(secret), std::string::npos) << secret;
        }
    }
}
