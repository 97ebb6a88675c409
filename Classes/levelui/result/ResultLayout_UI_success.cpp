// A won level's rewards and buttons, and the balances that the rewards fly to.
#include "frame/basics/Placing.h"
#include "frame/basics/Sums.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Story.h"
#include "frame/player/Ownership.h"
#include "frame/services/AdManager.h"
#include "frame/services/AudioMgr.h"
#include "level/rules/Goals.h"
#include "levelui/result/ResultLayout_UI.h"
#include "offers/DiamondLack.h"

namespace {

// What one reward or balance shows. An empty icon makes createBalance draw the number alone.
struct Shown {
    std::string icon;
    int number = 0;
};

Shown shownFor(const LevelReward& reward) {
    // With 50 coins and a combo bonus of 10 this shows 40. countCoins starts from g_earnedCoins -
    // g_comboReward, so the two must agree or the number jumps when the count begins.
    if (reward.kind == "g") return {coinPicture("coin.png"), reward.value - g_comboReward};  // that is counted in later
    // The value of a tile is its id and not an amount: 7 picks tile7.png, and the number shown is
    // 1.
    if (reward.kind == "tile") return {"tile" + std::to_string(reward.value) + ".png", 1};
    // Other kinds name their own picture, as stamina does with stamina.png, so a new kind needs a
    // picture of that name.
    return {reward.kind == "t" ? "wood.png" : reward.kind + ".png", reward.value};
}

// Two copies of the text lie on each other: the front one carries the outline, and the one behind
// is transparent and gives only its white shadow as the glow.
Layout& glowingText(const Canvas& c, const char* name, const std::string& text, Vec2 at, Vec2 anchor) {
    constexpr float Height = 0.04f;
    return c.layeredText(
        name, text, {.at = at, .height = Height, .width = Height, .anchor = anchor, .z = 5, .font = {Fonts::Title, 30}},
        Height,
        {{"createLabel1", {.z = 3, .outline = {3, {196, 66, 61}}}},
         {"createLabel2", {.z = 2, .color = {255, 255, 255, 0}, .shadow = {White, 0.004f}}}});
}

Shown balanceOf(int type) {
    if (type == ResultLayout_UI::Coins)
        return {coinPicture("coin.png"), g_game_enterType == Entry::Challenge ? g_player_gold : g_player_currency};
    if (type == ResultLayout_UI::Diamonds) return {"diamond.png", g_player_diamond};
    if (type == ResultLayout_UI::Tools) return {"wood.png", g_player_tool};
    return {};
}

void createBalance(const Canvas& c, const std::string& name, float iconX, float x, const Shown& balance) {
    c.picture("bgBase", "ResultLayout_UI_DiamondsResBase.png", {.at = {x, 0.03f}, .height = 0.058f, .z = 1});
    if (!balance.icon.empty()) c.item(name + "Icon", balance.icon, {.at = {iconX, 0.03f}, .height = 0.062f, .z = 2});
    // goldFlyToBank looks these labels up as goldLabel and woodLabel, so the names passed in
    // matter.
    c.text(name + "Label", std::to_string(balance.number),
           {.at = {x, 0.03f}, .height = 0.042f, .z = 2, .outline = {2, {103, 69, 54}}});
}

void createPlus(const Canvas& c, Widget::Click click) {
    c.button("addBtn", "ResultLayout_UI_addBtn.png",
             {.at = {0.25f, 0.033f}, .height = 0.062f, .anchor = {0, 0.5f}, .z = 2, .zoom = true}, std::move(click));
}

void caption(Button& button, const char* name, const char* key, Color outline) {
    // As the caption is a child of the button, the unit is divided by the button's scale to keep
    // the text the same size on any picture.
    const Canvas on(button, unitHeight() / button.scale());
    on.text(name, getLanTextByCode(key),
            {.at = on.middle() + Vec2{0, 0.003f},
             .height = 0.049f,
             .z = 5,
             .font = {Fonts::Round},
             .outline = {2, outline},
             .shrink = on.room().width - 0.03f});
}

}  // namespace

