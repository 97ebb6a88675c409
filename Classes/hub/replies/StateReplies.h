// The replies that tell the player's state: reading one fills the globals and the models, and needs no scene.
//
//     loadFixedTables();
//     for (const serverMsgSentCls& asked : startupRequests()) ... readStateReply(Reply(answer));
#pragma once

#include "net/Inbox.h"

bool isStateReply(int id);

// False, and nothing written, for one that is refused, too short or of another kind. The loading screen hears of it
// either way, so that it never waits for what has come.
bool readStateReply(const Reply& reply);
