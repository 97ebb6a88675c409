// The pets that take turns to walk onto the card, stay a while, and leave.
#include "frame/basics/Chance.h"
#include "frame/basics/Later.h"
#include "frame/services/AudioMgr.h"
#include "profile/card/ProfileLayout.h"

namespace {

constexpr float ComesAfter = 1.5f;
constexpr float Pause = 4.5f;  // between its coming, its two pastimes and its going
constexpr float TapRest = 1;

// All that it does waits on its figure, and ends with it.
struct Visitor {
    std::string id;
    Skeleton* figure;
    Layout* touchArea;

    // Sets the movement on track 0, which replaces what was playing there. With `thenBreathe` the
    // looping breath is queued behind it, so the figure doesn't freeze on the last frame.
    void act(const std::string& movement, bool thenBreathe) const {
        AudioMgr::playEffect("se_pet_" + id + "_" + movement + ".mp3");
        figure->setAnimation(0, movement, false);
        if (thenBreathe) figure->addAnimation(0, "breath", true);
    }

    void come() const {
        figure->setOpacity(255);
        act("ent", true);
    }

    void stay() const {
        // Copies the visitor, since the one in createPet() is gone by the time these run.
        const auto passTime = [pet = *this] {
            pet.act(randomInt(0, 1) == 1 ? "standBy_1" : "standBy_2", true);
            // No taps during a pastime, as a click would cut it off. The figure's onComplete()
            // turns them on again after it.
            pet.touchArea->setTouchEnabled(false);
        };
        const auto go = [pet = *this] {
            pet.act("exit", false);
            pet.touchArea->setTouchEnabled(false);
        };
        touchArea->setTouchEnabled(true);
        // Counted from the end of "ent": pastimes start at 4.5 and 9 seconds, and it leaves at
        // 13.5.
        figure->runAction(sequence(delay(Pause), call(passTime), delay(Pause), call(passTime), delay(Pause), call(go)));
    }
};

}  // namespace

void ProfileLayout::createPetCorner(Layout& content) {
    const Canvas c(content);
    if (!themeFigure(c, "petBgSpine", "profileTheme3_" + playerInfo.profileTheme, 10))
        c.picture("petBg", "ProfileLayout_petBg_0.png", {.at = {0.323f, 0.244f}, .height = 0.287f, .z = 10});
    createPet(content);
}

void ProfileLayout::createPet(Layout& layout) {
    if (playerInfo.ownedPets.empty()) return;
    constexpr Vec2 Place{0.326f, 0.209f};
    const Canvas c(layout);
    const std::string id = petBag.next(playerInfo.ownedPets);
    Skeleton* const figure = c.figure("pet", "pet-" + id, "", {.at = Place, .z = 10, .opacity = 0, .scale = 0.00013f});
    // The delay hangs on the layout, so the retries end with the card.
    if (!figure) return utils::runInDelay([this, &layout] { createPet(layout); }, Pause, &layout);  // misses its turn

    const Visitor pet{id, figure, &c.box("touchLayout", {.at = Place, .height = 0.325f, .width = 0.23f, .z = 10})};
    pet.touchArea->onClick([this, pet] {
        // A tap within a second of the last accepted one does nothing.
        if (std::exchange(petTapLocked, true)) return;
        pet.act("click", false);
        utils::runInDelay([this] { petTapLocked = false; }, TapRest, this);
    });
    // Drives the visit: "ent" leads to stay(), "exit" to the next pet. The ends of "breath" and
    // "click" match nothing here.
    figure->onComplete([this, &layout, pet](const std::string& movement) {
        if (movement == "ent") pet.stay();
        if (movement == "standBy_1" || movement == "standBy_2") pet.touchArea->setTouchEnabled(true);
        if (movement != "exit") return;
        // Removal waits a frame because this callback belongs to the figure being removed.
        utils::removeFromParentInNextFrame(pet.figure);
        utils::removeFromParentInNextFrame(pet.touchArea);
        createPet(layout);
    });
    // Until then the figure stands there with opacity 0, and come() makes it visible.
    utils::runInDelay([pet] { pet.come(); }, ComesAfter, figure);
}
