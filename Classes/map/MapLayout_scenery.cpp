// What belongs to the map and not to the player: the background, its animations, and the fixed decorations.
#include "data/town/TownAnimations.h"
#include "data/town/TownPlacement.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/Strings.h"
#include "frame/globals/TownMap.h"
#include "frame/windows/Canvas.h"
#include "map/MapLayout.h"

namespace {

// Puts up the parts of a town that its arrangement doesn't hold. The background comes first,
// because figures and their touch areas are placed by parts of its bounding box, so
// createPlacedAnimations needs _background to be set. Fixed decorations go another way:
// createTotalDecorateTile reads them from text records and places them by cell through _grid. Both
// kinds of record pass through numbersOf, and one that doesn't parse costs only its own touch area
// or decoration.
constexpr int SeasideMap = 0, CountryMap = 1;
constexpr float FigureMeasure = 0.588f;  // pixels of the background to one unit of its figures
constexpr int OverEverything = 99999999;

// None unless there are exactly so many numbers.
std::vector<float> numbersOf(const std::string& text, std::string_view separator, size_t count) {
    // One piece that is no number empties the whole result, so callers need only test for empty.
    // With a count of 4, "0.1,0.2,0.3" gives three numbers and therefore none.
    std::vector<float> numbers;
    for (const std::string& piece : utils::strSplit(text, separator)) {
        const std::optional<double> number = utils::toDouble(piece);
        if (!number) return {};
        numbers.push_back(float(*number));
    }
    return numbers.size() == count ? numbers : std::vector<float>();
}

// A point in parts of the background's size, from its upper left corner.
Vec2 onBackground(const Sprite& background, Vec2 part) {
    // position() is the upper left corner only because createBackgroundMap anchors the picture at
    // {0, 1}. Points on the picture thus have a y of zero or less: -0.5 lies half the height below
    // the upper edge.
    const Size size = background.boundingBox().size();
    return background.position() + Vec2{part.x * size.width, part.y * size.height};
}

}  // namespace

void MapLayout::createBackgroundMap() {
    const Canvas c(*this, 1);
    _background = c.picture("backgroundMap", "map" + std::to_string(_mapId) + ".jpg",
                            {.at = _grid.backgroundCorner(), .width = _grid.backgroundWidth(), .anchor = {0, 1}})
                      .shared<Sprite>();

    const float figureScale = FigureMeasure / (g_labelChangeScale > 0 ? g_labelChangeScale : director::contentScale());
    // The wave is put into the background and shares its scale. The country map's figures are
    // added to the layout, so that scale has to be multiplied in.
    if (_mapId == SeasideMap) c.in(*_background).figure("waveSpine", "wave", "animation", {.scale = figureScale});
    if (_mapId == CountryMap) createPlacedAnimations(figureScale * _background->scale());
}

void MapLayout::createPlacedAnimations(float figureScale) {
    const Canvas c(*this, 1);
    c.figure("decoSpine", "Map_all", "normal",
             {.at = onBackground(*_background, {0.52989f, -0.50502f}), .z = OverEverything, .scale = figureScale});

    const Size size = _background->boundingBox().size();
    for (const auto& placed : MapSpinePosDataMgr::getInstance()->getAllData()) {
        Skeleton* const figure = c.figure(placed->spineName, placed->spineName, "normal",
                                          {.at = onBackground(*_background, {placed->x, placed->y}),
                                           .z = walkerDepth({float(placed->mapX), float(placed->mapY)}),
                                           .mirrored = placed->flip != 0,
                                           .scale = figureScale},
                                          false);
        // Left, y, width and height, in parts of the background. A figure without a proper box is
        // still shown but can't be tapped.
        const std::vector<float> box = numbersOf(placed->aabb, ",", 4);
        if (!figure || box.empty()) continue;

        Layout& area =
            c.panel("touchNode" + std::to_string(placed->id), {.at = onBackground(*_background, {box[0], box[1]}),
                                                               .height = box[3] * size.height,
                                                               .width = box[2] * size.width});
        // Touches go on to what lies beneath, so the area doesn't keep them from the town.
        area.setSwallowTouches(false);
        // The area is switched off only if the animation did start, since its completion is what
        // switches the area on again. The weak pointers keep either handler from using a node that
        // is gone.
        area.onClick([&area, figure = figure->weak<Skeleton>()] {
            const std::shared_ptr<Skeleton> tapped = figure.lock();
            if (tapped && tapped->setAnimation(0, "normal", false)) area.setTouchEnabled(false);
        });
        figure->onComplete([area = area.weak<Layout>()](const std::string&) {
            if (const std::shared_ptr<Layout> resting = area.lock()) resting->setTouchEnabled(true);
        });
    }
}

void MapLayout::createTotalDecorateTile() {
    // The order of the numbers in a record. Fields comes last and so equals their count, 8, which
    // numbersOf demands exactly.
    enum Field { Picture, Width, AnchorX, AnchorY, Depth, X, Y, Flip, Fields };
    const Canvas c(*this, 1);
    for (const auto& decoration : g_player_decorateTile) {
        const std::vector<float> info = numbersOf(decoration->info, "-", Fields);
        if (info.empty()) continue;
        const std::string picture = "tile" + std::to_string(whole(info[Picture])) + ".png";
        if (!frames::has(picture)) log::debug("图片缺失: %s", picture);
        // Fractions are cut off, so 3.7 becomes 3, and position and depth are taken from the same
        // whole cell.
        const Vec2 cell{std::trunc(info[X]), std::trunc(info[Y])};
        c.item("decorate", picture,
               {.at = _grid.positionOf(cell),
                .width = info[Width] * tileSize().width,
                .anchor = {info[AnchorX], info[AnchorY]},
                .z = decorationDepth(cell, whole(info[Depth])),
                .mirrored = info[Flip] == 1});
    }
}
