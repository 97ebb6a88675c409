/*
 * Asks the server for past draws, turns the text of its reply into records that replace the kept
 * list, and only then runs the caller's callback to show them. Records are split at dots, their
 * fields at ampersands. The reply handler captures this object, so the object must outlive it.
 */
#include "gacha/LottoRecords.h"

#include "engine/base/Clock.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Time.h"
#include "net/OpenRequests.h"
#include "net/models/GoodsModel.h"

namespace {

constexpr int Records = 1019;
constexpr double Rest = 10;  // seconds

// Without the unreadable ones.
std::vector<LottoRecord> parseLottoRecords(const std::string& text, bool withPools) {
    const size_t first = withPools ? 1 : 0;
    std::vector<LottoRecord> records;
    for (const std::string& record : utils::strSplit(text, ".")) {
        const std::vector<std::string> parts = utils::strSplit(record, "&");
        // With pools the prize lies in parts 1 to 3 and the time in part 4, so five parts are
        // needed. The size test must come first; it also covers the prize fields read below.
        const std::optional<std::int64_t> time =
            parts.size() > first + 3 ? utils::toLong(parts[first + 3]) : std::nullopt;
        if (!time) continue;
        records.push_back({GoodsModel::parseRewardItem(parts[first], parts[first + 1], parts[first + 2]),
                           withPools ? utils::toInt(parts[0]).value_or(0) : 0, *time});
    }
    return records;
}

}  // namespace

// The ten seconds count from the request, not from the reply: after 4 seconds the held list is
// shown at once, after 12 it is asked for anew.
void LottoRecords::open(Node& window, const Show& show) { wallclock::now() - _askedAt < Rest ? show() : renew(window); }

void LottoRecords::renew(Node& window) {
    _askedAt = wallclock::now();
    requestFor(&window, Records);
}

ReplyHandler LottoRecords::reply(bool withPools, Show show) {
    const auto read = [this, withPools, show = std::move(show)](const Reply& reply) {
        _list = parseLottoRecords(reply.text(4), withPools);
        show();
    };
    return {.id = 10191, .handle = read, .fields = 2};
}

void createRecordItemLayout(const Canvas& list, const LottoRecord& record, Color color) {
    const Canvas c(list.panel("recordItemLayout", {.height = 0.05f, .width = 0.743f}));
    c.text("prizeLabel",
           record.prize.num >= 2 ? GoodsModel::getCountedRewardName(record.prize)
                                 : GoodsModel::getRewardName(record.prize),
           {.at = {0.134f, 0.025f}, .height = 0.04f, .color = color, .shrink = 0.26f});
    c.text("timeLabel", utils::formatTimestamp(record.time), {.at = {0.515f, 0.026f}, .height = 0.04f, .color = color});
}
