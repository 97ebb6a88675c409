// The wheel with its prizes, the title beside it, and the buttons.
#include <numbers>

#include "engine/base/Log.h"
#include "frame/basics/Language.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/player/Activities.h"
#include "frame/player/Inventory.h"
#include "frame/services/AdManager.h"
#include "frame/windows/RulesPage.h"
#include "gacha/ExclusiveCoins.h"
#include "gacha/wheel/LuckyWheel.h"
#include "net/models/GoodsModel.h"

namespace {

// Builds the wheel's standing picture under one child named "content" and refreshes the parts of
// it that change. Creation gives the children fixed names, and the later updates find them again
// by path, such as "content/prize0", so a renamed child must be renamed in both places. What is
// shown comes from the prize lists, the player's global state and the draw counters of the layout,
// which therefore have to be filled before the content is created and brought up to date before a
// refresh. Clicks are handed on to the drawing, record and advertisement methods.
constexpr int WheelActivity = 7;
constexpr Vec2 Hub{0.97f, 0.522f};
constexpr Color Olive{63, 60, 42}, Ochre{134, 89, 0};
constexpr int TimedPrize = 4, DiamondsForABigPrize = 300;

// The global string holds one character for each big prize, '1' for won: with "101" the first and
// third are won. An index past its end counts as not won, so a short or empty string is no error.
bool isWon(size_t bigPrize) {
    return bigPrize < g_luckyWheel_isGotRare.size() && g_luckyWheel_isGotRare[bigPrize] == '1';
}
std::string minutes(int count) { return std::to_string(count) + getLanTextByCode("gui_Main_Interface_Label_Minute"); }

std::string restText() {
    return filledText(getLanTextByCode("gui_luckyWheel_remainingTimes"),
                      {{"{{num}}", std::to_string(g_luckyWheel_restTimeGetSrPrize)}});
}

// Both stand in upright strips at the title's edge.
void createDates(const Canvas& c) {
    Label& word = c.text("timeLabel", getLanTextByCode("gui_Activtiy_2_Subtitle"),
                         {.at = {0.179f, 0.789f}, .z = 1, .color = Olive, .align = Align::Center, .lineSpacing = -8});
    // A width of 20 with free height forces the word to wrap into a column. The scales below take
    // a quarter of the resulting height as one line, so they suit a word that breaks into four
    // lines.
    word.setDimensions(20, 0);
    word.setScale(0.028f * c.unit() / (word.height() / 4), 0.035f * c.unit() / (word.height() / 4));
    Label& dates =
        c.text("time", getActivityStartDate(WheelActivity, false) + "\n~\n" + getActivityEndDate(WheelActivity, false),
               {.at = {0.096f, 0.816f},
                .height = 0.063f,
                .z = 1,
                .color = Olive,
                .align = Align::Center,
                .lineSpacing = -13,
                .sample = "8.28"});
    // The height fixed the vertical scale; the horizontal one is set to 0.05 / 0.063, about 0.79
    // of it, to keep the dates within their narrow strip.
    dates.setScaleX(dates.scaleY() * 0.05f / 0.063f);
}

}  // namespace

void LuckyWheel::createContent() {
    const Canvas c(Canvas(*this).box("content", {.at = {0.978f, 0.5f}}));
    c.shade(0).setName("mask");
    c.picture("", frame("bg"), {.at = {0.891f, 0.482f}, .height = 0.951f});
    c.figure("water", "Activity_2_water", "wave", {.at = {0.912f, 0.472f}, .scale = 0.0005f});
    c.picture("shadow", frame("leavesAndShadow"), {.at = {0.96f, 0.448f}, .height = 0.898f, .z = 1});
    c.picture("wheel", frame("wheel"), {.at = Hub, .height = 0.7645f, .z = 1});
    c.picture("wheelSelected", frame("wheel_selected"), {.at = Hub, .height = 0.768f, .z = 1});
    // The prizes are created without a position. prizesChangePosition finds them by name and
    // dereferences the result, so it has to run after this loop.
    for (int i = 0; i < WheelPlaces; ++i) createAPrizeItem(c, i);
    prizesChangePosition();
    c.picture("duck", frame("duck"), {.at = Hub, .height = 0.2715f, .z = 1});
    c.picture("leaves", frame("leaves"), {.at = {0.829f, 0.84f}, .height = 0.209f, .z = 1});
    c.button("closeBtn", frame("closeBtn"), {.at = {1.481f, 0.8978f}, .height = 0.106f, .z = 5},
             [this] { disAppearAction(); });
    createTitleLayout(c);
    createLottoBtnLayout(c, Ticket::Paid);
    createLottoBtnLayout(c, Ticket::Free);
    // Both ticket buttons start with "0" and must exist by now, because updateTickets uses their
    // labels without a check.
    updateTickets();
    createRecordBtnLayout(c);
    c.picture("bigPrizeBg", frame("restTimesForBigPrizeBg"), {.at = {0.952f, 0.104f}, .height = 0.041f});
    c.text("restTimeLabel", restText(),
           {.at = {0.957f, 0.102f}, .height = 0.035f, .align = Align::Center, .shrink = 0.343f});
}

