/*
 * Builds the window of the shop in `g_game_stage` and carries out its opening. `init` compares the
 * player's stars with the price and draws the panel for a mode; the button's click hands that mode
 * to UnlockWindowTouch, which goes to a level, asks the server or leads to the opened shop.
 * `update` collects the server's answer, and `unlocked` then starts the celebration and brings the
 * player's globals up to date. Shop, price and rewards come from globals, so they must be set
 * before the window is created. `_celebrating` is never reset, so one window celebrates once.
 */
#include "map/windows/NewShopInfoLayout_UI.h"

#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Sums.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/TownMap.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/HubInterface.h"
#include "map/rules/LevelAdvice.h"
#include "net/Inbox.h"
#include "net/OpenRequests.h"

namespace {

// The number of the request; its answer is awaited in `update` under 6051.
constexpr int UnlockShop = 605;
constexpr int LevelProgress = 306, LevelDefinitions = 302, PlayerData = 200;
constexpr Color ButtonOutline{70, 20, 0}, StarsOutline{134, 89, 0}, TooFewOutline{180, 58, 29};

// Shop 3 asks for "bannerL3.png".
std::string GetRestaurantPic(int shop) { return getSafeSpriteFrameName("bannerL" + std::to_string(shop) + ".png"); }

// Both lines share one box, so a single action makes them pulse together. RestaurantUnlockAction
// finds the box by its name to hide it.
void createNewMenuLines(const Canvas& panel) {
    Layout& lines =
        panel.box("RestaurantWindowLabelLayout", {.at = {0.204f, 0.402f}, .height = 0.084f, .width = 0.248f, .z = 10});
    Canvas::Spec look{.at = {0.098f, 0.062f}, .height = 0.042f, .z = 4, .color = {106, 72, 54}, .outline = {1, White}};
    panel.in(lines).text("UnlockStateLabel1", getLanTextByCode("gui_Stage_Unlock_Label_New_Menu_Splicing_1"), look);
    look.at = {0.154f, 0.021f};
    panel.in(lines).text("UnlockStateLabel2", getLanTextByCode("gui_Stage_Unlock_Label_New_Menu_Splicing_2"), look);
    // Growing by 1.2 and then by 1 / 1.2 multiplies to 1, so the endless pulse returns to its
    // starting size each time and doesn't drift.
    lines.runAction(forever(sequence(scaleBy(0.5f, 1.2f), scaleBy(0.5f, 1 / 1.2f))));
}

// The count ends at x 0.3 and the price begins at 0.301, so both grow away from the slash however
// many digits they have. With 7 of 12 stars it reads "7/ 12", and the 7 gets the reddish outline
// because 7 < 12.
void CreateStarLabel(const Canvas& panel, int stars, int needed) {
    const Canvas c =
        panel.in(panel.box("btnlabel", {.at = {0.428f, 0.082f}, .height = 0.08f, .width = 0.396f, .z = 2}));
    const Canvas digits = c.with(Fonts::Plain);
    c.text("YellowBtnLabel", getLanTextByCode("gui_Stage_Unlock_Btn_Collect"),
           {.at = {0.064f, 0.04f},
            .height = 0.05f,
            .anchor = {0, 0.5f},
            .z = 4,
            .outline = {1, StarsOutline},
            .shrink = 0.122f});
    c.picture("RestaurantUnlockWindowAwardIcon", "NewShopInfoLayout_UI_star22.png",
              {.at = {0.19f, 0.04f}, .height = 0.052f, .anchor = {0, 0.5f}, .z = 2});
    digits.text("YellowBtnLabel2", std::to_string(stars),
                {.at = {0.3f, 0.04f},
                 .height = 0.04f,
                 .anchor = {1, 0.5f},
                 .z = 4,
                 .outline = {1, stars < needed ? TooFewOutline : StarsOutline}});
    digits.text("YellowBtnLabel3", "/ " + std::to_string(needed),
                {.at = {0.301f, 0.04f}, .height = 0.04f, .anchor = {0, 0.5f}, .z = 4, .outline = {1, ButtonOutline}});
}

// Rays turn over the shop's picture.
void RestaurantlockAction(const Canvas& panel) {
    // The mask is cut from shop 1's banner whichever shop is shown: it gives only the shape within
    // which the rays appear. At z 4 they lie over the shop's picture at z 3.
    ClippingNode& clip = panel.mask("clip", GetRestaurantPic(1),
                                    {.at = {0.06f, 0.22f}, .height = 0.26f, .anchor = {}, .z = 4, .threshold = 0});
    // A quarter turn each second makes a full turn in four seconds.
    panel.in(clip)
        .picture("", "NewShopInfoLayout_UI_UnlockWindowEffect.png", {.at = {0, 0.26f}, .height = 0.65f})
        .runAction(forever(rotateBy(1, 90)));
}

}  // namespace

