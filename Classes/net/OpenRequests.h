// What the player has asked for and the server hasn't answered yet. Every request that changes what the player has is
// followed here, from its sending until its reply is taken; no window keeps a mark, a queue or a timer of its own.
//
//     void ShopLayout::buy() {
//         if (!isAnswerOwed(this, 980)) requestFor(this, 980, goods.ID, goods.cate, count);
//     }
//     void ShopLayout::update(float) {
//         takeReplies(this, {
//             {.id = 9801,
//              .handle = [this](const Reply& r) { r.ok() ? takePrice(r), sold(r) : tip(r.text(4)); },
//              .unanswered = [this] { openTheButtonAgain(); },
//              .paid = [this](const Reply& r) { sold(r); }},  // the price is off already
//         });
//     }
//
// A reply belongs to the oldest open request of its id, and only who sent that takes it. It knows the arguments.
//
// No reply is not a refusal: the server may have acted. After 30 seconds, at a new link and after a success that is cut
// short the game asks for the states that the request may have changed; so it does when the sender has gone. Nothing is
// ever sent a second time. When the states are there, on whatever scene, the globals hold what the server holds, and
// `Events::StatesRenewed` tells the windows that show them.
//
// The answer is owed until then. Now the sender hears `paid` where the player has less than when asking of what the
// request costs, else `unanswered`; so too where something else may have cost the same meanwhile. Of what costs nothing
// it hears `unanswered` at once. A reply that comes after all is handled like any other, and the states are asked for
// once more; after `paid`, or when nobody waits for it, it is dropped for them.
//
// A state that was asked for, by whatever way, and not told when the link breaks is asked for again on the next. What
// the server says of the town and the stock counts only if it was asked for after the player's last deed there; else it
// is asked for anew.
#pragma once

#include "engine/stage/Node.h"
#include "net/Inbox.h"
#include "net/Message.h"

// Like `request`; the reply is for this node alone. Without a link nothing is sent, and nothing is owed.
template <class... Arguments>
void requestFor(engine::Node* sender, int id, const Arguments&... arguments);

// Whether a request is out, or its reply not taken yet: this node's, or with null anybody's. Where several may be out
// at once, the first argument says which.
bool isAnswerOwed(const engine::Node* sender, int id, const std::string& argument = {});

// Asks the server for these states (200, the player; 306, the shops' progress; 990, the props; ...). They are read on
// whatever scene.
void askForStates(std::initializer_list<int> requests);
void renewStates(const std::vector<int>& requests);  // as after trouble: once for all, and `Events::StatesRenewed`

void renewAfter(const Reply& reply);  // for who can't make anything of a success

namespace openRequests {

// For the link.
void send(engine::Node* sender, int id, const std::string& body);
void sent(int id, const std::string& body);
void unsent(int id, const std::string& body);  // there is no link just now
bool arrived(const std::string& message);      // false: nobody waits for it any more
void linkLost();
void loggedIn();
void forget();
bool canAsk();  // there is a link, and the player is logged in over it

// For the inbox.
bool isFor(const engine::Node* taker, size_t message);
bool isItsTurn(size_t message);
Reply take(size_t message);
bool renewAfter(int reply);  // false: no request that is followed has this reply

void stateWasRead(int reply);  // for who reads the states

}  // namespace openRequests

template <class... Arguments>
void requestFor(engine::Node* sender, int id, const Arguments&... arguments) {
    openRequests::send(sender, id, requestBody(arguments...));
}
