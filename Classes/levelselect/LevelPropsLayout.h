// What the level chooser and the random challenge have in common: the four props to take along, and the Start button
// with its stamina.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "frame/windows/Canvas.h"
#include "levelselect/LevelStartLayout.h"

class LevelPropsLayout : public LevelStartLayout {
  public:
    static constexpr std::array itemSlotIds{100003, 100002, 100007, 100006};

  protected:
    struct Style {
        std::string art;          // stands before the names of the props' marks
        const char* startPanel;   // the path of the node that holds "itemSv" and "beginBtnLayout"
        const char* staminaIcon;  // of the badge that rises from the Start button
        Vec2 propAt;              // in its slot
    };
    LevelPropsLayout(Place place, Style style) : LevelStartLayout(place), _style(std::move(style)) {}

    bool init() override;
    void prepareLevel() override;
    void levelEntered() override;
    void deductStamina(std::function<void()> done) override;

    Node* startPanel() const { return find(_style.startPanel); }
    Button& createStartButton(const Canvas& c, Vec2 at, const char* face, const char* staminaIcon, Widget::Click click);
    void createItem(Vec2 at);  // the strip with its slots, anew
    void refreshItems();
    static Layout& createSlot(const Canvas& strip, std::string name, size_t slot);
    void addCount(const Canvas& slot, int count) const;
    Sprite& addMark(const Canvas& slot) const;
    void tickRotate(int count, Sprite& mark) const;
    std::vector<int> chosenItemSlots;  // in the order in which they were chosen

  private:
    void createItemCase(size_t slot);
    void itemTouch(Widget::Press press, bool unlocked, size_t slot, int count, const std::string& unlockText);
    void unlockItemTouch(int slot);

    Style _style;
};
