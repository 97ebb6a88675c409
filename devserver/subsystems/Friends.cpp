// The player's friends among the neighbours, and the mailbox.
#include "devserver/subsystems/Neighbours.h"

namespace devserver {
namespace {

// Answers for the lists of friends and requests and for the mailbox. The player keeps only ids and
// keys; names, pictures and letters are looked up anew for each answer, so changes there show at
// once. Asking for a friendship only adds to a list, and nothing here moves an id on to the
// friends.
constexpr int GiftsADay = 5;

std::string cards(const Player& player, const std::string& name) {
    Texts entries;
    for (const std::string& id : player.ids(name)) {
        const Neighbour n = findNeighbour(player, id);
        entries.push_back(joined('-', n.id, n.name, n.avatar, n.frame, n.mapScore, n.skin, n.likes, 0, n.theme));
    }
    return list('&', entries);
}

Answer friends(Player& player, const Request&) {
    return ok(GiftsADay, cards(player, "friends"), cards(player, "friendsAsked"), cards(player, "friendsAsking"),  // 4
              0, 0, "INVITE" + player.id, 0,                                                                       // 8
              player.text("giftsWaiting"), GiftsADay, player.text("today.giftsSent"));                             // 12
}

Answer askToBeFriends(Player& player, const Request& request) {
    const std::string id = request.text(0);
    if (id.empty() || id == player.id) return fail("没有这个玩家");
    if (player.has("friends", id)) return fail("你们已经是好友了");
    // include tells whether the id was new to the list, so a second request is refused and leaves
    // one entry.
    return player.include("friendsAsked", id) ? ok() : fail("已经发送过申请了");
}

// Unread. Nothing is enclosed, since the game claims nothing from a mail.
Answer mailbox(Player& player, const Request&) {
    Texts mails;
    for (const std::string& key : player.ids("mails")) {
        const Row* const text = findRow("MailInfoLan", key);
        // A key without a letter is skipped, and the numbers come from the letters already listed,
        // so they stay without gaps.
        if (!text) continue;
        // The size of the literal counts its closing zero, so one less leaves 10 characters: the
        // date without the time.
        const std::string sent = dateText(player.number("began")).substr(0, std::size("yyyy-mm-dd") - 1);
        mails.push_back(joined('&', mails.size() + 1, said(text->text("title")), said(text->text("content")), 0, 0,
                               sent, inDays(30), 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, "all"));
    }
    return ok(mails.size(), list('.', mails));
}

// Fills each list, so that all its states can be seen: friends, one asked, one asking, and a gift
// that waits.
void veteran(Player& player) {
    player.set("friends", "1001,1003");
    player.set("friendsAsked", "1004");
    player.set("friendsAsking", "1005");
    player.set("giftsWaiting", "1003");
    player.set("mails", "welcome,sorry");
    player.include("redPoints", "M_20");
}

const Serve served({.replies = {{520, friends}, {524, askToBeFriends}, {140, mailbox}}, .veteran = veteran});

}  // namespace
}  // namespace devserver
