// The level chooser of the shop `g_game_stage`: its 40 levels, the chosen one's goals with props and Start, and the
// tabs in which materials, machines and dishes are improved.
//
// The hub adds it as "ChoosePartLayout_UI" over a shield "ChoosePartLayout_UI_shieldLayer". After a level:
//
//     ChoosePartLayout_UI::popupContinueLayout(g_game_stage, nextLevel);
//     ChoosePartLayout_UI::popupUpgradeLayout();
#pragma once

#include "data/level/LevelWindows.h"
#include "levelselect/ExchangeAmount.h"
#include "levelselect/LevelPropsLayout.h"
#include "levelselect/Levels.h"
#include "levelselect/Upgrades.h"

struct GuildClass;

class ChoosePartLayout_UI : public LevelPropsLayout {
  public:
    enum Tab { LevelTab, MaterialTab, MachineTab, ExerciseTab };

    // Opens on the tab `g_choosePartClassifyBtnIndex`, and sets `g_game_lvl` to the level that it offers.
    static std::shared_ptr<ChoosePartLayout_UI> create() { return make<ChoosePartLayout_UI>(); }
    // One level's sheet alone, as "ChoosePartLayout"; closing it leads to the hub.
    static ChoosePartLayout_UI* popupContinueLayout(int stage, int level);
    // The upgrade tabs alone, as "UpgradeLayout"; a "ChoosePartLayout" is hidden meanwhile. `g_game_lvl` stays.
    static ChoosePartLayout_UI* popupUpgradeLayout();

    ChoosePartLayout_UI();
    bool init() override;
    void update(float) override;

    void setGameContinueLayout(int stage, int level);
    void setBlockChooseLv(bool flag);
    void classifyBtnTouch(int tab);
    void backBtnTouch();
    std::shared_ptr<itemDetialInfoClass> getItemDetialInfo(int id) const;

    // For the story's guide
    void createGuideFakeProp(int slot);
    void useGuideFakeProp(int slot = 0);
    void guideItemLevelUp();

  protected:
    void onEnter() override;
    void onExit() override;

  private:
    enum class Mode { Normal, Upgrade, Continue };

    // The frame
    void loadFixedResources();
    void selectLevel(int level);
    void createChoosePartLayer();
    void createTitlePart();
    void createChooseWindow();
    void createClassifyBtnCase(const Canvas& c, int tab);
    Node* page(std::string_view path = {}) const;  // in "chooseWindowLayout"
    void createOpenUpgradeBtnLayout();
    void returnToHub();
    void consumeServerMsg();

    // Levels
    void createTotalPart(const Canvas& c);
    void createPartCase(const Canvas& grid, int index, Vec2 at);
    void createStarsRow(const Canvas& c, const PlayerStageLvlInfo& record, bool lit) const;
    void partCaseTouch(int index);
    void createRankPanel(const Canvas& c) const;

    // The chosen level's sheet
    void createPartInfoPart(int stage, int level);
    void createLimitCase(const Canvas& c, bool isTime, int value);
    void createFailLogo(const Canvas& c, const std::string& failType);
    void createStarTarget(const Canvas& c, float x, levels::StarTarget target, bool isEarned, bool isHard);
    void appearInfoTouch(Press press, Vec2 at, const std::string& text);
    void goalTraitTouch(Press press, Vec2 at, levels::StarTarget target);
    void beginBtnTouch();
    void sendStartRequest() override;
    void prepareLevel() override;
    void levelEntered() override;

    // Upgrades
    void createUpgradePage(const Canvas& c);
    void createTotalMaterial(const Canvas& c, const std::vector<Upgrade>& upgrades);
    void createMaterialSingleCase(const Canvas& row, const Upgrade& upgrade, int index);
    void createMaterialUpInfoPart(const Canvas& c, const Upgrade& upgrade);
    void createLevelUpButton(const Canvas& c, const Upgrade& upgrade, int cost);
    void materialCaseTouch(int index);
    void levelUpBtnTouch(const Upgrade& upgrade);
    void lvlUpBtnServerMsg(const Upgrade& upgrade);
    bool isUpgradeOwed() const;
    void upgradeAnswered(const Reply& reply);
    void showUpgraded(int reply);
    void showRenewedShop();
    void keepMaterialScroll();
    void lightAction(Sprite& icon, const std::string& picture);

    // Small windows
    Canvas createSmallWindow(const char* name, const char* titleKey);
    void createUnlockNewPartWindow(int ownedStars, int requiredStars);
    void unlockNewWindowBtnTouch();
    void createGoldLackWindow(int price);
    void buyGoldBtnTouch(int diamonds);
    void diamondLackWindow() override;
    void tryShowMysteryGiftLayout();
    void popupMysteryGiftLayout();

    // Exchanging coins
    void createExchangeWindow();
    void changeNumLabel();
    void requestExchange(int id, int amount);
    void exchangeAnswered(const Reply& reply);
    void showExchanged();

    // Exercises: nothing can be bought there yet
    void createAbilityPage(const Canvas& c);
    void createAbilityCase(const Canvas& c, int index);
    void createAbilityUpInfoPart(const Canvas& c);
    void createAbilityUpSecondWindow(int cost, int gold);
    void abilitySecondUpTouch(bool confirmed);

    // The chooser's own tutorial
    void followTutorial();
    void detectTutorial();
    void showTutorialLayout();
    bool showTutorialStep(const GuildClass& step);
    void endTutorialStep();
    void pointAtStart(const Canvas& c);

    Mode mode = Mode::Normal;
    bool isUpgradeMode = false;  // without the level tab
    int currentTab = LevelTab;

    levels::StarGates lvlStarReqs;
    RefList<itemDetialInfoClass> itemDetailInfos;
    bool isHardMode = false;  // level 40 is passed: levels have a fourth star
    int chosenPartIndex = 0;  // from 0
    float partScrollPercent = 0;

    int selectedMaterialCase = 0;
    int litMaterialCase = -1;  // flashes when the list is built next
    float materialScrollPercent = 0;
    std::optional<Upgrade> shownUpgrade;
    bool isBusy = false;  // during the flash

    ExchangeAmount exchange;
    int chosenAbilityIndex = 0;

    int seenTutorialIndex;
    struct Raised {
        std::weak_ptr<Node> node;
        int z;
    };
    std::vector<Raised> _raisedForTutorial;
};
