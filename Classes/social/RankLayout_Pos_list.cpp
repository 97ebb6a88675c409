// The cards of the first three, the rows of the others, and how the player's row moves to a new place.
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Social.h"
#include "net/Message.h"
#include "social/RankLayout_Pos.h"
#include "social/SocialWindow.h"

namespace {

// Indexed by int(_tab), so these stand in the order of Ranking, as do the remembered places in
// startRankChange.
constexpr const char* ScoreIcons[RankingCount] = {"RankLayout_likes.png", "RankLayout_yellowStar.png",
                                                  "RankLayout_challenge.png", "RankLayout_map.png"};

// A card of the first three; times count from its making.
struct TopCard {
    float x;
    const char* flag;
    float fadeAt, flagAt, medalAt, burstAt;
    // Measured in the whole window, where burstLater adds the particles, while x above is measured
    // in the layer that holds the cards.
    Vec2 burst;
};
constexpr TopCard topCards[] = {
    {0.28f, "RankLayout_flag_Yellow", 0.7333f, 0.5667f, 1.4667f, 1.3667f, {0.538f, 0.136f}},
    {0.1f, "RankLayout_flag_Red", 0.5333f, 0.3667f, 0.3667f, 0.7667f, {0.356f, 0.15f}},
    {0.464f, "RankLayout_flag_Rlue", 0.4667f, 0.3f, 0.4667f, 0.7f, {0.724f, 0.15f}},
};

// How long enterThenLoop waits before the loop takes over, so a longer entrance animation needs a
// longer time here.
constexpr float MedalEntrance = 1.1667f, FlagEntrance = 1.3333f;
constexpr float StartAfter = 0.5f, FinalStepAfter = 0.8333f, Slide = 0.5f;

// The entrance plays on the caller's track, but the loop goes on track 1 whichever that was. A
// null figure is passed over.
void enterThenLoop(Skeleton* figure, int track, const std::string& entrance, float seconds, const std::string& loop) {
    if (!figure) return;
    figure->setAnimation(track, entrance, false);
    utils::runInDelay([figure, loop] { figure->setAnimation(1, loop, true); }, seconds, figure);
}

// Null when the ranking has no entry for the place, so callers test the result before using it.
Node* rowOf(const ScrollView& list, int place) { return list.child("rankCase" + std::to_string(place)); }

// The rows of these places come from that far above.
void shiftRows(const ScrollView& list, int first, int last, float from) {
    // The present position of a row is taken as its home, so the rows must be at rest: one caught
    // midway would settle there. A negative distance starts the rows below instead, and nothing
    // moves when first is greater than last.
    for (int place = first; place <= last; ++place) {
        Node* const row = rowOf(list, place);
        if (!row) continue;
        const Vec2 home = row->position();
        row->setY(home.y + from * unitHeight());
        row->runAction(easeOut(moveTo(Slide, home), 2));
    }
}

// Hides the row at once. After the wait it fades in at 1.1 times its size and shrinks back to the
// size it had, about 0.27 seconds in all.
void fadeRowIn(Node* row, float after) {
    if (!row) return;
    const float scale = row->scale();
    row->setOpacity(0);
    row->setScale(1.1f * scale);
    row->runAction(sequence(delay(after), easeIn(fadeIn(1 / 6.f), 2), easeIn(scaleTo(0.1f, scale), 2)));
}

void scrollToPlace(ScrollView& list, int place) { list.scrollTo(0, scrollPercentOf(place), Slide, false); }

}  // namespace

// The middle of a place's row, in units of unitHeight() from the bottom of the list. The first
// three have no row, so place 4 lies half a step, 0.043, below the top and place 5 one and a half
// steps, 0.129.
Vec2 RankLayout_Pos::slotOf(const ScrollView& list, int place) {
    return {0.3f, list.innerSize().height / unitHeight() - (float(place) - 3.5f) * RowStep};
}

