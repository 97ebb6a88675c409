/*
 * Links the game and the Java side through two tables of functions, found by class and method
 * name. A call from the game runs its handler at once and turns the answer into the type asked
 * for. A call into the game looks up an exported entry and hands it to `runOnMainThread` together
 * with its arguments.
 */
#include "engine/system/Java.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"

namespace engine::java {

namespace {

using Name = std::pair<std::string, std::string>;

// Made on first use: exports come from static objects of other sources.
template <class Function>
std::map<Name, Function>& table() {
    // Each function type gets its own table, so a handler and an entry may share a name.
    static std::map<Name, Function> methods;
    return methods;
}

template <class Function>
Function find(std::string_view className, std::string_view method) {
    const auto found = table<Function>().find({std::string(className), std::string(method)});
    if (found != table<Function>().end()) return found->second;
    log::debug("%s.%s isn't there", className, method);
    return {};
}

// Nothing is converted: an int 1 read as a bool gives the fallback, not true.
template <class T>
T as(const Value& value, T fallback = {}) {
    const T* const held = std::get_if<T>(&value);
    return held ? *held : fallback;
}

// A copy of the handler runs, which may replace itself.
Value ask(std::string_view className, std::string_view method, const Arguments& arguments) {
    const auto handler = find<Handler>(className, method);
    return handler ? handler(arguments) : Value{};
}

}  // namespace

void call(std::string_view className, std::string_view method, Arguments arguments) {
    ask(className, method, arguments);
}

std::string callText(std::string_view className, std::string_view method, Arguments arguments) {
    return as<std::string>(ask(className, method, arguments));
}

bool callBool(std::string_view className, std::string_view method, Arguments arguments) {
    return as<bool>(ask(className, method, arguments));
}

void answer(std::string className, std::string method, Handler handler) {
    const Name name{std::move(className), std::move(method)};
    if (handler)
        table<Handler>()[name] = std::move(handler);
    else
        table<Handler>().erase(name);
}

// The entry lives in the table, not in this object. A second export of the same name replaces the
// first.
Export::Export(std::string className, std::string method, Entry entry) {
    table<Entry>()[{std::move(className), std::move(method)}] = std::move(entry);
}

bool enter(std::string_view className, std::string_view method, Arguments arguments) {
    const auto entry = find<Entry>(className, method);
    if (!entry) return false;
    // The closure owns copies of both, since the caller's arguments may be gone when it runs. The
    // result only tells that the entry exists.
    runOnMainThread([entry, arguments = std::move(arguments)] { entry(arguments); });
    return true;
}

std::string text(const Arguments& arguments, size_t index) {
    return index < arguments.size() ? as<std::string>(arguments[index]) : std::string();
}

int integer(const Arguments& arguments, size_t index, int fallback) {
    return index < arguments.size() ? as<int>(arguments[index], fallback) : fallback;
}

}  // namespace engine::java
