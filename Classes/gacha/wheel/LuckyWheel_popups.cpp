// What opens over the wheel.
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Player.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/shieldLayer.h"
#include "gacha/ExclusiveCoins.h"
#include "gacha/wheel/LuckyWheel.h"
#include "net/models/GoodsModel.h"
#include "shop/ShopLayout.h"

namespace {

// Puts up the windows that lie over the wheel: missing tickets or diamonds, buying tickets, the
// draw records, the consent before a video, a substitute for the video and the big prizes in
// detail. Three of them share the board made by popUp and add their own content to the canvas it
// returns; the others build their own. Windows are children of the wheel and known by name, which
// is how they are removed or found to be open already. Their buttons either close them, pass
// control on through a callback, or lead to the shop.
constexpr int MostTickets = 99;
constexpr Color Blue{0, 126, 198};
const Canvas::Outline TitleRim{2, {0, 130, 204}};

// Clothes and both portrait kinds stand out in orange, the remaining kinds are blue.
Color recordColor(EGameRes kind) {
    return kind == EGameRes::Cloth || kind == EGameRes::Portrait || kind == EGameRes::PortraitWin ? Color{255, 145, 38}
                                                                                                  : Color{0, 113, 177};
}

void createBalance(const Canvas& c, Widget::Click getMore) {
    // Positions count from the board's lower left corner, so a negative x and a y above the
    // board's height of 0.546 put the balance outside it, to the upper left.
    constexpr Vec2 bar{-0.3f, 0.695f};
    c.picture("diamondBase", "MainInterfaceLayout_UI_numberBase.png", {.at = bar, .height = 0.0585f, .z = 9});
    c.picture("diamondSpr", "diamond.png", {.at = bar - Vec2{0.132f, 0}, .height = 0.065f, .z = 9});
    c.text("diamondNumLabel", std::to_string(g_player_diamond),
           {.at = bar, .height = 0.037f, .z = 9, .font = {Fonts::Plain, 10}, .outline = {1, {32, 2, 0}}});
    c.button("addDiamondBtn", "MainInterfaceLayout_UI_DiamondaddBtn.png",
             {.at = bar + Vec2{0.125f, 0}, .height = 0.0615f, .z = 9, .zoom = true}, std::move(getMore));
}

}  // namespace

// A board with a title and a close button.
Canvas LuckyWheel::popUp(const std::string& name, const char* titleKey, float titleX) {
    // The title is anchored at its left edge, so titleX is where the text begins and not its
    // middle. The returned canvas measures from this panel, and whatever callers add goes away
    // together with it.
    Layout& root = Canvas(*this).panel(name, {.at = {0.889f, 0.5f}, .height = 0.546f, .width = 0.816f, .z = 99});
    const Canvas c(root);
    c.shade(178).setName("mask");
    c.picture("bg", frame("popupLayout_BG"), {.at = {0.408f, 0.273f}, .height = 0.546f});
    // Removes the panel through its own node, so closing works for whatever name the caller gave.
    c.button("closeBtn", frame("closeBtn"), {.at = {0.779f, 0.501f}, .height = 0.104f},
             [&root] { root.removeFromParent(); });
    c.text("title", getLanTextByCode(titleKey),
           {.at = {titleX, 0.485f},
            .height = 0.078f,
            .anchor = {0, 0.5f},
            .font = Fonts::Title,
            .outline = TitleRim,
            .shrink = 0.62f});
    return c;
}

