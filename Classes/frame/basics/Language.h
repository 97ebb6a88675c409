// The names of atlases, pictures and files that exist once for each language.
#pragma once

#include <string>
#include <string_view>

std::string inLanguage(std::string_view stem);       // "Shop_Lan3" of "Shop_Lan", for the player's language
std::string languagePicture(std::string_view stem);  // "title_Lan3.png" of "title_Lan"
