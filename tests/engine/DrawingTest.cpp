// What the graphics card makes of the stage: looked at in a few chosen points.
#include <random>

#include "engine/host/Offscreen.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Shapes.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Files.h"
#include "engine/system/Leaks.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Widget.h"
#include "support/RecordingRenderer.h"
#include "support/TemporaryFolder.h"

using namespace engine;

namespace {

constexpr Color Red{255, 0, 0, 255}, Green{0, 255, 0, 255}, Blue{0, 0, 255, 255}, Clear{0, 0, 0, 0};

// A picture of letters: a capital one is a plain colour, a dot is clear.
FramePtr picture(const std::vector<std::string>& rows, int pixel = 1) {
    // Each letter becomes a block of `pixel` × `pixel`, the first row on top. The width is that of
    // the first row, so no other may be shorter, and a letter without a colour makes at() throw.
    Pixels pixels{int(rows[0].size()) * pixel, int(rows.size()) * pixel, {}};
    for (int y = 0; y < pixels.height; ++y) {
        for (int x = 0; x < pixels.width; ++x) {
            const std::map<char, Color> colors{{'R', Red}, {'G', Green}, {'B', Blue}, {'W', White}, {'.', Clear}};
            const Color c = colors.at(rows[y / pixel][x / pixel]);
            pixels.rgba.insert(pixels.rgba.end(), {c.r, c.g, c.b, c.a});
        }
    }
    auto texture = std::make_shared<Texture>(std::move(pixels));
    // Without smoothing a point near the border of two letters still has one pure colour, which
    // the exact comparisons need.
    texture->setSmooth(false);
    return frames::whole(std::move(texture));
}

// A stage of 200 × 100 points, two pixels each.
struct Drawing : testing::Test {
    static void SetUpTestSuite() {
        screen = std::make_unique<Offscreen>(400, 200);
        keepLibraries();
    }
    static void TearDownTestSuite() { screen.reset(); }

    // The director is shared by the process, so each test starts from a reset one. A frame of 400
    // × 200 over a design of 200 × 100 gives the two pixels a point that at() counts on.
    Drawing() {
        director::reset();
        director::setFrameSize({400, 200});
        director::setDesign({200, 100});
        scene = Scene::create();
        director::replaceScene(scene);
    }
    ~Drawing() override {
        director::reset();
        director::setFrameSize({960, 540});
        director::setDesign({480, 270});
    }

    // A pixel of the picture covers one point, so with the default each letter is 20 points wide,
    // and `at` is the middle of the sprite.
    std::shared_ptr<Sprite> sprite(const std::vector<std::string>& rows, Vec2 at, int pixel = 20) {
        auto node = Sprite::create(picture(rows, pixel));
        node->setPosition(at);
        return node;
    }

    // Keeps the picture for at(), so a test has to call this again after it changes the scene.
    // With KEEP_PICTURES set, the last picture of each test also stays in that folder as a PNG.
    void draw() {
        pixels = screen->draw();
        if (const char* folder = std::getenv("KEEP_PICTURES")) {
            const auto* test = testing::UnitTest::GetInstance()->current_test_info();
            files::write(std::string(folder) + "/" + test->name() + ".png", textures::encodePng(pixels));
        }
    }
    // Points count upwards from the bottom, rows of pixels downwards from the top: at(30, 60)
    // reads column 60 and row 199 - 120 = 79.
    Color at(float x, float y) const { return pixels.at(int(x * 2), 199 - int(y * 2)); }

    static std::unique_ptr<Offscreen> screen;
    std::shared_ptr<Scene> scene;
    Pixels pixels;
};
std::unique_ptr<Offscreen> Drawing::screen;

}  // namespace

TEST_F(Drawing, SpritesTurnFlipTintAndFade) {
    ASSERT_TRUE(screen->renderer());
    const std::vector<std::string> rows{"RG", "BW"};
    scene->addChild(sprite(rows, {30, 50}));
    scene->addChild(sprite(rows, {80, 50}))->setRotation(90);
    scene->addChild(sprite(rows, {130, 50}))->setFlipped(true);
    auto* faded = scene->addChild(sprite(rows, {180, 50}));
    // 102 / 255 is 0.4, and the tint takes away green. Over black, red becomes 102, 0, 0, green
    // becomes black and white becomes 102, 0, 102.
    faded->setOpacity(102);
    faded->setColor({255, 0, 255, 255});
    draw();
    // The middles of the four letters, in reading order: upper left, upper right, lower left,
    // lower right.
    const auto corners = [&](float x) {
        return std::array{at(x - 10, 60), at(x + 10, 60), at(x - 10, 40), at(x + 10, 40)};
    };
    EXPECT_EQ(corners(30), (std::array{Red, Green, Blue, White}));
    EXPECT_EQ(corners(80), (std::array{Blue, Red, White, Green})) << "clockwise";
    EXPECT_EQ(corners(130), (std::array{Green, Red, White, Blue}));
    EXPECT_EQ(corners(180), (std::array{Color{102, 0, 0, 255}, Black, Color{0, 0, 102, 255}, Color{102, 0, 102, 255}}));
}

