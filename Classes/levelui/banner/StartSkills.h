// Which pets and which outfit have something to do when a level begins, and which one of them is shown doing it.
#pragma once

#include <optional>
#include <string>
#include <vector>

struct BuffInfo {
    enum Kind { Pet = 1, Skin = 2 };
    Kind kind = Pet;
    std::string id;
    float seconds = 0;            // that its show keeps the banner up
    const char* bonus = nullptr;  // by which it raises the level's limit, if it does

    int amount() const;
};

struct StartSkills {
    std::optional<BuffInfo> shown;
    std::vector<BuffInfo> others;
};

StartSkills chooseStartSkills(int limitKind);
