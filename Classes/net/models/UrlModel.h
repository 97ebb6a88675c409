// The outside pages that the server wants to open: from the hub, from mails, from events.
#pragma once

#include <map>

#include "net/Inbox.h"
#include "net/models/BaseModel.h"

struct UrlData {
    std::string platform;
    std::string url;
    std::string startDateTime;
    std::string finishDateTime;
};

class UrlModel : public Model<UrlModel> {
  public:
    void parseData(const Reply& reply);    // 10251
    std::string getUrlById(int id) const;  // "" when there is none

    std::map<int, UrlData> urls;
};
