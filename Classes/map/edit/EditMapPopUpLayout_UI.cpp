/*
 * Puts a ring of buttons around the tile being placed and passes presses and drags on to the
 * MapLayout under the same parent. createRangeLayout starts it: it keeps a weak hold on the tile's
 * sprite and builds the ring, which update then carries to that sprite frame by frame while the
 * layout is visible. A drag that starts on the ring moves ring and tile by the same step. Whether
 * settling is accepted depends on the flag last given to setPlaceEnable, which is false at first.
 */
#include "map/edit/EditMapPopUpLayout_UI.h"

#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Screens.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/TipsLayout.h"
#include "map/MapLayout.h"

bool EditMapPopUpLayout_UI::init() {
    if (!Layout::init()) return false;
    loadAtlas("EditMapPopUpLayout_Sprite0");
    for (const char* atlas : {"EditMapPopUpLayout_UI_Sprite2", "Temp_EditMapPopUpLayout_UI", "CheckItem"})
        loadAtlas(atlas);
    setContentSize(windowSize());
    setAnchor(Center);
    createEditModeTitleLayout();
    listenTouches({.began = [this](Touches& touches) { onTouchesBegan(touches); },
                   .moved = [this](Touches& touches) { onTouchesMoved(touches); }});
    scheduleUpdate();
    return true;
}

void EditMapPopUpLayout_UI::createEditModeTitleLayout() {
    constexpr Color Letters{209, 88, 10};
    Layout& bar =
        Canvas(*this).panel("EditModeTitleLayout", {.at = {0.889f, 0.947f}, .height = 0.067f, .width = 0.382f, .z = 2});
    const Canvas c = Canvas(bar).with(Fonts::Round);
    const std::string title = getLanTextByCode("gui_editMode");
    c.picture("bg", "EditMapPopUpLayout_editModeBg.png", {.at = {0.191f, 0.033f}, .height = 0.067f});
    // The title goes in twice, first larger with a wide outline and then smaller with a white one,
    // which gives the letters a double rim.
    c.text("titileOutline", title,
           {.at = {0.19f, 0.034f}, .height = 0.056f, .color = Letters, .outline = {4, {233, 150, 95}}});
    c.text("titile", title, {.at = {0.19f, 0.034f}, .height = 0.049f, .color = Letters, .outline = {2, White}});
}

// May be called again for another tile: the old box goes first, and _range and _ring, which point
// into it, are set anew before anything else can use them.
void EditMapPopUpLayout_UI::createRangeLayout(const mapTileClass& tile, bool showPutBack) {
    removeChild("rangeLayout");
    _followed = tile.sprite;
    _range = &Canvas(*this).box("rangeLayout", {.at = {1.042f, 0.525f}, .height = 0.463f, .width = 0.463f});
    const Canvas c(*_range);
    _ring = &c.picture("circle", "EditMapPopUpLayout_rangeCircle.png", {.at = {0.231f, 0.231f}, .height = 0.463f});

    c.button("cancelBtn", "EditMapPopUpLayout_cancelBtn.png",
             {.at = {0.399f, 0.346f}, .height = 0.089f, .sound = Sounds::Click}, [this] {
                 // The map drops the edit before the storehouse is asked for. This layout only
                 // hides, and update leaves the ring alone until it is visible again.
                 tellMap(&MapLayout::cancelEdit);
                 g_openSpecificLayout = OpenLayout::StorehouseIn;
                 setVisible(false);
             });
    if (showPutBack) {
        c.button("putBackBtn", "EditMapPopUpLayout_putBackBtn.png",
                 {.at = {0.233f, 0.045f}, .height = 0.112f, .sound = "se_normalButton_getSometing_tolvane.mp3"},
                 [this] {
                     TipsLayer("gui_Edit_Float_stock");
                     tellMap(&MapLayout::tilePutIntoStock);
                 });
    }
    // No sound is given here because settle plays one of two, depending on whether the tile may
    // stand where it is.
    c.button("settleBtn", "EditMapPopUpLayout_settleBtn.png", {.at = {0.379f, 0.087f}, .height = 0.099f},
             [this] { settle(); });
    c.button("flipBtn", "EditMapPopUpLayout_flipBtn.png",
             {.at = {0.097f, 0.095f}, .height = 0.069f, .sound = Sounds::Click},
             [this] { tellMap(&MapLayout::changeFlipped); });
}

void EditMapPopUpLayout_UI::setPlaceEnable(bool enabled) {
    _placeEnabled = enabled;
    log::debug("051809 place enabled: %d", enabled);
}

// A refusal gives only a sound and a tip; the map isn't told, so the edit goes on and the player
// can drag further.
void EditMapPopUpLayout_UI::settle() {
    if (!_placeEnabled) {
        AudioMgr::playEffect("se_normalTips_interAcitonGlitch_tolvane.mp3");
        return TipsLayer("gui_Edit_Float_Used");
    }
    AudioMgr::playEffect("se_normalButton_giveSometing_tolvane.mp3");
    TipsLayer("gui_Edit_Float_determine");
    tellMap(&MapLayout::tileSettleConfirm);
}

void EditMapPopUpLayout_UI::TipsLayer(std::string_view key) {
    const std::shared_ptr<TipsLayout> tip = TipsLayout::create(getLanTextByCode(key), 0.1f);
    // Hung on the parent rather than on this layout, so that hiding the layout doesn't hide the
    // tip.
    Canvas(*parent(), 1).put("TipsLayout", tip, {.at = visibleSize().center(), .z = 999999});
}

MapLayout* EditMapPopUpLayout_UI::map() const { return parent()->child<MapLayout>("MapLayout"); }

void EditMapPopUpLayout_UI::tellMap(void (MapLayout::*order)()) const {
    // Without a MapLayout under the parent the order is dropped silently.
    if (MapLayout* const town = map()) (town->*order)();
}

void EditMapPopUpLayout_UI::update(float) {
    const std::shared_ptr<Sprite> tile = _followed.lock();
    // The sprite's position counts in its own parent's space, so it goes through world space into
    // this layout's. A sprite that is gone or detached leaves the ring where it was, and before
    // the first createRangeLayout this check also keeps the null _range from being used.
    if (isVisible() && tile && tile->parent()) _range->setPosition(toLocal(tile->parent()->toWorld(tile->position())));
}

void EditMapPopUpLayout_UI::onTouchesBegan(Touches& touches) {
    // Only the first touch counts, and the box around the circle is tested, so its corners take
    // hold too. The answer stands for the whole drag, even when the finger later leaves the box.
    _dragging = _ring && _ring->worldBox().contains(touches.all.front().position);
    if (_dragging) touches.stop();
}

void EditMapPopUpLayout_UI::onTouchesMoved(Touches& touches) {
    if (!_dragging) return;
    touches.stop();
    const Vec2 delta = touches.all.front().delta();
    _range->setPosition(_range->position() + delta);
    if (MapLayout* const town = map()) town->moveChoosenTile(delta);
}
