// An open page: five entries at a time on the left, and one of them told about on the right.
#include "data/level/LevelPrices.h"
#include "frame/basics/Language.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/player/Picks.h"
#include "profile/book/IllustratedLayout_UI.h"

namespace {

using Entry = illustratedInfoClass;
using Shown = illustratedDetailInfoClass;

// These paths must match the names that createContent and createPanes give the boxes, or the
// lookups fail.
constexpr const char* LeftPane = "illustratedLayout/leftLayout";
constexpr const char* RightPane = "illustratedLayout/rightLayout";
// Both arrays must hold CellsAPage places. With fewer, turning a page would skip entries, and with
// more it would repeat some. They also need equal lengths, because createLeftShopInfo picks
// between them in a single expression.
constexpr Vec2 ShopSlots[] = {{0.1f, 0.46f}, {0.376f, 0.504f}, {0.324f, 0.324f}, {0.112f, 0.174f}, {0.366f, 0.102f}};
constexpr Vec2 TileSlots[] = {{0.125f, 0.574f}, {0.358f, 0.592f}, {0.32f, 0.388f}, {0.126f, 0.224f}, {0.39f, 0.184f}};

std::string pictureOf(const Entry& entry) { return entryPicture(entry.type, std::to_string(entry.ID)); }

// Its outline in one colour, under a lock.
void drawLocked(const Canvas& c, const Entry& entry, Vec2 at, float side, float lock) {
    // The picture serves only as a stencil: the flat colour filled in below shows through its
    // shape, so the player sees the outline but no detail.
    ClippingNode& clip = c.mask("clip", pictureOf(entry), {.at = at, .z = 8});
    Node& shape = *clip.stencil();
    // Fits the longer dimension to `side`, which keeps the whole shape within the square that gets
    // filled.
    shape.width() > shape.height() ? c.fit(shape, 0, side) : c.fit(shape, side);
    c.in(clip).fill("color", {253, 179, 130}, {.height = side, .width = side});
    c.picture("logo", "IllustratedLayout_lockLogo.png", {.at = at, .height = lock, .z = 9});
}

// Takes the first upgrade row of the machine's shop with type 1 or 4 and a matching ID, such as
// "machine12" for entry 12. If there is none, 5 is assumed.
int levelsOfMachine(const Entry& machine) {
    for (const auto& row : g_allMachineDishUpgradeInfo) {
        if (row->stage == machine.shopID && (row->type == 1 || row->type == 4) &&
            row->ID == "machine" + std::to_string(machine.ID))
            return table::toInt(row->upgradeInfo);
    }
    return 5;
}

// Shows what an entry is linked to: for a material the items that it names, otherwise the
// materials followed by the machines.
void drawConnections(const Canvas& c, const Entry& entry) {
    std::vector<std::string> pictures;
    const auto add = [&](int type, const std::string& ids) {
        // "0" means that there are no links; split like a real list, it would yield a picture for
        // an ID 0.
        if (ids == "0") return;
        for (const std::string& id : SplitString(ids, ",")) pictures.push_back(entryPicture(type, id));
    };
    if (entry.type == Entry::Material) {
        add(Entry::Item, entry.item);
    } else {
        add(Entry::Material, entry.material);
        add(Entry::Machine, entry.machine);
    }
    constexpr float Step = 0.102f;
    ScrollView& view = c.scroll("itemSv", {.at = {0.24f, 0.143f}, .height = 0.184f, .width = 0.392f, .z = 9},
                                Canvas::Direction::Horizontal);
    // Up to four pictures keep the default inner size. From the fifth on the area widens by one
    // Step for each, so 6 pictures make it 0.612 wide and it can be scrolled.
    if (pictures.size() > 4) view.setInnerSize(c.size(Step * float(pictures.size()), 0.184f));
    for (Vec2 at{0.044f, 0.065f}; const std::string& picture : pictures) {
        c.in(view).picture("itemBase", "IllustratedLayout_itemBase.png", {.at = at, .height = 0.086f, .z = 1});
        c.in(view).picture("createItem", picture, {.at = at, .longer = 0.072f, .z = 1});
        at.x += Step;
    }
}

}  // namespace

