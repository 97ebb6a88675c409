/*
 * Holds the shop's frame, its tab bar and balances, and the static openers that lead to a certain
 * tab or confirmation. Opening runs init(), which loads the tables, picks the tabs, builds the
 * frame and shows the recommended page; an opener then switches from there. onClickMainClassBtn()
 * is the one way to change tabs: it moves the highlight, drops the old page's sub-classes and
 * calls createPage(). The openers depend on that order, as a sub-class can be chosen only after
 * its page has been built.
 */
#include "shop/ShopLayout.h"

#include "data/goods/Products.h"
#include "engine/stage/Director.h"
#include "frame/basics/Language.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/Popups.h"
#include "net/ConnectionMgr.h"

using namespace shop;

namespace {

constexpr float FadeSeconds = 1 / 3.f;
constexpr const char* ShopOpenedStep = "145";  // what the guide waits for

// Places in the gift tab's column.
constexpr int DiamondsButton = 1, TicketsButton = 4;

struct TabLook {
    int tab;
    Color color;
    bool always = true;  // else only while it has something to sell
};
// The order here is the order of the buttons in the bar.
constexpr TabLook Tabs[] = {
    {Tab::Recommended, {199, 140, 243}},
    {Tab::Gifts, {236, 109, 194}},
    {Tab::Skins, {236, 117, 109}},
    {Tab::Decorations, {78, 221, 133}},
    {Tab::Props, {236, 166, 109}},
    {Tab::Shops, {239, 198, 71}},
    {Tab::Pets, {110, 223, 255}},
    {Tab::Customers, {255, 143, 130}, false},
    {Tab::ProfileThemes, {163, 207, 51}, false},
};

struct Balance {
    std::string name;
    const int* amount;
    const char* icon;
    float iconHeight;
    Vec2 iconAt, bgAt, numberAt;
};
// updateResBar() pairs these with _shownBalances by index, so a new row needs a longer array
// there. The amounts are pointers, so the globals' present values are read each time.
const Balance Balances[] = {
    {"diamond", &g_player_diamond, "diamond.png", 0.057f, {0.056f, 0.046f}, {0.159f, 0.045f}, {0.167f, 0.043f}},
    {"gold", &g_player_gold, "coin.png", 0.065f, {0.348f, 0.046f}, {0.46f, 0.045f}, {0.465f, 0.043f}},
    {"tool", &g_player_tool, "wood.png", 0.065f, {0.644f, 0.048f}, {0.764f, 0.046f}, {0.769f, 0.043f}},
};

}  // namespace

// Only three tabs differ in number from the goods they list; for the others the tab's number is
// the category.
int shop::cateOfTab(int tab) {
    if (tab == Tab::Decorations) return Cate::Decoration;
    if (tab == Tab::Props) return Cate::Prop;
    return tab == Tab::Shops ? Cate::Shop : tab;
}

int shop::tabOfCate(int cate) {
    // Tickets share the props' tab, but cateOfTab() gives only Cate::Prop for it, so the search
    // below would miss them and end at Recommended.
    if (cate == Cate::Ticket) return Tab::Props;
    for (const TabLook& look : Tabs) {
        if (cateOfTab(look.tab) == cate) return look.tab;
    }
    return Tab::Recommended;
}

// --- Coming and going ---------------------------------------------------------------------------------------------

bool ShopLayout::init() {
    if (!BaseLayout::init()) return false;
    // Has to precede createContent(), which needs the pictures, the tables and the list of tabs.
    loadFixedResources();
    setTouchEnabled(true);
    utils::addBlockTouchLayer(this, 0);
    scheduleUpdate();
    createContent();
    createResLayout();
    listen(Events::StatesRenewed, [this](const EventData&) { showRenewedGoods(); });
    return true;
}

void ShopLayout::loadFixedResources() {
    _atlasGroup = "ShopLayout";
    _extraAtlases = {inLanguage("ShopLayout_Lan"), "ShopLayout_shopDetail"};
    loadAssets();
    readTables();
    for (const auto& [tab, color, always] : Tabs) {
        // The tables must be read by now, since a tab that isn't shown always appears only if its
        // category has goods. This is settled once per opening.
        if (always || !getCurrentGoods(cateOfTab(tab)).empty())
            _mainClasses.push_back({tab, getLanTextByCode("gui_shopLayout_Tab" + std::to_string(tab)), color});
    }
}

void ShopLayout::onEnter() {
    BaseLayout::onEnter();
    // Paired with onExit(), so the setting lasts just as long as the shop is on stage.
    ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(true);
}

void ShopLayout::onExit() {
    ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(false);
    BaseLayout::onExit();
}

