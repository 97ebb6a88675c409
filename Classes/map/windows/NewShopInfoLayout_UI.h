// Shows a drink shop that isn't open yet with what its opening brings, and opens it when the player has the stars.
#pragma once

#include <array>

#include "data/town/TownTables.h"
#include "engine/widgets/Widget.h"

class Canvas;

class NewShopInfoLayout_UI : public Layout {
  public:
    static constexpr const char* ShieldName = "NewShopInfoLayout_UI_shieldLayer";
    enum Mode { StarsShort = 1, Ready = 2, Unlocked = 3 };

    // Of the shop `g_game_stage`, on the terms of `g_shop_unlockStar` and its kin.
    static std::shared_ptr<NewShopInfoLayout_UI> create() { return make<NewShopInfoLayout_UI>(); }
    bool init() override;
    void update(float seconds) override;

    void UnlockWindowTouch(int mode);  // what the button does in that mode
    void closeLayout();                // leaves the hub's interface where it is

  private:
    struct Reward {
        enum Kind { Gold, Energy, Diamond, EndlessStamina } kind;
        int amount;

        const char* picture() const;
        const char* counter() const;  // in the hub's top bar
    };

    void CreateRestaurantUnlockWindow(Mode mode, int stars, int needed);
    void createRewards(const Canvas& panel) const;
    void createButton(const Canvas& panel, Mode mode, int stars, int needed);
    static std::array<Node*, 2> createStamp(const Canvas& panel, const char* name, const char* labelName, Vec2 at,
                                            float height, float textHeight);
    void goAndEarnStars();
    void close();
    void unlocked(int shop);

    // NewShopInfoLayout_UI_celebration.cpp
    void RestaurantUnlockAction();
    void flyRewards();
    void finale();
    void showTopBar(bool shown);

    std::vector<Reward> _rewards;
    RefList<tileIDStageID> _shops;
    Layout* _panel = nullptr;
    bool _celebrating = false;
};
