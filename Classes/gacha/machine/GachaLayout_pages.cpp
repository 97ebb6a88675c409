// What a pool holds, what was won in it, its rules, and the featured outfit.
#include "data/goods/ClothesPetDataMgr.h"
#include "frame/basics/Texts.h"
#include "frame/player/Picks.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/RulesPage.h"
#include "gacha/machine/GachaLayout.h"
#include "gacha/machine/GachaPopups.h"
#include "net/models/GoodsModel.h"

using gacha::Amber;
using gacha::Rose;

namespace {

constexpr Vec2 Left{0, 0.5f};

std::string cellText(const RewardItemType& prize) {
    // A stamina prize with the number 0 stands for full stamina. The test has to come first,
    // because Stamina also lies in the counted range below and would be named with its count of 0.
    if (prize.type == EGameRes::Stamina && prize.num == 0) return getLanTextByCode("maxStamina");
    // Relies on the order of EGameRes: whatever lies from Gold to Stamina is named with its
    // amount. A new value placed between them would be counted as well.
    const bool counted = prize.type >= EGameRes::Gold && prize.type <= EGameRes::Stamina;
    return counted ? GoodsModel::getCountedRewardName(prize) : GoodsModel::getRewardName(prize);
}

// An item or tile with the id 0 is not a particular one but a random pick, so it gets a general
// picture. Other prizes show their own icon.
std::string cellIcon(const RewardItemType& prize) {
    if (prize.type == EGameRes::Item && prize.id == 0) return "Gacha_prize_randomItem.png";
    if (prize.type == EGameRes::Tile && prize.id == 0) return "Gacha_prize_randomTile.png";
    return prize.icon;
}

// Picks the highlight colour for big wins: the kinds from Cloth to Pet in the order of EGameRes,
// and diamonds from 50 up. A win of 49 diamonds gets the ordinary pink, one of 50 the orange.
Color recordColor(const RewardItemType& prize) {
    const bool big = (prize.type >= EGameRes::Cloth && prize.type <= EGameRes::Pet) ||
                     (prize.type == EGameRes::Diamond && prize.num >= 50);
    return big ? Color{255, 145, 38} : Color{238, 104, 177};
}

}  // namespace

void GachaLayout::createPrizePreviewLayout() {
    Layout& popup = gacha::cover(*this, "PrizePreviewLayout", 99);
    const Canvas c = Canvas(popup).with(Fonts::Title);
    c.picture("bg", "Gacha_prizePreview_bg.png", {.at = {0.889f, 0.5f}, .height = 0.816f});
    gacha::addCloseButton(popup, {1.274f, 0.892f});
    c.text("title",
           filledText(getLanTextByCode("gui_gachaLayout_rewardList"),
                      {{"{{type}}", getLanTextByCode(isExclusive() ? "exclusiveGacha" : "permanentGacha")}}),
           {.at = {0.619f, 0.817f}, .height = 0.038f, .anchor = Left, .outline = {2, Amber}});
    c.text("tips", "*奖励池中已拥有的外观不会重复获得",
           {.at = {0.575f, 0.734f}, .height = 0.026f, .anchor = Left, .color = Amber});
    const Canvas list =
        c.in(c.list("prizePreviewSvLayout", {.at = {0.896f, 0.408f}, .height = 0.544f, .width = 0.664f}));
    // The model supplies the prizes of the current pool already grouped. Each group adds two
    // entries to the vertical list, a title and below it a row of its prizes.
    for (const GachaPrizeInfo& group : _gachaModel->getPrizeDataClassifiedWithType(_curPoolID)) {
        createRewardTitleLayout(list, group.type);
        createItemsLayout(list, group.items);
    }
}

