// Which names a player may take, and what a new one costs. It is taken and paid at once; a refusal undoes both.
#pragma once

#include <string>

inline constexpr int NameTagItem = 100008;
inline constexpr const char* OwnNameChange = "OwnNameChange";  // an event

bool isFitName(const std::string& name);  // allowed, and short enough

bool canPayForName();
void takeName(const std::string& name);  // for a free change, else for a name tag; tells the server
void settleName(bool accepted);          // the server's answer; nothing when the name was asked for elsewhere
