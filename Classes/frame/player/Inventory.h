// What the player holds, changed here at once; the server's next full answer replaces it.
// Props and tiles never fall below zero; a balance may.
#pragma once

int getItemNum(int item);
void addItemNum(int item, int delta);

void addStockTile(int tile, int delta);  // buildings and decorations that wait off the map

// The new balance of a shop's own currency; 0 when the shop has none.
int addCurrency(int stage, int delta);
