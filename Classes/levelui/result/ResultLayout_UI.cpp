/*
 * Books what a finished level has earned, draws the result window and takes the player on from it.
 * Loading comes first, as it works out the stars, the goal and the reward text that the booking
 * and the panels read. The settlement is then built at once, or after the digging pet has finished
 * its show. From there update takes server replies, while the buttons go through isWaiting or
 * isDisappearing so that two ways on don't run at once. The ways to the town end in leaveForHub,
 * which repeats itself until the hub accepts.
 */
#include "levelui/result/ResultLayout_UI.h"

#include "data/town/tileClass.h"
#include "engine/base/Log.h"
#include "engine/system/Settings.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Sums.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Activities.h"
#include "frame/player/Ownership.h"
#include "frame/services/AdManager.h"
#include "frame/services/AdsTestLayout.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/shieldLayer.h"
#include "level/gameScene.h"
#include "levelselect/ChoosePartLayout_UI.h"
#include "levelselect/Upgrades.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"
#include "net/models/PetModel.h"
#include "offers/QuickBuyPetLayout.h"
#include "profile/pets/PetAnims.h"

namespace {

constexpr int AdRestSeconds = 600;
constexpr float QuickFade = 0.1f;
constexpr int DoubleCoins = 930;

bool showsSkill(const char* pet) { return PetModel::getInstance()->getPlaySkillAnim(pet); }

void track(bool won, int stars) {
    const std::string level = std::to_string(g_game_lvl), shop = std::to_string(g_game_stage),
                      entry = std::to_string(g_game_enterType);
    won ? EventTracking("level_success", {level, shop, std::to_string(stars), "0", "0", entry})
        : EventTracking("level_fail", {level, shop, "0", entry});
}

}  // namespace

bool ResultLayout_UI::init(bool won) {
    if (!won) {
        // A lost level passes here more than once. Unless LoseWindow is pending, the call only
        // leaves Offer behind and fails; the call that finds LoseWindow resets the state to
        // Nothing and builds the window.
        const bool isFinal = g_game_resulrCreate == Pending::LoseWindow;
        g_game_resulrCreate = isFinal ? Pending::Nothing : Pending::Offer;
        if (!isFinal) return false;
    }
    if (!LevelStartLayout::init()) return false;
    isWin = won;
    g_game_adsStamina = false;  // a video pays for another try of its own level alone
    loadFixedResources();
    // Has to follow loadFixedResources, which fills rewardStr: tools and stamina are read out of
    // that text. It also has to precede the panels, since createPetAnimation counts on the
    // diamonds being in the balance already.
    bookRewards();
    createShieldLayer(this, 0, "mask", contentSize().center());
    listen(Events::StatesRenewed, [this](const EventData&) { takeRenewedCoins(); });
    schedule("EnergyRunSchedule", 1, [this](float) { EnergyRunSchedule(); });

    const bool petDigs = g_game_petAddDiamond >= 1 && isPetUsing("200000") && showsSkill("200000");
    // With the pet's show, the settlement isn't skipped but put off: createPetAnimation calls
    // createSettlementLayout at its end.
    petDigs ? createPetAnimation() : createSettlementLayout();
    return true;
}

void ResultLayout_UI::loadFixedResources() {
    stageInfo = currentLevelDefinition();
    getFinishStar();
    if (isWin) rewardStr = levelRewardText(g_earnedCoins, g_game_isGetStamina);

    _atlasGroup = "ResultLayout";
    _extraAtlases = {inLanguage("ResultLayout_UI_Sprite_Lan")};
    const int wonTile = amountOf(levelRewards(rewardStr), "tile");
    // The amount given for "tile" is a tile's ID and not a count. 0 means that no tile was won, so
    // it must not be taken for an ID even if the table has such an entry.
    if (const auto tile = findBy(g_tileProperties, &tileClass::ID, wonTile); tile && wonTile != 0)
        _extraAtlases.push_back(tile->texture);
    loadAssets();
}

void ResultLayout_UI::getFinishStar() {
    finishStar = g_game_finishStar;
    starSlotCount = g_game_enterType == Entry::Hard ? 1 : 3;
    const int levelGoal = stageInfo ? stageInfo->targetNum : 0;
    // A challenge goes by the level's own target. Other levels go by their first goal and fall
    // back to that target, which is 0 when there is no stageInfo.
    goalValue =
        g_game_enterType == Entry::Challenge ? levelGoal : firstGoalValue(g_game_stageTargetInfo).value_or(levelGoal);
}