void ResultLayout_UI::createSuccessLayout(const Canvas& c) {
    createRewardRow(c);
    // Without a bonus there is no line, and countCoins copes with the missing label.
    if (g_comboReward > 0) createComboLine(c);
    createSuccessButtons(c);
    // The next level opens as soon as the rewards are built, without waiting for a button. A level
    // that has no record is ignored.
    if (g_game_enterType != Entry::Challenge) unlockLevel(g_game_lvl + 1);
}

void ResultLayout_UI::createRewardRow(const Canvas& c) const {
    constexpr float Column = 0.16f;
    const std::vector<LevelReward> rewards = levelRewards(rewardStr);
    for (size_t i = 0; i < rewards.size(); ++i) {
        const std::string& kind = rewards[i].kind;
        // An entry that could not be read is not drawn but still takes up its column, since the
        // places are worked out from the full list.
        if (kind.empty()) continue;
        const auto [icon, number] = shownFor(rewards[i]);
        // Centres the row: two rewards stand 0.08 to either side of the middle, three at -0.16, 0
        // and 0.16.
        const float x = c.middle().x + Column * (float(i) - float(rewards.size() - 1) / 2);
        c.picture("tileRewardBase", "ResultLayout_rewardNumBase222.png", {.at = {x, 0.212f}, .height = 0.042f, .z = 1});
        // For coins this makes the name tipsLabelg, by which countCoins finds the label.
        c.text("tipsLabel" + kind, std::to_string(number),
               {.at = {x, 0.212f}, .height = 0.028f, .z = 2, .color = Cocoa});
        c.item("tileSpr" + kind, icon, {.at = {x, 0.3f}, .longer = 0.11f, .z = 1});
    }
}

void ResultLayout_UI::createComboLine(const Canvas& c) const {
    Node* const parts[]{
        &glowingText(c, "coinAddContextLabel", getLanTextByCode("gui_Success_Window_Label_Combo_Bonus"), {0.25f, 0.16f},
                     {1, 0.5f}),
        &glowingText(c, "coinAddLabel", "+" + std::to_string(g_comboReward), {0.44f, 0.16f}, {0, 0.5f}),
        &c.item("coinSpr", coinPicture("coin.png"), {.at = {0.376f, 0.16f}, .height = 0.046f, .z = 2}),
    };
    // In SuccessAction the count runs from 1.723 s to 2.723 s. If that starts when this line is
    // built, the bonus has reached 0 before it fades.
    for (Node* const part : parts) part->runAction(sequence(delay(2.9f), fadeOut(0.5f)));
}

void ResultLayout_UI::createSuccessButtons(const Canvas& c) {
    constexpr Vec2 LeftPlace{0.167f, 0.059f}, RightPlace{0.494f, 0.059f};
    const bool isChallenge = g_game_enterType == Entry::Challenge;
    const bool offersDouble = !g_ads_disAppear && AdManager::getInstance()->canPlay(AdManager::LevelResult);
    const bool offersReplay = !isChallenge && taskFinish("1003");
    // Three buttons stand at 0.11, 0.362 and 0.59. With two, the extra one takes LeftPlace and
    // continueBtn RightPlace; alone, continueBtn is centred further down.
    const bool allThree = offersDouble && offersReplay;

    if (offersDouble) createDoubleButton(c).setPosition(c.point(allThree ? Vec2{0.362f, 0.05f} : LeftPlace));

    Button& goOn = c.button("continueBtn", "ResultLayout_UI_yellowBtn22.png",
                            {.at = allThree ? Vec2{0.59f, 0.05f} : RightPlace,
                             .height = 0.068f,
                             .z = 3,
                             .zoom = true,
                             .rest = 2,
                             .costly = true},
                            [this, isChallenge] {
                                // Clicks do nothing while a story task has started or the layout
                                // is waiting, so the player cannot leave in the middle of either.
                                if (g_storyTaskStart || isWaiting()) return;
                                AudioMgr::playEffect(Sounds::Click);
                                // Ends the coin count before leaving, as it runs on this layout
                                // and writes to its labels.
                                stopActions(CountTag);
                                // A challenge has no next level to go to, so its result just
                                // closes.
                                isChallenge ? closeLayout() : toNextLv();
                            });
    caption(goOn, "continueBtnLabel", "gui_Success_Window_Btn_Continue", {171, 114, 0});
    if (!offersDouble && !offersReplay) utils::setNodeHCenter(&goOn);

    if (!offersReplay) return;
    caption(
        c.button("playAgainBtn", "ResultLayout_greenBtn.png",
                 {.at = allThree ? Vec2{0.11f, 0.05f} : LeftPlace, .height = 0.069f, .z = 5, .rest = 3, .costly = true},
                 [this] { replay(); }),
        "playAgainLabel", "gui_playAgain", {62, 138, 0});
}

