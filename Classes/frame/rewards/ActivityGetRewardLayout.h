// Shows the player what they have just received, over a dimmed screen, until they tap it away. Several of these windows
// come one after the other; each then asks the server for what has changed.
//
//     ActivityGetRewardLayout::popupGetRewardWindow({.diamonds = reply.integer(4), .items = reply.text(8)});
#pragma once

#include <concepts>
#include <functional>
#include <list>
#include <string>
#include <vector>

#include "frame/windows/BaseLayout.h"
#include "net/models/RewardItem.h"

// One reward as the window shows it.
struct RewardsData {
    std::string kind;
    int amount = 0;
    std::string iconFrame;

    bool operator==(const RewardsData&) const = default;
};

// What the player receives. Ids are 0 for none; lists hold "id-count" entries, and are empty or "0" for none.
struct Gains {
    // Filled by names only, `{.coins = 5}`: the server's texts don't agree on the order of coins and diamonds.
    [[no_unique_address]] struct ByName {
    } byName = {};

    int diamonds = 0;
    int coins = 0;
    int stamina = 0;
    int staminaMinutes = 0;  // while levels cost no stamina
    std::string items;
    std::string tiles;
    int customer = 0;
    int pet = 0;
    int cloth = 0;
    int avatar = 0;
    int avatarFrame = 0;
    int coloredName = 0;

    static Gains read(const std::string& text);  // "10&500&0&0&12-3,15-1": in this order, the rest may be missing
    std::vector<RewardsData> rewards() const;
};

class ActivityGetRewardLayout : public BaseLayout {
  public:
    // Null when there is nothing to show. The window stands in the scene, unless it has to wait for others.
    static ActivityGetRewardLayout* popupGetRewardWindow(const Gains& gains);
    static ActivityGetRewardLayout* popupGetRewardWindow(const std::string& text) {
        return popupGetRewardWindow(Gains::read(text));
    }
    // Nothing: whoever has such a list shows it in a window of its own.
    template <std::same_as<std::vector<RewardItemType>> List>  // never in the way of `{.coins = 5}`
    static ActivityGetRewardLayout* popupGetRewardWindow(const List&) {
        return nullptr;
    }
    static ActivityGetRewardLayout* popupGetNewKankanWindow();  // a new figure for the shop's sign: shows at once

    void setOnCloseCb(std::function<void()> callback) { _onCloseCb = std::move(callback); }  // once, at the tap

    // Asks the server for all that these rewards have changed.
    static void requestNewData(const std::vector<RewardItemType>& rewards);

    bool init() override;

  protected:
    void onExit() override;

  private:
    static std::shared_ptr<ActivityGetRewardLayout> showing(const Gains& gains);
    static void checkAndPopup();
    void comeAgain();
    void attachToLayout(Node* parent);
    void close();
    void requestChanges() const;
    static void report(const std::vector<RewardsData>& rewards);

    void createContent();
    void createTitle(Node& row);
    void renderRewards(const std::vector<RewardsData>& rewards);
    void createNewKanbanContent();

    // In the order in which they show: the first one is on the screen or comes at the end of the frame.
    using Queue = std::list<std::shared_ptr<ActivityGetRewardLayout>>;
    static Queue& _layoutQueue;
    static ActivityGetRewardLayout* _curInstance;

    Gains _gains;
    std::function<void()> _onCloseCb;
};
