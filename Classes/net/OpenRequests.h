// A reply goes to who asked. Several windows can buy (980), start a level (301), buy stamina (963), draw (897) or ask
// for their draws (1019), also one over the other, and the reply doesn't say whose it is.
//
//     void ShopLayout::buy() {
//         if (!isAnswerOwed(this, 980)) requestFor(this, 980, goods.ID, goods.cate, count);
//     }
//     void ShopLayout::update(float) {
//         takeReplies(this, {
//             {9801, [this](const Reply& r) { if (r.ok()) paid(r.askedNumber(0), r.askedNumber(2)); }},
//             {9641, ...},  // ordinary replies, as ever
//         });
//     }
//
// Each reply, whatever its status, ends the oldest open request of its id. Where that sender has left the stage, the
// reply is dropped and the player's balances and props are asked for again. A new link forgets what was open.
#pragma once

#include "engine/stage/Node.h"
#include "net/Inbox.h"
#include "net/Message.h"

// Like `request`; the reply is for this node alone, and knows the arguments.
template <class... Arguments>
void requestFor(engine::Node* sender, int id, const Arguments&... arguments);

// Like `takeReplies`; of the replies to the five requests above it takes this node's own and no others.
void takeReplies(const engine::Node* sender, std::initializer_list<ReplyHandler> handlers);

// Whether a request is out, or its reply not taken yet: this node's, or with null anybody's.
bool isAnswerOwed(const engine::Node* sender, int id);

namespace openRequests {

// For the link. A request without a sender keeps its place in the queue too; its reply goes to the inbox.
void send(engine::Node* sender, int id, const std::string& body);
void sent(int id);
bool deliver(const std::string& message);  // false: it is nobody's own
void dropUnclaimed();
void forget();

}  // namespace openRequests

template <class... Arguments>
void requestFor(engine::Node* sender, int id, const Arguments&... arguments) {
    openRequests::send(sender, id, requestBody(arguments...));
}