TEST_F(Drawing, GreyAndOutlinedPicturesShareOneCall) {
    // A red square of 20 points within a clear margin of 10, which leaves the outline room inside
    // the picture.
    const FramePtr dot = picture({"....", ".RR.", ".RR.", "...."}, 10);
    const auto put = [&](float x) {
        Sprite* node = scene->addChild(Sprite::create(dot));
        node->setPosition(x, 50);
        return node;
    };
    put(30);
    put(80)->setGrey(1);
    put(130)->setOutline(Blue, 4);
    put(180);
    draw();
    // All four share one texture, so changing between plain, grey and outlined must not split the
    // batch.
    EXPECT_EQ(screen->renderer()->drawCalls(), 1);
    EXPECT_EQ(at(30, 50), Red);
    // Red weighs 0.299 in the brightness, and 255 * 0.299 is 76.
    EXPECT_EQ(at(80, 50), (Color{76, 76, 76, 255}));
    EXPECT_EQ(at(130, 50), Red);
    // The red ends at y = 60. With an outline of 4, a point 2 beyond it is blue and a point 6
    // beyond it, at 66, is clear.
    EXPECT_EQ(at(130, 62), Blue);
    EXPECT_EQ(at(118, 50), Blue);
    EXPECT_EQ(at(130, 66), Black);
    EXPECT_EQ(at(180, 50), Red);
    EXPECT_EQ(at(180, 62), Black);
}

TEST_F(Drawing, SlicedAndTrimmedPicturesKeepTheirCorners) {
    Sprite* sliced = scene->addChild(sprite({"RGR", "GBG", "RGR"}, {50, 50}, 10));
    // The middle third is what stretches, and the corners keep their 10 points. The box spans 10
    // to 90 by 20 to 80, so (19, 71) is just inside the upper left corner and (22, 68) already in
    // the middle.
    sliced->setSlices({1 / 3.f, 1 / 3.f, 1 / 3.f, 1 / 3.f});
    sliced->setContentSize(80, 60);

    // 20 × 20 with only its upper left quarter in the texture, which lies there turned clockwise.
    auto trimmed = std::make_shared<Frame>(*picture({"BR", "WG"}, 5));
    // Turned upright again, the texture reads RG over BW. The whole picture spans 140 to 160 by 40
    // to 60, and the offset moves the 10 × 10 part to its upper left, 140 to 150 by 50 to 60.
    trimmed->rotated = true;
    trimmed->original = {20, 20};
    trimmed->offset = {-5, 5};
    scene->addChild(Sprite::create(trimmed))->setPosition(150, 50);
    draw();
    EXPECT_EQ(at(12, 78), Red);
    EXPECT_EQ(at(19, 71), Red);
    EXPECT_EQ(at(50, 78), Green);
    EXPECT_EQ(at(22, 68), Blue);
    EXPECT_EQ(at(88, 22), Red);
    EXPECT_EQ(at(142, 58), Red);
    EXPECT_EQ(at(148, 58), Green);
    EXPECT_EQ(at(142, 52), Blue);
    EXPECT_EQ(at(148, 52), White);
    EXPECT_EQ(at(155, 45), Black);
}

TEST_F(Drawing, SlicesThatReachBeyondThePictureStillFillTheBox) {
    // The middle part ends beyond the picture, begins before it, or lies wholly outside. The box
    // spans 50 to 150 by 10 to 90, and the points looked at are one point inside its corners.
    for (const Rect middle : {Rect{0, 0.4f, 1.5f, 1}, Rect{-0.5f, -0.5f, 1, 1}, Rect{2, 2, 1, 1}}) {
        scene->removeAllChildren();
        Sprite* board = scene->addChild(sprite({"R"}, {100, 50}));
        board->setSlices(middle);
        board->setContentSize(100, 80);
        draw();
        EXPECT_EQ((std::array{at(51, 11), at(149, 11), at(51, 89), at(149, 89)}), (std::array{Red, Red, Red, Red}))
            << middle.x;
    }
}