// The next level may follow without the hub, which would ask for these. A shop's coins are booked already.
void ResultLayout_UI::bookRewards() {
    if (isWin && g_game_enterType == Entry::Challenge) g_player_gold = utils::sum(g_player_gold, g_earnedCoins);
    // Not tied to a win: diamonds that the pet has dug are kept after a loss as well.
    g_player_diamond = utils::sum(g_player_diamond, g_game_petAddDiamond);
    g_player_tool = utils::sum(g_player_tool, amountOf(levelRewards(rewardStr), "t"));
    g_player_stamina += float(amountOf(levelRewards(rewardStr), "stamina"));
}

// --- The settlement -----------------------------------------------------------------------------------------------

void ResultLayout_UI::createSettlementLayout() {
    settings::setBool(g_userID + "lastPlaySuccess", isWin);
    track(isWin, finishStar);

    const Canvas window(*this);
    Layout& panel =
        window.box("SettlementLayout", {.at = window.middle(), .height = 0.862f, .width = 1.356f, .z = PartZ});
    SpineAction();
    createPetBuffLayout();
    createClothBuffLayout();

    const Canvas c(panel);
    c.picture("resultBase", "ResultLayout_UI_promptBase422.png", {.at = {0.66f, 0.374f}, .height = 0.748f});
    createTitle(c);
    c.button("closeBtn", "ResultLayout_UI_closeBtn222.png",
             {.at = {1.296f, 0.74f},
              .height = 0.121f,
              .z = 9,
              .zoom = true,
              .sound = Sounds::Click,
              .rest = 2,
              .costly = isWin},  // the offer to double the coins goes with it
             [this] {
                 closeLayout();
                 g_ad_couldMysteryGiftShow = false;
             });
    if (isWin && g_game_enterType != Entry::Challenge) createStars(c);
    AudioMgr::stopBgm(false);
    // A win raises this flag. The close button and a fully watched video for double coins lower it
    // again.
    g_ad_couldMysteryGiftShow = isWin;

    const Canvas sheet(c.box("successLayout", {.at = {0.88f, 0.254f}, .height = 0.394f, .width = 0.674f, .z = 3}));
    // The sheet has to be filled before the panel is set in motion: failAction looks its buttons
    // up by path and passes over those it doesn't find.
    isWin ? createSuccessLayout(sheet) : createloseLayout(sheet);
    isWin ? SuccessAction(panel) : failAction(panel);
    utils::runInDelay([this] { popupOverResult(); }, 0, this);
}

// Once the window stands in the scene: what opens before would lie under it.
void ResultLayout_UI::popupOverResult() {
    // A hard level draws a single star but counts up to 4. With finishStar at 3, the pet offer is
    // still checked after a hard level and left out after an ordinary one that was won.
    const int allStars = g_game_enterType == Entry::Hard ? 4 : 3;
    if (!isWin || finishStar < allStars) QuickBuyPetLayout::checkAndPopup(g_game_stage, g_game_lvl, g_game_limitType);
    if (isWin && g_game_petAddGold > 0 && showsSkill("200004")) Pet200004Anim::play(this);
}

void ResultLayout_UI::createTitle(const Canvas& c) const {
    const std::string title = isWin ? "ResultLayout_UI_successTitle" : "ResultLayout_UI_failTitle";
    c.picture("titleBase", title + "22.png", {.at = {0.875f, 0.634f}, .height = 0.182f, .z = 1});
    c.picture("titleLabel", languagePicture(title + "WordLan"), {.at = {0.878f, 0.652f}, .height = 0.09f, .z = 2});
    const char* const subtitle = isWin                             ? "gui_Success_Window_Label_Level_Reward"
                                 : g_game_enterType == Entry::Hard ? "gui_Select_Level_Label_Goal_hard"
                                                                   : "gui_Select_Level_Label_Goal";
    c.text("titleLabe", getLanTextByCode(subtitle),
           {.at = {0.88f, 0.488f}, .height = 0.056f, .z = 3, .font = {Fonts::Title}, .outline = {2, {164, 80, 25}}});
}

