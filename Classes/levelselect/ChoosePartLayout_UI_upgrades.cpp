// The two tabs in which the shop's coins buy better materials, machines and dishes.
#include "engine/base/Log.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "frame/windows/StrokedText.h"
#include "levelselect/ChoosePartLayout_UI.h"
#include "levelselect/Look.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"

namespace {

// In the same unit as the list's visible height of 0.714, so a little under three rows show at
// once.
constexpr float RowHeight = 0.25f;
// Used twice in a row by lightAction: the white fades in for this long, then fades out for as long
// over the new picture.
constexpr float FlashSeconds = 0.5f;
constexpr float Middle = 0.314f;  // of the panel

// What the upgrade brings at a level: an icon and a number, around `x`.
void createValue(const Canvas& c, const char* stem, const Upgrade& upgrade, int level, float x) {
    constexpr float Y = 0.315f;
    // The coin icon for type 0 is chosen first, so it wins even for a dish. Other dishes and types
    // 2 and 3 show the count icon, and what is left shows the clock-like alternative.
    const bool isCount = upgrade.form == UpgradeForm::Dish || upgrade.type == 2 || upgrade.type == 3;
    const std::string icon = upgrade.type == 0 ? levels::shopCoin()
                             : isCount         ? "ChoosePartLayout_formerNum.png"
                                               : "Temp_ChoosePartLayout_time.png";
    const std::string value = valueAtLevel(upgrade.values, level);
    const std::string text = value.empty()      ? "??"
                             : upgrade.isTime() ? value + getLanTextByCode("gui_Select_Level_Label_Second")
                                                : "x " + value;
    c.item(stem + std::string("Gold"), icon, {.at = {x - 0.05f, Y}, .height = 0.06f, .z = 2});
    c.text(stem + std::string("Label"), text,
           {.at = {x - 0.012f, Y},
            .height = 0.05f,
            .anchor = look::Left,
            .z = 2,
            .outline = {2, look::DarkRed},
            .shrink = 0.105f});
}

// The picture's outline, all white.
Sprite& whiten(const Canvas& c, const char* name, const std::string& picture, Vec2 at, float height) {
    // The picture serves as a stencil over a plain white sprite, and pixels fainter than 0.1 are
    // left out. The inner sprite is returned, so callers fade the white and leave the mask alone.
    ClippingNode& outline = c.mask("outline", picture, {.at = at, .height = height, .z = 6, .threshold = 0.1f});
    return c.in(outline).picture(name, "ChoosePartLayout_whiteMaskBase.png", {.height = 1, .z = 2});
}

void sparkle(const Canvas& c, const char* name, const char* plist, Vec2 at, float life, float duration) {
    Particles* const particles = c.particles(name, plist, {.at = at, .z = 9, .scale = 0.0004f});
    // Without particles there is nothing to tune. Otherwise these lines override what the plist
    // set, and the end colour has zero alpha so that each spark fades out.
    if (!particles) return;
    particles->settings.life.value = life;
    particles->settings.duration = duration;
    particles->settings.count = 4;
    particles->settings.endColor.value = {1, 1, 1, 0};
}

}  // namespace

void ChoosePartLayout_UI::createUpgradePage(const Canvas& c) {
    const std::vector<Upgrade> upgrades = currentTab == MaterialTab ? materialUpgrades() : machineUpgrades();
    c.picture("leftPartCaseBase", "ChoosePartLayout_leftPartCaseBase2.png",
              {.at = {0.35f, 0.412f}, .height = 0.757f, .z = 1});
    createTotalMaterial(c, upgrades);
    // An index beyond the list leaves the panel unbuilt. The cast turns a negative index into a
    // huge one, so that is caught too.
    if (size_t(selectedMaterialCase) < upgrades.size())
        createMaterialUpInfoPart(c, upgrades[size_t(selectedMaterialCase)]);
}

// --- The list -----------------------------------------------------------------------------------------------------

