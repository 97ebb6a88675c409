// The General tab, which is all that other players' cards have.
#include "data/town/GameShopDataMgr.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Social.h"
#include "frame/globals/TownMap.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/GameHelper.h"
#include "frame/windows/NameBox.h"
#include "frame/windows/Popups.h"
#include "frame/windows/UIMgr.h"
#include "net/Message.h"
#include "profile/card/Looks.h"
#include "profile/card/ProfileLayout.h"

namespace {

// Draws the General tab: outfit, avatar and pet corner, name and id rows, scores, and a scrolling
// column with shop progress, look counts and a tabbed strip of owned looks. createOverViewLayout
// builds the fixed parts, then fills the column and finally selects the first small tab. The
// figures come mostly from playerInfo, while playerType decides which buttons appear.
// onClickOverviewTabBar refills the strip after finding it by its path from the content, so the
// names given at creation and the names searched for must agree. LookKinds drives both the counts
// and the strip.
constexpr Vec2 Left{0, 0.5f};

void createOverviewScoreLayout(const Canvas& c, std::string name, int kind, int value, Vec2 at) {
    const Canvas badge(c.panel(std::move(name), {.at = at, .height = 0.041f, .width = 0.16f}));
    badge.picture("bg", "ProfileLayout_scoreBg_0.png", {.at = {0.092f, 0.022f}, .height = 0.028f});
    badge.picture("icon", "ProfileLayout_scoreIcon" + std::to_string(kind) + "_0.png",
                  {.at = {0.028f, 0.02f}, .height = 0.041f});
    badge.text("label", std::to_string(value), {.at = {0.103f, 0.019f}, .height = 0.028f});
}

void createAppearanceItemLayout(const Canvas& c, const LookKind& look, size_t count, Vec2 at) {
    const Canvas cell(c.panel("appearanceItemLayout", {.at = at, .height = 0.034f, .width = 0.176f}));
    cell.picture("clothIcon", look.icon, {.at = {0.023f, 0.016f}, .height = 0.024f});
    cell.text(
        "nameLabel", getLanTextByCode(look.title),
        {.at = {0.083f, 0.017f}, .height = 0.028f, .font = Fonts::Title, .color = {255, 122, 122}, .shrink = 0.085f});
    cell.text("scoreLabel", std::to_string(count),
              {.at = {0.142f, 0.013f}, .height = 0.037f, .color = {255, 142, 142}});
}

void createOverviewTabContentItemLayout(const Canvas& c, std::string name, const LookKind& look,
                                        const std::string& id) {
    // A profile theme gets a cell more than twice as wide as other looks. The icon is centred by
    // width / 2 and by 0.089, about half of the height 0.177, so a new height needs a new number
    // there too. The cell gets no position of its own because the list lines its items up.
    const float width = look.kind == EGameRes::ProfileTheme ? 0.3265f : 0.138f;
    const Canvas cell(c.panel(std::move(name), {.height = 0.177f, .width = width}));
    cell.picture("bg", "ProfileLayout_overview_tabContentItemBg_0.png",
                 {.at = cell.middle(),
                  .height = 0.177f,
                  .width = width,
                  .slices = {0.2f, 0.2f, 0.6f, 0.6f},
                  .slicedHeight = 0.177f});
    cell.item("icon", look.pictureOf(id), {.at = {width / 2, 0.089f}, .height = look.pictureHeight});
}

}  // namespace

