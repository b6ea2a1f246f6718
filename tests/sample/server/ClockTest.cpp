#include "sample/server/Clock.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

using namespace sample;

namespace {

// Daily missions, login bonuses and offers follow the player's calendar, even if a day has only 23 hours.
TEST(Clock, DaysAndWeeksBeginAtTheMidnightOfThePlayer) {
    const char* zone = getenv("TZ");
    const std::string zoneBefore = zone ? zone : "";
    setenv("TZ", "Europe/Rome", 1);  // an hour ahead of UTC, from 29 March 2026 two hours
    tzset();

    const std::int64_t sunday = ParseDate("2026-03-29 21:30:00");
    EXPECT_EQ(FormatDate(StartOfDay(sunday)), "2026-03-28 23:00:00");
    EXPECT_EQ(FormatDate(EndOfDay(sunday)), "2026-03-29 21:59:59");
    EXPECT_EQ(FormatDate(StartOfWeek(sunday)), "2026-03-22 23:00:00");
    EXPECT_EQ(EndOfWeek(sunday), EndOfDay(sunday));
    const std::int64_t monday = sunday + 3600;
    EXPECT_EQ(StartOfWeek(monday), EndOfWeek(sunday) + 1);
    EXPECT_EQ(DaysBetween(sunday, monday), 1);

    zone ? setenv("TZ", zoneBefore.c_str(), 1) : unsetenv("TZ");
    tzset();
}

}  // namespace
