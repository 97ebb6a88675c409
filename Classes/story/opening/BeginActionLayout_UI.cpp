/*
 * Plays the opening and asks for the player's name. goOnWith clears stageRoot and builds the next
 * stage: the cut-scenes, then the form, then the end. Within the form, awaitTap waits for a tap,
 * createStage10 offers the submit button, and submit passes an allowed name to createStage11,
 * which stores and sends it. The last stage asks the server for what comes next and removes the
 * layout. nameInput is set only while the form stands.
 */
#include "story/opening/BeginActionLayout_UI.h"

#include "engine/stage/Director.h"
#include "frame/basics/Language.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Player.h"
#include "frame/globals/Story.h"
#include "frame/player/Names.h"
#include "frame/services/GameHelper.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Popups.h"
#include "frame/windows/TipsLayout.h"
#include "net/Message.h"
#include "story/StoryTexts.h"

namespace {

constexpr int OpeningStory = 10000;
constexpr float SlideSeconds = 2;
constexpr Color Ink{103, 69, 54};

void brighten(Node& node) {
    node.setOpacity(60);
    node.runAction(fadeIn(0.5f));
}

void slideIn(Node& node) {
    // Both run at once: half a second of brightening within two seconds of rising. A place given
    // in createForm is therefore where a thing starts; the line at 0.808 comes to rest at 0.928.
    brighten(node);
    node.runAction(moveBy(SlideSeconds, {0, 0.12f * unitHeight()}));
}

}  // namespace

bool BeginActionLayout_UI::init() {
    if (!Layout::init()) return false;
    loadFixedResources();
    utils::addBlockTouchLayer(this, 0);
    const Canvas c(*this);
    c.panel("layerColor", {.height = 1.5f, .width = 4}).setBackground(Black);
    // goOnWith empties this box, so it must exist before the first stage. The black panel lies
    // outside it and stays through all of them.
    stageRoot = &c.box("", {.height = 1, .width = 2});
    goOnWith(CutScenes);
    return true;
}

void BeginActionLayout_UI::loadFixedResources() {
    loadAtlas("BeginActionLayout_UI_base");
    loadAtlas("BeginActionLayout_UI_sprite");
    loadAtlas(inLanguage("Opening_Sprite_Lan"));
    loadAtlas("Opening_Sprite");
    loadAtlas("CheckItem");
}

// --- The stage ------------------------------------------------------------------------------------------------------

void BeginActionLayout_UI::goOnWith(Stage stage) {
    stageNo = stage;
    // The field goes with the children below, so the plain pointer to it is dropped first.
    nameInput = nullptr;
    // This also stops a pending awaitTap, which would otherwise act on the next stage.
    stageRoot->stopAllActions();
    stageRoot->removeAllChildren();
    createBeginActionLayer();
}

void BeginActionLayout_UI::createBeginActionLayer() {
    // Made anew for each stage, before anything else: stage() looks it up by name and doesn't
    // check that it is there.
    Canvas(*stageRoot).box("beginActionLayout", {.at = {1, 0.5f}, .height = 1, .width = 1.778f, .z = 9});
    // AwaitingTap and Naming aren't built here. They only add to the form, which must stay as it
    // is.
    if (stageNo == CutScenes) return createScene1Layout();
    if (stageNo == Form) return createStage9();
    if (stageNo == Over) return createStage13();
}

Canvas BeginActionLayout_UI::stage() const {
    return Canvas(*stageRoot->child("beginActionLayout")).with({StoryFont, 10});
}

void BeginActionLayout_UI::createCornerButton(const Canvas& c, const std::string& name, const char* key, Color color,
                                              Color outline, Click click) {
    Layout& button = c.panel(name + "Layout", {.at = {1.65f, 0.924f}, .height = 0.084f, .width = 0.165f, .z = 100},
                             std::move(click));
    // The label's place is the middle of the button: half of 0.165 and half of 0.084.
    c.in(button).text(name + "Label", getLanTextByCode(key),
                      {.at = {0.0825f, 0.042f},
                       .height = 0.084f,
                       .z = 3,
                       .font = {StoryFont, 10},
                       .color = color,
                       .outline = {1, outline}});
}

void BeginActionLayout_UI::skipBtn() {
    // Skipping leads to the form and not to the end, since the name is still needed.
    createCornerButton(Canvas(*stageRoot), "skip", "gui_Opening_Btn_Skip", CaptionColor, {74, 66, 64},
                       [this] { goOnWith(Form); });
}

void BeginActionLayout_UI::blockTouch() {
    // Asked for twice, it still makes just one blocker.
    if (child("BlockTouchNode")) return;
    const Size screen = visibleSize() * (1 / unitHeight());
    Canvas(*this).panel("BlockTouchNode",
                        {.at = screen.center(), .height = 2 * screen.height, .width = 2 * screen.width, .z = 9999});
}

// --- The form -------------------------------------------------------------------------------------------------------

