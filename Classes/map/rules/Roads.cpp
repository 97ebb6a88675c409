/*
 * Reads a map's lines and answers where somebody may appear on one and which cell comes next. A
 * car is led through its line's cells in their order; a walker is led through the unordered net of
 * the same cells, so it needs the trail that the caller keeps. The queries by key answer an
 * unknown key with nothing or false.
 */
#include "map/rules/Roads.h"

#include "frame/basics/Chance.h"
#include "frame/basics/Strings.h"

namespace {

constexpr Vec2 Neighbours[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {-1, -1}, {-1, 1}, {1, -1}};

struct RoadRow {
    std::string area;
    std::string roadData;
};
const Table<RoadRow> readRoads{{"area", &RoadRow::area}, {"roadData", &RoadRow::roadData}};

// The distance to the end is 0 for a cell that isn't found and 1 for the last one, and neither has
// a follower. The first match counts, so a car's line must not pass a cell twice, or the car would
// go round for ever.
std::optional<Vec2> cellAfter(const std::vector<Vec2>& cells, Vec2 cell) {
    const auto found = std::ranges::find(cells, cell);
    return cells.end() - found > 1 ? std::optional(found[1]) : std::nullopt;
}

}  // namespace

Roads::Roads(const std::string& fileName) {
    for (const auto& row : readRoads(fileName)) setLine(row->area, row->roadData);
}

void Roads::setLine(const std::string& key, const std::string& cells) {
    Line line{.forCars = utils::toInt(key) == int(Traffic::Car)};
    for (const std::string& piece : utils::strSplit(cells, ",")) {
        const std::vector<int> numbers = utils::strSplitToInt(piece, "-");
        if (numbers.size() < 2 || numbers[0] < 0 || numbers[1] < 0) continue;
        // The vector keeps order and repeats, the net answers quickly whether a cell belongs to
        // the line.
        line.net.insert(line.cells.emplace_back(Vec2{float(numbers[0]), float(numbers[1])}));
    }
    // A key that is there already gets the new line. Since no empty line is stored, front() and
    // randomPick() may take a cell without asking.
    if (!key.empty() && !line.cells.empty()) _lines[key] = std::move(line);
}

std::optional<std::string> Roads::chooseAline(Traffic type, int area) const {
    // The closing "_" tells areas apart: "0_1_" is not found in "0_12_3".
    const std::string pattern = std::to_string(int(type)) + '_' + std::to_string(area) + '_';
    std::vector<std::string> keys;
    for (const auto& [key, line] : _lines) {
        if (key.find(pattern) != key.npos) keys.push_back(key);
    }
    return keys.empty() ? std::nullopt : std::optional(randomPick(keys));
}

std::optional<Vec2> Roads::randomPointInLine(const std::string& key) const {
    const Line* const line = findIn(_lines, key);
    return line ? std::optional(randomPick(line->cells)) : std::nullopt;
}

std::optional<Vec2> Roads::startPointInLine(const std::string& key) const {
    const Line* const line = findIn(_lines, key);
    if (!line) return std::nullopt;
    if (line->forCars) return line->cells.front();
    // A walker may start at any end of the net; a net that is a closed ring has no end, and so no
    // start.
    std::vector<Vec2> ends;
    std::ranges::copy_if(line->cells, std::back_inserter(ends), [&](Vec2 cell) { return isEndPoint(key, cell); });
    return ends.empty() ? std::nullopt : std::optional(randomPick(ends));
}

std::optional<Vec2> Roads::getNextPos(const std::string& key, Vec2 current, const CellSet& trail) const {
    const Line* const line = findIn(_lines, key);
    if (!line) return std::nullopt;
    if (line->forCars) return cellAfter(line->cells, current);

    std::vector<Vec2> straight;
    std::optional<Vec2> diagonal;
    for (const Vec2 step : Neighbours) {
        const Vec2 cell = current + step;
        if (!line->net.contains(cell) || trail.contains(cell)) continue;
        if (step.x == 0 || step.y == 0)
            straight.push_back(cell);
        else
            diagonal = cell;
    }
    // With (6,5) and (6,6) both open from (5,5), the walker takes (6,5) and can reach (6,6) from
    // there. Among several diagonals the last in Neighbours is taken.
    return straight.empty() ? diagonal : randomPick(straight);
}

bool Roads::isEndPoint(const std::string& key, Vec2 cell) const {
    const Line* const line = findIn(_lines, key);
    if (!line) return false;
    if (line->forCars) return !cellAfter(line->cells, cell);
    // Diagonal neighbours count too, and a lone cell with none is no end.
    return std::ranges::count_if(Neighbours, [&](Vec2 step) { return line->net.contains(cell + step); }) == 1;
}
