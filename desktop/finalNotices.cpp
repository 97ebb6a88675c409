#include "engine/autoplay/Monkey.h"

// The game's other farewells have a button that quits or starts anew, and random fingers are to find it.
std::vector<std::string> engine::finalNotices() {
    return {"receiveLabel"};  // on the start screen: this version is too old
}