TEST_F(Drawing, RowsThatAreScrolledAwayCostNoCalls) {
    // The list is 50 high and a row 30, so three rows already overfill it, and 97 more must add
    // nothing. Each row has text and a clipped sprite, which would show in the count if hidden
    // rows were drawn.
    const auto calls = [&](int rows) {
        scene->removeAllChildren();
        ListView* list = scene->addChild(ListView::create());
        list->setContentSize(200, 50);
        for (int i = 0; i < rows; ++i) {
            Layout* row = list->addChild(Layout::create({200, 30}));
            row->setBackground(Blue);
            row->addChild(Label::create("row", "", 10))->setPosition(100, 15);
            row->addChild(ClippingNode::create(sprite({"W"}, {15, 15})))->addChild(sprite({"R"}, {15, 15}));
        }
        draw();
        return screen->renderer()->drawCalls();
    };
    const int few = calls(3);
    EXPECT_EQ(calls(100), few);
    // The first row spans 20 to 50, and its sprite sits at 15 above the row's bottom. This proves
    // that the equal counts don't come from drawing nothing.
    EXPECT_EQ(at(15, 35), Red);
}

TEST_F(Drawing, OnlyWhatReachesIntoTheScreenIsDrawn) {
    // Looks at the quads handed to the renderer rather than at pixels, since a quad beyond the
    // screen would leave no trace in a picture. Clearing the scene first lets the same node be
    // added again.
    const auto drawn = [&](std::shared_ptr<Node> node, Vec2 place) {
        scene->removeAllChildren();
        scene->addChild(std::move(node))->setPosition(place);
        RecordingRenderer renderer;
        director::draw(renderer);
        return !renderer.quads().empty();
    };
    const auto square = sprite({"R"}, {});
    // The square reaches 10 points from its middle, so at 209 its edge is at 199, within the 200
    // points, and at 212 it is at 202. Turned by 45 degrees it reaches 14.1 points, to 197.9.
    EXPECT_TRUE(drawn(square, {209, 50}));
    EXPECT_FALSE(drawn(square, {212, 50}));
    square->setRotation(45);
    EXPECT_TRUE(drawn(square, {212, 50})) << "by its corner";

    const auto holder = sprite({"R"}, {});
    holder->addChild(sprite({"G"}, {500, 0}));
    EXPECT_TRUE(drawn(holder, {-400, 50})) << "its child";

    // The box spans only 145 to 155, above the stage, but eight lines need far more height and
    // hang down into view. Judging by the box alone would lose them.
    const auto text = Label::create("1\n2\n3\n4\n5\n6\n7\n8", "", 10);
    text->setDimensions(20, 10);
    EXPECT_TRUE(drawn(text, {100, 150})) << "the lines that hang out of its box";
    EXPECT_FALSE(drawn(text, {260, 50}));
}

TEST_F(Drawing, ShapesAndBoxesCutWithinEachOther) {
    const auto clippingBox = [](Size size) {
        const auto box = Layout::create(size);
        box->setClipping(true);
        return box;
    };
    // The stencil's left half is clear; within it a box that is turned, within that an inverted one.
    auto half = ClippingNode::create(sprite({".R"}, {50, 50}, 40));
    half->setAlphaThreshold(0.5f);
    auto box = clippingBox({40, 40});
    box->setPosition(70, 22);
    box->setRotation(-45);  // a diamond around (70, 50)
    auto hole = ClippingNode::create(sprite({"R"}, {0, 0}, 8));
    hole->setPosition(20, 20);
    hole->setInverted(true);
    // Larger than the whole stage in each direction, so every edge seen in the green comes from
    // one of the cuts.
    auto fill = ColorLayer::create(Green, {400, 400});
    fill->setPosition(-200, -200);
    hole->addChild(fill);
    box->addChild(hole);
    half->addChild(box);
    scene->addChild(half);
    scene->addChild(ColorLayer::create(Blue, {5, 5}));  // not cut by what came before
    // Upright: nested boxes show what lies in both.
    auto outer = clippingBox({40, 40}), inner = clippingBox({40, 40});
    // The outer box spans 120 to 160 by 20 to 60 and the inner one 140 to 180 by 40 to 80. Both
    // hold 140 to 160 by 40 to 60, so 162 is cut by the outer box and 138 by the inner one.
    outer->setPosition(120, 20);
    inner->setPosition(20, 20);
    inner->addChild(ColorLayer::create(Red, {100, 100}));
    outer->addChild(inner);
    scene->addChild(outer);
    draw();
    EXPECT_EQ(at(60, 50), Green);
    EXPECT_EQ(at(70, 65), Green);
    // Each black point fails just one of the cuts. This one is inside the diamond, which begins
    // near x = 42, but left of the stencil's solid half at 50.
    EXPECT_EQ(at(47, 50), Black) << "left half of the stencil";
    EXPECT_EQ(at(70, 50), Black) << "the hole";
    EXPECT_EQ(at(85, 65), Black) << "beside the diamond";
    EXPECT_EQ(at(70, 73), Black) << "above the stencil";
    EXPECT_EQ(at(2, 2), Blue);
    EXPECT_EQ(at(142, 42), Red);
    EXPECT_EQ(at(158, 58), Red);
    EXPECT_EQ(at(162, 58), Black);
    EXPECT_EQ(at(138, 42), Black);
}

