#include "game/ui/MenuUtility.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "game/core/TextManager.h"
#include "tests/game/core/GameFixture.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

class MenuUtilityTime : public GameFixture {
protected:
    ~MenuUtilityTime() { SetZone("UTC0"); }
    static void SetZone(const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
    }
};

TEST_F(MenuUtilityTime, ConvertsServerDatesToTheDevicesTimeZone) {
    struct {
        const char* serverZone;  // hours ahead of UTC
        const char* deviceZone;  // a POSIX time zone, in which DEV-1 is one hour ahead of UTC
        const char* time;
    } cases[] = {{.serverZone = "9", .deviceZone = "DEV-1", .time = "2018/04/01 04:00:00"},
                 {.serverZone = "9", .deviceZone = "DEV-9", .time = "2018/04/01 12:00:00"},
                 {.serverZone = "0", .deviceZone = "DEV+5", .time = "2018/04/01 07:00:00"}};

    TextManager::Instance().DicTexts = {{"COMMON_DATETIME_MDHM", "MM/dd HH:mm"}};
    for (auto [serverZone, deviceZone, time] : cases) {
        SCOPED_TRACE(deviceZone);
        SetTable("m_config",
                 std::string("[{Id: 1, ConfigKey: 'SERVER_TIMEZONE', Value: '") + serverZone + "'}]");
        SetZone(deviceZone);

        auto converted = MenuUtility::ConvertServerTimeToClientTime("2018/04/01 12:00:00");
        ASSERT_TRUE(converted);
        EXPECT_EQ(converted->ToString(), time);
        EXPECT_EQ(converted->GetKind(), DateTime::Kind::Local);
        EXPECT_EQ(MenuUtility::GetDateText("2018/04/01 12:00:00"), converted->ToString("MM/dd HH:mm"));
    }

    // A time zone in the date has precedence.
    EXPECT_EQ(MenuUtility::ConvertServerTimeToClientTime("2018-04-01T12:00:00+09:00")->ToString(),
              "2018/03/31 22:00:00");
    EXPECT_FALSE(MenuUtility::ConvertServerTimeToClientTime("soon"));

    EXPECT_TRUE(MenuUtility::HasPassed("2018/04/01 12:00:00"));
    EXPECT_FALSE(MenuUtility::HasPassed("9018/04/01 12:00:00"));
    EXPECT_FALSE(MenuUtility::HasPassed(""));
}

// If the clocks of the server and the device differ, the client follows the server's. In this test, the
// device's clock is always correct.
TEST_F(MenuUtilityTime, CurrentTimeFollowsTheServersClock) {
    SetTable("m_config", "[{Id: 1, ConfigKey: 'SERVER_TIMEZONE', Value: '9'}]");
    SetZone("DEV-1");
    constexpr int hour = 3600;
    constexpr const char *noZone = "", *utc = "Z";
    struct {
        double serverOffset;    // server time minus correct time, in seconds
        const char* zone;       // time zone suffix of the server's time
        double seconds;         // duration of the request
        double expectedOffset;  // expected difference between CurrentTime and the device's clock, in seconds
    } cases[] = {
        // serverOffset, zone, seconds, expectedOffset
        {-15000, noZone, 0, -15000},      // the server's clock is 15,000 s slow; the client follows it
        {600, noZone, 0, 600},            // the server's clock is 600 s fast; the client follows it
        {592, noZone, 10, 600},           // the server's clock is 592 to 602 s fast; the offset stays 600
        {570, noZone, 10, 580},           // the server's clock is 570 to 580 s fast; the offset drops to 580
        {0, noZone, 0, 0},                // server and device clocks are correct
        {8 * hour, utc, 0, 8 * hour},     // the server's clock is 8 hours fast; UTC with the suffix Z
        {0, utc, 0, 0},                   // server and device clocks are correct; UTC with the suffix Z
        {-9 * hour + 40, noZone, 0, 40},  // the server sends UTC, but without the suffix Z
    };

    for (auto [serverOffset, zone, seconds, expectedOffset] : cases) {
        const double zoneOffset = zone == noZone ? 9 * hour : 0;
        MenuUtility::SyncServerTime(
            DateTime::UtcNow().AddSeconds(serverOffset + zoneOffset).ToString("yyyy-MM-ddTHH:mm:ss") + zone,
            seconds, {});
        EXPECT_NEAR(MenuUtility::CurrentTime() - DateTime::Now(), expectedOffset, 2) << serverOffset;
    }

    // If the device's clock is fast by exactly the server's UTC offset (nine hours), its UTC time equals the
    // server's local time. The client must then use the HTTP date to detect the error.
    const DateTime correctTime = DateTime::UtcNow().AddSeconds(-9 * hour);
    MenuUtility::SyncServerTime(correctTime.AddSeconds(9 * hour).ToString(), 0, correctTime);
    EXPECT_NEAR(MenuUtility::CurrentTime() - DateTime::Now(), -9 * hour, 2);

    MenuUtility::SyncServerTime(correctTime.ToString(), 0, correctTime);
    EXPECT_NEAR(MenuUtility::CurrentTime() - DateTime::Now(), -9 * hour, 2);

    MenuUtility::SyncServerTime(DateTime::UtcNow().ToString() + "Z", 0, {});  // resets the offset
}

TEST_F(MenuUtilityTime, FormatsTheRemainingTime) {
    TextManager::Instance().DicTexts = {{"COMMON_DATE_YMD", "yyyy/MM/dd"},
                                        {"COMMON_REMAINING_TIME_HOURS", "{0} h"},
                                        {"COMMON_REMAINING_TIME_MINUTES", "{0} min"},
                                        {"COMMON_REMAINING_TIME_SECONDS", "{0} s"}};
    using enum MenuUtility::ExpirationStatus;
    constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;
    struct {
        double seconds;  // remaining time
        MenuUtility::ExpirationStatus status;
        const char* text;
    } cases[] = {
        {.seconds = -minute, .status = Expired, .text = "2026/05/10"},
        {.seconds = 0, .status = Expired, .text = "2026/05/10"},
        {.seconds = minute - 1, .status = Soon, .text = "59 s"},
        {.seconds = hour - 1, .status = Soon, .text = "59 min"},
        {.seconds = 1.5 * hour, .status = Soon, .text = "1 h"},
        {.seconds = day - 1, .status = Soon, .text = "23 h"},
        {.seconds = day, .status = Normal, .text = "2026/05/10"},
    };

    const DateTime expiry(2026, 5, 10, 12);
    for (auto [seconds, status, text] : cases) {
        const DateTime now = expiry.AddSeconds(-seconds);
        EXPECT_EQ(MenuUtility::GetRemainingTimeStatus(expiry, now), status) << seconds;
        EXPECT_EQ(MenuUtility::IsRemainingTime(expiry, now), seconds > 0) << seconds;
        EXPECT_EQ(MenuUtility::GetRemainingTimeText(expiry, now), text) << seconds;
    }
}

}  // namespace
