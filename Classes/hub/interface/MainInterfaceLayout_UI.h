// The hub's own bars and buttons over the town: eight panels that slide out for a window and in again behind it.
#pragma once

#include "data/ActivityButtons.h"
#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/HubInterface.h"
#include "hub/interface/HubButtons.h"

// The curve of its small movements.
inline ActionPtr eased(ActionPtr action) { return easeInOut(std::move(action), 1.5f); }

class MainInterfaceLayout_UI : public BaseLayout, public HubInterface {
  public:
    static constexpr const char* Name = "MainInterfaceLayout_UI";

    static std::shared_ptr<MainInterfaceLayout_UI> create() { return make<MainInterfaceLayout_UI>(); }
    bool init() override;
    void update(float seconds) override;

    void UIActionIn() override;
    void UIActionOut() override;
    int staminaMinutesLeft() const override { return _staminaMinutesLeft; }
    void setUIShown(bool shown);  // at once
    bool isUIShown() const { return _shown; }

    void additionRes();           // the top bar's numbers, from the globals
    void greetAction(int count);  // somebody has just liked the town

    // Each builds its panel anew. While the interface is out, the new panel is too.
    void CreateTopLeftUI();
    void CreateLeftUI();
    void createRightUI();
    void createMissionBtn();

    // A task button that does nothing, for the guide to point at.
    void createFakeMissionBtn();
    void deleteFakeMissionBtn();

    void leftUITouch(int activity);
    void TipsLayer(const std::string& text);
    void handleStamina();  // the time to the next point is the server's again

  protected:
    void onEntered() override;

  private:
    enum class Panel { TopBar, PlayerCard, LeftColumn, RightColumn, BottomBar, Likes, TaskButton, LevelShortcut };

    // MainInterfaceLayout_UI.cpp
    void loadFixedResources();
    template <class T>
    T& mount(Panel panel, T& node) {
        return static_cast<T&>(mountNode(panel, node));
    }
    Node& mountNode(Panel panel, Node& node);  // in place of the old one
    Node* nodeOf(Panel panel) const;
    Vec2 placeOf(Panel panel) const;
    void eachPanel(const std::function<void(Node&, Vec2 place)>& visit);
    void setUIVisible(bool visible);
    void createTouchPreHandleLayout();
    void setText(std::string_view path, const std::string& text);

    // MainInterfaceLayout_UI_top.cpp
    void CreateTopUI();
    void createAvatarFrame();
    void buyDiamondTouch();

    // MainInterfaceLayout_UI_stamina.cpp
    void showStamina();
    void showStaminaTime(const std::string& text);
    void EnergyRunSchedule();
    void EnergyTimeSchedule();
    void EndLessStaminaSchedule();

    // MainInterfaceLayout_UI_bottom.cpp
    void CreateDownUI(bool expanded);
    void CreateDownSingelUI(const Canvas& bar, int index);
    void FunctionTouch(int index);
    void fold();
    void unfold();

    // MainInterfaceLayout_UI_columns.cpp
    Button& createPresentBtn(const Canvas& c, size_t index, const std::string& picture, int activity,
                             const Canvas::Spec& spec);
    void leftBtnTouch();
    void watchDiamondAd();
    void dropEndedActivities();

    // MainInterfaceLayout_UI_corners.cpp
    void createLevelDirectBtn();
    void createGreetNumCase();
    void touchGreet();
    void createGuideArrow();
    void checkArrowGuide();

    bool _shown = true;
    bool _leftListShown = false;
    bool _greetExpanded = false;
    bool _challengeUnlocked = false;

    int _staminaMinutesLeft = 0;  // until the next point
    int _staminaSecondCount = 0;  // of the present minute
    int _endlessSecondCountdown = 0;

    RefList<activityClass> _activityTable;
    std::int64_t _nextActivityEnd = 0;

    Node* _guideArrow = nullptr;
    std::weak_ptr<Node> _guideArrowTarget;
    float _untilArrowSearch = 0;
};
