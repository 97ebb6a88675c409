// What a level draws by chance and adds for the player's company, and look-ups in the catalogues.
#pragma once

#include <string>
#include <string_view>

// Draws from "1-50,2-30,3-20": ids with their weights. "" when nothing weighs anything.
std::string probProduceMachine(std::string_view weighted);

float getComboEndurance();            // seconds that a combo lasts
int extraCustomerPatience();          // from pet and outfit
bool isNeedBanAutoSubmit(int stage);  // a shop where the prop for automatic serving can't be used

std::string getTileSize(int tile);  // "2x3"
int getTileScore(int tile, int fallback);

// The sound that an outfit makes, without its ".mp3"; "0" when it says nothing then.
std::string getKanbanVoiceByIDAndState(std::string_view skin, std::string_view state);
