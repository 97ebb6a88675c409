// The Vocal tab: what she says in each outfit, with the words appearing as she speaks.
#include "data/goods/OutfitVoices.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Strings.h"
#include "frame/services/AudioMgr.h"
#include "profile/card/ProfileLayout.h"

namespace {

// Marks the delayed close of a line on its row, so that the next click can cancel just that.
constexpr int LineEndTag = 1231312;
constexpr int Indent = 4;          // spaces, which are there at once
constexpr float SilentTyping = 2;  // seconds, where the sound has no length
constexpr const char* SpeechBox[] = {"clothLinesBg", "linesLabelSv"};

void showPlaying(Node& item, bool playing) {
    item.child<Sprite>("icon")->setPicture(playing ? "ProfileLayout_pauseIcon.png" : "ProfileLayout_playIcon.png");
}

// `written` may end inside a letter, which is then fading in.
void showLetters(Label& label, float written) {
    // With `written` 2.5 the first two letters after the indent get 255, the third int(255 * 0.5)
    // = 127, and the rest 0.
    for (int i = Indent; i < label.letterCount(); ++i)
        label.setLetterOpacity(i, int(255 * std::clamp(written - float(i - Indent), 0.f, 1.f)));
}

}  // namespace

void ProfileLayout::createVoiceLayout() {
    Layout& content = newContent();
    const Canvas c(content);
    showTitle(c, "gui_Personal_Card_Btn_Vocal");
    Sprite& mic = c.picture("mic", "ProfileLayout_voice_0.png", {.at = {0.905f, 0.831f}, .height = 0.051f});
    utils::rightTo(&mic, content.child("title"), 0.02f * c.unit());
    c.picture("chthesBg", "ProfileLayout_voiceLayout_chthesBg_0.png", {.at = {1.102f, 0.72f}, .height = 0.143f});
    const Canvas outfits(
        c.list("clothSv", {.at = {1.103f, 0.719f}, .height = 0.126f, .width = 0.601f}, Canvas::Direction::Horizontal));
    c.picture("voiceListBg", "ProfileLayout_voiceLayout_voiceListBg_0.png", {.at = {1.102f, 0.405f}, .height = 0.446f});
    // Both this list and the content must exist before the loop below, because choosing the first
    // outfit there fills "voiceSv" at once.
    c.list("voiceSv", {.at = {1.11f, 0.403f}, .height = 0.421f, .width = 0.589f});

    for (int i = 0; const std::string& id : playerInfo.ownedSkins) {
        Layout& item = outfits.panel("cloth" + std::to_string(i), {.height = 0.124f, .width = 0.124f});
        item.onClick([this, id, &item] { onClickVoiceAvatarItem(id, item); });
        const Canvas face(item);
        face.item("avatar", "avatar_" + id + ".png", {.at = {0.061f, 0.063f}, .height = 0.103f});
        face.picture("selectUp", "ProfileLayout_selectUp_0.png",
                     {.at = {0.011f, 0.112f}, .height = 0.023f, .hidden = true});
        face.picture("selectDown", "ProfileLayout_selectDown_0.png",
                     {.at = {0.112f, 0.013f}, .height = 0.023f, .hidden = true});
        // The first outfit opens by itself. Without owned outfits no demo and no lines are built.
        if (i++ == 0) onClickVoiceAvatarItem(id, item);
    }
}

