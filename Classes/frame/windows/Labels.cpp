/*
 * Changes labels that are already built: fits them to a width, recolours part of their text or
 * lets a number count. A text that is too wide is either shrunk or moved into a scroll view, which
 * takes its place and is moved to and fro by sweepForever. The figure loader touches no label.
 */
#include "frame/windows/Labels.h"

#include "engine/base/Log.h"
#include "engine/base/Missing.h"
#include "engine/stage/Director.h"
#include "engine/system/Files.h"
#include "frame/basics/Strings.h"
#include "frame/windows/Canvas.h"

namespace utils {

namespace {

constexpr int CountTag = 111;

}  // namespace

void setLabelOverflowShrink(Label* label, float width) {
    if (!label) return;
    label->setWrap(false);
    label->setOverflow(Label::Overflow::Shrink);
    // Dimensions are measured before scaling: a width of 100 on a label scaled to 0.5 needs 200.
    label->setDimensions(width / label->scaleX(), label->dimensions().height);
}

void setLabelOverflowScroll(Label* label, float width, float speed, bool force) {
    const Rect box = label->boundingBox();
    if (!label->parent() || (box.width <= width && !force)) return;
    if (speed == -1) speed = 0.2f * visibleSize().height;
    const float way = box.width / speed;

    const std::shared_ptr<ScrollView> view = ScrollView::create();
    view->setAnchor(label->anchor());
    view->setPosition(label->position());
    view->setDirection(ScrollView::Direction::Horizontal);
    view->setContentSize(width, box.height);
    view->setInnerSize(box.size());
    view->setBarVisible(false);
    label->parent()->addChild(view, label->z(), label->name() + "sv");

    view->addChild(label->shared<Label>());
    label->setPosition(box.width * label->anchor().x, box.height * label->anchor().y);
    // A text 600 wide at a speed of 200 makes `way` 3, and the sweep gets 3, 4, 3.5 and 4 seconds.
    label->runAction(sequence(delay(1), sweepForever(*view, {way, way + 1, way + 0.5f, way + 1})));
}

void changeLabelFont(Label* label, const std::string& fontFile) {
    if (!label) return;
    Font font = label->font();
    font.file = fontFile;
    label->setFont(font);
}

void searchAndChangeColor(Label* label, const std::string& text, Color color) {
    if (strFind(label->text(), text) < 0) return;
    const Color others = label->textColor().withAlpha(255);
    // The old colour moves from the label to its letters, leaving white beneath the new one. The
    // part comes last, or the loop would paint over it.
    label->setTextColor(White);
    for (int i = 0; i < label->letterCount(); ++i) label->setLetterColor(i, others);
    colorLetters(*label, text, color);
}

void searchAndSetColor(Label* label, const std::string& text, Color color) { colorLetters(*label, text, color); }

void numberScrollEffect(Label* label, int from, int to) {
    if (from == to) return;
    label->stopActions(CountTag);
    const auto show = [label, from, to](float part) {
        // One step at the start, all of them a step before the end.
        const double steps = std::abs(double(to) - from);
        // From 10 to 14 there are 4 steps: half way shows 13, and the cap keeps the end from
        // showing 15.
        const double done = std::min(std::floor(part * steps) + 1, steps);
        label->setText(std::to_string(std::int64_t(to > from ? from + done : from - done)));
    };
    label->runAction(tween(1, show), CountTag);
}

std::shared_ptr<Skeleton> createSpine(const std::string& path) {
    if (files::exists(path + ".json") && files::exists(path + ".atlas"))
        return Skeleton::create(path + ".json", path + ".atlas");
    log::warn("spine文件: %s 不存在或不完整", path);
    missing::note("figure", path + ".json");
    return nullptr;
}

ActionPtr sweepForever(ScrollView& view, const Sweep& seconds) {
    // Weak, because a label inside the view may run this: a shared pointer would let the two keep
    // each other alive.
    const auto scroll = [view = view.weak<ScrollView>()](float percent, float time) {
        return call([view, percent, time] {
            if (const auto alive = view.lock()) alive->scrollTo(percent, 0, time, false);
        });
    };
    // A rest starts together with its scroll and has to outlast it: 3 seconds right with a rest of
    // 4 leave 1 second of standstill.
    return forever(sequence(scroll(100, seconds.right), delay(seconds.restRight),  //
                            scroll(0, seconds.left), delay(seconds.restLeft)));
}

}  // namespace utils