void IllustratedLayout_UI::createShopIllutrated(const Canvas& c) {
    // The portrait used when the table has no person for this shop. If there are several, the last
    // one wins, as the loop runs on to the end.
    int person = 101;
    for (const auto& entry : entries)
        if (entry->type == Entry::Person && entry->shopID == selectedShopID) person = entry->ID;
    c.picture("createShopBase", "IllustratedLayout_shopBase1.png", {.at = {0.3f, 0.404f}, .height = 0.766f});
    c.picture("createShopBase2", "IllustratedLayout_shopBase2.png", {.at = {0.296f, 0.352f}, .height = 0.61f, .z = 2});
    c.item("createName", languagePicture("ShopName" + std::to_string(selectedShopID) + "Lan"),
           {.at = {0.205f, 0.718f}, .width = 0.286f, .z = 1});
    c.item("createPerson", "npcPortrait" + std::to_string(person) + ".png",
           {.at = {0.542f, 0.814f}, .height = 0.36f, .anchor = {1, 1}, .z = 1});
    // The filter's number is the entry type itself, with 0 for all types. The list has to be ready
    // before createGrid, which draws its cells from it.
    shownEntries = shopPage(entries, selectedShopID, place.filter);
    createGrid(c, 0.64f, 0.034f);
}

void IllustratedLayout_UI::createTileIllustrated(const Canvas& c) {
    c.picture("createShopBase", "IllustratedLayout_shopBase3.png", {.at = {0.3f, 0.404f}, .height = 0.766f});
    const auto filter = size_t(place.filter);
    // Here the filter is a place in appearSemicates and not an ID. A place outside the list, as
    // when the list is empty, shows the tiles of all categories.
    shownEntries = tilePage(entries, filter < appearSemicates.size() ? appearSemicates[filter]->ID : 0);
    createGrid(c, 0.754f, 0.052f);
}

// Draws the bookmarks at the left edge. A bookmark's position in `names` becomes place.filter, so
// the order carries meaning: for a shop it follows the entry types after a first one for all, and
// for tiles it follows appearSemicates.
void IllustratedLayout_UI::createFilters(const Canvas& c) {
    using Category = MapEditLayout_UI_semicateClass;
    constexpr Vec2 Left{0, 0.5f};
    // The marker and the labels share this formula, so the marker lands on the chosen label:
    // filter 0 is at 0.77 and filter 2 at 0.602.
    const auto y = [](int filter) { return 0.77f - 0.084f * float(filter); };
    std::vector<std::string> names;
    if (onTilePage()) {
        for (const auto& shown : appearSemicates)
            names.push_back(lookUp(semicates, &Category::ID, shown->ID, &Category::info, ""));
        c.picture("creteClassifyBtnBase", "IllustratedLayout_btnBase2.png",
                  {.at = {-0.11f, 0.424f}, .height = 0.776f, .anchor = Left, .z = 1});
    } else {
        // Four names stand for the filters 0 to 3, so the word numbered i belongs to the filter i
        // - 1.
        for (int i = 1; i <= 4; ++i)
            names.push_back(getLanTextByCode("gui_Illustrated_leftShopBtn_word" + std::to_string(i)));
        c.picture("creteClassifyBtnBase", "IllustratedLayout_btnBase.png",
                  {.at = {-0.11f, 0.638f}, .height = 0.342f, .anchor = Left, .z = 1});
    }
    c.picture("creteClassifyBtn", "IllustratedLayout_leftClassifyBtn.png",
              {.at = {-0.108f, y(place.filter)}, .height = 0.075f, .anchor = Left, .z = 1});
    for (int i = 0; const std::string& name : names) {
        c.text("creteClassifyBtnLabel", name,
               {.at = {-0.064f, y(i)}, .height = 0.04f, .z = 3, .outline = {1, Ink}, .shrink = 0.088f});
        c.panel("touchLayout", {.at = {-0.064f, y(i)}, .height = 0.04f, .width = 0.08f, .z = 3}, [this, i] {
            place.filter = i;
            // The new filter may list fewer entries, so staying on a later page could show an
            // empty grid.
            place.page = 0;
            createPanes();
        });
        ++i;
    }
}

