// Who comes to the counter, what they order, who is served first, and what they pay.
#pragma once

#include <optional>
#include <string_view>

#include "data/level/LevelLayout.h"
#include "data/level/LevelRules.h"
#include "kitchen/CustomerClass.h"
#include "kitchen/DishPrice.h"

using CustomerPtr = std::shared_ptr<CustomerClass>;
inline constexpr int CounterSlots = 4;

// --- Arriving -------------------------------------------------------------------------------------------------------
std::vector<int> customerPool(const RefList<CustomerAppearInfo>& all);  // those whom this player may meet
bool customerPosRepeated(const RefList<CustomerClass>& customers, int slot);
bool customerAppeared(const RefList<CustomerClass>& customers, int customerID);

// None when nothing is left to draw from.
std::optional<int> drawFrom(const std::vector<int>& choices);
std::optional<int> drawSlot(const RefList<CustomerClass>& customers);
std::optional<int> drawCustomer(const std::vector<int>& pool, const RefList<CustomerClass>& customers);

// From "201-2,202-1", items with their weights. Fewer than wanted when nothing has a weight.
std::vector<int> drawOrders(std::string_view menu, int count);
// The menu without what is put together from pieces, or has no recipe: such a dish is only ever ordered alone.
std::string unfixedDishes(std::string_view menu, const RefList<RecipeClass>& recipes);
std::vector<int> itemsOf(std::string_view text, std::string_view separator);  // 0 for what is no number

// --- Waiting --------------------------------------------------------------------------------------------------------
int openOrders(const CustomerClass& customer);
float patiencePercent(const CustomerClass& customer);
inline constexpr float AngryPercent = 20, UneasyPercent = 50;

std::optional<int> openOrderOf(const CustomerClass& customer, const std::string& item);  // the first one's place
// Of those who wait with at least that much patience for something, or for that item: who has the least. Or null.
CustomerPtr mostImpatient(const RefList<CustomerClass>& customers, int leastPatience,
                          const std::optional<std::string>& item = {});

// --- Paying ---------------------------------------------------------------------------------------------------------
int priceOfServed(const CustomerClass& customer, const RefList<DishPrice>& prices);
int tipFor(int payment, float percent);
bool isSatisfied(const CustomerClass& customer);  // got all, with half of the patience left

inline constexpr int FirstPaidCombo = 3;
int comboBonus(int combo);