void LuckyWheel::createTitleLayout(const Canvas& content) {
    const Canvas c(content.panel("titleLayout", {.at = {0.371f, 0.473f}, .height = 0.947f, .width = 0.617f, .z = 9}));
    c.picture("bg", frame("titleBg"), {.at = {0.308f, 0.473f}, .height = 0.947f});
    createDates(c);
    c.picture("title", frame(inLanguage("title_Lan")), {.at = {0.298f, 0.614f}, .height = 0.55f});
    c.picture("cloth", frame("rewardCloth"), {.at = {0.164f, 0}, .height = 1, .anchor = {0.5f, 0}});
    c.button("qBtn", frame("questionBtn"), {.at = {0.179f, 0.692f}, .height = 0.0515f, .z = 1}, [this] {
        popupRulesPage(*this, {getLanTextByCode("gui_Activtiy_2_Title_Explanation"),
                               getLanTextByCode("gui_Activity_2_Label_Explanation"), frame("descWindow_bg"),
                               frame("confirmWindow_closeBtn"), frame("descWindow_dashLine")});
    });
    c.picture("srTagBg", frame("srDetailTagBg"), {.at = {0.293f, 0.296f}, .height = 0.041f});
    c.text("srTxt", getLanTextByCode("gui_luckyWheel_rareRewards"),
           {.at = {0.293f, 0.296f}, .height = 0.036f, .font = Fonts::Title});
    // The number in the name is how updateAfterSpin finds a card again. Cards are stacked upwards
    // in steps of 0.158, so the first stands at 0.218 and the second at 0.376.
    for (size_t i = 0; i < _srPrizeQueue.size(); ++i)
        createPrizeDetailItemLayout(c, "prizeDetailItem" + std::to_string(i), i, {0.178f, 0.218f + 0.158f * float(i)});
    c.text("tips", getLanTextByCode("gui_luckyWheel_rewardObtained_Tips"),
           {.at = {0.374f, 0.073f}, .height = 0.027f, .color = {24, 84, 139}});
}

// Shared by the title's column and the detail popup, which differ just in name and place. The
// index must lie within _srPrizeQueue, and it also picks the character that tells whether the
// prize is won.
Layout& LuckyWheel::createPrizeDetailItemLayout(const Canvas& parent, std::string name, size_t index, Vec2 at) {
    Layout& card = parent.panel(std::move(name), {.at = at, .height = 0.171f, .width = 0.15f});
    const Canvas c(card);
    const RewardItemType& prize = _srPrizeQueue[index];
    c.item("icon", prize.icon, {.at = {0.075f, 0.1f}, .height = 0.109f});
    c.text("nameLabel", GoodsModel::getRewardName(prize),
           {.at = {0.075f, 0.023f},
            .height = 0.028f,
            .font = Fonts::Title,
            .color = Olive,
            .align = Align::Center,
            .shrink = 0.14f});
    // The mask is created for unwon prizes too, only hidden, so that updateAfterSpin can show it
    // without rebuilding the card.
    c.picture("claimedMask", frame(inLanguage("claimedMaskLan")),
              {.at = {0.075f, 0.097f}, .height = 0.098f, .hidden = !isWon(index)});
    return card;
}