// Energy and EndlessStamina share the last picture; createRewards tells them apart with a "∞" on
// top.
const char* NewShopInfoLayout_UI::Reward::picture() const {
    return kind == Gold      ? "NewShopInfoLayout_UI_CoinnormalSpr.png"
           : kind == Diamond ? "NewShopInfoLayout_UI_DiamondnormalSpr.png"
                             : "NewShopInfoLayout_UI_CarrotnormalSpr.png";
}

// The name of a node under the hub's top bar, where flyRewards sends the icons. Both kinds of
// energy go to the same counter.
const char* NewShopInfoLayout_UI::Reward::counter() const {
    return kind == Diamond ? "TopNumberSpr1" : kind == Gold ? "TopNumberSpr2" : "TopNumberSpr3";
}

bool NewShopInfoLayout_UI::init() {
    if (!Layout::init()) return false;
    setContentSize(windowSize());
    setAnchor(Center);
    loadAtlas("NewShopInfoLayout_Sprite0");
    loadAtlas("NewShopInfoLayout_UI_Sprite2");
    // Has to be loaded before the window is drawn, because drawing it looks up the shop's name in
    // this table.
    _shops = loadTileIDStageIDRelationship("tileStageID.json");
    _rewards = {{Reward::Gold, g_shop_unlockRewardGold},
                {Reward::Energy, g_shop_unlockRewardStamina},
                {Reward::Diamond, g_shop_unlockRewardDiamond},
                {Reward::EndlessStamina, g_shop_unlockRewardEndlessStamina}};
    // Rewards of zero or less are dropped before anything is drawn: gold 100, energy 0, diamonds 5
    // and endless -1 leave gold and diamonds. From here on the list stays as it is, since an index
    // in it also names the reward's icon in the panel.
    std::erase_if(_rewards, [](const Reward& reward) { return reward.amount <= 0; });

    // Without this `update` would not run, and the server's answer would not be collected here.
    scheduleUpdate();
    // The shop may turn up in the list of opened ones by way of renewed data too. During the
    // celebration this is ignored: redrawing would remove the panel that is being animated, and
    // `unlocked` itself asks for new data.
    listen(Events::StatesRenewed, [this](const EventData&) {
        if (!_celebrating && utils::listHas(g_player_shopOpened, std::to_string(g_game_stage)))
            CreateRestaurantUnlockWindow(Unlocked, g_player_allStars, g_shop_unlockStar);
    });
    AudioMgr::playEffect(Sounds::ShowWindow);
    // Having exactly the price is enough: 12 stars of 12 give Ready, 11 give StarsShort.
    CreateRestaurantUnlockWindow(g_player_allStars >= g_shop_unlockStar ? Ready : StarsShort, g_player_allStars,
                                 g_shop_unlockStar);
    return true;
}

