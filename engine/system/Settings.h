// The stored settings: small values that outlive the run. A value read as another type than it was stored with
// is converted; one that was never stored is the caller's default.
#pragma once

#include <string>
#include <string_view>

namespace engine::settings {

bool has(std::string_view key);
bool getBool(std::string_view key, bool fallback = false);
int getInt(std::string_view key, int fallback = 0);
float getFloat(std::string_view key, float fallback = 0);
std::string getText(std::string_view key, std::string_view fallback = {});

void setBool(std::string_view key, bool value);
void setInt(std::string_view key, int value);
void setFloat(std::string_view key, float value);
void setText(std::string_view key, std::string_view value);
void remove(std::string_view key);

// Changes go to the disk after each frame, all of them or none, without holding up the next one. `flush` waits until
// they are there.
void flush();
void save();  // for the director

// Opens the settings in the writable folder; tests call it after they changed that folder.
void reload();

}  // namespace engine::settings