void BeginActionLayout_UI::createStage9() {
    const Canvas c = stage();
    createForm(createViewport(c));

    nameInput = &c.field("_nameInput", getLanTextByCode("gui_Opening_Text_Enter_interface"),
                         {.at = {1.055f, 0.6f}, .height = 0.046f, .z = 100, .font = {StoryFont, 14}, .color = Ink});
    nameInput->setMaxLength(LongestName);
    // The field takes no touches itself: the panels below open and close its keyboard.
    nameInput->setTouchEnabled(false);
    slideIn(*nameInput);
    c.panel("closeLayout", {.z = 100}, [this] { nameInput->closeKeyboard(); });
    c.panel("submitLayout", {.at = {1.093f, 0.72f}, .height = 0.08f, .width = 0.47f, .z = 100},
            [this] { nameInput->openKeyboard(); });
    brighten(createHint("gui_Opening_Text_Enter_word14"));
    // Taps count only after the two seconds of sliding. The delay runs on stageRoot, so goOnWith
    // can stop it.
    stageRoot->runAction(sequence(delay(SlideSeconds), call([this] { awaitTap(); })));
}

void BeginActionLayout_UI::createForm(const Canvas& c) {
    // Anchored at the upper left corner, so a longer translation grows to the right and downwards
    // from the same place.
    const auto line = [&c](const char* name, const char* key, float y) {
        slideIn(c.text(name, getLanTextByCode(key),
                       {.at = {0.503f, y}, .height = 0.05f, .anchor = {0, 1}, .z = 2, .color = Ink}));
    };
    c.picture("createBase", "BeginActionLayout_UI_base2.png", {.at = {0.69f, 0.395f}, .height = 0.784f, .z = 1});
    slideIn(c.picture("createPaper", "BeginActionLayout_UI_paper2.png",
                      {.at = {0.731f, 0.332f}, .height = 1.395f, .z = 2}));
    slideIn(c.picture("createPerson", "BeginActionLayout_UI_person2.png",
                      {.at = {0.337f, 0.414f}, .height = 0.838f, .z = 3}));
    line("createLabel1", "gui_Opening_Text_Enter_interface6", 0.808f);
    line("createLabel2", "gui_Opening_Text_Enter_interface7", 0.71f);
    line("createLabel4", "gui_Opening_Text_Enter_word15", 0.5f);
    line("createLabel5", "gui_Opening_Text_Enter_interface2", 0.419f);
    line("createLabel7", "gui_Opening_Text_Enter_interface3", 0.355f);
    line("createLabel8", "gui_Opening_Text_Enter_interface4", 0.216f);
    line("createLabel9", "gui_Opening_Text_Enter_interface5", 0.129f);
    slideIn(c.picture("createWordCase", "BeginActionLayout_UI_wordCase.png",
                      {.at = {0.906f, 0.472f}, .height = 0.081f, .z = 3}));

    // As the last cut-scene left it.
    Layout& paper = createPaper(c, 2);
    // Raised and enlarged like this, the paper takes up the picture where the cut-scene ended, and
    // then fades while the form slides in.
    paper.setPosition(paper.position() + c.point({0, PaperRise}));
    paper.setScale(PaperZoom);
    paper.runAction(fadeOut(1 / 6.f));
}

Label& BeginActionLayout_UI::createHint(const char* key) {
    // There is one hint at a time, so the old one goes before the new one takes its name.
    stageRoot->child("beginActionLayout")->removeChild("createLabel11");
    return stage().text(
        "createLabel11", getLanTextByCode(key),
        {.at = {0.889f, 0.068f}, .height = 0.068f, .z = 3, .color = CaptionColor, .outline = {1, CaptionOutline}});
}

void BeginActionLayout_UI::awaitTap() {
    stageNo = AwaitingTap;
    stage().panel("changeLayout", {.z = 100}, [this] {
        // The panel goes last, because removing it may destroy the very function that is running.
        createStage10();
        stageRoot->child("beginActionLayout")->removeChild("changeLayout");
    });
}

void BeginActionLayout_UI::createStage10() {
    stageNo = Naming;
    createHint("gui_Opening_Text_Enter_word21");
    createCornerButton(stage(), "submit", "gui_Opening_Btn_Submit", {253, 168, 17}, {102, 53, 15},
                       [this] { submit(); });
}

// --- The name -------------------------------------------------------------------------------------------------------

void BeginActionLayout_UI::submit() {
    // An empty name is passed over without a word; one that isn't allowed gets a tip, and the form
    // stays open.
    if (nameInput->text().empty()) return;
    isNameAllowed(nameInput->text()) ? createStage11()
                                     : TipsLayer(getLanTextByCode("gui_Personal_Card_Label_Edit_Fail"));
}

void BeginActionLayout_UI::createStage11() {
    // The name must be taken before goOnWith, which destroys the field and clears the pointer.
    g_player_name = nameInput->text();
    nameInput->closeKeyboard();
    request(202, g_player_name);
    goOnWith(Over);
    // By now the layout has left its parent and may be gone, so only globals are used here.
    GameHelper::reportCreateRole(g_player_name, g_userID);
}

void BeginActionLayout_UI::createStage13() {
    g_storyTaskList = "0";  // until the server names the next task
    request(662, OpeningStory);
    // This must stay the last step, as nothing may hold the layout any longer.
    removeFromParent();
}

void BeginActionLayout_UI::TipsLayer(const std::string& text) {
    Canvas(*this).put("mainUILayout", TipsLayout::create(text, 0.1f), {.z = 999});
}
