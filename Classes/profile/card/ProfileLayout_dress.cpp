// The Dress tab: what the player owns is tried on at a tap, and worn once the server agrees.
#include "data/goods/ClothesPetDataMgr.h"
#include "data/goods/Cosmetics.h"
#include "engine/stage/Director.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/services/Pictures.h"
#include "frame/windows/NameBox.h"
#include "frame/windows/Popups.h"
#include "net/OpenRequests.h"
#include "profile/card/Looks.h"
#include "profile/card/ProfileLayout.h"

namespace {

// Tab number k stands for entry k - 1, so tab 3 is PortraitWin. The order must be that of
// appearTabs, which is LookKinds without the pets.
constexpr EGameRes TabKinds[] = {EGameRes::Cloth, EGameRes::Portrait, EGameRes::PortraitWin, EGameRes::ProfileTheme};
constexpr Vec2 Left{0, 0.5f};
constexpr Color Rust{173, 74, 14};
const Canvas::Spec ListPlace{.at = {1.098f, 0.429f}, .height = 0.352f, .width = 0.676f};

// How a kind of buff is shown: with a value of 5, addCoin reads "+5%" and addCustomer "+5". For a
// null unit the word for seconds is looked up when drawing, since it depends on the language.
struct BuffSign {
    std::string_view kind;
    const char* icon;
    const char* unit;  // null: seconds
};
constexpr BuffSign BuffSigns[] = {
    {"addTime", "ProfileLayout_time.png", nullptr},
    {"addComboTime", "ProfileLayout_combo.png", nullptr},
    {"addCoin", "coin_0.png", "%"},
    {"addPatience", "ProfileLayout_patience.png", nullptr},
    {"addCustomer", "ProfileLayout_customer.png", ""},
};

void drawBuffs(const Canvas& c, const std::string& outfit) {
    const auto outfits = ClothesPetDataMgr::getClothInstance();
    std::vector<Node*> row;
    for (const Buff& buff : outfits->getBuffById(outfit)) {
        const auto sign = std::ranges::find(BuffSigns, buff.type, &BuffSign::kind);
        // A buff without a sign is left out and takes up no place in the row.
        if (sign == std::end(BuffSigns)) continue;
        // The row counts nodes, two to a buff, so the icons are put at 0.028, 0.172 and 0.316.
        const float x = 0.028f + 0.072f * float(row.size());
        const std::string unit = sign->unit ? sign->unit : getLanTextByCode("gui_Select_Level_Label_Second");
        row.push_back(&c.picture("buffIcon", sign->icon, {.at = {x, 0.03f}, .height = 0.023f}));
        row.push_back(
            &c.text("buffValue", "+" + std::to_string(outfits->getBuffValue(outfit, buff.type)) + unit,
                    {.at = {x + 0.048f, 0.032f}, .height = 0.028f, .font = Fonts::Round, .outline = {3, Rust}}));
    }
    c.row(row, 0.005f);
}

void drawInUse(const Canvas& c, const Canvas::Spec& badge, Vec2 at, float height, int outline) {
    // Drawn on each item whether it is in use or not; markInUse finds both nodes by these names
    // and shows or hides them.
    c.picture("usingBadge", "ProfileLayout_petItemBadge_1.png", badge);
    c.text("usingTxt", getLanTextByCode("gui_inUse"),
           {.at = at, .height = height, .turned = -45, .font = Fonts::Title, .outline = {outline, {176, 100, 0}}});
}

void markInUse(Node* item, bool inUse) {
    for (const char* name : {"usingBadge", "usingTxt"})
        if (Node* const mark = getChildByPath(item, name)) mark->setVisible(inUse);
}

void drawOutfit(const Canvas& c, const LookKind& look, const std::string& id) {
    c.picture("bg", "ProfileLayout_appear_clothItemBg_0.png", {.at = {0.113f, 0.176f}, .height = 0.339f});
    // The mask cuts off what sticks out of the portrait, which is placed relative to the mask and
    // not to the item.
    Layout& mask = c.box("clothMaskLayout", {.at = {0.113f, 0.197f}, .height = 0.294f, .width = 0.21f});
    mask.setClipping(true);
    c.in(mask).item("portrait", look.pictureOf(id), {.at = {0.105f, 0.147f}, .height = 0.292f});
    c.text("nameLabel", ClothesPetDataMgr::getClothInstance()->getNameById(id),
           {.at = {0.113f, 0.071f}, .height = 0.024f, .font = Fonts::Title, .color = Rust, .outline = {2, White}});
    drawBuffs(c, id);
    // The frame and the two corner marks are drawn for each item; createAppearItem hides them
    // until it is tapped.
    c.picture("selectFrame", "ProfileLayout_appear_clothItemSelectFrame_0.png",
              {.at = {0.113f, 0.176f}, .height = 0.342f});
    drawInUse(c, {.at = {0.048f, 0.305f}, .height = 0.089f}, {0.037f, 0.317f}, 0.027f, 2);
    c.picture("selectUp", "ProfileLayout_selectUp_0.png", {.at = {0.017f, 0.336f}, .height = 0.032f});
    c.picture("selectDown", "ProfileLayout_selectDown_0.png", {.at = {0.214f, 0.016f}, .height = 0.033f});
}

void drawFaceOrFrame(const Canvas& c, const LookKind& look, const std::string& id) {
    constexpr Vec2 Middle{0.08f, 0.08f};
    c.picture("bg", "ProfileLayout_appear_avatarItemBg_0.png", {.at = Middle, .height = 0.137f});
    // Faces and frames share this layout and differ only in the node's name and the picture.
    c.item(look.kind == EGameRes::Portrait ? "avatar" : "avatarFrame", look.pictureOf(id),
           {.at = Middle, .height = 0.138f});
    c.picture("selectFrame", "ProfileLayout_appear_avatarItemSelectFrame_0.png", {.at = Middle, .height = 0.142f});
    c.picture("selectDown", "ProfileLayout_selectDown_0.png", {.at = {0.147f, 0.013f}, .height = 0.026f});
    c.picture("selectUp", "ProfileLayout_selectUp_0.png", {.at = {0.013f, 0.147f}, .height = 0.026f});
    drawInUse(c, {.at = {0.042f, 0.117f}, .height = 0.07f}, {0.034f, 0.128f}, 0.019f, 3);
}

void drawTheme(const Canvas& c, const LookKind& look, const std::string& id) {
    c.item("profileIcon", look.pictureOf(id), {.at = {0.239f, 0.188f}, .height = 0.257f});
    c.picture("selectDown", "ProfileLayout_selectDown_0.png", {.at = {0.46f, 0.06f}, .height = 0.037f});
    c.picture("selectUp", "ProfileLayout_selectUp_0.png", {.at = {0.019f, 0.319f}, .height = 0.036f});
    c.picture("defaultProfileBg", "ProfileLayout_defaultProfileBg_0.png", {.at = {0.244f, 0.026f}, .height = 0.037f});
    c.text("defaultLabel", ProfileThemeDataMgr::getInstance()->getNameByID(id),
           {.at = {0.241f, 0.027f}, .height = 0.038f, .font = Fonts::Round});
}

}  // namespace

