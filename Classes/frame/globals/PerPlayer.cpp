#include "frame/globals/PerPlayer.h"

#include <list>

namespace {

// A list, since forgetting may be the first use of something that then joins it.
std::list<std::function<void()>>& steps() {
    static std::list<std::function<void()>> all;
    return all;
}

}  // namespace

void PerPlayer::add(std::function<void()> forget) { steps().push_back(std::move(forget)); }

void forgetPlayer() {
    for (const auto& forget : steps()) forget();
}
