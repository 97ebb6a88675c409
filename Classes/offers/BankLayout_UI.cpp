/*
 * Builds the window of the saving pot and sells its coins for money. The panel is made once during
 * init, and its buy button leads either to the payment or, while the coins are too few, to a short
 * hint. The coin count and the mark of a purchase are globals that are read again at the tap, so
 * the decision doesn't rest on what the panel shows. Closing hands showHubInterface to vanish, so
 * that the hub comes back.
 */
#include "offers/BankLayout_UI.h"

#include "data/Table.h"
#include "data/goods/Products.h"
#include "frame/basics/Later.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Sums.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/player/Prices.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Payments.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/TipsLayout.h"

namespace {

// The limit itself is enough: 18000 coins can be bought, 17999 only bring the hint.
constexpr int FewestCoins = 18000;

// Of several products with that id, the last one that has a price counts.
float priceOf(const std::string& productId) {
    // Stays 0 when no product has the id or none of their price levels is found, and that 0 then
    // goes to the label of the buy button.
    float price = 0;
    for (const auto& product : findAll(g_allInAppPurchase, &inAppPurchaseClass::identifier, productId)) {
        if (const auto level = findBy(g_allCountryCurrency, &inAppPurchaseCurrency::priceLvl, product->priceLvl))
            price = table::toFloat(level->info);
    }
    return price;
}

}  // namespace

bool BankLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    _atlasGroup = "BankLayout";
    loadAssets();
    CreateMoneyBoxWindow();
    return true;
}

void BankLayout_UI::CreateMoneyBoxWindow() {
    // An older panel goes first, so calling this again rebuilds the window with the present number
    // of coins instead of laying a second one over it.
    removeChild("MoneyBoxbaseLayout");
    Layout& panel =
        Canvas(*this).box("MoneyBoxbaseLayout", {.at = {0.889f, 0.5f}, .height = 0.762f, .width = 0.846f, .z = 10});
    if (_isFirstShow) panel.setScale(0.8f);
    const Canvas c = Canvas(panel).with({Fonts::Plain, 10});
    c.picture("MoneyBoxBase", "BankLayout_UI_MoneyBoxBase22.png", {.at = c.middle(), .height = 0.762f});
    c.text("titleLabel", getLanTextByCode("gui_Bank_Title_Bank"),
           {.at = {0.423f, 0.708f}, .height = 0.066f, .z = 3, .font = Fonts::Title, .outline = {1, {164, 80, 25}}});
    c.picture("MoneyBoxCoinBase", "BankLayout_UI_CoinBase22.png", {.at = {0.423f, 0.285f}, .height = 0.07f, .z = 5});
    c.picture("MoneyBoxCoinSpr", "BankLayout_UI_CoinSpr22.png", {.at = {0.285f, 0.285f}, .height = 0.085f, .z = 6});
    // Holds the count from the moment of building; the label doesn't listen for changes.
    c.text("moneyNumberLabel", "+" + std::to_string(g_player_bankGold),
           {.at = {0.44f, 0.285f}, .height = 0.05f, .z = 7, .color = {253, 244, 221}});
    c.button("CloseBtn", "BankLayout_UI_CloseBtn22.png", {.at = {0.82f, 0.69f}, .height = 0.105f, .z = 2, .zoom = true},
             [this] { closeWindow(); });

    // Looked up once and copied into the button's handler, so the price on the label and the
    // purchase belong to the same product.
    const std::string productId = RechargePointDataMgr::getInstance()->getIDByName("SavingPot");
    Button& buy = c.button("BuyBtn", "BankLayout_UI_BlueBtn22.png",
                           {.at = {0.423f, 0.105f}, .height = 0.1f, .z = 2, .zoom = true, .costly = true},
                           [this, productId] { buyBankEvent(productId); });
    c.pressTogether(buy,
                    c.text("BuyLabel", getCurrencySymbol() + " " + utils::floatPriceToString(priceOf(productId), 1),
                           {.at = {0.423f, 0.108f}, .height = 0.054f, .z = 4, .outline = {1, {134, 89, 0}}}));
    c.text("TipLabel", getLanTextByCode("gui_Bank_Label_Confirm_Break"),
           {.at = {0.423f, 0.2f}, .height = 0.045f, .z = 4, .font = Fonts::Title, .color = {118, 78, 51}});
}