void ShopLayout::closeLayout(std::function<void()> onClosed) {
    // A second call is ignored, and so is the callback that comes with it.
    if (std::exchange(_closing, true)) return;
    if (!utils::containsAnyChild(runningScene(), {"ChoosePartLayout_UI", "RandomChallengeLayout"})) showHubInterface();
    detectAndRemoveChild(parent(), "shieldLayer");
    utils::blockTouch(this, -1);
    const auto closed = [this, onClosed = std::move(onClosed)] {
        if (_onCloseCallback) _onCloseCallback();
        if (onClosed) onClosed();
    };
    // The callbacks run after the fade of a third of a second and before the window removes
    // itself, so `this` is still valid in them.
    runAction(sequence(fadeOut(FadeSeconds), call(closed), removeSelf()));
}

// --- Openers ------------------------------------------------------------------------------------------------------

ShopLayout* ShopLayout::openLayout() {
    if (!runningScene() || runningScene()->child(NodeName)) return nullptr;
    const std::shared_ptr<ShopLayout> window = create();
    utils::popupLayout(window, NodeName);
    // The pointer doesn't own the window: the stage keeps it, so callers should use it at once and
    // not store it.
    return window.get();
}

void ShopLayout::openBuyDiamondLayout() {
    if (ShopLayout* const window = openLayout()) window->onClickMainClassBtn(Tab::Gifts, false);
}

void ShopLayout::openBuyPropLayout() {
    if (ShopLayout* const window = openLayout()) window->onClickMainClassBtn(Tab::Props, false);
}

void ShopLayout::openBuyTicketLayout() {
    ShopLayout* const window = openLayout();
    if (!window) return;
    // A free ticket goes before those for sale: the player lands in the props' tab if there is
    // one, else at the tickets in the gifts' tab.
    if (window->getOneFreeTicketGoods()) return window->onClickMainClassBtn(Tab::Props, false);
    window->onClickMainClassBtn(Tab::Gifts, false);
    window->onClickSubClassBtn(TicketsButton, IdAtIndex, false);
}

void ShopLayout::openAndBuy(int goodsId) {
    ShopLayout* const window = openLayout();
    if (!window) return;
    const Goods goods = window->getShopInfoById(goodsId);
    // An unknown id closes the shop that was just opened.
    if (!goods) return window->closeLayout();
    window->onClickMainClassBtn(tabOfCate(goods->cate), false);
    window->autoChooseConfirmBuyWindow(goods);
}

void ShopLayout::autoChooseConfirmBuyWindow(const Goods& goods) {
    // Tested by id ahead of the switch, so the week card gets the common window whatever its
    // category is.
    if (goods->ID == GoodsId::WeekCard) return popupCommonBuyLayout(goods, nullptr);
    switch (goods->cate) {
        case Cate::ComboPack:
        case Cate::Gift:
        case Cate::Set:
            return popupBuyGiftLayout(goods, nullptr);
        case Cate::Skin:
        case Cate::Pet:
            return popupBuySkinLayout(goods, nullptr);
        case Cate::Customer:
            return popupBuyCustomerLayout(goods, nullptr);
        default:
            return popupCommonBuyLayout(goods, nullptr);
    }
}

void ShopLayout::openBuyBargainDiamondLayout(std::function<void()> callback) {
    ShopLayout* const window = openLayout();
    if (!window) return;
    window->onClickMainClassBtn(Tab::Gifts, false);
    window->onClickSubClassBtn(DiamondsButton, IdAtIndex, false);
    window->openBuyOneDiamondGiftWindow(std::move(callback));
}

void ShopLayout::openBuyOneDiamondGiftWindow(std::function<void()>) {
    const auto packOf = [this](const char* offer) {
        return getShopInfoByIdentifier(RechargePointDataMgr::getInstance()->getIDByName(offer));
    };
    Goods pack = packOf("SpecialJumpGiftPackOne");
    // The second pack stands in when the first isn't found or is owned already.
    if (!pack || checkIsOwned(pack)) pack = packOf("SpecialJumpGiftPackTwo");
    if (!pack) return removeFromParent();
    // Serves two ends: kept as the step after a purchase and passed on as the window's onClose.
    // Should both run, _closing lets only the first through.
    _afterBuyCallback = [this] { closeLayout(); };
    popupBuyGiftLayout(pack, nullptr, _afterBuyCallback);
}

// --- The frame ----------------------------------------------------------------------------------------------------

