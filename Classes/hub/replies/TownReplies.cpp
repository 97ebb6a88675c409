// The player's town, the one that is visited, and the shop that comes next.
#include "frame/globals/Social.h"
#include "frame/globals/TownMap.h"
#include "hub/replies/Readers.h"
#include "map/MapWork.h"
#include "map/rules/TownOnServer.h"

// The town that the game has already stays as the player has arranged it. What the server says while it may still be
// changing something says nothing: it will be asked again.
void readOwnTown(const Reply& reply) {
    const RefList<mapInfo> told = Map_translateServerMsgToClass(reply.fields());
    const bool isHere = !g_mapInfo.empty() && townOnServer.map == reply.integer(5);
    if (isHere && MapWork::isOut()) return townOnServer.forget();
    if (!isHere && !g_mapInfo.empty() && townOnServer.save != TownOnServer::NotDue) return;  // the hub asks once more

    if (!isHere) {
        // With a save of the other town on its way, nobody knows what is left in stock.
        if (isAnswerOwed(nullptr, MapWork::Save)) townOnServer.stock.reset();
        townOnServer = {.map = reply.integer(5), .stock = townOnServer.stock};
    }
    townOnServer.town = reply.text(6);
    isHere ? takeMarks(g_mapInfo, told) : void(g_mapInfo = told);
}

void readStock(const Reply& reply) {
    if (isAnswerOwed(nullptr, MapWork::Save)) return townOnServer.forget();
    townOnServer.stock = reply.text(5);
    if (g_mapInfo.empty()) g_player_tiles = reply.text(5);
    if (const auto left = townOnServer.stockBeside(countTiles(g_mapInfo))) g_player_tiles = *left;
}

void readVisitedTown(const Reply& reply) {
    g_otherPlayer_mapInfo = Map_translateServerMsgToClass(reply.fields());
    g_isVisitOtherTown = true;
    g_map_friendAreaOpened = reply.text(7);
    g_visit_friendName = reply.text(8);
    g_visit_likeNum = reply.integer(9, -1);
    g_visit_starNum = reply.integer(10, -1);
    if (reply.size() > 11) g_visit_mapScore = reply.integer(11);
}

void readNextShop(const Reply& reply) {
    g_shop_unlockStar = reply.integer(4, -1);
    g_shop_unlockRewardGold = reply.integer(5, -1);
    g_shop_unlockRewardDiamond = reply.integer(6, -1);
    g_shop_unlockRewardStamina = reply.integer(7, -1);
    g_shop_unlockRewardEndlessStamina = reply.integer(8, -1);
}
