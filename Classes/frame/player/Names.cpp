/*
 * Checks a wanted name against the words of the language's list, and then against the characters
 * that cut the server's messages.
 */
#include "frame/player/Names.h"

#include "data/LanguageTexts.h"
#include "engine/base/Log.h"
#include "frame/basics/Strings.h"

bool judgeInputName(std::string_view name) {
    for (const auto& shieldWords : readNpcNamesFromJson(languageFile("shieldWord"))) {
        log::debug("输入名字%s", name);
        for (const std::string& word : utils::strSplit(shieldWords->name, ",")) {
            // An empty word would be found in every name and so forbid them all.
            if (!word.empty() && name.find(word) != std::string_view::npos) return false;
        }
    }
    return true;
}

bool isNameAllowed(std::string_view name) { return judgeInputName(name) && !utils::strContainServerMsgSeparator(name); }
