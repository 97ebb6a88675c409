// The task window: the main line on a map of the shops, the day's tasks, and the shops that lie off the main line.
// It shows nothing until the server has said how the tasks stand.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "tasks/TaskRules.h"

class Reply;

class TaskLayout : public BaseLayout {
  public:
    static std::shared_ptr<TaskLayout> create() { return make<TaskLayout>(); }
    bool init() override;
    void update(float) override { consumeServerMsg(); }
    void closeLayout(std::function<void()> onClosed = {}) override;

  private:
    enum Tab { MainTasks, DailyTasks, OtherShops, TabCount };

    // The frame
    void loadFixedResources();
    void createContent();
    void createTabbarLayout(const Canvas& c, int tab);
    void onClickTabBar(int tab);
    Canvas beginPage();
    void onEnterAction();
    void blockUntilReply();
    void unblock();
    void consumeServerMsg();
    void receiveTasks(const Reply& reply);
    void receiveDailyTasks(const Reply& reply);
    void receiveDailyReward(const Reply& reply);
    void receiveMainReward(const Reply& reply);

    // Main tasks
    void createMainTaskLayout();
    void createMainTaskShopMapLayout(int page);
    Layout& createMainTaskShopLayout(const Canvas& map, const std::string& name, int shop, Vec2 at);
    void onClickMainTaskShop(Node& card, int shop);
    void createMainTaskDetailLayout(const std::shared_ptr<MainTaskClass>& task, bool claimable, int shop);
    void onClickMainTaskGoBtn(const MainTaskClass* task, int shop);
    void onClickClaimGetMainTaskRewardBtn(const MainTaskClass& task);
    void goToShop(int shop);

    // The day's tasks
    void createDailyTaskLayout();
    void createDailyTaskItemLayout(const Canvas& c, const DailyTask& task);
    void onClickDailyTaskGoBtn(const DailyTaskClass& task);
    void onClickClaimGetDailyTaskRewardBtn(int taskId);

    // Other shops and maps
    RefList<ShopInfoClass> getAllOtherShop() const;
    void createOtherShopLayout();
    void createOtherShopItemLayout(const Canvas& c, const ShopInfoClass& shop);
    void onClickGetOtherShopBtn(const ShopInfoClass& shop);
    void popupChangeMapLayout();
    void createChooseMapItemLayout(const Canvas& c, int map);
    void onClickChangeMapBtn(int map);

    Node& tabContent() const { return *find("content/contentLayout/content"); }

    RefList<DailyTaskClass> _dailyTable;
    RefList<MainTaskClass> _mainTasks;
    RefList<ShopInfoClass> shopInfoList;

    int _tab = MainTasks;
    std::vector<int> _unclaimed;  // main tasks
    std::vector<DailyTask> dailyTaskList;
    std::weak_ptr<Sprite> _selectedShop;
    bool _closing = false;
};
