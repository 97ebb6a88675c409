/*
 * Checks text entry, scripted typing and the display of simple HTML. Taps, typed text and script
 * steps go to a field in a running scene, and the field reports back through one handler whose
 * events the fixture collects as letters. What is visible is judged from the quads that a
 * recording renderer receives, so the tests need no picture.
 */
#include "engine/autoplay/Script.h"
#include "engine/widgets/TextField.h"
#include "engine/widgets/WebView.h"
#include "support/Fingers.h"
#include "support/OnStage.h"
#include "support/RecordingRenderer.h"

using namespace engine;

namespace {

class Typing : public OnStage {
  protected:
    Typing() {
        // The event's number picks the letter: opened, changed, return, closed. The string has to
        // follow the order of the values in Event.
        field.onEvent([this](TextField::Event event) { said += "oc.x"[int(event)]; });
    }

    TextField& add(std::shared_ptr<TextField> made) { return *scene().addChild(std::move(made)); }
    // The letters that can be seen, from left to right.
    static std::vector<Rect> letters() {
        RecordingRenderer renderer;
        director::draw(renderer);
        std::vector<Rect> boxes;
        for (const auto& quad : renderer.quads()) {
            if (quad.paint.texture) boxes.push_back(quad.box());
        }
        return boxes;
    }

    // The scene owns the field and this is a mere reference, so a test that removes the field must
    // not touch it afterwards unless it holds an owner.
    TextField& field = add(TextField::create("name", {"", 20}));
    std::string said;
};

}  // namespace

TEST_F(Typing, TakesWhatItIsMeantFor) {
    struct Case {
        const char* what;
        std::function<void()> rule;
        std::vector<std::string> typed;
        const char* text;
        const char* said;
    };
    // The rules pile up from case to case. The digits still have the limit of 3, so 345 adds just
    // its 3, and setting the limit to 0 lifts it. Input of which nothing is taken makes no event,
    // hence two letters for four entries.
    const std::vector<Case> cases{
        {"anything", [] {}, {"a", "茶", " é"}, "a茶 é", "ccc"},
        {"a limit in characters", [&] { field.setMaxLength(3); }, {"一二", "三四", "五"}, "一二三", "cc"},
        {"digits", [&] { field.setDigitsOnly(true); }, {"x", "1a2", "三", "345"}, "123", "cc"},
        {"no limit", [&] { field.setMaxLength(0); }, {"1234567890"}, "1234567890", "c"},
    };
    field.openKeyboard();
    for (const Case& c : cases) {
        c.rule();
        field.setText("");
        said.clear();
        for (const std::string& text : c.typed) field.type(text);
        EXPECT_EQ(field.text(), c.text) << c.what;
        EXPECT_EQ(said, c.said) << c.what;
    }
}

TEST_F(Typing, ErasesWholeCharacters) {
    field.setText("a茶");
    EXPECT_EQ(said, "") << "code calls nobody";
    // Takes away the whole sign, not one of its three bytes. The third call finds the field empty
    // and reports nothing.
    field.eraseLast();
    EXPECT_EQ(field.text(), "a");
    field.eraseLast();
    field.eraseLast();
    EXPECT_EQ(said, "cc");
}

TEST_F(Typing, TheKeyboardOpensForOneFieldAtATime) {
    TextField& other = add(TextField::create("", {"", 20}));
    other.setContentSize(Size{50, 20});
    other.setPosition(200, 200);
    field.setPosition(100, 100);
    fingers::tap(field);
    EXPECT_TRUE(field.isOpen());
    fingers::tap(other);
    EXPECT_EQ(TextField::openField(), &other);
    // The x comes from the first field, which closes when the other opens; the other has no
    // handler here.
    EXPECT_EQ(said, "ox");
    fingers::tap({5, 5});
    EXPECT_EQ(TextField::openField(), nullptr);

    // A field whose touch is off opens and closes by code alone.
    field.setTouchEnabled(false);
    fingers::tap(field);
    EXPECT_FALSE(field.isOpen());
    said.clear();
    field.openKeyboard();
    fingers::tap({5, 5});
    EXPECT_TRUE(field.isOpen());
    field.pressReturn();
    EXPECT_EQ(said, "o.x");

    field.openKeyboard();
    field.removeFromParent();
    EXPECT_EQ(TextField::openField(), nullptr);
}

