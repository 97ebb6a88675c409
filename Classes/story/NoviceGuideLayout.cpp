/*
 * Builds the picture of one dialogue step and types its words piece by piece. The speakers are
 * gathered first, because the portraits are made from them and the label takes its place and width
 * from whether there are any. The typing is a sequence of actions on the layer itself, so the
 * window above can tell from the number of running actions whether it is over, and showAllDialog
 * can cut it short. A step whose dialogue is "0" leaves an empty layer on which nothing runs.
 */
#include "story/NoviceGuideLayout.h"

#include "data/LanguageTexts.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Story.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/NameBox.h"
#include "story/PersonLayout.h"
#include "story/StoryTaskMgr.h"
#include "story/StoryTexts.h"

namespace {

constexpr float PieceSeconds = 0.05f;
constexpr float EntrySeconds = 0.3f;

void enterSoftly(Node& node) {
    // Invisible before the fade starts, or the node could flash up at full strength.
    node.setOpacity(0);
    node.runAction(fadeIn(EntrySeconds));
}

std::string nameOf(const std::string& speaker) {
    // The speaker may be an NPC's ID or a plain name. Text that isn't a number is looked up as -1,
    // and where no NPC is found the text itself is shown.
    const auto npc = findBy(g_npcNames, &descriptionClass::ID, utils::toInt(speaker).value_or(-1));
    return tranlateOriWordsToReadableWords(npc ? npc->name : speaker);
}

}  // namespace

bool NoviceGuideLayout::init(const StoryTaskOneStep& step) {
    if (!Layout::init()) return false;
    setContentSize(windowSize());
    setAnchor(Center);
    Node& dimming = *addChild(ColorLayer::create({0, 0, 0, 100}, {4000, 4000}), 0, "colorLayer");
    dimming.setPosition(Canvas(*this).point({-0.5f, -0.5f}));
    dimming.setVisible(step.dialog != "0");
    if (step.dialog == "0") return true;

    for (const std::string& slot : {step.leftNpc, step.rightNpc, step.otherNpc}) {
        const std::vector<std::string> pieces = SplitString(slot, "_");
        // "12_3" shows NPC 12 with expression 3; "12" alone gets expression 1. Empty slots are
        // left out.
        if (!pieces.empty() && isGiven(pieces[0]))
            speakers.push_back({pieces[0], pieces.size() == 2 ? table::toInt(pieces[1]) : 1});
    }
    dialogText = tranlateOriWordsToReadableWords(step.dialog);
    createDialogueLayout(step.sayingName, step.enterEffect == "1");
    createSpriteLayer(step.leftNpcEffect == "1");
    createWordsLabel();
    autoSayWords();
    return true;
}

void NoviceGuideLayout::createDialogueLayout(const std::string& speaker, bool fadesIn) {
    Layout& box = Canvas(*this).box(
        "dialogueLayout", {.at = {0.891f, 0.039f}, .height = 0.26f, .width = 1.278f, .anchor = {0.5f, 0}, .z = 9});
    if (fadesIn) enterSoftly(box);

    const Canvas c(box);
    c.picture("DialogueInnerSpr", "DialogueLayout_InnerFrameSpr22.png", {.height = 0.227f, .anchor = {0, 0}});
    // The arrow bobs from the start but stays hidden until the words are complete. Its endless
    // action runs on the arrow and not on the layer, where it would make the typing look
    // unfinished for good.
    c.picture("arrowSpr", "DialogueLayout_NextSpr22.png",
              {.at = {1.21f, 0.035f}, .height = 0.034f, .anchor = {0.5f, 0}, .hidden = true})
        .runAction(forever(sequence(moveBy(1, c.point({0, 0.03f})), moveBy(1, c.point({0, -0.03f})))));
    if (!isGiven(speaker)) return;

    c.picture("DialogueNameBaseSpr", "DialogueLayout_NameBaseSpr22.png",
              {.at = {0.161f, 0.201f}, .height = 0.0595f, .anchor = {0, 0}, .z = 1});
    c.picture("DialogueNameDecorateSpr", "DialogueLayout_NameDecorationSpr22.png",
              {.at = {0.361f, 0.206f}, .height = 0.05f, .anchor = {0, 0}, .z = 1});
    c.text("NameLabel", nameOf(speaker),
           {.at = {0.434f, 0.232f},
            .height = 0.048f,
            .anchor = {0, 0.5f},
            .z = 1,
            .font = {StoryFont, getLabelSize()},
            .outline = {1, {164, 80, 25}}});
}

void NoviceGuideLayout::createSpriteLayer(bool fadesIn) {
    for (const npcDramaEffect& speaker : speakers) {
        // Every portrait gets the same place and z, so a later speaker is drawn over an earlier
        // one.
        PersonLayout& person = Canvas(*this).put("playerSpr", PersonLayout::create(),
                                                 {.at = {0.262f, 0.056f}, .anchor = {0, 0}, .z = 999999});
        person.createPerson(speaker.npcName, speaker.emotionId);
        person.setScale(0.36f);
        if (fadesIn) enterSoftly(person);
    }
}

void NoviceGuideLayout::createWordsLabel() {
    const Canvas c(*this);
    const bool alone = speakers.empty();
    Label& words = c.text("dialogLabel", "",
                          {.at = {alone ? 0.885f : 1.035f, 0.145f},
                           .height = 0.035f,
                           .z = 12,
                           .font = {StoryFont, getLabelSize()},
                           .color = {103, 69, 54},
                           .sample = "A"});
    // Dimensions count in the label's own space, before its scale. With 1000 points to the unit
    // and a scale of 0.5, a width of 2000 is needed to fill 1000. The height of 0 leaves the
    // number of lines open.
    const float unit = c.unit() / words.scale();
    words.setDimensions((alone ? 1 : 0.75f) * unit, 0);
    words.setLineSpacing(0.014f * unit);
}

void NoviceGuideLayout::showWords(const std::string& text) {
    if (Label* const words = child<Label>("dialogLabel")) words->setText(text);
}

void NoviceGuideLayout::autoSayWords() {
    std::vector<ActionPtr> typing;
    size_t shown = 0;
    for (const std::string& piece : splitSentenceIntoWords(dialogText)) {
        // Counts bytes from the start of the text, and each closure keeps its own count. Pieces of
        // 3, 3 and 1 bytes show the first 3, 6 and 7 bytes after 0.05, 0.1 and 0.15 seconds. This
        // holds only if the pieces joined together give the text again.
        shown += piece.size();
        typing.push_back(
            sequence(delay(PieceSeconds), call([this, shown] { showWords(dialogText.substr(0, shown)); })));
    }
    typing.push_back(call([this] {
        find("dialogueLayout/arrowSpr")->setVisible(true);
        g_story_finishAutoSay = true;
    }));
    // Keeps the layer busy a moment longer, so the flag is set before the running actions drop to
    // zero.
    typing.push_back(delay(PieceSeconds));
    runAction(sequence(std::move(typing)));
}

void NoviceGuideLayout::showAllDialog() {
    // The typing must stop first, or its next piece would shorten the text again.
    stopAllActions();
    showWords(dialogText);
}