// Draws the whole panel anew for a mode. The old panel goes, and `_panel` points to the new one,
// so no pointer to the old panel or its children may be kept across this call.
void NewShopInfoLayout_UI::CreateRestaurantUnlockWindow(Mode mode, int stars, int needed) {
    removeChild("RestaurantUnlockWindowLayout");
    nameDrinkShop(_shops, g_game_stage);
    _panel = &Canvas(*this).box("RestaurantUnlockWindowLayout",
                                {.at = {0.889f, 0.5f}, .height = 0.616f, .width = 0.842f, .z = 9});
    const Canvas c = Canvas(*_panel).with({Fonts::Title, 10});
    c.shade(0);
    c.picture("RestaurantUnlockWindowBase", "NewShopInfoLayout_UI_RestaurantUnlockWindowBase22.png",
              {.height = 0.614f, .anchor = {}, .z = 1});
    c.text("titleLabel", g_drinkShopName,
           {.at = {0.074f, 0.546f}, .height = 0.074f, .anchor = {0, 0.5f}, .z = 3, .outline = {1, {164, 80, 25}}});
    c.button("CloseBtn", "NewShopInfoLayout_UI_closeBtn22.png",
             {.at = {0.798f, 0.57f}, .height = 0.101f, .z = 2, .zoom = true, .sound = Sounds::HideWindow},
             [this] { close(); });
    c.picture("RestaurantUnlockWindowPicSpr", GetRestaurantPic(g_game_stage),
              {.at = {0.418f, 0.352f}, .height = 0.264f, .z = 3});

    // An opened shop gets the stamp in place of the menu lines and the rewards. So the reward
    // icons exist only in the other two modes, and flyRewards depends on them.
    if (mode == Unlocked) {
        createStamp(c, "UnlockWindowUnlockSpr", "UnlockWindowUnlockLabel", {0.212f, 0.36f}, 0.164f, 0.024f);
    } else {
        createNewMenuLines(c);
        createRewards(c);
    }
    createButton(c, mode, stars, needed);
    RestaurantlockAction(c);
}

// Returns the picture and its label, so that the celebration can drop both in the same way. Plain
// drawing ignores the result.
std::array<Node*, 2> NewShopInfoLayout_UI::createStamp(const Canvas& panel, const char* name, const char* labelName,
                                                       Vec2 at, float height, float textHeight) {
    return {&panel.picture(name, "NewShopInfoLayout_UI_RestaurantUnlockSpr2.png", {.at = at, .height = height, .z = 4}),
            &panel.text(labelName, getLanTextByCode("gui_Stage_Unlock_Label_Unlocked_2"),
                        {.at = at,
                         .height = textHeight,
                         .z = 5,
                         .turned = -32,
                         .font = {Fonts::Title, 10},
                         .color = {253, 244, 221}})};
}

void NewShopInfoLayout_UI::createRewards(const Canvas& panel) const {
    const Canvas c = panel.with(Fonts::Plain);
    c.picture("RestaurantUnlockWindowAwardLabelBase", "NewShopInfoLayout_UI_RestaurantUnlockWindowTextBase22.png",
              {.at = {0.128f, 0.168f}, .height = 0.0525f, .z = 2});
    c.text("RestaurantUnlockWindowAwardLabel", getLanTextByCode("gui_Stage_Unlock_Label_Reward"),
           {.at = {0.128f, 0.168f}, .height = 0.042f, .z = 4, .outline = {1, {233, 150, 95}}, .shrink = 0.13f});

    // Centres one, two or three rewards on 0.438 with a step of 0.2: two stand at 0.338 and 0.538,
    // three at 0.238, 0.438 and 0.638.
    const float start = _rewards.size() == 2 ? 0.338f : _rewards.size() == 3 ? 0.238f : 0.438f;
    for (size_t i = 0; i < _rewards.size(); ++i) {
        const Reward& reward = _rewards[i];
        const bool endless = reward.kind == Reward::EndlessStamina;
        const float x = start + 0.2f * float(i);
        const std::string amount = std::to_string(reward.amount);
        // flyRewards looks the icon up by this name and index.
        c.picture("UnlockWindowAwardIcon" + std::to_string(i), reward.picture(),
                  {.at = {x, 0.169f}, .height = 0.055f, .z = 2});
        if (endless)
            c.text("EnergyLabel", "∞",
                   {.at = {x + 0.005f, 0.164f}, .height = 0.02f, .z = 4, .outline = {1, {175, 47, 20}}});
        // An endless reward of 30 reads "30" with the text for minutes; 5 of another kind read
        // "X5".
        c.text("UnlockAwardIconLabel",
               endless ? amount + getLanTextByCode("gui_Stage_Unlock_Label_Minute") : "X" + amount,
               {.at = {x + 0.07f, 0.169f}, .height = 0.035f, .anchor = {0, 0.5f}, .z = 4, .color = {54, 17, 2}});
    }
}

