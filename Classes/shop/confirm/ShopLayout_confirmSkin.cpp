// "Do you want to buy this?" for outfits and pets. A pet shows itself off first, once for each player.
#include "engine/system/Settings.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/shieldLayer.h"
#include "net/Message.h"
#include "shop/ShopLayout.h"
#include "shop/confirm/ConfirmFrame.h"

using namespace shop;

namespace {

constexpr ConfirmFrame SkinFrame{
    "ShopLayout_buySkinWindow_bg.png", {0.928f, 0.508f}, 0.605f, {0.574f, 0.747f}, {1.342f, 0.759f}};
constexpr BuyButton SkinButton{{0.932f, 0.286f}, {0.827f, 0.29f}, {0.862f, 0.29f}, {1.035f, 0.288f}};

// The state of a pet's show, kept in the pet's tag: a tap does nothing while Entering and ends the
// show once Entered.
enum ShowcaseTag { Entering = 111, Entered = 222 };

}  // namespace

void ShopLayout::popupBuySkinLayout(const Goods& goods, Layout* card) {
    const bool isPet = goods->type == PetType;
    const std::string id = std::to_string(goods->ID);
    const std::string kind = getLanTextByCode(isPet ? "gui_Personal_Card_Btn_Pet" : "gui_Personal_Card_Btn_Portrait");
    // Does not wait for the show: the window is built at once underneath, at z 9 against the
    // show's 100 and 101.
    if (isPet) showUniquePetAnimation(id);

    Layout& window = openConfirmation(goods, card);
    // Must be fetched before the holder below is added, because that node is called "mask" too.
    Layout& backdrop = *window.child<Layout>("mask");
    addConfirmFrame(window, SkinFrame, kind + getLanTextByCode("gui_detail"));
    const Canvas c(window);
    fittedText(c, "tips", "*" + getLanTextByCode("gui_confirmBuy") + kind + "[" + goods->name + "]?",
               {.at = {0.574f, 0.658f}, .height = 0.046f, .width = 0.7f, .anchor = LeftMiddle, .color = Ink});

    if (!isPet) {
        c.picture("kanbanBg", "ShopLayout_kanban_bg.png", {.at = {0.696f, 0.481f}, .height = 0.227f});
        c.picture("kanbanFrame", "ShopLayout_kanban_frame.png", {.at = {0.697f, 0.481f}, .height = 0.252f, .z = 1});
    }
    // Holds either the portrait or the pet, and passes its opacity on to them.
    Node& holder = c.put("mask", Node::create(), {.at = {0.697f, 0.481f}});
    holder.setCascadeOpacity(true);
    if (!isPet) {
        c.in(holder).item("portrait", frameOf("ProfileLayout_portrait_", goods->ID), {.longer = 0.227f});
    } else if (Skeleton* const pet = c.in(holder).figure("kanban", "pet-" + id, "breath",
                                                         {.at = {-0.035f, -0.05f}, .scale = 0.000175f, .track = 1})) {
        // A click anywhere on the backdrop makes the pet react once and then breathe in a loop
        // again, both on track 1, where its first animation runs. If the figure could not be made,
        // no handler is set. The pet hangs under the same window as the backdrop, so the bare
        // pointer goes with it.
        backdrop.onClick([this, goods, pet] {
            playPetClickSoundEffect(goods);
            pet->setAnimation(1, "click", false);
            pet->addAnimation(1, "breath", true);
        });
    }

    c.picture("detailBg", "ShopLayout_buySkinWindow_detailBg.png", {.at = {1.044f, 0.479f}, .height = 0.255f});
    c.text("detailTitle", kind + getLanTextByCode("gui_property") + ":",
           {.at = {0.851f, 0.571f}, .height = 0.039f, .anchor = LeftMiddle, .color = Ink});
    c.text("detailContent", isPet ? getPetDesc(goods) : getSkinDesc(goods),
           {.at = {0.872f, 0.536f},
            .height = 0.033f,
            .anchor = TopLeft,
            .color = Ink,
            .lineSpacing = 10,
            .sample = "属性"})
        .setDimensions(320, 0);

    const bool owned = checkIsOwned(goods);
    // The copy of owned dates from the opening. For owned goods the press does nothing.
    addBuyButton(c, goods, SkinButton, owned, [=, this] {
        if (!owned) buyGoods(goods, 1);
    });
}

void ShopLayout::playPetClickSoundEffect(const Goods& goods) {
    // Cuts off the previous click sound, so quick clicks don't pile up; 0 means none has been
    // played yet.
    if (_petSoundId != 0) AudioMgr::stopEffect(_petSoundId);
    _petSoundId = AudioMgr::playEffect("se_pet_" + std::to_string(goods->ID) + "_click.mp3");
}

void ShopLayout::showUniquePetAnimation(const std::string& petId) {
    // One entry for each player and pet: user "7" with pet "12" gives "7-12-showPetAppear".
    const std::string seen = g_userID + "-" + petId + "-" + "showPetAppear";
    if (settings::getText(seen, "0") == "1") return;
    const Canvas c(*this);
    Skeleton* const pet =
        c.figure("pet" + petId, "pet-" + petId, "", {.at = c.middle(), .height = 0.5f, .z = 101, .tag = Entering});
    // Both early returns come before the entry is written, so a pet that could not be shown gets
    // another try next time.
    if (!pet) return;
    // Without one of these the show would never end.
    if (!pet->hasAnimation("ent") || !pet->hasAnimation("breath")) return pet->removeFromParent();

    // The entrance is followed by a single breath, not a loop, so that its completion can end the
    // show without a tap.
    pet->setAnimation(0, "ent", false);
    pet->addAnimation(0, "breath", false);
    settings::setText(seen, "1");
    AudioMgr::playEffect("se_pet_" + petId + "_ent.mp3");

    // Reached from a tap or from the end of the breath. The pet is removed a frame later because
    // this can run inside its own completion callback. The buy button is looked up only now, since
    // the window is built after this method returns, and it may be gone again.
    const auto end = whileOnStage(*pet, [this, pet] {
        detectAndRemoveChild(this, "petAnimationShield");
        utils::removeFromParentInNextFrame(pet);
        if (Widget* const buy = find<Widget>("confirmBuyLayout/buyBtn")) buy->setCostly();  // it lay under the pet
    });
    // Completing "ent" only unlocks the tap; completing the breath ends the show.
    pet->onComplete([pet, end](const std::string& animation) { animation == "ent" ? pet->setTag(Entered) : end(); });
    c.put("petAnimationShield", shieldLayer::create(), {.at = c.middle(), .z = 100})
        .onClick(whileOnStage(*pet, [pet, end] {
            if (pet->tag() == Entered) end();
        }));
}
