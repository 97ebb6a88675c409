// The strip of props that the player may take into the level.
#include "data/Unlocks.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "frame/player/Ownership.h"
#include "frame/player/Picks.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Popups.h"
#include "levelselect/LevelStartLayout.h"
#include "levelselect/Look.h"
#include "shop/ShopLayout.h"

using Press = Widget::Press;

namespace {

// The one prop that a stage can forbid. createItemCase draws it as locked there, whatever the
// player has unlocked.
constexpr int AutoServeProp = 100006;
const Canvas::Spec Corner{.at = {0.013f, 0.013f}, .height = 0.034f, .z = 2, .zoom = true};

}  // namespace

// Needs the start panel to be there already, since it is used unchecked. It makes the empty strip,
// and refreshItems then fills it.
void LevelStartLayout::createItem(Vec2 at) {
    const Canvas c(*startPanel());
    c.scroll("itemSv", {.at = at, .height = 0.086f, .width = 0.556f, .z = 2}, Canvas::Direction::Horizontal)
        .setInnerSize(c.size(0.556f, 0.09f));
    refreshItems();
}

// Rebuilds each case from itemSlotIds. Without a panel or a strip it does nothing, so it may be
// called before createItem has run.
void LevelStartLayout::refreshItems() {
    Node* const strip = startPanel() ? startPanel()->child("itemSv") : nullptr;
    if (!strip) return;
    strip->removeAllChildren();
    for (size_t slot = 0; slot < itemSlotIds.size(); ++slot) createItemCase(slot);
}

// Cases stand 0.125 apart: slot 0 at 0.082, slot 1 at 0.207, slot 3 at 0.457.
Layout& LevelStartLayout::createSlot(const Canvas& strip, std::string name, size_t slot) {
    return strip.box(std::move(name),
                     {.at = {0.082f + 0.125f * float(slot), 0.046f}, .height = 0.06f, .width = 0.07f, .z = 1});
}

// Draws one case anew under its own name, so that a touch can refresh it without rebuilding the
// strip. The button keeps copies of the count and the lock as they are now; when either changes,
// the case must be drawn again.
void LevelStartLayout::createItemCase(size_t slot) {
    const int prop = itemSlotIds[slot], count = getItemNum(prop);
    const auto record = findBy(g_item_unlockInfoClass, &itemUnlockInfo::itemID, prop);
    const itemUnlockInfo unlock = record ? *record : itemUnlockInfo{prop, "0", "1-5"};
    const bool banned = prop == AutoServeProp && isNeedBanAutoSubmit(g_game_stage);
    const bool unlocked = taskFinish(unlock.taskID) && !banned;

    Node& strip = *startPanel()->child("itemSv");
    const std::string name = "createItem" + std::to_string(slot);
    strip.removeChild(name);
    const Canvas c(createSlot(Canvas(strip), name, slot));
    const std::string icon = unlocked ? "item" + std::to_string(prop) + ".png" : "Temp_ChoosePartLayout_lockItem.png";
    c.button("itemBtn", getSafeSpriteFrameName(icon), {.at = _style.propAt, .longer = 0.06f, .z = 1}, {})
        .onPress([=, this](Press press, const Touch&) {
            if (banned) return GlobalTipsLayer(getLanTextByCode("gui_thisShopDisableThisItem"));
            itemTouch(press, unlocked, slot, count, unlock.unlockStage);
        });

    // The corner holds one thing at most: the mark of a chosen slot, nothing on a locked one, the
    // count, or a plus that leads to the shop.
    if (std::ranges::count(chosenItemSlots, int(slot)) > 0) return tickRotate(count, addMark(c));
    if (!unlocked) return;
    if (count != 0) return addCount(c, count);
    c.button("actBtn", _style.art + "addItemBtn.png", Corner, [] {
        AudioMgr::playEffect(Sounds::ShowWindow);
        ShopLayout::openBuyPropLayout();
    });
}

