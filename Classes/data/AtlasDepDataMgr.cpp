#include "data/AtlasDepDataMgr.h"

const Table<AtlasDepData> readAtlases{
    {"layout", &AtlasDepData::layout},
    {"atlas", &AtlasDepData::atlas},
};

void AtlasDepDataMgr::init() { records = readAtlases("AtlasDep.json"); }

std::vector<std::string> AtlasDepDataMgr::getAtlasByLayoutName(const std::string& layout) const {
    // Of two rows for one layout, the later counts.
    const auto row =
        std::find_if(records.rbegin(), records.rend(), [&](const auto& row) { return row->layout == layout; });
    return row == records.rend() ? std::vector<std::string>() : (*row)->atlas;
}