void IllustratedLayout_UI::createGrid(const Canvas& c, float topArrow, float bottomArrow) {
    // Makes the handler of an arrow, which moves `by` pages. With 12 entries, page 2 starts at 10
    // and is allowed, while page 3 would start at 15 and is refused, as is -5 before the first
    // page.
    const auto turn = [this](int by) {
        return [this, by] {
            const int first = (place.page + by) * CellsAPage;
            if (first < 0 || first >= int(shownEntries.size())) return;
            // Has to change before the cells are redrawn, since createLeftShopInfo works out its
            // first index from it. The right side then moves to the first entry of the new page.
            place.page += by;
            createLeftShopInfo();
            createRightShopInfo(size_t(first));
        };
    };
    createLeftShopInfo();
    c.button("topArrow", "IllustratedLayout_arrow.png", {.at = {0.298f, topArrow}, .height = 0.045f, .z = 6}, turn(-1));
    c.button("bottomArrow", "IllustratedLayout_arrow.png",
             {.at = {0.298f, bottomArrow}, .height = 0.045f, .z = 6, .turned = 180}, turn(1));
}

// Replaces only the cells, so the arrows, bookmarks and background of the left pane stay in place
// when a page is turned or an entry is seen.
void IllustratedLayout_UI::createLeftShopInfo() {
    constexpr Vec2 Middle{0.08f, 0.08f};
    detectAndRemoveChild(find(LeftPane), "leftShopInfo");
    const Canvas grid(
        canvasAt(LeftPane).box("leftShopInfo", {.at = {0.298f, 0.352f}, .height = 0.61f, .width = 0.48f, .z = 5}));
    auto index = size_t(place.page * CellsAPage);
    for (const Vec2 slot : onTilePage() ? TileSlots : ShopSlots) {
        // The last page may be short: with 12 entries, the third page draws 10 and 11 and stops.
        if (index >= shownEntries.size()) return;
        const auto& [entry, state] = shownEntries[index];
        const Canvas cell(grid.panel("createItem", {.at = slot, .height = 0.16f, .width = 0.16f, .z = 1},
                                     [this, index, state = state] {
                                         if (state == Shown::Locked) return;
                                         if (state == Shown::New) {
                                             // One tap on a new entry marks all new ones in
                                             // shownEntries, also those on other pages. It happens
                                             // before the right side is drawn, so that the tapped
                                             // entry counts as Seen there and gets its
                                             // description.
                                             markAsSeen(shownEntries);
                                             createLeftShopInfo();
                                         }
                                         createRightShopInfo(index);
                                     }));
        if (state == Shown::New)
            cell.picture("logo", "IllustratedLayout_greenPoint.png", {.at = {0.024f, 0.128f}, .height = 0.02f, .z = 9});
        // Only a seen entry shows its real picture. A new one keeps the locked look, with the
        // green point as its one difference, until it is tapped.
        if (state == Shown::Seen)
            cell.picture("createPerson", pictureOf(*entry), {.at = Middle, .longer = 0.16f, .z = 1});
        else
            drawLocked(cell, *entry, Middle, 0.16f, 0.08f);
        ++index;
    }
}

