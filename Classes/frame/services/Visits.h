// The way to another player's town, for a window that leaves with the hub's interface still out.
#pragma once

#include <string>

// The hub takes the answer. If none comes, its interface comes back.
void askToVisit(const std::string& userId);
void visitIsAnswered();
