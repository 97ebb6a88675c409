// The update of the game's files, from the stand-in's host, and all that can go wrong with it.
#include <sys/resource.h>

#include <csignal>

#include "engine/network/Http.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "frame/basics/Texts.h"
#include "login/ResourceList.h"
#include "login/SingleLoadingBarLayout_UI.h"
#include "support/StartedGame.h"

namespace {

namespace fs = std::filesystem;

// Runs the update from the list of files to the open login, against a host told by command() to
// damage, cut, stall or withhold what it serves. The fixture leaves one file good, one damaged and
// one missing. A test launches, confirms the update window and then calls expectWholeSet() or
// expectFailureOf(), which judge by the files on disk and by clientMD5Info, the setting that is
// filled only once the whole set is there. After a failure the button of the tips window starts
// the update anew, so it must be confirmed again.
constexpr const char* UpdateWindow = "loadingBarLayout/needUpdateWindow";
constexpr size_t Kilobyte = 1024;

class Update : public StartedGame {
  protected:
    // The body may use wanted although it is declared further down, since member initializers run
    // before the body of the constructor.
    Update() {
        for (const auto& [name, content] : wanted) offered.put(name, content);
        folder.put("good.txt", wanted.at("good.txt"));  // from when downloads had no folder of their own
        folder.put("downloads/damaged.txt", "not what it was");
    }

    void confirm() { tapWhenShown(std::string(UpdateWindow) + "/confirmBtn"); }

    void expectWholeSet() {
        // An ASSERT in a helper leaves only the helper, and the test that called it goes on.
        ASSERT_TRUE(untilShown(Notices));
        for (const auto& [name, content] : wanted) {
            // The comparison is made inside EXPECT_TRUE so that a mismatch prints the file's name
            // and not hundreds of kilobytes of content.
            EXPECT_TRUE(files::read(name) == content) << name;
            EXPECT_FALSE(fs::exists(downloads + name + ".tmp")) << name;
        }
        EXPECT_NE(settings::getText("clientMD5Info"), "");
    }

    // The window names the file, nothing is taken for good, and its button starts anew.
    void expectFailureOf(const std::string& name) {
        ASSERT_TRUE(untilShown("tipsLayout"));
        EXPECT_TRUE(sees(name + "; ")) << tree();
        EXPECT_FALSE(fs::is_regular_file(downloads + name));
        // An empty value means that nothing is remembered as checked, so the next start has to
        // look again.
        EXPECT_EQ(settings::getText("clientMD5Info"), "");
        EXPECT_FALSE(shows(Notices));
    }

