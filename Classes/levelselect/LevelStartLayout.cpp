#include "levelselect/LevelStartLayout.h"

#include "engine/system/Settings.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/services/AdManager.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Scenes.h"
#include "frame/windows/TipsLayout.h"
#include "levelselect/Look.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"
#include "offers/GiftOffers.h"
#include "offers/StaminaLackLayout.h"
#include "profile/pets/PetAnims.h"
#include "story/StoryTaskMgr.h"

namespace {

constexpr int StartLevel = 301;
constexpr int BuyStamina = 963;
constexpr int UseProps = 991;
constexpr float FadeSeconds = 0.5f;

}  // namespace

bool LevelStartLayout::init() {
    if (!BaseLayout::init()) return false;
    schedule("timeOut", 1, [this](float) { timeOut(); });
    scheduleUpdate();
    listen(Events::ItemChange, [this](const EventData&) { refreshItems(); });
    AudioMgr::playEffect(Sounds::ShowWindow);
    return true;
}

void LevelStartLayout::TipsLayer(const std::string& text) {
    const Canvas c(*this);
    c.put("TipsLayout", TipsLayout::create(text, 0.1f), {.at = c.middle(), .z = 999999});
}

// --- Starting -----------------------------------------------------------------------------------------------------

bool LevelStartLayout::lacksStamina() { return !g_endLess_power && g_player_stamina < 1; }

bool LevelStartLayout::isStartArmed() const { return !isStarting && !hasEntered && !isAnswerOwed(this, StartLevel); }

Button& LevelStartLayout::createStartButton(const Canvas& c, Vec2 at, const char* face, const char* staminaIcon,
                                            Widget::Click click) {
    const Canvas box = c.in(c.box("beginBtnLayout", {.at = at, .height = 0.122f, .width = 0.244f, .z = 2}));
    Button& button =
        box.button("beginBtn", face, {.at = box.middle(), .height = 0.122f, .z = 1, .zoom = true}, std::move(click));
    box.title(button, getLanTextByCode("gui_Select_Level_Btn_Start"), {.height = 0.054f, .outline = {2, look::DarkRed}})
        .setY(button.height() * 0.69f);
    box.picture("staminaSpr", staminaIcon, {.at = {0.101f, 0.039f}, .height = 0.042f, .z = 2});
    box.text("staminaLabel", "-1",
             {.at = {0.143f, 0.039f}, .height = 0.038f, .z = 2, .font = {Fonts::Plain}, .outline = {2, look::DarkRed}});
    return button;
}

void LevelStartLayout::requestStart() {
    if (isStartArmed()) sendStartRequest();
}

void LevelStartLayout::startAnswered(const Reply& reply) {
    if (reply.size() < 2 || isStarting || hasEntered) return;
    if (!reply.ok()) {
        StoryTaskMgr::getInstance()->refuseStep();
        return createEnergyLackWindow();
    }

    const std::string& byPet = reply.text(4);
    if (reply.size() < 5 || (byPet != "0" && byPet != "1" && !_style.startsOnAnyGrant)) return;
    isStarting = true;
    if (byPet != "1") return startAfterAd();

    createEnergyLackWindow();
    const auto petIsDone = whileOnStage(*this, [this] { start(!_style.petPaysStamina); });
    Pet200003Anim::play(child(StaminaLackLayout::Name), petIsDone);
}

void LevelStartLayout::startAfterAd() {
    // A window that goes with its whole scene starts nothing.
    const auto go = whileOnStage(*this, [this] {
        if (parent() == runningScene()) start(true);
    });
    if (!AdManager::getInstance()->shouldEnterGameAdPlay()) return start(true);
    const auto offerGift = whileOnStage(*this, [go] { AdFreeGiftLayout::offer(go); });
    AdManager::getInstance()->playScreenAd(AdManager::AroundLevels, offerGift, go);
}

void LevelStartLayout::start(bool costsStamina) {
    utils::blockTouch(this, -1);  // the level that was paid for stays the chosen one
    deductStamina([this, costsStamina] {
        enterGameCallBack();
        if (hasEntered && costsStamina) g_player_stamina -= 1;
        isStarting = false;
        if (!hasEntered) utils::enableTouch(this);
    });
}

