/*
 * Checks countdowns, local dates and the hours in which minors may play against a clock that
 * stands still. The fixture sets zone and clock before a test and goes back to UTC and real time
 * after it, as the zone belongs to the whole process. Some tests then move the clock themselves.
 */
#include "frame/basics/Time.h"

#include <cstdlib>

#include "data/LanguageTexts.h"
#include "engine/base/Clock.h"
#include "frame/globals/Screens.h"
#include "frame/player/Activities.h"

using namespace utils;

namespace {

constexpr std::int64_t Now = 1674180000;  // 2023-01-20 02:00:00 UTC

// A device in a zone eight hours east, whose clock stands at `Now`.
class Time : public testing::Test {
  protected:
    // In TZ a minus means east. The 0.9 shows that parts of a second are dropped: otherwise 86400
    // s ahead would be 86399.1 and count as no day.
    Time() { setZone("CST-8"), wallclock::set(Now + 0.9); }
    ~Time() override { wallclock::useRealTime(), setZone("UTC0"); }
    static void setZone(const char* zone) { setenv("TZ", zone, 1), tzset(); }
};

}  // namespace

TEST_F(Time, LeftIsShownInWholeUnits) {
    const std::pair<int, const char*> cases[] = {{59, "0天0小时0分"},
                                                 {3661, "0天1小时1分"},
                                                 {86400 + 7500, "1天2小时5分"},
                                                 {0, "0天0小时0分"},
                                                 {-(86400 + 3660), "-1天-1小时-1分"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(getTimeToNowDHM(Now + seconds, "天", "小时", "分"), text);

    // Cut toward zero on both sides: -86399 s is 0 days, not -1.
    const std::pair<int, int> days[] = {{86399, 0}, {86400, 1}, {-86399, 0}, {-90000, -1}};
    for (const auto& [seconds, count] : days) EXPECT_EQ(getTimeToNowD(Now + seconds), count);
    // The distance to the clock must not overflow at either end, or the sign would flip.
    EXPECT_GT(getTimeToNowD(INT64_MAX), 1'000'000);
    EXPECT_LT(getTimeToNowD(INT64_MIN), -1'000'000);
}

TEST_F(Time, DatesAreTheDevicesOwn) {
    EXPECT_EQ(strToTimeStamp("2023-01-20-10-00"), Now);
    EXPECT_EQ(strToTimeStamp("2022-12-51-10-00"), Now);  // runs over into January
    EXPECT_EQ(formatTimestamp(Now * 1000 + 999), "2023-01-20 10:00:00");
    EXPECT_EQ(formatTimestamp(0), "1970-01-01 08:00:00");

    // Now is 10:00 in this zone, so 14 hours later is midnight, and a second less is still the
    // 20th.
    wallclock::set(Now + 14 * 3600 - 1);
    EXPECT_EQ(getLocalDate(), "20230120");
    wallclock::set(Now + 14 * 3600);
    EXPECT_EQ(getLocalDate(), "20230121");
}

TEST_F(Time, NoDateIsTheBeginningOfTime) {
    for (const char* text : {"", "2023-01-20", "2023-x-20-10-00", "99999999999-1-1-1-1", "2023-1-1-1-2147483647"})
        EXPECT_EQ(strToTimeStamp(text), 0) << text;
}

TEST_F(Time, MinorsPlayFromEightToNineOnWeekendsAndListedHolidays) {
    const auto dates = [](std::initializer_list<descriptionClass> list) {
        RefList<descriptionClass> dates;
        for (const descriptionClass& date : list) dates.push_back(std::make_shared<descriptionClass>(date));
        return dates;
    };
    // The number is the month and the text the day: "23" is listed for February, so January 23, a
    // Monday, stays closed, while the 24th is open. The 28th is a Saturday, but taken out.
    g_weekendUnableToEnter = dates({{1, "28"}});
    g_weekdaysAbleToEnter = dates({{1, "24"}, {2, "23"}});
    for (const auto& [moment, able] : {std::pair{"2023-01-20-20-00", true},  // a Friday
                                       {"2023-01-20-19-59", false},
                                       {"2023-01-22-20-59", true},
                                       {"2023-01-22-21-00", false},
                                       {"2023-01-28-20-30", false},
                                       {"2023-01-23-20-30", false},
                                       {"2023-01-24-20-30", true}}) {
        wallclock::set(double(strToTimeStamp(moment)));
        EXPECT_EQ(getUserAbleToEnter(), able) << moment;
    }
    g_weekendUnableToEnter.clear(), g_weekdaysAbleToEnter.clear();
}
