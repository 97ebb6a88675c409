// What keeps the link alive, and reports that ask for nothing.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

Answer noted(Player&, const Request&) { return ok(); }

Answer report(Player& player, const Request& request) {
    announce(player, {Deed::Reported, 1, list(':', request.arguments)});
    return silence();
}

const Serve served({
    .replies =
        {{999880, [](Player&, const Request&) { return whole(999881); }}, {999997, report}, {250, noted}, {422, noted}},
});

}  // namespace
}  // namespace devserver
