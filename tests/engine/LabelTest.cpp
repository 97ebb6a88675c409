/*
 * Checks how a label measures, breaks, fits, colours and draws its text. Layout is read from the
 * letter boxes, which lines() turns back into text, and drawing from the quads that drawn()
 * records. The frame is 960 × 540 pixels for a design of 480 × 270, so one unit is two pixels, and
 * the letter 茶 at size 20 is 20 units wide; many expected numbers follow from these two facts.
 * Colours are recorded as they reach the renderer, already multiplied by text colour and opacity.
 */
#include "engine/nodes/Label.h"

#include "engine/render/Texture.h"
#include "engine/render/Typeface.h"
#include "engine/stage/Director.h"
#include "support/RecordingRenderer.h"

using namespace engine;

namespace {

class LabelTest : public testing::Test {
  protected:
    void SetUp() override {
        director::reset();
        director::setFrameSize({960, 540});
        director::setDesign({480, 270});
    }
    // The hook is global and would go on choosing fonts in the tests that follow.
    void TearDown() override { fontHook = nullptr; }

    static std::shared_ptr<Label> label(const std::string& text, float size = 20) {
        auto made = Label::create(text, "Missing.ttf", size);
        made->setPosition(240, 135);
        return made;
    }
    // Clears the renderer first, so the quads are those of this visit alone. They are returned as
    // a copy and outlive the next call.
    std::vector<RecordingRenderer::Quad> drawn(Node& node) {
        _renderer.clear();
        node.visit(_renderer, {});
        return _renderer.quads();
    }
    // The text of each line, read back from where the letters lie.
    static std::vector<std::string> lines(const Label& label) {
        std::vector<std::string> found;
        float y = 1e9f;
        for (int i = 0; i < label.letterCount(); ++i) {
            const Rect box = label.letterBox(i);
            // y grows upwards, so a box more than 1 below the current line starts a new one.
            // Letters without height, such as line breaks, are passed over, and so an empty line
            // does not appear in the result.
            if (box.height > 0 && box.y < y - 1) found.emplace_back(), y = box.y;
            if (box.height > 0) found.back() += letterAt(label.text(), i);
        }
        return found;
    }
    // Counts characters, not bytes: bytes of the form 10xxxxxx continue a UTF-8 character. In
    // "茶a", index 1 skips the three bytes of 茶 and gives "a".
    static std::string letterAt(const std::string& text, int index) {
        size_t begin = 0;
        const auto next = [&](size_t at) {
            do ++at;
            while (at < text.size() && (text[at] & 0xC0) == 0x80);
            return at;
        };
        while (index-- > 0) begin = next(begin);
        return text.substr(begin, next(begin) - begin);
    }

