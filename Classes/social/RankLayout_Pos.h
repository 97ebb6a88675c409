// Greets the arriving player with each place held among the first hundred, one popup a ranking. Once that has been done
// in this run, it is made as the list of these rankings instead.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "social/RankPlaces.h"

class RankLayout_Pos : public BaseLayout {
  public:
    static std::shared_ptr<RankLayout_Pos> create() { return make<RankLayout_Pos>(); }
    bool init() override;
    void closeLayout(std::function<void()> onClosed = {}) override;

    void rankWindow(int kind);  // the popup of that ranking and those after it; the window then leaves

    // What the reward panel lists: diamonds, as "d-300,d-50", or "null".
    std::string firstRewards = "d-300,d-300,d-300,d-300,d-300";
    std::string secondRewards = firstRewards;

    // Nothing in the game calls for these three.
    void createPortraitDetailInfoCase(const rankInfo& player);
    void rankChangeIn3(ScrollView& list, int former, int now, const rankInfo& own);  // into the top three
    void numScroll(Label& label, int from, int to);

  private:
    static constexpr float RowStep = 0.086f;
    static constexpr const char* MedalFigure = "RankLayout-medal";

    void leave();  // gives the hub back
    void closeBtnTouch();
    void visit(const std::string& userId);

    // The list
    void createRankLayer();
    void refreshContent();
    void createTabs(const Canvas& c);
    void createRankInfo(const Canvas& c, const std::vector<rankInfo>& entries);
    Layout& createRankCase(const Canvas& c, std::string name, const rankInfo& entry, Vec2 at);
    void createLeftInfoCase(const Canvas& c, const rankInfo& entry);
    void createVisitButton(const Canvas& c, const rankInfo& entry, Vec2 at);
    void burstLater(int place, Vec2 at, float seconds);
    void openProfileLayout(const rankInfo& entry) const;
    void createRewardPanel();

    // A changed place
    static Vec2 slotOf(const ScrollView& list, int place);
    void startRankChange(ScrollView& list, const rankInfo* own);
    void rankChangeIn1(ScrollView& list, int former, int now);
    void rankChangeIn2(ScrollView& list, int former, int now);
    void upToRankAction(ScrollView& list, int now);
    void rankChangeIn4(ScrollView& list, int former, int now);
    void rankChangeIn5(ScrollView& list, int now);
    static void slideFrom(ScrollView& list, int former, int now);

    // The popups
    void leaveUnseen();
    void createPopup(Ranking ranking, int place);
    void createRemindToggle(const Canvas& c);
    void closePopup(Ranking ranking, int place);

    Ranking _tab = Ranking::Stars;
    bool _silenceToday = false;
    bool _addFriendLocked = false;
};
