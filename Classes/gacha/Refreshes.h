// What the wheel and the machine ask again when only the server knows what the player has.
#pragma once

void askForBalances();
void askForAnythingWon();  // after a draw whose outcome was never heard: every kind of prize, and the balances
