// Offers to renovate the run-down building that the player tapped, for tools; or leads to a level where tools are won.
#pragma once

#include "frame/windows/BaseLayout.h"

class Reply;
struct mapTileClass;

class DismantleBuildingLayout_UI : public BaseLayout {
  public:
    static constexpr const char* Name = "DismantleBuildingLayout_UI";
    static constexpr const char* ShieldName = "shieldLayerDismantleBuildingLayout_UI";
    enum Work { Demolition = 1, Refurbishment = 2, Cleaning = 3 };

    static std::shared_ptr<DismantleBuildingLayout_UI> create() { return make<DismantleBuildingLayout_UI>(); }
    bool init() override;
    void createFirstEnter();

    void confirm();                               // what the main button does
    bool isWaitingFor(const Reply& reply) const;  // it names another house when the player has given that up
    void receiveSuccessMsg(const std::string& coins, const std::string& diamonds);
    void giveUp();  // frees the player: the server may have renovated or not
    // Tools that were paid for a renovation that the server has refused come back.
    void closeLayout(std::function<void()> onClosed = {}) override;

  private:
    enum class State { Offering, Waiting, Rebuilding, Closed };

    void createCommonCase1Layout(int cost);
    std::string word(const char* kind, const char* ending) const;
    void onClickConfirm(int tools, int cost);
    void renovate(int cost);
    void goToLevel();
    void finish(int coins, int diamonds);
    void removeShield() const;

    State _state = State::Offering;
    int _work = Refurbishment;
    int _tileId = 0;
    int _paid = 0;
    std::shared_ptr<mapTileClass> _tile;
    int _map = 0;  // where it stands; the player may travel on meanwhile
    std::function<void()> _confirm;
};
