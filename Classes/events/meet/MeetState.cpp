/*
 * Turns the server's colon-separated reply into the player's and the server's progress, and back
 * into text. readTables() has to run before read(), because targets from the tables decide which
 * tasks are done and which gifts can be claimed. After that assist() and claim() change the
 * numbers in place, and writtenInto() puts them into a reply text again. Gifts have the numbers 1
 * to 4 and the purchasable steps follow from 5, all kept in the one claimedList.
 */
#include "events/meet/MeetState.h"

#include <algorithm>

#include "data/Table.h"
#include "frame/basics/Strings.h"
#include "net/Message.h"

namespace {

using Reward = MeetInTown_reward;
using Assist = MeetInTown_task;
using Single = MeetInTown_singleReward;

// Positions in the reply, counted from 0. Server is 3 and ClaimedField 4; FieldCount comes to 15.
enum Field { User = 2, Server, ClaimedField, Points = 12, Total = 14, FieldCount };
// Where each task's progress stands, by task index; the reply doesn't keep them in order.
constexpr int progressFields[] = {7, 13, 6};
// Leaves room below the int limit, so that adding one to a count can't overflow.
constexpr int LargestCount = 1'000'000'000;

const Table<Reward> readMeetInTown_rewardInfo{{"ID", &Reward::ID},           {"target", &Reward::target},
                                              {"diamond", &Reward::diamond}, {"gold", &Reward::gold},
                                              {"stamina", &Reward::stamina}, {"staminaLast", &Reward::staminaLast},
                                              {"items", &Reward::items},     {"skin", &Reward::skin}};
const Table<Assist> readMeetInTown_taskInfo{{"ID", &Assist::ID}, {"target", &Assist::target}, {"des", &Assist::des}};
const Table<Single> readMeetInTown_singleRewardInfo{{"ID", &Single::ID},
                                                    {"singlePoints", &Single::singlePoints},
                                                    {"diamond", &Single::diamond},
                                                    {"tile", &Single::tile}};

// Pads a short reply with "0" up to 15 fields, so every Field position can be indexed.
std::vector<std::string> fieldsOf(const std::string& text) {
    std::vector<std::string> fields = utils::strSplit(text, ":");
    fields.resize(FieldCount, "0");
    return fields;
}

int countOf(const std::string& text) { return std::clamp(table::toInt(text), 0, LargestCount); }

// Tables count their IDs from 1, indexes from 0. A missing record comes back with ID 0, which is
// what read() tests for.
template <class T>
T recordAt(const RefList<T>& records, int index) {
    const auto found = findBy(records, &T::ID, index + 1);
    return found ? *found : T{};
}

}  // namespace

void MeetState::readTables() {
    rewardInfos = readMeetInTown_rewardInfo("MeetIntown_reward.json");
    taskInfos = readMeetInTown_taskInfo(languageFile("MeetIntown_task"));
    singleRewardInfos = readMeetInTown_singleRewardInfo("MeetIntown_singleReward.json");
}

void MeetState::read(const std::string& text) {
    // Starts afresh, as the loop below only ever raises the step.
    singleRewardStep = Gifts + 1;
    giftStates = {};
    if (text.empty()) {
        taskProgress = {1, 2, 3};
        taskDone = {true, false, true};
        assistTotal = 55000;
        giftStates = {Unreached, Claimable, Claimed, Claimable};
        return;
    }
    const std::vector<std::string> fields = fieldsOf(text);
    myPoints = countOf(fields[Points]);
    assistTotal = countOf(fields[Total]);
    claimedList = fields[ClaimedField];
    for (int i = 0; i < Tasks; ++i) {
        taskProgress[i] = countOf(fields[progressFields[i]]);
        // Without the ID check a task missing from the table would count as done, its target being
        // 0.
        taskDone[i] = task(i).ID != 0 && taskProgress[i] >= task(i).target;
    }
    // The step is one past the highest number claimed: "1,3" leaves it at 5, "1,5,6" makes it 7.
    for (const std::string& number : utils::strSplit(claimedList, ","))
        singleRewardStep = std::max(singleRewardStep, countOf(number) + 1);
    for (int i = 0; i < Gifts; ++i) {
        if (gift(i).ID != 0 && assistTotal >= gift(i).target)
            giftStates[i] = utils::listHas(claimedList, std::to_string(i + 1)) ? Claimed : Claimable;
    }
}

// Fields that aren't set here pass through as they came, so the result can be read again by
// read().
std::string MeetState::writtenInto(const std::string& text) const {
    if (text.empty()) return text;
    std::vector<std::string> fields = fieldsOf(text);
    fields[User] = g_userID;
    fields[Server] = "1";
    fields[ClaimedField] = claimedList;
    fields[Points] = std::to_string(myPoints);
    fields[Total] = std::to_string(assistTotal);
    for (int i = 0; i < Tasks; ++i) fields[progressFields[i]] = std::to_string(taskProgress[i]);
    return utils::strVecJoin(fields, ":");
}

MeetInTown_reward MeetState::gift(int index) const { return recordAt(rewardInfos, index); }
MeetInTown_task MeetState::task(int index) const { return recordAt(taskInfos, index); }

// Step 5 is the record with ID 1, step 6 that with ID 2.
std::shared_ptr<Single> MeetState::offer() const {
    return findBy(singleRewardInfos, &Single::ID, singleRewardStep - Gifts);
}

bool MeetState::canBuyOffer() const { return offer() && myPoints >= offer()->singlePoints; }

// The gifts stand at equal distances whatever their targets. With first targets of 100 and 300, a
// total of 200 is halfway along the first of three stretches: 0.5 / 3, about 0.17.
float MeetState::fill() const {
    const float total = float(assistTotal);
    if (assistTotal < gift(0).target) return 0;
    for (int next = 1; next < Gifts; ++next) {
        const float low = float(gift(next - 1).target), high = float(gift(next).target);
        // This condition also implies high > low, so the division is never by zero.
        if (low <= total && total < high) return (float(next - 1) + (total - low) / (high - low)) / (Gifts - 1);
    }
    return 1;
}

// Trades one target's worth of progress for a point and keeps the rest: 7 with a target of 3
// leaves 4. taskDone stays as it was read.
void MeetState::assist(int index) {
    if (index >= Tasks || taskProgress[index] < task(index).target) return;
    taskProgress[index] -= task(index).target;
    ++myPoints;
}

// A number already in the list changes nothing, so points aren't taken twice for the same step.
void MeetState::claim(int number) {
    if (number < 1 || utils::listHas(claimedList, std::to_string(number))) return;
    claimedList += "," + std::to_string(number);
    if (number <= Gifts) {
        giftStates[number - 1] = Claimed;
    } else if (offer() && number == singleRewardStep) {
        // The price must be taken before the step advances, because offer() looks it up by the
        // step.
        myPoints -= offer()->singlePoints;
        ++singleRewardStep;
    }
}
