// The saving pot: coins that play has set aside, to be bought out for money once there are enough of them.
#pragma once

#include <string>

#include "frame/windows/BaseLayout.h"

class BankLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<BankLayout_UI> create() { return make<BankLayout_UI>(); }
    bool init() override;

    // Nothing in the game calls for these two.
    void spendDiamondTouch();              // empties the pot into the purse, here only, and closes
    void MoneyBoxWindowAction(Node& pot);  // sparks on it, and a turning light behind

  private:
    void CreateMoneyBoxWindow();
    void buyBankEvent(const std::string& productId);
    void closeWindow();
};
