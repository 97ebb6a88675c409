/*
 * Turns one piece of text into a field, with the overload chosen by the field's type, and reports
 * whether the text fitted. Only the single numbers can fail.
 */
#include "frame/basics/Fields.h"

namespace fields {

namespace {

template <class Number>
bool storeNumber(std::optional<Number> number, Number& field) {
    field = number.value_or(field);
    return number.has_value();
}

}  // namespace

bool store(const std::string& text, std::string_view, int& field) { return storeNumber(utils::toInt(text), field); }

bool store(const std::string& text, std::string_view, std::int64_t& field) {
    return storeNumber(utils::toLong(text), field);
}

bool store(const std::string& text, std::string_view, std::string& field) {
    field = text;
    return true;
}

bool store(const std::string& text, std::string_view separator, std::vector<int>& field) {
    field.clear();
    // An entry that is no number keeps its place as 0: "3,x,5" gives 3, 0, 5, and an empty text
    // gives an empty list.
    for (const std::string& entry : utils::strSplit(text, separator)) field.push_back(utils::toInt(entry).value_or(0));
    return true;
}

bool store(const std::string& text, std::string_view separator, std::vector<std::string>& field) {
    field = utils::strSplit(text, separator);
    return true;
}

}  // namespace fields
