// The texts of the screens before the town: announcements, agreements, advice for young players, prompts.
#pragma once

#include "data/Table.h"

// One announcement, on the start screen and on the town's notice board.
struct noticeBtnContentInfo {
    int ID = 0;
    std::string btnWord;  // on its tab
    std::string content;  // a text, or {"imgPath": ..., "url": ...}
    int open = 0;
    std::string channel;  // where it is shown: see isChannelMatch
};

// A long text; a window shows the first of its file.
struct AgreementInfoClass {
    std::string word;
};
using AntiAddictionInfo = AgreementInfoClass;
using FitAgeTipsClass = AgreementInfoClass;
using ZuvoLogin_AgreementInfoClass = AgreementInfoClass;

struct agreementClass {
    std::string label;
};

struct Prompt1Class {
    int number = 0;
    std::string text;
};

struct Prompt2Class {
    int number = 0;
    std::string title, firstButton, secondButton, events, label;
};

struct Prompt3Class {
    int number = 0;
    std::string title, firstButton, label;
};

struct idCardClass {
    std::string code;
};

extern const Table<noticeBtnContentInfo> readNoticeInfoJson;
extern const Table<AgreementInfoClass> readAgreementInfoJson;
inline const Table<AntiAddictionInfo>& readAntiAddictionJson = readAgreementInfoJson;
inline const Table<FitAgeTipsClass>& readFitAgeTipsJson = readAgreementInfoJson;
inline const Table<ZuvoLogin_AgreementInfoClass>& ZuvoLogin_readAgreementJson = readAgreementInfoJson;
extern const Table<agreementClass> readAgreementJson;
extern const Table<Prompt1Class> readPrompt1Json;
extern const Table<Prompt2Class> readPrompt2Json;
extern const Table<Prompt3Class> readPrompt3Json;
extern const Table<idCardClass> readIdCardJson;

RefList<noticeBtnContentInfo> shownNotices();  // in the player's language, open, and for this channel
std::string firstWord(const RefList<AgreementInfoClass>& texts);  // "" when there is none
