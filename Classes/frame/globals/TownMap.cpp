/*
 * Defines the state of the player's town, of a visited town and of the map editor, next to lists
 * that describe tiles and the map's behaviour. ofPlayer registers the first group, together with
 * simple values declared in the header, so forgetPlayer() also ends a visit or an edit that was
 * under way. The descriptive lists are left alone and need no second loading.
 */
#include "frame/globals/TownMap.h"

#include "frame/globals/PerPlayer.h"

RefList<mapInfo> g_mapInfo;
// Kept across players, as are g_mapTileSets, g_renovatedTileLocationInfo, g_garbageInfo,
// g_mapMoveScaleInfo and g_UI_animationTimeInfo. Note that g_map_garbage, despite the similar
// name, is reset.
RefList<tileClass> g_tileProperties;
RefList<itemBagClass> g_mapTileSets;
std::string g_player_tiles;
std::string g_player_stockTiles = "0";
RefList<decorateTileInfo> g_player_decorateTile;
std::vector<std::string> g_playerOwnedDecoTiles;
std::string g_player_MapAreaOpened = "1";
std::vector<std::string> g_map_currentMapUnlockShopID;
RefList<renovatedTileLocationInfo> g_renovatedTileLocationInfo;
RefList<garbageInfo> g_garbageInfo;
std::vector<std::string> g_map_garbage;
RefList<mapMoveScaleInfo> g_mapMoveScaleInfo;
RefList<UIAnimationTimeInfo> g_UI_animationTimeInfo;
std::vector<std::string> g_mapPersonName;
std::vector<int> g_currentSpecialPerson;
std::vector<std::string> g_other_mapPersonName;
RefList<mapInfo> g_otherPlayer_mapInfo;
std::string g_map_friendAreaOpened = "0";
std::string g_dismantleChooseUniqueID;
// Does not own the tile: lock() it and test the result before use, since the tile may have been
// destroyed meanwhile.
std::weak_ptr<mapTileClass> g_dismantleBuild_choosenTile;

// Runs after all definitions above, so the copy of g_dismantleBuild_choosenTile is an empty
// pointer and assigning it back drops the chosen tile.
const PerPlayer ofPlayer(g_map_currentID, g_mapInfo, g_player_tiles, g_player_stockTiles, g_player_decorateTile,
                         g_playerOwnedDecoTiles, g_player_MapAreaOpened, g_map_currentMapUnlockShopID, g_map_garbage,
                         g_mapPersonName, g_mapPersonIndex, g_currentSpecialPerson, g_other_mapPersonName,
                         g_other_mapPersonIndex, g_otherPlayer_mapInfo, g_map_friendAreaOpened, g_isVisitOtherTown,
                         g_exitOtherPlayerMap, g_map_currentPosition, g_mapScaleFactor, g_mapLayout_autoMove,
                         g_mapLayout_autoMove_tileID, g_mapLayout_autoMove_x, g_mapLayout_autoMove_y,
                         g_map_clostBtnTouchEnable, g_showTouchTileEditMode, g_mainScene_UI, g_map_mapEditVisible,
                         g_isEditorLayoutShowAll, g_mapLayout_btnType, g_layout_specialCode, g_map_isShop,
                         g_mapChooseTile, g_map_changeNumTileID, g_map_isReturnChangeNum, g_map_beginIsFilp,
                         g_map_beginAnchorPoint, g_wordMap, g_dismantleChooseTileID, g_dismantleChooseTileType,
                         g_dismantleChooseUniqueID, g_dismantleBuild_choosenTile, g_shop_unlockStar,
                         g_shop_unlockRewardGold, g_shop_unlockRewardDiamond, g_shop_unlockRewardStamina,
                         g_shop_unlockRewardEndlessStamina);
