// Who the player is and what the player has.
#include "frame/basics/Json.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Channel.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Social.h"
#include "frame/globals/Story.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Activities.h"
#include "frame/services/AdManager.h"
#include "frame/services/GameHelper.h"
#include "hub/replies/Readers.h"
#include "net/Message.h"

namespace {

// Held in 64 bits so that the sums in credit and the limits in milliseconds are worked out without
// overflowing an int.
constexpr std::int64_t Most = std::numeric_limits<int>::max();
constexpr double LargestDecimal = 1e9;  // is shown as a whole number, and must fit into one

// One row of playerNumbers: which field goes into which global, and what the global gets when the
// field holds no number.
struct Number {
    size_t field;
    int& global;
    int unreadable = 0;
};

struct Text {
    size_t field;
    std::string& global;
};

const Text playerTexts[] = {
    {4, g_player_name},
    {5, g_player_shopOpened},
    {12, g_player_MapAreaOpened},
    {23, g_player_usingPet},
};

// Reply 2001 is let through from 31 fields on, so the rows above field 30 can meet a reply that
// does not have their field.
const Number playerNumbers[] = {
    {6, g_player_stars},
    {7, g_player_gold},
    {8, g_player_diamond},
    {11, g_player_allStars},
    {13, g_player_tool},
    {15, g_player_bankGold},
    {16, g_maxStamina},
    {17, g_player_allHardStar},
    {18, g_player_greet},
    {19, g_player_todayPurchaseStaminaTime},
    {25, g_player_challengeCombo, -1},
    {26, g_player_challenge, -1},
    {27, g_player_freeChangeNameTime},
    {30, g_player_monthRechargeMoney},
    // Older servers end here.
    {31, g_player_colorfulStars},
    {32, g_player_extraRewardTime},
    {34, g_player_lottoTicket_free},
    {35, g_player_coloredName},
    {36, g_player_shopScore},
    {37, g_player_appearance},
    {39, g_gacha_exchangePoint},
    {40, g_player_staminaInBottle},
};

// The finite check comes first because clamp would let a NaN through. "1e12" comes out as 1e9, and
// text that is no number as 0.
double decimal(const std::string& text) {
    const double number = utils::toDouble(text).value_or(0);
    return std::isfinite(number) ? std::clamp(number, -LargestDecimal, LargestDecimal) : 0;
}

// The text is read as a long and limited before the cast: 3000000000 becomes 2147483647 instead of
// wrapping to a negative time.
int milliseconds(const std::string& text) { return int(std::clamp(utils::toLong(text).value_or(0), -Most, Most)); }

// What the server counts for one unit of money.
int partsOfMoney() {
    // A field of 20000 is therefore 2, 20 or 200 units of money, depending on the version and the
    // channel.
    if (isInternationalVersion()) return 10000;
    return GameHelper::getChannelId() == Channel::Yyb ? 1000 : 100;
}

// The global is written before the event goes out, so a handler that reads it finds the new value.
// An unchanged value sends nothing.
template <class Value>
void announceIfNew(Value& global, const Value& value, const char* event) {
    if (std::exchange(global, value) != value) dispatchEvent(event);
}

void reportRole() {
    rapidjson::Document role = utils::createJson();
    utils::addString(role, "roleId", g_userID);
    utils::addString(role, "roleName", g_player_name);
    utils::addString(role, "serverName", "default");
    utils::addString(role, "serverId", std::to_string(g_serverID));
    GameHelper::reportUserGameInfo(utils::jsonToString(role));
}

}  // namespace

void readPlayer(const Reply& reply) {
    // The name is written here, before reportRole at the end reads it.
    for (const Text& text : playerTexts) text.global = reply.text(text.field);
    for (const Number& number : playerNumbers) number.global = reply.integer(number.field, number.unreadable);
    g_player_stamina = float(decimal(reply.text(9)));
    // Whole seconds only: 1999 milliseconds become 1. The endless time below stays in
    // milliseconds.
    g_player_nextStaminaRestoreSec = milliseconds(reply.text(10)) / 1000;
    g_endLess_staminaRemainTime = milliseconds(reply.text(28));
    g_endLess_power = g_endLess_staminaRemainTime > 0;
    g_player_rechargeMoney = float(decimal(reply.text(14)) / partsOfMoney());
    g_visit_todayLike = listIn(reply.text(20));
    AdManager::getInstance()->setRestTimes(reply.integer(33));

    announceIfNew(g_player_usingAvatar, reply.text(21), Events::AvatarChange);
    announceIfNew(g_player_usingAvatarFrame, reply.text(22), Events::AvatarFrameChange);
    announceIfNew(g_player_usingSkin, reply.text(24), Events::SkinChange);
    // Field 38 may be missing from a shorter reply, and "0" then stands in for it.
    announceIfNew(g_player_usingProfileTheme, reply.size() > 38 ? reply.text(38) : "0", Events::ProfileThemeChange);
    // The present score is its own fallback, so an unreadable field neither changes it nor sends
    // the event.
    announceIfNew(g_player_mapScore, reply.integer(29, g_player_mapScore), Events::MapScoreChange);
    // The flag is taken down as it is read, so one request for a report leads to one report.
    if (std::exchange(needReportGameInfo, false)) reportRole();
}

void readOwnedLooks(const Reply& reply) {
    g_player_ownedSkin = reply.text(4);
    g_player_ownedAvatar = reply.text(5);
    g_player_ownedAvatarFrame = reply.text(6);
}

// The role is not reported here: the flag makes the next readPlayer do it.
void readNewName(const Reply& reply) {
    g_player_name = reply.text(4);
    needReportGameInfo = true;
}

void readStoredStamina(const Reply& reply) {
    const rapidjson::Document now = reply.json();
    // A missing number comes back as -1, and the checks below then leave its global alone, so the
    // reply may carry just one of the two.
    const int stamina = utils::getInt(now, "stamina", -1), stored = utils::getInt(now, "staminaPool", -1);
    // An int near its maximum would round up to 2147483648 as a float and no longer fit when cast
    // back for display. 1e9 is exact in a float.
    if (stamina >= 0) g_player_stamina = float(std::min<double>(stamina, LargestDecimal));
    if (stored >= 0) g_player_staminaInBottle = stored;
}

void readRedPoints(const Reply& reply) { g_main_redPoint = listIn(reply.text(4)); }

void readAchievements(const Reply& reply) {
    // The row for 10021 lets in any reply with at least one field, so status and length have to be
    // checked here.
    if (!reply.ok() || reply.size() < 7) return;
    g_playerAchTaskInfo = reply.text(4);
    g_playerAchFinished = reply.text(5);
    g_playerAchRewarded = reply.text(6);
}

std::vector<std::string> listIn(const std::string& field) {
    return field == "0" ? std::vector<std::string>() : utils::strSplit(field, ",");
}

// The amount is limited to the room left under the int maximum: a balance of 2147483600 takes only
// 47 of "100". Negative amounts add nothing. A negative balance counts as 0 when the room is
// worked out, which keeps the upper limit within an int.
int credit(int& balance, const std::string& amount) {
    const int added = int(std::clamp<std::int64_t>(utils::safeStoi(amount, 0), 0, Most - std::max(balance, 0)));
    balance += added;
    return added;
}
