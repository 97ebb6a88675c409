// Scenes that are measured. Any source of the bench program adds its own:
//
//     const Bench actions{"actions", 10000, [](int count) { ...build the stage...; return [] {}; }};
#pragma once

#include <functional>
#include <string>
#include <vector>

namespace engine {

struct Bench {
    // Builds the stage. What it returns is done in each frame, before the stage is stepped and drawn. Files that it
    // needs go to the writable folder, where they are found by name.
    using Prepare = std::function<std::function<void()>(int count)>;
    enum Kind { Drawn, Undrawn, Once };  // Once: what it returns is a long piece of work, and is timed as a whole

    Bench(std::string name, int count, Prepare prepare, Kind kind = Drawn)
        : name(std::move(name)), count(count), prepare(std::move(prepare)), kind(kind) {
        all().push_back(this);
    }
    static std::vector<const Bench*>& all() {
        static std::vector<const Bench*> list;
        return list;
    }

    std::string name;
    int count;
    Prepare prepare;
    Kind kind;
};

}  // namespace engine
