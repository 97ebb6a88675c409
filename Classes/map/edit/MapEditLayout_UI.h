// The storehouse: slides up in edit mode, with a case for each kind of tile that the player has in stock.
#pragma once

#include "data/town/TownTables.h"
#include "frame/windows/BaseLayout.h"

class Canvas;

// So many of one kind.
struct itemBagClass {
    int tileId = 0;
    int count = 0;
};

class MapEditLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<MapEditLayout_UI> create() { return make<MapEditLayout_UI>(); }
    bool init() override;

    void consumePlayerOwnedTiles();  // reads `g_player_tiles`
    void CreateStorehouseLayout();   // the cases and the groups' buttons, anew
    void RunEnterAction();
    void RunExitAction();

    void tileCaseTouch(int tileId);  // hands one to the map
    void backBtnTouch();             // ends edit mode

    // The map has changed the stock by so many.
    void addTileCaseNum(int tileId, int delta);
    void reduceTileCaseNum(int tileId, int delta);

  private:
    void sortTiles();
    void CreateTempsLayout(const Canvas& panel);
    Layout& CreateOneBuildingLayout(const Canvas& list, size_t index, const tileClass& kind);
    void CreateStorehouseButtonLayout(const Canvas& panel);
    void buidingCateBTnEvent(size_t index);
    bool changeCount(int tileId, int delta);
    void rebuild();

    Layout* _panel = nullptr;
    RefList<MapEditLayout_UI_semicateClass> _categories;
    RefList<MapEditLayout_UI_appearSemicateClass> _shownCategories;
    size_t _selected = 0;
    int _filter = 0;  // 0: every kind
    RefList<itemBagClass> _owned;
    RefList<itemBagClass> _shown;
};