void ProfileLayout::createAppearanceLayout() {
    Layout& content = newContent();
    const Canvas c = Canvas(content).with(Fonts::Title);
    // Starts from what the globals say is in use. The nodes "cloth", "avatar" and "avatarFrame"
    // made here are those that tryOn changes.
    showOutfit(c, g_player_usingSkin);
    createPetCorner(content);
    showAvatar(c, g_player_usingAvatar, g_player_usingAvatarFrame);

    c.text("userNameTxt", getLanTextByCode("gui_Personal_Card_Btn_Name"),
           {.at = {1.017f, 0.8f}, .height = 0.028f, .anchor = Left, .color = Ink});
    c.picture("nameBg", "ProfileLayout_nameBg_0.png", {.at = {1.256f, 0.799f}, .height = 0.05f});
    setColoredName(&c.text("uameLabel", g_player_name, {.at = {1.247f, 0.8f}, .height = 0.028f, .color = Ink}),
                   g_player_coloredName, 2);
    c.picture("uidBg", "ProfileLayout_nameBg_0.png", {.at = {1.256f, 0.738f}, .height = 0.05f});
    c.text("uidTxt", "UID", {.at = {1.019f, 0.738f}, .height = 0.028f, .anchor = Left, .color = Ink});
    c.text("uidLabel", g_userID,
           {.at = {1.248f, 0.735f}, .height = 0.037f, .font = Fonts::Plain, .color = Ink, .shrink = 0.26f});

    c.picture("appearanceContentBg", "ProfileLayout_appearanceLayout_tabContentBg_0.png",
              {.at = {1.097f, 0.43f}, .height = 0.374f});
    for (const auto& [kind, title] : appearTabs) {
        const Canvas tab =
            c.in(c.panel("appearTabBar" + std::to_string(kind),
                         {.at = {0.813f + float(kind - 1) * 0.124f, 0.636f}, .height = 0.049f, .width = 0.142f},
                         [this, kind = kind] { onClickAppearTabBar(kind); }));
        tab.picture("normal", "ProfileLayout_mainLayout_tabBar_normal_0.png",
                    {.at = {0.071f, 0.024f}, .height = 0.049f});
        tab.picture("active", "ProfileLayout_mainLayout_tabBar_active_0.png",
                    {.at = {0.068f, 0.028f}, .height = 0.057f});
        tab.text("nameLabel", title, {.at = {0.073f, 0.024f}, .height = 0.03f});
    }
    // Does nothing at first, as no item is selected yet; a tap on an item gives it its task.
    c.button("changeBtn", "ProfileLayout_petLayout_restBtn_0.png", {.at = {1.116f, 0.192f}, .height = 0.07f}, {});
    c.text("changeTxt", getLanTextByCode("gui_replace"),
           {.at = {1.12f, 0.197f}, .height = 0.057f, .font = Fonts::Round, .outline = {2, {172, 114, 0}}});
    // Has to come last: it needs both the tabs and the change button in place.
    onClickAppearTabBar(appearTabs.front().kind);
}

