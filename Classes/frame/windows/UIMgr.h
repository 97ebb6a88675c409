// Closes windows as the hub expects it: their shield goes, and the hub's own buttons come back.
#pragma once

#include <string>

#include "frame/windows/BaseLayout.h"
#include "frame/windows/HubInterface.h"

class UIMgr {
  public:
    static UIMgr* getInstance();
    void open(BaseLayout*, const std::string& /*name*/, int /*layer*/, bool /*flag*/) {}  // windows open themselves
    void close(BaseLayout* window);
    void close(const std::string& name);  // of the running scene; nothing when it has no such window
};