TEST_F(Drawing, ALineMayHaveMoreCornersThanSixteenBitsCount) {
    // Four corners a letter make 80000, more than the 65535 that a 16-bit index reaches. The right
    // end is anchored at the stage's edge, so what is seen are the last letters, the ones a
    // wrapped index would misplace.
    auto* label = scene->addChild(Label::create(std::string(20000, 'M'), "Missing.ttf", 40));
    label->setAnchor(1, 0.5f);
    label->setPosition(200, 50);
    draw();
    EXPECT_EQ(screen->renderer()->drawCalls(), 1);
    int white = 0;
    for (int x = 0; x < 200; ++x) white += at(float(x), 50) == White;
    EXPECT_GT(white, 20) << "the last letters";
}

TEST_F(Drawing, AButtonGrowsWhileItIsHeldAndShrinksAgain) {
    const TemporaryFolder folder;
    folder.put("red.png", textures::encodePng(picture({"R"}, 40)->texture->pixels()));
    Button* button = scene->addChild(Button::create(folder.path + "red.png"));
    button->setPosition(100, 50);
    // A zoom of 1 adds the button's whole size again, so 40 points grow to 80 while it is held.
    button->setPressZoom(1);
    // Draws afresh and counts red points along the middle row. An edge may fall on a point looked
    // at, hence the tolerance of 1 while the size is changing.
    const auto width = [&] {
        draw();
        int red = 0;
        for (int x = 0; x < 200; ++x) red += at(float(x), 50) == Red;
        return red;
    };
    director::step(1);
    EXPECT_EQ(width(), 40);
    button->press(Widget::Press::Began, {}, true);
    // A press by itself changes nothing yet; the size moves only when the director steps. After
    // 0.025 seconds it is halfway, at 60.
    EXPECT_EQ(width(), 40);
    director::step(0.025f);
    EXPECT_NEAR(width(), 60, 1);
    director::step(1);
    EXPECT_EQ(width(), 80);
    button->press(Widget::Press::Cancelled, {}, false);
    EXPECT_EQ(width(), 80);
    director::step(0.025f);
    EXPECT_NEAR(width(), 60, 1);
    // Switching the button off and on in the middle of shrinking must neither make it jump nor
    // stop it: it stays near 60 and then goes on to 40.
    button->setEnabled(false);
    button->setEnabled(true);
    EXPECT_NEAR(width(), 60, 1);
    director::step(1);
    EXPECT_EQ(width(), 40);
    textures::removeAll();
}

