/*
 * Puts parts on a stage through Canvas and measures where they end up in the world. Places and
 * sizes in a Spec are multiples of c.unit(), so each expected edge or height is worked out from
 * the same numbers. Where boxes don't tell enough, the tests count the drawn quads by colour or
 * tap with a finger. The last test is about callbacks that end with their node's time on stage.
 */
#include "frame/windows/Canvas.h"

#include "engine/widgets/WebView.h"
#include "frame/basics/Later.h"
#include "frame/windows/StrokedText.h"
#include "support/Fingers.h"
#include "support/OnStage.h"
#include "support/RecordingRenderer.h"

using Placing = OnStage;

// A window says heights as they are seen, whatever a part is made of and stands on.
TEST_F(Placing, EveryPartIsAsHighAsTheWindowSays) {
    const Canvas c(scene());
    const Canvas::Spec spec{.at = {0.5f, 0.25f}, .height = 0.1f, .width = 0.4f};
    Button& button = c.button("button", "none.png", spec, [] {});
    const Label& title = c.title(button, "好茶", {.height = 0.03f, .outline = {2, Black}});
    // The button's scale also acts on its title, so the height seen is the product of both scales
    // and the label's own height.
    EXPECT_NEAR(title.height() * title.scaleY() * button.scaleY(), 0.03f * c.unit(), 1e-3);
    // Two square characters are about twice as wide as high; the tolerance leaves room for the
    // outline.
    EXPECT_NEAR(title.width() * title.scaleX() * button.scaleX(), 2 * 0.03f * c.unit(), 4) << "nor is it stretched";

    const ScrollView& view = c.scroll("view", spec);
    const WebView& document = c.put("document", WebView::create(), spec);
    const TextField& field = c.field("field", "", spec);
    // A mask is measured by its stencil, which bounds what is seen of its content.
    const Node& stencil = *c.mask("mask", "none.png", spec).stencil();
    // The type is spelled out because pointers to different classes don't deduce to one list.
    for (const Node* part : std::initializer_list<const Node*>{&button, &view, &document, &field, &stencil}) {
        const Rect box = part->worldBox();
        EXPECT_NEAR(box.height, 0.1f * c.unit(), 1e-3) << part->name();
        EXPECT_NEAR(box.width, 0.4f * c.unit(), 1e-3) << part->name();
        EXPECT_NEAR(box.center().distance(c.point(spec.at)), 0, 1e-3) << part->name();
    }
    EXPECT_EQ(view.scale() * document.scale(), 1) << "what lies in a view isn't scaled with it";
}

TEST_F(Placing, AShortTextStaysWhereItIsAnchoredInTheRoomOfALongOne) {
    const Canvas c(scene());
    for (const float anchor : {0.f, 0.5f, 1.f}) {
        const Label& word =
            c.text("word", "茶", {.at = {0.8f, 0.5f}, .height = 0.05f, .anchor = {anchor, 0.5f}, .shrink = 0.5f});
        const Rect letter = word.worldTransform().apply(word.letterBox(0));
        // The anchor picks the point of the letter that has to lie at 0.8: its left edge for 0,
        // its middle for 0.5, its right edge for 1.
        EXPECT_NEAR(letter.x + anchor * letter.width, 0.8f * c.unit(), 1e-2) << anchor;
    }
}

TEST_F(Placing, AStrokedNumberHasItsColorsOnEveryDigitAsItGrows) {
    const Canvas::Spec spec{.at = {0.5f, 0.5f}, .height = 0.1f, .color = {200, 0, 0}, .letters = Color{0, 200, 0}};
    Layout& count = haloText(Canvas(scene()), "count", "9", spec);
    // Growing from one digit to two shows whether the added digit gets the colours as well.
    setStrokedText(&count, "10");
    RecordingRenderer renderer;
    scene().visit(renderer, {});
    std::map<std::array<int, 4>, int> digits;
    for (const auto& quad : renderer.quads())
        ++digits[{quad.color().r, quad.color().g, quad.color().b, quad.color().a}];
    EXPECT_GE(digits.size(), 3u);
    // Both digits of "10" are drawn alike, so each colour comes up an even number of times. One
    // that stayed on the first digit alone would be odd.
    for (const auto& [color, number] : digits)
        EXPECT_EQ(number % 2, 0) << color[0] << " " << color[1] << " " << color[2];
    // Asked after the loop, as operator[] would add a missing colour with a count of 0.
    EXPECT_EQ((digits[{200, 0, 0, 255}]), 2);
}

