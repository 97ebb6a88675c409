/*
 * Puts the language code, read afresh at each call, behind a stem.
 */
#include "frame/basics/Language.h"

#include "frame/globals/Screens.h"

std::string inLanguage(std::string_view stem) { return std::string(stem) + std::to_string(g_languageCode); }
std::string languagePicture(std::string_view stem) { return inLanguage(stem) + ".png"; }