void ResultLayout_UI::createStars(const Canvas& c) const {
    static const Canvas::Spec Places[]{{.at = {0.747f, 0.761f}, .height = 0.134f},
                                       {.at = {0.876f, 0.788f}, .height = 0.154f, .z = 1},
                                       {.at = {1.002f, 0.761f}, .height = 0.134f},
                                       {.at = {0.876f, 0.788f}, .height = 0.182f, .z = 1}};
    const auto addStar = [&](int star) {
        const std::string number = std::to_string(star + 1);
        // finishStar is a count and star an index from 0: with 2 stars reached, 0 and 1 are drawn
        // and the third place shows its bare base.
        if (star >= finishStar) return;
        c.picture("starSpr" + std::to_string(star),
                  isActivityShop(g_game_stage) ? "GameLayout_actstar_" + number + ".png"
                                               : "GameLayout_star_" + number + "22.png",
                  Places[star]);
    };
    if (g_game_enterType == Entry::Hard) {
        // Base and star take the same place and depth from the table, so the base is lowered to
        // lie under its star.
        c.picture("starSprn1", "GameLayout_starBase_222.png", Places[HardGoal]).setZ(0);
        return addStar(HardGoal);
    }
    for (int slot = 0; slot < starSlotCount; ++slot) {
        const std::string number = std::to_string(slot + 1);
        c.picture("starSprn" + number, "GameLayout_starBase_" + number + "22.png", Places[slot]);
    }
    for (int star = 0; star < starSlotCount; ++star) addStar(star);
}

// --- Replies ------------------------------------------------------------------------------------------------------

void ResultLayout_UI::consumeServerMsg() {
    // Runs on each update. If the request to double the coins stays unanswered, the balance of
    // that moment is kept, and takeRenewedCoins later tells by it whether the coins came through
    // after all.
    takeReplies(this, {
                          startReply(),
                          {.id = 9301,
                           .handle = [this](const Reply& r) { receiveDoubleReward(r); },
                           .unanswered = [this] { coinsInDoubt = coins(); }},
                          staminaReply(),
                          {9701, [this](const Reply& r) { receiveAdCoins(r); }, 6},
                          {20021, [](const Reply&) {}},
                      });
    // The replies below are left alone while one of these windows stands beside this one. The ones
    // above are taken in either case.
    if (utils::containsAnyChild(parent(), {"ChoosePartLayout", "UpgradeLayout"})) return;
    takeReplies({
        {5011, [](const Reply& r) { r.ok() ? log::debug("双倍奖励") : void(); }},
        {9651,
         [this](const Reply& r) {
             if (upMaxStamina(r)) createResLayout(Tools, CoinsAndTools), replay();
         }},
    });
}

void ResultLayout_UI::receiveAdCoins(const Reply& reply) {
    if (!reply.ok()) return;
    const int amount = reply.integer(5);
    g_ads_staminaType = 1;
    g_ads_type = 4;
    g_ads_addNum = amount;
    AdsTestLayout::showOver(*this);
    // Built anew from g_earnedCoins, which stays as it was: with 200 earned and 50 from the video
    // the text speaks of 250, while a later request to double the coins still names 200.
    if (isWin) rewardStr = levelRewardText(utils::sum(g_earnedCoins, amount), isFirstClear(g_game_lvl));
    g_player_bankGold = utils::sum(g_player_bankGold, amount);
}

// --- The ways on --------------------------------------------------------------------------------------------------

bool ResultLayout_UI::isWaiting() const {
    return LevelStartLayout::isWaiting() || isDisappearing || isAnswerOwed(this, DoubleCoins) ||
           isAnswerOwed(this, 963) || utils::containsAnyChild(parent(), {"ChoosePartLayout", "UpgradeLayout"});
}

void ResultLayout_UI::watchForDoubleCoins() {
    if (isWaiting()) return;
    const std::string place = std::to_string(AdManager::LevelResult);
    const auto watched = [this, place] {
        EventTracking("ad_watch_end", {place});
        g_ad_couldMysteryGiftShow = false;
        g_ads_addNum = g_earnedCoins;
        // The two kinds of request differ in form. A challenge sends 2 and the bare coins; a shop
        // level sends 1 and the shop joined to the coins, so 200 coins in shop 3 become "3-200".
        if (g_game_enterType == Entry::Challenge) return requestFor(this, DoubleCoins, 2, g_earnedCoins);
        requestFor(this, DoubleCoins, 1, std::to_string(g_game_stage) + "-" + std::to_string(g_earnedCoins));
    };
    AdManager::getInstance()->play(AdManager::LevelResult, AdRestSeconds, whileOnStage(*this, watched));
    EventTracking("ad_watch", {place});
}