void NewShopInfoLayout_UI::createButton(const Canvas& panel, Mode mode, int stars, int needed) {
    // The mode is copied into the click, so each button acts on the mode it was drawn for; a
    // change of mode needs a redrawn panel.
    const auto click = [this, mode] { UnlockWindowTouch(mode); };
    if (mode == StarsShort) {
        panel.button("YellowBtn", "NewShopInfoLayout_UI_yellowBtnBase22.png",
                     {.at = {0.428f, 0.082f}, .height = 0.0865f, .z = 2, .zoom = true, .sound = Sounds::HideWindow},
                     click);
        return CreateStarLabel(panel, stars, needed);
    }
    Button& button = panel.button("YellowBtn", "NewShopInfoLayout_UI_yellowBtnBase23.png",
                                  {.at = {0.418f, 0.082f}, .height = 0.0865f, .z = 2, .zoom = true}, click);
    Label& label = panel.text(
        "YellowBtnLabel", getLanTextByCode(mode == Ready ? "gui_Stage_Unlock_Btn_Unlock" : "gui_Stage_Unlock_Btn_Go"),
        {.at = {0.418f, 0.082f}, .height = 0.05f, .z = 4, .outline = {1, ButtonOutline}});
    if (mode == Unlocked) panel.pressTogether(button, label);
}

void NewShopInfoLayout_UI::UnlockWindowTouch(int mode) {
    AudioMgr::playEffect(Sounds::ShowWindow);
    nameDrinkShop(_shops, g_game_stage);
    if (mode == StarsShort) return goAndEarnStars();
    // Nothing is sent while an answer is still owed or once the celebration has begun, so quick
    // taps don't send the request twice. The window stays open and `update` goes on from there.
    if (mode == Ready && !_celebrating && !isAnswerOwed(this, UnlockShop)) requestFor(this, UnlockShop, g_game_stage);
    if (mode != Unlocked) return;
    // The wish to see the level chooser is left in a global, because this window removes itself
    // next.
    g_touchOpenStageChooseLvlLayout = true;
    closeLayout();
}

void NewShopInfoLayout_UI::goAndEarnStars() {
    g_currentLayout = "mainScene";
    const std::optional<LevelOfShop> level = levelForStars(g_playerStageLvlInfos);
    if (!level) return close();  // no chooser would open, and bring the hub's interface back
    // From here the globals point to the shop where stars can be won and no longer to the one on
    // show, so the name is looked up again.
    g_game_stage = level->shop, g_game_lvl = level->level;
    nameDrinkShop(_shops, g_game_stage);
    g_refreshPlayerStageLvlInfo = false;
    g_touchOpenStageChooseLvlLayout = true;
    closeLayout();
}

// The way out when the player stays on the hub. The routes that lead on to a level call
// closeLayout directly.
void NewShopInfoLayout_UI::close() {
    showHubInterface();
    closeLayout();
}

void NewShopInfoLayout_UI::closeLayout() {
    // The shield is a sibling of this window, so it has to be found through the parent before the
    // window is detached.
    if (Node* const shield = parent() ? parent()->child(ShieldName) : nullptr) shield->removeFromParent();
    removeFromParent();
}

void NewShopInfoLayout_UI::update(float) {
    // An answer counts as success only if it is ok and names a shop other than 0. Otherwise the
    // window stays as it was, and the button can be tapped again.
    takeReplies(this, {{6051, [this](const Reply& reply) {
                            const int shop = reply.integer(4);
                            reply.ok() && shop ? unlocked(shop) : log::debug("star not enough");
                        }}});
}

void NewShopInfoLayout_UI::unlocked(int shop) {
    // `exchange` returns the old value: the first call gets false and goes on, a repeated answer
    // gets true and stops, so the shop and the diamonds aren't added twice.
    if (std::exchange(_celebrating, true)) return;
    // Goes before the changes to the globals, because flyRewards reports the diamonds that the
    // player had before the reward.
    RestaurantUnlockAction();
    g_game_stage = shop, g_game_lvl = 1;
    // The list is text with commas: "1,2" becomes "1,2,3" for shop 3.
    g_player_shopOpened += "," + std::to_string(shop);
    // A negative reward counts as 0 here, in line with `init`, which drops it from the list.
    g_player_diamond = utils::sum(g_player_diamond, std::max(g_shop_unlockRewardDiamond, 0));
    request(LevelProgress);
    request(LevelDefinitions);
    g_main_refreshStamina = true;
    request(PlayerData);
}