void ProfileLayout::onClickAppearTabBar(int kind) {
    Node& content = *child("content");
    markSmallTabs(content, "appearTabBar", appearTabs, kind);
    // The old list must go first, as the new one gets the same name.
    detectAndRemoveChild(&content, "sv");
    selectedAppearItem.reset();
    // The button still holds the item chosen in the former tab and would otherwise request it
    // although it is no longer in the list. What was tried on stays visible on the figure.
    content.child<Button>("changeBtn")->onClick({});

    const LookKind& look = lookKind(TabKinds[kind - 1]);
    const bool isGrid = look.kind == EGameRes::Portrait || look.kind == EGameRes::PortraitWin;
    isGrid ? createAppearGrid(Canvas(content), look) : createAppearList(Canvas(content), look);
}

void ProfileLayout::createAppearList(const Canvas& c, const LookKind& look) {
    const Canvas list(c.list("sv", ListPlace, Canvas::Direction::Horizontal));
    const Size size = look.kind == EGameRes::Cloth ? Size{0.226f, 0.353f} : Size{0.482f, 0.345f};
    // A list lays its items out by itself, so they get a size but no position.
    for (const std::string& id : playerInfo.*look.owned)
        createAppearItem(list, look, id, {.height = size.height, .width = size.width});
}

void ProfileLayout::createAppearGrid(const Canvas& c, const LookKind& look) {
    constexpr int Columns = 4;
    constexpr float Step = 0.164f, Margin = 0.0845f;
    const std::vector<std::string>& ids = playerInfo.*look.owned;
    // Rounds up: 9 ids make (9 + 3) / 4 = 3 rows, and 8 make 2. No ids make no rows.
    const int rows = (int(ids.size()) + Columns - 1) / Columns;
    ScrollView& view = c.scroll("sv", ListPlace);
    // Three rows give a height of 3 * 0.164 + 0.005 = 0.497. This is set before the canvas is
    // made, whose height the positions below are counted from.
    view.setInnerSize(c.size(ListPlace.width, float(rows) * Step + 0.005f));
    const Canvas grid(view);
    for (int i = 0; const std::string& id : ids) {
        const int row = i / Columns, column = i % Columns;
        // Heights are measured from the bottom, so rows are subtracted from the top. The sixth id,
        // i = 5, lands in row 1 and column 1, with x = 0.0845 + 0.164 = 0.2485.
        const Vec2 at{Margin + Step * float(column), grid.room().height - Margin - Step * float(row)};
        createAppearItem(grid, look, id, {.at = at, .height = 0.161f, .width = 0.16f});
        ++i;
    }
}

void ProfileLayout::createAppearItem(const Canvas& c, const LookKind& look, const std::string& id,
                                     const Canvas::Spec& spec) {
    const bool isTheme = look.kind == EGameRes::ProfileTheme;
    // Other items carry their id in the name, such as "avatarItem12", by which showInUse finds
    // them again. Themes need none, since a new theme rebuilds the card.
    Layout& item = c.panel(isTheme ? look.item : look.item + id, spec);
    // The item owns this handler, so the reference to it holds as long as the handler does. The id
    // is copied, because the list it comes from may change.
    item.onClick([this, &item, &look, id] { onClickAppearItemLayout(item, look, id); });
    (isTheme ? drawTheme : look.kind == EGameRes::Cloth ? drawOutfit : drawFaceOrFrame)(c.in(item), look, id);
    // The drawing functions leave all marks visible, so both kinds are set right here.
    markSelected(&item, false);
    markInUse(&item, id == *look.inUse);
}

