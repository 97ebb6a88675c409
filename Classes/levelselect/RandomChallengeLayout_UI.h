// Today's random challenge: one level of one of the player's shops, with its goal, what is banned in it, and props.
// The hub adds it as "RandomChallengeLayout" over a shield "RandomChallengeLayout_shieldLayer".
#pragma once

#include "data/level/LevelDefinitions.h"
#include "levelselect/LevelPropsLayout.h"

class RandomChallengeLayout_UI : public LevelPropsLayout {
  public:
    // Null, with a tip, while the server has named no challenge.
    static std::shared_ptr<RandomChallengeLayout_UI> create() { return make<RandomChallengeLayout_UI>(); }

    RandomChallengeLayout_UI();
    bool init() override;
    void update(float) override { consumeServerMsg(); }

    void createRes();  // the four boxes at the top, anew
    void backBtnTouch();

  private:
    void loadFixedResources();
    void createContent();
    void createGoal(const Canvas& c) const;
    void createExtraLackWindow();
    void consumeServerMsg();

    void beginBtnTouch();
    bool tryStart();
    void sendStartRequest() override;
    void prepareLevel() override;
    void diamondLackWindow() override;

    std::shared_ptr<stageLvlInfoClass> challengeInfo;
    double nextStartTime = 0;
    bool extraWindowFlag = false;  // no more warnings today that the extra rewards are gone
};