void ChoosePartLayout_UI::createTotalMaterial(const Canvas& c, const std::vector<Upgrade>& upgrades) {
    // Two entries to a row, rounded up: seven entries make (7 + 1) / 2 = 4 rows and an inner
    // height of 1.0. Four entries need only 0.5, so the height stays at 0.714 and the rows fill
    // from the top.
    const int count = int(upgrades.size()), rows = (count + 1) / 2;
    const float height = std::max(0.714f, float(rows) * RowHeight);
    ScrollView& list = c.scroll("totalMaterialSv", {.at = {0.35f, 0.412f}, .height = 0.714f, .width = 0.476f, .z = 2});
    list.setInnerSize(c.size(0.476f, height));
    // The inner size comes first, because a scroll percentage means something only against the
    // full height.
    list.jumpTo(0, materialScrollPercent);
    for (int row = 0; row < rows; ++row) {
        // Heights count from the bottom, so row 0 takes the highest place: with an inner height of
        // 1.0 it is centred at 0.875 and row 3 at 0.125.
        const Vec2 at{0.238f, height - RowHeight * (float(row) + 0.5f)};
        const Canvas pair(c.in(list).box("createMaterialGrop" + std::to_string(row),
                                         {.at = at, .height = RowHeight, .width = 0.44f, .z = 1}));
        // The upper bound stops an odd list short: with seven entries, row 3 runs from 6 to min(8,
        // 7) and makes one entry.
        for (int index = 2 * row; index < std::min(2 * row + 2, count); ++index)
            createMaterialSingleCase(pair, upgrades[size_t(index)], index);
    }
}

void ChoosePartLayout_UI::createMaterialSingleCase(const Canvas& row, const Upgrade& upgrade, int index) {
    const int column = index % 2;
    // The name repeats from row to row and is unique only inside its row's box. Taps are ignored
    // while isBusy, so the page isn't rebuilt by a tap in the middle of a flash.
    Layout& entry = row.panel(
        "createMaterial" + std::to_string(column),
        {.at = {0.107f + 0.226f * float(column), 0.125f}, .height = RowHeight, .width = 0.212f, .z = 1}, [this, index] {
            if (!isBusy) materialCaseTouch(index);
        });
    // A locked entry takes no touch, shows the empty picture and gets no level label.
    entry.setTouchEnabled(upgrade.isUnlocked);

    const Canvas c(entry);
    c.picture("materialBase", "ChoosePartLayout_materialBase22.png", {.at = c.middle(), .height = 0.235f});
    const std::string picture =
        getSafeSpriteFrameName(upgrade.isUnlocked ? upgrade.picture(upgrade.level) : "ChoosePartLayout_empty.png");
    Sprite& icon = c.picture("createMaterial", picture, {.at = {0.106f, 0.148f}, .longer = 0.156f, .z = 1});
    // lightAction removes this icon and draws its own in its place, so the reference must not be
    // used after this call. It also clears litMaterialCase, which makes the flash happen once.
    if (index == litMaterialCase) lightAction(icon, picture);
    if (!upgrade.isUnlocked) return;

    const Color outline = upgrade.level == 3 ? Color{0, 47, 87} : Color{77, 29, 1};
    c.text("levelLabel",
           upgrade.isBest ? getLanTextByCode("gui_Select_Level_Label_Item_Max") : std::to_string(upgrade.level),
           {.at = {0.106f, 0.042f}, .height = 0.029f, .z = 9, .color = look::Orange, .outline = {1, outline}});
}

void ChoosePartLayout_UI::keepMaterialScroll() {
    // When the current page has no such list, the cast gives null and the last percentage is kept.
    // The clamp keeps the stored value within 0 to 100 for the next jumpTo.
    if (const auto* const list = dynamic_cast<ScrollView*>(page("totalMaterialSv")))
        materialScrollPercent = std::clamp(list->percent().y, 0.f, 100.f);
}

void ChoosePartLayout_UI::materialCaseTouch(int index) {
    if (index == selectedMaterialCase) return;
    AudioMgr::playEffect(Sounds::Click);
    selectedMaterialCase = index;
    // Must come before the window is rebuilt, since the position is read from the list on screen.
    // Otherwise the list would jump back to an older place at each selection.
    keepMaterialScroll();
    createChooseWindow();
}

// --- The panel ----------------------------------------------------------------------------------------------------

