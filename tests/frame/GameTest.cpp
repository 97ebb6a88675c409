/*
 * A small window is opened, tapped and typed into as a player would do it, to try out the fixture
 * that other tests play the game with. Requests leave through a server that the test answers by
 * hand, and time passes when play is called. The later tests turn the fixture on itself: what it
 * counts as seen, as within reach, as missing or as left behind. Where it ought to complain,
 * gtest's EXPECT_NONFATAL_FAILURE catches the complaint and compares its text.
 */
#include "support/Game.h"

#include <gtest/gtest-spi.h>

#include "data/LanguageTexts.h"
#include "engine/autoplay/Script.h"
#include "engine/base/Missing.h"
#include "engine/nodes/Particles.h"
#include "engine/stage/Scheduler.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TextField.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Texts.h"
#include "frame/services/AssetsMgr.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/Labels.h"
#include "frame/windows/TipsLayout.h"
#include "net/Inbox.h"

namespace {

// A window with all that a window does: it asks the server for a name and says what came of it.
class NamingLayout : public Layout {
  public:
    static std::shared_ptr<NamingLayout> create(const std::string& greeting) { return make<NamingLayout>(greeting); }
    bool init(const std::string& greeting) {
        setContentSize(windowSize());
        const Canvas c(*this);
        c.text("greeting", greeting, {.at = {0.9f, 0.8f}, .height = 0.1f});
        // The field belongs to the window's tree; this pointer is kept so that the button's
        // callback can read what was typed by then.
        _field =
            &c.put("name", TextField::create("your name", {Fonts::Plain, 20}), {.at = {0.9f, 0.5f}, .height = 0.1f});
        c.button("save", "", {.at = {0.9f, 0.2f}}, [this] { request(202, _field->text()); }).setContentSize(60, 30);
        scheduleUpdate();
        return true;
    }
    void update(float) override {
        // Replies are taken once a frame, so an answer shows when the stage next steps. Text 4
        // counts from zero between the colons: in "2021:0:u:1:taken" it is "taken".
        takeReplies({{2021, [this](const Reply& reply) {
                          addChild(TipsLayout::create(reply.ok() ? "saved" : reply.text(4), 0.1f));
                      }}});
    }

  private:
    TextField* _field = nullptr;
};

}  // namespace

TEST_F(Game, IsPlayedByItsTests) {
    open<NamingLayout>("Welcome!");
    EXPECT_TRUE(sees("Welcome"));
    tap("NamingLayout/name");
    type("Ann");
    tap("NamingLayout/save");
    EXPECT_EQ(server().lastRequest(), "202:Ann");
    server().answer("2021:0:u:1:taken");
    EXPECT_TRUE(sees("taken"));
    EXPECT_FALSE(sees("saved"));
    // Two seconds are far more than the tenth that the tip was given, so it has gone by itself.
    play(2);
    EXPECT_FALSE(sees("taken"));
    EXPECT_NONFATAL_FAILURE(tap("NamingLayout/gone"), "the player sees no NamingLayout/gone");
}

TEST_F(Game, ListsWhatWasAskedForAndIsNotThere) {
    const auto askForAll = [] {
        Sprite::create("lost.png");
        getLanTextByCode("gui_lost");
        utils::createSpine("lost");
        Particles::create("lost.plist");
        AudioMgr::playEffect("lost.mp3");
        readLanDesFromJson("lostTable.json");
    };
    {
        // While the probe lives, what is asked for in vain is not listed. The inner block ends it
        // before the same requests are made in earnest.
        const missing::Probe onPurpose;
        askForAll();
    }
    EXPECT_THAT(missing::list(), testing::IsEmpty());
    // Asking twice still gives one entry for each thing, in the order of the first requests.
    askForAll();
    askForAll();
    EXPECT_THAT(missing::list(),
                testing::ElementsAre("frame lost.png", "text gui_lost", "figure lost.json", "particles lost.plist",
                                     "sound lost.mp3", "table lostTable.json"));
    // All six entries contain "lost", so this one piece covers them.
    expectMissing({"lost"});
}

TEST_F(Game, SeesOnlyWhatAPlayerCan) {
    // Each entry hides the box and not the word itself, so the checks have to look at the parents
    // too. The last one clips the box to 20 by 20 points, which leaves the word outside.
    const std::function<void(Layout&)> hidings[]{
        [](Layout& box) { box.setVisible(false); },
        [](Layout& box) { box.setOpacity(0); },
        [](Layout& box) { box.setScaleX(0); },
        [](Layout& box) { box.setX(-500); },
        [](Layout& box) { box.setClipping(true), box.setContentSize(20, 20); },
    };
    for (const auto& hide : hidings) {
        Layout& box = *scene().addChild(Layout::create(visibleSize()));
        Canvas(box).text("word", "here", {.at = {0.9f, 0.5f}, .height = 0.1f});
        EXPECT_TRUE(sees("here") && shows("word"));
        hide(box);
        EXPECT_FALSE(sees("here") || shows("word"));
        // The box goes before the next turn, or its word could be found in place of the next
        // one's.
        box.removeFromParent();
    }
}