void RankLayout_Pos::createRankInfo(const Canvas& layer, const std::vector<rankInfo>& entries) {
    const Canvas c = layer.in(layer.box("rankInfoLayout", {}));
    ScrollView& list = c.scroll("rankSv", {.at = {1.16f, 0.528f}, .height = 5 * RowStep, .width = 0.6f});
    // Slots follow from the place and not from the count of entries, so the height allows for
    // every place after the third even when the ranking is shorter.
    list.setInnerSize(c.size(0.6f, (LastPlace - 3) * RowStep));
    for (const rankInfo& entry : entries) {
        if (entry.place < FirstRowPlace) continue;
        Layout& row =
            createRankCase(c.in(list), "rankCase" + std::to_string(entry.place), entry, slotOf(list, entry.place));
        if (entry.place != FirstRowPlace) continue;
        // The first row wears a medal instead of its number. In the Stars tab its entrance is
        // "4-4" and its loop "4-4-0".
        const std::string entrance = medalAnimation(entry.place, _tab);
        row.removeChild("place");
        enterThenLoop(
            c.in(row).figure("medal", MedalFigure, "", {.at = {0.045f, RowStep / 2}, .height = 0.075f, .z = 10}), 9,
            entrance, MedalEntrance, entrance + "-0");
        burstLater(entry.place, {0.9f, 0.7f}, 0.4f);
    }

    // The player's own line stands outside the scrolling list, so it stays in view and repeats the
    // row or card the player has above.
    const rankInfo* const own = ownEntry(entries);
    if (own)
        createRankCase(c, "ownCase", *own, {1.16f, 0.255f});
    else
        c.text("ownCase", getLanTextByCode("gui_Rank_NotRanked"),
               {.at = {1.16f, 0.255f}, .height = 0.036f, .color = SocialFaintInk});
    if (_tab != Ranking::Stars)
        c.button("rewardBtn", "RankLayout_rewardBtn.png", {.at = {1.347f, 0.16f}, .height = 0.09f, .zoom = true},
                 [this] { createRewardPanel(); });
    // Comes after the rows are made, as the move finds them by name and ends at the positions they
    // have now.
    startRankChange(list, own);
}

Layout& RankLayout_Pos::createRankCase(const Canvas& list, std::string name, const rankInfo& entry, Vec2 at) {
    const bool own = entry.userID == g_userID;
    Layout& row = list.box(std::move(name), {.at = at, .height = RowStep, .width = 0.6f});
    const Canvas c = list.in(row);
    const float y = RowStep / 2;
    c.picture("bg", own ? "SocialLayout_cardChosen.png" : "SocialLayout_card.png",
              {.at = c.middle(), .height = 0.082f, .width = 0.6f, .slices = Thirds, .slicedHeight = 0.12f});
    c.text("place", std::to_string(entry.place),
           {.at = {0.045f, y}, .height = 0.04f, .font = Fonts::Title, .color = SocialInk});
    // The tap holds its own copy of the entry, since the reference need not outlive this call.
    playerFace(c, "avatar", entry.avatar, entry.avatarFrame, {.at = {0.125f, y}, .height = 0.074f},
               [this, entry] { openProfileLayout(entry); });
    playerName(c, entry.nickname, entry.coloredName,
               {.at = {0.172f, y}, .height = 0.034f, .anchor = {0, 0.5f}, .shrink = 0.19f});
    scoreBadge(c, "score", ScoreIcons[int(_tab)], entry.score, {0.395f, y}, 0.042f);
    if (!own) createVisitButton(c, entry, {0.552f, y});
    return row;
}

void RankLayout_Pos::createLeftInfoCase(const Canvas& left, const rankInfo& entry) {
    // The place must be 1 to 3, as it picks from a table of three.
    const TopCard& top = topCards[entry.place - 1];
    Layout& card = left.box("createLeftInfo" + std::to_string(entry.place),
                            {.at = {top.x, 0.24f}, .height = 0.46f, .width = 0.17f, .z = 4, .opacity = 0});
    const Canvas c = left.in(card);
    playerFace(c, "portraitSpr", entry.avatar, entry.avatarFrame, {.at = {0.085f, 0.365f}, .height = 0.12f, .z = 1},
               [this, entry] { openProfileLayout(entry); });
    playerName(c, entry.nickname, entry.coloredName,
               {.at = {0.085f, 0.28f}, .height = 0.036f, .z = 1, .outline = {2, SocialInk}, .shrink = 0.145f});
    c.text("score", std::to_string(entry.score),
           {.at = {0.085f, 0.238f}, .height = 0.036f, .z = 1, .outline = {2, SocialInk}, .shrink = 0.145f});
    createVisitButton(c, entry, {0.085f, 0.178f});

    const std::string entrance = medalAnimation(entry.place, _tab);
    card.runAction(sequence(delay(top.fadeAt), fadeIn(1 / 3.f)));
    // The flag and the medal are made only when their time comes, so each entrance starts with the
    // making of its figure. The callbacks hold copies, as the locals are gone by then.
    utils::runInDelay(
        [c, top] {
            enterThenLoop(c.figure("base", top.flag, "", {.at = {0.085f, 0.46f}, .height = 0.44f}), 0, "start",
                          FlagEntrance, "normal");
        },
        top.flagAt, &card);
    utils::runInDelay(
        [c, entrance] {
            enterThenLoop(c.figure("medal", MedalFigure, "", {.at = {0.085f, 0.06f}, .height = 0.13f, .z = 10}), 0,
                          entrance, MedalEntrance, entrance + "-0");
        },
        top.medalAt, &card);
    burstLater(entry.place, top.burst, top.burstAt);
}

