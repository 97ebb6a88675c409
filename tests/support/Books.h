// Whether the game holds what the server holds, and shows it.
#pragma once

#include <iosfwd>
#include <string>

#include "devserver/Record.h"

devserver::Record readRecord(std::istream&& lines);  // as the stand-in's command "show" tells it

// Each entry of the server's books that the game has otherwise, with both values; "" when there is none.
//
//     EXPECT_EQ(differencesFrom(server().player()), "");
std::string differencesFrom(const devserver::Record& books);
