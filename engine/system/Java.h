// The way to the app's Java side and back. On the desktop the Java side is a table of handlers;
// tests replace them.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine::java {

using Value = std::variant<std::monostate, bool, int, float, std::string>;
using Arguments = std::vector<Value>;

// What the game calls. A method without a handler logs one line and gives "" or false.
void call(std::string_view className, std::string_view method, Arguments arguments = {});
std::string callText(std::string_view className, std::string_view method, Arguments arguments = {});
bool callBool(std::string_view className, std::string_view method, Arguments arguments = {});

// The Java side: answers the calls above. An empty handler takes the method away.
using Handler = std::function<Value(const Arguments&)>;
void answer(std::string className, std::string method, Handler handler);

// What the Java side calls in the game. The game exports its entries by name, usually as a static object
// beside the function; `enter` runs one on the main thread, in a later frame, as the Java side would.
using Entry = std::function<void(const Arguments&)>;
struct Export {
    Export(std::string className, std::string method, Entry entry);
};
bool enter(std::string_view className, std::string_view method, Arguments arguments = {});

// Reads an argument, or the default where it is missing or of another type.
std::string text(const Arguments& arguments, size_t index);
int integer(const Arguments& arguments, size_t index, int fallback = 0);

}  // namespace engine::java