TEST_F(Placing, ARowOfAViewIsCountedFromTheTopOfWhatItHolds) {
    const Canvas c(scene());
    ScrollView& view = c.scroll("view", {.at = {0.5f, 0.5f}, .height = 0.4f, .width = 0.4f});
    view.setInnerSize(c.size(0.4f, 2));
    const Canvas inside = c.in(view);
    int taps = 0;
    // The inner room is 2 high, so the card's middle is at 1.9 and its upper edge at 2, the very
    // top. A view that has just got its inner size must show that top.
    const Layout& card =
        inside.panel("card", {.at = {inside.middle().x, inside.room().height - 0.1f}, .height = 0.2f, .width = 0.4f},
                     [&] { ++taps; });
    EXPECT_NEAR(card.worldBox().maxY(), view.worldBox().maxY(), 1e-3);
    fingers::tap(card);
    EXPECT_EQ(taps, 1);

    const Button& pay = c.button("pay", "none.png", {.at = {1.5f, 0.5f}, .height = 0.1f, .rest = 2}, [&] { ++taps; });
    // The taps come at about 0, 1 and 2.1 seconds. The second falls into the rest of 2 and is
    // dropped without prolonging it, so the third counts; with the card's tap that makes 3.
    for (const float pause : {1.f, 1.1f, 0.f}) {
        fingers::tap(pay);
        play(pause);
    }
    EXPECT_EQ(taps, 3) << "a second tap within two seconds doesn't pay twice";
}

TEST_F(Placing, SlicedPicturesAndColoursFillTheirBoxWithoutBeingStretched) {
    const Canvas c(scene());
    const Canvas::Spec spec{.at = {0.5f, 0.25f},
                            .height = 0.1f,
                            .width = 0.4f,
                            .anchor = {1, 0.5f},
                            .slices = Thirds,
                            .slicedHeight = 0.05f};
    const std::shared_ptr<Sprite> board = Sprite::create();
    board->setContentSize(30, 30);
    for (const Node* part :
         std::initializer_list<const Node*>{&c.put("board", board, spec), &c.fill("red", Black, spec)}) {
        // Anchored at its right edge, a box 0.4 wide at 0.5 begins at 0.1.
        const Rect box = part->worldBox();
        EXPECT_NEAR(box.x, 0.1f * c.unit(), 1e-3) << part->name();
        EXPECT_NEAR(box.width, 0.4f * c.unit(), 1e-3) << part->name();
        EXPECT_NEAR(box.height, 0.1f * c.unit(), 1e-3) << part->name();
        // Equal scales mean that the width came from the content size, not from stretching.
        EXPECT_EQ(part->scaleX(), part->scaleY()) << part->name();
    }
    // The scale makes the picture's original 30 as high as slicedHeight. With a unit of 300 that
    // is 15 / 30 = 0.5, and the content grows to 240 by 60 to fill the box.
    EXPECT_NEAR(30 * board->scale(), 0.05f * c.unit(), 1e-3) << "the corners' size";
}

TEST_F(Placing, ACallbackDoesNothingOnceItsNodeHasLeft) {
    // Holding the node keeps it alive after its removal, so it is leaving the stage that silences
    // the callback, not the node's end.
    const std::shared_ptr<Node> box = Canvas(scene()).box("box", {}).shared();
    int sum = 0;
    const std::function<void(int)> add = whileOnStage(*box, [&](int more) { sum += more; });
    add(1);
    box->removeFromParent();
    add(10);
    EXPECT_EQ(sum, 1);
}
