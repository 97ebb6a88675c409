/*
 * Builds the strip of props on the start panel, keeps which slots are chosen, and passes the
 * choice on when a level begins. A touch flips the choice and rebuilds that one slot, while a
 * change of the inventory rebuilds the whole strip. The choice is kept as slot numbers and becomes
 * prop ids in prepareLevel, whose result levelEntered then reports, so the two have to run in this
 * order. The panel has to be there before createItem is called.
 */
#include "levelselect/LevelPropsLayout.h"

#include "data/Unlocks.h"
#include "engine/system/Settings.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "frame/player/Ownership.h"
#include "frame/player/Picks.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Popups.h"
#include "levelselect/Look.h"
#include "net/Message.h"
#include "shop/ShopLayout.h"

using Press = Widget::Press;

namespace {

constexpr int UseProps = 991;
constexpr int AutoServeProp = 100006;
// The count, the plus and the mark share this place in a slot, so that one can take over from
// another in tickRotate.
const Canvas::Spec Corner{.at = {0.013f, 0.013f}, .height = 0.034f, .z = 2, .zoom = true};

}  // namespace

bool LevelPropsLayout::init() {
    if (!LevelStartLayout::init()) return false;
    // Slots hold the count they were built with, so a changed inventory needs new ones.
    listen(Events::ItemChange, [this](const EventData&) { refreshItems(); });
    AudioMgr::playEffect(Sounds::ShowWindow);
    return true;
}

// --- Starting -----------------------------------------------------------------------------------------------------

Button& LevelPropsLayout::createStartButton(const Canvas& c, Vec2 at, const char* face, const char* staminaIcon,
                                            Widget::Click click) {
    // deductStamina finds the button by the path "beginBtnLayout/beginBtn", so both names have to
    // stay in step with it.
    const Canvas box = c.in(c.box("beginBtnLayout", {.at = at, .height = 0.122f, .width = 0.244f, .z = 2}));
    Button& button =
        box.button("beginBtn", face, {.at = box.middle(), .height = 0.122f, .z = 1, .zoom = true, .costly = true},
                   std::move(click));
    box.title(button, getLanTextByCode("gui_Select_Level_Btn_Start"), {.height = 0.048f, .outline = {1, look::DarkRed}})
        .setY(button.height() * 0.69f);
    box.picture("staminaSpr", staminaIcon, {.at = {0.101f, 0.032f}, .height = 0.048f, .z = 2});
    box.text("staminaLabel", "-1",
             {.at = {0.141f, 0.034f}, .height = 0.038f, .z = 2, .font = {Fonts::Plain}, .outline = {1, look::DarkRed}});
    return button;
}

void LevelPropsLayout::deductStamina(std::function<void()> done) {
    constexpr float RiseSeconds = 7 / 30.f;
    constexpr Color Ink{135, 86, 53};
    const Canvas c(*this);
    const Node* const button = startPanel() ? startPanel()->find("beginBtnLayout/beginBtn") : nullptr;
    // The button's position counts in its parent, hence the way through world coordinates;
    // dividing by the canvas unit gives the measure that the specs use. Without a button the badge
    // rises from the middle.
    const Vec2 from = button ? toLocal(button->parent()->toWorld(button->position())) / c.unit() : c.middle();

    Layout& badge = c.put("deductStamina", Layout::create(), {.at = from + Vec2{0, 0.025f}, .z = 999, .opacity = 0});
    const Canvas on = c.in(badge).with({Fonts::Plain, 10});
    on.picture("carrot", _style.staminaIcon, {.at = {-0.03f, 0}, .height = 0.044f, .z = 3});
    // The same text lies twice on one spot: the wider dark outline below, at z 3, shows as a
    // second rim around the light one at z 4.
    on.text("txt", "-1", {.at = {0.03f, 0}, .height = 0.039f, .z = 4, .color = Ink, .outline = {1, {255, 243, 219}}});
    on.text("txt", "-1", {.at = {0.03f, 0}, .height = 0.039f, .z = 3, .color = Ink, .outline = {2, {84, 36, 4}}});
    // done runs when the rise ends, after 7/30 of a second, and doesn't wait for the badge, which
    // stays one more second and then removes itself.
    badge.runAction(sequence(spawn(easeSineInOut(moveBy(RiseSeconds, c.point({0, 0.04f}))), fadeIn(RiseSeconds)),
                             call(std::move(done)), delay(1), removeSelf()));
}

