// The window's talk with the server, its coming and going, and what opens over both of its views.
#include "offers/recharge/RechargeGiftLayout_UI.h"

#include <set>

#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "engine/system/Settings.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/player/Prices.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/GameHelper.h"
#include "frame/windows/NameBox.h"
#include "frame/windows/Popups.h"
#include "frame/windows/RulesPage.h"
#include "frame/windows/TipsLayout.h"
#include "frame/windows/shieldLayer.h"
#include "net/OpenRequests.h"

namespace {

// Asks the server for the player's state when the window opens and again when the states are
// renewed, then turns the answers into views. update() hands the replies to receiveState() and
// receiveClaim(), which store the claimed ids, and show() builds one of the two views from those
// ids and the money spent. A tap on a gift leads to claim(), whose answer rebuilds the view. Going
// starts in layoutDisappear() or onExit(); once isOpen is false, show() builds nothing more, so a
// late reply can't bring a view back.
constexpr int State = 804, Claim = 805;
constexpr float Patience = 3;  // for the server's first answer
constexpr int FirstGift = 1, LastGift = 6;
constexpr int NarrowLetters = 3;  // the language whose sentence is set closer
constexpr Color Orange{223, 120, 73};

// Ids outside 1 to 6 are not looked at. With "1,2,3" the loop ends at 4 and the answer is false.
bool isAllClaimed(const std::string& claimedIds) {
    for (int id = FirstGift; id <= LastGift; ++id)
        if (!utils::listHas(claimedIds, std::to_string(id))) return false;
    return true;
}

// A box in the window's middle that pops up over a shield of its own.
Layout& popUp(Node& window, std::string name, Size size) {
    const Canvas c(window);
    Layout& popup =
        c.box(std::move(name), {.at = c.middle(), .height = size.height, .width = size.width, .z = 9, .opacity = 0});
    // The shield is put into the box itself, so it goes when the box is removed.
    createShieldLayer(&popup, 0, "shieldLayer", popup.contentSize().center());
    // Starts at 0.3 and overshoots to 1.2 before it rests at 1. The two steps take 0.2 + 2/15 =
    // 1/3 second, as long as the fade beside them.
    popup.setScale(0.3f);
    popup.runAction(spawn(sequence(scaleTo(0.2f, 1.2f), scaleTo(2 / 15.f, 1)), fadeIn(1 / 3.f)));
    return popup;
}

// Runs popUp() backwards. removeSelf() comes after the spawn, so the box remains a child of the
// window until the third of a second is over.
void popAway(Node& popup) {
    popup.runAction(
        sequence(spawn(sequence(scaleTo(0.2f, 1.2f), scaleTo(2 / 15.f, 0.3f)), fadeOut(1 / 3.f)), removeSelf()));
}

// Letter by letter, with a rim that goes from blue to red.
void createSentence(const Canvas& c, float threshold) {
    const std::vector<std::string> letters = utils::strSplit(
        getLanTextByCode("gui_Topup_Rebate_Label_Tip_Splicing_1") + getCurrencySymbol() +
            utils::floatPriceToString(threshold, 0) + getLanTextByCode("gui_Topup_Rebate_Label_Tip_Splicing_2"),
        "");
    // The letter at index 10 stands at 0.14 + 0.2 = 0.34 in the close setting and at 0.18 + 0.4 =
    // 0.58 in the wide one.
    const auto [start, step] = g_languageCode == NarrowLetters ? std::pair{0.14f, 0.02f} : std::pair{0.18f, 0.04f};
    for (size_t i = 0; i < letters.size(); ++i) {
        // Runs from 0 at the first letter to 1 at the last. The first is set apart because a
        // sentence of one letter would divide 0 by 0.
        const float part = i == 0 ? 0 : float(i) / float(letters.size() - 1);
        // The middle one of five letters has part 0.5, which gives the rim 190, 140, 181; the cast
        // cuts 140.5 down.
        const auto blend = [part](float first, float last) { return uint8_t(first + (last - first) * part); };
        c.text("titleLabel", letters[i],
               {.at = {start + step * float(i), 0.49f},
                .height = 0.04f,
                .z = 3,
                .outline = {1, {blend(125, 255), blend(171, 110), blend(251, 111)}}});
    }
}

// Holds references to both, so the label must live as long as the button. Here both are children
// of the same popup.
void shrinkWhileHeld(Button& button, Label& label) {
    // The scales are taken once, when the handler is set, so a release brings back the exact size
    // and repeated presses don't add up.
    button.onPress([&button, &label, own = button.scale(), words = label.scale()](Widget::Press press, const Touch&) {
        if (press == Widget::Press::Moved) return;
        // Whatever ends the press, be it a release or something else, restores the size; moves
        // have already been sorted out above.
        const float part = press == Widget::Press::Began ? 0.9f : 1;
        button.setScale(own * part);
        label.setScale(words * part);
    });
}

}  // namespace

