/*
 * Loads mail texts in the current language and finds a title by the mail's ID, compared as text,
 * so "07" is not "7".
 */
#include "data/MailInfoDataMgr.h"

const Table<MailInfoData> readMails{
    {"ID", &MailInfoData::ID},
    {"title", &MailInfoData::title},
    {"content", &MailInfoData::content},
};

void MailInfoDataMgr::init() { records = readMails(languageFile("MailInfo")); }

std::string MailInfoDataMgr::getTitleById(const std::string& id) const {
    return lookUp(records, &MailInfoData::ID, id, &MailInfoData::title, "");
}
