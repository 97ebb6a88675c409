// What lies over both pools, the draw, and the replies.
#include "gacha/machine/GachaLayout.h"

#include "engine/stage/Director.h"
#include "engine/system/Files.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/UIMgr.h"
#include "gacha/ExclusiveCoins.h"
#include "gacha/machine/GachaPopups.h"
#include "gacha/machine/GachaShopLayout.h"
#include "net/OpenRequests.h"
#include "shop/ShopLayout.h"

namespace {

constexpr int Draw = 897, ShopInfo = 1028;

}  // namespace

bool GachaLayout::init() {
    if (!BaseLayout::init()) return false;
    files::addSearchPath("GachaLayout");
    loadFixedResources();
    scheduleUpdate();
    // Must come before updateResLayout(), which uses the two coin labels without checking that
    // they exist. It also builds the first pool screen, whose counter updateRemains() then fills
    // in.
    createContent();
    updateResLayout();
    updateRemains();
    for (const auto& change : {Events::ResourcesChange, Events::ItemChange})
        listen(change, [this](const EventData&) { updateResLayout(); });
    listen(Events::StatesRenewed, [this](const EventData&) { updateRemains(); });
    // Without pool data the window closes itself again, but 0.1 seconds later, because init() is
    // still building it here.
    if (!_gachaModel->poolDataReady) utils::runInDelay([this] { close(); }, 0.1f, this);
    // The music is pushed here and stopped in onExit(), so the two belong together.
    AudioMgr::playBgm("bgm_luckyWheel.mp3", true, BgmMode::Push);
    return true;
}

void GachaLayout::loadFixedResources() {
    _atlasGroup = "GachaLayout";
    _extraAtlases = {"GachaLayout_Sprite0", "GachaLayout_Sprite1", "GachaLayout_variable0",
                     inLanguage("GachaLayout_Sprite_Lan")};
    loadAssets();
}

void GachaLayout::close() { UIMgr::getInstance()->close(this); }

void GachaLayout::onExit() {
    if (!director::inTransition()) AudioMgr::stopBgm();  // else the next scene's music plays already
    BaseLayout::onExit();
}

void GachaLayout::update(float) {
    // The handlers are built anew on each frame and keep nothing between frames. Whatever has to
    // last until a reply comes belongs in the members.
    takeReplies(this, {
                          {.id = 8971,
                           .handle = [this](const Reply& reply) { onReceiveDraw(reply); },
                           .paid = [this](const Reply& reply) { showWhatWasDrawn(reply); }},
                          exclusiveCoinsReply(*this),
                          _lottoRecords.reply(true, [this] { createRecordLayout(); }),
                          {10281,
                           [this](const Reply& reply) {
                               _gachaModel->parseShopInfo(reply);
                               // openGachaShop() hides this window, so the visibility test keeps a
                               // second reply from opening a second shop over the first.
                               if (_gachaModel->shopInfoReady && isVisible()) openGachaShop();
                           },
                           2},
                      });
}

void GachaLayout::createContent() {
    const Canvas c = Canvas(Canvas(*this).box("content", {.z = 10})).with(Fonts::Title);
    createResLayout(c);
    c.button("exchangeBtn", "Gacha_exchangeBtn.png", {.at = {0.909f, 0.803f}, .height = 0.175f},
             [this] { _gachaModel->shopInfoReady ? openGachaShop() : request(ShopInfo); });
    c.text("exchangeLabel", getLanTextByCode("gui_exchangeShop_title"),
           {.at = {0.909f, 0.741f}, .height = 0.03f, .z = 12, .outline = {2, {214, 103, 0}}});
    // Both arrows share this callback: with two pools, going back and going forward lead to the
    // same one.
    const auto change = [this] { onClickChangePoolBtn(); };
    c.button("lastPoolBtn", "Gacha_triangle_left.png", {.at = {0.076f, 0.47f}, .height = 0.095f}, change);
    c.button("nextPoolBtn", "Gacha_triangle_left.png", {.at = {1.702f, 0.47f}, .height = 0.095f, .mirrored = true},
             change);
    c.button("prizeBtn", languagePicture("Gacha_prizeBtn_Lan"), {.at = {0.97f, 0.123f}, .height = 0.086f},
             [this] { createPrizePreviewLayout(); });
    c.button("closeBtn", "Gacha_closeBtn.png", {.at = {1.665f, 0.909f}, .height = 0.104f}, [this] { close(); });
    createPool2Layout();
}

void GachaLayout::createResLayout(const Canvas& content) {
    const Canvas c(content.panel("resLayout", {.at = {1.327f, 0.947f}, .height = 0.084f, .width = 0.534f, .z = 44}));
    c.picture("bg1", "Gacha_coinBg.png", {.at = {0.133f, 0.042f}, .height = 0.045f});
    c.picture("coin1", "Gacha_coin1.png", {.at = {0.049f, 0.044f}, .height = 0.073f});
    c.text("numLabel1", "99999", {.at = {0.153f, 0.039f}, .height = 0.048f, .color = {96, 96, 96}});
    c.button("buyCoin1Btn", "Gacha_buyCoinBtn.png", {.at = {0.24f, 0.042f}, .height = 0.058f},
             [this] { ShopLayout::openBuyTicketLayout(), close(); });
    c.picture("bg2", "Gacha_coinBg.png", {.at = {0.42f, 0.042f}, .height = 0.045f});
    c.picture("coin2", "Gacha_coin2.png", {.at = {0.336f, 0.042f}, .height = 0.073f});
    c.text("numLabel2", "99999", {.at = {0.443f, 0.039f}, .height = 0.048f, .color = {198, 124, 0}});
    c.button("buyCoin2Btn", "Gacha_buyCoinBtn.png", {.at = {0.528f, 0.042f}, .height = 0.058f},
             [this] { createBuyGachaCoinsLayout(); });
}

