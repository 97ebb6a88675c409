// Shows what the money spent so far has earned, and lets the player claim it: the first gifts, and the track behind
// them.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "offers/recharge/RechargeRewards.h"

class Reply;

class RechargeGiftLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<RechargeGiftLayout_UI> create() { return make<RechargeGiftLayout_UI>(); }
    bool init() override;
    void update(float) override;

    // Nothing in the game calls for these.
    void TipsLayer(const std::string& text);
    void tempHandleGetRewardStr(const std::string& id);  // notes a claim on this machine, without the server
    static void iconAppear(Node& icon, float wait, float seconds);
    static void giftAction2(Node& gift, float scale);  // it swells again and again

  protected:
    void onExit() override;

  private:
    enum class Phase { Gifts = 1, Track = 2 };  // as the server counts them
    enum ERewardStatus { Locked, Claimable, Claimed };
    static constexpr int NoTier = -1;
    static constexpr const char* OnwardSound = "se_ui_btn_1.mp3";
    static constexpr const char* BackSound = "se_ui_btn_2.mp3";

    void receiveState(const Reply& reply);
    void receiveClaim(const Reply& reply);
    ERewardStatus statusOf(int id, float threshold) const;
    void claim(int id);
    void show(Phase phase);
    void layoutDisappear(Node& view);
    void beginToGo();

    // The first gifts
    void createGiftLayout();
    void createGiftControls(const Canvas& c, Layout& view);
    Layout& createOneGiftLayout(const Canvas& c, size_t index);

    // The track
    void createRechargeGiftLayout2();
    void createRewardLayout(const Canvas& c);
    void createRewardItemLayout(const Canvas& list, const RechargeGiftRewardData& tier);
    void createProgressLayout(const Canvas& c);
    void updateMainReward(int tierId);

    // Over both
    void popupDescWindow();
    void createGiftInfoLayout(const TierDetails& details);
    void createPreview();

    std::string claimedIds;  // "1,2", or "NULL"
    RefList<rechargeGiftInfoClass> tierInfos;
    std::shared_ptr<RechargeGiftRewardDataMgr> rewardDataMgr;
    Phase phase = Phase::Gifts;
    float shownTotal = 0;  // the money spent, as the view tells it
    int selectedRewardId = NoTier;
    bool firstShow = true;
    bool isOpen = false;  // until it begins to go; its music plays as long
};
