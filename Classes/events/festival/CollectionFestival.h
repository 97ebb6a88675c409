// The ice-cream day and the food festival: what the player collects opens three presents, taken in their order.
#pragma once

#include "events/EventWindow.h"
#include "events/festival/FestivalTiers.h"

class Reply;

class CollectionFestival : public EventWindow {
  public:
    struct Kind;
    void update(float) override;
    void receiveIceInfo(const std::vector<std::string>& fields);  // a message that tells count and flags

  protected:
    explicit CollectionFestival(const Kind& kind);
    void stateRenewed() override;
    bool begin(FestivalTiers tiers);  // all of the initialisation
    int claimed() const { return _claimedTiers; }

    Skeleton* _skeleton = nullptr;  // null without its files

  private:
    enum State { Claimed = 1, Claimable, Locked };

    State stateOf(int tier) const;
    void createContent();
    void createPeriod(const Canvas& content) const;
    void createCount(const Canvas& content) const;
    void createRewardBtns();
    void createARewardBtn(int tier, State state);
    void tapTier(int tier, State state);
    void popupFloatWindow(int tier, bool keepOpen);
    void receiveClaim(const Reply& reply);
    void rewardBtnTouch(int tier);
    void readState();

    const Kind& _kind;
    FestivalTiers _tiers;
    int _partNum = 0;
    int _claimedTiers = 0;
};

class IceCreamDay : public CollectionFestival {
  public:
    static std::shared_ptr<IceCreamDay> create() { return make<IceCreamDay>(); }
    IceCreamDay();
    bool init() override;
};

class FoodFestival : public CollectionFestival {
  public:
    static std::shared_ptr<FoodFestival> create() { return make<FoodFestival>(); }
    FoodFestival();
    bool init() override;

  private:
    void closed() override;
};
