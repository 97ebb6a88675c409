/*
 * Sells props for diamonds on top of a window of the level. createQuickBuyLayout looks up the
 * price, opens a board with a single prop and a pack side by side, and adds a bar with the
 * balance; a tap on a price runs through buyBtnTouch, which either hands the purchase to the level
 * or opens the window for too few diamonds. Both that window and the bar lead to openShop. Whether
 * a dialog is open is read from the window's children by name, so QuickBuy and Diamonds must be
 * used wherever these nodes are made, found and removed.
 */
#include "levelui/PurchaseDialogs.h"

#include "data/Unlocks.h"
#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/player/Ownership.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/shieldLayer.h"
#include "level/gameScene.h"
#include "net/EventTracking.h"
#include "offers/DiamondLack.h"
#include "shop/Requests.h"

namespace {

struct Style {
    const char* pictures;  // what their names begin with
    const char* title;
    int z, lackZ;
    float iconY, addY;
    const char* listenerLog;
};
// Indexed with _owner, so the rows must keep the order of the enum Owner: pause menu, prop column,
// offer to go on.
constexpr std::array<Style, 3> Styles{{
    {"InGameSettingLayout_UI_", "gui_Shop_Btn_Item", 9, 9, 0.03f, 0.031f, "InGameSettingLayout_UI 监听到钻石变化事件"},
    {"TopRightMidResourceLayout_UI_", "gui_Pause_Window_Title_Item", 10, 11, 0.031f, 0.033f,
     "TopRight 监听到钻石变化事件"},
    {"AdvertisementLayout_UI_", "", 9, 9, 0.031f, 0.033f, "AdvertisementLayout 监听到钻石变化事件"},
}};

constexpr int PackSize = 3;
constexpr const char* ShopTask = "4003";  // opens the shop in the story
constexpr const char* QuickBuy = "QuickBuyLayout";
constexpr const char* Diamonds = "ResLayout";
constexpr Color TitleBrown{164, 80, 25}, Red{255, 0, 0};

}  // namespace

// --- Shared pieces --------------------------------------------------------------------------------------------------

Canvas largeBoard(Node& window, const Board& board, Widget::Click close) {
    const Canvas outside = Canvas(window).with({Fonts::Title, 10});
    Layout& box = outside.box(board.name, {.at = outside.middle(), .height = 0.608f, .width = 0.914f, .z = board.z});
    if (board.masked) createShieldLayer(&box, 0, "mask", box.contentSize().center());
    const Canvas c = outside.in(box);
    c.picture("bgBase1", "TopRightMidResourceLayout_UI_promptBase222.png",
              {.at = {0.452f, 0.302f}, .height = 0.605f, .z = 1});
    c.text("titleLabel", board.title,
           {.at = {0.096f, 0.532f},
            .height = 0.086f,
            .anchor = {0, 0.5f},
            .z = 3,
            .font = {Fonts::Title, 20},
            .outline = {2, TitleBrown},
            .shrink = 0.68f});
    // The board doesn't close itself; the caller's function has to remove the child named
    // board.name.
    c.button("closeBtn", "TopRightMidResourceLayout_UI_closeBtn222.png",
             {.at = {0.867f, 0.556f}, .height = 0.108f, .z = 4, .zoom = true, .sound = board.closeSound},
             std::move(close));
    return c;
}

void pulse(Node& buyButton) {
    // The resting scale is read once, so the button must have its size before this is called. It
    // swells to 0.056 / 0.046, about 1.22 times that scale, and returns, which takes 1.4 seconds a
    // round.
    const float still = buyButton.scale();
    buyButton.runAction(forever(sequence(scaleTo(0.7f, still * 0.056f / 0.046f), scaleTo(0.7f, still))));
}

bool isPropUnlocked(int prop) {
    return taskFinish(lookUp(g_item_unlockInfoClass, &itemUnlockInfo::itemID, prop, &itemUnlockInfo::taskID, "0"));
}

// --- The dialogs ----------------------------------------------------------------------------------------------------

PurchaseDialogs::PurchaseDialogs(Node& window, gameScene& level, Owner owner)
    : _window(window), _level(level), _owner(owner) {
    // The continue offer loads no props, so for it priceOf finds no price and createQuickBuyLayout
    // returns false.
    if (owner != ContinueOffer) _props = readItemDetialInfoJson(languageFile("itemClass"));
    window.listen(Events::DiamondChange, [this](const EventData&) {
        log::debug(Styles[_owner].listenerLog);
        // Without this test a change of diamonds would put up the bar in a window that isn't
        // showing it.
        if (_window.child(Diamonds)) createResLayout();
    });
}