void LuckyWheel::createAPrizeItem(const Canvas& content, int index) {
    // A copy, because the slot may be replaced below and the shared _prizeData has to stay as the
    // opener filled it. That list needs at least WheelPlaces entries.
    LuckyWheelPrizeSlot slot = _prizeData[size_t(index)];
    // Once three big prizes are marked as won, their places show 300 diamonds instead. This
    // changes the picture alone; fields that are not named here go back to their defaults.
    if (slot.isSR && g_luckyWheel_isGotRare == "111")
        slot = {.isSR = true, .count = DiamondsForABigPrize, .image = "diamond.png"};
    // The timed kind is tested first and so wins over the type. A timed slot with count 30 reads
    // 30 and the word for minutes, type "C" reads "x1" whatever its count, type "D" takes a
    // translated word, and of the others a count of 5 reads "x5" while 0 or 1 shows nothing.
    // Untimed "C" and "D" have their label set higher.
    const bool timed = slot.kind == TimedPrize, raised = !timed && (slot.type == "C" || slot.type == "D");
    const std::string count = timed              ? minutes(slot.count)
                              : slot.type == "C" ? "x1"
                              : slot.type == "D" ? getLanTextByCode("gui_Shop_Btn_Max")
                              : slot.count < 2   ? ""
                                                 : "x" + std::to_string(slot.count);

    const Canvas c(content.box("prize" + std::to_string(index), {.height = 0.141f, .width = 0.141f, .z = 1}));
    c.picture("bg", frame("prizeBg"), {.at = c.middle(), .height = 0.141f});
    c.picture("highLight", frame("prize_highLight"), {.at = c.middle(), .height = 0.141f, .z = 3});
    c.item("prize", slot.image, {.at = c.middle(), .height = 0.095f, .z = 1});
    c.text("num", count,
           {.at = {0.0705f, raised ? 0.041f : 0.011f},
            .height = 0.04f,
            .z = 4,
            .color = {53, 83, 97},
            .outline = {2, {241, 240, 235}},
            .sample = "x3"});
    if (!slot.isSR) return;
    c.picture("srTag", frame("srTagBg"), {.at = {0.07f, 0.137f}, .height = 0.034f, .z = 5});
    c.text("srLabel", getLanTextByCode("gui_superRare"),
           {.at = {0.07f, 0.137f}, .height = 0.02f, .z = 5, .font = Fonts::Title});
}

// The prizes move on by one place with every draw.
void LuckyWheel::prizesChangePosition() {
    for (int i = 0; i < WheelPlaces; ++i) {
        // Places lie 60 degrees apart, starting at 75 and going clockwise. With no draws prize 0
        // is at 75 degrees and prize 1 at 15; after 7 draws 7 % 6 = 1, so prize 0 has moved to 15.
        // The result is a fraction of the unit height, hence the multiplication below.
        const float angle = (75 - 60 * float(_playTimes % WheelPlaces + i)) * std::numbers::pi_v<float> / 180;
        find("content/prize" + std::to_string(i))
            ->setPosition((Hub + Vec2{std::cos(angle), std::sin(angle)} * 0.271f) * unitHeight());
    }
}

// Reads the global rest count and the won flags, so both must already hold the new values when
// this runs. A card that is not found is skipped.
void LuckyWheel::updateAfterSpin() {
    find<Label>("content/restTimeLabel")->setText(restText());
    for (size_t i = 0; i < _srPrizeQueue.size(); ++i) {
        if (Node* const mask = find("content/titleLayout/prizeDetailItem" + std::to_string(i) + "/claimedMask"))
            mask->setVisible(isWon(i));
    }
}

int LuckyWheel::getNextCostType() const {
    // The comparison becomes 0 or 1. With three gold costs, today's draws 0 to 2 give 0 and from 3
    // on the answer is 1, provided there is a diamond cost at all; otherwise it stays 0.
    return size_t(_todayPlayTimes) >= g_luckyWheel_goldCost.size() && !g_luckyWheel_diamondCost.empty();
}

void LuckyWheel::updateCoinCostUI() {
    if (Label* const cost = find<Label>("content/coinNum")) cost->setText(std::to_string(_coinCost));
    if (Sprite* const currency = find<Sprite>("content/currencyIcon"))
        currency->setPicture(frame(getNextCostType() == 0 ? "prize1" : "prize2"));
}

// --- Buttons ------------------------------------------------------------------------------------------------------

void LuckyWheel::createLottoBtnLayout(const Canvas& content, Ticket ticket) {
    const bool free = ticket == Ticket::Free;
    // The ticket is captured by value, so one handler serves both buttons. updateTickets relies on
    // the two panel names.
    const Canvas c(content.panel(
        free ? "freeLottoBtnLayout" : "paidLottoBtnLayout",
        {.at = {1.368f, free ? 0.109f : 0.252f}, .height = 0.131f, .width = 0.288f, .z = 12, .costly = true},
        [this, ticket] { onClickLotto(ticket); }));
    c.picture("bg", frame("lottoBtn"), {.at = {0.144f, 0.066f}, .height = 0.131f});
    c.text("playTxtLabel", getLanTextByCode("gui_LuckyWheel_Watch_AD"),
           {.at = {0.144f, 0.096f}, .height = 0.06f, .outline = {1, {94, 62, 0}}});
    c.text("numLabel", "0", {.at = {0.18f, 0.042f}, .height = 0.047f, .color = Ochre});
    c.picture("ticket", free ? "item150001.png" : "item100009.png", {.at = {0.106f, 0.038f}, .height = 0.048f});
}