void ProfileLayout::onClickAppearItemLayout(Node& item, const LookKind& look, const std::string& id) {
    // There may be no former item: on the first tap, and after a change of tab, which drops it.
    markSelected(selectedAppearItem.lock().get(), false);
    selectedAppearItem = item.weak();
    markSelected(&item, true);

    tryOn(look, id);
    // Replaces the handler of the item tapped before, so the button acts on the latest one.
    find<Button>("content/changeBtn")->onClick([this, &look, id] {
        // Compared at the click and not at the tap, as the look in use may have changed in
        // between. Asking for the one already in use sends nothing.
        if (id != *look.inUse) requestFor(this, look.request, id);
    });
}

// A theme matches none of the branches: it can be selected, but the card shows it only after the
// server has agreed.
void ProfileLayout::tryOn(const LookKind& look, const std::string& id) {
    Node& content = *child("content");
    const Canvas c(content);
    if (look.kind == EGameRes::Cloth) {
        // showOutfit adds a new figure under the same name, so the old one has to go first.
        detectAndRemoveChild(&content, "cloth");
        showOutfit(c, id);
    } else if (look.kind == EGameRes::Portrait) {
        Sprite& avatar = *content.child<Sprite>("avatar");
        // Measured before the picture changes, and turned from the node's units into the canvas's.
        // Fitting to it afterwards keeps the avatar's height even if the new picture has another
        // size.
        const float height = avatar.boundingBox().height / c.unit();
        avatar.setPicture(getSafeSpriteFrameName(look.pictureOf(id)));
        c.fit(avatar, height);
    } else if (look.kind == EGameRes::PortraitWin) {
        // The frame before may have been animated, still or both, and showAvatarFrame adds its
        // nodes anew.
        detectAndRemoveChild(&content, "afSpine");
        detectAndRemoveChild(&content, "avatarFrame");
        showAvatarFrame(c, id);
    }
}

// --- The server's answer --------------------------------------------------------------------------------------------

void ProfileLayout::receiveLook(const LookKind& look, const Reply& reply) {
    // After a refusal the global stays as it was, and so does what is being tried on.
    if (!reply.ok()) return;
    GlobalTipsLayer(getLanTextByCode("gui_changeSuccess"));
    if (look.kind == EGameRes::Cloth) sayOnChange(reply.text(4));

    // After one that got lost, an answer is taken for that, and only it knows better. The one for a theme names none.
    const bool isNamed = look.kind != EGameRes::ProfileTheme && !reply.text(4).empty();
    // If 12 was asked for but the answer names 9, then 9 is what is in use. Without any id the
    // global keeps its value, though the event is sent all the same.
    if (const std::string& id = isNamed ? reply.text(4) : reply.asked(0); !id.empty()) *look.inUse = id;
    // Only after the global is set, because showInUse reads the new look from there.
    dispatchEvent(look.event);
}

// Whoever has changed it: this card, or the server's state after an answer that nobody was there to take.
void ProfileLayout::showInUse(const LookKind& look) {
    // The globals describe the player's own look, so another player's card and a preview must not
    // take it over.
    if (playerType != Self) return;
    playerInfo.*look.worn = *look.inUse;
    if (look.kind == EGameRes::ProfileTheme) {
        // The theme is part of the background, the tabs and the decorations, so the card is taken
        // down and opened anew, which leads back to the General tab.
        removeFromParent();
        // The card may be gone when this runs, so the function captures nothing and fetches the
        // player's data afresh.
        return utils::runInDelay([] { openLayout(PlayerModel::getInstance()->getSelfInfo(), Self, false); }, 0.01f);
    }
    const std::string items = std::string("content/sv/") + look.item;
    // Goes through all owned ids, as the badge has to leave one item and appear on another. If a
    // different tab is open, the items aren't found and no mark changes.
    for (const std::string& id : playerInfo.*look.owned) markInUse(find(items + id), id == *look.inUse);
    // The figure follows the look in use only while no item is selected; otherwise the player
    // would lose what is being tried on.
    if (find("content/avatar") && selectedAppearItem.expired()) tryOn(look, *look.inUse);
}
