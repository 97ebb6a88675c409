/*
 * Shows a column of props in a running level, rebuilt from the counts whenever they change. A tap
 * goes through propTouch to the level, and its outcome comes back as propAction2 or propUnused,
 * which free _inUse for the next tap. The button on an empty slot goes through buyTouch to the
 * dialogs; play is held once one opens and released when it closes or something is bought. Named
 * timers tell isHelpDue how long a tap or a purchase still counts.
 */
#include "levelui/TopRightMidResourceLayout_UI.h"

#include "engine/base/Log.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/player/Inventory.h"
#include "frame/services/AudioMgr.h"
#include "level/Props.h"
#include "level/gameScene.h"
#include "net/OpenRequests.h"

namespace {

constexpr const char* SlotBase = "TopRightMidResourceLayout_UI_itemBase22.png";
// Shared by the number and the buying button, as a slot has either one or the other.
constexpr Vec2 Badge{0.101f, 0.026f};
constexpr float LongestWait = 5;  // seconds, for the server
constexpr float TimeToTap = 1;    // what has just been bought
constexpr const char* Purchase = "purchase";

std::string pictureOf(int prop) { return "item" + std::to_string(prop) + ".png"; }
std::string slotName(int prop) { return "prop" + std::to_string(prop); }

}  // namespace

bool TopRightMidResourceLayout_UI::init(gameScene& level) {
    if (!BaseLayout::init()) return false;
    setContentSize(getSafeSize());
    _atlasGroup = "TopRightMidResourceLayout";
    _extraAtlases = {"TopRightMidResourceLayout_Sprite0", "item0"};
    loadAssets();

    _level = &level;
    _dialogs.emplace(*this, level, PurchaseDialogs::PropColumn);
    _dialogs->onClosed = [&level] { level.releasePlay(); };
    _dialogs->onBought = [this, &level] {
        // The timer's callback is empty because the timer's presence is the message: isHelpDue
        // asks whether it is scheduled.
        if (isAnswerOwed(this, 980)) scheduleOnce(Purchase, LongestWait, [](float) {});  // not without a link
        level.releasePlay();
    };
    listen(Events::ItemChange, [this](const EventData&) {
        log::debug("TopRightMidResourceLayout_UI 收到item变化");
        refreshLayout();
    });

    const Canvas c(*this);
    _column =
        &c.box("rigthLayout",
               {.at = {c.room().width - 0.058f, 0.855f}, .height = 0.375f, .width = 0.14f, .anchor = {1, 1}, .z = 9});
    refreshLayout();
    return true;
}

void TopRightMidResourceLayout_UI::refreshLayout() {
    _column->removeAllChildren();
    for (size_t i = 0; i < Prop::AtOnce.size(); ++i) {
        // A prop asked for counts as spent before the answer comes: with 1 owned and that one
        // asked for, the count is 0 and the slot offers buying. A locked prop leaves a gap, since
        // places follow `i`.
        const int prop = Prop::AtOnce[i], count = getItemNum(prop) - _level->isPropAsked(prop);
        if (!isPropUnlocked(prop)) continue;
        Layout& slot = createPropLayout(slotName(prop), i, count);
        slot.onClick([this, prop] { propTouch(prop); });
        if (count > 0) continue;

        slot.setTouchEnabled(false);
        const Canvas c(slot);
        c.picture("clip", SlotBase,
                  {.at = {0.0625f, 0.0635f}, .height = 0.107f, .z = 4, .opacity = 122, .tint = {255, 215, 143}});
        pulse(c.button("addBTn", "TopRightMidResourceLayout_UI_buyIcon.png", {.at = Badge, .height = 0.046f, .z = 5},
                       [this, prop] { buyTouch(prop); }));
    }
}