void ProfileLayout::createOverViewLayout() {
    Layout& content = newContent();
    const Canvas c(content);
    showOutfit(c, playerInfo.skin);
    // An id of 0 sets no callback. Otherwise the sound is stopped when this content leaves, so it
    // does not play on over another tab or after the card has gone. The lambda keeps the id by
    // value because the local is gone by then.
    if (const int playingEffectId = sayOnChange(playerInfo.skin))
        content.setExitCallback([playingEffectId] { AudioMgr::stopEffect(playingEffectId); });
    createPetCorner(content);
    createPlayerButtons(c);
    showAvatar(c, playerInfo.avatar, playerInfo.avatarFrame);
    createNameRows(c);
    createScores(c);

    ListView& column = c.list("overviewContentSv", {.at = {1.112f, 0.405f}, .height = 0.497f, .width = 0.716f});
    column.setPadding(0.025f * c.unit(), 0, 0, 0);
    column.setGap(0.02f * c.unit());
    createShopProgressLayout(c.in(column));
    createAppearanceInfoLayout(c.in(column));
    createOverviewTabViewLayout(c.in(column));
    // Has to come last: the handler looks up the tab view inside the column and uses the result
    // without a null check. overviewTabs must hold at least one entry for front().
    onClickOverviewTabBar(overviewTabs.front().kind);
}

// The buttons depend on whose card it is: the player's own gets settings, a stranger's gets both
// add and visit, and a friend's gets visit alone. The captions are separate texts laid over the
// buttons, so moving a button means moving its caption as well.
void ProfileLayout::createPlayerButtons(const Canvas& c) {
    const auto caption = [&](std::string name, const char* key, float y, Color outline) {
        c.text(std::move(name), getLanTextByCode(key),
               {.at = {0.596f, y}, .height = 0.048f, .font = Fonts::Round, .outline = {2, outline}, .shrink = 0.16f});
    };
    if (playerType == Self)
        c.button("settingBtn", "ProfileLayout_settingBtn_0.png", {.at = {0.632f, 0.199f}, .height = 0.063f},
                 [] { g_openSpecificLayout = OpenLayout::Settings; });
    if (playerType == Stranger) {
        c.button("addFriendBtn", "ProfileLayout_addFriendBtn_0.png", {.at = {0.587f, 0.255f}, .height = 0.059f},
                 [this] { request(524, playerInfo.userId); });
        caption("addFriendLabel", "gui_addFriend", 0.257f, {219, 59, 71});
    }
    if (playerType == Stranger || playerType == Friend) {
        c.button("visitBtn", "ProfileLayout_visitBtn_0.png", {.at = {0.586f, 0.188f}, .height = 0.058f},
                 [this] { visitTown(); });
        caption("visitLabel", "gui_rankingList_enterTown", 0.19f, {172, 114, 0});
    }
}

// The globals and the request take their values from playerInfo before close(this). No member is
// read after that call, so the remaining closes work even if closing frees the card; keep new uses
// of playerInfo above it.
void ProfileLayout::visitTown() {
    g_visit_portrait = playerInfo.avatar;
    g_visit_portraitWin = playerInfo.avatarFrame;
    g_visit_userID = playerInfo.userId;
    request(109, playerInfo.userId, g_map_currentID);
    UIMgr::getInstance()->close(this);
    UIMgr::getInstance()->close("RankLayout_Pos");
    UIMgr::getInstance()->close("FriendLayout");
}

void ProfileLayout::createNameRows(const Canvas& canvas) {
    // Makes the title font the default for the texts below; the id number overrides it with the
    // plain one.
    const Canvas c = canvas.with(Fonts::Title);
    c.text("userNameTxt", getLanTextByCode("gui_Personal_Card_Btn_Name"),
           {.at = {0.97f, 0.83f}, .height = 0.028f, .anchor = Left, .color = Ink});
    c.picture("nameBg", "ProfileLayout_nameBg_0.png", {.at = {1.209f, 0.829f}, .height = 0.05f});
    // showOwnName finds this label as content/uameLabel. Keep the spelling and its place directly
    // under the content, or a new name will not show until the tab is built again.
    Label& name = c.text("uameLabel", playerInfo.name, {.at = {1.199f, 0.83f}, .height = 0.028f, .color = Ink});
    setColoredName(&name, playerInfo.coloredName, 2);
    if (playerType == Self)
        c.button("changeNameBtn", "ProfileLayout_changeNameBtn_0.png", {.at = {1.341f, 0.831f}, .height = 0.056f},
                 [this] { createChangeNameWindow(); });

    c.text("uidTxt", "UID", {.at = {0.972f, 0.768f}, .height = 0.028f, .anchor = Left, .color = Ink});
    c.picture("uidBg", "ProfileLayout_nameBg_0.png", {.at = {1.209f, 0.768f}, .height = 0.05f});
    c.button("copyBtn", "ProfileLayout_copyBtn_0.png", {.at = {1.338f, 0.767f}, .height = 0.051f}, [this] {
        // The tip depends on the copy reporting success; a failed copy shows nothing.
        if (GameHelper::copyToClipboard(playerInfo.userId))
            GlobalTipsLayer(getLanTextByCode("gui_alreayCopyToClipboard"));
    });
    c.text("uidLabel", playerInfo.userId,
           {.at = {1.201f, 0.765f}, .height = 0.037f, .font = Fonts::Plain, .color = Ink, .shrink = 0.22f});
}

