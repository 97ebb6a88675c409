/*
 * Turns captions and picture timings into actions that run on the label or picture itself. Each
 * caption becomes a few steps that set the text, wait and fade, and these are joined into one
 * sequence, so that the captions follow one another and completion comes last. No state is kept
 * here; the label must simply not be given other text meanwhile.
 */
#include "story/opening/Captions.h"

#include "story/StoryTexts.h"

namespace {

constexpr float TypingSeconds = 1.5f;  // however long the caption is

ActionPtr say(Label& label, std::string text) {
    return call([&label, text = std::move(text)] { label.setText(text); });
}

ActionPtr typed(Label& label, const Opening_Caption& caption) {
    std::vector<ActionPtr> steps = actionList(fadeIn(0));
    const int length = getStrLen(caption.text);
    // Each character gets an equal share of the time: 30 characters wait 0.05 s each. An empty
    // caption skips the loop, and with it the division by its length.
    for (int shown = 1; shown <= length; ++shown) {
        steps.push_back(sequence(say(label, subStr(caption.text, shown)), delay(TypingSeconds / float(length))));
    }
    return sequence(sequence(std::move(steps)), delay(caption.holdTime), fadeOut(0.5f));
}

}  // namespace

void typeWriterCaptions(Label& label, const Captions& captions, std::function<void()> completion) {
    std::vector<ActionPtr> steps;
    // Written as i + 1 < size because size() - 1 would wrap around for an empty list.
    for (size_t i = 0; i + 1 < captions.size(); ++i) steps.push_back(typed(label, captions[i]));
    if (!captions.empty()) steps.push_back(sequence(say(label, captions.back().text), fadeIn(TypingSeconds)));
    // The blinking never ends, so it is started as an action of its own. As a step of this
    // sequence it would keep completion from being reached.
    steps.push_back(call([&label] { label.runAction(forever(sequence(fadeTo(1, 128), fadeTo(1, 255)))); }));
    steps.push_back(call(std::move(completion)));
    label.runAction(sequence(std::move(steps)));
}

void normalCaptions(Label& label, const Captions& captions, float startDelay, std::function<void()> completion) {
    label.setText("");
    std::vector<ActionPtr> steps = actionList(delay(startDelay));
    for (const Opening_Caption& caption : captions)
        steps.push_back(sequence(say(label, caption.text), delay(caption.holdTime)));
    // The last caption is hidden at once, before completion runs.
    steps.push_back(fadeOut(0));
    if (completion) steps.push_back(call(std::move(completion)));
    label.runAction(sequence(std::move(steps)));
}

void txtOnScene(Node& node, const Entrance& entrance) {
    node.setOpacity(0);
    // Set back by the offset, so that the move below ends exactly where the node was placed.
    node.setPosition(node.position() - entrance.offset);
    ActionPtr fade = sequence(delay(entrance.fadeInDelay), fadeIn(entrance.fadeInTime));
    if (entrance.stay >= 0) fade = sequence(std::move(fade), delay(entrance.stay), fadeOut(entrance.fadeOutTime));
    node.runAction(std::move(fade));
    node.runAction(sequence(delay(entrance.moveDelay), moveBy(entrance.moveTime, entrance.offset)));
}
