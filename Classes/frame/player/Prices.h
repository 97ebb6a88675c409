// Prices in the player's own currency, and how much the player spends.
#pragma once

#include <string>

void loadPriceTables();  // the store's products, and what they cost in this build's country

std::string getCurrencyUnit();                                    // the word behind a price
std::string getCurrencySymbol();                                  // the sign before it
std::string getPriceByIdentifierStr(const std::string& product);  // "未知" when it isn't sold here

// 1 a new player, 2 never paid, 3 paid a little, 4 paid 9 or more. Ads come more seldom to those who pay.
int getRechargePlayerType();
