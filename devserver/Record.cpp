/*
 * Keeps lists and counts as plain texts in a map. They are read through text(), which turns a
 * missing or empty value into "0", and changed by parsing the whole value, altering it and writing
 * it back.
 */
#include "devserver/Record.h"

namespace devserver {

std::string Record::text(const std::string& name) const {
    const auto found = _values.find(name);
    return found == _values.end() || found->second.empty() ? "0" : found->second;
}

bool Record::take(const std::string& name, int64_t amount) {
    // A negative amount would add instead, so it is refused; taking exactly what is there leaves
    // 0.
    if (amount < 0 || number(name) < amount) return false;
    add(name, -amount);
    return true;
}

void Record::forgetAll(const std::string& prefix) {
    std::erase_if(_values, [&](const auto& entry) { return entry.first.starts_with(prefix); });
}

bool Record::has(const std::string& name, const std::string& id) const { return std::ranges::count(ids(name), id) > 0; }

bool Record::include(const std::string& name, const std::string& id) {
    if (has(name, id)) return false;
    Texts all = ids(name);
    all.push_back(id);
    set(name, list(',', all));
    return true;
}

void Record::exclude(const std::string& name, const std::string& id) {
    Texts all = ids(name);
    std::erase(all, id);
    set(name, list(',', all));
}

int64_t Record::count(const std::string& name, const std::string& id) const { return countsOf(text(name))[id]; }

void Record::add(const std::string& name, const std::string& id, int64_t amount) {
    // The map sorts its keys as text, so "100" is written before "12". Taking 3 from the 12 of
    // "12-3,15-1" leaves "15-1".
    std::map<std::string, int64_t> counts = countsOf(text(name));
    counts[id] += amount;
    Texts entries;
    for (const auto& [key, count] : counts) {
        if (count > 0) entries.push_back(joined('-', key, count));
    }
    set(name, list(',', entries));
}

}  // namespace devserver
