// A whole day in bad weather: the player rearranges the town, cleans, renovates, travels, buys and plays levels, one
// after the other, while answers and links have whatever fate a seed draws. Whenever all is quiet again, game and
// server hold the same, each deed was sent once at most, and the next one can be done at once.
//
// More of them by hand, eight at a time:
//     seq 200 | xargs -P8 -I{} env STORM={} build/quick/tests/test_fates --gtest_filter=Seeds/Storm.L*/0
// "Storm.A*" is the hasty player; each needs a program of its own.
#include <random>

#include "data/town/TownPlacement.h"
#include "desktop/Cook.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"
#include "frame/services/AdManager.h"
#include "map/MapLayout.h"
#include "shop/ShopLayout.h"
#include "support/Books.h"
#include "support/Fingers.h"
#include "support/LinkedHub.h"

namespace {

// The numbers of the requests that are counted and given a fate: the town is saved, a tile cleaned
// or renovated, the town changed, something bought, a prop used, a level started and its result
// told.
constexpr int Save = 201, Work = 910, Town = 108, Buy = 980, Use = 991, Start = 301, Result = 310;
constexpr float Frame = 1 / 30.f;

// The stage without the town's hundreds of tiles.
std::string windows() {
    // Goes into the report of a failed test, to show which window stood in the way.
    std::string text;
    for (const auto& child : runningScene()->children()) {
        if (child->name() != "MapLayout") text += player::tree(*child);
    }
    return text;
}

// One day of one player, drawn from a seed. brew() decides the weather for each tap and counts it,
// doSomething() chooses and does a deed, comeHome() finds the way back from wherever it ended, and
// expectAgreement() waits for quiet and compares. The deeds look before they tap, because the
// weather may have put another window in front.
class Storm : public LinkedHub, public testing::WithParamInterface<int> {
  protected:
    // Each gives the request that the player's tap must send in calm weather, or 0 where it may send none.
    int rearrange();
    // Leaves out tiles that also wait to be renovated, as these belong to renovate(). A town
    // without trash yields 0, and no request is expected.
    int clean() {
        return tapTile([](const mapTileClass& tile) { return tile.trashId && !tile.preTileId; }) ? Work : 0;
    }
    int renovate();
    int travel();
    int buy();
    int win() { return playLevel(true); }
    int lose() { return playLevel(false); }
    int playLevel(bool wins);
    void useProps();

    void prepareTown();
    void doSomething(bool inCalm);
    void expectAgreement();
    void comeHome();

    // Steps whole frames, so it may run over by part of one. No time passes for the game except
    // through such steps.
    static void pass(float seconds) {
        for (float passed = 0; passed < seconds; passed += Frame) director::step(Frame);
    }
    // Looks twice a second of game time and returns what holds at the end, so a wait that ran out
    // gives false and the caller decides what that means.
    static bool waitFor(const std::function<bool()>& done, float seconds) {
        for (float waited = 0; !done() && waited < seconds; waited += 0.5f) pass(0.5f);
        return done();
    }
    // Gives 0 up to kinds - 1, and kinds must be above zero. All chance comes from this one
    // sequence, so a draw that is added, dropped or moved changes everything that follows it, and
    // an old seed then tells another story.
    int draw(int kinds) { return int(_luck() % unsigned(kinds)); }
    void note(const std::string& event) { _story += std::to_string(int(director::time())) + " s: " + event + '\n'; }

    void brew(int request);  // what becomes of its answer, or of the link
    // In a storm a missing button is no failure. In calm weather it shows up later, as a request
    // that wasn't sent.
    void touch(const char* button) {
        if (shows(button)) tryTap(button);
    }
    bool tapTile(const std::function<bool(const mapTileClass&)>& isMeant);
    void edit();

    // A day is long, so its story and the windows are printed only for a seed that failed.
    void TearDown() override {
        if (HasFailure()) std::cout << "Seed " << _seed << ":\n" << _story << windows();
    }

    void liveThroughIt();

