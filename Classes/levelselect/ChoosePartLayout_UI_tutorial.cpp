// The chooser's own lessons, and what the story's guide has it do.
#include "data/ActivityButtons.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/NodeTree.h"
#include "frame/globals/LevelChoice.h"
#include "frame/services/Pictures.h"
#include "frame/windows/TutorialLayers.h"
#include "levelselect/ChoosePartLayout_UI.h"
#include "net/Message.h"
#include "story/guideLayout.h"

namespace {

// Where a step runs.
constexpr int InChooser = 1;
// A step with this value is shown by detectTutorial only while g_openStage_stageLvl is false.
constexpr int AfterUpgrade = 97;
constexpr int InMaterialTab = 98;

// The lesson is stacked downwards from here: ring and finger at 999999, the shield with its hole
// at 999998, the raised holder at 999997.
constexpr int TopZ = 999999;
constexpr const char* Shield = "tutorialShieldLayer";

// The result can be null, as pointAtStart allows for; the ring is placed either way.
Skeleton* pointAt(const Canvas& c, Vec2 at) {
    c.picture("outter", "GuideLayout_pointRound23.png", {.at = at, .height = 0.3f, .z = TopZ});
    return c.figure("finger", "Guidance_Hand", "click", {.at = at, .height = 0.13f, .z = TopZ});
}

}  // namespace

// At most one step is caught up in a frame.
void ChoosePartLayout_UI::followTutorial() {
    // Each call moves seenTutorialIndex on by one, and only the newest index is shown. With 4 seen
    // and g_tutorialIndex at 6, the first call clears up and stops at 5, and the next reaches 6
    // and detects the step.
    if (seenTutorialIndex >= g_tutorialIndex) return;
    endTutorialStep();
    if (++seenTutorialIndex != g_tutorialIndex) return;
    log::debug("102001 openStage detectTutorial");
    detectTutorial();
}

void ChoosePartLayout_UI::detectTutorial() {
    log::debug("102001 detectTutorial %d openStageLayout", g_tutorialIndex);
    for (const auto& step : findAll(g_guildData, &GuildClass::ID, g_tutorialIndex)) {
        g_tutorialLayout_on = true;
        log::debug("102001 openStageLayout detectTutorial %d sceneID %d", g_tutorialIndex, step->sceneID);
        // The tab, level, scroll and selection are set before createChooseWindow, because the page
        // is drawn from them. The lesson comes last, since it looks up its target among the nodes
        // just built.
        if (step->sceneID == InMaterialTab) {
            log::debug("102001 sceneID 98");
            g_openStage_stageLvl = false;
            currentTab = MaterialTab;
            selectLevel(1);
            materialScrollPercent = 0;
            selectedMaterialCase = 0;
            litMaterialCase = -1;
            createChooseWindow();
            // createMaterialUpInfoPart writes these two as well, so they are set after the window
            // is built.
            g_openStage_chooseID = 2;
            g_openStage_chooseLvl = 1;
            showTutorialLayout();
        } else if (step->sceneID == AfterUpgrade) {
            log::debug("102102 sceneID %d tutorial %d", step->sceneID, g_tutorialIndex);
            g_openStage_stageLvl ? log::debug("102102 chose lvl opened") : showTutorialLayout();
        } else if (step->sceneID == InChooser) {
            showTutorialLayout();
        }
    }
}

void ChoosePartLayout_UI::showTutorialLayout() {
    // Clearing first matters: showTutorialStep records each holder's z, and a holder still raised
    // would have its raised z recorded as the one to return to.
    endTutorialStep();
    for (const auto& step : findAll(g_guildData, &GuildClass::ID, g_tutorialIndex)) {
        if (!showTutorialStep(*step)) return;
    }
}

