#include "data/DataMgr.h"

namespace {
std::vector<void (*)()> loaded;
}

void table::onForget(void (*forget)()) { loaded.push_back(forget); }

void forgetDataMgrs() {
    for (const auto forget : loaded) forget();
    loaded.clear();
}
