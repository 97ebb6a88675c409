/*
 * Builds the card's frame and switches between its tabs. openLayout decides whose card it is,
 * stores the player's data and then calls createContent, which draws the background, the tab bar
 * and the decorations and opens the General tab. A click on a tab marks it and has its content
 * built under the node "content". Replies are collected in update, while events from the globals'
 * changes redraw what is shown. The helpers at the end give their nodes fixed names, by which
 * other methods find, replace or hide them later.
 */
#include "profile/card/ProfileLayout.h"

#include <limits>

#include "data/goods/Cosmetics.h"
#include "engine/base/Missing.h"
#include "engine/system/Files.h"
#include "frame/basics/Language.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/player/Ownership.h"
#include "frame/player/Picks.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Popups.h"
#include "net/Message.h"
#include "profile/card/Looks.h"
#include "profile/card/Renaming.h"

namespace {

enum MainTab { General = 1, Dress, Pet, Vocal };

constexpr Vec2 Middle{0.889f, 0.5f};

// A theme that this version has no picture for borrows that of the default theme.
std::string themed(const std::string& stem, const std::string& theme) {
    // With stem "ProfileLayout_deco1_" and theme "7" this looks for ProfileLayout_deco1_7.png and
    // otherwise takes ProfileLayout_deco1_0.png.
    const std::string picture = stem + theme + ".png";
    return frames::has(picture) ? picture : stem + "0.png";
}

// Only some themes and frames move.
Skeleton* figureIfAny(const Canvas& c, std::string name, const std::string& path, const Canvas::Spec& spec) {
    // Null means that there is no animation, and callers then fall back to a still picture.
    return files::exists(path + ".json") ? c.figure(std::move(name), path, "normal", spec) : nullptr;
}

}  // namespace

void ProfileLayout::openLayout(const PlayerInfo& info, int type, bool preview) {
    if (type == NotGiven) type = info.userId == g_userID ? Self : isFriend(info.userId) ? Friend : Stranger;
    const auto card = make<ProfileLayout>();
    if (!card) return;
    card->openLayout(NodeName, std::numeric_limits<int>::max() - 1);
    // The data and the type must be set before createContent, which reads both for the theme and
    // the tab bar.
    card->playerInfo = withoutPlaceholders(info);
    // A preview counts as NotGiven even for the player's own card, so it gets no tab bar, and
    // showInUse leaves it alone.
    card->playerType = preview ? NotGiven : PlayerType(type);
    card->createContent();
}

bool ProfileLayout::init() {
    if (!BaseLayout::init()) return false;
    loadFixedResources();
    for (const char* change : {OwnNameChange, Events::StatesRenewed})
        listen(change, [this](const EventData&) { showOwnName(); });
    listen(Events::StatesRenewed, [this](const EventData&) { showPetsInUse(); });
    // Pets have no event of their own here. The listeners keep a reference to the row, which is
    // fine because the table lives as long as the program.
    for (const LookKind& look : LookKinds)
        if (look.worn) listen(look.event, [this, &look](const EventData&) { showInUse(look); });
    scheduleUpdate();
    return true;
}

void ProfileLayout::loadFixedResources() {
    // Tabs are numbered from 1 in the order they are added. The main ones must therefore be added
    // in the order of MainTab, since onClickTabBar switches on that number.
    const auto add = [](Tabs& tabs, const char* key) { tabs.push_back({int(tabs.size()) + 1, getLanTextByCode(key)}); };
    for (const char* key : {"gui_Personal_Card_Btn_General", "gui_Personal_Card_Btn_Dress", "gui_Personal_Card_Btn_Pet",
                            "gui_Personal_Card_Btn_Vocal"})
        add(mainTabs, key);
    for (const LookKind& look : LookKinds) {
        add(overviewTabs, look.title);
        // Without pets, the numbers close up: the theme is fifth in the overview but fourth here.
        // TabKinds in the Dress tab relies on this order.
        if (look.worn) add(appearTabs, look.title);
    }

    _atlasGroup = NodeName;
    _extraAtlases = {inLanguage("MeetInTown_Sprite0_Lan"), "ProfileLayout_Sprite2", "profileThemeIcon0", "test0"};
    loadAssets();
}