void LuckyWheel::createLackSomethingWindow(ELackWindowType type) {
    const bool diamonds = type == LackDiamond;
    const std::string name = diamonds ? "popupLackDiamondWindow" : "popupLackFreeTicketWindow";
    const Canvas c =
        popUp(name, diamonds ? "gui_Shop_Label_Dia_Insufficient" : "gui_luckyWheel_Ticket_Insufficient", 0.063f);
    c.text("content",
           getLanTextByCode(diamonds ? "gui_luckyWheel_Diamond_Insufficient_Go_Confirm"
                                     : "gui_luckyWheel_Ticket_Insufficient_Go_Confirm"),
           {.at = {0.421f, 0.316f}, .height = 0.048f, .color = Blue, .align = Align::Center, .sample = "A"});
    // The shield goes and the hub comes back before the shop opens, and the popup queue is let on
    // after that. Closing the wheel stands last, because this button is part of what gets closed.
    c.button("yesBtn", frame("popupLayout_yesBtn"), {.at = {0.589f, 0.103f}, .height = 0.08f}, [this, diamonds] {
        removeShieldBeside(*this);
        showHubInterface();
        diamonds ? ShopLayout::openBuyTicketLayout() : ShopLayout::openBuyPropLayout();
        autoEvent();
        closeLayout();
    });
    c.text("yesLabel", getLanTextByCode("gui_Task_Btn_Go"),
           {.at = {0.587f, 0.103f}, .height = 0.056f, .outline = {2, {143, 43, 0}}});
    // The name is captured by copy, as the click comes long after this function has returned.
    c.button("noBtn", frame("popupLayout_noBtn"), {.at = {0.245f, 0.103f}, .height = 0.08f},
             [this, name] { removeChild(name); });
    c.text("noLabel", getLanTextByCode("gui_Unlock_Btn_Cancel"),
           {.at = {0.242f, 0.104f}, .height = 0.056f, .outline = {2, {172, 114, 0}}});
}

void LuckyWheel::popupBuyTicketWindow() {
    const GoodsModel::Goods goods = GoodsModel::getGoodsDataByID(ExclusiveCoin);
    // Without goods data there is no price to show, so the player is pointed to the shop instead
    // of getting a buying window.
    if (!goods) return createLackSomethingWindow(LackFreeTicket);
    // The count is a member and survives a closed window. It is reset here to agree with the "1"
    // that the new label starts with.
    _buyTicketNum = 1;
    const Canvas c = popUp("popupBuyTicketWindow", "gui_luckyWheel_Ticket_Insufficient", 0.063f);
    createBalance(c, [this] { ShopLayout::openBuyDiamondLayout(), disAppearAction(); });
    c.picture("contentBg", frame("popupLayout_contentBg"), {.at = {0.2f, 0.255f}, .height = 0.289f});
    c.picture("ticket", "item100009.png", {.at = {0.205f, 0.25f}, .height = 0.164f});
    c.text("ticketName", getLanTextByCode("gui_luckyWheel_Lottery_Tickets"),
           {.at = {0.2f, 0.083f}, .height = 0.037f, .outline = {2, Blue}});
    c.text(
        "content", getLanTextByCode("gui_luckyWheel_Insufficient_Label_Buy_Confirm"),
        {.at = {0.563f, 0.407f}, .height = 0.048f, .anchor = {0.5f, 1}, .color = Blue, .wrap = 0.444f, .sample = "A"});

    c.picture("changeNumBg", frame("popupLayout_changeNumBg"), {.at = {0.567f, 0.202f}, .height = 0.064f});
    Label& count = c.text("numLabel", "1", {.at = {0.568f, 0.203f}, .height = 0.047f, .outline = {1, Blue}});
    Label& price = c.text("price", GoodsModel::getRealPriceStr(*goods),
                          {.at = {0.543f, 0.103f}, .height = 0.047f, .z = 9, .outline = {1, {173, 74, 14}}});
    // One loop makes both buttons, with a step of 1 or -1. The step and the goods are copied into
    // the handler; the two labels are held by reference and live in the same window as the
    // buttons.
    for (const auto& [name, x, change] : {std::tuple{"addBtn", 0.64f, 1}, {"minusBtn", 0.495f, -1}}) {
        c.button(name, frame(std::string("popupLayout_") + name), {.at = {x, 0.198f}, .height = 0.063f, .zoom = true},
                 [this, &count, &price, goods, change = change] {
                     // Keeps the count from 1 to 99: plus at 99 and minus at 1 leave it unchanged.
                     _buyTicketNum = std::clamp(_buyTicketNum + change, 1, MostTickets);
                     count.setText(std::to_string(_buyTicketNum));
                     // Widening the count before the multiplication makes the product 64 bits
                     // wide, so a high price times 99 does not overflow an int.
                     price.setText(std::to_string(std::int64_t{_buyTicketNum} * GoodsModel::getRealPrice(*goods)));
                 });
    }
    // The count is read at the click and not when the window is built, so the latest choice is
    // bought. A false result brings up the window for missing diamonds.
    c.button("buyBtn", frame("popupLayout_buyBtn"), {.at = {0.567f, 0.104f}, .height = 0.087f, .costly = true}, [this] {
        if (!buyExclusiveCoins(*this, _buyTicketNum)) createLackSomethingWindow(LackDiamond);
    });
    c.picture("diamond", "diamond.png", {.at = {0.462f, 0.106f}, .height = 0.038f});
    c.text("buyLabel", getLanTextByCode("gui_Shop_Btn_Buy"),
           {.at = {0.67f, 0.103f}, .height = 0.058f, .outline = {1, {180, 60, 60}}});
}

