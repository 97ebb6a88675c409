// What keeps the link alive, and reports that ask for nothing.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

Answer noted(Player&, const Request&) { return ok(); }

const Serve served({
    .replies = {{999880, [](Player&, const Request&) { return whole(999881); }},
                {999997, [](Player&, const Request&) { return silence(); }},
                {250, noted},
                {422, noted}},
});

}  // namespace
}  // namespace devserver