void LevelPropsLayout::prepareLevel() {
    // Emptied first, or a second start would add the props again. Chosen slots 2 and then 0 give
    // 100007, 100003.
    g_itemChoosenVec.clear();
    for (const int slot : chosenItemSlots) g_itemChoosenVec.push_back(itemSlotIds[size_t(slot)]);
}

void LevelPropsLayout::levelEntered() {
    settings::setInt(g_userID + "lastPlayShop", g_game_stage);
    settings::setInt(g_userID + "lastPlayLvl", g_game_lvl);
    settings::setBool(g_userID + "lastPlaySuccess", false);
    std::vector<std::string> props;
    // One of each chosen prop goes out, as in "100007-1,100003-1"; with nothing chosen there is no
    // request.
    for (const int prop : g_itemChoosenVec) props.push_back(std::to_string(prop) + "-1");
    if (!props.empty()) request(UseProps, utils::strVecJoin(props, ","));
}

// --- Props --------------------------------------------------------------------------------------------------------

void LevelPropsLayout::createItem(Vec2 at) {
    const Canvas c(*startPanel());
    c.scroll("itemSv", {.at = at, .height = 0.086f, .width = 0.556f, .z = 2}, Canvas::Direction::Horizontal)
        .setInnerSize(c.size(0.556f, 0.09f));
    refreshItems();
}

void LevelPropsLayout::refreshItems() {
    // An inventory change can come while there is no panel or strip yet; then there is nothing to
    // rebuild.
    Node* const strip = startPanel() ? startPanel()->child("itemSv") : nullptr;
    if (!strip) return;
    strip->removeAllChildren();
    for (size_t slot = 0; slot < itemSlotIds.size(); ++slot) createItemCase(slot);
}

Layout& LevelPropsLayout::createSlot(const Canvas& strip, std::string name, size_t slot) {
    return strip.box(std::move(name),
                     {.at = {0.082f + 0.125f * float(slot), 0.046f}, .height = 0.06f, .width = 0.07f, .z = 1});
}

void LevelPropsLayout::createItemCase(size_t slot) {
    const int prop = itemSlotIds[slot], count = getItemNum(prop);
    const auto record = findBy(g_item_unlockInfoClass, &itemUnlockInfo::itemID, prop);
    const itemUnlockInfo unlock = record ? *record : itemUnlockInfo{prop, "0", "1-5"};
    const bool banned = prop == AutoServeProp && isNeedBanAutoSubmit(g_game_stage);
    const bool unlocked = taskFinish(unlock.taskID) && !banned;

    Node& strip = *startPanel()->child("itemSv");
    const std::string name = "createItem" + std::to_string(slot);
    // The box is named after its slot, so an earlier one is replaced rather than covered; after
    // refreshItems has emptied the strip there is none to remove.
    strip.removeChild(name);
    const Canvas c(createSlot(Canvas(strip), name, slot));
    const std::string icon = unlocked ? "item" + std::to_string(prop) + ".png" : "Temp_ChoosePartLayout_lockItem.png";
    const bool isChosen = std::ranges::count(chosenItemSlots, int(slot)) > 0;
    const bool spendsOne = unlocked && count > 0 && !isChosen;  // once the level starts
    c.button("itemBtn", getSafeSpriteFrameName(icon),
             {.at = _style.propAt, .longer = 0.06f, .z = 1, .costly = spendsOne}, {})
        .onPress([=, this](Press press, const Touch&) {
            if (banned) return GlobalTipsLayer(getLanTextByCode("gui_thisShopDisableThisItem"));
            itemTouch(press, unlocked, slot, count, unlock.unlockStage);
        });

    if (isChosen) return tickRotate(count, addMark(c));
    if (!unlocked) return;
    if (count != 0) return addCount(c, count);
    c.button("actBtn", _style.art + "addItemBtn.png", Corner, [] {
        AudioMgr::playEffect(Sounds::ShowWindow);
        ShopLayout::openBuyPropLayout();
    });
}

