// What the player holds, changed here at once; the server's next full answer replaces it.
// Props and tiles never fall below zero; a balance may.
#pragma once

#include <string>

int getItemNum(int item);
void addItemNum(int item, int delta);

// Buildings and decorations that wait off the map.
void addStockTile(int tile, int delta);
std::string stockWith(const std::string& stock, int tile, int delta);

// The new balance of a shop's own currency; 0 when the shop has none.
int addCurrency(int stage, int delta);