void GachaLayout::createRewardTitleLayout(const Canvas& list, const std::string& rarity) const {
    const Canvas c = list.in(list.panel("rewardTitleLayout", {.height = 0.053f, .width = 0.664f}));
    c.picture("bg", "Gacha_prizePreview_itemsTitleBg.png", {.at = {0.189f, 0.027f}, .height = 0.049f});
    // The text key is put together from the pool's number and the group's type, so for pool 2 and
    // a type "SR" it would end in "2_SR". A new type needs a text for each pool that has it.
    c.text("title", getLanTextByCode("gui_gachaLayout_rewardPreview_" + poolNumber() + "_" + rarity),
           {.at = {0.061f, 0.028f}, .height = 0.032f, .anchor = Left, .outline = {2, Rose}});
}

void GachaLayout::createItemsLayout(const Canvas& list, const std::vector<RewardItemType>& prizes) const {
    ListView& row = list.list("itemsLayout", {.height = 0.165f, .width = 0.664f}, Canvas::Direction::Horizontal);
    // The row scrolls sideways inside a list that scrolls up and down. Touches are passed on so
    // that the outer list can still be dragged from here.
    row.setPassToParents(true);
    for (const RewardItemType& prize : prizes) {
        // In the exclusive pool portraits are not listed, as they come with the outfit. In the
        // permanent pool they are shown like other prizes.
        const bool comesWithOutfit =
            isExclusive() && (prize.type == EGameRes::Portrait || prize.type == EGameRes::PortraitWin);
        if (!comesWithOutfit && prize.type != EGameRes::None) createPreviewPrizeItemLayout(list.in(row), prize);
    }
}

void GachaLayout::createPreviewPrizeItemLayout(const Canvas& row, const RewardItemType& prize) {
    const Canvas c = row.in(row.box("prizeItemLayout", {.height = 0.165f, .width = 0.163f}));
    c.picture("bg", "Gacha_prizePreview_itemBg.png", {.at = {0.081f, 0.099f}, .height = 0.123f});
    c.item("icon", cellIcon(prize), {.at = {0.081f, 0.102f}, .height = 0.067f});
    // Added after the icon so that it covers it.
    if (GoodsModel::checkIsOwned(prize))
        c.picture("claimedMask", "Gacha_claimedMaskLan0.png", {.at = {0.082f, 0.099f}, .height = 0.128f});
    c.text("nameLabel", cellText(prize),
           {.at = {0.081f, 0.018f}, .height = 0.024f, .color = Rose, .align = Align::Center, .shrink = 0.12f});
}

// Runs as the callback of the records, either at once from the held list or when a reply has
// replaced it. It builds the page from scratch each time, so nothing has to be updated in place.
void GachaLayout::createRecordLayout() {
    removeChild("RecordLayout");  // it may be open already, from before the last draw
    const Canvas::Outline headRim{2, {241, 96, 114}};
    Layout& popup = gacha::cover(*this, "RecordLayout", 9999);
    const Canvas c = Canvas(popup).with(Fonts::Round);
    c.picture("bg", "Gacha_record_bg.png", {.at = {0.889f, 0.526f}, .height = 0.545f});
    gacha::addCloseButton(popup, {1.258f, 0.755f});
    c.text("title", getLanTextByCode("gui_gachaLayout_records"),
           {.at = {0.602f, 0.74f}, .height = 0.09f, .anchor = Left, .outline = {2, Amber}});
    c.text("prizeNameTxt", getLanTextByCode("gui_luckyWheel_Reward_Name"),
           {.at = {0.652f, 0.651f}, .height = 0.055f, .outline = headRim});
    c.text("lottoTimeTxt", getLanTextByCode("gui_luckyWheel_Reward_Time"),
           {.at = {1.034f, 0.651f}, .height = 0.055f, .outline = headRim});
    const Canvas list(c.list("svLayout", {.at = {0.89f, 0.457f}, .height = 0.324f, .width = 0.743f}));
    for (const LottoRecord& record : _lottoRecords.list()) {
        // The list holds the wins of both pools, and only those of the pool on screen are shown. A
        // record whose pool number could not be read carries 0. After a draw with a lost answer,
        // showWhatWasDrawn() has already switched to the right pool.
        if (record.poolId == int(_curPoolID)) createRecordItemLayout(list, record, recordColor(record.prize));
    }
    c.text("tips", getLanTextByCode("gui_luckyWheel_Lottery_Record_Rules"), {.at = {0.899f, 0.222f}, .height = 0.046f});
}

