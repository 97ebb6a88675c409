// Gingerbread is put together from up to five pieces: first in a machine, which shows what was put in, then on a tray.
#pragma once

#include "kitchen/objects/BaseMachine.h"
#include "kitchen/objects/Foods.h"

class Gingerbread : public BaseFood {
  public:
    void setParent(Node& kitchen, const GameData& record) override;

  protected:
    void updateView(const std::string& oldState, const std::string& newState) override;
    Sprite* createProductSpr() override;
};

class GingerbreadCombinationMachine : public BaseMachine {
  public:
    void setParent(Node& kitchen, const GameData& record) override;
    void onClick() override;

  protected:
    void bindEvents() override { hideWhileEmpty(); }
    void updateView(const std::string& oldState, const std::string& newState) override;
};
