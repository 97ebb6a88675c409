// The ways of a map's cars and walkers. A car's line is its cells in driving order; a walker's is a net of paths.
#pragma once

#include <map>
#include <optional>

#include "map/rules/Land.h"

enum class Traffic { Car = 0, Walker = 1 };

class Roads {
  public:
    Roads() = default;
    explicit Roads(const std::string& fileName);  // mapRoadInfo<map>.json

    // The key is type_area_number, the cells are "x-y,x-y". A line without a cell is left out.
    void setLine(const std::string& key, const std::string& cells);

    // Where there is a choice, chance decides.
    std::optional<std::string> chooseAline(Traffic type, int area) const;
    std::optional<Vec2> randomPointInLine(const std::string& key) const;
    std::optional<Vec2> startPointInLine(const std::string& key) const;  // a walker's net may have several
    // A walker never goes back to its trail, and cuts a corner only where it must. None at the end of the way.
    std::optional<Vec2> getNextPos(const std::string& key, Vec2 current, const CellSet& trail) const;
    bool isEndPoint(const std::string& key, Vec2 cell) const;

  private:
    struct Line {
        bool forCars = false;
        std::vector<Vec2> cells;
        CellSet net;
    };
    std::map<std::string, Line> _lines;
};