TEST_F(Typing, AHandlerMayCorrectTheTextOrRemoveTheField) {
    field.onEvent([this](TextField::Event) { field.setText("corrected"); });
    field.type("wrong");
    EXPECT_EQ(field.text(), "corrected");
    field.onEvent([this](TextField::Event) { field.removeFromParent(); });
    field.pressReturn();
    EXPECT_TRUE(scene().children().empty());

    TextField& former = add(TextField::create("", {"", 20}));
    const std::shared_ptr<TextField> next = add(TextField::create("", {"", 20})).shared<TextField>();
    former.openKeyboard();
    // Opening next first closes former, whose handler then removes next in the middle of its own
    // openKeyboard(). The shared pointer keeps next alive until that call returns.
    former.onEvent([&](TextField::Event) { next->removeFromParent(); });
    next->openKeyboard();
    EXPECT_EQ(TextField::openField(), nullptr) << "a field that has gone can't be typed into";
}

TEST_F(Typing, ABoxShowsTheEndWhileOpen) {
    const Size placeholder = field.contentSize();
    EXPECT_GT(placeholder.width, 20);
    field.setText("a longer name");
    EXPECT_GT(field.width(), placeholder.width * 2);
    field.removeFromParent();

    TextField& box = add(TextField::create("", {"", 20}));
    box.setContentSize(Size{60, 30});
    box.setAnchor(0, 0);
    box.setText("wwwwwwwwww");
    EXPECT_EQ(box.width(), 60);
    EXPECT_NEAR(letters().front().x, 0, 2);
    box.openKeyboard();
    // Ten letters don't fit into 60, so the open box shifts them until the last one touches the
    // right edge. A single letter fits and begins at the left even while open.
    EXPECT_NEAR(letters().back().maxX(), 60, 2);
    box.setText("w");
    EXPECT_NEAR(letters().front().x, 0, 2);
    box.setAlignment(Align::Center);
    EXPECT_NEAR(letters().front().center().x, 30, 2);

    box.setPassword(true);
    // One mark for each character: the four bytes make two.
    box.setText("茶w");
    EXPECT_EQ(letters().size(), 2u);
}

TEST_F(Typing, AScriptTypesOnlyWhenAllOfItIsUnderstood) {
    field.openKeyboard();
    // The first command is fine in all three, yet nothing may be typed, so the script has to be
    // read to its end before it acts. A semicolon inside quotes doesn't separate commands.
    for (const char* broken : {"type a; fly", "type a; type", R"(type a; type "b c)"})
        EXPECT_EQ(Script(broken, {}).step(0), Script::State::Failed) << broken;
    EXPECT_EQ(field.text(), "");
    EXPECT_EQ(Script(R"(type a; type "b; c")", {}).step(0), Script::State::Done);
    EXPECT_EQ(field.text(), "ab; c");
}

// Title, style, script and comments vanish, tags match in either case, and runs of white space
// shrink to one. An unknown entity and a lone < stay as they are.
TEST(WebText, KeepsWhatAReaderSees) {
    EXPECT_EQ(
        textOfHtml(
            "<html><head><title>T</title><STYLE>p { }</Style></head><body><!-- <p>no</p> -->\n"
            "<h1>Terms  of\n use</h1><p class=\"a\">1 &lt; 2 &amp;&#32;&#x8336;<br/>next</p><script>if (a<b) c</script>"
            "<P>&unknown; R&D 3 < 4</P>\n</body></html>"),
        "Terms of use\n1 < 2 & 茶\nnext\n&unknown; R&D 3 < 4");
}

TEST_F(Typing, ADocumentScrolls) {
    WebView& view = *scene().addChild(WebView::create());
    view.setContentSize(100, 50);
    std::string html;
    for (int i = 0; i < 40; ++i) html += "<p>A paragraph that is longer than a line</p>";
    view.loadHtml(html);
    EXPECT_GT(view.innerSize().height, 400);
    EXPECT_EQ(view.innerSize().width, 100);
    // The finger moves up, which pulls the text up and brings later lines into sight.
    fingers::swipe({50, 10}, {50, 45});
    EXPECT_GT(view.percent().y, 1);
}