void ShopLayout::createContent() {
    _contentLayout = &Canvas(*this).box("content", {.z = 1});
    const Canvas c(*_contentLayout);
    c.picture("bg", "ShopLayout_bg.png", {.at = {0.889f, 0.5f}, .height = 1});
    c.put("mainClassLayout", createMainClassLayout(), {.at = {0.941f, 0.078f}, .z = 2});
    c.button("closeBtn", "ShopLayout_closeBtn.png", {.at = {0.051f, 0.94f}, .height = 0.096f, .z = 3},
             [this] { closeLayout(); });
    c.picture("title", languagePicture("ShopLayout_title_Lan"), {.at = {0.2f, 0.948f}, .height = 0.074f, .z = 2});
    // The bar must be in place before this, as the click looks up the tab's button there to
    // highlight it.
    onClickMainClassBtn(Tab::Recommended, false);
    dispatchEvent("GuideNext", ShopOpenedStep);
}

void ShopLayout::createResLayout() {
    const Canvas c(
        Canvas(*this).panel("resLayout", {.at = {1.356f, 0.955f}, .height = 0.09f, .width = 0.903f, .z = 10}));
    for (const Balance& balance : Balances) {
        c.picture(balance.name + "Bg", "ShopLayout_resBg.png", {.at = balance.bgAt, .height = 0.051f});
        c.picture(balance.name, balance.icon, {.at = balance.iconAt, .height = balance.iconHeight});
        c.text(balance.name + "Num", "0",
               {.at = balance.numberAt, .height = 0.048f, .outline = {1, {39, 13, 2}}, .shrink = 0.16f});
    }
    c.button("diamondAddBtn", "ShopLayout_resAddBtn.png", {.at = {0.27f, 0.046f}, .height = 0.054f}, {});
    // The labels start at "0" and the remembered amounts at -1, so this first call also writes a
    // balance of 0.
    updateResBar();
}

void ShopLayout::updateResBar() {
    for (size_t i = 0; i < std::size(Balances); ++i) {
        const int amount = *Balances[i].amount;
        // Touches a label only when its amount has changed. If 500 is shown and the player now has
        // 420, exchange() stores 420 and returns 500, so the text is set; the next call gets 420
        // back and does nothing.
        if (std::exchange(_shownBalances[i], amount) != amount)
            find<Label>("resLayout/" + Balances[i].name + "Num")->setText(std::to_string(amount));
    }
}

Card ShopLayout::createMainClassLayout() {
    constexpr float Pitch = 0.158f;
    // Leaves 0.07 beyond the centres of the first and last buttons. Seven tabs give 6 * 0.158 +
    // 0.14 = 1.088, with the last centre at 0.07 + 0.948 = 1.018.
    const Card bar = newCard(float(_mainClasses.size() - 1) * Pitch + 0.14f, 0.142f);
    for (float x = 0.07f; const ShopLayout_GoodsCateInfo& tab : _mainClasses) {
        Canvas(*bar).put("classBtn" + std::to_string(tab.cate), createClassBtnLayout(tab), {.at = {x, 0.071f}});
        x += Pitch;
    }
    return bar;
}

Card ShopLayout::createClassBtnLayout(const ShopLayout_GoodsCateInfo& tab) {
    const Card button = newCard(0.12f, 0.133f);
    // Copies the number, not the reference to the tab, which the handler may outlive.
    button->onClick([this, number = tab.cate] { onClickMainClassBtn(number, false); });
    const Canvas c(*button);
    c.picture("bgNormal", frameOf("ShopLayout_iconBtnNormal", tab.cate), {.at = {0.06f, 0.05f}, .height = 0.132f});
    c.picture("bgActive", frameOf("ShopLayout_iconBtnActive", tab.cate),
              {.at = {0.06f, 0.064f}, .height = 0.133f, .hidden = true});
    c.picture("icon", frameOf("ShopLayout_icon", tab.cate), {.at = {0.059f, 0.068f}, .height = 0.07f});
    fittedText(c, "label", tab.text,
               {.at = {0.06f, 0.016f}, .height = 0.036f, .width = 0.14f, .color = tab.color, .outline = {2, White}});
    return button;
}

void ShopLayout::onClickMainClassBtn(int tab, bool force) {
    // `force` rebuilds the page of the tab that is open already.
    if (tab == _curMainClass && !force) return;
    // Turns the old mark off and the new one on. At first the old tab is 0, which has no button,
    // and a conditional tab may be missing from the bar; find() then gives null, and the page is
    // still built.
    for (const int which : {_curMainClass, tab}) {
        Node* const mark = _contentLayout->find("mainClassLayout/classBtn" + std::to_string(which) + "/bgActive");
        if (mark) mark->setVisible(which == tab);
    }
    _curMainClass = tab;
    // Cleared before createPage(), so that a page without sub-classes doesn't inherit the handler
    // and ids of the one before.
    _subClassHandler = {};
    _curSubClasses.clear();
    createPage(tab);
}
