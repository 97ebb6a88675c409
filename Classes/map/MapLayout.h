// The town that the player pans, zooms, taps, cleans and rearranges; or another player's, only to be looked at.
// It is its own camera: its position and scale say what the screen shows.
#pragma once

#include <optional>

#include "frame/windows/BaseLayout.h"
#include "map/MapWork.h"
#include "map/rules/Land.h"
#include "map/rules/MapString.h"
#include "map/rules/TownGrid.h"

class EditMapPopUpLayout_UI;
class NpcMgr;

class MapLayout : public BaseLayout {
  public:
    using Tile = std::shared_ptr<mapTileClass>;
    enum Mode { OwnTown = 0, VisitedTown = 1 };  // from `g_mapInfo`, or from `g_otherPlayer_mapInfo`

    static constexpr int ShopTitleTag = 999998;  // of the signs that the hub puts over the drink shops
    static constexpr int SaveAndLeave = 200;     // of `g_mapLayout_btnType`
    static constexpr int SignpostTile = 20000;   // leads to the other map

    static std::shared_ptr<MapLayout> create(int mode) { return make<MapLayout>(mode); }
    MapLayout();
    bool init(int mode);
    void createMap();  // everything on it anew
    void update(float seconds) override;

    // --- The grid -------------------------------------------------------------------------------------------------
    Vec2 translateTileCorIntoMapPos(Vec2 cell) const { return _grid.positionOf(cell); }
    Vec2 mapPosToNodePos(Vec2 cell) const { return _grid.positionOf(cell); }
    Vec2 translateIntoMapCor(Vec2 position) const;  // the nearest cell of the edit mode's floor grid
    int calcZOrder(const Node& node) const { return walkerDepth(_grid.cellAt(node.position())); }
    Size tileSize() const { return _grid.tileSize(); }
    std::vector<int> getUnlockedArea() const { return _land.openedAreas(); }

    // --- Tiles: null when there is none -----------------------------------------------------------------------------
    const RefList<mapTileClass>& placedTiles() const { return _placed; }
    Sprite* findNodeByTileID(int id) const;
    Sprite* getTileSpriteByTileIDInMap(int id) const;  // among those that the town was loaded with
    Sprite* getTileSpriteByIDAndPos(int id, Vec2 cell) const;
    Tile getTileByIdAndPos(int id, Vec2 cell, bool runDownOnly) const;

    // --- The camera -----------------------------------------------------------------------------------------------
    float zoom() const { return scale(); }
    void setZoom(float zoom) { setScale(zoom); }
    void setBlockTouch(bool block, float delay);  // the own town begins blocked
    bool isTouchBlocked() const { return _touchBlocked; }
    void correctPos() { setPosition(safePosition(position())); }  // the background covers the screen
    void convertToSafePos(Vec2& position) const { position = safePosition(position); }
    void saveMapTransformInfo() const;
    void stopInertia();
    void moveMapToCenterOfTile(const Sprite* sprite);

    // --- Taps -----------------------------------------------------------------------------------------------------
    void singleTouchTile(const Tile& tile);
    void touchDrinkShop(int shop);
    void openDismantleBuilding();
    void openChangeMapLayout();

    // --- Trash, areas and walkers ---------------------------------------------------------------------------------
    void checkCleanAllTrash();  // the arrival task "PetCleanAllTrash"
    void unlockBigArea(int area);
    void movePersonAppear();
    void movePersonDisappear();

    // --- Edit mode ------------------------------------------------------------------------------------------------
    bool isEditMode() const { return _editMode; }
    void setEditMode(bool on);
    void createRuleTileLayout();  // the floor grid
    void setEditingTile(const Tile& tile, bool wasEditing);
    void addNewTileIntoMap(int tileId);
    void moveChoosenTile(Vec2 delta);  // on the screen
    void changeFlipped();
    void tileSettleConfirm();
    void tilePutIntoStock();
    void cancelEdit();

    // --- Stock and saving -----------------------------------------------------------------------------------------
    void calculateStockTiles();
    std::string convertMapInfoClsToString() const;
    void savePlayerMap(bool send);  // into `g_mapInfo`, and to the server
    void sendDueSave();             // as soon as nothing else is going on between the two
    void travelTo(int map);         // once this one is saved

    // --- What the hub passes on from the server -------------------------------------------------------------------
    void receiveTown();   // 1081 for the map that shows: what is littered or run down, now in `g_mapInfo`
    void receiveStock();  // 4111
    void receiveSaveResult(const Reply& reply);   // 2011
    void receiveCleanResult(const Reply& reply);  // 9101 of `CleanOne` or `CleanAll`
    void receiveRenovation(const Reply& reply);   // 9101 of `Renovate` for which no window waits any more
    void loseSave();                              // no 2011: the server may have taken the town or not

