// Lists of shared records, as every data table gives them, and the look-ups in them.
#pragma once

#include <memory>
#include <string>
#include <vector>

// A record lives as long as anybody holds it, also when its list is read again.
template <class T>
using Records = std::vector<std::shared_ptr<T>>;

// The first record whose field has this value, or null: findBy(shops, &GameShopData::ID, 3).
template <class T, class Field, class Value>
std::shared_ptr<T> findBy(const Records<T>& records, Field T::*field, const Value& value) {
    for (const auto& record : records) {
        if ((*record).*field == value) return record;
    }
    return nullptr;
}

// Every record whose field has this value, in their order.
template <class T, class Field, class Value>
Records<T> findAll(const Records<T>& records, Field T::*field, const Value& value) {
    Records<T> found;
    for (const auto& record : records) {
        if ((*record).*field == value) found.push_back(record);
    }
    return found;
}

// Another field of the first match: lookUp(shops, &GameShopData::ID, 3, &GameShopData::name, "").
template <class T, class Field, class Value, class Wanted, class Fallback>
Wanted lookUp(const Records<T>& records, Field T::*field, const Value& value, Wanted T::*wanted, Fallback fallback) {
    const auto found = findBy(records, field, value);
    return found ? (*found).*wanted : Wanted(fallback);
}
