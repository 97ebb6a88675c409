// The engine's own scenes: each has much of one thing.
#include "engine/bench/Bench.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/stage/Director.h"
#include "engine/system/Files.h"
#include "engine/widgets/Widget.h"

namespace engine {
namespace {

float random(float most) { return most * float(std::rand()) / float(RAND_MAX); }

Vec2 anywhere() { return {random(visibleSize().width), random(visibleSize().height)}; }

Pixels picture(int side) {
    Pixels pixels{side, side, std::vector<uint8_t>(size_t(side) * side * 4, 255)};
    for (size_t i = 0; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = uint8_t(i / 16);
    return pixels;
}

// An atlas of 64 pictures, 8 × 8 each.
std::vector<FramePtr> tinyPictures() {
    const FramePtr whole = frames::whole(std::make_shared<Texture>(picture(64)));
    std::vector<FramePtr> all;
    for (int i = 0; i < 64; ++i) {
        auto frame = std::make_shared<Frame>(*whole);
        frame->pixels = {float(i % 8 * 8), float(i / 8 * 8), 8, 8};
        frame->original = {8, 8};
        all.push_back(std::move(frame));
    }
    return all;
}

const Bench sprites{"sprites", 10000, [](int count) {
                        struct Moving {
                            Sprite* sprite;
                            Vec2 speed;
                            float turn;
                        };
                        const std::vector<FramePtr> pictures = tinyPictures();
                        std::vector<Moving> all;
                        for (int i = 0; i < count; ++i) {
                            const std::string name = "sprite" + std::to_string(i);
                            Sprite* sprite = runningScene()->addChild(
                                Sprite::create(pictures[size_t(i) % pictures.size()]), 0, name);
                            sprite->setPosition(anywhere());
                            all.push_back({sprite, {random(4) - 2, random(4) - 2}, random(10) - 5});
                        }
                        return [all, area = visibleSize()]() mutable {
                            for (Moving& it : all) {
                                const Vec2 at = it.sprite->position() + it.speed;
                                if (at.x < 0 || at.x > area.width) it.speed.x = -it.speed.x;
                                if (at.y < 0 || at.y > area.height) it.speed.y = -it.speed.y;
                                it.sprite->setPosition(at);
                                it.sprite->setRotation(it.sprite->rotation() + it.turn);
                            }
                        };
                    }};

// Nothing to see: what stepping them costs.
const Bench actions{
    "actions", 10000,
    [](int count) {
        for (int i = 0; i < count; ++i) {
            Node* node = runningScene()->addChild(Node::create());
            node->runAction(forever(sequence(moveBy(random(2), {10, 20}), easeSineOut(fadeTo(random(2), 100)),
                                             spawn(moveBy(1, {-10, -20}), fadeTo(1, 255)))));
        }
        return [] {};
    },
    Bench::Undrawn};

const Bench labels{"labels", 1000, [](int count) {
                       std::vector<Label*> all;
                       for (int i = 0; i < count; ++i) {
                           all.push_back(runningScene()->addChild(Label::create("", "", 20)));
                           all.back()->setPosition(anywhere());
                       }
                       return [all, frame = 0]() mutable {
                           ++frame;
                           for (size_t i = 0; i < all.size(); ++i)
                               all[i]->setText("金币 " + std::to_string(frame * 7 + int(i)));
                       };
                   }};

// Chains of bones, each with a picture, which all turn, move and grow.
const Bench skeletons{
    "skeletons", 200, [](int count) {
        constexpr int Bones = 20;
        std::string bones = R"({"name": "0"})", slots, skin, animation;
        for (int i = 0; i < Bones; ++i) {
            const std::string name = '"' + std::to_string(i) + '"', comma = i ? "," : "";
            if (i)
                bones +=
                    R"(,{"name": )" + name + R"(, "parent": ")" + std::to_string(i * 2 / 3) + R"(", "at": [5, 9]})";
            slots += comma + R"({"name": )" + name + R"(, "bone": )" + name + R"(, "attachment": "leaf"})";
            skin += comma + name + R"(: {"leaf": {"at": [0, 5]}})";
            animation += comma + name + R"(: {"rotate": [[0, 0, "smooth"], [0.4, 30, "smooth"], [1, 0]],
            "move": [[0, 0, 0], [0.5, 3, 1], [1, 0, 0]], "scale": [[0, 1, 1], [0.7, 1.1, 0.9], [1, 1, 1]]})";
        }
        const std::string folder = files::writablePath();
        files::write(folder + "page.png", textures::encodePng(picture(8)));
        files::write(folder + "tree.atlas", "page page.png\nleaf xy 0,0 size 8,8\n");
        files::write(folder + "tree.json", R"({"bones": [)" + bones + R"(], "slots": [)" + slots +
                                               R"(], "skins": {"default": {)" + skin +
                                               R"(}}, "animations": {"sway": {"bones": {)" + animation + "}}}}");
        for (int i = 0; i < count; ++i) {
            Skeleton* tree = runningScene()->addChild(Skeleton::create("tree.json", "tree.atlas"));
            tree->setPosition(anywhere());
            tree->setTimeScale(0.5f + random(1));
            tree->setAnimation(0, "sway", true);
        }
        return [] {};
    }};

// One in the other, and a finger that goes through all of them.
const Bench taps{"taps", 2000,
                 [](int count) {
                     Node* inner = runningScene();
                     for (int i = 0; i < count; ++i) {
                         Layout* layout = inner->addChild(Layout::create({900, 500}));
                         layout->setPosition(0.01f, 0.01f);
                         layout->setTouchEnabled(true);
                         layout->setSwallowTouches(false);
                         inner = layout;
                     }
                     return [] {
                         touches::begin({{0, {450, 250}}});
                         touches::end({{0, {450, 250}}});
                     };
                 },
                 Bench::Undrawn};

}  // namespace
}  // namespace engine