void ProfileLayout::update(float) {
    const auto look = [this](EGameRes kind) {
        return [this, kind](const Reply& reply) { receiveLook(lookKind(kind), reply); };
    };
    // A reply's number is the request's with a 1 behind it: request 113 for an outfit is answered
    // by 1131, and 1022 for a theme by 10221.
    takeReplies(this, {
                          {1131, look(EGameRes::Cloth), 5},
                          {1141, look(EGameRes::Portrait)},
                          {1151, look(EGameRes::PortraitWin)},
                          {10221, look(EGameRes::ProfileTheme)},
                          {1171, [this](const Reply& reply) { receivePets(reply); }, 5},
                      });
}

void ProfileLayout::closeLayout(std::function<void()> onClosed) {
    unlistenAll();  // a new theme would open the card again
    BaseLayout::closeLayout(std::move(onClosed));
}

// --- The card -------------------------------------------------------------------------------------------------------

void ProfileLayout::createContent() {
    {
        // The braces end the probe right after the sound, so it doesn't cover the drawing below.
        const missing::Probe themeMayBeSilent;
        AudioMgr::playEffect("se_profileTheme_" + g_player_usingProfileTheme + ".mp3");
    }
    const std::string& theme = playerInfo.profileTheme;
    const Canvas card(*this);
    const Canvas c(card.box("main", {.z = 1}));
    c.shade(128);

    // The still background is drawn only if the theme has no animated one; the foreground below
    // follows the same rule.
    if (!themeFigure(c, "spineBg1", "profileTheme1_" + theme, 0))
        c.picture("bg1", "ProfileLayout_bg1_0.png", {.at = Middle, .height = 1});
    if (playerType == Self) createTabBarLayout(c);
    // This layer has no default: a theme without the picture simply goes without it.
    if (const std::string overlay = "ProfileLayout_mg_" + theme + ".png"; frames::has(overlay))
        c.picture("mg", overlay, {.at = Middle, .height = 1});
    // The foreground hangs on the card itself and not in "main". With 98 and 99 it lies above
    // "main" and the tabs' content, which both have 1, and so does the close button.
    if (!themeFigure(card, "spineBg2", "profileTheme2_" + theme, 98))
        card.picture("deco1", themed("ProfileLayout_deco1_", theme), {.at = Middle, .height = 1, .z = 99});
    c.button("closeBtn", "ProfileLayout_closeBtn.png", {.at = {1.481f, 0.879f}, .height = 0.115f, .z = 99},
             [this] { closeLayout(); });

    // Comes after the tab bar is built, because markTabBar looks up its nodes by name.
    onClickTabBar(General);
}

void ProfileLayout::createTabBarLayout(const Canvas& c) {
    const Canvas bar(c.panel("tabBarLayout", {.at = {1.582f, 0.482f}, .height = 0.679f, .width = 0.203f}));
    const Canvas::Spec face{.at = {0.165f, 0.052f}, .height = 0.109f};
    for (const auto& [kind, title] : mainTabs) {
        // Tabs go down in steps of 0.103, from 0.629 for the first to 0.32 for the fourth. The
        // number in the name is how markTabBar finds them.
        const Canvas tab(bar.panel("tabBar" + std::to_string(kind),
                                   {.at = {0, 0.629f - float(kind - 1) * 0.103f}, .height = 0.099f, .width = 0.373f},
                                   [this, kind = kind] { onClickTabBar(kind); }));
        // Both faces are drawn on top of each other; markTabBar then shows one and hides the
        // other.
        tab.picture("nomal", themed("ProfileLayout_tabBar_nomal_", playerInfo.profileTheme), face);
        tab.picture("select", themed("ProfileLayout_tabBar_select_", playerInfo.profileTheme), face);
        tab.text("nameLabel", title, {.height = 0.058f, .font = Fonts::Round, .shrink = 0.077f});
    }
}

void ProfileLayout::markTabBar(int selected) {
    const auto theme = ProfileThemeDataMgr::getInstance()->getDataById(g_player_usingProfileTheme);
    // A theme that isn't in the table gets the plain Ink colour.
    const Color color = theme ? utils::strToColor4B(theme->tabBarColor) : Ink;
    const Canvas c(*this);
    for (const TabInfo& info : mainTabs) {
        Node* const tab = find("main/tabBarLayout/tabBar" + std::to_string(info.kind));
        // Another player's card and a preview have no tab bar, yet they come through here when
        // General is opened.
        if (!tab) return;
        const bool out = info.kind == selected;
        // The selected tab slides out to the right. Its label is moved left within it, from 0.279
        // to 0.24, which nearly makes up for the shift.
        tab->setX((out ? 0.004f : -0.036f) * c.unit());
        tab->child("nomal")->setVisible(!out);
        tab->child("select")->setVisible(out);
        Label& name = *tab->child<Label>("nameLabel");
        name.setPosition(c.point(out ? Vec2{0.24f, 0.053f} : Vec2{0.279f, 0.054f}));
        name.setTextColor(out ? White : color);
        out ? name.setOutline(color, 2) : name.removeEffects();
    }
}