void GachaLayout::updateResLayout() {
    find<Label>("content/resLayout/numLabel1")->setText(std::to_string(g_player_lottoTicket_free));
    find<Label>("content/resLayout/numLabel2")->setText(std::to_string(g_player_lottoTicket_paid));
}

// The label can be missing: createPool2Layout() returns before it adds the machine when the
// featured outfit has no data. The path starts with the current pool's name, so _curPoolID has to
// be set already.
void GachaLayout::updateRemains() {
    const int left = isExclusive() ? _gachaModel->remainTimes2 : _gachaModel->remainTimes;
    if (Label* const label = find<Label>(poolName() + "/restTimesLabel"))
        label->setText(
            filledText(getLanTextByCode("gui_gachaLayout_remainingTimes"), {{"{{num}}", std::to_string(left)}}));
}

// Decides between drawing and offering coins. In the permanent pool, a draw of ten with 7 common
// coins leaves 3 missing. With 5 exclusive coins the player is asked whether those may fill the
// gap, and consent draws all ten. With only 2 exclusive coins the common coins are reported as
// short. In the exclusive pool common coins never help, so any shortage leads to the offer of
// exclusive ones.
void GachaLayout::onClickPlayBtn(int times) {
    const int missing = times - (isExclusive() ? g_player_lottoTicket_paid : g_player_lottoTicket_free);
    if (missing <= 0) return draw(times);
    if (isExclusive()) return createLackGachaCoinLayout(Shortage::ExclusiveCoins, missing);
    if (g_player_lottoTicket_paid < missing) return createLackGachaCoinLayout(Shortage::CommonCoins, missing);
    createLackGachaCoinLayout(Shortage::CoveredByExclusive, missing, [this, times] { draw(times); });
}

bool GachaLayout::checkBeforePlay(int times) {
    if (isExclusive() ? g_player_lottoTicket_paid >= times : g_player_lottoTicket_free != 0) return true;
    isExclusive() ? createLackGachaCoinLayout(Shortage::ExclusiveCoins, times - g_player_lottoTicket_paid)
                  : createLackGachaCoinLayout(Shortage::CommonCoins, times);
    return false;
}

void GachaLayout::draw(int times) {
    // Only one draw may be under way: while an answer to the last one is owed, a further click
    // sends nothing and plays no sound.
    if (isAnswerOwed(this, Draw)) return;
    // The order of the numbers matters, since the reply handlers read them back by position:
    // showWhatWasDrawn() takes the pool as number 0, onReceiveDraw() the count as number 1.
    requestFor(this, Draw, int(_curPoolID), times);
    AudioMgr::playEffect("se_gachaMachine_knob.mp3");
}

// It moves the machine that stands there now.
void GachaLayout::onReceiveDraw(const Reply& reply) {
    if (!reply.ok()) return;
    // The prizes are put on show first. If they cannot be read, the machine stays still and the
    // coin labels are left as they are.
    if (!popupGetRewardWindow(reply.text(4))) return renewAfter(reply);
    if (Skeleton* const button = find<Skeleton>(poolName() + "/gachaButton"))
        button->setAnimation(1, reply.askedNumber(1) == 1 ? "once" : "tenth", false);
    if (Skeleton* const machine = find<Skeleton>(poolName() + "/gachaMachine")) {
        // The working animation plays once, and idle is queued behind it on the same track, so the
        // machine comes to rest by itself.
        machine->setAnimation(1, "working", false);
        machine->addAnimation(1, "idle", true);
    }
    updateResLayout();
    AudioMgr::playEffect("se_gachaMachine_working.mp3");
}

// The list shows the prizes of one pool.
void GachaLayout::showWhatWasDrawn(const Reply& reply) {
    // The record page filters by _curPoolID, so the window must stand on the pool that was drawn
    // from before the page opens. As there are only two pools, one switch is enough. The records
    // are then renewed without regard to the ten seconds, because a list asked for before the draw
    // would lack its prizes.
    if (reply.askedNumber(0) != int(_curPoolID)) onClickChangePoolBtn();
    _lottoRecords.renew(*this);
}

void GachaLayout::openGachaShop() {
    const std::shared_ptr<GachaShopLayout> shop = GachaShopLayout::create();
    // Leaving here keeps the machine visible, since it is hidden only after the shop has opened.
    if (!shop) return;
    shop->openLayout("GachaShop", INT_MAX - 1);
    // The window is hidden, not closed, so its pool and its records are kept until the shop's exit
    // callback shows it again.
    setVisible(false);
    shop->setExitCallback(whileOnStage(*this, [this] { setVisible(true); }));
}