void LevelStartLayout::deductStamina(std::function<void()> done) {
    constexpr float RiseSeconds = 7 / 30.f;
    constexpr Color Ink{135, 86, 53};
    const Canvas c(*this);
    const Node* const button = startPanel() ? startPanel()->find("beginBtnLayout/beginBtn") : nullptr;
    const Vec2 from = button ? toLocal(button->parent()->toWorld(button->position())) / c.unit() : c.middle();

    Layout& badge = c.put("deductStamina", Layout::create(), {.at = from + Vec2{0, 0.025f}, .z = 999, .opacity = 0});
    const Canvas on = c.in(badge).with({Fonts::Plain, 10});
    on.picture("carrot", _style.staminaIcon, {.at = {-0.03f, 0}, .height = 0.044f, .z = 3});
    on.text("txt", "-1", {.at = {0.03f, 0}, .height = 0.039f, .z = 4, .color = Ink, .outline = {1, {255, 243, 219}}});
    on.text("txt", "-1", {.at = {0.03f, 0}, .height = 0.039f, .z = 3, .color = Ink, .outline = {2, {84, 36, 4}}});
    badge.runAction(sequence(spawn(easeSineInOut(moveBy(RiseSeconds, c.point({0, 0.04f}))), fadeIn(RiseSeconds)),
                             call(std::move(done)), delay(1), removeSelf()));
}

void LevelStartLayout::enterGameCallBack() {
    if (hasEntered) return;
    prepareLevel();
    g_itemChoosenVec.clear();
    for (const int slot : chosenItemSlots) g_itemChoosenVec.push_back(itemSlotIds[size_t(slot)]);

    // Nothing is given up before the level is known to be there.
    const std::shared_ptr<Scene> level = scenes::createLevel();
    if (!level) return;
    hasEntered = true;
    settings::setInt(g_userID + "lastPlayShop", g_game_stage);
    settings::setInt(g_userID + "lastPlayLvl", g_game_lvl);
    settings::setBool(g_userID + "lastPlaySuccess", false);
    bookProps();
    levelEntered();
    if (parent()) parent()->unscheduleAll();
    director::replaceScene(level, FadeSeconds);
}

void LevelStartLayout::bookProps() const {
    std::vector<std::string> props;
    for (const int slot : chosenItemSlots) props.push_back(std::to_string(itemSlotIds[size_t(slot)]) + "-1");
    if (!props.empty()) request(UseProps, utils::strVecJoin(props, ","));
}

// --- Without stamina ----------------------------------------------------------------------------------------------

void LevelStartLayout::createEnergyLackWindow() {
    removeChild(StaminaLackLayout::Name);
    StaminaLackLayout* const window = StaminaLackLayout::checkAndOpenLayout(this);
    if (!window) return;
    window->energyBuyCallback = [this] { energyBuyTouch(); };
    window->adWatchCallback = [this] { adWatchTouch(); };
}

void LevelStartLayout::timeOut() { StaminaLackLayout::refreshWatchLabelIn(*this); }

void LevelStartLayout::adWatchTouch() {
    StaminaLackLayout::watchStaminaAd(*this, [this] { enterGameCallBack(); });
}

void LevelStartLayout::energyBuyTouch() {
    detectAndRemoveChild(this, StaminaLackLayout::Name);
    if (isAnswerOwed(this, BuyStamina)) return;
    staminaPrice = staminaPriceToday();
    if (g_player_diamond < staminaPrice) return diamondLackWindow();
    AudioMgr::playEffect(look::SpendSound);
    requestFor(this, BuyStamina);
}

bool LevelStartLayout::staminaPurchaseAnswered(const Reply& reply) {
    if (reply.size() != 5) return false;
    if (!reply.ok()) return TipsLayer(reply.text(4)), false;
    bookStaminaPurchase(reply, staminaPrice);
    EventTracking("hp_get", {"2", reply.text(4)});
    TipsLayer(getLanTextByCode("gui_Shop_Float_Purchase_Success"));
    dispatchEvent(Events::ResourcesChange);
    return true;
}
