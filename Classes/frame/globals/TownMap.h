// The player's town, the town that the player visits, and how the map is looked at and changed.
#pragma once

#include <string>

#include "engine/base/Geometry.h"
#include "frame/Prelude.h"

struct decorateTileInfo;
struct garbageInfo;
struct itemBagClass;
struct mapInfo;
struct mapMoveScaleInfo;
struct mapTileClass;
struct renovatedTileLocationInfo;
struct tileClass;
struct UIAnimationTimeInfo;

// The map and its tiles
inline int g_map_currentID = 0;
extern RefList<mapInfo> g_mapInfo;
extern RefList<tileClass> g_tileProperties;
extern RefList<itemBagClass> g_mapTileSets;
extern std::string g_player_tiles;       // in stock: id-count
extern std::string g_player_stockTiles;  // the edit window's copy
extern RefList<decorateTileInfo> g_player_decorateTile;
extern std::vector<std::string> g_playerOwnedDecoTiles;
extern std::string g_player_MapAreaOpened;
extern std::vector<std::string> g_map_currentMapUnlockShopID;
extern RefList<renovatedTileLocationInfo> g_renovatedTileLocationInfo;
extern RefList<garbageInfo> g_garbageInfo;
extern std::vector<std::string> g_map_garbage;
extern RefList<mapMoveScaleInfo> g_mapMoveScaleInfo;
extern RefList<UIAnimationTimeInfo> g_UI_animationTimeInfo;

// Walkers
extern std::vector<std::string> g_mapPersonName;
inline int g_mapPersonIndex = 0;  // the next walker's number
extern std::vector<int> g_currentSpecialPerson;
extern std::vector<std::string> g_other_mapPersonName;
inline int g_other_mapPersonIndex = 0;

// Visiting another town
extern RefList<mapInfo> g_otherPlayer_mapInfo;
extern std::string g_map_friendAreaOpened;
inline bool g_isVisitOtherTown = false;
inline bool g_exitOtherPlayerMap = false;

// Looking at the map
inline Vec2 g_map_currentPosition;
inline float g_mapScaleFactor = 1;
inline float g_labelChangeScale = 0;  // the engine's content scale, undone on the map's labels
inline float g_mapLayout_autoMove = 0;
inline int g_mapLayout_autoMove_tileID = 0;  // the camera goes there at the hub's next update
inline float g_mapLayout_autoMove_x = 1;
inline float g_mapLayout_autoMove_y = -0.5f;

// Changing the map
inline bool g_map_clostBtnTouchEnable = true;
inline bool g_showTouchTileEditMode = false;
inline bool g_mainScene_UI = false;        // the hub interface is hidden for editing
inline bool g_map_mapEditVisible = false;  // and no window or lesson that ends brings it back
inline bool g_isEditorLayoutShowAll = false;
inline int g_mapLayout_btnType = 0;   // the edit window's last button; 200 is back
inline int g_layout_specialCode = 0;  // 3 is a guide's event
inline bool g_map_isShop = false;
inline int g_mapChooseTile = 0;
inline int g_map_changeNumTileID = 0;
inline bool g_map_isReturnChangeNum = false;
inline bool g_map_beginIsFilp = false;
inline Vec2 g_map_beginAnchorPoint;
inline bool g_wordMap = false;  // the next name box names a map

// The run-down building that was tapped
inline int g_dismantleChooseTileID = 0;
inline int g_dismantleChooseTileType = 0;  // 2 for one on the map
extern std::string g_dismantleChooseUniqueID;
extern std::weak_ptr<mapTileClass> g_dismantleBuild_choosenTile;

// The next shop: the stars it needs and what its opening brings
inline int g_shop_unlockStar = 0;
inline int g_shop_unlockRewardGold = 0;
inline int g_shop_unlockRewardDiamond = 0;
inline int g_shop_unlockRewardStamina = 0;
inline int g_shop_unlockRewardEndlessStamina = 0;  // minutes
