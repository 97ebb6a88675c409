// The pause button of a level and all that it opens: the switches, the props that last, and the way back to the town.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "levelui/PurchaseDialogs.h"

class InGameSettingLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<InGameSettingLayout_UI> create(gameScene& level) {
        return make<InGameSettingLayout_UI>(level);
    }
    bool init(gameScene& level);

    void refreshItem();  // after the counts have changed

  private:
    enum Switch { Music, Effects, ThreeTaps };
    static constexpr const char* Panel = "PauseLayout";

    void createPauseBtnLayout();
    void pauseBtnTouch();
    void resumeFrom(const char* window);
    void createPauseLayout();
    void createSwitch(const Canvas& panel, Switch which);
    static bool isOn(Switch which);
    static void changeMusicBtnTouch(Switch which);
    void createOutLayout();
    void leave();

    // _props
    void createPropLayout(const Canvas& panel, size_t index);
    void propTouch(size_t index);
    void createUnlockLayout(const std::string& unlockLabel);
    void usePickedProps();

    gameScene* _level = nullptr;
    std::optional<PurchaseDialogs> _dialogs;
    std::vector<int> _picked;  // are used when play goes on
};

// A button of these windows, whose words grow with it.
struct WordButton {
    std::string name;
    const char* picture;
    const char* textKey;
    Vec2 at;
    float height, textHeight;
    Color outline;
    const char* sound = Sounds::HideWindow;
};
Button& wordButton(const Canvas& c, const WordButton& button, Widget::Click click);
