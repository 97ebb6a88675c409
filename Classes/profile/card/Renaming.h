// Which names a player may take, and what a new one costs. It is borne and paid when the server agrees.
#pragma once

#include <string>

inline constexpr int NameTagItem = 100008;
inline constexpr const char* OwnNameChange = "OwnNameChange";  // an event

bool isShortName(const std::string& name);
bool isFitName(const std::string& name);  // allowed, and short enough

bool canPayForName();
void payForName();                         // with a free change, else with a name tag
void askForName(const std::string& name);  // nothing while another is asked for; the hub hears the answer