void BankLayout_UI::buyBankEvent(const std::string& productId) {
    if (g_bank_isPurchase) return;
    // The payment ends some time after the tap. The closing is wrapped in whileOnStage because the
    // window may have left the stage by then.
    if (g_player_bankGold >= FewestCoins)
        return buyWithMoney(productId, whileOnStage(*this, [this] { closeWindow(); }));
    // The hint is a child of the whole layout, not of the panel, so it isn't shrunk with it, and
    // its z puts it far above the panel's 10.
    const Canvas c(*this);
    c.put("TipsLayout", TipsLayout::create(getLanTextByCode("gui_Bank_Float_Wait"), 0.1f),
          {.at = c.middle(), .z = 999999});
}

void BankLayout_UI::closeWindow() {
    AudioMgr::playEffect("se_ui_btn_2.mp3");
    // The main interface is a sibling of this window and may be absent.
    if (Node* const interface = parent()->child("MainInterfaceLayout_UI")) interface->setVisible(true);
    vanish(showHubInterface);
}

void BankLayout_UI::spendDiamondTouch() {
    AudioMgr::playEffect("se_ui_btn_1.mp3");
    // The exchange empties the pot while handing over its old count: a purse of 500 and a pot of
    // 18000 become 18500 and 0. The event follows afterwards, so that listeners read the new
    // numbers.
    g_player_gold = utils::sum(g_player_gold, std::exchange(g_player_bankGold, 0));
    dispatchEvent(Events::ResourcesChange);
    vanish(showHubInterface);
}

void BankLayout_UI::MoneyBoxWindowAction(Node& pot) {
    runAction(call([this] { _isFirstShow = false; }));
    const Canvas c(pot);
    if (Particles* const sparks = c.particles("", "BankLayout_UI_particlestoreUIEffect1.plist",
                                              {.at = c.middle(), .z = 10, .scale = 0.004f})) {
        // The sparks shrink from 40 to 20 and fade out, since their end colour has an alpha of 0.
        sparks->settings.count = 5;
        sparks->settings.startSize.value = 40;
        sparks->settings.endSize.value = 20;
        sparks->settings.endColor.value = {1, 1, 1, 0};
    }
    RotationAction(pot, "BankLayout_UI_MoneyBoxEffect.png", 0.6f);
}

// Without a stencil the light becomes a sibling of the node; with one, it goes into a mask beside
// the stencil's node. Whichever of them is used must already have a parent.
void BankLayout_UI::RotationAction(Node& node, const std::string& picture, float height, const Stencil* clip) {
    const Canvas c(clip ? *clip->node.parent() : *node.parent());
    // A quarter turn a second, so a full turn takes four.
    const auto turn = [&](const Canvas& where, Vec2 at) {
        where.picture("BackEffect", picture, {.at = at, .height = height, .z = 2}).runAction(forever(rotateBy(1, 90)));
    };
    // Positions of nodes are divided by the unit to become the fractions that a Canvas takes: with
    // a unit of 720, 360 becomes 0.5.
    if (!clip) return turn(c, node.position() / c.unit());
    ClippingNode& mask =
        c.mask("clip", clip->picture, {.at = clip->node.position() / c.unit(), .z = 2, .threshold = 0});
    mask.stencil()->setScale(0.95f * clip->node.scale());
    turn(c.in(mask), {});
}

void BankLayout_UI::simpleCloseBtnTouch(Node& node, const std::string& child) {
    // Leaves before the sound, so closing something that is already gone stays silent.
    if (!node.child(child)) return;
    node.removeChild(child);
    AudioMgr::playEffect("se_ui_close_1.mp3");
}
