// dorvalune-look FOLDER PICTURE.png NAME[:ANIMATION[:SECONDS]]...: photographs figures, or particles (NAME.plist), as
// they look after so many seconds. A figure without an animation shows all that it has.
#include <iostream>

#include "engine/base/Log.h"
#include "engine/host/Offscreen.h"
#include "engine/nodes/Particles.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/SkeletonData.h"
#include "engine/system/Files.h"

using namespace engine;

namespace {

constexpr int Columns = 6;
constexpr float Cell = 220;

struct Wish {
    std::string name;
    std::string animation;
    float seconds = 0.4f;
};

// `hero:run:2` gives the name `hero`, the animation `run` and 2 seconds. With one colon `second`
// is npos, so the length given to `substr` is huge and it simply stops at the end of the word.
// Particles get their time after an empty middle part, as in `fire.plist::2`.
Wish wishFrom(const std::string& word) {
    const size_t first = word.find(':'), second = word.find(':', first + 1);
    if (first == std::string::npos) return {word, {}};
    const std::string animation = word.substr(first + 1, second - first - 1);
    return {word.substr(0, first), animation, second == std::string::npos ? 0.4f : std::stof(word.substr(second + 1))};
}

std::shared_ptr<Node> make(const Wish& wish) {
    if (wish.name.ends_with(".plist")) {
        auto particles = Particles::create(wish.name);
        // Runs in steps of a fiftieth of a second, as frames would, about twenty for the default
        // time. A null result skips this and goes back to the caller, who reports it.
        for (float time = 0; particles && time < wish.seconds; time += 0.02f) particles->update(0.02f);
        if (particles) particles->setScale(0.25f);  // as the game shows most
        return particles;
    }
    auto figure = Skeleton::create(wish.name + ".json", wish.name + ".atlas");
    if (!figure) return nullptr;
    if (!wish.animation.empty()) figure->setAnimation(0, wish.animation, true);
    figure->update(wish.seconds);
    // Into the middle of its cell, by what it shows.
    const Rect box = figure->shownBox();
    // The longest side gets 190 of the cell's 220 points, so a box 380 wide is halved. The height
    // from the data counts too, which keeps a crouching pose from being blown up, and the 1
    // prevents a division by zero.
    const float scale = (Cell - 30) / std::max({box.width, box.height, figure->dataSize().height, 1.f});
    figure->setScale(scale);
    figure->setPosition(-box.center() * scale);
    return figure;
}

}  // namespace

int main(int count, char** words) {
    if (count < 4) {
        std::cerr << "dorvalune-look FOLDER PICTURE.png NAME[:ANIMATION[:SECONDS]]...\n";
        return 2;
    }
    files::setRoot(std::string(words[1]) + "/");
    files::setSearchPaths({""});
    std::vector<Wish> wishes;
    for (int i = 3; i < count; ++i) {
        const Wish wish = wishFrom(words[i]);
        if (!wish.animation.empty() || wish.name.ends_with(".plist")) {
            wishes.push_back(wish);
        } else if (const auto figure = Skeleton::create(wish.name + ".json", wish.name + ".atlas")) {
            // These keep the default 0.4 seconds. A figure that can't be created adds no wish and
            // so gets no cell.
            for (const std::string& animation : figure->animationNames()) wishes.push_back({wish.name, animation});
        }
    }
    // Rounds up: 7 wishes take 2 rows. No wishes give 0, which the next line raises to 1 so that
    // the picture keeps a height.
    const int rows = (int(wishes.size()) + Columns - 1) / Columns;
    const Size size{Columns * Cell, float(std::max(rows, 1)) * Cell};
    Offscreen screen(int(size.width), int(size.height));
    if (!screen.renderer()) {
        std::cerr << "nothing to draw with\n";
        return 1;
    }
    director::setDesign(size);
    director::replaceScene(Scene::create());
    for (size_t i = 0; i < wishes.size(); ++i) {
        auto cell = runningScene()->addChild(Node::create());
        // Rows are filled from the top while y grows upwards: with two rows the eighth wish lies
        // at 330, 110.
        cell->setPosition((float(i % Columns) + 0.5f) * Cell, size.height - (float(i / Columns) + 0.5f) * Cell);
        if (!cell->addChild(make(wishes[i]))) std::cerr << wishes[i].name << ": missing\n";
    }
    const bool written = files::write(words[2], textures::encodePng(screen.draw(Color::hex(0xb8c8c0))));
    if (!written) std::cerr << "can't write " << words[2] << "\n";
    // All this is let go while `screen` still exists, since that is destroyed only on return.
    director::reset();
    textures::removeAll();
    Skeleton::forgetFiles();
    return written ? 0 : 1;
}
