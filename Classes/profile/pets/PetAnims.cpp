/*
 * Plays a pet's skill as a layer over a window or the running scene. A static play() makes the
 * show, builds its stage and figure, and stores the callback. The last movement, a timer or a tap
 * then leads to end(), which calls the callback and lets leave() take the show away. Two of the
 * shows also work on their host window, which they hold weakly, since it may close before they are
 * done.
 */
#include "profile/pets/PetAnims.h"

#include <limits>

#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelPlay.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Labels.h"
#include "frame/windows/Popups.h"

namespace {

// The order counts: performToEnd() takes the last entry as the sign that the show is over.
const std::vector<std::string> ComeStayGo{"ent-1", "breath-1", "exit-1"};

}  // namespace

bool PetAnim::init() {
    if (!Layout::init()) return false;
    setContentSize(windowSize());
    setAnchor(Center);
    return true;
}

Canvas PetAnim::createStage() { return Canvas(Canvas(*this).box("content", {.z = 1})); }

// The sound starts even if the figure can't be made. Its id is kept so that a tap can silence it.
bool PetAnim::perform(const Canvas& c, const std::string& pet, const Canvas::Spec& spec,
                      const std::vector<std::string>& movements) {
    effectId = AudioMgr::playEffect("pet_" + pet + "_skill.mp3");
    Skeleton* const figure = c.figure("sp", "pet-" + pet + "-skill", "", spec);
    if (!figure) return false;
    bool plays = false;
    // Each result overwrites the one before, because the end of the show depends on the last
    // movement alone.
    for (const std::string& movement : movements) plays = figure->addAnimation(0, movement, false);
    return plays;
}

void PetAnim::performToEnd(const Canvas& c, const std::string& pet, const Canvas::Spec& spec,
                           const std::vector<std::string>& movements) {
    // Put off rather than called here, since showSkill() runs before showOver() has stored the
    // callback, and ending now would lose it.
    if (!perform(c, pet, spec, movements)) return utils::runInDelay([this] { end(); }, 0, this);
    // `last` is a copy, because `movements` may be a temporary list that is gone when the figure
    // finishes.
    find<Skeleton>("content/sp")->onComplete([this, last = movements.back()](const std::string& movement) {
        if (movement == last) end();
    });
}

void PetAnim::showSkill(const std::string& pet) {
    const Canvas c = createStage();
    c.shade(0);
    performToEnd(c, pet, {.at = {0.889f, 0.5f}, .scale = 0.0002385f}, {"skill"});
}

void PetAnim::showOver(Node& window, std::string name, Done done) {
    doneCallback = std::move(done);
    setPosition(window.contentSize().center());
    // The largest z order puts the show above the window's other children, and the window now
    // keeps it alive.
    window.addChild(shared(), std::numeric_limits<int>::max(), std::move(name));
}

// The area's tag is the switch. A caller can hold taps back with IgnoresTaps and allow them later,
// and the first accepted tap sets it back so that the fade isn't started twice.
void PetAnim::endOnTap(Widget& area, float fadeSeconds) {
    area.onClick([this, &area, fadeSeconds] {
        if (area.tag() != TakesTaps) return;
        area.setTag(IgnoresTaps);
        runAction(sequence(easeSineOut(fadeOut(fadeSeconds)), call([this] {
                               end();
                               removeFromParent();
                               if (effectId != 0) AudioMgr::stopEffect(effectId);
                           })));
    });
}

void PetAnim::end() {
    // The last movement, a timer and a tap may each come here, and whichever is first wins. The
    // callback therefore runs at most once.
    if (std::exchange(ended, true)) return;
    if (doneCallback) doneCallback();
    leave();
}

void PetAnim::leave() { utils::removeFromParentInNextFrame(this); }

// --- Over the start banner ------------------------------------------------------------------------------------------

void CommonPetAnim::play(Node* layout, const std::string& petId, float timeLimit, Done done) {
    if (!layout) return;
    const auto show = make<CommonPetAnim>();
    show->showSkill(petId);
    // The timer belongs to the show, so it holds a plain pointer. A shared one would make the show
    // keep itself alive.
    if (timeLimit > 0) utils::runInDelay([show = show.get()] { show->end(); }, timeLimit, show.get());
    show->showOver(*layout, "pet" + petId + "Anim", std::move(done));
}

void Pet200005Anim::play(Node* layout, Done done) {
    if (!layout) return;
    const auto show = make<Pet200005Anim>();
    show->showSkill("200005");
    show->showOver(*layout, "pet20005Anim", std::move(done));
}

void Pet200006Anim::play(Node* layout, Done done) {
    if (!layout) return;
    const auto show = make<Pet200006Anim>();
    show->showSkill("200006");
    show->showOver(*layout, "pet20006Anim", std::move(done));
}

// --- Over the result ------------------------------------------------------------------------------------------------

