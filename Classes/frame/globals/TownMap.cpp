#include "frame/globals/TownMap.h"

RefList<mapInfo> g_mapInfo;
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
std::weak_ptr<mapTileClass> g_dismantleBuild_choosenTile;
