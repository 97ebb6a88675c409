// A kitchen whose objects are run by their states. The player has all that stands in its tables.
#pragma once

#include "level/CustomerClass.h"
#include "support/scenes/BareKitchen.h"

class StateKitchen : public BareKitchen {
  public:
    bool init(int shop);
    void update(float seconds) override;

  private:
    RefList<CustomerClass> _guests;
};
