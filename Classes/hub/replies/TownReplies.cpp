// The player's town, the one that is visited, and the shop that comes next.
#include "frame/globals/Social.h"
#include "frame/globals/TownMap.h"
#include "hub/replies/Readers.h"
#include "map/rules/MapString.h"

void readOwnTown(const Reply& reply) { g_mapInfo = Map_translateServerMsgToClass(reply.fields()); }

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