  protected:
    void onExit() override;

  private:
    // MapLayout.cpp
    void loadFixedResources();
    void readAllMapInfoFromJson();
    bool showsTrash() const;
    void storePlayerTileIntoSets();
    void leaveEditMode();

    // MapLayout_tiles.cpp
    void createOneTileByMapTileClass(const Tile& tile, const std::string& name, bool fade);
    static void showColours(const mapTileClass& tile);  // grey while it is locked or littered
    void addTrashMarker(const Tile& tile);
    void removeTrash(const Tile& tile);
    void onTileRenovate();
    void renewTile(const Tile& tile, int ruin, int trash);

    // MapLayout_scenery.cpp
    void createBackgroundMap();
    void createPlacedAnimations(float figureScale);
    void createTotalDecorateTile();

    // MapLayout_camera.cpp
    void onTouchesBeganNew(const std::vector<Touch>& touches);
    void onTouchesMovedNew(const std::vector<Touch>& touches);
    void onTouchesEndedNew(const std::vector<Touch>& touches);
    void pinch(const Touch& first, const Touch& second);
    void startInertiaMove();
    Vec2 safePosition(Vec2 position) const;
    bool hitSp(const Sprite& sprite, const Touch& touch) const;

    // MapLayout_taps.cpp
    void tap(const Touch& touch);
    Tile detectTouchedTile(Vec2 location) const;

    // MapLayout_trash.cpp
    Tile askedTile(const Reply& reply) const;  // where the server has worked; null on another map
    void onClickCleanTile(const Tile& tile);
    void cleanTile(const Tile& tile, int coins, int diamonds);
    void addAnimToTrash(const Tile& tile);
    void createCleanAllTrashLayout();
    void onClickCleanAllTrash();
    void cleanAllTrash(int coins, int diamonds);
    void showNearestTrash();

    // MapLayout_edit.cpp
    void pickTile(const Tile& tile);
    void touchedTileShift(bool wasEditing);
    void beginPlacing();
    void determineTilePlaceValid();  // and shows it under the tile
    void setTileAtCertainTileCor(const mapTileClass& tile, Vec2 cell) const;
    void removeRuleTiles();
    void takeOffMap(const Tile& tile);
    void endEdit();
    void showSettleEffect(const mapTileClass& tile);

    // MapLayout_saving.cpp
    void changeStock(int tileId, int delta);
    void addStock(int tileId) { changeStock(tileId, 1); }
    void reduceStock(int tileId) { changeStock(tileId, -1); }
    void countStock();
    void askWhatIsUnknown();
    void sendTown();
    void showTownOnServer();
    void leaveTownForNextHub();

    TownGrid _grid;
    Land _land;
    int _mode = OwnTown;
    int _mapId = 0;
    RefList<mapInfo> _layers;        // its own copy of the town
    RefList<mapTileClass> _placed;   // those with a sprite, in the order in which they got it
    RefList<mapTileClass> _unknown;  // to the catalogue: not shown, but saved with the others
    int _spriteCount = 0;
    std::shared_ptr<Sprite> _background;
    std::shared_ptr<NpcMgr> _npcMgr;
    bool _touchBlocked = true;

    struct Gesture {
        float travel = 0;
        bool dragging = false;
        bool onEditingTile = false;
        Vec2 panStep;  // the last one, which a glide goes on with
    } _gesture;

    struct Trash {
        Tile tile;
        std::shared_ptr<Sprite> marker;
    };
    std::vector<Trash> _trash;
    std::optional<double> _lastCleaning;
    std::weak_ptr<Layout> _cleanAllScene;
    bool _cleanAllOffered = false;

    // The tile in the player's hand keeps its own cell until it is settled.
    struct Edit {
        Tile tile;
        bool fromStock = false;
        bool savedFlip = false;
        bool savedMirror = false;  // of its picture, which chance may have turned
        Vec2 savedAnchor;
        Size size;  // in cells, unflipped
        Vec2 target;
        CellSet occupied;
    };
    bool _editMode = false;
    std::optional<Edit> _edit;
    std::shared_ptr<EditMapPopUpLayout_UI> _popup;
    std::vector<Vec2> _ruleCells;

    bool _loaded = false;  // town and catalogue; without them nothing is saved
    std::string _lastSaved;
    std::string _asBuilt;
    std::string _beforeEdit;
    std::optional<int> _destination;
};

// Takes the reply 5141, which no town has a use for, out of the inbox.
void discardMapReplies();
