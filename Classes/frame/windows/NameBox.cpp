/*
 * Builds the scrolling box that shows a name, restyles coloured names and cuts strings into
 * pieces. For a name, nameRoom picks a box size and a character count from the globals
 * `g_languageCode` and `g_wordDes`, and createName widens the inner area by how far the name
 * exceeds that count. The same inner width then decides whether the box moves at all.
 */
#include "frame/windows/NameBox.h"

#include "frame/basics/Strings.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/windows/Labels.h"

namespace {

// A box, and how many characters it has room for.
struct Room {
    Size size;
    int characters;
};

Room nameRoom() {
    const bool chinese = g_languageCode == 0 || g_languageCode == 1;
    if (g_wordDes) return {{0.655f, 0.04f}, chinese ? 14 : 25};
    return {{0.207f, 0.035f}, chinese ? 6 : 12};
}

}  // namespace

// Dividing by at least 1 covers an empty label, for which the split gives no pieces.
float LineFunction_setLabelScale(const Label& label) {
    const size_t lines = LineFunction_Split(label.text(), "\n").size();
    return label.height() / float(std::max<size_t>(1, lines));
}

std::vector<std::string> LineFunction_Split(std::string_view text, std::string_view characters) {
    std::vector<std::string> pieces;
    while (!text.empty()) {
        // Without a separator the search gives npos, and the minimum turns that into the whole
        // rest.
        const size_t length = std::min(text.find_first_of(characters), text.size());
        pieces.emplace_back(length == 0 ? "0" : text.substr(0, length));
        // The extra 1 drops the separator too: "1,,3" cut at "," gives "1", "0", "3", while "1,"
        // gives just "1".
        text.remove_prefix(std::min(length + 1, text.size()));
    }
    return pieces;
}

std::shared_ptr<ScrollView> createName(const std::string& name, const std::string& font, Color textColor,
                                       Color outlineColor, bool outline) {
    const auto [size, characters] = nameRoom();
    const float length = float(utils::strSplit(name, "").size());
    // 21 characters in a room for 14 make the inner area 1.5 times as wide, 0.655 to 0.9825; a
    // shorter name keeps the box's own width.
    const float innerWidth = size.width * std::max(1.f, length / float(characters));

    const std::shared_ptr<ScrollView> box = ScrollView::create();
    box->setAnchor(Center);
    box->setPosition(size.width / 2, size.height / 2);
    box->setContentSize(size);
    box->setDirection(ScrollView::Direction::Horizontal);
    box->setInnerSize({innerWidth, size.height});
    box->setBarVisible(false);

    const std::shared_ptr<Label> label = Label::create(name, font, float(getLabelSize()));
    label->setAnchor(Center);
    label->setPosition(innerWidth / 2, size.height / 2);
    label->setTextColor(textColor);
    if (outline) label->setOutline(outlineColor, 1);
    // An empty label may have no height, and the division must not meet a zero.
    if (label->height() > 0) label->setScale(size.height / label->height());
    box->addChild(label, 3, "createName");

    // Each way takes 1 second and its rest counts from the way's start, so the name stands still
    // for about 0.67 seconds at either end.
    if (innerWidth > size.width) box->runAction(utils::sweepForever(*box, {1, 1.6666666f, 1, 1.6666666f}));
    return box;
}

void setColoredName(Label* label, int colored, int outline) {
    if (!label || colored == 0) return;
    label->setTextColor({181, 74, 231});
    if (outline != 0)
        label->setOutline(White, outline);
    else
        label->removeEffects();
}
