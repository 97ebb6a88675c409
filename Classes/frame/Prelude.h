// What every game header may take for granted: the engine's names, and lists of shared records.
#pragma once

#include <memory>
#include <vector>

namespace engine {}
using namespace engine;

// Records that others may go on holding after the list has dropped them.
template <class Record>
using RefList = std::vector<std::shared_ptr<Record>>;
