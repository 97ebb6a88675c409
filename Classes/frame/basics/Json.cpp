/*
 * Reads single members out of parsed JSON with a fallback for whatever doesn't fit, and builds
 * small objects member by member. The readers share findMember, which accepts a value of any type,
 * so a failed parse can be passed straight to them. The writers copy names and texts into the
 * document.
 */
#include "frame/basics/Json.h"

#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

namespace utils {

namespace {

// A default string_view points to null, which rapidjson doesn't accept as a text even at length 0.
const char* start(std::string_view text) { return text.data() ? text.data() : ""; }

// The copy lives in the document's allocator, so the caller's text may go right after the call.
rapidjson::Value copy(std::string_view text, rapidjson::Document& document) {
    return rapidjson::Value(start(text), rapidjson::SizeType(text.size()), document.GetAllocator());
}

const rapidjson::Value* findMember(const rapidjson::Value& value, std::string_view name) {
    if (!value.IsObject()) return nullptr;
    // The key only refers to `name` without copying it, which is enough for the length of the
    // search.
    const auto member = value.FindMember(rapidjson::Value(rapidjson::StringRef(start(name), name.size())));
    return member == value.MemberEnd() ? nullptr : &member->value;
}

// Doesn't look for a member of the same name: adding one twice writes both, and a later search
// finds the first.
void add(rapidjson::Document& document, std::string_view name, rapidjson::Value value) {
    document.AddMember(copy(name, document), value, document.GetAllocator());
}

}  // namespace

std::string getStringMember(const rapidjson::Value& value, std::string_view name, std::string_view fallback) {
    const rapidjson::Value* member = findMember(value, name);
    return member && member->IsString() ? member->GetString() : std::string(fallback);
}

int getInt(const rapidjson::Value& value, std::string_view name, int fallback) {
    const rapidjson::Value* member = findMember(value, name);
    // No conversion takes place: "3" as a text, 3.0 and 3000000000 all give the fallback here,
    // though getLong takes the last.
    return member && member->IsInt() ? member->GetInt() : fallback;
}

std::int64_t getLong(const rapidjson::Value& value, std::string_view name, int fallback) {
    const rapidjson::Value* member = findMember(value, name);
    return member && member->IsInt64() ? member->GetInt64() : fallback;
}

rapidjson::Document createJson() { return rapidjson::Document(rapidjson::kObjectType); }

void addString(rapidjson::Document& document, std::string_view name, std::string_view text) {
    add(document, name, copy(text, document));
}

void addNumber(rapidjson::Document& document, std::string_view name, int number) {
    add(document, name, rapidjson::Value(number));
}

std::string jsonToString(const rapidjson::Document& document) {
    rapidjson::StringBuffer text;
    rapidjson::Writer<rapidjson::StringBuffer> writer(text);
    document.Accept(writer);
    return {text.GetString(), text.GetSize()};
}

rapidjson::Document stringToJson(std::string_view text) {
    rapidjson::Document document;
    // Without recursion, so that no depth of brackets overflows the stack.
    document.Parse<rapidjson::kParseIterativeFlag>(start(text), text.size());
    return document;
}

// Parses the whole text and throws the result away; where the content is needed too, parse once
// with stringToJson and check that.
bool isJson(std::string_view text) { return !stringToJson(text).HasParseError(); }

}  // namespace utils
