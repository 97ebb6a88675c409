// Which activities run, and how the player stands in them.
#include "frame/basics/Strings.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Social.h"
#include "frame/player/Ownership.h"
#include "hub/HubCodes.h"
#include "hub/replies/Readers.h"

namespace {

using Texts = std::vector<std::string>;

// A record with more or fewer parts is skipped, which makes the fixed indices up to 7 valid.
constexpr size_t ActivityParts = 8;
constexpr size_t StampCells = 9;
constexpr const char* WholeWeek = "1,1,1,1,1,1,1";

// The sign-in event says which story task opens it; until then it may hold back all that opens by itself.
void findUnlockTask() {
    for (const std::string& record : g_serverActivityInfo) {
        const Texts parts = utils::strSplit(record, ".");
        if (parts.size() != ActivityParts) continue;
        g_activityUnlockTaskID = parts[5];
        if (utils::safeStoi(parts[0], -1) != Activity::SignInEvent) continue;

        if (utils::safeStoi(parts[7], -1) == 1 && !taskFinish(g_activityUnlockTaskID)) {
            g_rankWindowAppear = true;
            // Also drops what readActivities has just put in the queue, along with anything left
            // from before.
            g_mainRemainAppearActivity.clear();
        }
        return;
    }
}

// With today's own sign-in done: the event's, or the rankings.
void chooseArrivalWindow() {
    // The branches are tried in order, and at most one window is asked for. An open sign-in event
    // comes first; the rankings come last, and only if nothing else is waiting in the queue.
    const bool complete = g_activitySignedStatus == WholeWeek, unlocked = taskFinish(g_activityUnlockTaskID);
    if (g_activityTodaysigned == "0" && !complete && unlocked && !g_finishSign) {
        g_openSpecificLayout = OpenLayout::SignInEvent;
    } else if (complete || unlocked) {
        const auto waiting = std::ranges::find(g_mainRemainAppearActivity, std::to_string(Activity::SignInEvent));
        // The event has nothing to offer on this arrival, so it must not open from the queue
        // either.
        if (waiting != g_mainRemainAppearActivity.end()) g_mainRemainAppearActivity.erase(waiting);
    } else if (!taskFinish(StoryTask::Arrivals)) {
        g_rankWindowAppear = true;
    } else if (g_mainRemainAppearActivity.empty()) {
        g_openSpecificLayout = OpenLayout::RankChange;
        g_main_rankShield = true;
    }
}

}  // namespace

void readActivities(const Reply& reply) {
    g_serverAppearActivityID = listIn(reply.text(4));
    g_serverActivityInfo = listIn(reply.text(5));
    // The exchange runs only if the reply has a list. A "0" therefore doesn't use up the single
    // chance to fill the queue, and later lists are not queued again.
    if (reply.text(4) != "0" && !std::exchange(g_remainLimt, true)) {
        g_mainRemainAppearActivity.insert(g_mainRemainAppearActivity.end(), g_serverAppearActivityID.begin(),
                                          g_serverAppearActivityID.end());
    }
    // Has to follow the filling of the queue, which it may empty.
    findUnlockTask();
}

void readDailySignIn(const Reply& reply) {
    g_signedStatus = reply.text(4);
    g_today_signed = reply.text(5);
    const bool stillToSign = g_signedStatus != WholeWeek && g_today_signed == "0" && taskFinish(StoryTask::Arrivals);
    // While the daily sign-in is still to be done, the exchange is skipped, so the choice is kept
    // for a later reply. After that it is made just once.
    if (!stillToSign && !std::exchange(g_dailySignFinish, true)) chooseArrivalWindow();
    // Set last, as chooseArrivalWindow offers the sign-in event only while this is still false.
    g_finishSign = true;
}

void readEventSigned(const Reply& reply) {
    g_activityTodaysigned = "1";
    g_activitySignedStatus = reply.text(4);
    credit(g_player_diamond, reply.text(6));
    credit(g_player_gold, reply.text(9));
}

void readFoodCollector(const Reply& reply) {
    Texts progress;
    // The order of the fields here is their order in the joined text, so whatever splits it again
    // depends on it.
    for (const size_t field : {6, 7, 9, 4, 8, 12}) progress.push_back(reply.text(field));

    const std::string stamped = reply.text(5) == "0" ? "" : reply.text(5);  // a digit a cell
    Texts marks(StampCells, "0");
    for (const char cell : stamped) {
        // Digit 1 marks the first cell: "259" gives 0-1-0-0-1-0-0-0-1 and a count of 3. Other
        // characters mark nothing, which keeps the index within the nine cells, but they do add to
        // the count below.
        if (cell >= '1' && cell <= '9') marks[cell - '1'] = "1";
    }
    g_foodCollectorInfo =
        utils::strVecJoin({utils::strVecJoin(progress, "-"), utils::strVecJoin(marks, "-"), reply.text(13),
                           reply.text(10), std::to_string(stamped.size()), reply.text(11)},
                          ";");
}
