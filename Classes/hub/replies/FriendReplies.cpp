// Mail, friends and rankings.
#include "data/MailInfoDataMgr.h"
#include "frame/basics/Fields.h"
#include "frame/basics/Time.h"
#include "frame/globals/Social.h"
#include "frame/player/Activities.h"
#include "hub/replies/Readers.h"
#include "net/models/FriendLayout_UI_friendInfoClass.h"
#include "net/models/RankModel.h"
#include "net/models/mailInfoClass.h"

namespace {

using Parts = std::vector<std::string>;
using Mail = mailInfoClass;
using Friend = FriendLayout_UI_friendInfoClass;

// Counted from the end of the reply and before the filter, so fewer may remain once mailFrom has
// refused some.
constexpr size_t MailsKept = 100;
constexpr size_t MailParts = 17;  // the channels may follow
// The tables below also name positions 6 to 8, which an accepted entry may lack.
constexpr size_t FriendParts = 6;

const Fields<Mail> mailFields{
    {0, &Mail::id},       {1, &Mail::title},        {2, &Mail::content},         {3, &Mail::note},   {4, &Mail::items},
    {5, &Mail::date},     {6, &Mail::expiry},       {7, &Mail::state},           {8, &Mail::tiles},  {9, &Mail::gold},
    {10, &Mail::diamond}, {11, &Mail::stamina},     {12, &Mail::endlessStamina}, {13, &Mail::cloth}, {14, &Mail::pet},
    {15, &Mail::avatar},  {16, &Mail::avatarFrame},
};

// Position 5 is left out, because only some of the lists give it a meaning; what differs from list
// to list is passed to playersIn as a second table.
const Fields<Friend> ofEveryPlayer{
    {0, &Friend::userID},   {1, &Friend::nickname},      {2, &Friend::avatar},      {3, &Friend::avatarFrame},
    {4, &Friend::mapScore}, {6, &Friend::profileNumber}, {7, &Friend::coloredName},
};
const Fields<Friend> ofFriend{{5, &Friend::profileText}, {8, &Friend::theme}};
const Fields<Friend> ofSentRequest{{7, &Friend::theme}};

// Null for one that is broken, has expired or isn't meant for this build.
std::shared_ptr<Mail> mailFrom(const std::string& entry) {
    const Parts parts = utils::strSplit(entry, "&");
    // Exactly 17 parts means a mail for every channel. Only when there are more is index 17 read,
    // and it must then match this build's channel.
    if (parts.size() < MailParts || (parts.size() > MailParts && !isChannelMatch(parts[MailParts]))) return nullptr;

    Mail mail{.id = -1, .state = -1, .gold = -1, .diamond = -1};
    mailFields.fill(parts, mail);
    // The expiry is in milliseconds, the clock in seconds: "5000" is gone as soon as the clock
    // shows 5. An expiry that can't be read counts as 0 and so as long past.
    if (utils::getNow() >= utils::toLong(mail.expiry).value_or(0) / 1000) return nullptr;

    if (isInternationalVersion()) {
        // In this version the title arrives as an id into the local mail texts; without an entry
        // there the mail is dropped.
        const auto words = MailInfoDataMgr::getInstance()->getDataById(mail.title);
        if (!words) return nullptr;
        mail.title = words->title;
        mail.content = words->content;
    }
    return std::make_shared<Mail>(std::move(mail));
}

RefList<Friend> playersIn(const std::string& list, const Fields<Friend>& own) {
    RefList<Friend> players;
    for (const std::string& entry : utils::strSplit(list, "&")) {
        const Parts parts = utils::strSplit(entry, "-");
        // This also turns a bare "0" into an empty list, as it has just one part.
        if (parts.size() < FriendParts) continue;
        Friend& player = *players.emplace_back(std::make_shared<Friend>());
        ofEveryPlayer.fill(parts, player);
        own.fill(parts, player);
    }
    return players;
}

RefList<Friend> idsIn(const std::string& list) {
    RefList<Friend> players;
    // Needed here, since any text would do as an id and "0" would otherwise become a player.
    if (list == "0" || list == "undefined") return players;
    for (const std::string& id : utils::strSplit(list, ",")) players.push_back(std::make_shared<Friend>(Friend{id}));
    return players;
}

// A ranking may come behind its name and a ".".
std::string withoutName(const std::string& ranking) {
    const Parts parts = utils::strSplit(ranking, ".");
    // "stars.5-6" becomes "5-6". A text with no "." or with several is returned whole.
    return parts.size() == 2 ? parts[1] : ranking;
}

}  // namespace

void readMail(const Reply& reply) {
    g_player_totalMail.clear();
    const Parts entries = utils::strSplit(reply.text(5), ".");
    // The min keeps the unsigned subtraction from wrapping round: 130 entries start at 30, while
    // 40 entries start at 0.
    for (size_t i = entries.size() - std::min(entries.size(), MailsKept); i < entries.size(); ++i) {
        if (auto mail = mailFrom(entries[i])) g_player_totalMail.push_back(std::move(mail));
    }
}

void readFriends(const Reply& reply) {
    g_friend_sendTime = reply.integer(4, -1);
    g_friend_friendClass = playersIn(reply.text(5), ofFriend);
    g_friend_requestClass = playersIn(reply.text(6), ofSentRequest);
    // A "0" leaves the earlier applications in place, whereas the friends and the sent requests
    // are replaced by each reply.
    if (reply.text(7) != "0") g_friend_applyFriendClass = playersIn(reply.text(7), ofFriend);
    // "undefined" stands for no news, so the earlier points are kept; the receive time below is
    // treated alike.
    if (reply.text(8) != "undefined") g_friend_point = reply.integer(8, -1);
    g_friend_inviteCode = reply.text(10);
    g_friend_invitationUsed = reply.text(11) != "0";
    g_friend_receiveClass = idsIn(reply.text(12));
    if (reply.text(13) != "undefined") g_friend_receiveTime = reply.integer(13, -1);
    g_friend_sendClass = idsIn(reply.text(14));
}

void readRankings(const Reply& reply) {
    // The model gets every reply, even a failed or short one; the check after it protects only the
    // texts below.
    RankModel::getInstance()->parseData(reply);
    if (!reply.ok() || reply.size() < 8) return;
    g_greetRankInfo = withoutName(reply.text(4));
    g_starRankInfo = withoutName(reply.text(5));
    g_challengeRankInfo = withoutName(reply.text(6));
    g_hardStarRankInfo = withoutName(reply.text(7));
    // The ninth field is optional; without it the earlier map score ranking stays.
    if (reply.size() > 8) g_mapScoreRankInfo = withoutName(reply.text(8));
}