Node& ResultLayout_UI::createDoubleButton(const Canvas& sheet) {
    Layout& button =
        sheet.panel("adBtnLayout", {.height = 0.069f, .width = 0.263f, .sound = Sounds::Click, .rest = 3}, [this] {
            // Ends the running count first, so it does not go on changing the numbers once the
            // double reward is asked for.
            stopActions(CountTag);
            watchForDoubleCoins();
        });
    const Canvas c(button);
    c.picture("advertBtn", "ResultLayout_UI_blueBtn.png", {.at = {0.132f, 0.034f}, .height = 0.069f});
    Sprite& icon = c.picture("adIcon", "AD.png", {.at = {0.06f, 0.035f}, .height = 0.048f});
    Label& words = c.text("adBtnLabel", getLanTextByCode("gui_Success_Window_Btn_Double_Gold"),
                          {.at = {0.165f, 0.038f},
                           .height = 0.049f,
                           .font = {Fonts::Round},
                           .outline = {2, {0, 139, 181}},
                           .shrink = 0.175f});
    // Sets icon and words side by side with a small gap. It comes after the text is made because
    // the width of the words depends on the language.
    c.row({&icon, &words}, 0.005f);
    return button;
}

// --- The balances ---------------------------------------------------------------------------------------------------

Layout& ResultLayout_UI::createResBox(float width) {
    // Other methods find the box by this name. The empty anchor puts its lower left corner at the
    // given place, which the slide in goldFlyToBank builds on.
    return Canvas(*this).box("ResLayout",
                             {.at = {0, 0.907f}, .height = 0.094f, .width = width, .anchor = {}, .z = PartZ});
}

Layout& ResultLayout_UI::createResLayout(int type, int form) {
    // Two boxes of one name would make every lookup by name ambiguous, so the old one goes first.
    removeChild("ResLayout");
    Layout& box = createResBox(0.638f);
    const Canvas c(box);
    if (form == CoinsAndTools) {
        Shown before = balanceOf(Coins);
        // After a win the reward is taken off again for show: a balance of 350 with 50 earned
        // starts at 300, and goldFlyToBank then scrolls it up.
        if (isWin) before.number = utils::difference(before.number, g_earnedCoins);
        createBalance(c, "gold", 0.062f, 0.186f, before);
        // Tools are treated alike, but with no test for a win: amountOf gives 0 when the reward
        // holds no tools, and the balance stays as it is.
        createBalance(c, "wood", 0.37f, 0.505f,
                      {"wood.png", utils::difference(g_player_tool, amountOf(levelRewards(rewardStr), "t"))});
    } else {
        createBalance(c, "gold", 0.062f, 0.186f, balanceOf(type));
    }
    if (type == Diamonds) createPlus(c, [this] { TipsLayer(getLanTextByCode("gui_Select_Level_Float_Test")); });
    // Asks for a record with no stars yet, so the stamina box depends on this running before the
    // stars are stored.
    if (isFirstClear(g_game_lvl)) createStaminaBox(c);
    return box;
}

Layout& ResultLayout_UI::createResLayout(int type) {
    Layout& box = createResBox(0.318f);
    const Canvas c(box);
    // The slot is called gold even when it shows diamonds, so the name stands for the place and
    // not for the currency. Any type but Coins shows diamonds.
    createBalance(c, "gold", 0.062f, 0.186f, balanceOf(type == Coins ? Coins : Diamonds));
    if (type == Diamonds) createPlus(c, openDiamondShop);
    return box;
}