void LuckyWheel::updateTickets() {
    // Free tickets are counted in a player global, paid ones as an item in the inventory.
    find<Label>("content/freeLottoBtnLayout/numLabel")->setText(std::to_string(g_player_lottoTicket_free));
    find<Label>("content/paidLottoBtnLayout/numLabel")->setText(std::to_string(getItemNum(ExclusiveCoin)));
}

void LuckyWheel::createRecordBtnLayout(const Canvas& content) {
    Layout& button =
        content.panel("recordBtnLayout", {.at = {0.611f, 0.845f}, .height = 0.186f, .width = 0.175f, .z = 12},
                      [this] { _lottoRecords.open(*this, [this] { popupRecordWindow(); }); });
    // The children below are placed in full-size coordinates; scaling the panel shrinks them along
    // with it.
    button.setScale(0.622f);
    const Canvas c(button);
    c.picture("cloverLittle", frame("cloverLittle"), {.at = {0.149f, 0.026f}, .height = 0.052f});
    c.picture("cloverBig", frame("cloverBig"), {.at = {0.08f, 0.106f}, .height = 0.16f});
    c.text("recordLabel", getLanTextByCode("gui_luckyWheel_record"),
           {.at = {0.077f, 0.038f}, .height = 0.072f, .color = Ochre, .outline = {3, White}});
}

void LuckyWheel::createAdLottoBtn() {
    const AdManager& ads = *AdManager::getInstance();
    const bool playable = !g_ads_disAppear && ads.canPlay(AdManager::LuckyWheel);
    Node& content = *child("content");
    // Removing the old button first makes this method repeatable, and takes the old label with its
    // countdown away too. The "content" child must exist.
    content.removeChild("adLottoBtnLayout");
    const Canvas c(
        Canvas(content).box("adLottoBtnLayout", {.at = {1.368f, 0.38f}, .height = 0.1025f, .width = 0.29f, .z = 3}));
    Button& button =
        c.button("adLottoBtn", frame(playable ? "btn_red" : "btn_gray"), {.at = c.middle(), .height = 0.1025f}, {});
    if (playable) {
        // Starting a video while an extra reward is still to be had needs the player's consent
        // first; without one the video starts at once.
        button.onClick(
            [this] { haveExtraReward(_recordedPrizes) ? popupConfirmWindow([this] { startAd(); }) : startAd(); });
        c.picture("adIcon", frame("btn_video"), {.at = c.middle() - Vec2{0.052f, 0}, .height = 0.0574f, .z = 1});
        c.text("time", getLanTextByCode("gui_LuckyWheel_Watch_AD"),
               {.at = c.middle() + Vec2{0.041f, 0.002f}, .height = 0.06f, .z = 1, .outline = {1, {180, 60, 60}}});
        return;
    }
    log::debug("广告2在cd");
    Label& limit = c.text("limit", getLanTextByCode("gui_Activity_2_Btn_Advertisement_Limit"),
                          {.at = c.middle() + Vec2{0, 0.002f},
                           .height = 0.06f,
                           .z = 1,
                           .font = {Fonts::Plain, 30},
                           .outline = {2, {153, 153, 153}},
                           .shrink = 0.25f});
    // With no plays left for the ad the limit text stays, since waiting would not help. Otherwise
    // a countdown replaces it.
    if (ads.getRestTimes(AdManager::LuckyWheel) <= 0) return;
    // Rounds seconds up to minutes: 61 gives 2, 60 and 1 give 1. Zero is reached only when no
    // waiting time remains, which is what the countdown tests before it rebuilds the button.
    const auto left = [&ads] { return (std::max(ads.getAdCD(AdManager::LuckyWheel), 0) + 59) / 60; };
    limit.setText(minutes(left()));
    limit.schedule("countdown", 1,
                   [this, &limit, left](float) { left() > 0 ? limit.setText(minutes(left())) : createAdLottoBtn(); });
}