TEST_F(Drawing, ProgressShowsItsPartOfThePicture) {
    const TemporaryFolder folder;
    folder.put("red.png", textures::encodePng(picture({"R"}, 40)->texture->pixels()));
    struct Case {
        ProgressTimer::Kind kind;
        float percent;
        bool reversed;
        Vec2 midpoint, rate;
        std::string_view shown;  // upper left, upper right, lower left, lower right, near the corners
    };
    constexpr auto Radial = ProgressTimer::Kind::Radial, Bar = ProgressTimer::Kind::Bar;
    // Radial runs clockwise from the top, so the corners come at 45, 135, 225 and 315 degrees. 60
    // percent is 216 degrees and shows two, 70 percent is 252 and shows the third; reversed, 30
    // percent reaches the upper left first. A bar shrinks along the axes with a rate of 1, towards
    // its midpoint: {1, 0} keeps the right half.
    const std::vector<Case> cases{
        {Radial, 0, false, Center, {}, "    "},   {Radial, 20, false, Center, {}, " X  "},
        {Radial, 60, false, Center, {}, " X X"},  {Radial, 70, false, Center, {}, " XXX"},
        {Radial, 30, true, Center, {}, "X   "},   {Radial, 100, false, Center, {}, "XXXX"},
        {Bar, 50, false, {0, 0}, {1, 0}, "X X "}, {Bar, 50, false, {1, 0}, {1, 0}, " X X"},
        {Bar, 50, false, {0, 1}, {0, 1}, "XX  "}, {Bar, 50, false, {0, 0}, {0, 1}, "  XX"},
    };
    for (const Case& it : cases) {
        scene->removeAllChildren();
        ProgressTimer* timer = scene->addChild(ProgressTimer::create(folder.path + "red.png", it.kind));
        timer->setPosition(50, 50);
        timer->setPercent(it.percent);
        timer->setReversed(it.reversed);
        timer->setMidpoint(it.midpoint);
        timer->setBarRate(it.rate);
        draw();
        std::string shown;
        // Five points inside each corner of the 40-point picture, in the order in which
        // Case::shown lists them.
        for (const Vec2 corner : {Vec2{35, 65}, {65, 65}, {35, 35}, {65, 35}}) {
            shown += at(corner.x, corner.y) == Red ? 'X' : ' ';
        }
        EXPECT_EQ(shown, it.shown) << int(it.kind) << " at " << it.percent;
    }
    textures::removeAll();
}

TEST_F(Drawing, ACaptureHoldsOneNodeAtTheWindowsPixels) {
    const TemporaryFolder folder;
    scene->addChild(ColorLayer::create(Blue, {200, 100}));
    // 50 × 30 points become 100 × 60 pixels. The poster would reach to (230, 120) on a stage of
    // 200 × 100, and the capture must still hold all of it.
    auto poster = ColorLayer::create(Red, {50, 30});
    poster->setPosition(180, 90);  // partly beyond the window
    auto cut = ClippingNode::create(ColorLayer::create(White, {10, 10}));
    cut->addChild(ColorLayer::create(Green, {50, 50}));
    poster->addChild(cut);
    scene->addChild(poster);
    // The folder "new" doesn't exist yet, so the capture has to make it.
    ASSERT_TRUE(capture(*poster, folder.path + "new/poster.png"));
    const Pixels saved = textures::decode(files::read(folder.path + "new/poster.png"));
    EXPECT_EQ(saved.width, 100);
    EXPECT_EQ(saved.height, 60);
    // Rows count from the top here. Row 57 is 2 pixels above the bottom, inside the 20 pixels that
    // the clip lets through, and row 37 is 22 above it, where the red shows again.
    EXPECT_EQ(saved.at(2, 57), Green);
    EXPECT_EQ(saved.at(2, 37), Red);
    EXPECT_EQ(saved.at(99, 0), Red);
    draw();
    EXPECT_EQ(at(100, 50), Blue) << "the window is drawn as before";
}