// False when the steps after it can't be shown either.
bool ChoosePartLayout_UI::showTutorialStep(const GuildClass& step) {
    if (step.person != "0") {
        Node& box = *addChild(guideLayout::create(), TopZ, "dialog");
        box.setScale(1.2f);
        box.setPosition(director::visibleSize().width * 0.5f, director::visibleSize().height * 0.2f);
    }
    if (step.node == "0") {
        Canvas(*this).put(Shield, tutorialClearLayer::create(), {.anchor = {}, .z = TopZ});
        return true;
    }

    Node* const holder = child(step.parentNode);
    if (!holder) return false;
    // The z is recorded before it is changed, so that endTutorialStep can put it back. This holds
    // even when the target is missing and the step ends early.
    _raisedForTutorial.push_back({holder->weak(), holder->z()});
    holder->setZ(TopZ - 2);
    const Node* const target = holder->child(step.node);
    if (!target) return true;

    const Canvas c(*holder);
    const Vec2 at = target->position() / c.unit();
    pointAt(c, at);
    // The circle is the stencil of an inverted mask, so the layer inside is drawn everywhere
    // except over the target. The threshold of 0.5 keeps the faint edge of the picture out of the
    // hole.
    const std::shared_ptr<Node> hole = Node::create();
    c.in(*hole).picture("circle", "tutorial_circle.png", {.at = at, .height = 0.3f});
    ClippingNode& mask = *holder->addChild(ClippingNode::create(hole), TopZ - 1, Shield);
    mask.setInverted(true);
    mask.setAlphaThreshold(0.5f);
    if (step.effect == "1") {
        mask.addChild(tutorialLayer::create());
    } else {
        mask.addChild(tutorialClearLayer::create());
    }
    return true;
}

void ChoosePartLayout_UI::endTutorialStep() {
    for (const char* name : {"dialog", Shield}) detectAndRemoveChild(this, name);
    // Undone from the last to the first: if two steps raised the same holder, the second recorded
    // 999997 and the first the true z, which must be restored last. A holder that has been
    // destroyed meanwhile fails to lock and is skipped.
    for (; !_raisedForTutorial.empty(); _raisedForTutorial.pop_back()) {
        const std::shared_ptr<Node> holder = _raisedForTutorial.back().node.lock();
        if (!holder) continue;
        for (const char* name : {"outter", "finger", Shield}) detectAndRemoveChild(holder.get(), name);
        holder->setZ(_raisedForTutorial.back().z);
    }
}

void ChoosePartLayout_UI::pointAtStart(const Canvas& c) {
    if (Skeleton* const finger = pointAt(c, startPanel()->child("beginBtnLayout")->position() / c.unit())) {
        const Vec2 way = c.point({-0.08f, 0.08f});
        // The second move is the exact reverse of the first, so the endless loop doesn't drift.
        finger->runAction(forever(sequence(moveBy(1, way), moveBy(1, -way))));
    }
    // The index is raised before it is sent, so the server gets the new one. It happens even if no
    // finger could be made.
    request(422, ++g_tutorialIndex);
}

// --- For the story's guide ----------------------------------------------------------------------------------------

void ChoosePartLayout_UI::createGuideFakeProp(int slot) {
    Node* const strip = page("partInfoLayout/itemSv");
    if (!strip || slot < 0 || slot >= int(itemSlotIds.size())) return;
    strip->child("createItem" + std::to_string(slot))->setVisible(false);
    const Canvas c(createSlot(Canvas(*strip), "fakeItem", size_t(slot)));
    const std::string icon = "item" + std::to_string(itemSlotIds[size_t(slot)]) + ".png";
    c.button("itemBtn", getSafeSpriteFrameName(icon), {.at = {0.04f, 0.03f}, .longer = 0.06f, .z = 1}, {});
    addMark(c);
    addCount(c, 1);
}

void ChoosePartLayout_UI::useGuideFakeProp(int) {
    Node* const fake = page("partInfoLayout/itemSv/fakeItem");
    if (!fake) return;
    for (const char* name : {"chooseSpr", "numBase", "limitNumLabel"}) fake->removeChild(name);
    tickRotate(1, addMark(Canvas(*fake)));
}

// Acts only on a panel at level 1 or below, with no flash running and no answer owed. The upgrade
// is copied because rebuilding the panel overwrites shownUpgrade.
void ChoosePartLayout_UI::guideItemLevelUp() {
    if (shownUpgrade && g_openStage_chooseLvl <= 1 && !isBusy && !isUpgradeOwed())
        levelUpBtnTouch(Upgrade(*shownUpgrade));
}
