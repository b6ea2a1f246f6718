#include "sample/server/Clock.h"

#include "game/core/DateTime.h"

namespace sample {

using game::DateTime;

std::int64_t Now() { return DateTime::UtcNow().UnixMicroseconds() / 1000000 + clockOffset; }

std::int64_t StartOfDay(std::int64_t time) { return time - time % secondsPerDay; }

std::int64_t StartOfWeek(std::int64_t time) {
    constexpr std::int64_t firstMonday = 4 * secondsPerDay;
    return time - (time - firstMonday) % (7 * secondsPerDay);
}

std::string FormatDate(std::int64_t time) { return DateTime::FromUnix(time).ToString("yyyy-MM-dd HH:mm:ss"); }

std::int64_t ParseDate(std::string_view date) {
    auto time = DateTime::Parse(date, DateTime::Kind::Utc);
    return time ? time->UnixMicroseconds() / 1000000 : 0;
}

}  // namespace sample