void LuckyWheel::popupRecordWindow() {
    constexpr const char* Name = "popupRecordWindow";
    removeChild(Name);  // it may be open already, from before the last turn
    const Canvas c = popUp(Name, "gui_luckyWheel_Lottery_Records", 0.092f);
    c.picture("recordBg", frame("popupLayout_recordBg"), {.at = {0.408f, 0.234f}, .height = 0.389f});
    c.text("prizeNameTxt", getLanTextByCode("gui_luckyWheel_Reward_Name"),
           {.at = {0.171f, 0.398f}, .height = 0.048f, .font = Fonts::Title, .outline = TitleRim});
    c.text("lottoTimeTxt", getLanTextByCode("gui_luckyWheel_Reward_Time"),
           {.at = {0.553f, 0.398f}, .height = 0.048f, .font = Fonts::Title, .outline = TitleRim});
    // The rows go into the list while the two column titles stay on the board, so the titles are
    // not part of what the list lays out.
    const Canvas list(c.list("svLayout", {.at = {0.409f, 0.204f}, .height = 0.324f, .width = 0.743f}));
    for (const LottoRecord& record : _lottoRecords.list())
        createRecordItemLayout(list, record, recordColor(record.prize.type));
    c.text("tips", getLanTextByCode("gui_luckyWheel_Lottery_Record_Rules"), {.at = {0.417f, -0.032f}, .height = 0.04f});
}

void LuckyWheel::popupConfirmWindow(std::function<void()> onConfirm) {
    constexpr const char* Name = "popupConfirmWindow";
    constexpr Color Grey{157, 164, 170};
    // A second request while the window is open is dropped along with its callback; the first one
    // stays in force.
    if (child(Name)) return;
    const auto close = [this] { removeChild(Name); };
    const Canvas root(Canvas(*this).box(Name, {.z = 99}));
    root.shade(178).setName("mask");
    const Canvas c(
        root.box("layout", {.at = root.middle() + Vec2{0.005f, -0.004f}, .height = 0.5985f, .width = 0.956f, .z = 1}));
    // Everything here is placed relative to the middle, and each button shares its point with its
    // text, so moving "no" or "yes" moves both.
    const Vec2 middle = c.middle(), no = middle + Vec2{-0.162f, -0.164f}, yes = middle + Vec2{0.142f, -0.164f};
    c.picture("bg", frame("confirmWindow_bg"), {.at = middle + Vec2{-0.004f, -0.002f}, .height = 0.5825f});
    c.text("tip", getLanTextByCode("gui_Activtiy_2_Title_Tip"),
           {.at = middle + Vec2{-0.25f, 0.175f},
            .height = 0.06667f,
            .z = 1,
            .font = {Fonts::Plain, 30},
            .color = {254, 254, 254},
            .outline = {1, Grey},
            .shadow = {Grey, 1 / c.unit()}});
    c.text("content", getLanTextByCode("gui_Activity_2_Label_Tip_Popup"),
           {.at = middle + Vec2{0, 0.03f},
            .height = 0.0456f,
            .z = 1,
            .color = {41, 62, 84},
            .align = Align::Center,
            .wrap = 0.8f,
            .lineSpacing = 6.8f,
            .sample = "xx"});
    c.button("cancelBtn", frame("confirmWindow_btn_black"), {.at = no, .height = 0.092f, .z = 1}, close);
    // The window is taken away before the callback runs, so whatever the callback opens does not
    // meet it.
    c.button("confirmBtn", frame("confirmWindow_btn_red"), {.at = yes, .height = 0.092f, .z = 1, .costly = true},
             [close, onConfirm] { close(), onConfirm(); });
    c.text("cancel", getLanTextByCode("gui_Activtiy_2_Title_Cancel"),
           {.at = no, .height = 0.06f, .z = 1, .outline = {1, {47, 60, 71}}});
    c.text("confirm", getLanTextByCode("gui_Activtiy_2_Btn_Confirm"),
           {.at = yes, .height = 0.06f, .z = 1, .outline = {1, {180, 60, 60}}});
    c.button("closeBtn", frame("confirmWindow_closeBtn"),
             {.at = middle + Vec2{0.355f, 0.182f}, .height = 0.067f, .z = 3}, close);
}

