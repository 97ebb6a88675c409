// The saving pot: coins that play has set aside, to be bought out for money once there are enough of them.
#pragma once

#include <string>

#include "frame/windows/BaseLayout.h"

class BankLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<BankLayout_UI> create() { return make<BankLayout_UI>(); }
    bool init() override;

    void CreateMoneyBoxWindow();  // smaller until `MoneyBoxWindowAction` has played

    // Nothing in the game calls for these.
    void spendDiamondTouch();              // empties the pot into the purse, here only, and closes
    void MoneyBoxWindowAction(Node& pot);  // sparks on it, and a turning light behind
    // A light that turns behind the node; with a stencil, in front of that one and within its shape.
    struct Stencil {
        std::string picture;
        Node& node;
    };
    static void RotationAction(Node& node, const std::string& picture, float height, const Stencil* clip = nullptr);
    static void simpleCloseBtnTouch(Node& node, const std::string& child);

  private:
    void buyBankEvent(const std::string& productId);
    void closeWindow();

    bool _isFirstShow = true;
};