void ChoosePartLayout_UI::createMaterialUpInfoPart(const Canvas& window, const Upgrade& upgrade) {
    // What is shown is remembered for guideItemLevelUp, and the two globals are what
    // upgradeAnswered reports to the event tracking.
    shownUpgrade = upgrade;
    g_openStage_chooseID = upgrade.id;
    g_openStage_chooseLvl = upgrade.panelLevel;

    const Canvas c(
        window.box("materialUpInfoLayout", {.at = {0.933f, 0.432f}, .height = 0.846f, .width = 0.66f, .z = 1}));
    c.picture("coinBase", "ChoosePartLayout_coinBase.png", {.at = {0.3f, 0.8f}, .height = 0.058f});
    c.item("createCoin", levels::shopCoin(), {.at = {0.2f, 0.8f}, .height = 0.07f});
    c.text("createCoinLabel", std::to_string(g_player_currency),
           {.at = {0.312f, 0.8f},
            .height = 0.046f,
            .font = {Fonts::Title},
            .outline = {2, {154, 69, 0}},
            .shrink = 0.15f});
    c.button("exchangeBtn", "ChoosePartLayout_exchangeBtn.png",
             {.at = {0.51f, 0.798f}, .height = 0.068f, .zoom = true, .sound = "se_ui_btn_1.mp3"},
             [this] { createExchangeWindow(); });
    c.text("exchangeLabel", getLanTextByCode("gui_Select_exchangeLabel"),
           {.at = {0.51f, 0.802f}, .height = 0.038f, .outline = {2, look::DarkRed}, .shrink = 0.15f});

    c.picture("rightInfoBase", "ChoosePartLayout_rightInfoBase23.png",
              {.at = {Middle, 0.38f}, .height = 0.75f, .z = -1});
    c.picture("rightLogo", "ChoosePartLayout_rightLogo22.png", {.at = {0.55f, 0.105f}, .height = 0.16f});
    c.text("titleLabel", upgrade.name,
           {.at = {Middle, 0.698f}, .height = 0.056f, .font = {Fonts::Title}, .color = {148, 90, 64}, .shrink = 0.52f});
    c.item("materialSpr", upgrade.picture(upgrade.panelLevel), {.at = {Middle, 0.515f}, .longer = 0.26f});
    c.picture("rewardBase", "ChoosePartLayout_rewardBase22.png", {.at = {Middle, 0.315f}, .height = 0.095f});

    // At the best level there is no next value, so one value stands in the middle and neither the
    // arrow nor the button is made.
    if (upgrade.isBest) {
        createValue(c, "former", upgrade, upgrade.panelLevel, Middle);
        haloText(c, "createSecondTitle", getLanTextByCode("gui_Select_Level_Label_Max"),
                 {.at = {Middle, 0.205f},
                  .height = 0.05f,
                  .color = {148, 90, 64},
                  .outline = {3, White},
                  .letters = Color{72, 39, 25}});
        return;
    }
    // The present level stands left of the arrow and the next one right of it: a panelLevel of 2
    // compares the values of levels 2 and 3.
    createValue(c, "former", upgrade, upgrade.panelLevel, Middle - 0.15f);
    c.picture("upArrow", "ChoosePartLayout_upArrow22.png", {.at = {Middle, 0.315f}, .height = 0.058f, .z = 2});
    createValue(c, "latter", upgrade, upgrade.panelLevel + 1, Middle + 0.14f);
    c.text("upLabel", getLanTextByCode("gui_Select_Level_Label_Upgrade"),
           {.at = {Middle, 0.212f}, .height = 0.046f, .color = look::Coral, .outline = {2, White}});
    // An upgrade without a cost gets no button. A cost of 0 does get one, labelled as free.
    if (const std::optional<int> cost = upgrade.cost()) createLevelUpButton(c, upgrade, *cost);
}

void ChoosePartLayout_UI::createLevelUpButton(const Canvas& c, const Upgrade& upgrade, int cost) {
    constexpr float LabelHeight = 0.036f, Pressed = 1.15f;
    // The click handler is empty because buying is done in the press handler below, which also
    // sees cancelled touches.
    Button& button = c.button("lvlUpBtn", "ChoosePartLayout_levelUpBtn22.png",
                              {.at = {Middle, 0.12f}, .height = 0.1f, .zoom = true, .costly = true}, {});
    button.setPassToParents(false);
    c.item("btnLogo", levels::shopCoin(), {.at = {Middle - 0.06f, 0.125f}, .height = 0.056f});
    Label& label = c.text("btnLabel", cost == 0 ? getLanTextByCode("gui_Demolition_Label_Free") : std::to_string(cost),
                          {.at = {Middle + 0.035f, 0.125f}, .height = LabelHeight, .outline = {2, look::DarkRed}});

    // A finger that slides off buys too.
    button.onPress([this, c, &label, upgrade](Press press, const Touch&) {
        // While an answer is owed the press is ignored altogether, so a second tap can't order the
        // same level again.
        if (isUpgradeOwed() || press == Press::Moved) return;
        // The label follows the button's zoom by hand: 0.036 grows to 0.0414 on touch and returns
        // on release. It is done before the isBusy check, so the label shrinks back even when
        // nothing is bought.
        c.fit(label, press == Press::Began ? LabelHeight * Pressed : LabelHeight);
        if (press == Press::Began || isBusy) return;
        storeShopCoins(g_player_currency);
        dispatchEvent(Events::ResourcesChange);
        levelUpBtnTouch(upgrade);
    });
}

