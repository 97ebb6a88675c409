// The championship: who holds the most hard stars, what each place wins, and how the player has moved since last time.
#pragma once

#include "events/EventWindow.h"
#include "events/championship/Ranking.h"

// What one place wins. The rank is a single place and not the start of a range: a place without an
// entry of its own gets no gift button in the list.
struct activity_championshipClass {
    int rank = 0;
    std::string item;  // "D-100,G-500,S-3600,1001-2"
};

class Championship : public EventWindow {
  public:
    static std::shared_ptr<Championship> create() { return make<Championship>(); }
    Championship();
    bool init() override;

  private:
    // In units, like the other sizes; RowX is the middle of the list, which is 1.2 wide.
    static constexpr float RowHeight = 0.0905f, RowX = 0.6f;

    void createContent();
    void createTitle(const Canvas& content);
    Layout& createAListItem(std::string name, float y, const RankRow& row);
    void createSelfRank(const Canvas& content);
    void showGift(const Node& button, int place);
    void visitTown(const RankRow& row);
    void timeOut();

    // The change of place. Places count from 1.
    struct Flight;
    void showRankChange();
    void rankChangeNewIn(int place);
    void rankChangeNewOut(int former);
    void rankChangeIn(int former, int place);
    void fly(const Flight& flight);
    void flyBar(const Flight& flight, float seconds);
    void scrollAlong(const Flight& flight, float step);
    void settleOn(int place);
    void growList();
    void showOwnBar(bool shown);
    void followScroll();
    // The share of the way from the top of the list to its end, 0 to 1, that brings the place to
    // the middle of the view where possible.
    float scrollPartFor(int place) const;
    float scrollRange() const;
    Node& rowAt(int place) const;
    int rowCount() const { return int(_rankRows.size()); }

    RefList<activity_championshipClass> _rewardTiers;
    std::vector<RankRow> _rankRows;
    int _selfRank = 0;  // 0: not ranked
    std::int64_t _endTime = 0;
    // False until the player's row has landed, so that scrolling during the flight can't switch
    // the bar on or off.
    bool _selfBarFollowsScroll = false;
    ScrollView* _list = nullptr;
    // Kept as a pointer because the bar changes its parent and its name during a flight.
    Layout* _ownBar = nullptr;
    Label* _timeLeft = nullptr;
};
