#include "sample/server/Clock.h"

#include <cstdlib>

#include "game/core/DateTime.h"

namespace sample {

using game::DateTime;

namespace {

constexpr int daysPerWeek = 7;

std::int64_t ToUnix(const DateTime& time) { return time.UnixMicroseconds() / 1000000; }

DateTime DateOf(std::int64_t time) { return DateTime::FromUnix(time).ToLocalTime().Date(); }

// Returns the number of the day, starting at 0 on 1 January 1970.
int DayNumberOf(std::int64_t time) {
    return static_cast<int>(ToUnix(DateOf(time).WithKind(DateTime::Kind::Utc)) / secondsPerDay);
}

DateTime MondayOf(std::int64_t time) {
    constexpr int firstMonday = 4;
    return DateOf(time).AddDays(-((DayNumberOf(time) - firstMonday) % daysPerWeek));
}

}  // namespace

std::int64_t Now() { return ToUnix(DateTime::UtcNow()) + clockOffset; }

// The clocks may change within a day or week, so its end isn't always the same time after its start.
std::int64_t StartOfDay(std::int64_t time) { return ToUnix(DateOf(time)); }
std::int64_t EndOfDay(std::int64_t time) { return ToUnix(DateOf(time).AddDays(1)) - 1; }
std::int64_t StartOfWeek(std::int64_t time) { return ToUnix(MondayOf(time)); }
std::int64_t EndOfWeek(std::int64_t time) { return ToUnix(MondayOf(time).AddDays(daysPerWeek)) - 1; }
int DaysBetween(std::int64_t from, std::int64_t to) { return DayNumberOf(to) - DayNumberOf(from); }
bool IsSamePeriod(std::int64_t start, std::int64_t otherStart) {
    return std::abs(start - otherStart) < secondsPerDay / 2;
}

std::string FormatDate(std::int64_t time) { return DateTime::FromUnix(time).ToString("yyyy-MM-dd HH:mm:ss"); }

std::int64_t ParseDate(std::string_view date) {
    auto time = DateTime::Parse(date, DateTime::Kind::Utc);
    return time ? ToUnix(*time) : 0;
}

}  // namespace sample
