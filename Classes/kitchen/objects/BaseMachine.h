// A machine on the counter: works for some time, holds what it made until somebody takes it, and lets it spoil when
// that takes too long. Two rings show how far either is.
#pragma once

#include "engine/nodes/Shapes.h"
#include "kitchen/objects/GameObject.h"

class BaseMachine : public GameObject {
  public:
    struct Ring {
        std::shared_ptr<Sprite> base;
        std::shared_ptr<ProgressTimer> timer;

        void show(bool shown) const;
        void showEmpty() const;
        void run(float seconds) const;  // from empty to full, once
    };

    void setParent(Node& kitchen, const GameData& record) override;
    void onClick() override;
    bool drop() override;
    void pause() override;
    void resume() override;
    void setUnBoiled();  // from now on what it holds keeps

    const std::shared_ptr<Skeleton>& getSpine() const { return spine; }

    float workingTime = 5;  // seconds, above 0
    float boilTime = 20;
    bool canBild = false;          // what it makes can spoil
    bool instantComplete = false;  // works in no time
    int viewLevel = 1;             // its look
    Ring workingRing;
    Ring boilRing;

  protected:
    void bindEvents() override;
    void bindCycle(const std::string& number = "");  // to the states "working" and "workingFinish" of that number
    void updateView(const std::string& oldState, const std::string& newState) override;
    Sprite* createProductSpr() override;

    virtual void enter_working();
    virtual void leave_working();
    virtual void enter_workingFinish();
    virtual void leave_workingFinish();
    virtual void enter_boiled();

    // Gives what it made to those who wait for it, by that event, or else to a customer.
    void deliver(const std::string& event);
    // Sends itself an event; its figure keeps the time.
    void sendLater(const char* event, float seconds, int tag);

  private:
    std::array<Node*, 3> clocks() const;  // the nodes on which its time passes, some may be null
};
