// What pets and outfit add to the level's limit, with or without their show.
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelPlay.h"
#include "frame/services/AudioMgr.h"
#include "level/gameScene.h"
#include "levelui/banner/StartBannerLayout_UI.h"
#include "profile/pets/PetAnims.h"

namespace {

constexpr int ShowZ = 999;
constexpr int ShownSeconds = 10;  // that the time pet brings in its show, whatever its table says

// Reads the global, so a bonus must be added before this is called. A missing label is passed
// over, as the strip may be gone.
void showLimit(Label* label) {
    if (label) label->setText(std::to_string(g_game_limitRemains));
}

void pulse(Node* node) {
    if (!node) return;
    const float size = node->scale();
    node->runAction(sequence(easeSineIn(scaleTo(0.3f, 1.5f * size)), easeSineOut(scaleTo(0.3f, size))));
}

}  // namespace

Label* StartBannerLayout_UI::ownLimit() const { return find<Label>("startBannerLayout/timeNumLabel"); }

// The panel hangs under this layout's parent, so this layout must be attached when it is called.
Label* StartBannerLayout_UI::panelLimit() const { return parent()->find<Label>("goalLayout/topLayout/limitLabel"); }

// A node's position counts in its parent's space, hence the way through the parent. The result is
// in this layout's points, not unit heights.
Vec2 StartBannerLayout_UI::placeOf(const Node& node) const { return toLocal(node.parent()->toWorld(node.position())); }

void StartBannerLayout_UI::addLimitBonus(int amount) {
    g_game_limitRemains += amount;
    // The level's own total rises by the same amount as the global limit, so that the two don't
    // drift apart.
    if (gameScene::_instance) gameScene::_instance->customerTotal += amount;
    showLimit(ownLimit());
    showLimit(panelLimit());
}

void StartBannerLayout_UI::skillWithoutAnim(const BuffInfo& skill) {
    if (skill.bonus) addLimitBonus(skill.amount());
}

// The kinds and ids with a show of their own must be sorted out first, since each returns before
// the common one. There, "200007" adds 1 to the limit whatever its amount, provided it has a
// bonus.
void StartBannerLayout_UI::playAnim(const BuffInfo& skill) {
    if (skill.kind == BuffInfo::Skin) return playAddCustomerAnim(skill.amount());
    if (skill.id == "200002") return playPetAnim();
    if (skill.id == "200005") return Pet200005Anim::play(this);
    if (skill.id == "200006") return Pet200006Anim::play(this);
    CommonPetAnim::play(this, skill.id, skill.seconds);
    if (skill.bonus) playAddCustomerAnim(skill.id == "200007" ? 1 : skill.amount());
}

void StartBannerLayout_UI::playPetAnim() {
    Layout& stage = Canvas(*this).panel("PetAnimLayout", {.z = ShowZ});
    const Canvas c(stage);
    Layout& dimming = c.shade(128);
    dimming.setOpacity(0);
    dimming.runAction(fadeIn(0.2f));
    if (Skeleton* const pet =
            c.figure("pet", "pet-200002-skill", "1-ent", {.at = {0.949f, 0.405f}, .z = 10, .scale = 0.00025f}, false))
        pet->addAnimation(0, "1-exit", false);
    AudioMgr::playEffect("se_pet_3_skill.mp3");

    const std::string gift = "+" + std::to_string(ShownSeconds) + getLanTextByCode("gui_Select_Level_Label_Second");
    // Two equal labels lie on top of each other and look like one until each flies to its own
    // number.
    for (const char* name : {"label1", "label2"}) {
        Label& label = c.text(name, gift,
                              {.at = {0.889f, 0.588f},
                               .height = 0.047f,
                               .z = 11,
                               .opacity = 0,
                               .font = {Fonts::Round},
                               .outline = {2, {255, 125, 99}}});
        const float size = label.scale();
        label.setScale(size / 2);
        label.runAction(sequence(delay(2), spawn(fadeIn(0.5f), scaleTo(0.5f, 1.5f * size))));
    }

    // Without a target the label stays where it is, but `arrived` still runs, so the dimming is
    // lifted even when the panel has no label.
    const auto deliver = [this, &stage](const char* name, const Node* target, std::function<void()> arrived) {
        Node& label = *stage.child(name);
        label.runAction(sequence(easeSineIn(moveTo(0.5f, target ? placeOf(*target) : label.position())),
                                 call(std::move(arrived)), removeSelf()));
    };
    const auto give = [this, deliver, &dimming] {
        AudioMgr::playEffect("se_pet_3_exit.mp3");
        // Seconds go to the limit alone, without addLimitBonus, which would raise the customers'
        // total too. The strip's number follows when its label lands.
        g_game_limitRemains += ShownSeconds;
        deliver("label1", ownLimit(), [this] { showLimit(ownLimit()); });
        deliver("label2", panelLimit(), [this, &dimming] {
            dimming.setOpacity(0);
            pulse(ownLimit());
            pulse(panelLimit());
        });
    };

    // It goes when the pet has left, but not before the seconds have arrived; and also without a figure.
    constexpr float GiveAt = 3.23f, Delivery = 0.6f;
    const Skeleton* const pet = stage.child<Skeleton>("pet");
    // A pet of 5 seconds leaves 5 - 3.23 = 1.77 to wait; one of 3.5 would leave 0.27, so 0.6 is
    // taken, as it is without a figure. That outlasts the flight of 0.5, whose callbacks still
    // refer to the stage and its dimming.
    const float petLeft = pet ? pet->duration("1-ent") + pet->duration("1-exit") : 0;
    stage.runAction(sequence(delay(GiveAt), call(give), delay(std::max(petLeft - GiveAt, Delivery)), removeSelf()));
}

void StartBannerLayout_UI::playAddCustomerAnim(int amount) {
    Layout& stage = Canvas(*this).panel("SkinAnimLayout", {.z = ShowZ});
    const Canvas c(stage);
    // The strip must still stand here, as ownLimit is used without a test. The text starts 0.1 to
    // the right of the number and slides 0.08 towards it.
    c.text("label1", "+" + std::to_string(amount),
           {.at = placeOf(*ownLimit()) / c.unit() + Vec2{0.1f, 0.025f},
            .height = 0.05f,
            .z = 11,
            .opacity = 0,
            .color = Black})
        .runAction(sequence(fadeIn(1), easeSineInOut(moveBy(0.3f, c.point({-0.08f, 0}))), removeSelf()));
    const auto give = [this, amount] {
        addLimitBonus(amount);
        pulse(ownLimit());
    };
    // The text is gone after 1.3 seconds, so the number changes at 1.33, just as the text seems to
    // reach it.
    stage.runAction(sequence(delay(1.33f), call(give), delay(1.1f), removeSelf()));
}
