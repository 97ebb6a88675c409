// The guide by itself, with tasks written for the occasion.
#include "data/LanguageTexts.h"
#include "engine/base/Log.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/player/Names.h"
#include "frame/windows/Canvas.h"
#include "story/StoryTaskLayout.h"
#include "story/StoryTaskMgr.h"
#include "story/StoryTexts.h"
#include "support/Game.h"

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {

using Step = StoryTaskOneStep;
// The tests below share these two steps. The [[name]] in the dialogue must come out as the player
// name that the fixture sets, so the window shows "你好，小满。".
const Step Talk{.leftNpc = "1_2", .dialog = "你好，[[name]]。", .nextStepType = "0", .sayingName = "1_x"};
const Step Point{.nextStepType = "1", .nextStepDetail = "panel,button"};

// Gives a test the guide, a button for the finger to point at, and counts of the clicks and guide
// ends that came through. A test writes its steps by hand, passes them to begin() and then taps,
// plays or sends events.
class Guide : public Game {
  protected:
    Guide() {
        g_player_name = "小满";
        // The base class has already set the file root here, so the language file can be found.
        g_npcNames = readNpcNamesFromJson(languageFile("npcName"));
        events::listen("GuideEnd", [this](const EventData&) { ++ended; });
    }

    void addButton() {
        // The two names must match the detail "panel,button" of Point, or the finger finds no
        // target.
        const Canvas c(Canvas(scene()).box("panel", {}));
        c.panel("button", {.at = {1, 0.5f}, .height = 0.1f, .width = 0.1f}, [this] { ++clicks; });
    }

    StoryTaskLayout& open(int id, std::vector<Step> steps, int count = 0) {
        // A count of 0 stands for the number of steps given. Another count lets a task claim more
        // than it has: with no steps and a count of 1, it promises one step that isn't there.
        const auto task =
            std::make_shared<StoryTaskGeneralInfo>(StoryTaskGeneralInfo{id, count ? count : int(steps.size())});
        for (Step& step : steps) {
            step.indexNo = int(task->steps.size());
            task->steps.push_back(std::make_shared<Step>(step));
        }
        g_allStoryTaskInfos = {task};
        return *guide.createStoryTaskLayout(id);
    }

    void begin(int id, std::vector<Step> steps, int count = 0) {
        open(id, std::move(steps), count);
        guide.startAGuide();
    }

    StoryTaskMgr& guide = *StoryTaskMgr::getInstance();
    int clicks = 0, ended = 0;
};

TEST_F(Guide, ATapCompletesTheWordsAndTheNextOneGoesOn) {
    Step slow = Talk;
    // This holds back the step that follows: the window is still hidden 1 second after the tap and
    // is back after 2.2.
    slow.effect = "1.5";
    begin(7, {slow, Talk});
    EXPECT_FALSE(sees("你好，小满。"));
    tap("10,10");
    EXPECT_TRUE(sees("你好，小满。") && sees("阿达") && shows("createPerson1"));
    EXPECT_FALSE(shows("arrowSpr") || shows("skipBtn"));
    tap("10,10");
    play(1);
    EXPECT_FALSE(shows("windowLayout"));
    play(1.2f);
    EXPECT_TRUE(shows("arrowSpr"));
    tap("10,10");
    // The report goes out with the tap that ends the last step, while the window still needs about
    // a second to leave.
    EXPECT_EQ(server().lastRequest(), "662:7");
    EXPECT_EQ(ended, 1);
    play(1.1f);
    EXPECT_FALSE(scene().child("StoryTaskLayout"));
}

TEST_F(Guide, EachKindOfStepEndsOnItsOwnWordAlone) {
    const std::pair<Step, std::string> cases[] = {
        {{.nextStepType = "0", .nextStepDetail = "a", .otherInfo = "1-102"}, "102"},
        {{.nextStepType = "0", .nextStepDetail = "a", .otherInfo = "0"}, "SimpleTouch"},
        {{.nextStepType = "2"}, "MoveCamera"},
        {{.nextStepType = "3"}, "TargetTouched"},
        {{.nextStepType = "4"}, "MoveCameraToPos"},
        {{.nextStepType = "7"}, "TutorialEnd"},
        {{.nextStepType = "9", .nextStepDetail = "0"}, "GetServerMsg"},
        {{.nextStepType = "9", .nextStepDetail = "3"}, "GetServerMsg1"},
    };
    // With one step to a task, the end of the step is the end of the guide. The words of the other
    // seven cases come first and must leave it running; then its own word ends it.
    for (const auto& [step, word] : cases) {
        begin(7, {step});
        for (const auto& other : cases) {
            if (other.second != word) dispatchEvent("GuideNext", other.second);
        }
        EXPECT_TRUE(guide.isGuideRuning()) << word;
        dispatchEvent("GuideNext", word);
        EXPECT_FALSE(guide.isGuideRuning()) << word;
    }
}

TEST_F(Guide, TheFingerWaitsForItsTargetAndTakesOnlyTapsOnIt) {
    Step twice = Point;
    twice.nextStepType = "11";
    begin(7, {Point, twice, {.nextStepType = "9"}});
    // The target is missing for the first 2.5 seconds, and the step has to outlast that.
    play(2.5f);
    addButton();
    play(0.6f);
    tap("10,10");
    play(1);
    EXPECT_EQ(guide.stepIndex, 0);
    // One tap ends the first step. The type "11" step takes two, so the index is still 1 after the
    // second tap and becomes 2 with the third.
    for (const int stepAfterTap : {1, 1, 2}) {
        tryTap("button");
        play(1);
        EXPECT_EQ(guide.stepIndex, stepAfterTap);
    }
    // The guide kept those three taps from the button. In the step of type "9" the finger is gone
    // and the fourth tap gets through.
    EXPECT_EQ(clicks, 0);
    EXPECT_FALSE(shows("fingerSpr"));
    tryTap("button");
    EXPECT_EQ(clicks, 1);
}

TEST_F(Guide, SkippingAsksFirstAndTakesTheFingerAlong) {
    addButton();
    begin(10001, {Point, Talk});
    tap("skipbtn");
    tap("PopNoBtn");
    EXPECT_TRUE(guide.isGuideRuning());
    tap("skipbtn");
    tap("PopYesBtn");
    // Skipping sends the same request as a regular end, although neither step was done.
    EXPECT_EQ(server().lastRequest(), "662:10001");
    tap("button");
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(shows("fingerSpr"));
}

TEST_F(Guide, ABrokenTaskIsLoggedAndLeftOutUnreported) {
    addButton();
    int warnings = 0, id = 0;
    log::setSink([&](log::Level, std::string_view line) { warnings += line.find("given up") != line.npos; });
    // A task's id is its place here plus one, so the last two are tasks 5 and 6.
    const std::vector<Step> broken[] = {
        {},
        {{.nextStepType = "5"}},
        {{.nextStepType = "x"}},
        {{.nextStepType = "0", .otherInfo = "102"}},
        {{.nextStepType = "0", .otherInfo = "1-146"}},
        {{.nextStepType = "1", .nextStepDetail = "nowhere"}},
    };
    for (const std::vector<Step>& steps : broken) {
        const std::string list = std::to_string(++id) + ",99";
        g_storyTaskList = list;
        begin(id, steps, 1);
        play(21);
        EXPECT_EQ(g_storyTaskList, "99");
        // The server still lists the task because nothing was reported. The guide has to take it
        // out of the new list too: "1,99" arrives and "99" stays.
        server().answer("6611:1:u:1:" + list + ":0:0");
        EXPECT_EQ(g_storyTaskList, "99");
        // The click must reach the button, which shows that the broken task no longer covers the
        // scene.
        tap("button");
        EXPECT_THAT(server().requests, Not(Contains("662:" + std::to_string(id))));
    }
    // The sink refers to locals of this test, so it has to go before they do.
    log::setSink({});
    EXPECT_EQ(warnings, id);
    EXPECT_EQ(clicks, id);

    // The last two may only have been unlucky, but not twice.
    guide.retryStalledTasks();
    // Tasks 1 to 4 stay out, while 5 and 6 get a second chance. Once 6 has failed again, another
    // retry no longer brings it back.
    EXPECT_EQ(guide.withoutBrokenTasks("1,2,3,4,5,6"), "5,6");
    begin(id, broken[id - 1]);
    play(21);
    guide.retryStalledTasks();
    EXPECT_EQ(guide.withoutBrokenTasks("5,6"), "5");
}

TEST_F(Guide, ItGoesOnInANewSceneAlsoFromThePauseBetweenTwoSteps) {
    const auto moveOn = [&] {
        director::replaceScene(Scene::create());
        play(0.1f);
        addButton();
        guide.createStoryTaskLayout(7);
        guide.startAGuide();
    };
    begin(7, {{.nextStepType = "2", .effect = "5"}, {.nextStepType = "9"}});
    // The pause after this step lasts 5 seconds, so the first change of scene falls well inside
    // it.
    dispatchEvent("GuideNext", "MoveCamera");
    moveOn();
    EXPECT_TRUE(guide.canGameStart());
    moveOn();
    tryTap("button");
    EXPECT_EQ(clicks, 1);

    director::replaceScene(Scene::create());
    play(0.1f);
    // No window was made in this scene, yet the word for the last step must still end and report
    // the task.
    dispatchEvent("GuideNext", "GetServerMsg");
    EXPECT_EQ(server().lastRequest(), "662:7");
}

TEST_F(Guide, WithoutTheDriverTheWindowTellsTheLevelWhatEachStepWants) {
    g_currentLayout = "gameScene";
    const auto step = [](const char* type, const char* detail, const char* info) {
        return Step{
            .scene = "gameScene", .dialog = "0", .nextStepType = type, .nextStepDetail = detail, .otherInfo = info};
    };
    // The test calls open() and not begin(), so startAGuide() isn't called and the window is moved
    // on by hand or by the globals.
    StoryTaskLayout& window =
        open(7, {step("9", "won", "7-802-ab-cd"), step("0", "0", "7-806-1001"), step("0", "0", "7-806")});
    window.showOneStep(0);
    play(1);
    // The text is cut at its first two dashes, so "7-802-ab-cd" gives 802 and "ab-cd", with the
    // later dash kept.
    EXPECT_EQ(std::pair(g_storyTask_PopUpWin, g_storyTask_otherInfo), std::pair(802, std::string("ab-cd")));
    // This equals the detail of the first step, and the window goes on by itself within the next
    // frames.
    g_nextStepDetail = "won";
    play(0.1f);
    EXPECT_EQ(std::pair(g_storyTask_PopUpWin, g_storyTask_otherInfo), std::pair(806, std::string("1001")));
    window.showNextStep();
    // The info "7-806" has no third part, and then 0 is expected, not 806.
    EXPECT_EQ(g_storyTask_PopUpWin, 0);
    window.showNextStep();
    EXPECT_EQ(server().lastRequest(), "662:7");
    g_storytaskLayout_touchRemove = true;
    play(0.1f);
    EXPECT_FALSE(scene().child("StoryTaskLayout"));
}

TEST_F(Guide, LeavesNothingBehind) {
    // The button is made outside the visit, or its nodes would count as left behind.
    addButton();
    expectNothingLeftBy([&] {
        begin(10001, {Talk, Point});
        play(1);
        tap("10,10");
        play(0.1f);
        tryTap("button");
        play(1.5f);
    });
}

TEST_F(Guide, WordsAreTypedInWholeCharacters) {
    // A piece may hold several characters, but none may end inside one that takes several bytes,
    // or half a character would be drawn.
    EXPECT_THAT(splitSentenceIntoWords("Hello―好"), ElementsAre("Hel", "l", "o", "―", "好"));
    EXPECT_THAT(splitSentenceIntoWords("A你好"), ElementsAre("A你", "好"));
    // The length counts characters: "a你" is two of them, though four bytes in UTF-8.
    EXPECT_EQ(subStr("a你b", 2), "a你");
    EXPECT_EQ(getStrLen("a你é"), 3);
}

TEST_F(Guide, AnEmptyForbiddenWordForbidsNothing) {
    // The stray commas make empty words, and an empty word is found in every name. "Badger" passes
    // as well because the listed "bad" has a small b.
    folder.put("shieldWordLan0.json", R"({"data":[{"ID":"1","name":",bad,,worse,"}]})");
    EXPECT_TRUE(isNameAllowed("Badger"));
    EXPECT_FALSE(isNameAllowed("aworsen"));
    EXPECT_FALSE(isNameAllowed("a.b"));
}

}  // namespace