    RecordingRenderer _renderer;
};

TEST_F(LabelTest, IsAsHighAsTheLinesOfItsFont) {
    const float line = label("茶")->height();
    EXPECT_NEAR(line, 26.5f, 0.2f);
    struct Case {
        const char* text;
        int lines;
    };
    // An empty text is still one line high, and a break at the very end opens no further line.
    for (const Case& c : {Case{"", 1}, {"a", 1}, {"Ég", 1}, {"a\nb", 2}, {"a\n", 1}, {"a\n\nb", 3}, {"\n", 1}}) {
        EXPECT_FLOAT_EQ(label(c.text)->height(), line * float(c.lines)) << c.text;
        EXPECT_EQ(label(c.text)->lineCount(), c.lines) << c.text;
    }
    EXPECT_FLOAT_EQ(label("茶", 10)->height(), line / 2);
    EXPECT_FLOAT_EQ(label("茶茶茶")->width(), 60);
    EXPECT_FLOAT_EQ(label("")->width(), 0);

    const auto spaced = label("茶茶\n茶");
    spaced->setLineSpacing(-13);
    spaced->setLetterSpacing(2.5f);
    // Line spacing counts once between two lines, and letter spacing once between two letters: 20
    // + 2.5 + 20 = 42.5, with nothing after the last.
    EXPECT_FLOAT_EQ(spaced->height(), 2 * line - 13);
    EXPECT_FLOAT_EQ(spaced->width(), 42.5f);
}

TEST_F(LabelTest, BreaksLinesWhereAReaderWould) {
    struct Case {
        const char* text;
        float width;  // the letters of the font are 20 wide, or less
        std::vector<std::string> lines;
    };
    // A width of 40 holds two full letters. "好茶，" would need 60, so 茶 moves down with its comma;
    // likewise "「" is not left at the end of a line. A space stays with the word before it.
    const std::vector<Case> cases{
        {"好茶好茶", 40, {"好茶", "好茶"}},
        {"好茶，好茶", 40, {"好", "茶，", "好茶"}},  // no line begins with a comma
        {"来「好茶」", 40, {"来", "「好", "茶」"}},
        {"好茶", 20, {"好", "茶"}},
        {"tea with milk", 60, {"tea ", "with ", "milk"}},
        {"好tea好", 45, {"好", "tea", "好"}},
        {"好\n好茶好", 40, {"好", "好茶", "好"}},
        {"12,500.75", 400, {"12,500.75"}},
    };
    for (const Case& c : cases) {
        const auto one = label(c.text);
        // A height of 0 leaves the height open, so only the width limits the lines.
        one->setDimensions(c.width, 0);
        EXPECT_EQ(lines(*one), c.lines) << c.text;
        EXPECT_EQ(one->lineCount(), int(c.lines.size())) << c.text;
        EXPECT_FLOAT_EQ(one->width(), c.width);
    }
    // A word wider than the line is cut inside, as there is no better place.
    const auto cut = label("unbreakable");
    cut->setMaxLineWidth(40);
    EXPECT_GT(cut->lineCount(), 2);
    EXPECT_LE(cut->width(), 40.01f);
    cut->setWrap(false);
    EXPECT_EQ(cut->lineCount(), 1);
}

TEST_F(LabelTest, FitsAndAlignsTheTextInItsBox) {
    const auto one = label("茶茶茶茶");
    one->setWrap(false);
    one->setOverflow(Label::Overflow::Shrink);
    one->setDimensions(40, 0);
    // Four letters need 80 and have 40, so they are drawn at half their size.
    EXPECT_FLOAT_EQ(one->letterBox(3).maxX(), 40);
    EXPECT_FLOAT_EQ(one->height(), one->lineHeight() / 2);
    // The shrinking starts from the font's own size each time and does not add up.
    one->setText("茶");
    EXPECT_FLOAT_EQ(one->height(), one->lineHeight()) << "a text that fits keeps its size";

    one->setDimensions(100, 100);
    one->setAlignment(Align::Center, Align::Center);
    EXPECT_EQ(one->letterBox(0).center(), Vec2(50, 50));
    one->setAlignment(Align::End, Align::End);
    EXPECT_EQ(one->letterBox(0).maxX(), 100);
    // The end of the vertical axis is the bottom of the box, where y is 0.
    EXPECT_NEAR(one->letterBox(0).y, 0, 1e-4f);

    one->setWrap(true);
    one->setText(std::string("tea with milk and honey and much more of it than fits into the box"));
    one->setDimensions(60, 60);
    for (int i = 0; i < one->letterCount(); ++i) {
        const Rect box = one->letterBox(i);
        EXPECT_GE(box.y, -0.1f);
        // A space at the end of a line may hang over the edge of the box; nothing else may. The
        // text is ASCII, so byte and letter have the same index.
        EXPECT_LE(box.maxX(), one->text()[size_t(i)] == ' ' ? 80 : 60.1f);
    }

    one->setOverflow(Label::Overflow::Clip);
    drawn(*one);
    EXPECT_EQ(_renderer.quads().front().clips, 1);
    // Each clip that was opened has been closed again, or it would cut off what is drawn next.
    EXPECT_EQ(_renderer.openClips(), 0);
    one->setOverflow(Label::Overflow::ResizeHeight);
    EXPECT_GT(one->height(), 60);
}

// A wrapping label without a height can grow downwards as far as it likes, so Shrink finds nothing
// to fit and must leave the size alone. Both ways of setting the width have to agree.
TEST_F(LabelTest, OnlyWrapsWhenItMayShrinkButHasNoHeight) {
    for (const bool byDimensions : {true, false}) {
        const auto one = label("an extraordinarily long word");
        byDimensions ? one->setDimensions(60, 0) : one->setMaxLineWidth(60);
        const Size wrapped = one->contentSize();
        one->setOverflow(Label::Overflow::Shrink);
        EXPECT_EQ(one->contentSize(), wrapped) << byDimensions;
    }
}

TEST_F(LabelTest, DrawsShadowAndOutlineUnderAllLettersInOneBatch) {
    const auto one = label("茶水");
    // Stretched only in height, so that a shadow offset scaled along with the letters would come
    // out as 4 instead of 2.
    one->setScale(1, 2);
    one->setTextColor({255, 0, 0, 0});
    one->setOutline({0, 255, 0, 255}, 3);
    one->setShadow({0, 0, 255, 255}, {0, -2});
    auto quads = drawn(*one);
    // Two letters with a shadow and an outline each: the shadows are quads 0 and 1, the outlines 2
    // and 3.
    ASSERT_EQ(quads.size(), 4u) << "a transparent text still has both";
    EXPECT_EQ(quads[1].color(), Color(0, 0, 255, 255));
    EXPECT_EQ(quads[2].color(), Color(0, 255, 0, 255));
    EXPECT_NEAR(quads[2].center().y - quads[0].center().y, 2, 0.01f) << "in the parent's units";

    one->setTextColor({255, 0, 0, 255});
    one->setLetterColor(1, {0, 255, 255, 255});
    one->setLetterOpacity(0, 0);
    // The text has only letters 0 and 1, so this must change nothing.
    one->setLetterColor(2, Black);
    quads = drawn(*one);
    // Shadow, outline and text of the second letter, in this order. Opacity 0 takes the first
    // letter's effects away with it.
    ASSERT_EQ(quads.size(), 3u) << "the first letter is hidden";
    EXPECT_EQ(quads[1].color(), Color(0, 255, 0, 255));
    // Each channel is multiplied: red (255, 0, 0) with (0, 255, 255) leaves 0 everywhere.
    EXPECT_EQ(quads[2].color(), Color(0, 0, 0, 255)) << "mixed with the text's red";
    EXPECT_EQ(_renderer.batches(), 1u);

    one->setOpacity(51);
    // Opacity 51 is a fifth of 255, and it scales the green as well as the alpha.
    EXPECT_EQ(drawn(*one)[1].color(), Color(0, 51, 0, 51));
    one->removeEffects();
    one->setLetterOpacity(0, 255);
    EXPECT_EQ(drawn(*one).size(), 2u);
}

TEST_F(LabelTest, LiesOnThePixelsAtRestAndKeepsItsLettersWhileItGrows) {
    const auto one = label("茶");
    one->setScale(0.777f);
    // How far a coordinate is from the nearest whole pixel, at two pixels to the unit.
    const auto pixel = [](float points) { return std::abs(points * 2 - std::round(points * 2)); };
    const auto quad = drawn(*one).front();
    EXPECT_LT(pixel(quad.box().x), 0.01f);
    EXPECT_LT(pixel(quad.box().y), 0.01f);
    // The quad is as many pixels wide as its picture has on the page, so nothing is resampled.
    EXPECT_NEAR(quad.box().width * 2,
                (quad.corners[1].uv.x - quad.corners[0].uv.x) * float(quad.paint.texture->width()), 0.01f);

    std::set<float> pictures;
    for (float scale = 0.05f; scale < 4; scale += 0.05f) {
        one->setScale(scale);
        const auto grown = drawn(*one);
        if (grown.empty()) continue;
        // Folds the picture's place on the page into one number, so the set counts the different
        // pictures used.
        pictures.insert(grown[0].corners[0].uv.x + 10 * grown[0].corners[0].uv.y);
        EXPECT_NEAR(grown[0].center().x, 240, 1);
    }
    // Nearly eighty scales share at most seven pictures. A new one for each scale would make a
    // growing letter flicker and fill the pages.
    EXPECT_LE(pictures.size(), 7u);
}

TEST_F(LabelTest, KeepsItsScaleButNotItsLettersLooksWhenTheTextChanges) {
    const auto one = label("占位");
    one->setScale(13 / one->height());
    one->setLetterColor(0, Black);
    one->setLetterOpacity(1, 0);
    one->setText("茶茶茶");
    EXPECT_FLOAT_EQ(one->boundingBox().height, 13);
    const auto quads = drawn(*one);
    ASSERT_EQ(quads.size(), 3u);
    // Neither the black of letter 0 nor the opacity of letter 1 passes to the new text, while the
    // scale stays.
    EXPECT_EQ(quads[0].color(), White);
    one->setScale(INFINITY);  // what a height divided by nothing gives
    EXPECT_TRUE(drawn(*one).empty());
}

TEST_F(LabelTest, ReadsBrokenTextWithoutHarm) {
    struct Case {
        const char* text;
        int letters, visible;
    };
    // Each byte that belongs to no valid character counts as one letter and shows nothing.
    // "a\xE8\x8C" is an "a" and two stray bytes: three letters, one visible.
    const std::vector<Case> cases{
        {"a\xE8\x8C", 3, 1}, {"\xFF\xFE茶", 3, 1}, {"\xC0\x80z", 3, 1},  {"\xF0\x9F\x8D", 3, 0},
        {"\x80\x80", 2, 0},  {"茶\xE8", 2, 1},     {"\x01\r\t\n", 4, 0},
    };
    for (const Case& c : cases) {
        const auto one = label(c.text);
        EXPECT_EQ(one->letterCount(), c.letters) << testing::PrintToString(c.text);
        EXPECT_EQ(int(drawn(*one).size()), c.visible) << testing::PrintToString(c.text);
    }
    Typeface& face = Typeface::find("");
    // The last Unicode character is 0x10FFFF, so both numbers lie beyond it and have to share one
    // entry.
    EXPECT_EQ(face.number(0x110000), face.number(0x1FFFFF)) << "all that is no character is learnt once";
}

TEST_F(LabelTest, ColoursTheLettersOfALongText) {
    std::string text;
    // Every 50th letter is a break, which makes 9700 / 50 = 194 lines of 49 visible letters.
    for (int i = 0; i < 9700; ++i) text += i % 50 == 49 ? "\n" : "茶";
    const auto one = label(text);
    // Hangs the text from the top left corner of the screen, so its first lines are visible and
    // the rest run out below.
    one->setAnchor(0, 1);
    one->setPosition(0, 270);
    for (int i = 0; i < 9680; ++i) one->setLetterColor(i, i < 50 ? Color{255, 0, 0, 255} : Black);
    // This index and the next lie outside the text and must be ignored.
    one->setLetterColor(20000, Black);
    one->setLetterColor(-1, Black);
    EXPECT_EQ(one->lineCount(), 194);
    const auto quads = drawn(*one);
    EXPECT_EQ(quads[48].color(), Color(255, 0, 0, 255));
    // The break has index 49 but no quad, so quad 49 is letter 50, the first one coloured black.
    EXPECT_EQ(quads[49].color(), Black);
    // About ten lines of 49 letters fit on the screen, out of 9506 letters in all.
    EXPECT_LT(quads.size(), 2500u) << "lines far below the screen cost nothing";
}

TEST_F(LabelTest, LetsTheHookChooseTheFont) {
    fontHook = [](Font& font) {
        if (font.file == "Wanted.ttf") font.size = 40;
    };
    const auto one = Label::create("茶", "Other.ttf", 20);
    EXPECT_FLOAT_EQ(one->width(), 20);
    one->setOutline(White, 2);
    // Starts from the label's present font, so the outline set above is carried over and only the
    // file changes.
    Font font = one->font();
    font.file = "Wanted.ttf";
    one->setFont(font);
    EXPECT_FLOAT_EQ(one->width(), 40);
    EXPECT_EQ(one->font().outline, 2);
}

// What a quad shows: the sum of its picture's alpha.
int inkOf(const RecordingRenderer::Quad& quad) {
    const Texture& page = *quad.paint.texture;
    int ink = 0;
    // The pages are taken as 1024 pixels wide and high, and adding 0.5 rounds to the nearest one.
    // Corner 3 has the smaller v, so rows run from there to corner 0.
    for (int y = int(quad.corners[3].uv.y * 1024 + 0.5f); y < int(quad.corners[0].uv.y * 1024 + 0.5f); ++y)
        for (int x = int(quad.corners[0].uv.x * 1024 + 0.5f); x < int(quad.corners[1].uv.x * 1024 + 0.5f); ++x)
            ink += page.alphaAt(x, y);
    return ink;
}

TEST_F(LabelTest, StaysSharpWhenThePagesFillUp) {
    const auto kept = label("茶");
    const int ink = inkOf(drawn(*kept).front());
    ASSERT_GT(ink, 1000);

    const auto passing = label("");
    // Enlarged, so each passing letter takes much room on a page.
    passing->setScale(4);
    for (int frame = 0; frame < 60; ++frame) {
        director::step(1 / 60.f);
        std::string text;
        for (int i = 0; i < 10; ++i) {
            // Ten new characters a frame, 600 in all, so no picture can be used again.
            const int code = 0x4E00 + frame * 10 + i;
            // Writes the code as three bytes of UTF-8: 0x4E00 becomes E4 B8 80.
            text += {char(0xE0 | code >> 12), char(0x80 | (code >> 6 & 63)), char(0x80 | (code & 63))};
        }
        passing->setText(text);
        ASSERT_EQ(drawn(*passing).size(), 10u);
        // The kept letter is drawn every frame, so its picture may be neither overwritten nor
        // replaced by a coarser one while others come and go.
        ASSERT_EQ(inkOf(drawn(*kept).front()), ink) << frame;
    }
}

}  // namespace
