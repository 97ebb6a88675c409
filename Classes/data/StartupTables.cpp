/*
 * Ties the files of the screens before the town to their records, and adds two helpers for the
 * screens: one filters the announcements, the other takes a single long text. The tables use the
 * silent log, so a broken file shows up here only as an empty list.
 */
#include "data/StartupTables.h"

#include "frame/player/Activities.h"

const Table<noticeBtnContentInfo> readNoticeInfoJson{
    {"ID", &noticeBtnContentInfo::ID},           {"content", &noticeBtnContentInfo::content},
    {"btnWord", &noticeBtnContentInfo::btnWord}, {"open", &noticeBtnContentInfo::open},
    {"channel", &noticeBtnContentInfo::channel},
};

const Table<AgreementInfoClass> readAgreementInfoJson{{"word", &AgreementInfoClass::word}};
const Table<agreementClass> readAgreementJson{{"label", &agreementClass::label}};
// Keys are compared byte by byte, so this source must stay in the same encoding as the data files,
// UTF-8.
const Table<Prompt1Class> readPrompt1Json{{"编号", &Prompt1Class::number}, {"text", &Prompt1Class::text}};

const Table<Prompt2Class> readPrompt2Json{
    {"编号", &Prompt2Class::number},       {"title", &Prompt2Class::title},   {"Btn1", &Prompt2Class::firstButton},
    {"Btn2", &Prompt2Class::secondButton}, {"events", &Prompt2Class::events}, {"label", &Prompt2Class::label},
};

const Table<Prompt3Class> readPrompt3Json{
    {"编号", &Prompt3Class::number},
    {"title", &Prompt3Class::title},
    {"Btn1", &Prompt3Class::firstButton},
    {"label", &Prompt3Class::label},
};

const Table<idCardClass> readIdCardJson{{"编码", &idCardClass::code}};

RefList<noticeBtnContentInfo> shownNotices() {
    RefList<noticeBtnContentInfo> notices = readNoticeInfoJson(languageFile("NoticeInfo"));
    // A notice that lacks "open" keeps 0 and is dropped as well; the rest stay in file order.
    std::erase_if(notices, [](const auto& notice) { return notice->open == 0 || !isChannelMatch(notice->channel); });
    return notices;
}

// The test comes first because front() on an empty list is undefined, and a broken file gives just
// such a list.
std::string firstWord(const RefList<AgreementInfoClass>& texts) { return texts.empty() ? "" : texts.front()->word; }
