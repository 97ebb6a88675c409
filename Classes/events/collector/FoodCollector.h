// The food collector: tasks earn stamps, six stamps fill a card, and its complete lines decide the present.
#pragma once

#include "events/EventWindow.h"
#include "events/collector/StampCard.h"

class Reply;

struct FoodCollector_task {
    // Counts from 1: the task at list position 0 is the one with ID 1.
    int ID = 0;
    std::string taskName;  // each "x" stands for the target
    int taskNum = 0;
};

struct FoodCollector_reward {
    int ID = 0;          // the number of complete lines
    std::string reward;  // "G-100,S-30,item-7-2"
};

// Works on its own copy of the card: readState() fetches it, replies change it, and keepState()
// writes it back. Requests alone change nothing; the card moves when the server has granted them.
class FoodCollector : public EventWindow {
  public:
    static std::shared_ptr<FoodCollector> create() { return make<FoodCollector>(); }
    FoodCollector();
    bool init() override;
    void update(float) override;

  protected:
    void stateRenewed() override;

  private:
    void readState();
    void keepState() const;  // others renew and read it too
    void consumeServerMsg();
    void onReceiveClaim(const Reply& reply);
    // Takes the stamped cell as the last digit, or the new card's cells after a refresh.
    void receiveStampOrRefresh(const std::string& cells);
    void onReceiveClaimRewardCmd(const Reply& reply);

    void createContent();
    void createTilteLayout(const Canvas& content);
    void createStampBtnLayout(const Canvas& content);
    void updateButtons();
    void stampOrRefresh();

    void createSealPrintLayout(const Canvas& content);
    // The cell counts from 0.
    Node& cellPart(const char* stem, int cell) const;
    void updatePrints();
    void stampEffect(int cell);
    void refreshEffect();
    void glowEffect(int cell);
    void checkHasLines();

    void updateTaskLayoutByData();
    void createTaskItem(const Canvas& list, int position, const FoodCollector_task& task);
    void sendClaimStampOrRefreshCmd(int position);
    void claimEffect(const Node& icon, bool stamp);

    void createRewardLayout(const Canvas& content);
    // Tiles go by slot, the number of complete lines, not by their place on screen.
    Node& lineTile(int slot) const;
    void showLineState(int slot);
    void claimableEffect(int slot);
    void tapLineReward(int slot);
    void popupFloatWindow(int slot);

    RefList<FoodCollector_task> _taskInfos;
    RefList<FoodCollector_reward> _rewardInfos;
    // Its taskProgress has at least as many entries as _taskInfos.
    StampCard _card;
    // Presses of the stamp button before this wallclock time are ignored.
    double _nextStampClickTime = 0;
};