void Pet200004Anim::play(Node* resultWindow, Done done) {
    const auto show = make<Pet200004Anim>();
    if (resultWindow) show->hostWindow = resultWindow->weak();
    show->doneCallback = std::move(done);
    show->setTouchEnabled(true);
    // Touches also go on to the window below, here and on the shade in createContent().
    show->setSwallowTouches(false);
    show->onClick([show = show.get()] {  // who taps before the pet has come doesn't want to wait for it
        // Once the content is there this does nothing, and endOnTap() handles the taps.
        if (!show->child("content")) show->removeFromParent();
    });
    utils::runInDelay([show = show.get()] { show->createContent(); }, 1.5f, show.get());
    utils::popupLayout(show, "petAnim");
}

void Pet200004Anim::createContent() {
    const Canvas c = createStage();
    Layout& anywhere = c.shade(0);
    anywhere.setSwallowTouches(false);
    anywhere.setTag(TakesTaps);
    endOnTap(anywhere, 0.5f);
    performToEnd(c, "200004", {.at = {1.569f, 0.084f}, .scale = 0.0002905f}, ComeStayGo);
    utils::runInDelay([this] { countCoins(); }, 1.2f, this);
}

void Pet200004Anim::countCoins() {
    const std::shared_ptr<Node> host = hostWindow.lock();
    // The result window may have closed during the delays, and then there is nothing to count.
    if (!host || !host->isOnStage()) return;
    // Counts from the number now in the label up to the level's coins, or from 0 if the text isn't
    // a number.
    if (Label* const coins = host->find<Label>("SettlementLayout/successLayout/tipsLabelg"))
        utils::numberScrollEffect(coins, utils::toInt(coins->text()).value_or(0), g_earnedCoins);
}

// --- Over the energy-lack window ------------------------------------------------------------------------------------

void Pet200003Anim::play(Node* energyLackWindow, Done done) {
    if (!energyLackWindow || !energyLackWindow->isOnStage()) {
        // With no window to work on there is no show, but the caller still gets its callback and
        // can go on.
        if (done) done();
        return;
    }
    const auto show = make<Pet200003Anim>();
    show->hostWindow = energyLackWindow->weak();
    show->doneCallback = std::move(done);
    utils::popupLayout(show, "petAnim");
    // Comes after popupLayout(), because bringEnergy() converts positions between this layer and
    // the window, which needs the show to have its place in the scene.
    show->createContent(*energyLackWindow);
}

void Pet200003Anim::createContent(Node& host) {
    const Canvas c = createStage();
    c.shade(0);
    const Size twice = c.room() * 2;
    Layout& mask =
        c.panel("mask", {.at = c.middle(), .height = twice.height, .width = twice.width, .tag = IgnoresTaps});
    // The result isn't needed: the timer below ends this show after 6 seconds, with or without the
    // figure.
    perform(c, "200003", {.at = {0.889f, 0.282f}, .scale = 0.000311f}, ComeStayGo);
    bringEnergy(c, *child("content"), host);

    endOnTap(mask, 1);
    // Taps are ignored for the first second, then one fades the show out within another.
    utils::runInDelay([&mask] { mask.setTag(TakesTaps); }, 1, this);
    utils::runInDelay([this] { end(); }, 6, this);
}

void Pet200003Anim::bringEnergy(const Canvas& c, Node& content, Node& host) {
    Sprite& energy = c.picture("stamina", "stamina.png", {.at = {0.936f, 0.427f}, .height = 0.087f, .opacity = 0});
    const Node* const icon = host.find("energyLackWindow/enerygySpr");
    // The icon lives in another parent's space, so its position goes through world coordinates
    // into the content's. Without an icon the energy flies to a fixed point.
    const Vec2 target = icon ? content.toLocal(icon->parent()->toWorld(icon->position())) : c.point({0.1f, 0.9f});
    // Shrinks or enlarges the sprite to the icon's height: an icon 60 high and a sprite 120 high
    // give 0.5.
    const float scale = icon ? icon->worldBox().height / energy.height() : 0.07f * c.unit() / energy.height();
    const auto arrive = whileOnStage(host, [&host] {
        if (Label* const count = host.find<Label>("energyLackWindow/energyLabel")) count->setText("1");
    });
    // It appears at 2.5 seconds, flies from 3.3 to 3.8, swells and settles until 4.4, and then the
    // window's count becomes 1. That is before the timer ends the show at 6.
    energy.runAction(sequence(delay(2.5f), fadeIn(0.5f), delay(0.3f),
                              spawn(easeSineInOut(moveTo(0.5f, target)), easeSineInOut(scaleTo(0.5f, scale))),
                              easeSineIn(scaleTo(0.3f, 1.2f * scale)), easeSineOut(scaleTo(0.3f, scale)), call(arrive),
                              removeSelf()));
}

// The neighbour is found through the host's parent, so it has to go before the host is taken out.
void Pet200003Anim::leave() {
    if (const std::shared_ptr<Node> host = hostWindow.lock()) {
        detectAndRemoveChild(host->parent(), "upStaminaWindow");
        host->removeFromParent();
    }
    removeFromParent();
}
