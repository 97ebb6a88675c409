// Look-ups in lists of records, which every data table gives, and in maps.
#pragma once

#include <map>

#include "frame/Prelude.h"

// The first record whose field has this value, or null: findBy(shops, &GameShopData::ID, 3).
template <class T, class Field, class Value>
std::shared_ptr<T> findBy(const RefList<T>& records, Field T::*field, const Value& value) {
    for (const auto& record : records) {
        if ((*record).*field == value) return record;
    }
    return nullptr;
}

// Every record whose field has this value, in their order.
template <class T, class Field, class Value>
RefList<T> findAll(const RefList<T>& records, Field T::*field, const Value& value) {
    RefList<T> found;
    for (const auto& record : records) {
        if ((*record).*field == value) found.push_back(record);
    }
    return found;
}

// Another field of the first match: lookUp(shops, &GameShopData::ID, 3, &GameShopData::name, "").
template <class T, class Field, class Value, class Wanted, class Fallback>
Wanted lookUp(const RefList<T>& records, Field T::*field, const Value& value, Wanted T::*wanted, Fallback fallback) {
    const auto found = findBy(records, field, value);
    return found ? (*found).*wanted : Wanted(fallback);
}

// In a map: the key's value, or null.
template <class Key, class Value, class Order>
const Value* findIn(const std::map<Key, Value, Order>& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

// The key's value, or the fallback: lookUp(links, 3, "").
template <class Key, class Value, class Order>
Value lookUp(const std::map<Key, Value, Order>& map, const Key& key, const Value& fallback) {
    const Value* found = findIn(map, key);
    return found ? *found : fallback;
}
