// What a large town costs, with the sample world's tiles, scenery and walkers: building it, and a frame of panning.
#include "SampleFolder.h"
#include "engine/bench/Bench.h"
#include "engine/stage/Director.h"
#include "engine/system/Files.h"
#include "frame/globals/TownMap.h"
#include "map/MapLayout.h"
#include "tests/support/RecordingRenderer.h"

namespace {

void foundTown(int count) {
    constexpr int Kinds[] = {4020, 4022, 5004, 6003, 4001, 4023, 4019, 4027};
    constexpr int Side = 50, Stride = 37;  // all over the middle of the map, in no order of depth
    files::addSearchPath(WORLD "assets");
    RefList<mapTileClass> tiles;
    for (int i = 0; i < count; ++i) {
        const int place = i * Stride % (Side * Side);
        const Vec2 cell{float(42 + place % Side), float(42 + place / Side)};
        tiles.push_back(
            mapTileClass::create(Kinds[i % std::size(Kinds)], "", BuildingLayer, cell, 0, i % 3 == 0, 0, 0));
    }
    g_mapInfo = readMapString(writeMapString(tiles));
    g_player_MapAreaOpened = "1,2,3,14";
}

// The one before leaves first, and takes its atlases with it.
void showTown() {
    runningScene()->removeAllChildren();
    MapLayout* const map = runningScene()->addChild(MapLayout::create(MapLayout::OwnTown));
    map->setPosition(visibleSize().center());
    map->setBlockTouch(false, 0);
}

std::function<void()> building(int count) {
    foundTown(count);
    return showTown;
}

std::function<void()> panning(int count) {
    foundTown(count);
    showTown();
    touches::begin({{0, visibleSize().center()}});
    return [turn = 0.f]() mutable {
        turn += 0.05f;
        touches::move({{0, visibleSize().center() + Vec2{std::sin(turn), std::cos(turn)} * 250}});
        RecordingRenderer nowhere;  // the graphics card's work isn't the game's
        director::draw(nowhere);
    };
}

const Bench build{"town-build", 1000, building, Bench::Undrawn};
const Bench buildTwice{"town-build", 2000, building, Bench::Undrawn};
const Bench pan{"town-pan", 1000, panning, Bench::Undrawn};

}  // namespace
