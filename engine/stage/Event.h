// Named events, sent and heard within one call. A node hears through `Node::listen`, which ends with the node
// and is silent while the node is paused or off stage; whatever isn't a node uses `events::listen`.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// What comes with an event: nothing, a text, or a list of texts.
class EventData {
  public:
    EventData() = default;
    EventData(std::string text) : _texts{std::move(text)} {}
    EventData(const char* text) : _texts{text} {}
    EventData(std::vector<std::string> texts) : _texts(std::move(texts)) {}

    bool empty() const { return _texts.empty(); }
    const std::vector<std::string>& texts() const { return _texts; }
    // The text at that place, "" when there are fewer.
    const std::string& text(size_t index = 0) const {
        static const std::string none;
        return index < _texts.size() ? _texts[index] : none;
    }

  private:
    std::vector<std::string> _texts;
};

namespace events {

using Id = uint64_t;
using Handler = std::function<void(const EventData&)>;

// Those that aren't nodes hear first, then the nodes in drawing order, front-most first as with touches.
// Handlers may send, add and remove while an event is being sent; one that was removed isn't called any more.
void send(std::string_view name, const EventData& data = {});
Id listen(std::string name, Handler handler);
void remove(Id listener);
void removeAll(std::string_view name);  // all that listen to that name, nodes too

}  // namespace events
}  // namespace engine