void RankLayout_Pos::createVisitButton(const Canvas& c, const rankInfo& entry, Vec2 at) {
    c.button("visitBtn", "RankLayout_visitBtn222.png",
             {.at = at, .height = 0.062f, .z = 1, .zoom = true, .sound = Sounds::Click}, [this, entry] {
                 // The cards of the first three carry this button even for the player, unlike the
                 // rows, so a tap on oneself has to end here.
                 if (entry.userID == g_userID) return;
                 // Only the id is passed to visit; the portrait and its frame are left in these
                 // globals before the call.
                 g_visit_portrait = std::to_string(entry.avatar);
                 g_visit_portraitWin = std::to_string(entry.avatarFrame);
                 visit(entry.userID);
             });
}

void RankLayout_Pos::burstLater(int place, Vec2 at, float seconds) {
    utils::runInDelay(
        [this, place, at] {
            // The particles belong to the window and not to the row or card, so they keep their
            // spot if the list scrolls. They are removed a second after they appear.
            Particles* const burst =
                Canvas(*this).particles("particle", medalParticles(place), {.at = at, .z = 9, .scale = 0.0005f});
            if (!burst) return;
            burst->setCascadeOpacity(true);
            burst->runAction(sequence(delay(1), removeSelf()));
        },
        seconds, this);
}

// --- A changed place ----------------------------------------------------------------------------------------------
// The rows stand at their new places already. A new tab stops the window's actions before the list goes.

void RankLayout_Pos::startRankChange(ScrollView& list, const rankInfo* own) {
    int* const remembered[RankingCount] = {&g_rank_greetFormerRank, &g_rank_starFormeRank, &g_rank_challengeFormerRank,
                                           nullptr};
    // Null for the town score, which remembers no place. Its former place is then 0, so a player
    // with a row there is shown as a new entry each time the tab is made.
    int* const memory = remembered[int(_tab)];
    const int now = own ? own->place : 0;
    // The challenge takes the former place from the ranking's own text and not from memory, so its
    // move shows again for as long as the text tells the same one. A player who is not ranked
    // counts as place 0.
    const int former = _tab == Ranking::Challenge ? (own ? own->toldFormerPlace : 0) : memory ? *memory : 0;
    // Stored before the move plays, so the other remembered rankings show a change once. Dropping
    // out stores 0, and a later return then plays as an entry.
    if (memory && now != former) *memory = now;

    utils::runInDelay(
        [this, &list, former, now] {
            switch (chooseRankChange(former, now)) {
                case RankChange::ShortRise:
                    return rankChangeIn1(list, former, now);
                case RankChange::Rise:
                    return rankChangeIn2(list, former, now);
                case RankChange::Entry:
                    return upToRankAction(list, now);
                case RankChange::Fall:
                    return rankChangeIn4(list, former, now);
                case RankChange::OutOfTheTop:
                    return rankChangeIn5(list, now);
                case RankChange::None:
                    return;
            }
        },
        StartAfter, this);
}

// The player's row comes from its former place, and those between make room.
void RankLayout_Pos::slideFrom(ScrollView& list, int former, int now) {
    // A rise from 20 to 15 starts rows 16 to 20 one step higher, where they stood before. A fall
    // from 15 to 20 starts rows 15 to 19 one step lower.
    now < former ? shiftRows(list, now + 1, former, RowStep) : shiftRows(list, former, now - 1, -RowStep);
    Node* const row = rowOf(list, now);
    if (!row) return;
    const Vec2 home = row->position();
    const float scale = row->scale();
    row->setPosition(slotOf(list, former) * unitHeight());
    // The row grows for 0.1 seconds, waits 0.4 and only then shrinks, so it keeps its larger size
    // until the slide of 0.5 seconds ends.
    row->runAction(spawn(easeOut(moveTo(Slide, home), 2), sequence(easeIn(scaleTo(0.1f, 1.1f * scale), 2), delay(0.4f),
                                                                   easeIn(scaleTo(0.1f, scale), 2))));
}

