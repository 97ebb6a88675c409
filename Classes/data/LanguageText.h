// Texts in the player's language, as the language files hold them.
#pragma once

#include <string>

// A text found by its key, such as "gui_BtnConfirm".
struct descriptionClassWithKey {
    std::string ID;
    std::string name;
};

// A text found by its number: a character's name, a forbidden word.
struct descriptionClass {
    int ID = 0;
    std::string name;
};