void GachaLayout::createDescWindowLayout() {
    constexpr Color Ochre{202, 119, 0};
    // The text is chosen by the pool's number, so each pool explains its own rules. The page may
    // come back null, and then the decoration is left out.
    Node* const page =
        popupRulesPage(*this, {.title = "说明",
                               .text = getLanTextByCode("gui_Activity_2_Label_Explanation_" + poolNumber()),
                               .board = "Gacha_descWindow_bg.png",
                               .closeButton = "Gacha_descWindow_closeBtn.png",
                               .line = "Gacha_descWindow_dashLine.png",
                               .lineHeight = 0.0045f,
                               .ink = Ochre,
                               .titleRim = {2, Ochre},
                               .titleX = -0.303f,
                               .titleAnchor = Left});
    if (page)
        Canvas(*page).picture("deco", "Gacha_descWindow_deco.png",
                              {.at = {1.315f, 0.315f}, .height = 0.206f, .z = 999});
}

void GachaLayout::createClothDetailLayout() {
    const int id = _gachaModel->getClothPrize();
    const auto outfit = ClothesPetDataMgr::getClothInstance()->getDataById(id);
    // An outfit without data has no name or description to show, so the popup is not opened at
    // all.
    if (!outfit) return;
    Layout& popup = gacha::cover(*this, "ClothDetailLayout", 9999);
    // A click beside the card closes the popup as well. This relies on gacha::cover() having added
    // a child named "mask".
    popup.child<Widget>("mask")->onClick([&popup] { popup.removeFromParent(); });
    const Canvas c = Canvas(popup).with(Fonts::Title);
    c.picture("bg", "Gacha_clothDetail_bg.png", {.at = {1.193f, 0.5f}, .height = 0.523f});
    c.picture("avatarBg", "Gacha_clothDetail_avatarBg.png", {.at = {0.917f, 0.529f}, .height = 0.203f});
    c.item("avatar", "avatar_" + std::to_string(id) + ".png", {.at = {0.918f, 0.529f}, .height = 0.203f});
    c.picture("nameBg", "Gacha_clothDetail_nameBg.png", {.at = {1.095f, 0.606f}, .height = 0.034f});
    c.text("clothTxt", "衣装", {.at = {1.095f, 0.606f}, .height = 0.025f});
    c.text("nameLabel", outfit->name,
           {.at = {1.155f, 0.607f}, .height = 0.045f, .anchor = Left, .color = {192, 106, 13}, .outline = {2, White}});
    c.text("contentLabel", outfit->shopDes,
           {.at = {1.043f, 0.535f},
            .height = 0.036f,
            .anchor = {0, 1},
            .color = {229, 137, 37},
            .outline = {3, White},
            .wrap = 0.521f,
            .sample = "desc"});
    // The id picks the figure just as it picks the avatar above, so both follow the prize that the
    // model names.
    c.figure("kanban", "Usher_" + std::to_string(id), "normal",
             {.at = {0.41f, 0.63f}, .scale = 0.0001455f, .track = 1});
    greetAsOutfit(popup, id);
}

// Plays the outfit's greeting for as long as the given node is on stage. The pool's screen and the
// detail popup both use it, and each stops its own sound when it goes.
void GachaLayout::greetAsOutfit(Node& whileShown, int outfit) {
    const std::string voice = getKanbanVoiceByIDAndState(std::to_string(outfit), "change");
    // "0" is the answer for an outfit without such a voice. No sound is played then and no exit
    // callback is set.
    if (voice == "0") return;
    // The sound starts right here, while the capture is being initialised, and not when the
    // callback runs. The callback keeps only the returned number, which it needs to stop that one
    // sound.
    whileShown.setExitCallback(
        [sound = AudioMgr::playEffect(voice + ".mp3")] { AudioMgr::stopEffect(unsigned(sound)); });
}