void LevelStartLayout::addCount(const Canvas& slot, int count) const {
    slot.picture("numBase", _style.art + "itemNumBase.png", Corner);
    slot.text("limitNumLabel", std::to_string(count),
              {.at = Corner.at, .height = 0.023f, .z = 2, .outline = {1, {146, 62, 0}}});
}

Sprite& LevelStartLayout::addMark(const Canvas& slot) const {
    return slot.picture("chooseSpr", _style.art + "itemChooseBtn.png", Corner);
}

// A finger that slides off counts like one that lets go.
void LevelStartLayout::itemTouch(Press press, bool unlocked, size_t slot, int count, const std::string& unlockText) {
    if (press != Press::Ended && press != Press::Cancelled) return;
    if (!unlocked) {
        TipsLayer(getLanTextByCode("gui_Select_Level_Label_Item_Unlock_Splicing_1") + unlockText +
                  getLanTextByCode("gui_Select_Level_Label_Item_Unlock_Splicing_2"));
    } else if (count < 1) {
        if (press == Press::Ended) AudioMgr::playEffect(Sounds::ShowWindow);
        ShopLayout::openBuyPropLayout();
    } else {
        // Toggle first, then redraw: createItemCase looks into chosenItemSlots to decide between
        // the mark and the count.
        unlockItemTouch(int(slot));
        createItemCase(slot);
    }
}

// Holds slot indices, not prop ids. std::erase tells how many it removed, so one call both takes
// the slot out and shows whether it was in.
void LevelStartLayout::unlockItemTouch(int slot) {
    const bool wasChosen = std::erase(chosenItemSlots, slot) > 0;
    if (!wasChosen) chosenItemSlots.push_back(slot);
    AudioMgr::playEffect(wasChosen ? look::GetSound : look::GiveSound);
}

// The mark must already hang in its case, because the case is found as its parent and the other
// pieces are added there.
void LevelStartLayout::tickRotate(int count, Sprite& mark) const {
    Node& slot = *mark.parent();
    const Canvas c(slot);
    // itemTouch sends a count below 1 to the shop, so this serves a slot that was chosen elsewhere
    // or whose count has dropped since.
    if (count < 1) {  // the plus shrinks away, and the mark drops in
        const auto rise = [&c](float seconds, float by) { return moveBy(seconds, c.point({0, by})); };
        c.picture("addBase", _style.art + "addItemBtn.png", Corner)
            .runAction(spawn(rise(0.2f, -0.017f), scaleBy(0.2f, 0)));
        // The three moves add up to -0.034, so the mark falls from 0.051 and comes to rest at
        // 0.017.
        mark.setPosition(c.point({0.056f, 0.051f}));
        mark.runAction(sequence(rise(0.2f, -0.034f), rise(0.1f, 0.007f), rise(0.1f, -0.007f)));
        return;
    }

    // The count turns away, and the mark turns in.
    constexpr float Swell = 1.3f;
    // The count is put back only to be turned away. It has to come before the loop, which finds
    // both pieces by name; each removes itself after 0.2 seconds.
    addCount(c, count);
    for (const char* name : {"numBase", "limitNumLabel"})
        slot.child(name)->runAction(sequence(spawn(orbitFlip(0.2f, 0, 180), scaleBy(0.2f, Swell)), removeSelf()));
    // The mark appears at 1.3 times its size, where the count left off, and scaling by 1 / 1.3
    // brings it back to its own.
    const auto showMark = [&mark] {
        mark.setScale(mark.scale() * Swell);
        mark.setOpacity(255);
    };
    mark.setOpacity(0);
    // The delay equals the count's turn. Change one without the other, and the two overlap or
    // leave a gap.
    mark.runAction(sequence(delay(0.2f), call(showMark), spawn(orbitFlip(0.3f, 180, 180), scaleBy(0.3f, 1 / Swell))));
}