void ProfileLayout::createScores(const Canvas& c) {
    // The sum is made in 64 bits because two large int counts could overflow, then capped so that
    // the cast to int fits. For example, 2000000000 + 500000000 gives 2500000000, which is shown
    // as 2147483647.
    const auto stars = std::min<int64_t>(int64_t(playerInfo.allStars) + playerInfo.allHardStars, INT32_MAX);
    createOverviewScoreLayout(c, "starScoreLayout", 1, int(stars), {1.029f, 0.715f});
    createOverviewScoreLayout(c, "shopScoreLayout", 2, playerInfo.shopScore, {1.208f, 0.715f});
    createOverviewScoreLayout(c, "mapScoreLayout", 3, playerInfo.mapScore, {1.029f, 0.672f});
    createOverviewScoreLayout(c, "challengeScoreLayout", 4, playerInfo.challenge, {1.208f, 0.672f});
    c.picture("likeIcon", "ProfileLayout_likeBtn_0.png", {.at = {1.396f, 0.715f}, .height = 0.053f});
    c.text("likesNum", std::to_string(playerInfo.greet),
           {.at = {1.39f, 0.666f}, .height = 0.033f, .color = {233, 150, 95}});
}

// --- The column that scrolls ----------------------------------------------------------------------------------------

void ProfileLayout::createShopProgressLayout(const Canvas& column) {
    const size_t shops = GameShopDataMgr::getInstance()->getAllData().size();
    const Canvas c(column.panel("shopProgressLayout", {.height = 0.105f, .width = 0.322f}));
    c.picture("shopProgressBg", "ProfileLayout_shopProgressBg_0.png", {.at = {0.16f, 0.052f}, .height = 0.105f});
    c.picture("shopIcon", "ProfileLayout_shopIcon_0.png", {.at = {0.059f, 0.053f}, .height = 0.061f});
    c.text("shopProgressTxt", getLanTextByCode("gui_Personal_Card_Btn_Schedule"),
           {.at = {0.198f, 0.073f}, .height = 0.025f, .font = Fonts::Title, .color = Ink});
    // Opened shops over the number of entries in the shop data, such as 3/12. The left anchor
    // keeps the start in place as the text grows.
    c.text("shopProgressLabel", std::to_string(playerInfo.openedShops.size()) + "/" + std::to_string(shops),
           {.at = {0.161f, 0.027f}, .height = 0.036f, .anchor = Left, .color = {233, 127, 63}});
}

