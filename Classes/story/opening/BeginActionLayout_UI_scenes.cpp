// The opening's four cut-scenes: a welcome that waits for a tap, the letter, the arrival, and the paper on the table.
#include "frame/basics/Language.h"
#include "frame/basics/Texts.h"
#include "story/StoryTexts.h"
#include "story/opening/BeginActionLayout_UI.h"
#include "story/opening/Captions.h"

namespace {

// The captions start empty and get their words later, so there is no text yet to size the label
// by; any line of typical height will do here.
constexpr const char* Placeholder = "占位";  // what a line is measured on
constexpr float LetterSpacing = 2.5f;

// The number is appended to the key as it stands, so an empty one asks for the key without a
// suffix. That is how scene 2 gets its first line.
Opening_Caption word(const std::string& number, float holdTime) {
    return {getLanTextByCode("gui_Opening_Text_Enter_word" + number), holdTime};
}

Sprite& pictureText(const Canvas& c, const char* name, const std::string& stem, Vec2 at, float height) {
    return c.picture(name, languagePicture("Opening_txt_" + stem + "_Lan"), {.at = at, .height = height});
}

}  // namespace

// In place of the scene before it.
Layout& BeginActionLayout_UI::beginScene(int number, Click click) {
    // Emptying the layer also ends the captions and moves of the scene before, because their
    // actions run on the nodes that are removed here.
    stageRoot->child("beginActionLayout")->removeAllChildren();
    const std::string n = std::to_string(number);
    // Only scene 1 passes a click. Scenes 2 and 3 leave it empty and move on by their own timing.
    Layout& scene = stage().panel("scene" + n + "Layout", {}, std::move(click));
    Canvas(scene).picture("tempScene" + n, "Temp_Opening_scene" + n + ".png", {.at = {0.889f, 0.5f}, .height = 1});
    return scene;
}

Label& BeginActionLayout_UI::createCaptions(Node& scene) {
    Label& label = Canvas(scene).text("captions", "",
                                      {.at = {0.889f, 0.06f},
                                       .height = 0.067f,
                                       .z = 1,
                                       .font = {StoryFont, 20},
                                       .color = CaptionColor,
                                       .outline = {1, CaptionOutline},
                                       .sample = Placeholder});
    label.setLetterSpacing(LetterSpacing);
    return label;
}

void BeginActionLayout_UI::createScene1Layout() {
    // skipBtn comes second because createScene2Layout empties the layer first; anything put there
    // earlier would go with the old scene.
    Layout& scene = beginScene(1, [this] {
        createScene2Layout();
        skipBtn();
    });
    // Taps are held back until the last caption is up, when the completion below calls
    // enableTouch. With no text empty, a typed caption takes 1.5 s of typing, its holdTime and 0.5
    // s of fading: 3 s for the first, 2.5 s for each of the next three. With 1.5 s for the final
    // fade-in, the tap is free after 12 s.
    blockTouch();
    Label& label = Canvas(scene).text(
        "captions", "", {.at = {0.889f, 0.075f}, .height = 0.055f, .font = {StoryFont, 20}, .sample = Placeholder});
    label.setLetterSpacing(LetterSpacing);
    typeWriterCaptions(label,
                       {word("16", 1),
                        word("17", 0.5f),
                        word("18", 0.5f),
                        word("19", 0.5f),
                        {getLanTextByCode("gui_Opening_Label_Click")}},
                       [this] { enableTouch(); });
}

void BeginActionLayout_UI::createScene2Layout() {
    Layout& scene = beginScene(2);
    const Canvas c(scene);
    // The captions are the clock of this scene: their hold times add up to 25 s, and then scene 3
    // replaces it. The two pictures count their delays from the same start, so a changed hold time
    // shifts the words against the pictures.
    normalCaptions(createCaptions(scene),
                   {word("", 2), word("2", 3), word("3", 2), word("4", 3), word("5", 2), word("6", 2), word("7", 2),
                    word("8", 2), word("9", 3), word("10", 2), word("11", 2)},
                   0, [this] { createScene3Layout(); });
    // The position given is where the slide ends. txtOnScene first sets the picture back by the
    // offset, here from 0.544 to about 0.808, and it then drifts left from second 3 to about
    // second 20.2 (3 + 103/6).
    txtOnScene(pictureText(c, "txt1", "delicious", {0.544f, 0.209f}, 0.046f), {.fadeInDelay = 3,
                                                                               .fadeInTime = 0.5f,
                                                                               .offset = c.point({-19 / 72.f, 0}),
                                                                               .moveDelay = 3,
                                                                               .moveTime = 103 / 6.f});
    txtOnScene(pictureText(c, "txt2", "closeToHome", {0.891f, 0.501f}, 0.396f), {.fadeInDelay = 22.5f,
                                                                                 .fadeInTime = 23 / 30.f,
                                                                                 .stay = 1.8f,
                                                                                 .fadeOutTime = 23 / 30.f,
                                                                                 .offset = c.point({0, 8 / 135.f}),
                                                                                 .moveDelay = 22.5f,
                                                                                 .moveTime = 67 / 30.f});
}

