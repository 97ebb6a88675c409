/*
 * Answers whether an activity is open, which dates to print for it, whether a record suits the
 * build's channel, and whether the clock stands inside the permitted playing hour. Activity
 * questions go through periodOf, which searches the server's entries anew at each call, so a
 * changed list counts at once. An unknown activity gives empty texts, which the callers turn into
 * "closed" or "00.00".
 */
#include "frame/player/Activities.h"

#include "data/LanguageTexts.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Time.h"
#include "frame/globals/Build.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Screens.h"
#include "frame/services/GameHelper.h"

namespace {

struct Period {
    std::string start;  // as utils::strToTimeStamp reads it
    std::string end;
};

// An activity comes as "7.1.2024-05-01-10-00.2024-12-31-23-59", perhaps with more behind.
Period periodOf(int activity) {
    for (const std::string& entry : g_serverActivityInfo) {
        const std::vector<std::string> fields = SplitString(entry, ".");
        // Dates hold dashes inside, so cutting at the dots leaves them whole: the example gives id
        // "7", a field that isn't used here, the start and the end.
        if (fields.size() >= 4 && utils::safeStoi(fields[0], -1) == activity) return {fields[2], fields[3]};
    }
    return {};
}

std::string dateText(const std::string& time, bool withYear) {
    const std::vector<std::string> parts = SplitString(time, "-");
    if (parts.size() < 3) return "00.00";
    return (withYear ? parts[0] + "." : "") + parts[1] + "." + parts[2];
}

}  // namespace

bool isChannelMatch(std::string_view channels) {
    return channels == "0" || channels == "all" || utils::listHas(channels, GameHelper::getChannelId());
}

bool isDomesticChannel() { return utils::listHas("cn,yyb,dev,Qarv,huawei,xiaomi,vivo,oppo", g_areaCode); }
bool isInternationalVersion() { return g_areaCode == "hk"; }

bool isActivityOpening(int activity) {
    if (g_serverActivityInfo.empty()) return true;
    const std::string end = periodOf(activity).end;
    // An empty end means that periodOf found no entry, so it is tested before it is read as a
    // time.
    return !end.empty() && utils::getNow() <= utils::strToTimeStamp(end);
}

std::string getActivityStartDate(int activity, bool withYear) { return dateText(periodOf(activity).start, withYear); }
std::string getActivityEndDate(int activity, bool withYear) { return dateText(periodOf(activity).end, withYear); }

bool getUserAbleToEnter() {
    constexpr int Hour = 20;
    const std::tm now = wallclock::localDate();
    // tm_mon counts from 0, while the records hold the month from 1 in their ID and the day in
    // their name.
    const int month = now.tm_mon + 1;
    log::debug("今日 %i %i %i", month, now.tm_mday, now.tm_hour);
    const auto isListedIn = [&](const RefList<descriptionClass>& dates) {
        return std::ranges::any_of(
            dates, [&](const auto& date) { return date->ID == month && utils::toInt(date->name) == now.tm_mday; });
    };
    // Friday, Saturday and Sunday: tm_wday is 5, 6 and 0. On these days a listed date closes the
    // hour, on the others a listed date opens it. No year is compared.
    const bool weekend = now.tm_wday == 0 || now.tm_wday >= 5;
    return now.tm_hour == Hour && (weekend ? !isListedIn(g_weekendUnableToEnter) : isListedIn(g_weekdaysAbleToEnter));
}

std::string replaceFontByLanCode(std::string_view font, int languageCode) {
    if (languageCode == 0) return std::string(font);
    return languageCode == 4 ? "Gugi-Regular.ttf" : "未来圆SC-Bold.ttf";
}