// The index counts through the whole of shownEntries, not the cells of the current page. With
// nothing listed, the old text is removed and the pane stays empty.
void IllustratedLayout_UI::createRightShopInfo(size_t index) {
    detectAndRemoveChild(find(RightPane), "rightShopInfo");
    if (index >= shownEntries.size()) return;
    const auto& [entry, state] = shownEntries[index];
    const Canvas pane = canvasAt(RightPane);
    const Canvas c =
        pane.in(pane.box("rightShopInfo", {.at = {0.37f, 0.404f}, .height = 0.766f, .width = 0.48f, .z = 5}));
    if (state != Shown::Locked) {
        c.text("shopName", entry->name, {.at = {0.24f, 0.63f}, .height = 0.044f, .z = 3, .outline = {1, {201, 95, 0}}});
        // A new entry gives away only its name; the picture and text follow once it has been
        // tapped.
        if (state == Shown::Seen) describeSeen(c, *entry);
        return;
    }
    drawLocked(c, *entry, {0.24f, 0.474f}, 0.135f, 0.086f);
    // The lines below name a shop and the level that brings the entry. Tiles are reached by owning
    // them, so for a locked one the outline is all there is.
    if (entry->type == Entry::Tile) return;
    const auto line = [&](const char* name, std::string text, float y) {
        c.text(name, std::move(text), {.at = {0.24f, y}, .height = 0.04f, .z = 3, .color = Rust});
    };
    line("createLockTitle1", getLanTextByCode("gui_Illustrated_lockTitle1"), 0.282f);
    line("createLockTitle3",
         selectedShopName + getLanTextByCode("gui_Illustrated_lockTitle3") + std::to_string(entry->lvl) +
             getLanTextByCode("gui_Illustrated_lockTitle4"),
         0.242f);
    line("createLockTitle2", getLanTextByCode("gui_Illustrated_lockTitle2"), 0.202f);
    c.picture("actBtn", "IllustratedLayout_redBtn.png", {.at = {0.24f, 0.13f}, .height = 0.058f, .z = 1});
    c.text("btnWord", getLanTextByCode("gui_Illustrated_btnWord"),
           {.at = {0.24f, 0.13f}, .height = 0.044f, .z = 3, .color = Ink});
}

// Fills the right side in stages and leaves early: a tile ends after its size, an item after its
// links, and only materials and machines go on to the level display.
void IllustratedLayout_UI::describeSeen(const Canvas& c, const Entry& entry) {
    const bool isTile = entry.type == Entry::Tile;
    c.picture("createLockLogo", pictureOf(entry), {.at = {0.24f, isTile ? 0.448f : 0.474f}, .longer = 0.135f, .z = 3});
    c.text("desLabel", entry.info,
           {.at = {0.24f, isTile ? 0.328f : 0.326f},
            .height = 0.04f,
            .anchor = {0.5f, 1},
            .z = 9,
            .color = Ink,
            .wrap = 0.324f});
    if (isTile) {
        c.text("occupiedLabel", getTileSize(entry.ID),
               {.at = {0.418f, 0.674f}, .height = 0.042f, .z = 9, .outline = {1, Ink}});
        return;
    }
    c.picture("baseSpr", "IllustratedLayout_desBase.png", {.at = {0.24f, 0.142f}, .height = 0.184f, .z = 1});
    // The title depends on the entry's type through its number, so an item, type 2, uses the text
    // gui_Illustrated_right_secondTitle2.
    c.text("secondTitle", getLanTextByCode("gui_Illustrated_right_secondTitle" + std::to_string(entry.type)),
           {.at = {0.056f, 0.196f}, .height = 0.043f, .anchor = {0, 0.5f}, .z = 2, .outline = {1, {255, 160, 60}}});
    // A machine gets a sentence with its number of levels where the other types get a row of
    // linked pictures.
    if (entry.type == Entry::Machine)
        c.text("contentLabel",
               getLanTextByCode("gui_Illustrated_right_machineLabel1") + std::to_string(levelsOfMachine(entry)) +
                   getLanTextByCode("gui_Illustrated_right_machineLabel2"),
               {.at = {0.236f, 0.132f}, .height = 0.034f, .z = 2, .color = Rust});
    else
        drawConnections(c, entry);
    if (entry.type == Entry::Item) return;
    c.picture("lvlBase", "IllustratedLayout_lvlBase.png", {.at = {0.24f, 0.36f}, .height = 0.066f, .z = 1});
    // Matches the picture above, since entryPicture gives materials and machines as they look at
    // level 1.
    c.text("lvlLabel", "1", {.at = {0.24f, 0.36f}, .height = 0.038f, .z = 2, .outline = {1, Rust}});
    c.picture("leftBtn", "IllustratedLayout_lvlSwitchBtn.png", {.at = {0.17f, 0.36f}, .height = 0.038f, .z = 5});
    c.picture("rightBtn", "IllustratedLayout_lvlSwitchBtn.png",
              {.at = {0.318f, 0.36f}, .height = 0.038f, .z = 5, .mirrored = true});
}