void BeginActionLayout_UI::createScene3Layout() {
    Layout& scene = beginScene(3);
    const Canvas c(scene);
    // Without a fadeOutTime it vanishes at once, after 2 + 0.5 + 5.5 = 8 s, just as the scene
    // changes.
    txtOnScene(pictureText(c, "txt1", "arrive", {0.745f, 0.546f}, 0.408f),
               {.fadeInDelay = 2, .fadeInTime = 0.5f, .stay = 5.5f});
    // Fade and slide end together: 0.5 + 0.5 + 35/6 + 0.5 and 1 + 19/3 both come to about 7.33 s.
    txtOnScene(pictureText(c, "txt2", "glare", {0.3f, 0.591f}, 0.12f), {.fadeInDelay = 0.5f,
                                                                        .fadeInTime = 0.5f,
                                                                        .stay = 35 / 6.f,
                                                                        .fadeOutTime = 0.5f,
                                                                        .offset = c.point({-31 / 180.f, 0}),
                                                                        .moveDelay = 1,
                                                                        .moveTime = 19 / 3.f});
    // These two get no txtOnScene, so they stand still and show from the start.
    pictureText(c, "txt3", "happy", {1.394f, 0.452f}, 0.132f);
    pictureText(c, "txt4", "happy", {1.5f, 0.31f}, 0.132f);
    normalCaptions(createCaptions(scene), {word("12", 2)}, 4);
    // The one caption is gone after 4 + 2 = 6 s, too early to lead on, so the scene keeps its own
    // clock of 8 s. It runs on the scene and is dropped if that is removed sooner.
    scene.runAction(sequence(delay(8), call([this] { createScene4Layout(); })));
}

void BeginActionLayout_UI::createScene4Layout() {
    // This scene has no full picture of its own, so it clears the layer itself instead of going
    // through beginScene.
    stageRoot->child("beginActionLayout")->removeAllChildren();
    Layout& scene = stage().box("scene4Layout", {.z = 1});
    const Canvas c = stage().in(scene);
    // The rise takes 1/2 s and the zoom 1/3 s, together the 5/6 s for which the caption below
    // holds. The form thus follows just as the paper comes to rest; change these times together.
    createPaper(createViewport(c), 0)
        .runAction(sequence(moveBy(0.5f, c.point({0, PaperRise})), scaleTo(1 / 3.f, PaperZoom)));
    normalCaptions(createCaptions(scene), {word("13", 5 / 6.f)}, 0, [this] { goOnWith(Form); });
}

// The picture frame through which the table is seen.
Canvas BeginActionLayout_UI::createViewport(const Canvas& c) {
    // The frame lies at z 7 over the scroll view at z 1 and is a little taller, 0.814 against
    // 0.79, so it covers the view's upper and lower edges. Whatever is drawn on the returned
    // canvas goes into the view, beneath the frame.
    c.picture("createCase", "BeginActionLayout_UI_case.png", {.at = {0.865f, 0.523f}, .height = 0.814f, .z = 7});
    return c.in(c.scroll("sv", {.at = {0.862f, 0.522f}, .height = 0.79f, .width = 1.38f, .z = 1}));
}

Layout& BeginActionLayout_UI::createPaper(const Canvas& viewport, int z) {
    // The panel is only a small handle, 0.05 square. The far larger pictures are placed around its
    // middle at 0.025, so moving or scaling the panel carries the whole sheet along.
    Layout& paper = viewport.panel("paperLayout", {.at = {0.725f, 0.322f}, .height = 0.05f, .width = 0.05f, .z = z});
    const Canvas c = viewport.in(paper);
    c.picture("bg", "Opening_tableFace.png", {.at = {0.025f, 0.025f}, .height = 1});
    c.picture("list", "Opening_listBlur.png", {.at = {0.025f, 0.025f}, .height = 0.686f});
    c.text("title", getLanTextByCode("gui_Opening_Text_Enter_word20"),
           {.at = {0.025f, 0.283f},
            .height = 0.063f,
            .font = {StoryFont, 20},
            .color = {115, 79, 69},
            .sample = Placeholder});
    return paper;
}
