// The app's Java side where there is none: plays ads that show nothing, keeps a clipboard, logs in with one tap.
#pragma once

#include <string>

void startDesktopActivity();
void setDesktopChannel(std::string id);  // one of Channel::