// Stands in for a video: the player's choice of button decides which of the two callbacks runs.
// There is no close button, so one of the two has to be pressed, and the window is gone before its
// callback starts.
void LuckyWheel::popupTempAdWindow(std::function<void()> onWatched, std::function<void()> onNotWatched) {
    constexpr const char* Name = "popupTempAdWindow";
    if (child(Name)) return;
    const Canvas c(Canvas(*this).box(Name, {.z = 99}));
    // Full opacity hides the wheel completely, unlike the 178 of 255 that the other windows use to
    // dim it.
    c.shade(255).setName("mask");
    c.button("failedBtn", frame("confirmWindow_btn_black"), {.at = {0.889f, 0.453f}, .height = 0.087f, .z = 1},
             [this, onNotWatched] { removeChild(Name), onNotWatched(); });
    c.button("successBtn", frame("confirmWindow_btn_red"), {.at = {0.889f, 0.57f}, .height = 0.087f, .z = 1},
             [this, onWatched] { removeChild(Name), onWatched(); });
    c.text("failedTxt", "未看完广告", {.at = {0.889f, 0.456f}, .height = 0.034f, .z = 1});
    c.text("successTxt", "看完广告", {.at = {0.889f, 0.572f}, .height = 0.034f, .z = 1});
}

void LuckyWheel::popupBigPrizeDetailLayout() {
    // A z of 999 puts this above the other windows, which use 99.
    const Canvas c(Canvas(*this).panel("popupBigPrizeDetailLayout", {.z = 999}));
    c.picture("bg", frame("detailWindowBg"), {.at = {0.883f, 0.533f}, .height = 0.303f});
    c.text("title", getLanTextByCode("gui_luckyWheel_rareRewards"),
           {.at = {0.887f, 0.639f}, .height = 0.048f, .font = Fonts::Title, .outline = TitleRim});
    std::vector<Node*> cards;
    // These cards show the won state as it is on opening. updateAfterSpin looks for numbered names
    // in the title's column and so does not reach them. The starting places are 0.2 apart, 0.702
    // and then 0.902, until the row call arranges the gathered cards together.
    for (size_t i = 0; i < _srPrizeQueue.size(); ++i)
        cards.push_back(&createPrizeDetailItemLayout(c, "prizeDetailItemLayout", i, {0.702f + 0.2f * float(i), 0.5f}));
    c.row(cards, 0.03f);
}

// The name has to match the one used on opening, as no pointer to the window is kept.
void LuckyWheel::closeBigPrizeDetailLayout() { detectAndRemoveChild(this, "popupBigPrizeDetailLayout"); }