    // The variable replaces the seed of each parameter, so with it the parameters would all repeat
    // the same day. It must be declared before _luck, which is initialised from it.
    const int _seed = std::getenv("STORM") ? std::atoi(std::getenv("STORM")) : GetParam();
    std::mt19937 _luck{unsigned(_seed)};
    std::string _story;
    bool _isCalm = true;
    int _refusals = 0;      // of saves; one may hit a later save than it was meant for
    bool _isHasty = false;  // travels while the town is being saved
    // How often a tap that may send each request was made. It is the upper bound for what may have
    // been sent.
    std::map<int, int> _taps;
    // The time by which the longest fate drawn so far has passed, on the director's clock.
    double _stormEnds = 0;
};

// --- The weather ----------------------------------------------------------------------------------------------------

void Storm::brew(int request) {
    // Counted before the weather is asked, because a tap in calm weather may send a request as
    // well.
    ++_taps[request];
    // In calm weather nothing is drawn. Otherwise one tap in three is spared.
    if (_isCalm || draw(3) == 0) return;
    const std::string id = std::to_string(request);
    const int seconds = 1 + draw(45);
    // The later end wins, so a short fate doesn't cut off the wait for a long one that is still
    // going on.
    _stormEnds = std::max(_stormEnds, director::time() + seconds);
    constexpr std::pair<BreakableLink::Moment, const char*> moments[] = {
        {BreakableLink::Sent, "before the server hears "},
        {BreakableLink::Heard, "before the answer to "},
        {BreakableLink::Answered, "after the answer to "}};
    // Drawn for each fate, though just the cut at a moment uses it.
    const auto& [moment, what] = moments[draw(3)];
    // Of nine cases two delay the answer and two cut the link at a chosen moment. A spoilt answer,
    // a silent death, a tunnel, a plain cut and the background have one each.
    switch (draw(9)) {
        case 0:
        case 1:
            note(id + " is answered after " + std::to_string(seconds) + " s");
            return link().answerLate(request, float(seconds));
        case 2: {
            // The first holds two words of the server's command, as in "next 201 refused no".
            const char* const fates[] = {"refused no", "short", "lost"};
            const std::string fate = fates[draw(3)];
            note("the answer to " + id + " is " + fate);
            // A refused save leaves the town different until it is saved again, so
            // expectAgreement() must know how many there were. Refusals of other requests aren't
            // counted.
            _refusals += request == Save && fate == fates[0];
            return server().command("next " + id + " " + fate);
        }
        case 3:
        case 4:
            note("the link is cut " + (what + id));
            return link().cutAt(request, moment);
        case 5:
            note("the link dies unnoticed");
            return link().dieUnnoticed();
        case 6:
            note("a tunnel of " + std::to_string(seconds) + " s");
            return link().tunnel(float(seconds));
        case 7:
            note("the link is cut");
            return link().cut();
        default:
            note("an hour in the background");
            return link().background(1);
    }
}

// --- What the player does -------------------------------------------------------------------------------------------

// A tap may land on a neighbour's trash.
bool Storm::tapTile(const std::function<bool(const mapTileClass&)>& isMeant) {
    // Takes the first tile that fits and touches it directly, wherever the map has been scrolled
    // to. True means that a tile was touched, not that something was sent.
    MapLayout& map = *hub().mapLayer();
    const auto tile = std::ranges::find_if(map.placedTiles(), [&](const auto& one) { return isMeant(*one); });
    if (tile == map.placedTiles().end()) return false;
    // The fate is drawn before the touch, since it must already be in place when the request
    // leaves.
    brew(Work);
    map.singleTouchTile(MapLayout::Tile(*tile));
    return true;
}

int Storm::renovate() {
    // The first touch only asks. A second later the answer is given with the button, and this is
    // what sends the request.
    if (!tapTile([](const mapTileClass& tile) { return tile.preTileId != 0; })) return 0;
    pass(1);
    touch("yellowBtn");
    return Work;
}

int Storm::rearrange() {
    tryTap("FunctionBtn3"), pass(1);
    // One to three edits. Each one ends with the storehouse open again; if a window or the weather
    // has taken it away, the rest is dropped.
    for (int edits = 1 + draw(3); edits > 0 && shows("StorehouseCloseBtn"); --edits) edit();
    brew(Save);
    touch("StorehouseCloseBtn");
    // Returns 0 because the edits may have left the town as it was, and then closing the
    // storehouse sends nothing.
    if (!_isHasty) return 0;
    pass(1.2f);
    server().command("say 999881");  // whatever the server says lets the player go on
    pass(0.1f);
    // Travelling makes sense only with a link and once the map has left its edit mode; otherwise
    // the hasty player does no more than the other one.
    if (!link().isLinked() || hub().mapLayer()->isEditMode()) return 0;
    travel(), pass(1);
    // The town reached is rearranged as well. The flag is off for that call, or it would travel
    // and call itself without end.
    _isHasty = false, rearrange(), _isHasty = true;
    return 0;  // an unchanged town isn't saved again
}

void Storm::edit() {
    MapLayout& map = *hub().mapLayer();
    // Picks what a player could really move. Kinds that are unknown, shops, the signpost, and
    // tiles with trash or waiting to be renovated are left alone.
    const auto isFurniture = [](const auto& tile) {
        const auto kind = tileKind(tile->tileId);
        return kind && kind->canBeMoved() && kind->stockable && !kind->isDrinkShop() && tile->touchable &&
               !tile->preTileId && !tile->trashId && tile->tileId != MapLayout::SignpostTile;
    };
    // A list of its own, so the filter below takes nothing out of the map.
    RefList<mapTileClass> furniture = map.placedTiles();
    std::erase_if(furniture, [&](const auto& tile) { return !isFurniture(tile); });
    const auto stock = utils::idNumbers(g_player_tiles);

    // Of three kinds, 0 takes a piece out of the stock, 1 puts a placed one into it, and 2 moves a
    // placed one. With an empty stock, 0 moves one as well.
    const int kind = draw(3);
    if (kind == 0 && !stock.empty()) {
        map.addNewTileIntoMap(std::stoi(stock[size_t(draw(int(stock.size())))].id));
    } else if (!furniture.empty()) {
        map.setEditingTile(furniture[size_t(draw(int(furniture.size())))], false);
        if (kind == 1) map.tilePutIntoStock();
    }
    // A random spot may not be free, and then the editing window stays. Five spots are tried, each
    // shifted by -80 to 79 in both directions.
    for (int tries = 0; tries < 5 && node("EditMapPopUpLayout_UI").isVisible(); ++tries) {
        // The two draws stand in braces, which fixes their order from left to right; as plain
        // arguments of a call they could come in either order and a seed wouldn't repeat.
        map.moveChoosenTile({float(draw(160) - 80), float(draw(160) - 80)});
        if (draw(4) == 0) map.changeFlipped();
        node<Widget>("settleBtn").click();
        pass(0.1f);
    }
    // What found no place in five tries is given up, so that the town isn't left in the middle of
    // an edit.
    map.cancelEdit();
    // Editing hides the storehouse. It is opened again, because rearrange() ends its loop without
    // it and closes it to save.
    g_openSpecificLayout = OpenLayout::StorehouseIn;
    pass(1);
}

int Storm::travel() {
    hub().mapLayer()->openChangeMapLayout(), pass(0.7f);
    brew(Town);
    touch("confirmBtn");
    return Town;
}

int Storm::buy() {
    constexpr int Goods[] = {100001, 100004, 4001, 4021};
    ShopLayout::openAndBuy(Goods[draw(4)]), pass(1);
    brew(Buy);
    touch("confirmBuyLayout/buyBtn");
    // Half the time the finger goes on tapping for 0 to 1.5 s. brew() has counted one tap, so a
    // second purchase from these would break the bound.
    if (draw(2)) tapOn(0.5f * float(draw(4)));  // no longer than the button rests
    return Buy;
}

// The level stands still while their answers come, and goes on before others do.
void Storm::useProps() {
    // None to three rounds of a prop in play, a pause and a prop or purchase in it. The waits of 0
    // to 0.9 s and 0 to 1.9 s let answers fall before, into or after the pause.
    for (int pauses = draw(4); pauses > 0; --pauses) {
        brew(Use), touch("prop100001"), pass(0.1f * float(draw(10)));
        touch("pauseBtn"), pass(0.7f);
        // The button to add shows that none of this prop is left, so it is bought; otherwise it is
        // picked and takes effect when the level continues. Each branch draws the fate of the
        // request it leads to.
        if (shows("PauseLayout/prop100006/addBTn")) {
            touch("PauseLayout/prop100006/addBTn"), pass(0.7f);
            brew(Buy), touch("QuickBuyLayout/prop/buyBtn");
        } else {
            brew(Use), touch("PauseLayout/prop100006"), touch("continueBtn");
        }
        pass(0.1f * float(draw(20)));
    }
}

int Storm::playLevel(bool wins) {
    constexpr int LemonadeBar = 1;
    AdManager::getInstance()->setRestTimes(0);
    hub().openSpecificDrinkShop(LemonadeBar);
    // No level was offered, perhaps because the link is down. Nothing was tapped that could have
    // sent the start, hence 0.
    if (!waitFor([] { return shows("beginBtn"); }, 20)) return 0;
    pass(1);
    brew(Start);
    touch("beginBtn");
    // The start was tapped even if the level doesn't open, so its request is still to be expected.
    if (!waitFor([] { return scene().name() == "gameScene" && scene().isScheduled("timeOut"); }, 20)) return Start;
    pass(float(draw(10)));
    useProps();
    // The result is sent by the level itself when it ends, not by a tap, so its fate is drawn
    // before the limit is set to zero.
    brew(Result);
    // 5000 of each is meant to pass whatever goal the level has. Without it the level ends with
    // nothing done and is lost.
    if (wins) g_earnedCoins = g_finishedCups = g_finishedCustomers = g_satisfiedCustomers = 5000;
    g_game_limitRemains = 0;
    if (wins) Cook::join(scene());  // the last guests are still served
    waitFor([] { return shows("SettlementLayout") || shows("FailLayout"); }, 100);
    return Start;
}

// --- And comes back from ---------------------------------------------------------------------------------------------

void Storm::comeHome() {
    // The order protects the later parts: hub() is asked only when the hub is the running scene.
    const auto isHome = [this] { return MainScene::running() && hub().mainInterface() && isFree(); };
    // The first one shown is tapped, so the order is a priority, from the window in front to what
    // lies beneath. A level is left in three looks: with nothing else shown pauseBtn is tapped,
    // then returntownBtn, then backBtn in the question.
    constexpr const char* Buttons[] = {"ReconnectLayout_UI/confirmBtn",
                                       "QuickBuyLayout/closeBtn",
                                       "OutLayout/backBtn",
                                       "returntownBtn",
                                       "StorehouseCloseBtn",
                                       "SettlementLayout/closeBtn",
                                       "successLayout/continueBtn",
                                       "FailLayout/closeBtn",
                                       "ResultLayout_UI/closeBtn",
                                       "loadingPage/townBtn",
                                       "pauseBtn"};
    // Looks up to 200 times, 0.7 s apart, so about 140 s of game time for the way home.
    for (int look = 0; look < 200 && !isHome(); ++look) {
        pass(0.7f);
        const auto button = std::ranges::find_if(Buttons, [](const char* path) { return shows(path); });
        if (button != std::end(Buttons)) {
            tryTap(*button);
        } else if (player::find("ActivityGetRewardLayout")) {
            // This window has no button in the list, so a tap near the edge of the screen closes
            // it.
            fingers::tap({240, 20});
        } else if (MainScene::running() && hub().mainInterface() && link().isLinked()) {
            // Other windows are closed only while the link is up, as one that stands for a lost
            // link goes when it returns.
            closeFront();
        }
    }
    // Leaves just this function. The callers go on, which is why liveThroughIt() asks for failures
    // between its steps.
    ASSERT_TRUE(isHome()) << "no way back into a free hub";
}

void Storm::doSomething(bool inCalm) {
    // Rearranging stands twice, so it is drawn in two of eight cases, more often than the other
    // deeds.
    constexpr std::pair<const char*, int (Storm::*)()> deeds[] = {{"rearranges the town", &Storm::rearrange},
                                                                  {"rearranges it again", &Storm::rearrange},
                                                                  {"cleans", &Storm::clean},
                                                                  {"renovates", &Storm::renovate},
                                                                  {"travels", &Storm::travel},
                                                                  {"buys something", &Storm::buy},
                                                                  {"wins a level", &Storm::win},
                                                                  {"loses a level", &Storm::lose}};
    const auto& [name, act] = deeds[draw(int(std::size(deeds)))];
    _isCalm = inCalm;
    note(std::string("the player ") + name + (inCalm ? " in calm weather" : ""));
    std::map<int, int> sent;
    // Counted before the deed, so that the check below sees what this one has sent and not what
    // earlier ones did.
    for (const int id : {Save, Work, Town, Buy, Start}) sent[id] = link().timesSent(id);
    const int request = (this->*act)();
    pass(1);
    if (inCalm && request) {
        // More than before, not one more: travelling in the hasty player's way or a level may send
        // further ones, and expectAgreement() keeps the upper bound.
        EXPECT_GT(link().timesSent(request), sent[request]) << "a dead button";
    }
    // Half the pauses last 0 to 3 s, so the next deed falls into the same storm; the others last
    // up to 29 s and often see its end.
    pass(float(draw(2) ? draw(4) : draw(30)));
}

// Lets the last fate pass with 5 s to spare, waits for the link and goes home before it compares.
// Only then are labels and counts looked at, since both may still change while answers are under
// way.
void Storm::expectAgreement() {
    while (director::time() < _stormEnds + 5) pass(1);
    EXPECT_TRUE(untilLinked());
    comeHome();
    const auto differences = [this] {
        // Late answers may still come, so it looks up to 40 times with at least 2 s between, and
        // closes what opens meanwhile.
        for (int look = 0; look < 40 && !differencesFrom(server().player()).empty(); ++look) pass(2), comeHome();
        return differencesFrom(server().player());
    };
    std::string left = differences();
    // Without a refused save there is no second chance. With two, the storehouse is opened and
    // closed up to three times, since each of these saves may itself meet a refusal that was left
    // over.
    for (int tries = _refusals ? _refusals + 1 : 0; tries > 0 && !left.empty(); --tries) {  // as the game asks for
        tryTap("FunctionBtn3"), pass(1);
        touch("StorehouseCloseBtn");
        left = differences();
    }
    EXPECT_EQ(left, "");
    comeHome();
    // The purses on the screen must read as the server has them, not just the numbers behind them.
    for (const auto& [label, name] : {std::pair{"numberLabel1", "diamonds"}, {"numberLabel2", "coins"}})
        EXPECT_EQ(node<Label>(label).text(), server().player().text(name)) << name;
    // No request may have been sent more often than it was tapped for. Saves and travels are left
    // out, as the game may repeat these by itself.
    for (const int id : {Work, Buy, Use, Start, Result}) EXPECT_LE(link().timesSent(id), _taps[id]) << id;
    note("all is quiet");
}

// Enough of everything for the whole day.
void Storm::prepareTown() {
    // Changes the server's account, so it must run before arrive(), when the game takes it over.
    devserver::Player& player = server().player();
    for (const char* name : {"tools", "coins", "diamonds"}) player.set(name, 100000);
    player.set("maxStamina", 100), player.set("stamina", 100);
    player.set("items", "100001-99");
    const RefList<mapInfo> town = readMapString(player.text("map0"));
    for (const auto& tile : town[BuildingLayer - 1]->tiles) {
        // Whatever has a price for renovating is made to need it, and tiles 6001 to 6010 get trash
        // unless they were chosen already. So clean() and renovate() have something to find.
        const bool canBeRenovated = RenovateCostDataMgr::getInstance()->getRenovateCost(tile->tileId) > 0;
        if (canBeRenovated)
            tile->preTileId = 2;
        else if (tile->tileId > 6000 && tile->tileId < 6011)
            tile->trashId = 1;
    }
    player.set("map0", writeMapString(town[BuildingLayer - 1]->tiles));
}

void Storm::liveThroughIt() {
    prepareTown();
    // Half the days run with messages being kept by the link, the other half without.
    if (draw(2)) link().keepMessages();
    arrive();
    // Agreement before the first storm, so that a later difference comes from the weather and not
    // from the start.
    expectAgreement();
    // Four spells of four deeds in the storm, each followed by one in calm weather, make 20 deeds.
    // After a failure the day ends, because all later checks would merely repeat it.
    for (int spell = 0; spell < 4 && !HasFailure(); ++spell) {
        for (int deed = 0; deed < 4 && !HasFailure(); ++deed) doSomething(false), comeHome();
        if (!HasFailure()) expectAgreement();
        if (!HasFailure()) doSomething(true), expectAgreement();
    }
    if (!HasFailure()) travel(), pass(5), expectAgreement();  // what was left there is as he left it, too
}

TEST_P(Storm, LeavesGameAndServerAgreed) { liveThroughIt(); }

TEST_P(Storm, AlsoCatchesAPlayerWhoTravelsBeforeTheTownIsSaved) {
    // Set before the day begins, so that each rearranging from the first on is followed by the
    // journey.
    _isHasty = true;
    liveThroughIt();
}

INSTANTIATE_TEST_SUITE_P(Seeds, Storm, testing::Values(2, 15, 32));  // each has found a fault

}  // namespace