// Index 0 is the top slot: its middle is at 2.5 * 0.125 = 0.3125 of the column's 0.375, the next
// at 0.1875, the third at 0.0625.
Layout& TopRightMidResourceLayout_UI::createPropLayout(const std::string& name, size_t index, int count) {
    Layout& slot = Canvas(*_column).panel(
        name, {.at = {0.122f, (2.5f - float(index)) * 0.125f}, .height = 0.125f, .width = 0.125f, .z = 1});
    const Canvas c = Canvas(slot).with({Fonts::Plain, 10});
    constexpr Vec2 at{0.0625f, 0.0635f};
    c.picture("bgBase", SlotBase, {.at = at, .height = 0.111f, .z = 1});
    c.item("propIcon", pictureOf(Prop::AtOnce[index]), {.at = at, .longer = 0.065f, .z = 2});
    if (count <= 0) return slot;
    c.picture("numberBase", "TopRightMidResourceLayout_UI_numberIcon.png", {.at = Badge, .height = 0.048f, .z = 3});
    c.text("numberLabel", std::to_string(count),
           {.at = Badge, .height = 0.035f, .z = 3, .outline = {1, {103, 69, 54}}});
    return slot;
}

void TopRightMidResourceLayout_UI::propTouch(int prop) {
    if (g_tutorialLayout_on || _inUse || !_level->canUseProps() || !_dialogs->getItemDetialInfo(prop)) return;
    if (!mostImpatient(_level->customers(), 0)) return;
    log::debug("111803 u touched item ");
    // Set before the level is asked, so that an answer during the call isn't overwritten. If none
    // comes, the timer frees it after 5 seconds.
    _inUse = true;
    scheduleOnce("answer", LongestWait, [this](float) { _inUse = false; });
    _level->askToUseProp(prop);
    refreshLayout();
    // The slot is looked up only now because refreshLayout has just replaced it; an animation
    // begun earlier would have gone with the old one.
    utils::btnClickAction(_column->child(slotName(prop)));
    AudioMgr::playEffect(Sounds::Click);
}

bool TopRightMidResourceLayout_UI::isHelpDue() const {
    if (isScheduled(Purchase)) return true;
    // propUnused leaves the "answer" timer running, so the timer alone proves nothing: the level
    // must also still have a prop asked for.
    return isScheduled("answer") &&
           std::ranges::any_of(Prop::AtOnce, [this](int prop) { return _level->isPropAsked(prop); });
}

void TopRightMidResourceLayout_UI::propUnused() {
    _inUse = false;
    refreshLayout();
}

void TopRightMidResourceLayout_UI::purchaseAnswered() {
    if (isScheduled(Purchase)) scheduleOnce(Purchase, TimeToTap, [](float) {});
}

void TopRightMidResourceLayout_UI::buyTouch(int prop) {
    if (!g_tutorialLayout_on && _dialogs->createQuickBuyLayout(prop)) _level->holdPlay();
}

void TopRightMidResourceLayout_UI::propAction2(int prop, Vec2 at) {
    // Otherwise the timer could clear _inUse in the middle of this show, which does so itself once
    // the icon has faded.
    unschedule("answer");
    Sprite& icon = Canvas(*this).item("propIcon", pictureOf(prop), {.at = at, .height = 0.08f, .z = 10});
    const float full = icon.scale();
    const auto eased = [](ActionPtr action) { return easeInOut(std::move(action), 1.5f); };
    icon.setScale(0);
    icon.runAction(sequence(eased(scaleTo(0.132f, full)), eased(scaleTo(0.234f, 0.86f * full)), delay(0.066f),
                            eased(fadeOut(0.297f)), call([this] { _inUse = false; }), removeSelf()));
}

void TopRightMidResourceLayout_UI::createGuideFakeProp(int index) {
    // A negative index turns into a huge size_t and fails the test too. The slot gets no click
    // handler, and the next refreshLayout removes it like the real ones.
    if (size_t(index) < Prop::AtOnce.size()) createPropLayout("fakeProp", size_t(index), 1);
}

void TopRightMidResourceLayout_UI::useGuideFakeProp() { _column->removeChild("fakeProp"); }