    const std::string downloads = AssetsMgr::downloadFolder();
    std::map<std::string, std::string> wanted{{"good.txt", "as it should be"},
                                              {"damaged.txt", std::string(100 * Kilobyte, 'd')},
                                              {"deep/missing.txt", std::string(300 * Kilobyte, 'm')}};
};

TEST_F(Update, FetchesWhatIsDamagedOrMissingAndChecksNothingNextTime) {
    launch();
    ASSERT_TRUE(untilShown(UpdateWindow));
    // 100K for the damaged file and 300K for the missing one. good.txt is found in the folder
    // above the downloads and adds nothing.
    EXPECT_TRUE(sees("400K"));
    confirm();
    expectWholeSet();
    EXPECT_FALSE(shows("LoadingBarLayout"));
    EXPECT_FALSE(shows("loadLabel"));
    enterTown();

    launch();
    ASSERT_TRUE(untilShown(Notices));
    // Request 8 asks for the list. The count runs over both starts, so 1 means that the second did
    // not ask again.
    EXPECT_EQ(timesAsked(8), 1);

    // The host's copy and the expected content change together, and the window must come back
    // although the last set was remembered as checked.
    offered.put("good.txt", wanted["good.txt"] = "a new edition");
    launch();
    confirm();
    expectWholeSet();
}

TEST_F(Update, TheBarMovesWithEachFile) {
    command("file deep/missing.txt stalled 1");
    launch();
    confirm();
    ASSERT_TRUE(until([&] { return shows("loadLabel") && node<Label>("loadLabel").text() != "0%"; }));
    const float share = std::stof(node<Label>("loadLabel").text()) / 100;
    // With the damaged file done, 100 of 400K are there, which is 0.25. The other file stalls
    // partway: half of its 300K would make 250 of 400K, or 0.625, just under the upper bound.
    EXPECT_GE(share, 0.25f);
    EXPECT_LT(share, 0.63f) << "more than the whole file and half of the other";
    // The bar has to show the same share as the label, measured against the width of the full bar.
    const float width = node("LoadingBarLayout/loadSv").width();
    EXPECT_NEAR(width / node("LoadingBarLayout/loading").boundingBox().width, share, 0.01);
}

TEST_F(Update, WhoeverDeclinesLeavesTheGame) {
    launch();
    tapWhenShown(std::string(UpdateWindow) + "/cancelBtn");
    EXPECT_TRUE(director::ended());
    // Declining must leave the old file as it was, damaged or not.
    EXPECT_EQ(files::read("damaged.txt"), "not what it was");
}

class SpoiltDownload : public Update, public testing::WithParamInterface<const char*> {};

TEST_P(SpoiltDownload, IsTriedFourTimesAndThenLeavesAWayOn) {
    // Seven spoilt answers are used up as four and three. The first confirmation spends four tries
    // and gives up; after the second, three more fail and the fourth brings the file.
    command(std::string("file damaged.txt ") + GetParam() + " 7");
    launch();
    confirm();
    expectFailureOf("damaged.txt");

    tap("tipsLayout/confirmBtn");  // three more are spoilt
    play(0.1f);
    confirm();
    expectWholeSet();
}

// The parameter itself becomes the last part of the test's name, so a failure tells which kind of
// damage it was.
INSTANTIATE_TEST_SUITE_P(, SpoiltDownload, testing::Values("damaged", "cut", "missing"),
                         [](const auto& info) { return info.param; });

TEST_F(Update, AFolderThatCannotBeWrittenLeavesAWayOn) {
    folder.put("downloads/deep", "a file where the folder belongs");  // unlike a folder's rights, this stops any user
    launch();
    confirm();
    expectFailureOf("deep/missing.txt");

    // With the obstacle gone, the button must be enough to go on without another launch.
    fs::remove(downloads + "deep");
    tap("tipsLayout/confirmBtn");
    play(0.1f);
    confirm();
    expectWholeSet();
}

TEST_F(Update, AFullDiskLeavesNoHalfFile) {
    rlimit room{};
    getrlimit(RLIMIT_FSIZE, &room);
    // 200K lies between the two files, so the one of 100K can be written and the one of 300K
    // cannot. The hard limit stays as it was; otherwise an ordinary process could not raise the
    // soft one again.
    const rlimit little{200 * Kilobyte, room.rlim_max};
    // By default this signal ends the process. When it is ignored, the write past the limit fails
    // with an error that the game can handle.
    std::signal(SIGXFSZ, SIG_IGN);
    launch();
    setrlimit(RLIMIT_FSIZE, &little);
    confirm();
    expectFailureOf("deep/missing.txt");
    // This line is reached even when the helper above fails, because its ASSERT returns only from
    // the helper.
    setrlimit(RLIMIT_FSIZE, &room);

    tap("tipsLayout/confirmBtn");
    play(0.1f);
    confirm();
    expectWholeSet();
}

TEST_F(Update, AGameEndedInTheMiddleFinishesAtTheNextStart) {
    command("file deep/missing.txt stalled 1");
    launch();
    confirm();
    const std::string half = downloads + "deep/missing.txt.tmp";
    // Waits for the exact middle: one file complete, the other begun with some bytes under its
    // temporary name.
    ASSERT_TRUE(until([&] {
        return files::read("damaged.txt") == wanted["damaged.txt"] && fs::exists(half) && fs::file_size(half) > 0;
    }));
    EXPECT_FALSE(fs::exists(downloads + "deep/missing.txt"));

    launch();
    ASSERT_TRUE(untilShown(UpdateWindow));
    // The damaged file was finished before the end and is not counted again. The unfinished one
    // counts with its full 300K, with nothing taken off for the bytes already fetched.
    EXPECT_TRUE(sees("300K"));
    // The planted leftover must not find its way into the finished file.
    folder.put("downloads/deep/missing.txt.tmp", "what a killed game couldn't clear away");
    confirm();
    expectWholeSet();
}

TEST_F(Update, ADownloadThatStandsStillOpensTheLoginOnlyWhenAllIsThere) {
    // The count of 2 lets the download stall in both starts.
    command("file deep/missing.txt stalled 2");
    launch();
    confirm();
    // This log line shows that the game has looked for the file and not found it; only then does
    // the second without a login prove something.
    ASSERT_TRUE(until([&] { return logged().find("0318 file not exist  deep/missing.txt") != std::string::npos; }));
    play(1);
    EXPECT_FALSE(shows(Notices));

    launch();
    confirm();
    // The file is put in place by hand while its download stands still, so the login opens because
    // of what is on disk.
    folder.put("downloads/deep/missing.txt", wanted.at("deep/missing.txt"));
    ASSERT_TRUE(untilShown(Notices));
    EXPECT_FALSE(shows("LoadingBarLayout"));
}

TEST_F(Update, AListThatNeverComesLeavesAWayOn) {
    // Only one answer is lost, so the button of the tips window gets its list on the second
    // request.
    command("next 8 lost");
    launch();
    tapWhenShown("tipsLayout/confirmBtn");
    play(0.1f);
    confirm();
    expectWholeSet();
}

TEST_F(Update, ANewNativeLibraryAsksForARestart) {
    offered.put("libGame.so", wanted["libGame.so"] = "no code at all");
    launch();
    confirm();
    ASSERT_TRUE(untilSeen("本次更新需要重新启动游戏"));
    EXPECT_FALSE(shows(Notices));
    // After the restart the new library is in place and the game goes on to the notices, with no
    // second update to confirm.
    tap("tipsLayout/confirmBtn");
    expectWholeSet();
}

TEST_F(Update, AHostileListTouchesNothingOutsideTheFolder) {
    const TemporaryFolder outside;
    outside.put("x", "somebody else's");
    // The folder's path ends in a slash, so parent_path() takes off the slash and filename() gives
    // the folder's own name.
    const std::string beside = "../" + fs::path(outside.path).parent_path().filename().string();
    const std::string good = "damaged.txt&&" + files::md5OfFile(offered.path + "damaged.txt") + "&&102400";
    std::string entries;
    for (const std::string& name : {beside + "/x", beside + "/y", outside.path + "x", "deep/../" + beside + "/x",
                                    std::string("..\\x"), std::string()})
        entries += name + "&&0123456789abcdef0123456789abcdef&&9999,";

    command("answer 8 81:1:" + entries);
    launch();
    // The second part of the list may be said only after the request for it has been answered with
    // the first.
    ASSERT_TRUE(until([&] { return timesAsked(8) == 1; }));
    command("say 81:2:" + good);
    ASSERT_TRUE(untilShown(UpdateWindow));
    // Each of the six entries would add 9999 bytes, nearly 10K, so exactly 100K shows that none of
    // them was taken up.
    EXPECT_TRUE(sees("100K"));
    confirm();
    ASSERT_TRUE(untilShown(Notices));
    EXPECT_EQ(files::read(outside.path + "x"), "somebody else's");
    // Only x is there, so the entry that names y has not created a file either.
    EXPECT_EQ(std::distance(fs::directory_iterator(outside.path), {}), 1);
}

// However it is spelt: what the game and the stand-in save is there afterwards, and is the player's.
TEST_F(Update, AListReachesNothingThatIsThePlayersOwn) {
    const std::string own = R"({"owner":"the player"})", planted = R"({"owner":"the server"})";
    const std::string names[]{"settings.json", "server/players.json", "MeetIntown_share.png"};
    for (const std::string& name : names) {
        folder.put(name, own);
        offered.put(name, planted);
    }
    std::string entries;
    // Hash and size are those of the planted content, so a fetched file would pass the check and
    // only the place it is written to can protect the player's own.
    for (const char* name : {"settings.json", "./server/players.json", ".//MeetIntown_share.png",
                             "server/../settings.json", "downloads/../../settings.json"})
        entries += std::string(name) + "&&" + files::md5(planted) + "&&" + std::to_string(planted.size()) + ",";

    // The first round serves none of the files and ends in the tips window; the second serves them
    // and gets to the notices. Requests add up over the rounds, hence 1 and then 2.
    for (const bool served : {false, true}) {
        command("answer 8 81:1:" + entries);
        for (const std::string& name : names) command("file " + name + " missing " + (served ? "0" : "99"));
        launch();
        ASSERT_TRUE(until([&] { return timesAsked(8) == (served ? 2 : 1); }));
        command("say 81:2:");
        confirm();
        ASSERT_TRUE(untilShown(served ? Notices : "tipsLayout"));
        // Read again from disk, since the values in memory would hide a file that had been
        // replaced.
        settings::reload();
        EXPECT_EQ(settings::getText("owner"), "the player");
        for (const char* name : {"server/players.json", "MeetIntown_share.png"})
            EXPECT_EQ(files::read(folder.path + name), own) << name;
    }
}

TEST_F(Update, AFileLargerThanThePlayerAgreedToIsNotKept) {
    const std::string md5 = files::md5(wanted.at("deep/missing.txt"));
    // The hash is right and only the size is wrong, 1000 bytes for a file of 307200, so nothing
    // but the size can turn it away.
    command("answer 8 81:1:deep/missing.txt&&" + md5 + "&&1000");
    launch();
    ASSERT_TRUE(until([&] { return timesAsked(8) == 1; }));
    command("say 81:2:");
    ASSERT_TRUE(untilShown(UpdateWindow));
    EXPECT_TRUE(sees("1K"));
    confirm();
    expectFailureOf("deep/missing.txt");
}

TEST_F(Update, TheHostRefusesANameLongerThanAnyFiles) {
    int status = 0;
    const std::string host = "http://127.0.0.1:" + std::to_string(server().gatePort());
    // Common file systems allow 255 bytes for a name, so 300 make even the look for such a file
    // fail. The host must still reply.
    const HttpRequest request =
        httpGet(host + "/dev/101/" + std::string(300, 'x'), [&](const HttpReply& reply) { status = reply.status; });
    ASSERT_TRUE(until([&] { return status != 0; }));
    EXPECT_EQ(status, 404);
}

TEST_F(Update, FilesThatWereNeverCheckedAreNotRememberedAsGood) {
    command("answer 1 11:2");  // a game that is turned away may still log in
    launch();
    ASSERT_TRUE(untilShown(UpdateWindow));
    // The login comes from the server while the update window is still unanswered, so the town is
    // reached with the files unchecked.
    command("say 311:1:7000001:1");
    ASSERT_TRUE(untilInTown());
    EXPECT_EQ(settings::getText("clientMD5Info"), "");
}

TEST(ResourceList, KeepsTheLaterOfTwoEntriesAndSkipsWhatCannotBeRead) {
    // "short" lacks a size, "odd" has one that is no number, "less" a negative one, and two of the
    // parts hold no entry. The later "a" replaces the earlier, and its size needs more than 32
    // bits.
    const AssetsMap files =
        readResourceList({"1:a&&aa&&1,short&&bb,odd&&cc&&many,", "2:", "alone", "3:a&&dd&&5000000000,less&&ee&&-1"});
    ASSERT_EQ(files.size(), 1u);
    EXPECT_EQ(files.at("a").md5, "dd");
    EXPECT_EQ(files.at("a").size, 5'000'000'000u);
}

TEST(ResourceList, TellsSizesCutNotRounded) {
    // 300000 / 1024 is 292.97 and reads 293K, and one byte short of a megabyte still reads 1024K.
    // From 1048576 on the unit is M with two decimals: 5000000000 / 1048576 is 4768.3716, which
    // reads 4768.37M.
    const std::pair<int64_t, const char*> sizes[] = {{0, "0K"},
                                                     {300'000, "293K"},
                                                     {1'048'575, "1024K"},
                                                     {1'048'576, "1.00M"},
                                                     {1'101'005, "1.05M"},
                                                     {5'000'000'000, "4768.37M"}};
    for (const auto& [bytes, text] : sizes) EXPECT_EQ(downloadSizeText(bytes), text);
    // Speeds are given in thousands already and drop their fraction, so 1999 is still 1M/s.
    EXPECT_EQ(downloadSpeedText(999.9f), "999K/s");
    EXPECT_EQ(downloadSpeedText(1999), "1M/s");
}

TEST_F(Game, AFailedDownloadNamesThreeFilesAndCountsTheRest) {
    const std::string heading = getStartLanTextByCode("gui_ResDownloadFailedTips1") + "\n";
    // The file with 1 is left out of the names, while those with 2, 3 and 4 count as failed here
    // and below.
    EXPECT_EQ(failedFilesText({{"a", 1}, {"b", 4}, {"c", 2}}), heading + "b; c; ");
    // The number at the end is that of all failed files, 5, including the three already named.
    EXPECT_EQ(failedFilesText({{"a", 2}, {"b", 4}, {"c", 2}, {"d", 3}, {"e", 2}}), heading + "a; b; c; 等，共5个文件");
}

}  // namespace
