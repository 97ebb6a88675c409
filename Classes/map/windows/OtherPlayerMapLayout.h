// The visited town as a still picture: no camera, no taps and no walkers.
#pragma once

#include "data/town/mapInfo.h"
#include "engine/widgets/Widget.h"
#include "map/rules/TownGrid.h"

class OtherPlayerMapLayout : public Layout {
  public:
    static std::shared_ptr<OtherPlayerMapLayout> create() { return make<OtherPlayerMapLayout>(); }
    OtherPlayerMapLayout();
    bool init() override;
    void update(float seconds) override;

    void createMap();  // of `g_otherPlayer_mapInfo`, whose tiles hold their sprites meanwhile

  protected:
    void onExit() override;

  private:
    void createOneTileByMapTileClass(mapTileClass& tile);

    TownGrid _grid;
    int _spriteCount = 0;
};