// --- Buying -------------------------------------------------------------------------------------------------------

void ChoosePartLayout_UI::levelUpBtnTouch(const Upgrade& upgrade) {
    // No cost means there is nothing to buy. Coins equal to the cost are enough; with fewer, the
    // window that offers coins for diamonds opens and no upgrade is requested.
    const std::optional<int> cost = upgrade.cost();
    if (!cost) return;
    if (g_player_currency >= *cost) return lvlUpBtnServerMsg(upgrade);
    AudioMgr::playEffect(Sounds::ShowWindow);
    createGoldLackWindow(*cost);
}

void ChoosePartLayout_UI::lvlUpBtnServerMsg(const Upgrade& upgrade) {
    log::debug("form %d machineType %d", int(upgrade.form), upgrade.type);
    AudioMgr::playEffect("se_choosePartAnima_levelUp_tolvane.mp3");
    // An id of 0 sends nothing. Otherwise the level asked for is the one after the panel's, and no
    // coins are taken here: that waits for upgradeAnswered.
    if (upgrade.requestId() != 0)
        requestFor(this, upgrade.requestId(), g_game_stage, upgrade.id, upgrade.panelLevel + 1);
}

// One at a time in each tab.
bool ChoosePartLayout_UI::isUpgradeOwed() const {
    // Only the current tab's requests count, so an unanswered material upgrade doesn't block one
    // for a machine.
    const auto isOwed = [this](int id) { return isAnswerOwed(this, id); };
    return currentTab == MaterialTab ? isOwed(320) : isOwed(321) || isOwed(322) || isOwed(323) || isOwed(324);
}

// Seven fields are a success, whatever the status says.
void ChoosePartLayout_UI::upgradeAnswered(const Reply& reply) {
    if (reply.size() != 7) return;
    // An answer's id is the request's with one more digit, so 3201 / 10 gives 320. The cost is
    // reckoned from what was asked, because the panel may show another upgrade by the time the
    // answer comes.
    const int id = reply.id(), cost = upgradeCost(id / 10, reply.askedNumber(1), reply.askedNumber(2));
    const UpgradeForm form = id == 3201 ? UpgradeForm::Material : id == 3231 ? UpgradeForm::Dish : UpgradeForm::Machine;
    // The seventh field holds the new list. List and coins are stored before showUpgraded, so that
    // the rebuilt page draws the new level and balance.
    storeShopList(form, reply.text(6));
    storeShopCoins(g_player_currency - cost);

    const bool isMaterial = form == UpgradeForm::Material;
    // Must run before the page is rebuilt, which writes the new level into g_openStage_chooseLvl.
    // Buying level 3 from level 2 reports 2 + 1 = 3 here, but would report 4 afterwards.
    EventTracking(isMaterial ? "material_level" : "equipment_level",
                  {std::to_string(g_openStage_chooseID), std::to_string(g_openStage_chooseLvl + 1)});
    EventTrackingGoldVary(EResRaryType::Spend, cost, g_player_gold,
                          isMaterial ? EGoldVaryAction::MaterialUpgrade : EGoldVaryAction::MachineUpgrade);
    showUpgraded(id);
}

void ChoosePartLayout_UI::showUpgraded(int reply) {
    constexpr int FirstCases = 8;
    // With one of the first eight entries selected and a stored position of 0, the stored value is
    // left alone and the rebuilt list opens at the top. In other cases the present position is
    // kept.
    if (selectedMaterialCase >= FirstCases || materialScrollPercent > 0) keepMaterialScroll();
    isBusy = true;
    // Marks the entry that createMaterialSingleCase is to flash while the page is rebuilt, so it
    // must be set before the build starts.
    litMaterialCase = selectedMaterialCase;
    reply == 3231 || reply == 3241 ? createChoosePartLayer() : createChooseWindow();
    // lightAction sets the mark back to -1 and frees isBusy later by itself. A mark still standing
    // means no entry was lit and nobody else would free it, so that is done here.
    if (std::exchange(litMaterialCase, -1) != -1) isBusy = false;  // the page has nothing to flash
}

// After trouble the server has told what the shop holds.
void ChoosePartLayout_UI::showRenewedShop() {
    // The progress is taken over in every tab, but only the two upgrade tabs are redrawn. The
    // scroll is read before the old list goes.
    takeShopProgress();
    if (currentTab != MaterialTab && currentTab != MachineTab) return;
    keepMaterialScroll();
    createChooseWindow();
}

