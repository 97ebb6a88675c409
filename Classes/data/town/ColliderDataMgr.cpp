/*
 * Loads named outlines from a JSON table and tells whether a point lies within one of them. init()
 * has to run first, because it turns the corner text of the rows into polygons kept by name, and
 * isContains() looks only at those.
 */
#include "data/town/ColliderDataMgr.h"

#include "frame/basics/Strings.h"

const Table<ColliderData> readOutlines{
    {"name", &ColliderData::name},
    {"collider", &ColliderData::collider},
};

// "0.1,0.2|0.9,0.2|0.5,1"
static Polygon outlineOf(const std::string& text) {
    std::vector<Vec2> points;
    for (const std::string& point : utils::strSplit(text, "|")) {
        const std::vector<std::string> numbers = utils::strSplit(point, ",");
        // A piece with fewer than two numbers is skipped: "0.1,0.2|x|0.5,1" gives two corners.
        if (numbers.size() >= 2) points.push_back({table::toFloat(numbers[0]), table::toFloat(numbers[1])});
    }
    return Polygon(std::move(points));
}

void ColliderDataMgr::init() {
    records = readOutlines("ColliderInfo.json");
    for (const auto& row : records) outlines[row->name] = outlineOf(row->collider);
}

std::shared_ptr<ColliderData> ColliderDataMgr::getDataById(const std::string& name) const {
    return findBy(records, &ColliderData::name, name);
}

bool ColliderDataMgr::isContains(const std::string& name, Vec2 point, bool unknown) const {
    const Polygon* const outline = findIn(outlines, name);
    // A name without an outline gets the answer the caller passed in `unknown`.
    return outline ? outline->contains(point) : unknown;
}
