/*
 * Shows a celebration for rewards given as one text. init splits the text at commas; placeOf finds
 * a spot for each entry and createCell fills it, while createTitle sets the letters on an arch and
 * createStar lets two stars fly in. All but the particle bursts hang in one content box, so a
 * single fade brings them in and a single click handler closes the window. close works on the
 * parent's other children and therefore has to run while this window is still attached.
 */
#include "frame/rewards/GainRewardLayout_UI.h"

#include "engine/base/Log.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Screens.h"
#include "frame/rewards/RewardTitle.h"
#include "frame/services/Pictures.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/NameBox.h"

namespace {

constexpr int English = 3;
constexpr size_t CellsInRow = 5;
constexpr float CellGap = 0.24f;

std::string iconOf(const std::string& kind) {
    static const std::map<std::string, std::string> icons{
        {"g", "res_coin.png"}, {"d", "res_diamond.png"}, {"b", "res_wood.png"}};
    // A kind that isn't in the table is taken as the file name of a picture.
    const auto found = icons.find(kind);
    return found == icons.end() ? kind : found->second;
}

// One row in the middle, or a full one above and the rest below.
Vec2 placeOf(size_t index, size_t count) {
    const bool single = count <= CellsInRow, above = !single && index < CellsInRow;
    const size_t inRow = single ? count : above ? CellsInRow : count - CellsInRow;
    // Half a step to the left for each further cell in the row. With 7 entries, the last two form
    // the lower row, which starts at 0.889 - 0.122 = 0.767; index 5 stands there and index 6 at
    // 1.007.
    const float left = 0.889f - 0.122f * float(inRow - 1);
    return {left + float(index % CellsInRow) * CellGap, single ? 0.5f : above ? 0.593f : 0.34f};
}

void createCell(const Canvas& c, const std::string& entry, Vec2 at) {
    // The first dash divides the entry: "d-50" gives the diamond picture and "X50". Without a dash
    // the whole entry names the icon and the amount stays blank. A picture's name therefore can't
    // contain a dash.
    const size_t dash = entry.find('-');
    const std::string amount = dash == entry.npos ? "" : "X" + entry.substr(dash + 1);
    Layout& cell = c.box("rewardIcon", {.at = at, .height = 0.16f, .width = 0.245f, .z = 3});
    const Canvas inside = c.in(cell);
    inside.item("item", iconOf(entry.substr(0, dash)), {.at = {0.123f, 0.08f}, .longer = 0.15f, .z = 3});
    inside.text("tileNumLabel", amount,
                {.at = {0.205f, 0.03f},
                 .height = 0.05f,
                 .z = 4,
                 .font = {nullptr, getLabelSize()},
                 .color = {241, 237, 203, 255},
                 .outline = {2, {92, 55, 43, 255}}});
    // The cell is laid out at a height of 0.16 and comes to rest at 0.9375 of that, which is 0.15.
    // Its icon and amount scale with it.
    popUp(cell, 0.15f / 0.16f);
}

void turn(Node& light, float secondsAQuarter) {
    light.setOpacity(0);
    light.runAction(fadeIn(0.3f));
    light.runAction(forever(rotateBy(secondsAQuarter, 90)));
}

}  // namespace

bool GainRewardLayout_UI::init(const std::string& rewards) {
    if (!Layout::init()) return false;
    loadAtlas("GainRewardLayout_Base");
    loadAtlas("CheckItem");
    setContentSize(windowSize());
    setAnchor(Center);

    const Canvas window(*this);
    Layout& content = window.box("getRewardLayout", {.z = 9});
    createTitle(content);
    // Each star is anchored at its lower inner corner, so it grows outwards, away from the title.
    createStar(content, "star1", "GainRewardLayout_LeftStar.png", {0.58f, 0.69f}, {1, 0}, {-0.01f, -0.01f});
    createStar(content, "star2", "GainRewardLayout_RightStar.png", {1.22f, 0.67f}, {0, 0}, {0.01f, 0.01f});

    const Canvas c = window.in(content);
    // The two lights take 4.8 and 4 seconds a round, so they shift against each other.
    turn(c.picture("lightIcon", "GainRewardLayout_effectPng5.png", {.at = c.middle(), .height = 0.9f, .z = 1}), 1.2f);
    turn(c.picture("lightIcon1", "GainRewardLayout_effectPng.png", {.at = c.middle(), .height = 0.87f}), 1);
    const std::vector<std::string> entries = SplitString(rewards, ",");
    for (size_t i = 0; i < entries.size(); ++i) createCell(c, entries[i], placeOf(i, entries.size()));

    content.setOpacity(0);
    content.runAction(fadeIn(0.2f));
    for (const auto& [file, scale] :
         {std::pair("GainRewardLayout_effect1.plist", 0.2f), {"GainRewardLayout_effect2.plist", 0.4f}}) {
        // The bursts belong to the window, not to the content, so the content's fade doesn't touch
        // them. Without a particle node there is nothing to scale.
        if (Particles* burst = window.particles("shake", file, {.at = window.middle(), .z = 9})) burst->setScale(scale);
    }
    content.setTouchEnabled(true);
    content.onClick([this] { close(); });
    return true;
}