// Three for nine tenths of the price, rounded up by the + 9 before the division: at 5 each it is
// (135 + 9) / 10 = 14 for 13.5, at 10 each exactly 27, and at 1 each still 3. The product is
// reckoned in 64 bits so that a large price doesn't overflow before it is divided.
int PurchaseDialogs::packPrice(int single) { return int((std::int64_t(PackSize) * single * 9 + 9) / 10); }

std::string PurchaseDialogs::picture(const char* name) const { return Styles[_owner].pictures + std::string(name); }

std::shared_ptr<itemDetialInfoClass> PurchaseDialogs::getItemDetialInfo(int prop) const {
    return findBy(_props, &itemDetialInfoClass::ID, prop);
}

// The price text has two parts round a colon, so "d:12" gives 12. A missing record, another number
// of parts or a second part that is no number gives no price. Only a count of PackSize changes the
// result: 3 at 12 give (324 + 9) / 10 = 33, while another count gives the price of one, not
// multiplied.
std::optional<int> PurchaseDialogs::priceOf(int prop, int count) const {
    const auto record = getItemDetialInfo(prop);
    const std::vector<std::string> price = utils::strSplit(record ? record->price : "", ":");
    const std::optional<int> single = price.size() == 2 ? utils::toInt(price[1]) : std::nullopt;
    return single && count == PackSize ? packPrice(*single) : single;
}

bool PurchaseDialogs::isOpen() const { return _window.child(QuickBuy); }

bool PurchaseDialogs::createQuickBuyLayout(int id) {
    // An open offer stays as it is and counts as success, even if it is for another prop.
    if (isOpen()) return true;
    const auto prop = getItemDetialInfo(id);
    const std::optional<int> single = priceOf(id, 1);
    if (!single) return log::warn("the prop %d has no price", id), false;

    AudioMgr::playEffect(Sounds::ShowWindow);
    const Style& style = Styles[_owner];
    // onClosed runs for the close button alone; a purchase calls closeQuickBuy directly and
    // reports through onBought.
    const Canvas c = largeBoard(_window, {QuickBuy, getLanTextByCode(style.title), style.z, true}, [this] {
        closeQuickBuy();
        if (onClosed) onClosed();
    });
    createItemLayout2(c, *prop, 1, *single, 0.275f);
    // The pack's price can be dereferenced unchecked, since it comes from the same record and text
    // that have just given the single price.
    createItemLayout2(c, *prop, PackSize, *priceOf(id, PackSize), 0.605f);
    c.picture("valueIcon", "TopRightMidResourceLayout_UI_valueIcon.png",
              {.at = {0.763f, 0.361f}, .height = 0.12f, .z = 5});
    c.text("valueLabel", getLanTextByCode("gui_Pause_Window_Label_Crazy-good"),
           {.at = {0.763f, 0.373f}, .height = 0.036f, .z = 5, .outline = {1, {68, 18, 96}}, .shrink = 0.1f});
    createResLayout();
    return true;
}

void PurchaseDialogs::createItemLayout2(const Canvas& dialog, const itemDetialInfoClass& prop, int count, int price,
                                        float x) {
    const std::string id = std::to_string(prop.ID);
    const Canvas c = dialog.with(Fonts::Plain)
                         .in(dialog.box(_owner == PropColumn ? "prop" + id : "prop",
                                        {.at = {x, 0.26f}, .height = 0.425f, .width = 0.296f, .z = 4}));
    c.picture("bgBase", "TopRightMidResourceLayout_UI_propBase222.png",
              {.at = {0.148f, 0.174f}, .height = 0.348f, .z = 1});
    c.item("propIcon", "item" + id + ".png", {.at = {0.142f, 0.218f}, .height = 0.16f, .z = 2});
    c.text("textLabel", "X" + std::to_string(count),
           {.at = {0.246f, 0.156f}, .height = 0.04f, .z = 3, .outline = {1, {159, 63, 0}}});
    c.text("textLabel", prop.description,
           {.at = {0.149f, 0.396f},
            .height = 0.03f,
            .z = 9,
            .font = Fonts::Title,
            .color = {173, 74, 14},
            .align = Align::Center,
            .wrap = 0.208f});
    c.button("buyBtn", "TopRightMidResourceLayout_UI_redBtn222.png",
             {.at = {0.152f, 0.06f}, .height = 0.076f, .z = 3, .zoom = true, .costly = true},
             [this, id = prop.ID, count, price] { buyBtnTouch(id, count, price); });
    if (prop.price.starts_with("d:"))
        c.picture("diamondsIcon", picture("diamondsIcon.png"), {.at = {0.105f, 0.06f}, .height = 0.04f, .z = 4});

    Label& label =
        c.text("buyBtnLabel", "X" + std::to_string(price),
               {.at = {0.14f, 0.064f}, .height = 0.038f, .anchor = {0, 0.5f}, .z = 5, .outline = {1, {143, 43, 0}}});
    // The red is only a hint from the moment of drawing; buyBtnTouch compares the balance again on
    // the tap.
    if (g_player_diamond >= price) return;
    if (_owner == PauseMenu) return label.setColor(Red);
    label.setTextColor(Red);
    label.setOutline(White, 1);
}