bool RechargeGiftLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    _atlasGroup = "RechargeGiftLayout";
    _extraAtlases = {"RechargeGiftLayout1_Sprite0", "RechargeGiftLayout2_Sprite0",
                     inLanguage("RechargeGiftLayout2_Lan"), inLanguage("RechargeGiftLayout_Word_Lan")};
    // Comes after the atlas names are set, since it is the call that loads them.
    loadAssets();
    tierInfos = readRechargeGiftInfoJsonFile("rechargeInfo.json");
    rewardDataMgr = RechargeGiftRewardDataMgr::getInstance();
    request(State);
    listen(Events::StatesRenewed, [](const EventData&) { request(State); });
    scheduleUpdate();
    utils::addBlockTouchLayer(this, 178);
    // Closes the window if no usable state arrives in time; receiveState() calls it off.
    autoExitLayout(Patience);
    AudioMgr::playBgm("bgm_rechargeReward2.mp3", true, BgmMode::Push);
    // show() does nothing while this is false, so it has to be set before the first answer is
    // handled.
    isOpen = true;
    return true;
}

void RechargeGiftLayout_UI::update(float) {
    // The answer to 804 comes as 8041 and the answer to 805 as 8051.
    takeReplies(this, {
                          {8041, [this](const Reply& reply) { receiveState(reply); }, 2},
                          {.id = 8051, .handle = [this](const Reply& reply) { receiveClaim(reply); }, .fields = 5},
                      });
}

void RechargeGiftLayout_UI::receiveState(const Reply& reply) {
    if (!reply.ok()) {
        GlobalTipsLayer(reply.text(4).empty() ? getLanTextByCode("gui_Topup_Float_Unavailable") : reply.text(4));
        return removeFromParent();
    }
    // The list of claimed ids is field 4, so a reply with fewer than five fields changes nothing
    // and leaves the automatic exit running.
    if (reply.size() < 5) return;
    cancelAutoExitLayout();
    // Compared before claimedIds is overwritten below; afterwards the difference could not be
    // seen.
    const bool isNew = claimedIds != reply.text(4) || shownTotal != g_player_rechargeMoney;
    claimedIds = reply.text(4);
    // With a view already up, it is rebuilt only when the ids or the total differ. Otherwise the
    // player's selection and place in the list would be lost for nothing.
    if (child("giftLayout") || child("content")) {
        if (isNew) show(phase);
        return;
    }
    utils::runInDelay(
        [this] {
            AudioMgr::playEffect("se_ui_appear_1.mp3");
            // A player who has claimed all six gifts starts on the track; later rebuilds stay with
            // the phase in use.
            show(isAllClaimed(claimedIds) ? Phase::Track : Phase::Gifts);
        },
        0, this);
}