// The flag is exchanged last in the test below, so a failed or late reply doesn't use it up, and a
// second good one does nothing.
void ResultLayout_UI::receiveDoubleReward(const Reply& reply) {
    // Without its panels the player has gone on to the next level, and the server's word of the coins follows.
    if (!reply.ok() || !isWin || !child("SettlementLayout") || std::exchange(isDoubleRewarded, true)) return;
    for (const char* name : {"shieldLayerAds", "AdsTestLayout", "chefrodAnimation"}) detectAndRemoveChild(this, name);
    // These may be dereferenced unchecked: createSettlementLayout makes all three and toNextLv
    // removes them together, so finding SettlementLayout above vouches for the others.
    for (const char* name : {"SettlementLayout", "petBuffLayout", "clothBuffLayout"}) layoutDisAppear(*child(name));
    // The stars are copied into the callback, which runs after the hub was entered and so doesn't
    // have to reach back into this window.
    leaveForHub(2.8333333f, QuickFade, [stars = finishStar] { advanceAfterDoubleReward(stars); });
}

int ResultLayout_UI::coins() { return g_game_enterType == Entry::Challenge ? g_player_gold : g_player_currency; }

// What has come through is not offered again.
void ResultLayout_UI::takeRenewedCoins() {
    takeShopProgress();
    // Without a doubt on record, before equals the present balance and the offer stays. If 500 was
    // noted when the request went unanswered and the renewed balance is 700, the offer goes; at
    // 500 it stays. The note is used up either way.
    const int before = std::exchange(coinsInDoubt, std::nullopt).value_or(coins());
    Node* const offer = find("SettlementLayout/successLayout/adBtnLayout");
    if (offer && coins() > before) offer->removeFromParent();
}

void ResultLayout_UI::layoutDisAppear(Node& panel) {
    panel.stopAllActions();  // it may still be waiting to fade in
    panel.runAction(fadeOut(1.2f));
    goldFlyToBank();
}

void ResultLayout_UI::replay() {
    if (isWaiting()) return;
    request(990);
    stopAllActions();
    sendStartRequest();
}

void ResultLayout_UI::sendStartRequest() { requestFor(this, 301, g_game_stage, g_game_lvl); }
void ResultLayout_UI::prepareLevel() { g_itemChoosenVec.clear(); }

void ResultLayout_UI::toNextLv() {
    g_comboReward = 0;
    // The last level of a shop has no successor, and a guide waiting in the main scene can only be
    // met there, so both lead to the hub.
    if (g_game_lvl >= LevelsPerShop || haveGuideInMainScene(finishStar)) return leaveForHub(0, 0.5f);
    // Only the panels go; the window stays. A late reply about double coins finds no
    // SettlementLayout and is dropped by receiveDoubleReward.
    for (const char* name : {"SettlementLayout", "petBuffLayout", "clothBuffLayout", "ResLayout", "chefrodAnimation"})
        removeChild(name);
    request(990);
    stopAllActions();
    g_itemChoosenVec.clear();
    // The global itself moves on, so from here g_game_lvl is the new level: after level 4 it is 5,
    // and sendStartRequest would ask for 5. The check against LevelsPerShop above keeps it within
    // the shop.
    ChoosePartLayout_UI::popupContinueLayout(g_game_stage, ++g_game_lvl);
}

void ResultLayout_UI::popupUpgradeLayout() {
    if (!isWaiting()) ChoosePartLayout_UI::popupUpgradeLayout();
}

void ResultLayout_UI::closeLayout(std::function<void()>) {
    // Asks only whether the window is leaving already, not isWaiting. Closing is thus possible
    // while an answer is owed, and leaveForHub waits for a start that is still under way.
    if (isDisappearing) return;
    leave([this] {
        if (isWin) goldFlyToBank();
        leaveForHub(isWin ? 1.8333334f : 0.8333333f, QuickFade);
    });
}

// A hub isn't made so soon after the last one: it is asked for until it comes. A level that is granted after all goes
// before it.
void ResultLayout_UI::leaveForHub(float wait, float fadeSeconds, std::function<void()> onLeft) {
    // Set before the wait begins: from now on isWaiting is true, which stops the other buttons,
    // and closeLayout returns at once.
    isDisappearing = true;
    stopAllActions();
    const auto leave = [=, this] {
        // The base class's check is called by name. The override is true as soon as isDisappearing
        // is set, so asking it here would repeat the attempt forever. Each refusal tries again
        // after 0.25 seconds with the same fade and callback, and onLeft runs only once the hub
        // has accepted.
        if (LevelStartLayout::isWaiting() || !gameScene::_instance->enterMainScene(fadeSeconds))
            return leaveForHub(0.25f, fadeSeconds, onLeft);
        if (onLeft) onLeft();
    };
    utils::runInDelay(leave, wait, this);
}