// Plays the upgrade in place of the icon: sparks and a white outline fading in, then the new
// picture under a white that fades out. isBusy, set by showUpgraded, holds until the first half
// ends.
void ChoosePartLayout_UI::lightAction(Sprite& icon, const std::string& picture) {
    Node& entry = *icon.parent();
    const Canvas c(entry);
    // Place and height are read before the icon is removed, and divided by the unit because the
    // canvas multiplies by it again.
    const Vec2 at = icon.position() / c.unit();
    const float height = icon.boundingBox().height / c.unit();
    icon.removeFromParent();
    litMaterialCase = -1;

    sparkle(c, "particle", "ChoosePartLayout_particlestar.plist", {at.x, at.y * 0.6f}, 0.4f, 0.7f);
    sparkle(c, "particleLine", "ChoosePartLayout_particleline.plist", {at.x, at.y * 0.5f}, 0.3f, 0.4f);
    Sprite& white = whiten(c, "White", picture, at, height);
    white.setOpacity(0);
    white.runAction(fadeIn(FlashSeconds));

    // The page may be built anew meanwhile: the flash then ends all the same.
    const auto reveal = whileOnStage(entry, [=] {
        c.picture("newMaterial", picture, {.at = at, .height = height, .z = 6});
        whiten(c, "whiteUpdate", picture, at, height).runAction(fadeOut(FlashSeconds));
    });
    // The delay hangs on the chooser and not on the entry, so isBusy is cleared even if the entry
    // has been destroyed. Hung on the entry, a rebuild could leave the lists and the buy button
    // dead.
    utils::runInDelay(
        [=, this] {
            log::debug("??   %s", picture);
            reveal();
            isBusy = false;
        },
        FlashSeconds, this);
}

// --- Exercises ----------------------------------------------------------------------------------------------------

void ChoosePartLayout_UI::createAbilityPage(const Canvas& c) {
    constexpr int abilityCount = 3;
    c.picture("leftPartCaseBase", "ChoosePartLayout_leftPartCaseBase2.png",
              {.at = {0.35f, 0.412f}, .height = 0.757f, .z = 1});
    // The entries stand 0.243 apart from the top down, centred at 0.655, 0.412 and 0.169.
    for (int index = 0; index < abilityCount; ++index) createAbilityCase(c, index);
    createAbilityUpInfoPart(c);
}

void ChoosePartLayout_UI::createAbilityCase(const Canvas& window, int index) {
    const Canvas c(window.panel(
        "createAbility" + std::to_string(index),
        {.at = {0.35f, 0.655f - 0.243f * float(index)}, .height = 0.235f, .width = 0.212f, .z = 2}, [this, index] {
            // The exchange stores the new index and hands back the old one, so a tap on the entry
            // already chosen rebuilds nothing.
            if (std::exchange(chosenAbilityIndex, index) != index) createChooseWindow();
        }));
    c.picture("materialBase", "ChoosePartLayout_materialBase22.png", {.at = c.middle(), .height = 0.235f});
    c.picture("abilitySpr", "ChoosePartLayout_empty.png", {.at = {0.106f, 0.14f}, .longer = 0.156f});
}

void ChoosePartLayout_UI::createAbilityUpInfoPart(const Canvas& window) {
    const Canvas c(
        window.box("abilityUpInfoLayout", {.at = {0.933f, 0.432f}, .height = 0.846f, .width = 0.66f, .z = 1}));
    c.picture("rightInfoBase", "ChoosePartLayout_rightInfoBase23.png", {.at = {Middle, 0.38f}, .height = 0.75f});
    c.text("titleLabel", getLanTextByCode("gui_Select_Level_Btn_Exercise"),
           {.at = {Middle, 0.698f}, .height = 0.056f, .font = {Fonts::Title}, .color = {148, 90, 64}});
    c.picture("abilitySpr", "ChoosePartLayout_empty.png", {.at = {Middle, 0.515f}, .longer = 0.26f});
    Button& button = c.button("levelUpBtn", "ChoosePartLayout_abilityUpBtn.png",
                              {.at = {Middle, 0.12f}, .height = 0.1f, .zoom = true}, {});
    c.title(button, getLanTextByCode("gui_Select_Level_Label_Upgrade"),
            {.height = 0.05f, .outline = {2, look::DarkRed}});
    // Opens on release and on a cancelled touch alike, so a finger that slides off the button
    // counts as well.
    button.onPress([this](Press press, const Touch&) {
        if (press == Press::Ended || press == Press::Cancelled) createAbilityUpSecondWindow(30000, 20000);
    });
}
