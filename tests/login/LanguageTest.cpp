// Choosing a language whose pack must be fetched first.
#include "engine/system/Settings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Build.h"
#include "frame/globals/Screens.h"
#include "hub/MainScene.h"
#include "login/LanguageLayout.h"
#include "support/StartedGame.h"

namespace {

constexpr const char* Pack = "wordsLan3.json";
constexpr const char* DownloadWindow = "LanguageLayout/downloadWindowLayout";

class Language : public StartedGame {
  protected:
    Language() : StartedGame(true) {
        // The progress text is built from this size: 4096 bytes read as 4KB, so a download that
        // stalls halfway shows 2KB/4KB.
        offered.put(Pack, std::string(4096, ' '));
        offered.put("wordsLan2.json", "{}");
    }

    void openInTown() {
        launch();
        enterTown();
        dismissPopups();
        LanguageLayout::open();
    }
    void chooseEnglish() {
        play(1);
        scrollTo("sv/item3");
        tap("sv/item3");
        tap("LanguageLayout/content/confirmBtn");
    }
    bool has(const char* file) const { return std::filesystem::exists(AssetsMgr::downloadFolder() + file); }
    testing::AssertionResult untilTip(const char* key) { return untilSeen(getStartLanTextByCode(key)); }
};

TEST_F(Language, APackIsFetchedOnDemandAndTheTownComesBackInIt) {
    openInTown();
    EXPECT_FALSE(has(Pack));
    chooseEnglish();
    ASSERT_TRUE(untilTip("gui_DownloadSuccess"));
    EXPECT_TRUE(has(Pack));
    // The host offers this pack too, so its absence shows that only the chosen one was fetched.
    EXPECT_FALSE(has("wordsLan2.json"));
    // Fetching alone must not switch the language; the code changes no earlier than the next
    // confirmation.
    EXPECT_EQ(g_languageCode, Chinese);

    tap("LanguageLayout/content/confirmBtn");
    play(0.5f);
    ASSERT_TRUE(untilInTown());
    dismissPopups();
    EXPECT_TRUE(isFree());
    EXPECT_TRUE(sees("Friends"));

    launch();
    ASSERT_TRUE(untilSeen("Welcome"));
}

TEST_F(Language, APackThatFailsOrIsCalledOffChangesNothing) {
    openInTown();
    command(std::string("file ") + Pack + " damaged 3");
    chooseEnglish();
    ASSERT_TRUE(untilTip("gui_DownloadFailed2"));
    EXPECT_FALSE(shows(DownloadWindow));

    // The count covers both attempts below: the first is ended by the close button, the second by
    // removing the layout.
    command(std::string("file ") + Pack + " stalled 2");
    tap("LanguageLayout/content/confirmBtn");
    ASSERT_TRUE(untilSeen("2KB/4KB"));
    tap(std::string(DownloadWindow) + "/closeBtn");
    EXPECT_FALSE(shows(DownloadWindow));
    // The half file is cleared away some time after the window closes, so this waits instead of
    // checking at once.
    ASSERT_TRUE(until([&] { return !has("wordsLan3.json.tmp"); }));

    tap("LanguageLayout/content/confirmBtn");
    ASSERT_TRUE(untilSeen("2KB/4KB"));
    node("LanguageLayout").removeFromParent();  // as when its scene goes
    ASSERT_TRUE(until([&] { return !has("wordsLan3.json.tmp"); }));
    EXPECT_FALSE(has(Pack));
    EXPECT_EQ(settings::getText("DownLoadedLan"), "0");
}

TEST_F(Language, AnOverseasBuildAsksOnceBeforeTheNotices) {
    g_isOverseas = 1;
    settings::setInt("UsingLanCode", Chinese);
    launch();
    ASSERT_TRUE(untilShown("LanguageLayout"));
    EXPECT_FALSE(shows(Notices));
    chooseEnglish();
    ASSERT_TRUE(untilTip("gui_DownloadSuccess"));
    tap("LanguageLayout/content/confirmBtn");
    EXPECT_TRUE(untilSeen("Welcome"));
    enterTown();

    launch();
    ASSERT_TRUE(untilShown(Notices));
    EXPECT_FALSE(shows("LanguageLayout"));
}

}  // namespace
