// JSON inside the server's replies, and small objects written as text. The game's data files have readers of their own.
#pragma once

#include <rapidjson/document.h>

#include <cstdint>
#include <string>
#include <string_view>

namespace utils {

// A member's value; the fallback when `value` is no object, or the member is missing or of another type.
std::string getStringMember(const rapidjson::Value& value, std::string_view name, std::string_view fallback = {});
int getInt(const rapidjson::Value& value, std::string_view name, int fallback = 0);
std::int64_t getLong(const rapidjson::Value& value, std::string_view name, int fallback = 0);

// createJson, then members in order, then jsonToString.
rapidjson::Document createJson();
void addString(rapidjson::Document& document, std::string_view name, std::string_view text);
void addNumber(rapidjson::Document& document, std::string_view name, int number);
std::string jsonToString(const rapidjson::Document& document);

// Text that isn't JSON gives a null root: ask for the root's type before reading it.
rapidjson::Document stringToJson(std::string_view text);
bool isJson(std::string_view text);

}  // namespace utils
