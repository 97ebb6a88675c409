// The ring of buttons around the tile that the player is placing, and the edit mode's title above it.
#pragma once

#include "engine/nodes/Sprite.h"
#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class MapLayout;
struct mapTileClass;

class EditMapPopUpLayout_UI : public Layout {
  public:
    bool init() override;
    void update(float seconds) override;

    void createRangeLayout(const mapTileClass& tile, bool showPutBack);
    void setPlaceEnable(bool enabled);  // whether the tile may be settled where it is

  private:
    void createEditModeTitleLayout();
    void onTouchesBegan(Touches& touches);
    void onTouchesMoved(Touches& touches);
    void settle();
    void TipsLayer(std::string_view key);
    void tellMap(void (MapLayout::*order)()) const;
    MapLayout* map() const;

    std::weak_ptr<Sprite> _followed;
    Layout* _range = nullptr;
    Sprite* _ring = nullptr;
    bool _placeEnabled = false;
    bool _dragging = false;
};
