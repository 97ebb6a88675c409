// The bar at the top of a level: the score on its way through the stars, the goals, what is left of the limit, and the
// combo. It only shows; the level tells it when something has been counted.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "level/rules/Goals.h"

class TopMidResourceLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<TopMidResourceLayout_UI> create() { return make<TopMidResourceLayout_UI>(); }
    bool init() override;
    void update(float seconds) override;  // the combo's clock

    void addTargetNumber();  // the score, and the goals to reach; raises `g_game_finishStar`
    void changeGoal();       // the goals to avoid
    void reduceLimitNum();   // shows the limit as it is now

    void createComboEffect(Vec2 at);  // after each serve; in unit heights
    void endCombo();

    static std::string calculateTime(int seconds);  // "01:30"
    static int calculateTime(const std::string& text);
    enum Warning { Red = 1, Green = 2 };
    void limitConditionAction(Warning kind, const std::string& text);  // shakes the limit, which now reads so

  private:
    void createTopLayout();
    void timeOut();
    void showLimitBase(bool urgent);

    // _goals
    std::vector<size_t> shownGoals() const;  // their places in `_goals`
    void createGoalCase(size_t shown, bool achieved);
    void showWhatIsLeft(size_t shown, const Goal& goal, int counter);
    int countGoals();
    void moveBar(const StarBar& bar);
    void setBar(float percent);

    // _combo
    void createComboLayout();
    void createComboLabelLayout(int combo, Vec2 at);

    static constexpr Vec2 BarAt{0.49f, 0.068f};
    static constexpr Color Brown{103, 69, 54};

    stageLvlInfoClass _level;
    std::vector<std::optional<Goal>> _goals;
    Layout* _top = nullptr;
    float _limitLabelScale = 0;
    int _score = 0;
    int _highestStar = 0;

    ProgressTimer* _comboRing = nullptr;
    Label* _comboLabel = nullptr;
    float _comboEndurance = 3;
    float _comboTimeLeft = 0;
};
