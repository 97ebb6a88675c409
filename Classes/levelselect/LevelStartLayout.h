// What the level chooser and the random challenge have in common: the four props to take along, the Start button with
// its stamina, the offers when there is none, and the way into the level.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"

class Reply;

class LevelStartLayout : public BaseLayout {
  public:
    static constexpr std::array itemSlotIds{100003, 100002, 100007, 100006};

    void TipsLayer(const std::string& text);
    void requestStart();  // asks the server for the chosen level, one start at a time
    void enterGameCallBack();

  protected:
    // How the two windows differ, beside their virtual functions.
    struct Style {
        std::string art;          // stands before the names of the props' marks
        const char* startPanel;   // the path of the node that holds "itemSv" and "beginBtnLayout"
        const char* staminaIcon;  // of the badge that rises from the Start button
        Vec2 propAt;              // in its slot
        bool petPaysStamina;      // a start by the stamina pet leaves the player's own as it is
        bool startsOnAnyGrant;    // also on one that says neither "0" nor "1" of the pet
    };
    explicit LevelStartLayout(Style style) : _style(std::move(style)) {}

    bool init() override;
    virtual void sendStartRequest() = 0;
    virtual void prepareLevel() = 0;  // fills the globals that the level is built from
    virtual void levelEntered() {}
    virtual void diamondLackWindow() = 0;
    virtual void adWatchTouch();

    // Props
    Node* startPanel() const { return find(_style.startPanel); }
    void createItem(Vec2 at);  // the strip with its slots, anew
    void refreshItems();
    static Layout& createSlot(const Canvas& strip, std::string name, size_t slot);
    void addCount(const Canvas& slot, int count) const;
    Sprite& addMark(const Canvas& slot) const;
    void tickRotate(int count, Sprite& mark) const;
    std::vector<int> chosenItemSlots;  // in the order in which they were chosen

    // Starting
    static bool lacksStamina();
    bool isStartArmed() const;
    Button& createStartButton(const Canvas& c, Vec2 at, const char* face, const char* staminaIcon, Widget::Click click);
    void startAnswered(const Reply& reply);
    bool staminaPurchaseAnswered(const Reply& reply);  // true when stamina was bought

  private:
    void createItemCase(size_t slot);
    void itemTouch(Widget::Press press, bool unlocked, size_t slot, int count, const std::string& unlockText);
    void unlockItemTouch(int slot);

    void timeOut();
    void createEnergyLackWindow();
    void energyBuyTouch();
    void startAfterAd();
    void start(bool costsStamina);
    void deductStamina(std::function<void()> done);
    void bookProps() const;

    Style _style;
    int staminaPrice = 150;   // of the purchase that is out
    bool isStarting = false;  // the server has agreed
    bool hasEntered = false;
};
