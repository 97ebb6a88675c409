/*
 * Makes the stamina texts, in which a full bar gives a word and the minutes passed in are ignored.
 */
#include "frame/player/Stamina.h"

#include "frame/basics/Texts.h"
#include "frame/globals/Player.h"

// Stamina above the maximum counts as full too.
bool isStaminaFull() { return g_player_stamina >= float(g_maxStamina); }

std::string minutesText(int minutes) {
    return std::to_string(minutes) + getLanTextByCode("gui_Main_Interface_Label_Minute");
}

std::string staminaTimeText(int minutesLeft) {
    return isStaminaFull() ? getLanTextByCode("gui_Main_Interface_Label_Full") : minutesText(minutesLeft);
}
