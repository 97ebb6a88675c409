// The player's row flies from the place that they saw last to the one that they hold now.
#include "events/championship/Championship.h"
#include "frame/globals/LiveEvents.h"

namespace {

// Greater than the length of a list, so that "not ranked" compares like a place beyond the end.
constexpr int Unranked = 99999;
constexpr int LongList = 31;  // from here on the flight takes its time from the list's length
constexpr int LastInSight = 7;
constexpr float TakeOff = 0.6f;

// From `first` to `last`, upwards or downwards.
std::vector<int> places(int first, int last) {
    std::vector<int> all{first};
    while (all.back() != last) all.push_back(all.back() + (first < last ? 1 : -1));
    return all;
}

ActionPtr glide(float seconds, float rise) { return easeInOut(moveBy(seconds, {0, rise}), 1); }

ActionPtr fadeAtTheEnd(float seconds, bool in) {
    return sequence(delay(0.75f * seconds), fadeTo(0.25f * seconds, in ? 255 : 0));
}

}  // namespace

// One move of the player's row. `sliding` names the passed places as they are numbered now, and
// must not be empty, as fly() divides by its size. From 5 to 3 it holds 5 and 4, so the row rises
// by two row heights.
struct Championship::Flight {
    enum Kind { Within, Entering, Leaving } kind;
    Node& row;  // it stands where the flight ends
    int from, to;
    std::vector<int> sliding;  // the places that it passes
    int direction;             // 1: upwards

    float rise() const { return float(direction * int(sliding.size())) * RowHeight * unitHeight(); }
};

Node& Championship::rowAt(int place) const { return *_list->child(numbered("No", place - 1)); }

float Championship::scrollRange() const { return (_list->innerSize().height - _list->height()) / unitHeight(); }

// 0 is the top of the list, 1 its end.
float Championship::scrollPartFor(int place) const {
    // With 20 rows the view is 0.727 high and the range 1.083. Place 3 has its middle at 0.226,
    // above half the view, and gives 0. Place 10 gives (0.860 - 0.3635) / 1.083, about 0.46. From
    // place 16 on, the lower edge lies past range + half and the result is 1.
    const float half = _list->height() / unitHeight() / 2, middle = (place - 0.5f) * RowHeight;
    if (middle <= half || scrollRange() <= 0) return 0;
    return scrollRange() + half < place * RowHeight ? 1 : (middle - half) / scrollRange();
}

void Championship::showRankChange() {
    const int stored = exchangeFormerRank(_selfRank), last = rowCount();
    const int former = stored > 0 ? stored : Unranked, place = _selfRank > 0 ? _selfRank : Unranked;
    g_activity_formerRank = _selfRank;
    // Only a ranked player has a row that followScroll() can look for.
    if (place <= last) _list->onScroll([this] { followScroll(); });

    // With 50 rows, a player who was 20th and is now unranked flies out, while one who was 50th or
    // unranked only gets the longer list. An empty list always ends in growList() too, so
    // rankChangeNewOut() can rely on a last row. Coming in at the very last place counts as no
    // move, because the former place is cut to the list's length.
    if (place > last) return former >= last ? growList() : rankChangeNewOut(former);
    if (former > last && place < last) return rankChangeNewIn(place);
    rankChangeIn(std::min(former, last), place);
}

void Championship::rankChangeNewIn(int place) {
    rowAt(place).setOpacity(0);
    fly({Flight::Entering, rowAt(place), rowCount(), place, places(rowCount(), place + 1), 1});
}

void Championship::rankChangeNewOut(int former) {
    // Growing comes first: it frees the space under the last row in which the leaving row ends.
    growList();
    showOwnBar(false);
    const float below = rowAt(rowCount()).position().y / unitHeight() - RowHeight;
    fly({Flight::Leaving, createAListItem("No100", below, _rankRows.back()), former, rowCount(),
         places(former, rowCount()), -1});
}

void Championship::rankChangeIn(int former, int place) {
    showOwnBar(false);
    if (former == place) return settleOn(place);
    const int direction = place < former ? 1 : -1;
    fly({Flight::Within, rowAt(place), former, place, places(former, place + direction), direction});
}