// Moves the selection mark, then builds the demo and the rows anew for this outfit. Both are
// replaced in the same call, which matters to the closures in typeLine() that refer to a row and
// to the speech box together.
void ProfileLayout::onClickVoiceAvatarItem(const std::string& id, Node& item) {
    // The weak pointer is empty on the first choice, so null is passed then.
    markSelected(selectedVoiceClothItem.lock().get(), false);
    selectedVoiceClothItem = item.weak();
    markSelected(&item, true);

    Node& content = *child("content");
    detectAndRemoveChild(&content, "voiceClothDemoLayout");
    const Canvas demo(
        Canvas(content).panel("voiceClothDemoLayout", {.at = {0.489f, 0.5f}, .height = 1, .width = 0.525f}));
    showOutfit(demo, id, 0.267f);
    // The speech box starts unseen and gets its opacity when a line is clicked.
    demo.picture("clothLinesBg", "ProfileLayout_clothLinesBg_0.png",
                 {.at = {0.259f, 0.265f}, .height = 0.199f, .opacity = 0});
    demo.in(demo.scroll("linesLabelSv", {.at = {0.26f, 0.264f}, .height = 0.164f, .width = 0.396f, .opacity = 0}))
        .text("linesLabel", "",
              {.height = 0.03f,
               .anchor = {0.5f, 1},
               .font = Fonts::Title,
               .color = {159, 71, 15},
               .wrap = 0.383f,
               .sample = "placeholder"});

    Node& list = *content.child("voiceSv");
    list.removeAllChildren();
    // The rows are gone, so the next click has no former row to reset.
    playingVoiceItem.reset();
    for (const auto& line : ClothVoiceDataMgr::getInstance()->getDataById(id)) {
        Layout& row = Canvas(list).panel("voiceItemLayout", {.height = 0.063f, .width = 0.589f});
        const Canvas c(row);
        c.button("playBtn", "ProfileLayout_voiceLayout_voiceBtn_0.png", {.at = {0.044f, 0.031f}, .height = 0.059f},
                 [this, line, &row] { onClickVoiceItem(*line, row); });
        c.picture("icon", "ProfileLayout_playIcon.png", {.at = {0.044f, 0.027f}, .height = 0.031f});
        c.picture("select", "ProfileLayout_voiceLayout_voiceItemSelect_0.png",
                  {.at = {0.343f, 0.032f}, .height = 0.044f});
        c.text("voiceNameLabel", line->vocalName,
               {.at = {0.344f, 0.033f}, .height = 0.034f, .font = Fonts::Title, .color = Ink});
    }
}

// Clears up after the line before, then starts the sound, the movements and the text of this one.
// Clicking the row that is playing starts it over.
void ProfileLayout::onClickVoiceItem(const ClothVoiceData& line, Node& item) {
    AudioMgr::stopEffect(voiceEffectId);
    if (const auto former = playingVoiceItem.lock()) {
        showPlaying(*former, false);
        // Otherwise the former line's close would still come, and fade out the speech box in the
        // middle of the new line.
        former->stopActions(LineEndTag);
    }
    playingVoiceItem = item.weak();
    voiceEffectId = AudioMgr::playEffect(line.voice + ".mp3");
    showPlaying(item, true);

    Node& box = *find("content/voiceClothDemoLayout");
    for (const char* name : SpeechBox) {
        // A fade-out from the line before may still be running and would pull the opacity down
        // again.
        box.child(name)->stopAllActions();
        box.child(name)->setOpacity(255);
    }
    if (Skeleton* const figure = box.child<Skeleton>("cloth")) {
        // The movements go to track 1 one after another. For "a,b" the first is set and replaces
        // what played there, "b" is queued, and "normal" then loops.
        for (bool first = true; const std::string& movement : utils::strSplit(line.action, ","))
            std::exchange(first, false) ? figure->setAnimation(1, movement, false)
                                        : figure->addAnimation(1, movement, false);
        figure->addAnimation(1, "normal", true);
    }

    ScrollView& view = *box.child<ScrollView>("linesLabelSv");
    Label& words = *view.child<Label>("linesLabel");
    words.stopAllActions();
    words.setText(std::string(Indent, ' ') + line.word);
    // The wrapped text decides how far the view scrolls. The label hangs from its top edge, so it
    // is placed at the full inner height.
    view.setInnerSize({view.width(), words.boundingBox().height});
    words.setPosition(view.width() / 2, view.innerSize().height);
    // Hides the letters at once, so the whole text doesn't flash up before typeLine() begins.
    showLetters(words, 0);
    utils::runInDelay([this, &box, &item] { typeLine(box, item); }, 0.01f, &words);  // a sound's length comes late
}

void ProfileLayout::typeLine(Node& box, Node& item) {
    // A negative length means that the duration isn't known, and the typing then takes
    // SilentTyping.
    const float length = AudioMgr::getDuration(voiceEffectId), seconds = length < 0 ? SilentTyping : length;
    Label& words = *box.find<Label>("linesLabelSv/linesLabel");
    // `part` goes from 0 to 1 over the length of the sound. With 24 letters, 4 of them indent,
    // half the time gives 10 letters written.
    words.runAction(
        tween(seconds, [&words](float part) { showLetters(words, part * float(words.letterCount() - Indent)); }));
    const auto close = [&box, &item] {
        showPlaying(item, false);
        for (const char* name : SpeechBox) box.child(name)->runAction(easeSineInOut(fadeOut(0.3f)));
    };
    // The timer hangs on the row under LineEndTag, where onClickVoiceItem() can stop it. If the
    // rows are replaced it goes with its row, and doesn't reach for the old box.
    utils::runInDelay(close, seconds + 0.1f, &item, LineEndTag);
}
