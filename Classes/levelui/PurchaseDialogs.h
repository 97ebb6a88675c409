// Buying without leaving a level: the offer of a prop, the player's diamonds, and what is said when they are too few.
// The pause menu, the prop column and the offer to go on each show them on themselves, a little differently.
#pragma once

#include "data/level/LevelWindows.h"
#include "frame/windows/Canvas.h"

class gameScene;

class PurchaseDialogs {
  public:
    enum Owner { PauseMenu, PropColumn, ContinueOffer };
    // `window` holds this object and the dialogs' nodes.
    PurchaseDialogs(Node& window, gameScene& level, Owner owner);

    std::function<void()> onClosed;  // the offer of a prop, without a purchase
    std::function<void()> onBought;  // the request is out

    std::shared_ptr<itemDetialInfoClass> getItemDetialInfo(int prop) const;  // or null
    std::optional<int> priceOf(int prop, int count) const;                   // of one, or of a pack
    bool createQuickBuyLayout(int prop);  // with the diamonds; false for a prop without a price
    bool isOpen() const;                  // the offer of a prop
    void createResLayout();
    void createLackDiamondsLayout();

    static int packPrice(int single);  // of three

  private:
    void createItemLayout2(const Canvas& dialog, const itemDetialInfoClass& prop, int count, int price, float x);
    void buyBtnTouch(int prop, int count, int price);
    void closeQuickBuy();
    void openShop();
    std::string picture(const char* name) const;

    Node& _window;
    gameScene& _level;
    Owner _owner;
    RefList<itemDetialInfoClass> _props;
};

// --- What these dialogs share with the level's other windows --------------------------------------------------------

// The large board in the window's middle, with its title and close button. `masked`: nothing beside it takes a touch.
struct Board {
    const char* name;
    std::string title;
    int z = 9;
    bool masked = false;
    const char* closeSound = Sounds::HideWindow;
};
Canvas largeBoard(Node& window, const Board& board, Widget::Click close);

void pulse(Node& buyButton);  // for ever
bool isPropUnlocked(int prop);
