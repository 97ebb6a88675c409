// What runs beside the screens: atlases, languages, downloads, sounds, notices.
#include "engine/base/Clock.h"
#include "engine/nodes/Label.h"
#include "engine/sound/Audio.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "frame/globals/Screens.h"
#include "frame/services/AssetsMgr.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/CommonLoadingLayout.h"
#include "frame/windows/NotificationLayer.h"
#include "frame/windows/Popups.h"
#include "frame/windows/TipsLayout.h"
#include "support/Game.h"
#include "support/LoopbackServer.h"

using testing::ElementsAre;

namespace {

struct Assets : Game {
    // The announced checksum and size are those of the name itself, because the server below sends
    // a file's name as its content.
    static AssetsMap info(std::initializer_list<std::string> names) {
        AssetsMap files;
        for (const std::string& name : names) files[name] = {name, files::md5(name), name.size()};
        return files;
    }
    static std::vector<std::string> names(const AssetsMap& files) {
        std::vector<std::string> names;
        for (const auto& [name, file] : files) names.push_back(name);
        return names;
    }
};

// Offers each file with its own name as content; what is listed in `damaged` or `swollen` comes so many times
// as something else, or with more behind it.
struct Downloads : Assets {
    LoopbackServer files{[this](LoopbackServer::Connection& connection) {
        const std::string request = connection.readHead();
        if (request.empty()) return;
        const std::string name = request.substr(5, request.rfind(' ') - 5);
        // The maps change even when they are asked, through [] and --, so connections must take
        // turns.
        const std::lock_guard lock(mutex);
        ++asked;
        const std::string body =
            damaged[name]-- > 0 ? std::string(name.size(), '?') : name + (swollen[name]-- > 0 ? " and more" : "");
        connection.write("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
                         "\r\n\r\n" + body);
    }};
    std::mutex mutex;
    std::map<std::string, int> damaged, swollen;
    int asked = 0;

    AssetsMgr assets;
    std::string events;
    uint64_t bytes = 0;

    // Leaves a trace in `events`: a dot for a file, then "all" or "failed". "all" is written
    // before `then` runs, so the marks of a following fetch stand behind it.
    void fetch(
        AssetsMap list, std::function<void()> then = [] {}) {
        assets._downloadUrl = "http://" + files.host() + "/";
        assets.downloadAndVerifyFiles(
            std::move(list), [this](uint64_t all) { bytes = all; }, [this] { events += "."; },
            [this, then] { events += "all", then(); }, [this] { events += "failed"; });
    }
    bool ends(const std::string& with) {
        return waitUntil([&] { return events.ends_with(with); });
    }
};

}  // namespace

TEST_F(Assets, RememberTheLanguagesAndWhatTheServerOffered) {
    AssetsMgr first;
    first.init();
    EXPECT_EQ(settings::getText("DownLoadedLan"), "0");
    EXPECT_TRUE(first.isFirstOpenGame());
    first.addLan(3);
    first.setUsingLanCode(3);
    first.setAlreadyOpenedGame();
    first.setAssetsInfo(info({"storyLan3.json", "map.png", "../outside", "a|b"}));
    EXPECT_EQ(g_languageCode, 3);

    // A second manager, which knows just what the first one saved.
    AssetsMgr next;
    next.init();
    EXPECT_EQ(next._usingLanCode, 3);
    EXPECT_TRUE(next.isLanFilesDownloaded(0) && next.isLanFilesDownloaded(3) && !next.isLanFilesDownloaded(2));
    EXPECT_FALSE(next.isFirstOpenGame());
    EXPECT_THAT(names(next.getI18nFilesByLanCode(3)), ElementsAre("storyLan3.json"));
    // Name, checksum and size are joined by "&" and files by "|", so a name with "|" would tear
    // the list apart. It is dropped, as is the path that leads outside.
    EXPECT_EQ(settings::getText("AssetsStr"),
              "map.png&" + files::md5("map.png") + "&7|storyLan3.json&" + files::md5("storyLan3.json") + "&14");
    // With language 3 in use, storyLan2.json goes and map.png, which belongs to no language,
    // stays. Language.png goes too, although no number follows its "Lan".
    EXPECT_THAT(
        names(next.filterUnselectLangFile(info({"storyLan3.json", "map.png", "storyLan2.json", "Language.png"}))),
        ElementsAre("map.png", "storyLan3.json"));
}

TEST_F(Downloads, AcceptOnlyWhatTheServerAnnounced) {
    damaged = {{"b", 2}};
    swollen = {{"folder/c", 2}};
    AssetsMap list = info({"a", "b", "folder/c"});
    // Checksums must match whatever the case of their letters.
    for (char& digit : list["a"].md5) digit = char(std::toupper(digit));
    fetch(list);
    ASSERT_TRUE(ends("all"));
    EXPECT_EQ(events, "...all");
    EXPECT_EQ(files::read("folder/c"), "folder/c");
    EXPECT_EQ(files::read("b"), "b");
    // The last 2 are the two damaged copies of b, one byte each; the swollen copies of folder/c
    // don't count.
    EXPECT_EQ(bytes, 1 + 1 + 8 + 2);

    for (auto* const spoilt : {&damaged, &swollen}) {
        events.clear();
        *spoilt = {{"b", 3}};
        // Three bad answers in a row use up the tries. The good b from the first fetch must be
        // gone then, too.
        fetch(info({"b"}));
        ASSERT_TRUE(ends("failed"));
        EXPECT_EQ(events, "failed");
        EXPECT_FALSE(files::exists("b"));
    }
}

