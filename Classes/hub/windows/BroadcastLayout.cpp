/*
 * Decodes messages about won prizes and runs them one at a time as a line of text across the hub.
 * pushMsg puts each message into the queue of a single layout on the running scene, which it opens
 * when there is none. tryPickOneShow builds the next line unless one is still moving, and the end
 * of the movement calls it again. When the queue is empty the layout removes itself, and the next
 * message opens a new one.
 */
#include "hub/windows/BroadcastLayout.h"

#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/Json.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/Labels.h"
#include "hub/HubCodes.h"
#include "net/models/GoodsModel.h"

namespace {

constexpr const char* Name = "BroadcastLayout";
constexpr float PointsASecond = 15;  // of the line's own length: that is how long it takes

// Field 4 is base64 around a JSON object, whose itemStr holds item and amount as in "5-20". A
// missing or non-numeric amount drops the message before parseRewardItem sees it.
std::optional<BroadcaseInfo> broadcastIn(const std::vector<std::string>& fields) {
    if (fields.size() < 5) return std::nullopt;
    const rapidjson::Document win = utils::stringToJson(utils::base64Decode(fields[4]));
    const std::vector<std::string> prize = utils::strSplit(utils::getStringMember(win, "itemStr"), "-");
    if (prize.size() < 2 || !utils::toInt(prize[1])) return std::nullopt;
    return BroadcaseInfo{utils::getStringMember(win, "name"),
                         GoodsModel::parseRewardItem(utils::getStringMember(win, "property"), prize[0], prize[1]),
                         utils::getStringMember(win, "poolID")};
}

}  // namespace

void BroadcastLayout::pushMsg(const std::vector<std::string>& fields) {
    const Scene* const hub = runningScene();
    if (!hub || hub->name() != "MainScene") return;
    std::optional<BroadcaseInfo> info = broadcastIn(fields);
    if (!info) return log::debug("[解析广播数据]异常");

    // Looked up by name on the scene, so messages that come close together share one layout and
    // one queue.
    if (!hub->child(Name)) make<BroadcastLayout>()->openLayout(Name, AboveAllWindows);
    BroadcastLayout& marquee = *hub->child<BroadcastLayout>(Name);
    marquee._msgs.push_back(std::move(*info));
    marquee.tryPickOneShow();
}

bool BroadcastLayout::init() {
    if (!BaseLayout::init()) return false;
    _atlasGroup = Name;
    _extraAtlases = {"BroadcastLayout_Sprite0"};
    loadAssets();
    return true;
}

void BroadcastLayout::tryPickOneShow() {
    // The "content" child is the sign that a line is still moving. A new message then just waits
    // in the queue.
    if (child("content")) return;
    if (_msgs.empty()) return removeFromParent();
    // createContent gets a reference into the queue, so the entry may be popped only afterwards.
    createContent(_msgs.front());
    _msgs.pop_front();
}

void BroadcastLayout::createContent(const BroadcaseInfo& info) {
    const Canvas window(*this);
    const Canvas c = window.in(window.box("content", {.z = 1}));
    c.picture("bg", "BroadcastLayout_Bg.png", {.at = {0.928f, 0.881f}, .height = 0.051f});
    c.picture("speaker", "BroadcastLayout_speaker.png", {.at = {0.551f, 0.878f}, .height = 0.097f});
    c.picture("bear", "BroadcastLayout_bear.png", {.at = {1.321f, 0.87f}, .height = 0.04f});
    createLabelLayout(c, info);
}

void BroadcastLayout::createLabelLayout(const Canvas& c, const BroadcaseInfo& info) {
    constexpr float StripWidth = 0.679f;
    Layout& strip = c.panel("labelLayout", {.at = {0.955f, 0.881f}, .height = 0.05f, .width = StripWidth});
    // The label starts and ends outside the strip, and clipping hides it there.
    strip.setClipping(true);

    const std::string prize =
        info.reward.num >= 2 ? GoodsModel::getCountedRewardName(info.reward) : GoodsModel::getRewardName(info.reward);
    // The pool selects the wording: a poolID of "3" looks up "gui_broadCast_winningTips_3".
    const std::string line = filledText(getLanTextByCode("gui_broadCast_winningTips_" + info.poolID),
                                        {{"{{reward}}", prize}, {"{{name}}", info.name}});

    Label& label = c.in(strip).text(
        "label", line, {.at = {StripWidth, 0.026f}, .height = 0.032f, .anchor = {0, 0.5f}, .font = Fonts::Title});
    // The whole line is coloured first and the prize after it, or the line's colour would cover
    // the prize's.
    utils::searchAndSetColor(&label, line, {191, 88, 12});
    utils::searchAndSetColor(&label, prize, {255, 173, 20});

    const float length = label.boundingBox().width;
    // It starts at the strip's right edge and travels its own length, the strip's width and a
    // small gap. The time counts only the length: 300 points take 20 seconds.
    label.runAction(
        sequence(moveBy(length / PointsASecond, {-length - (StripWidth + 0.1f) * c.unit(), 0}), call([this] {
                     // The old line has to go first, because tryPickOneShow does nothing while
                     // "content" exists.
                     removeChild("content");
                     tryPickOneShow();
                 })));
}
