// The engine's own scenes: each has much of one thing.
#include "engine/bench/Bench.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Shapes.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/stage/Director.h"
#include "engine/system/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"

namespace engine {
namespace {

// From 0 to most, both included, since std::rand() may give RAND_MAX itself.
float random(float most) { return most * float(std::rand()) / float(RAND_MAX); }

Vec2 anywhere() { return {random(visibleSize().width), random(visibleSize().height)}; }

// An opaque square. Its red grows by one every four pixels (16 bytes) and wraps after 255; green,
// blue and alpha stay 255.
Pixels picture(int side) {
    Pixels pixels{side, side, std::vector<uint8_t>(size_t(side) * side * 4, 255)};
    for (size_t i = 0; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = uint8_t(i / 16);
    return pixels;
}

// An atlas of 64 pictures, 8 × 8 each.
std::vector<FramePtr> tinyPictures() {
    // Each frame starts as a copy of the whole one, and only its rectangle and size are set anew.
    // Frame 10 gets x = 10 % 8 * 8 = 16 and y = 10 / 8 * 8 = 8.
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
                        // The list is captured by value, since the builder's locals are gone when
                        // the frames run, and the lambda is mutable because the speeds change in
                        // it. The sprite pointers are plain: the scene has to keep its sprites for
                        // as long as this is called.
                        return [all, area = visibleSize()]() mutable {
                            for (Moving& it : all) {
                                const Vec2 at = it.sprite->position() + it.speed;
                                // Only the speed turns; the position isn't pulled back. In a width
                                // of 960, a sprite at 959 with speed 2 goes to 961 for one frame
                                // and is at 959 again in the next.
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
            // The second part of the sequence takes back the move of the first, so a node stays
            // near its place however long this runs. The random durations, up to 2 seconds each,
            // keep the nodes out of step.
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
                           // The number grows by 7 a frame, so no label gets the text that it has
                           // already: label 3 shows 10 in the first frame and 17 in the second.
                           for (size_t i = 0; i < all.size(); ++i)
                               all[i]->setText("金币 " + std::to_string(frame * 7 + int(i)));
                       };
                   }};

// A figure: chains of bones, each with a picture, which all turn, move and grow.
void writeTree() {
    constexpr int Bones = 20;
    std::string bones = R"({"name": "0"})", slots, skin, animation;
    // One pass adds to all four lists, with a comma before each entry but the first. Bone 0 is
    // already in the list of bones, as the only one without a parent.
    for (int i = 0; i < Bones; ++i) {
        const std::string name = '"' + std::to_string(i) + '"', comma = i ? "," : "";
        // The parent is i * 2 / 3 in whole numbers, which is less than i, so a bone is listed
        // after the one it hangs on. Bone 1 hangs on 0, bones 3 and 4 both on 2, bone 6 on 4.
        if (i) bones += R"(,{"name": )" + name + R"(, "parent": ")" + std::to_string(i * 2 / 3) + R"(", "at": [5, 9]})";
        slots += comma + R"({"name": )" + name + R"(, "bone": )" + name + R"(, "attachment": "leaf"})";
        skin += comma + name + R"(: {"leaf": {"at": [0, 5]}})";
        // Each track ends with the values it began with, so that the looped animation has no jump
        // at its seam.
        animation += comma + name + R"(: {"rotate": [[0, 0, "smooth"], [0.4, 30, "smooth"], [1, 0]],
            "move": [[0, 0, 0], [0.5, 3, 1], [1, 0, 0]], "scale": [[0, 1, 1], [0.7, 1.1, 0.9], [1, 1, 1]]})";
    }
    const std::string folder = files::writablePath();
    // The files have to be written before Skeleton::create asks for them by name. The atlas in
    // turn names page.png, and its one region, 8 by 8, is the whole picture.
    files::write(folder + "page.png", textures::encodePng(picture(8)));
    files::write(folder + "tree.atlas", "page page.png\nleaf xy 0,0 size 8,8\n");
    files::write(folder + "tree.json", R"({"bones": [)" + bones + R"(], "slots": [)" + slots +
                                           R"(], "skins": {"default": {)" + skin +
                                           R"(}}, "animations": {"sway": {"bones": {)" + animation + "}}}}");
}

const Bench skeletons{"skeletons", 200, [](int count) {
                          writeTree();
                          for (int i = 0; i < count; ++i) {
                              Skeleton* tree = runningScene()->addChild(Skeleton::create("tree.json", "tree.atlas"));
                              tree->setPosition(anywhere());
                              // Speeds from 0.5 to 1.5 let the figures drift apart, so that they
                              // don't all reach the same pose in the same frame.
                              tree->setTimeScale(0.5f + random(1));
                              tree->setAnimation(0, "sway", true);
                          }
                          // There is no work to add: stepping the stage is what moves the figures.
                          return [] {};
                      }};

// A ranking of which six rows are in sight, however many it has.
const Bench list{
    "list", 100, [](int count) {
        const std::string face = files::writablePath() + "face.png", board = files::writablePath() + "board.png";
        for (const std::string& file : {face, board}) files::write(file, textures::encodePng(picture(64)));
        ListView* view = runningScene()->addChild(ListView::create());
        view->setContentSize(800, 6 * 80);
        view->setPosition(80, 30);
        // All rows are built before the first frame, in sight or not: a count of 100 makes 100
        // clipped portraits, 100 bars and 100 buttons.
        for (int i = 0; i < count; ++i) {
            ImageView* row = view->addChild(ImageView::create(board));
            row->setSlices({0.25f, 0.25f, 0.5f, 0.5f});
            row->setContentSize(800, 80);
            ClippingNode* portrait = row->addChild(ClippingNode::create(Sprite::create(face)));
            portrait->addChild(Sprite::create(face));
            portrait->setPosition(50, 40);
            row->addChild(Label::create("玩家 " + std::to_string(i), Font{"", 24, 2}))->setPosition(200, 40);
            row->addChild(LoadingBar::create(face, 60))->setPosition(450, 40);
            Button* button = row->addChild(Button::create(board));
            button->setTitle("领取", {"", 24});
            button->setPosition(720, 40);
        }
        return [] {};
    }};

// Sprites, every 50th a figure, on a hundred screens that slide by.
const Bench town{"town", 10000, [](int count) {
                     writeTree();
                     const std::vector<FramePtr> pictures = tinyPictures();
                     Node* ground = runningScene()->addChild(Node::create());
                     for (int i = 0; i < count; ++i) {
                         // Things 0, 50, 100 and so on are figures: of 10000, that makes 200
                         // figures and 9800 sprites.
                         const std::shared_ptr<Skeleton> tree =
                             i % 50 ? nullptr : Skeleton::create("tree.json", "tree.atlas");
                         if (tree) tree->setAnimation(0, "sway", true);
                         const std::shared_ptr<Node> thing =
                             tree ? tree->shared() : Sprite::create(pictures[size_t(i) % pictures.size()]);
                         ground->addChild(thing)->setPosition(anywhere() * 10);
                     }
                     // Only the ground moves; the things keep their own positions on it. In the
                     // bench's 330 frames it goes 1320 to the left and 660 down, a small part of
                     // an area ten screens wide and ten high.
                     return [ground] { ground->setPosition(ground->position() - Vec2{4, 2}); };
                 }};

// One in the other, and a finger that goes through all of them.
const Bench taps{"taps", 2000,
                 [](int count) {
                     Node* inner = runningScene();
                     for (int i = 0; i < count; ++i) {
                         Layout* layout = inner->addChild(Layout::create({900, 500}));
                         // The shifts add up with the depth, but 2000 times 0.01 is only 20,
                         // little beside 900 by 500, so the tap still meets the innermost layout.
                         layout->setPosition(0.01f, 0.01f);
                         layout->setTouchEnabled(true);
                         // A layout that swallowed the touch would keep it from the others, and
                         // the tap would no longer go through all of them.
                         layout->setSwallowTouches(false);
                         // The new layout becomes the parent of the next, so the count is the
                         // depth of the tree, not the number of neighbours.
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