TEST_F(Downloads, FollowOneAnother) {
    // The next fetch starts inside the callback that ends the one before, so the manager must be
    // ready for a new list by then. The empty list is done without a dot.
    fetch(info({"a"}), [this] { fetch(info({"b"}), [this] { fetch({}); }); });
    ASSERT_TRUE(ends("allall"));
    EXPECT_EQ(events, ".all.allall");
}

TEST_F(Downloads, StayInTheGamesFolder) {
    for (const std::string name : {"../x", "a/../../x", "/tmp/x", "a&b", "a|b", ""}) {
        events.clear();
        // One bad name refuses the whole list before a request is sent, even for the good "a", and
        // the answer comes within the call.
        fetch(info({"a", name}));
        EXPECT_EQ(events, "failed") << name;
    }
    EXPECT_EQ(asked, 0);
}

TEST_F(Game, MusicGivesBackWhatPlayedBefore) {
    const auto putSilence = [this](const std::string& name, int frames) {
        const std::string frame = std::string("\xff\xf3\x28\xc4", 4) + std::string(68, '\0');
        std::string data;
        while (frames--) data += frame;
        folder.put(name, data);
    };
    putSilence("town.mp3", 500);  // 18 s
    putSilence("wheel.mp3", 250);
    const auto playing = [] {
        std::vector<int> seconds;
        for (int id = 1; id < 30; ++id) {
            if (audio::isPlaying(id)) seconds.push_back(int(audio::duration(id)));
        }
        return seconds;
    };
    AudioMgr::playBgm("town.mp3");
    AudioMgr::playBgm("wheel.mp3", true, BgmMode::Push);
    EXPECT_THAT(playing(), ElementsAre(9));
    // Push set town.mp3 aside without ending it, so stopping the pushed track brings it back; the
    // second stop ends that as well.
    AudioMgr::stopBgm();
    EXPECT_THAT(playing(), ElementsAre(18));
    EXPECT_TRUE(AudioMgr::isBgmPlaying());
    AudioMgr::stopBgm();
    EXPECT_THAT(playing(), ElementsAre());

    AudioMgr::setBgmVolume(0);
    AudioMgr::setEffectVolume(0);
    // At volume 0 nothing is started at all, and an effect gets 0 instead of an id.
    AudioMgr::playBgm("town.mp3");
    EXPECT_EQ(AudioMgr::playEffect("wheel.mp3"), 0);
    EXPECT_THAT(playing(), ElementsAre());
    AudioMgr::setBgmVolume(0.5f);
    AudioMgr::init();
    EXPECT_EQ(g_music_bg, 0.5f);
    EXPECT_EQ(g_music_effect, 0);
}

TEST_F(Game, NoticesOutlastTheirScene) {
    NotificationLayer::toast("server closes at ten", 30);
    GlobalTipsLayer("not enough coins");
    play(1);
    EXPECT_TRUE(sees("at ten") && sees("not enough"));
    director::replaceScene(Scene::create());
    play(1);
    EXPECT_TRUE(sees("at ten") && !sees("not enough"));
    play(31);
    EXPECT_FALSE(sees("at ten"));
    EXPECT_FALSE(shows("mainUILayout"));
}

TEST_F(Game, WaitingStandsOnceUnderEachName) {
    CommonLoadingLayout* const waiting = CommonLoadingLayout::popupLayout("loading", "A");
    // The name is the key: the second call gets the window that is already open, and its text
    // "other" is dropped.
    EXPECT_EQ(CommonLoadingLayout::popupLayout("other", "A"), waiting);
    std::vector<std::string> texts;
    for (int i = 0; i < 4; ++i) play(0.51f), texts.push_back(node<Label>("A/content/label").text());
    EXPECT_THAT(texts, ElementsAre("loading.", "loading..", "loading...", "loading."));
    CommonLoadingLayout::closeLayout("A", true);
    EXPECT_FALSE(shows("A"));
}

TEST_F(Game, EveryScreenShowsTheGameAtItsBest) {
    struct {
        Size screen, stage;
        float contentScale;
        Rect inSquare;  // where the stage lies when the window is made 600 x 600
    } const cases[]{
        {{2400, 1080}, {600, 270}, 2048 / 480.f, {0, 165, 600, 270}},
        {{1920, 1080}, {480, 270}, 2048 / 480.f, {0, 131.25f, 600, 337.5f}},
        {{1024, 768}, {480, 270}, 1024 / 480.f, {0, 131.25f, 600, 337.5f}},
        {{480, 320}, {480, 270}, 1, {0, 131.25f, 600, 337.5f}},
    };
    // The stage is 270 high and here at least 480 wide: 2400 x 1080 gives 270 * 2400 / 1080 = 600,
    // while 1024 x 768 would give 360 and is held at 480.
    for (const auto& [screen, stage, contentScale, inSquare] : cases) {
        director::setFrameSize(screen);
        GameApp::instance->prepare();
        EXPECT_EQ(visibleSize(), stage) << screen.width;
        EXPECT_FLOAT_EQ(director::contentScale(), contentScale) << screen.width;
        // Without another prepare() the stage keeps its size and is fitted in: 480 x 270 grows by
        // 1.25 to 600 x 337.5, which leaves 131.25 above and below.
        director::setFrameSize({600, 600});
        EXPECT_EQ(director::viewport(), inSquare) << screen.width;
    }
    const auto fontIn = [](int language) {
        g_languageCode = language;
        return Label::create("text", "Maoken.ttf", 10)->font().file;
    };
    EXPECT_EQ(fontIn(0), "Maoken.ttf");
    EXPECT_EQ(fontIn(3), "未来圆SC-Bold.ttf");
    EXPECT_EQ(fontIn(4), "KBIZgo L.ttf");
}