TEST_F(Game, TapsOnlyWhatAPlayerCanReach) {
    ListView& list = *scene().addChild(ListView::create(), 0, "list");
    list.setContentSize(100, 100);
    std::string tapped;
    // Nine cards of 40 points need 360, while the list shows 100. The third reaches from 80 to 120
    // and the seventh begins at 240, out of sight until the list is scrolled.
    for (int i = 1; i <= 9; ++i) {
        Layout& card = *list.addChild(Layout::create({100, 40}), 0, "card");
        card.setTouchEnabled(true);
        // The number is captured by value, as the loop has long moved on when the click comes.
        card.onClick([&, i] { tapped += std::to_string(i); });
    }
    tap("list/card[3]");  // half in sight
    EXPECT_NONFATAL_FAILURE(tap("card[7]"), "sees no card[7]");
    scrollTo("card[7]");
    tap("card[7]");
    EXPECT_EQ(tapped, "37");

    // The guide has no size and no picture, but it stands in front and accepts each touch that
    // begins, so the card below is in sight and still out of reach.
    scene().addChild(Node::create(), 1, "guide")->listenTouch({.began = [](const Touch&) { return true; }});
    EXPECT_NONFATAL_FAILURE(tap("card[7]"), "covered by guide");

    // The script and the stage advance by the same tenth of a second in turn, until the script is
    // no longer running. A guide that is in the way has to end it with an error, not keep it
    // waiting.
    Script script("scrollto card[1]; trytap card[1]; tap card[1]", {});
    while (script.step(0.1f) == Script::State::Running) play(0.1f);
    EXPECT_EQ(script.error(), "'card[1]' is covered by 'guide'");
}

TEST_F(Game, LetsAScriptWaitForATextAndPrintsTheTexts) {
    // The word is in the tree from the start but hidden, so the first "sees" must wait for the
    // timer to show it. That the error names the second text proves that the first was found.
    // "here" is only a part of "not here", which is no match: the shown text must contain the
    // sought one.
    Canvas(scene()).text("word", "here", {.at = {0.9f, 0.5f}, .height = 0.1f, .hidden = true});
    scene().scheduleOnce("show", 1, [this](float) { node("word").setVisible(true); });
    Script script(R"(sees "here"; sees "not here" 1)", {});
    while (script.step(0.1f) == Script::State::Running) play(0.1f);
    EXPECT_EQ(script.error(), "nothing says 'not here'");
    EXPECT_THAT(tree(), testing::ContainsRegex("word .* \"here\""));
}

TEST_F(Game, FindsWhatAVisitLeavesBehind) {
    std::vector<std::shared_ptr<Node>> kept;
    int visits = 0;
    // Each function leaves one thing behind per call, and the expected messages speak of three, so
    // the visit is repeated. The timers get a new name each time to stay separate ones, and the
    // nodes live on in a vector outside the loop.
    const std::pair<const char*, std::function<void()>> leaks[]{
        {"3 nodes", [&] { kept.push_back(Node::create()); }},
        {"3 timers", [&] { scheduler::schedule(this, std::to_string(++visits), 1, [](float) {}); }},
        {"3 timers", [&] { scene().schedule(std::to_string(++visits), 1, [](float) {}); }},
        {"3 listeners", [] { events::listen("ItemsChange", {}); }},
        {"3 holds on Shop", [] { AssetsMgr::getInstance()->addDepCount("Shop"); }},
    };
    for (const auto& leak : leaks) EXPECT_NONFATAL_FAILURE(expectNothingLeftBy(leak.second), leak.first);
    // A tip that is still there when the visit returns is no leak, as it soon goes by itself; the
    // check must let time pass before it counts.
    expectNothingLeftBy([&] { scene().addChild(TipsLayout::create("gone soon", 0.1f)); });
}

TEST_F(Game, DrawsTheSameLotsFromTheSameSeed) {
    const auto lots = [](int from) {
        seed(from);
        std::vector<int> drawn{1, 2, 3, 4, 5, 6};
        randomShuffle(drawn);
        for (int i = 0; i < 50; ++i) drawn.push_back(randomInt(-1, 1));
        return drawn;
    };
    const std::vector<int> drawn = lots(5);
    EXPECT_EQ(drawn, lots(5));
    EXPECT_NE(drawn, lots(6));
    // As a set, the first six show that shuffling neither loses nor doubles a number; the fifty
    // after them show that both bounds of randomInt can be drawn.
    EXPECT_THAT(std::set(drawn.begin(), drawn.begin() + 6), testing::ElementsAre(1, 2, 3, 4, 5, 6));
    EXPECT_THAT(std::set(drawn.begin() + 6, drawn.end()), testing::ElementsAre(-1, 0, 1));
}