void ProfileLayout::onClickTabBar(int kind) {
    // Leaves before anything is marked or removed, so the tab that was open stays as it is under
    // the tip.
    if (kind == Pet && g_player_ownedPets == "0") return GlobalTipsLayer(getLanTextByCode("gui_Personal_Card_LackPet"));
    markTabBar(kind);
    switch (kind) {
        case General:
            return createOverViewLayout();
        case Dress:
            return createAppearanceLayout();
        case Pet:
            return createPetLayout();
        case Vocal:
            return createVoiceLayout();
    }
}

// --- What several tabs have -----------------------------------------------------------------------------------------

Layout& ProfileLayout::newContent() {
    // Removes the former tab's nodes first, so that a path starting with "content" can only lead
    // to the new ones.
    detectAndRemoveChild(this, "content");
    return Canvas(*this).box("content", {.z = 1});
}

Skeleton* ProfileLayout::themeFigure(const Canvas& c, std::string name, const std::string& path, int z) {
    return figureIfAny(c, std::move(name), path, {.at = Middle, .z = z, .scale = 0.0005f, .track = 1});
}

void ProfileLayout::showOutfit(const Canvas& c, const std::string& id, float x) {
    // Adds a figure without removing an older one. Whoever changes the outfit has to take the node
    // "cloth" away first, as tryOn does.
    c.figure("cloth", "Usher_" + id, "normal", {.at = {x, 0.614f}, .scale = 0.0001005f, .track = 1});
}

void ProfileLayout::showAvatar(const Canvas& c, const std::string& avatar, const std::string& frame) {
    c.item("avatar", "avatar_" + avatar + ".png", {.at = {0.859f, 0.766f}, .height = 0.13f});
    showAvatarFrame(c, frame);
}

void ProfileLayout::showAvatarFrame(const Canvas& c, const std::string& frame) {
    // The pointer serves as a yes or no: a frame that has an animation is shown by that alone.
    const bool moves = figureIfAny(c, "afSpine", "avatarFrame_" + frame,
                                   {.at = {0.862f, 0.761f}, .z = 1, .scale = 0.0005465f, .track = 1});
    const std::string still = "avatarFrame_" + frame + ".png";
    // The still is added in either case but hidden if the frame moves or has no picture, so there
    // may be two nodes to remove when the frame changes.
    c.item("avatarFrame", still, {.at = {0.86f, 0.769f}, .height = 0.212f, .hidden = moves || !frames::has(still)});
}

void ProfileLayout::showTitle(const Canvas& c, const char* key) {
    c.text("title", getLanTextByCode(key),
           {.at = {0.782f, 0.833f}, .height = 0.069f, .anchor = {0, 0.5f}, .font = Fonts::Round, .outline = {2, Ink}});
}

void ProfileLayout::markSmallTabs(Node& parent, const std::string& prefix, const Tabs& tabs, int selected) {
    for (const TabInfo& info : tabs) {
        // The tabs must have been built already, as the result is used without a check.
        Node& tab = *parent.child(prefix + std::to_string(info.kind));
        const bool active = info.kind == selected;
        tab.child("active")->setVisible(active);
        tab.child("normal")->setVisible(!active);
        tab.child<Label>("nameLabel")->setTextColor(active ? Ink : White);
        // The active tab comes to the front; the others lie in the order of their numbers, which
        // matters where neighbours overlap.
        tab.setZ(active ? 99 : info.kind);
    }
}

void ProfileLayout::markSelected(Node* item, bool selected) {
    // Not all items have the three marks: a theme's has no selectFrame, and what isn't found is
    // skipped.
    for (const char* name : {"selectFrame", "selectUp", "selectDown"})
        if (Node* const mark = getChildByPath(item, name)) mark->setVisible(selected);
}

int ProfileLayout::sayOnChange(const std::string& outfit) {
    const std::string voice = getKanbanVoiceByIDAndState(outfit, "change");
    // Both an empty name and "0" mean that the outfit has nothing to say; the result is then 0
    // instead of a sound's id.
    return voice.empty() || voice == "0" ? 0 : AudioMgr::playEffect(voice + ".mp3");
}
