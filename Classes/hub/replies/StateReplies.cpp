/*
 * Sorts each state reply by its id to the function that reads it. A table gives every id a check
 * on status and field count, a reader that fills globals or hands the reply to a model, and a rule
 * for reporting. readStateReply finds the row, runs the check, and calls the reader only if it
 * passes; then it reports and tells openRequests. Readers index into the fields on the strength of
 * that check, so a row's count and its reader have to be changed together.
 */
#include "hub/replies/StateReplies.h"

#include "engine/base/Log.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"
#include "hub/replies/Readers.h"
#include "net/Dispatcher.h"
#include "net/OpenRequests.h"
#include "net/SharedReplies.h"
#include "net/models/GachaModel.h"
#include "net/models/GoodsModel.h"
#include "net/models/RankModel.h"
#include "net/models/UrlModel.h"

namespace {

// --- Which replies can be read --------------------------------------------------------------------------------------

template <size_t Fields = 2>
bool granted(const Reply& reply) {
    return reply.ok() && reply.size() >= Fields;
}

// These two whatever the status.
template <size_t Fields>
bool atLeast(const Reply& reply) {
    return reply.size() >= Fields;
}

template <size_t Fields>
bool exactly(const Reply& reply) {
    return reply.size() == Fields;
}

template <size_t Fields>
bool grantedExactly(const Reply& reply) {
    return reply.ok() && reply.size() == Fields;
}

// readOwnTown compares field 5 with the map it knows and has no fallback for it, so a reply
// without a usable map number is stopped here.
bool namesItsMap(const Reply& reply) { return granted<7>(reply) && reply.integer(5, -1) >= 0; }

// --- Readers that are too small for a name of their own ------------------------------------------------------------

template <std::string& Global, size_t Field = 4>
void keep(const Reply& reply) {
    Global = reply.text(Field);
}

template <std::vector<std::string>& Global>
void keepAll(const Reply& reply) {
    // Needs at least four fields, or the range would start past the end. With exactly four the
    // list becomes empty; the seven of reply 10171 give three entries.
    Global.assign(reply.fields().begin() + 4, reply.fields().end());
}

template <int& Count, std::string& Claimed>
void keepFestival(const Reply& reply) {
    Count = reply.integer(4, -1);
    Claimed = reply.text(5);
}

template <class Model, void (Model::*Parse)(const Reply&)>
void handTo(const Reply& reply) {
    (Model::getInstance()->*Parse)(reply);
}

void readEventSignIn(const Reply& reply) {
    g_activitySignedStatus = reply.text(4);
    g_activityTodaysigned = reply.text(5);
}

// For a reply that carries nothing to keep but still has to be known, checked and reported.
void nothing(const Reply&) {}

// Always reports a reply that failed its check as well, WhenRead only one that was read. Never
// reports nothing from here.
enum class Report { Always, WhenRead, Never };

// The id without its last digit is the number that is reported: 2001 counts as 200, 10141 as 1014.
struct StateReply {
    int id;
    bool (*isReadable)(const Reply&);
    void (*read)(const Reply&);
    Report report = Report::Always;
};

// rowOf takes the first row with a matching id, so a second row for the same id would never be
// reached.
constexpr StateReply stateReplies[] = {
    // The player
    {2001, granted<31>, readPlayer},
    {1111, granted<7>, readOwnedLooks, Report::WhenRead},
    {1121, granted<5>, keep<g_player_ownedPets>, Report::WhenRead},
    {10141, granted<5>, keep<g_player_ownedCustomer>},
    {10211, granted<5>, keep<g_player_ownedProfileTheme>, Report::WhenRead},
    {9901, atLeast<1>, receiveItems, Report::Never},  // judges and reports by itself
    {8801, granted<5>, readRedPoints},
    {10021, atLeast<1>, readAchievements, Report::Never},
    {4411, granted, nothing},

    // Levels
    {3021, granted<5>, readLevelDefinitions},
    {3061, atLeast<5>, readLevelProgress},
    {3131, granted<5>, readLevelRanks},
    {7201, granted<7>, readChallenge},

    // The town
    {1081, namesItsMap, readOwnTown},
    {4111, granted<6>, readStock},
    {6071, exactly<9>, readNextShop, Report::Never},

    // Other players
    {1401, granted, readMail},
    {5201, granted<15>, readFriends},
    {9201, atLeast<1>, readRankings},
    {10201, granted, handTo<RankModel, &RankModel::parseRewardData>},

    // Activities
    {8881, granted<5>, readActivities},
    {9231, exactly<6>, readDailySignIn},
    {8891, granted<4>, keepAll<g_activityDailySignRewardStr>},
    {8901, granted<6>, readEventSignIn},
    {8911, grantedExactly<12>, readEventSigned, Report::Never},
    {8921, granted<14>, readFoodCollector},
    {8001, granted, [](const Reply& reply) { g_meetInTownInfo = reply.whole(); }},
    {8061, granted<5>, [](const Reply& reply) { g_share_isGotWeeklyReward = reply.integer(4, -1); }, Report::WhenRead},
    {9001, granted<6>, keepFestival<g_iceCream_partNum, g_iceCream_finishBase>},
    {10151, granted<6>, keepFestival<g_foodFestival_partNum, g_foodFestival_finishBase>},
    {10171, exactly<7>, keepAll<g_foodFestivalRewardInfo>},

    // Goods
    {5001, granted<5>, readAdPlaces},
    {9621, granted<10>, readRecharges},
    {8991, granted, handTo<GachaModel, &GachaModel::parsePlayerData>},
    {9961, granted, handTo<GachaModel, &GachaModel::parsePoolData>},
    {10101, granted, handTo<GoodsModel, &GoodsModel::parseTimeLimitGoodsData>},
    {10181, granted, handTo<GoodsModel, &GoodsModel::parseServerGoodsData>},
    {10251, granted, handTo<UrlModel, &UrlModel::parseData>},
};

const StateReply* rowOf(int id) {
    const auto found = std::ranges::find(stateReplies, id, &StateReply::id);
    return found == std::end(stateReplies) ? nullptr : found;
}

}  // namespace

bool isStateReply(int id) { return rowOf(id); }

// An id without a row returns false before anything is touched. The same result for a known id
// means that its check failed, and the report may still have gone out.
bool readStateReply(const Reply& reply) {
    const StateReply* const row = rowOf(reply.id());
    if (!row) return false;

    const bool readable = row->isReadable(reply);
    if (readable) {
        row->read(reply);
    } else {
        log::debug("1031 server read error: reply %d", row->id);
    }
    // Comes after the reader, so the status does not change before the globals are filled.
    if (row->report == Report::Always || (readable && row->report == Report::WhenRead))
        changeServerMsgStatus(row->id / 10);
    // Also done for a reply that failed its check, whatever its report rule.
    openRequests::stateWasRead(row->id);
    return readable;
}
