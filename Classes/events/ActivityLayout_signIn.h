// The sign-in week: seven days with a present each, taken one a day and in their order.
#pragma once

#include "data/Table.h"
#include "events/EventWindow.h"

// A day of a week that a file describes.
struct activity_signClass {
    int day = 0;
    std::string item;
};
extern const Table<activity_signClass> readActivitySignInfo;

class ActivityLayout_signIn : public EventWindow {
  public:
    static std::shared_ptr<ActivityLayout_signIn> create() { return make<ActivityLayout_signIn>(); }
    ActivityLayout_signIn();
    bool init() override;

    int todayIndex() const { return _todayIndex; }
    void receiveSignCallBack(int dayNumber);  // the hub has taken the reply

  protected:
    void stateRenewed() override;

  private:
    enum class Day { Later, Claimable, Signed };

    void readDayStates();
    Day stateOf(int day) const;
    void createContent();
    void createOneDayReward(const Canvas& content, int day);
    static void createClaimLayout(const Canvas& cell, Day state, int dayNumber);

    std::vector<std::string> _dayStates;
    int _todayIndex = 0;
};