void LevelPropsLayout::addCount(const Canvas& slot, int count) const {
    slot.picture("numBase", _style.art + "itemNumBase.png", Corner);
    slot.text("limitNumLabel", std::to_string(count),
              {.at = Corner.at, .height = 0.023f, .z = 2, .outline = {1, {146, 62, 0}}});
}

Sprite& LevelPropsLayout::addMark(const Canvas& slot) const {
    return slot.picture("chooseSpr", _style.art + "itemChooseBtn.png", Corner);
}

// A finger that slides off counts like one that lets go.
void LevelPropsLayout::itemTouch(Press press, bool unlocked, size_t slot, int count, const std::string& unlockText) {
    if (press != Press::Ended && press != Press::Cancelled) return;
    if (!unlocked) {
        TipsLayer(getLanTextByCode("gui_Select_Level_Label_Item_Unlock_Splicing_1") + unlockText +
                  getLanTextByCode("gui_Select_Level_Label_Item_Unlock_Splicing_2"));
    } else if (count < 1) {
        if (press == Press::Ended) AudioMgr::playEffect(Sounds::ShowWindow);
        ShopLayout::openBuyPropLayout();
    } else {
        // The choice has to flip first, since createItemCase reads it to pick mark or count.
        unlockItemTouch(int(slot));
        createItemCase(slot);
    }
}

void LevelPropsLayout::unlockItemTouch(int slot) {
    const bool wasChosen = std::erase(chosenItemSlots, slot) > 0;
    if (!wasChosen) chosenItemSlots.push_back(slot);
    AudioMgr::playEffect(wasChosen ? look::GetSound : look::GiveSound);
}

void LevelPropsLayout::tickRotate(int count, Sprite& mark) const {
    Node& slot = *mark.parent();
    const Canvas c(slot);
    // A count of zero comes up when the inventory runs out while the slot stays chosen, as
    // itemTouch sends an empty slot to the shop instead of choosing it.
    if (count < 1) {  // the plus shrinks away, and the mark drops in
        const auto rise = [&c](float seconds, float by) { return moveBy(seconds, c.point({0, by})); };
        c.picture("addBase", _style.art + "addItemBtn.png", Corner)
            .runAction(spawn(rise(0.2f, -0.017f), scaleBy(0.2f, 0)));
        // The height starts at 0.051, falls to 0.017, bounces up to 0.024 and settles at 0.017.
        mark.setPosition(c.point({0.056f, 0.051f}));
        mark.runAction(sequence(rise(0.2f, -0.034f), rise(0.1f, 0.007f), rise(0.1f, -0.007f)));
        return;
    }

    // The count turns away, and the mark turns in.
    constexpr float Swell = 1.3f;
    addCount(c, count);
    // Both turn half round in 0.2 seconds while they grow to 1.3 times their size, then remove
    // themselves, which leaves the place to the mark.
    for (const char* name : {"numBase", "limitNumLabel"})
        slot.child(name)->runAction(sequence(spawn(orbitFlip(0.2f, 0, 180), scaleBy(0.2f, Swell)), removeSelf()));
    const auto showMark = [&mark] {
        mark.setScale(mark.scale() * Swell);
        mark.setOpacity(255);
    };
    // Hidden while the count turns for 0.2 seconds. Then showMark makes it 1.3 times as large, to
    // match the swollen count, and the second half turn brings it back by 1 / 1.3 to its own size.
    mark.setOpacity(0);
    mark.runAction(sequence(delay(0.2f), call(showMark), spawn(orbitFlip(0.3f, 180, 180), scaleBy(0.3f, 1 / Swell))));
}