void Championship::fly(const Flight& flight) {
    const bool brief = rowCount() < LongList, leaves = flight.kind == Flight::Leaving;
    // `step` is the time for one percent of the scroll range. In a long list the waits of the
    // passed rows add up to `seconds`, so their slides set off one after another over the whole
    // flight. Short lists use fixed times, as their range may be zero or less and can't be divided
    // by.
    const float count = float(flight.sliding.size()), step = 0.25f / count;
    const float seconds = brief ? 0.5f : 25 * RowHeight / scrollRange();

    const float slide = -flight.rise() / count;
    float wait = TakeOff;
    for (const int place : flight.sliding) {
        Node& row = rowAt(place);
        // The nodes already stand at their final places, so each passed row is first put back by
        // one row and then slides home.
        row.setY(row.position().y - slide);
        row.runAction(sequence(delay(wait), easeExponentialInOut(moveBy(0.5f, {0, slide}))));
        wait += step * (brief ? 0.5f / count : RowHeight * 100 / scrollRange());
    }

    Node& row = flight.row;
    // Takes copies from the flight, which is a temporary and gone long before the row lands.
    const auto land = [this, &row, leaves, place = flight.to] {
        row.setZ(place);
        if (!leaves) settleOn(place);
    };
    row.setY(row.position().y - flight.rise());
    row.setZ(99);
    row.runAction(sequence(delay(TakeOff - 0.1f), easeSineInOut(scaleTo(0.1f, 1.1f)), glide(seconds, flight.rise()),
                           delay(0.1f), easeSineInOut(scaleTo(0.1f, leaves ? 0 : 1)), call(land)));
    scrollAlong(flight, step);
    if (flight.kind == Flight::Within) return;
    row.runAction(sequence(delay(TakeOff), fadeAtTheEnd(seconds, !leaves)));
    flyBar(flight, seconds);
}

// The bar turns into the row on the way, or the row into the bar.
void Championship::flyBar(const Flight& flight, float seconds) {
    const bool appears = flight.kind == Flight::Leaving;
    // `start` is read after fly() has put the row back to its beginning, so bar and row set off
    // from the same spot. As a child of the list, the bar also scrolls along with it.
    const auto takeOff = [this, start = flight.row.position()] {
        _list->addChild(_ownBar->shared(), 99, "meOut")->setPosition(start);
    };
    const auto goHome = [this, appears, home = _ownBar->position()] {
        child("content")->addChild(_ownBar->shared(), 1, "selfRankLayout")->setPosition(home);
        showOwnBar(appears);
    };
    _ownBar->runAction(sequence(delay(TakeOff), call(takeOff),
                                spawn(glide(seconds, flight.rise()), fadeAtTheEnd(seconds, appears)), call(goHome)));
}

void Championship::scrollAlong(const Flight& flight, float step) {
    const float range = scrollRange();
    if (range <= 0) return;
    const float begin = scrollPartFor(flight.from), end = scrollPartFor(flight.to);
    _list->jumpTo(0, 100 * begin);
    if (begin == end) return;

    // From near an end, the list waits until the row has come to its middle.
    const float half = _list->height() / unitHeight() / 2;
    const float above = (flight.from - 0.5f) * RowHeight, below = range + 2 * half - flight.from * RowHeight;
    // A row that starts last of 50 has nothing below it, so the list waits for half a view, 0.3635
    // units of flight. One that starts first waits for 0.318, and one from the middle doesn't
    // wait.
    const float wayToMiddle = below < half + RowHeight / 2 ? half - below : std::max(half - above, 0.f);
    const auto follow = [this, end, seconds = step * std::abs(end - begin) * 100] {
        _list->scrollTo(0, 100 * end, seconds, false);
    };
    runAction(sequence(delay(TakeOff + step * wayToMiddle * 100 / range), call(follow)));
}

void Championship::settleOn(int place) {
    _selfBarFollowsScroll = true;
    // With 50 rows, places up to 43 get the extra empty row. It changes the range, so the scroll
    // position is worked out after it.
    if (place <= rowCount() - LastInSight) growList();
    if (const float part = scrollPartFor(place); part > 0) _list->jumpTo(0, 100 * part);
    followScroll();
}

// By an empty row, so that the own bar needn't cover the last one.
void Championship::growList() {
    const float height = RowHeight * unitHeight();
    // Heights count from the bottom, so raising each row by as much as the list grows keeps its
    // distance from the top and leaves the gap at the end.
    for (int place = 1; place <= rowCount(); ++place) rowAt(place).setY(rowAt(place).position().y + height);
    _list->setInnerSize({_list->width(), _list->innerSize().height + height});
}

void Championship::showOwnBar(bool shown) {
    _ownBar->setOpacity(shown ? 255 : 0);
    // Opacity alone would leave an unseen bar and its gift button open to taps.
    _ownBar->setTouchEnabled(shown);
    _ownBar->child<Button>("gift")->setTouchEnabled(shown);
}

void Championship::followScroll() {
    if (!_selfBarFollowsScroll) return;
    // The row's middle decides, measured in the view: a row cut in half at the edge with its
    // middle still inside keeps the bar hidden.
    const float y = _list->inner().localTransform().apply(rowAt(_selfRank).position()).y;
    showOwnBar(y < 0 || y > _list->height());
}
