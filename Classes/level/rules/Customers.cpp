/*
 * Chooses who comes to the counter and what they order, finds who is served first, and works out
 * what is paid. Drawing a slot or a customer ends in drawFrom, so a full counter or a used-up pool
 * simply gives nothing. No state is kept here: a drawn customer must be added to the list before
 * the next draw, or the same slot or ID can come up twice.
 */
#include "level/rules/Customers.h"

#include <cmath>

#include "data/town/GameShopDataMgr.h"
#include "data/town/NpcDataMgr.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Strings.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Ownership.h"
#include "frame/player/Picks.h"

namespace {

// The table's lockType is a bare number, so the enumerators must keep their order: 0 is Always and
// 3 is Owned. A number outside them keeps the customer away.
bool mayCome(const CustomerAppearInfo& customer) {
    enum Lock { Always, WithShop, OnMap, Owned };
    switch (customer.lockType) {
        case Always:
            return true;
        case WithShop: {
            const auto shops = GameShopDataMgr::getInstance();
            return shops->isShopUnlocked(shops->getIdByTileId(customer.shopID));
        }
        case OnMap:
            return customer.mapLimit == -1 || customer.mapLimit == g_map_currentID;
        case Owned:
            return isOwnCustomer(NpcDataMgr::getInstance()->getIDBySpineId(customer.ID));
        default:
            return false;
    }
}

}  // namespace

// --- Arriving -------------------------------------------------------------------------------------------------------

std::vector<int> customerPool(const RefList<CustomerAppearInfo>& all) {
    std::vector<int> pool;
    for (const auto& customer : all) {
        if (mayCome(*customer)) pool.push_back(customer->ID);
    }
    return pool;
}

bool customerPosRepeated(const RefList<CustomerClass>& customers, int slot) {
    return findBy(customers, &CustomerClass::slot, slot) != nullptr;
}

bool customerAppeared(const RefList<CustomerClass>& customers, int customerID) {
    return findBy(customers, &CustomerClass::customerID, customerID) != nullptr;
}

std::optional<int> drawFrom(const std::vector<int>& choices) {
    if (choices.empty()) return std::nullopt;
    return randomPick(choices);
}

std::optional<int> drawSlot(const RefList<CustomerClass>& customers) {
    std::vector<int> free;
    for (int slot = 0; slot < CounterSlots; ++slot) {
        if (!customerPosRepeated(customers, slot)) free.push_back(slot);
    }
    return drawFrom(free);
}

std::optional<int> drawCustomer(const std::vector<int>& pool, const RefList<CustomerClass>& customers) {
    std::vector<int> away = pool;
    // Works on a copy, so the pool stays whole and a customer who has left can be drawn again.
    std::erase_if(away, [&](int id) { return customerAppeared(customers, id); });
    return drawFrom(away);
}

std::vector<int> drawOrders(std::string_view menu, int count) {
    std::vector<int> items;
    for (int i = 0; i < count; ++i) {
        const std::string item = probProduceMachine(menu);
        if (item.empty()) break;
        items.push_back(table::toInt(item));
    }
    return items;
}

std::string unfixedDishes(std::string_view menu, const RefList<RecipeClass>& recipes) {
    std::vector<std::string> entries = utils::strSplit(menu, ",");
    std::erase_if(entries, [&](const std::string& entry) {
        // The default of 1 makes a dish without a recipe count as fixed, so it is dropped too.
        // Entries that stay keep their weights, and the joined text can serve as a menu again.
        return lookUp(recipes, &RecipeClass::ID, table::toInt(entry), &RecipeClass::isFixDish, 1) == 1;
    });
    return utils::strVecJoin(entries, ",");
}

std::vector<int> itemsOf(std::string_view text, std::string_view separator) {
    std::vector<int> items;
    for (const std::string& piece : utils::strSplit(text, separator)) items.push_back(table::toInt(piece));
    return items;
}

// --- Waiting --------------------------------------------------------------------------------------------------------

int openOrders(const CustomerClass& customer) {
    return int(std::ranges::count_if(customer.orders, [](const auto& order) { return !order->served; }));
}

float patiencePercent(const CustomerClass& customer) {
    // The floor of 1 avoids a division by zero when fullPatience is 0. With 30 of 120 left the
    // result is 25.
    return 100.f * float(customer.patience) / float(std::max(customer.fullPatience, 1));
}

std::optional<int> openOrderOf(const CustomerClass& customer, const std::string& item) {
    for (size_t i = 0; i < customer.orders.size(); ++i) {
        const OrderClass& order = *customer.orders[i];
        if (!order.served && std::to_string(order.itemID) == item) return int(i);
    }
    return std::nullopt;
}

CustomerPtr mostImpatient(const RefList<CustomerClass>& customers, int leastPatience,
                          const std::optional<std::string>& item) {
    CustomerPtr chosen;
    for (const auto& customer : customers) {
        if (!customer->waiting || customer->patience < leastPatience) continue;
        // On equal patience the earlier one in the list stays chosen: of 40, 25 and 25 it is the
        // second.
        if (chosen && chosen->patience <= customer->patience) continue;
        if (item ? openOrderOf(*customer, *item).has_value() : openOrders(*customer) > 0) chosen = customer;
    }
    return chosen;
}

// --- Paying ---------------------------------------------------------------------------------------------------------

int priceOfServed(const CustomerClass& customer, const RefList<DishPrice>& prices) {
    int sum = 0;
    for (const auto& order : customer.orders) {
        if (!order->served) continue;
        // A recipe with several price records is paid the sum of them, and one with none adds
        // nothing.
        for (const auto& dish : findAll(prices, &DishPrice::recipeId, order->itemID)) sum += dish->price;
    }
    return sum;
}

// Rounds up, so a small tip is not lost: 10 percent of 25 is 2.5 and gives 3.
int tipFor(int payment, float percent) { return int(std::ceil(percent * float(payment) / 100)); }

bool isSatisfied(const CustomerClass& customer) {
    // Doubling the patience avoids halving an odd number: of 25, 13 is enough and 12 is not, while
    // 25 / 2 would let 12 pass.
    return openOrders(customer) == 0 && 2 * customer.patience >= customer.fullPatience;
}

int comboBonus(int combo) {
    constexpr int Step = 5, Most = 15;
    // A combo of 3 gives 5, 4 gives 10, and from 5 on it stays at 15. Below 3 the product is zero
    // or negative, and the clamp makes it 0.
    return std::clamp(Step * (combo - FirstPaidCombo + 1), 0, Most);
}