void RechargeGiftLayout_UI::receiveClaim(const Reply& reply) {
    if (!reply.ok()) return GlobalTipsLayer(reply.text(4));
    log::debug("获得奖励");
    // The server's list replaces the old one whole, so nothing is added up here.
    claimedIds = reply.text(5);
    show(phase);
    ActivityGetRewardLayout::popupGetRewardWindow(reply.text(4));
}

RechargeGiftLayout_UI::ERewardStatus RechargeGiftLayout_UI::statusOf(int id, float threshold) const {
    // Asked first, because a claimed gift has usually reached its threshold too and would else
    // count as claimable.
    if (utils::listHas(claimedIds, std::to_string(id))) return Claimed;
    // The exact sum is enough: with 30 spent, a threshold of 30 is Claimable and one of 31 is
    // Locked.
    return threshold <= g_player_rechargeMoney ? Claimable : Locked;
}

void RechargeGiftLayout_UI::claim(int id) {
    // While an answer is still owed, further taps send nothing, so a quick double tap makes one
    // request.
    if (!isAnswerOwed(this, Claim)) requestFor(this, Claim, int(phase), id, GameHelper::getChannelId());
}

void RechargeGiftLayout_UI::show(Phase shown) {
    if (!isOpen) return;  // a new view would keep it from going
    phase = shown;
    // Kept so that receiveState() can tell whether the money has changed since this view was
    // built.
    shownTotal = g_player_rechargeMoney;
    // Both are removed whichever is shown next, as a rebuild of the same phase would else leave
    // two views with one name.
    detectAndRemoveChild(this, "content");
    detectAndRemoveChild(this, "giftLayout");
    phase == Phase::Gifts ? createGiftLayout() : createRechargeGiftLayout2();
    // The gifts are as high as what has popped up over them before, so that goes to the front again.
    for (const char* popup : {"giftInfoLayout", "previewLayout"})
        if (Node* const open = child(popup)) addChild(open->shared(), open->z());
}

void RechargeGiftLayout_UI::tempHandleGetRewardStr(const std::string& id) {
    const std::string key = g_userID + "RechargeGiftInfo";
    // The set sorts the ids and drops duplicates: "3" added to a stored "1,3" gives "1,3" again.
    std::set<int> ids{utils::toInt(id).value_or(0)};
    for (const std::string& claimed : utils::strSplit(settings::getText(key), ","))
        ids.insert(utils::toInt(claimed).value_or(0));
    // 0 stands for text that isn't a number, so such entries don't get into the stored list.
    ids.erase(0);
    claimedIds = utils::intVecJoin({ids.begin(), ids.end()}, ",");
    settings::setText(key, claimedIds);
}

void RechargeGiftLayout_UI::TipsLayer(const std::string& text) {
    const Canvas c(*this);
    c.put("mainUILayout", TipsLayout::create(text, 0.1f), {.at = c.middle(), .z = 999999});
}

// --- Going --------------------------------------------------------------------------------------------------------

void RechargeGiftLayout_UI::layoutDisappear(Node& view) {
    // Stops touches at once, so that no button of the fading view can be pressed.
    utils::blockTouch(this, -1);
    view.runAction(sequence(spawn(scaleTo(1 / 3.f, 1.5f), fadeOut(1 / 3.f)), call([this] { vanish(); })));
    // Called now and not after the animation, so that the music ends at once and replies in that
    // third of a second can't rebuild the view.
    beginToGo();
}

void RechargeGiftLayout_UI::beginToGo() {
    // The exchange lets the music be stopped once, though onExit() may come here after
    // layoutDisappear() has.
    if (std::exchange(isOpen, false)) AudioMgr::stopBgm();
}

void RechargeGiftLayout_UI::onExit() {
    // When its scene goes, the next one has begun its own music.
    if (parent() == runningScene() && !director::inTransition()) beginToGo();
    BaseLayout::onExit();
}

// --- Over the views -----------------------------------------------------------------------------------------------

