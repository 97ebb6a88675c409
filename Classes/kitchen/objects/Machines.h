// The kinds of machines. What each does between "empty" and "boiled" is its table; here is how it takes taps.
#pragma once

#include "kitchen/objects/BaseMachine.h"

class SimpleMachine : public BaseMachine {};
class AutoMachine : public BaseMachine {};
class WaitWorkMachine : public BaseMachine {};

// A tap starts it.
class SelfProduceMachine : public BaseMachine {
  public:
    void onClick() override;
};

// A tap starts it; when it is done it hands on what it made by itself. What nobody takes is gone.
class SemiAutoMachine : public BaseMachine {
  public:
    void onClick() override;

  protected:
    void bindEvents() override;
    void enter_workingFinish() override;

  private:
    void onWorkingFinish();
};

// Works twice, for the first and for the second thing that is put in. Who gets its product hears which it was.
class MultiInputMachine : public BaseMachine {
  public:
    void onClick() override;

  protected:
    void bindEvents() override;
};

// Holds one thing and passes it to the first who waits for it.
class SimpleDishMachine : public BaseMachine {
  public:
    void setParent(Node& kitchen, const GameData& record) override;
    void onClick() override;

  protected:
    void bindEvents() override {}
    void updateView(const std::string& oldState, const std::string& newState) override;
};