void RankLayout_Pos::rankChangeIn1(ScrollView& list, int former, int now) { slideFrom(list, former, now); }

void RankLayout_Pos::rankChangeIn2(ScrollView& list, int former, int now) {
    // The list goes to the former place first. The wait outlasts that scroll of 0.5 seconds, and
    // then the list and the row move to the new place together.
    scrollToPlace(list, former);
    utils::runInDelay([&list, former, now] { scrollToPlace(list, now), slideFrom(list, former, now); }, FinalStepAfter,
                      this);
}

// A fall goes like a rise, the other way.
void RankLayout_Pos::rankChangeIn4(ScrollView& list, int former, int now) { rankChangeIn2(list, former, now); }

void RankLayout_Pos::upToRankAction(ScrollView& list, int now) {
    scrollToPlace(list, now);
    utils::runInDelay(
        [&list, now] {
            // Scrolls again in case the list was moved by hand during the wait. The rows below
            // make room while the new row fades in.
            scrollToPlace(list, now);
            shiftRows(list, now + 1, LastPlace, RowStep);
            fadeRowIn(rowOf(list, now), 0);
        },
        FinalStepAfter, this);
}

void RankLayout_Pos::rankChangeIn5(ScrollView& list, int now) {
    utils::runInDelay(
        [&list, now] {
            // One row beyond the last in sight is moved too, as it starts in that last slot and
            // slides out of it. The player's row waits until the gap has opened.
            shiftRows(list, now + 1, LastPlaceInSight + 1, RowStep);
            fadeRowIn(rowOf(list, now), Slide);
        },
        FinalStepAfter, this);
}

void RankLayout_Pos::rankChangeIn3(ScrollView& list, int former, int now, const rankInfo& own) {
    constexpr float Pause = 0.2667f;
    if (now < 1 || now >= FirstRowPlace) return;
    // The entry is copied and changed twice: with the former place it makes the row that leaves,
    // with the new one the card. The temporary row has a name that rowOf does not look for.
    utils::runInDelay(
        [this, &list, former, now, entry = own]() mutable {
            const Canvas c(list);
            entry.place = former;
            Layout& leaving = createRankCase(c, "tempCreate" + std::to_string(former + 1), entry, slotOf(list, former));
            leaving.setZ(1);
            leaving.runAction(sequence(easeIn(scaleBy(0.1f, 1.1f), 2), fadeOut(1 / 6.f), removeSelf()));
            // The rows from the former place on start one slot lower and close the gap. Pause
            // equals the 0.1 and 1/6 seconds the leaving row takes to grow and fade.
            for (int i = 0; i <= LastPlaceInSight - former; ++i) {
                Node* const row = rowOf(list, former + i);
                if (!row) continue;
                row->setPosition(c.point(slotOf(list, former + i + 1)));
                row->runAction(sequence(delay(Pause), easeOut(moveTo(Slide, c.point(slotOf(list, former + i))), 2)));
            }
            Node* const left = find("RankLayout/leftContent");
            entry.place = now;
            left->removeChild("createLeftInfo" + std::to_string(now));
            // The entry is copied here, after its place was set to the new one; createLeftInfoCase
            // chooses the card by it.
            utils::runInDelay([this, left, entry] { createLeftInfoCase(Canvas(*left), entry); }, Pause, left);
        },
        StartAfter, this);
}

void RankLayout_Pos::numScroll(Label& label, int from, int to) {
    constexpr float Seconds = 2;
    // Equal numbers give no steps, so the division below is not reached and the label keeps its
    // text. From 10 to 13 it shows 11 at once, 12 after 0.67 seconds and 13 after 1.33.
    const int steps = std::abs(to - from), way = to > from ? 1 : -1;
    for (int i = 0; i < steps; ++i) {
        // The delays run on the window and not on the label, so each change is wrapped in a check
        // that the label is still on stage.
        utils::runInDelay(
            whileOnStage(label, [&label, shown = from + way * (i + 1)] { label.setText(std::to_string(shown)); }),
            Seconds * float(i) / float(steps), this);
    }
}
