/*
 * Collects the subsystems that Serve constants register, and runs whichever hooks they have, one
 * subsystem after another.
 */
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

// A static inside a function exists at its first use, so Serve constants in other sources can
// register in whatever order they are constructed.
std::vector<Subsystem>& served() {
    static std::vector<Subsystem> all;
    return all;
}

}  // namespace

Serve::Serve(Subsystem subsystem) { served().push_back(std::move(subsystem)); }

const std::vector<Subsystem>& subsystems() { return served(); }

void inEverySubsystem(std::function<void(Player&)> Subsystem::*step, Player& player) {
    for (const Subsystem& subsystem : served()) {
        if (subsystem.*step) (subsystem.*step)(player);
    }
}

void announce(Player& player, const Deed& deed) {
    for (const Subsystem& subsystem : served()) {
        if (subsystem.hear) subsystem.hear(player, deed);
    }
}

}  // namespace devserver
