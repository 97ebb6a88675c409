// Texts for the mails that the server sends by name.
#pragma once

#include "data/DataMgr.h"

struct MailInfoData {
    std::string ID;
    std::string title;
    std::string content;
};

struct MailInfoDataMgr : DataMgr<MailInfoDataMgr, MailInfoData> {
    void init();
    std::string getTitleById(const std::string& id) const;  // "" when unknown
};