// Triangles are never cut and hide nothing, so the same boxes drawn as triangles show what must come out.
TEST_F(Drawing, LeavingOutWhatIsHiddenOrClearChangesNoPixel) {
    // Draws a list of boxes either as quads or as triangles with the same corners. The int of each
    // entry chooses the cut: 0 a fixed box, 1 a shape made from the first entry's corners,
    // anything else none.
    struct Boxes : Node {
        std::vector<std::tuple<Paint, std::array<Vertex, 4>, int>> all;
        bool asTriangles = false;
        void draw(Renderer& renderer, const DrawState&) override {
            // Two triangles that share the diagonal from corner 0 to corner 2 cover the same area
            // as the quad.
            constexpr std::array<uint16_t, 6> Order{0, 1, 2, 0, 2, 3};
            const auto put = [&](const Paint& paint, const std::array<Vertex, 4>& corners) {
                if (asTriangles) return renderer.triangles(paint, corners, Order);
                std::ranges::copy(corners, renderer.quads(paint, 1));
            };
            for (const auto& [paint, corners, cut] : all) {
                if (cut == 0) renderer.beginBox({}, {33, 21, 111, 47});
                if (cut == 1) {
                    renderer.beginShape(1);
                    put(paint, std::get<1>(all.front()));
                    renderer.useShape(true);
                }
                put(paint, corners);
                if (cut == 0) renderer.endBox();
                if (cut == 1) renderer.endShape();
            }
        }
    };
    const FramePtr frame = picture({"RRG..W", "RBB..W", "..BBGW", "..WWGR"}, 27);
    // Smoothing gives half clear edges between solid and clear letters, where leaving out a little
    // too much would show.
    frame->texture->setSmooth(true);
    Boxes& boxes = *scene->addChild(std::make_shared<Boxes>());
    // Seeded by default, so every run draws the same boxes and a failing round comes back under
    // the same number.
    std::mt19937 luck;
    const auto upTo = [&](int most) { return int(luck() % unsigned(most)); };
    for (int round = 0; round < 40; ++round) {
        boxes.all.clear();
        for (int i = 0; i < 10; ++i) {
            // Some boxes reach beyond the stage. The fractions become 0.2 and 0.8 of a pixel, so
            // no edge runs through the middle of a pixel, where quads and triangles might round
            // differently.
            const auto anywhere = [&] { return Vec2{float(upTo(280) - 40) + 0.1f, float(upTo(140) - 20) + 0.4f}; };
            // Every third box is only 3 points wide. The others take any second corner, also one
            // to the left of or below the first, which mirrors them.
            const Vec2 a = anywhere(), c = i % 3 ? anywhere() : a + Vec2{3, 3};
            std::array<Vec2, 4> uv = frame->corners();
            std::ranges::rotate(uv, uv.begin() + upTo(4));
            const Color color = upTo(4) ? White : Color{90, 20, 60, 128};
            const std::array<Paint, 4> paints{{{frame->texture.get()},
                                               {frame->texture.get(), Additive},
                                               {frame->texture.get(), {}, Program::Grey},
                                               {.program = Program::Plain}}};
            // upTo(6) - 2, kept at 0 or above, picks the plain paint in three cases of six and
            // each other paint in one. Of the eight cuts, 0 and 1 are real, so about a quarter of
            // the boxes are cut.
            boxes.all.push_back(
                {paints[size_t(std::max(0, upTo(6) - 2))],
                 {{{a, uv[0], color}, {{c.x, a.y}, uv[1], color}, {c, uv[2], color}, {{a.x, c.y}, uv[3], color}}},
                 upTo(8)});
        }
        boxes.asTriangles = true;
        const Pixels wanted = screen->draw();
        boxes.asTriangles = false;
        draw();
        int worst = 0;
        for (size_t i = 0; i < wanted.rgba.size(); ++i)
            worst = std::max(worst, std::abs(wanted.rgba[i] - pixels.rgba[i]));
        // Allows for rounding in blending; a box wrongly left out would differ by far more.
        ASSERT_LE(worst, 4) << "round " << round;
    }
}

TEST_F(Drawing, APackedPictureKeepsItsPixelsThroughALostContext) {
    const auto texture = std::make_shared<Texture>(
        textures::readPacked(textures::encodePacked(picture({"R."}, 40)->texture->pixels())).at(0));
    scene->addChild(Sprite::create(frames::whole(texture)))->setPosition(100, 50);
    // The first round uploads the texture and then forgets the context, so the second can only be
    // right if the pixels are uploaded again.
    for (int context = 0; context < 2; ++context) {
        draw();
        EXPECT_EQ(at(80, 50), Red);
        EXPECT_EQ(at(120, 50), Black);
        Texture::forgetContext();
    }
    // Asked after the context was forgotten once more, so the answer has to come from memory.
    EXPECT_EQ(texture->alphaAt(5, 5), 255);
}

TEST_F(Drawing, WhatLiesBehindASolidPictureIsNotDrawn) {
    // Every call of sprite makes its own texture, so these five can't share a draw call.
    for (int i = 0; i < 5; ++i) scene->addChild(sprite({"R"}, {float(30 + i * 30), 50}));
    Sprite& front = *scene->addChild(sprite({"GGG"}, {100, 50}, 70));
    draw();
    EXPECT_EQ(screen->renderer()->drawCalls(), 1);
    // The front covers -5 to 205 by 15 to 85 and so hides all five squares while it is solid. At
    // 254 they shine through a little and must be drawn: five calls and its own make 6.
    front.setOpacity(254);
    draw();
    EXPECT_EQ(screen->renderer()->drawCalls(), 6);
}