void RechargeGiftLayout_UI::popupDescWindow() {
    popupRulesPage(*this, {getLanTextByCode("gui_Activtiy_3_Title_Explanation"),
                           getLanTextByCode("gui_Topup_Title_Explanation"), "RechargeGiftLayout_bg.png",
                           "RechargeGiftLayout_windowCloseBtn.png", "RechargeGiftLayout_dashLine.png"});
}

void RechargeGiftLayout_UI::createGiftInfoLayout(const TierDetails& details) {
    Layout& popup = popUp(*this, "giftInfoLayout", {0.964f, 0.554f});
    const Canvas c = Canvas(popup).with({Fonts::Title, getLabelSize()});
    c.picture("titleBase", "RechargeGiftLayout_giftInfoBase2.png", {.at = {0.482f, 0.277f}, .height = 0.55f});
    for (size_t i = 0; i < details.extras.size(); ++i) {
        // Two columns, filled row by row: the extra at index 3 goes to x 0.488 + 0.23 = 0.718, y
        // 0.344 - 0.058 = 0.286.
        const Vec2 at{0.488f + 0.23f * float(i % 2), 0.344f - 0.058f * float(i / 2)};
        c.item("rewardIcon", details.extras[i].icon, {.at = at, .height = 0.048f, .z = 3});
        c.text("numberLabel", "x" + details.extras[i].count,
               {.at = at + Vec2{0.042f, 0},
                .height = 0.026f,
                .anchor = {0, 0.5f},
                .z = 3,
                .font = Fonts::Plain,
                .outline = {1, {88, 48, 48}}});
    }
    createSentence(c, details.threshold);
    Sprite& main = c.item("createTile", details.icon, {.at = {0.238f, 0.285f}, .height = 0.26f, .z = 3});
    // At the height set above, a wide icon could spread too far, so it is fitted again by its
    // other side.
    if (main.width() > main.height()) c.fit(main, 0, 0.31f);
    c.picture("tileNameBase", "RechargeGiftLayout_giftInfoTitle.png",
              {.at = {0.238f, 0.405f}, .height = 0.04f, .z = 4});
    c.fit(c.put("createNameLabel", createName(details.name, Fonts::Plain, Orange, Orange, false),
                {.at = {0.238f, 0.405f}, .z = 5}),
          0.03f);
    c.text("secondLabel", getLanTextByCode("gui_Topup_Rebate_Label_Give"),
           {.at = {0.67f, 0.405f}, .height = 0.03f, .z = 5, .color = Orange});
    c.button("closrBtn", "RechargeGiftLayout_closeBtn.png",
             {.at = {0.9f, 0.491f}, .height = 0.05f, .z = 9, .zoom = true, .sound = BackSound},
             [&popup] { popAway(popup); });
    Button& go = c.button("buyBtn", "RechargeGiftLayout_buyBtn.png",
                          {.at = {0.482f, 0.074f}, .height = 0.076f, .z = 9, .sound = OnwardSound}, [this] {
                              // Set before the window vanishes; this handler doesn't open the shop
                              // itself, it just leaves word of where to go.
                              g_openSpecificLayout = OpenLayout::Shop;
                              vanish();
                          });
    shrinkWhileHeld(go, c.text("buyLabel", getLanTextByCode("gui_Topup_Rebate_Btn_Go"),
                               {.at = {0.482f, 0.074f}, .height = 0.04f, .z = 10}));
}

void RechargeGiftLayout_UI::createPreview() {
    // A second call while the preview is up closes it, so there are no two of them.
    if (Node* const open = child("previewLayout")) return popAway(*open);
    Layout& preview = popUp(*this, "previewLayout", {1.778f, 1});
    const Canvas c(preview);
    c.panel("baseLayout2", {.z = 9, .sound = BackSound}, [&preview] { popAway(preview); });
    c.picture("preview", "RechargeGiftLayout_preview.png", {.at = {0.865f, 0.475f}, .height = 0.9f, .z = 3});
}