void ProfileLayout::createAppearanceInfoLayout(const Canvas& column) {
    const Canvas c(column.panel("appearanceInfoLayout", {.height = 0.139f, .width = 0.678f}));
    c.picture("bg", "ProfileLayout_appearanceInfoBg_0.png", {.at = {0.34f, 0.069f}, .height = 0.139f});
    c.picture("appearanceIcon", "ProfileLayout_appearanceIcon_0.png", {.at = {0.017f, 0.115f}, .height = 0.069f});
    c.text("appearanceScoreTxt", getLanTextByCode("gui_rankingList_appearance_score"),
           {.at = {0.068f, 0.116f}, .height = 0.028f, .anchor = Left, .font = Fonts::Title});
    c.text("appearanceScoreLabel", std::to_string(playerInfo.appearance),
           {.at = {0.662f, 0.113f}, .height = 0.037f, .anchor = {1, 0.5f}, .outline = {2, {234, 49, 49}}});
    // Fills rows of three from the left. Entry 4 has 4 % 3 = 1, so x is 0.105 + 0.221 = 0.326, and
    // it takes the lower y of 0.027. There are just two row heights, so the grid has room for six
    // kinds. look.owned is a pointer to a member, which picks the matching collection out of
    // playerInfo.
    for (int i = 0; const LookKind& look : LookKinds) {
        createAppearanceItemLayout(c, look, (playerInfo.*look.owned).size(),
                                   {0.105f + 0.221f * float(i % 3), i < 3 ? 0.067f : 0.027f});
        ++i;
    }
}

void ProfileLayout::createOverviewTabViewLayout(const Canvas& column) {
    const Canvas c(column.box("overviewTabViewLayout", {.height = 0.257f, .width = 0.684f}));
    c.picture("bg", "ProfileLayout_mainLayout_tabContentBg_0.png", {.at = {0.342f, 0.102f}, .height = 0.204f});
    ListView& strip = c.list("overviewTabContentSv", {.at = {0.341f, 0.104f}, .height = 0.18f, .width = 0.65f},
                             Canvas::Direction::Horizontal);
    // The strip lies inside the vertical column. Letting touches through allows a drag that begins
    // on the strip to reach the column too.
    strip.setSwallowTouches(false);
    strip.setGap(0.01f * c.unit());
    strip.setPadding(0.002f * c.unit(), 0, 0, 0);

    for (const auto& [kind, title] : overviewTabs) {
        // Kinds count from 1, so kind 1 sits at x 0.07 and kind 3 at 0.07 + 2 * 0.124 = 0.318. The
        // handler takes its own copy of kind, as it runs long after this loop has ended.
        const Canvas tab(c.panel("overviewTabBar" + std::to_string(kind),
                                 {.at = {0.07f + float(kind - 1) * 0.124f, 0.228f}, .height = 0.057f, .width = 0.137f},
                                 [this, kind = kind] { onClickOverviewTabBar(kind); }));
        tab.picture("active", "ProfileLayout_mainLayout_tabBar_active_0.png",
                    {.at = {0.068f, 0.028f}, .height = 0.057f});
        tab.picture("normal", "ProfileLayout_mainLayout_tabBar_normal_0.png",
                    {.at = {0.071f, 0.024f}, .height = 0.049f});
        tab.text("nameLabel", title, {.at = {0.068f, 0.025f}, .height = 0.033f, .font = Fonts::Title, .shrink = 0.11f});
    }
}

void ProfileLayout::onClickOverviewTabBar(int kind) {
    // The result is used unchecked, so this may be called only while the General tab is built.
    Node& box = *find("content/overviewContentSv/overviewTabViewLayout");
    markSmallTabs(box, "overviewTabBar", overviewTabs, kind);

    ListView& strip = *box.child<ListView>("overviewTabContentSv");
    // The previous tab's items must go first, or the new ones would be added behind them.
    strip.removeAllChildren();
    // Kind 1 maps to index 0, so LookKinds must keep the order of the tab kinds. A kind of 0 would
    // wrap round to a huge index.
    const LookKind& look = LookKinds[size_t(kind - 1)];
    for (int i = 0; const std::string& id : playerInfo.*look.owned)
        createOverviewTabContentItemLayout(Canvas(strip), "item" + std::to_string(i++), look, id);
    // Without this the strip could stay scrolled to where the previous tab was left.
    strip.jumpToLeft();
}