void GainRewardLayout_UI::createTitle(Node& parent) {
    const Canvas c(parent);
    const std::string text =
        g_languageCode == English ? "Congratulations" : getLanTextByCode("gui_Main_Interface_Label_Congratulation");
    std::vector<std::string> letters = utils::strSplit(text, "");
    // An odd count gives the arch a middle letter: four letters become five, while the 15 of
    // "Congratulations" stay. An empty title gets one as well, so count is at least 1 where it
    // divides below.
    if (letters.size() % 2 == 0) letters.push_back("!");

    // The letters stand on an arch about the middle one.
    const float count = float(letters.size()), middle = count / 2, height = count > 8 ? 0.1f : 0.13f;
    for (size_t i = 0; i < letters.size(); ++i) {
        const float place = float(i), away = std::abs(place - middle);
        // For 15 letters the middle is 7.5. The first stands at 0.51 and 0.8 - 0.004 * 7.5 = 0.77,
        // letter 7 almost at the top with 0.798.
        const Vec2 at{0.51f + place * 0.805f / count, 0.8f - 0.06f / count * away};
        if (place > middle) log::debug("20220121 %0.2f", at.y * c.unit());
        Layout& cell = c.box("word", {.at = at, .height = 0.12f, .width = 0.115f, .z = 2});
        // Letters lean outwards, 4 degrees a step. Of 15, the first turns by -30, letter 7 by -2,
        // letter 8 by 4 and the last by 28.
        cell.setRotation(place < middle ? -4 * away : 4 * (place - std::floor(middle)));
        // The letter stands beside its cell's middle: if it swung about that, the arch would lean. A long title has no
        // room for as much, or it would run into the right star.
        const Vec2 letter = c.point(at + Vec2{count > 8 ? 0.015f : 0.0925f, -0.014f});
        // The wanted point lies in the parent, but the letter is a child of the turned cell, so
        // the cell's transform is undone first. Position and rotation must already be set here.
        const Vec2 inCell = cell.localTransform().inverse().apply(letter) / c.unit();
        const Canvas inside = c.in(cell);
        inside.text("createLabel1", letters[i], rewardLetter(inCell, height));
        // The outline sits a hair lower than the letter. Its colour is changed on this copy alone,
        // so other titles keep theirs.
        Canvas::Spec outline = rewardLetterOutline(inCell - Vec2{0, 0.002f}, height);
        outline.letters = Color{103, 69, 52, 255};
        inside.text("create222", letters[i], outline);
        // Last, because it shrinks the cell to 0.01, and the transform above would take that scale
        // in.
        popUp(cell, 1);
    }
}

void GainRewardLayout_UI::createStar(Node& parent, const std::string& name, const std::string& picture, Vec2 at,
                                     Vec2 anchor, Vec2 way) {
    const Canvas c(parent);
    Sprite& star = c.picture(name, picture, {.at = at, .height = 0.207f, .anchor = anchor});
    const float scale = star.scale();
    star.setScale(0);
    star.setOpacity(0);
    // The star flies in during 0.3 seconds, then drifts on for two more. Altogether it travels
    // three times the given way: 0.01 becomes 0.03.
    star.runAction(sequence(spawn(fadeIn(0.3f), scaleTo(0.3f, scale), moveBy(0.3f, c.point(way))),
                            spawn(scaleBy(2, scale + 0.2f), moveBy(2, c.point(way) * 2))));
}

void GainRewardLayout_UI::close() {
    // The shield and the hub are reached through the parent, so both steps precede the removal.
    // Where the parent has no hub, that step is skipped.
    detectAndRemoveChild(parent(), "shieldLayer");
    if (HubInterface* const hub = hubInterfaceIn(parent())) hub->UIActionIn();
    removeFromParent();
}
