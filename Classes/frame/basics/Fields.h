// Reads a text's pieces, or a JSON object's members, into a record: a list of places, each with the field that it
// fills.
//
//     const Fields<PlayerInfo> profile{{4, &PlayerInfo::userId}, {9, &PlayerInfo::greet}};
//     const std::optional<PlayerInfo> info = profile(reply.fields());
#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "frame/basics/Json.h"
#include "frame/basics/Strings.h"

namespace fields {

// False when a number isn't one; the field then stays as it was. In a list of numbers what isn't one counts as 0.
bool store(const std::string& text, std::string_view separator, int& field);
bool store(const std::string& text, std::string_view separator, std::int64_t& field);
bool store(const std::string& text, std::string_view separator, std::string& field);
bool store(const std::string& text, std::string_view separator, std::vector<int>& field);
bool store(const std::string& text, std::string_view separator, std::vector<std::string>& field);

inline std::optional<std::string> pieceAt(const std::vector<std::string>& pieces, size_t place) {
    return place < pieces.size() ? std::optional(pieces[place]) : std::nullopt;
}
// A member that is missing, or is no text, counts as an empty one.
inline std::optional<std::string> pieceAt(const rapidjson::Value& object, const char* member) {
    return utils::getStringMember(object, member);
}

}  // namespace fields

template <class T, class Place = size_t>
class Fields {
  public:
    struct Field {
        Place place;
        std::variant<int T::*, std::int64_t T::*, std::string T::*, std::vector<int> T::*,
                     std::vector<std::string> T::*>
            field;
    };

    // The separator stands between the entries of a piece that is a list.
    Fields(std::initializer_list<Field> fields, std::string_view separator = ",")
        : _fields(fields), _separator(separator) {}

    // Nothing when a piece is missing, or is no number where one belongs.
    template <class Source>
    std::optional<T> operator()(const Source& source) const {
        T record;
        return fill(source, record) ? std::optional(std::move(record)) : std::nullopt;
    }

    // Fills what it can, and leaves the other fields as they are; false when there were any.
    template <class Source>
    bool fill(const Source& source, T& record) const {
        bool whole = true;
        for (const Field& entry : _fields) {
            const std::optional<std::string> piece = fields::pieceAt(source, entry.place);
            const auto store = [&](auto field) { return fields::store(*piece, _separator, record.*field); };
            whole &= piece && std::visit(store, entry.field);
        }
        return whole;
    }

    // The sound records of a text such as "7-100-200,8-150-300".
    std::vector<T> list(std::string_view text, std::string_view between, std::string_view inside) const {
        std::vector<T> records;
        for (const std::string& entry : utils::strSplit(text, between)) {
            if (auto record = (*this)(utils::strSplit(entry, inside))) records.push_back(std::move(*record));
        }
        return records;
    }

  private:
    std::vector<Field> _fields;
    std::string _separator;
};

// The same by name, for objects whose members are texts.
template <class T>
using Members = Fields<T, const char*>;
