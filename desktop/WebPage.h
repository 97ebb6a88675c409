// The phone's browser. It knows the pages of sample/documents/, by the last word of their address.
#pragma once

#include <string>

void showWebPage(const std::string& url);