void PurchaseDialogs::buyBtnTouch(int prop, int count, int price) {
    if (!shop::isFreeToBuy(shop::Ask::Buy, std::to_string(prop))) return;
    // Too few diamonds leaves the offer open, so the player can still buy from it after getting
    // more.
    if (g_player_diamond < price) {
        if (_owner == PauseMenu)
            EventTracking("shop_purchase", {std::to_string(prop), "1", "2", std::to_string(price), "0", "2", "2"});
        return createLackDiamondsLayout();
    }
    AudioMgr::playEffect("se_normalButton_spendDiamond_tolvane.mp3");
    // The offer is taken down before the level gets the order, so isOpen is already false when
    // buyProp and onBought run. The price handed on is for the whole count, not for one.
    closeQuickBuy();
    _level.buyProp(prop, count, price);
    if (onBought) onBought();
}

void PurchaseDialogs::closeQuickBuy() {
    _window.removeChild(QuickBuy);
    _window.removeChild(Diamonds);
}

void PurchaseDialogs::createResLayout() {
    const Style& style = Styles[_owner];
    // Replaces a bar that is already there, which lets the listener call this same method to show
    // a new balance.
    _window.removeChild(Diamonds);
    const Canvas window = Canvas(_window).with({Fonts::Plain, 10});
    Layout& bar =
        window.box(Diamonds, {.at = {0, 0.907f}, .height = 0.094f, .width = 0.318f, .anchor = {0, 0}, .z = style.z});
    const Canvas c = window.in(bar);
    c.picture("bgBase", picture("DiamondsResBase.png"), {.at = {0.184f, 0.029f}, .height = 0.058f, .z = 1});
    c.picture("diamondsIcon", picture("diamondsIcon.png"), {.at = {0.062f, style.iconY}, .height = 0.062f, .z = 2});
    c.text("diamondsLabel", std::to_string(g_player_diamond),
           {.at = {0.166f, 0.03f}, .height = 0.042f, .z = 2, .outline = {1, {103, 69, 54}}});
    c.button("addBtn", picture("addBtn.png"),
             {.at = {0.25f, style.addY},
              .height = 0.062f,
              .anchor = {0, 0.5f},
              .z = 2,
              .zoom = true,
              .sound = _owner == PropColumn ? Sounds::Click : nullptr},
             [this] { openShop(); });
}

void PurchaseDialogs::createLackDiamondsLayout() {
    DiamondLackLook look;
    look.board.z = Styles[_owner].lackZ;
    look.closesOnGo = _owner != ContinueOffer;
    if (_owner == ContinueOffer) {
        look.board.closeSound = look.goSound = Sounds::ShowWindow;
        look.goFont = Fonts::Plain;
    }
    const bool opened = openDiamondLackWindow(_window, look, [this] { openShop(); });
    if (opened && _owner != ContinueOffer) AudioMgr::playEffect(Sounds::ShowWindow);
}

void PurchaseDialogs::openShop() {
    // Only the continue offer waits for ShopTask; until it is finished the player gets a tip. The
    // bar and the window for too few diamonds both come through here, so the rule holds for both.
    if (_owner == ContinueOffer && !taskFinish(ShopTask))
        return _level.TipsLayer(getLanTextByCode("gui_Main_Interface_Float_Unlock"));
    openDiamondShop();
}
