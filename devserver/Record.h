// What the server remembers, by name: of a player, of the accounts, or a row of one of the sample world's tables.
#pragma once

#include "devserver/Texts.h"

namespace devserver {

// A name that was never written reads as 0 or as "0", which is also how the game's messages say "none".
class Record {
  public:
    std::string text(const std::string& name) const;
    int64_t number(const std::string& name) const { return toNumber(text(name)); }
    bool knows(const std::string& name) const { return _values.contains(name); }
    void set(const std::string& name, std::string value) { _values[name] = std::move(value); }
    void set(const std::string& name, int64_t value) { set(name, std::to_string(value)); }
    void add(const std::string& name, int64_t amount) { set(name, number(name) + amount); }
    bool take(const std::string& name, int64_t amount);  // all of it, or nothing
    void forget(const std::string& name) { _values.erase(name); }
    void forgetAll(const std::string& prefix);

    // Lists of ids such as "100,102", in the order in which they came.
    Texts ids(const std::string& list) const { return entriesOf(text(list)); }
    bool has(const std::string& list, const std::string& id) const;
    bool include(const std::string& list, const std::string& id);  // false when it was there
    void exclude(const std::string& list, const std::string& id);

    // Lists of counts such as "12-3,15-1". What falls to 0 leaves the list.
    int64_t count(const std::string& list, const std::string& id) const;
    void add(const std::string& list, const std::string& id, int64_t amount);

    const std::map<std::string, std::string>& values() const { return _values; }
    bool operator==(const Record&) const = default;

  private:
    std::map<std::string, std::string> _values;
};

// Each subsystem keeps what it needs under names of its own. Those that begin with "today." are forgotten overnight.
struct Player : Record {
    std::string id;

    void push(std::string message) { pushes.push_back(std::move(message)); }  // goes out behind the answer
    Texts pushes;
};

}  // namespace devserver
