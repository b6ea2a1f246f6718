#include "game/core/DateTime.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <chrono>
#include <cmath>
#include <ctime>

namespace game {
namespace {

using namespace std::chrono;

constexpr std::int64_t second = 1'000'000, day = 86400 * second;

sys_days DayOf(std::int64_t microseconds) {
    return floor<days>(sys_time<std::chrono::microseconds>(std::chrono::microseconds(microseconds)));
}

std::int64_t TimeOfDay(std::int64_t microseconds) { return ((microseconds % day) + day) % day; }

// Returns the device's UTC offset at the given UTC time. Both are in microseconds.
std::int64_t UtcOffsetAt(std::int64_t utc) {
    std::time_t time = (utc - TimeOfDay(utc) % second) / second;
    std::tm local{};
    return localtime_r(&time, &local) ? local.tm_gmtoff * second : 0;
}

// Parses a time zone such as "Z", "+09:00" or "-0330". Returns its UTC offset in microseconds, or
// std::nullopt if the time zone is invalid.
std::optional<std::int64_t> ParseZoneOffset(std::string_view zone) {
    if (zone == "Z") return 0;
    std::string digits(zone.substr(1));
    std::erase(digits, ':');
    int hours = 0, minutes = 0;
    const char *middle = digits.data() + std::min<std::size_t>(2, digits.size()),
               *end = digits.data() + digits.size();
    const bool isValidLength = digits.size() == 2 || digits.size() == 4;
    if (!isValidLength || std::from_chars(digits.data(), middle, hours).ptr != middle ||
        std::from_chars(middle, end, minutes).ptr != end)
        return std::nullopt;
    return (hours * 60 + minutes) * (zone[0] == '-' ? -60 : 60) * second;
}

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, Kind kind) : kind(kind) {
    sys_days date = std::chrono::year(year) / month / day;
    microseconds =
        (date.time_since_epoch().count() * 86400LL + hour * 3600 + minute * 60 + second) * 1'000'000;
}

DateTime DateTime::FromUnix(std::int64_t seconds) {
    DateTime time;
    time.microseconds = seconds * second;
    time.kind = Kind::Utc;
    return time;
}

DateTime DateTime::UtcNow() {
    DateTime time;
    time.microseconds =
        duration_cast<std::chrono::microseconds>(system_clock::now().time_since_epoch()).count();
    time.kind = Kind::Utc;
    return time;
}

DateTime DateTime::Now() { return UtcNow().ToLocalTime(); }

std::optional<DateTime> DateTime::Parse(std::string_view text, Kind kind) {
    const auto zone = text.find_first_of("Z+-", std::min(text.find(':'), text.size()));
    if (zone != text.npos) {
        const auto offset = ParseZoneOffset(text.substr(zone));
        auto time = Parse(text.substr(0, zone), Kind::Utc);
        if (!offset || !time) return std::nullopt;
        time->microseconds -= *offset;
        return time;
    }
    int parts[6] = {0, 0, 0, 0, 0, 0};
    int count = 0;
    const char *at = text.data(), *end = at + text.size();
    while (count < 6) {
        auto read = std::from_chars(at, end, parts[count]);
        if (read.ec != std::errc() || parts[count] < 0) return std::nullopt;
        ++count;
        at = read.ptr;
        if (at == end) break;
        static constexpr std::string_view separators[] = {"-/", "-/", " T", ":", ":", ""};
        if (count == 6) {
            if (*at != '.' || !std::all_of(at + 1, end, [](unsigned char c) { return std::isdigit(c); }))
                return std::nullopt;
            break;
        }
        if (separators[count - 1].find(*at) == std::string_view::npos) return std::nullopt;
        ++at;
    }
    auto date = year(parts[0]) / parts[1] / parts[2];
    bool isComplete = count == 3 || count >= 5;
    if (!isComplete || !date.ok() || parts[0] < 1 || parts[0] > 9999 || parts[3] > 23 || parts[4] > 59 ||
        parts[5] > 59)
        return std::nullopt;
    return DateTime(parts[0], parts[1], parts[2], parts[3], parts[4], parts[5], kind);
}

DateTime DateTime::ToUniversalTime() const {
    DateTime time = *this;
    time.kind = Kind::Utc;
    if (kind == Kind::Utc) return time;
    time.microseconds = microseconds - UtcOffsetAt(microseconds - UtcOffsetAt(microseconds));
    return time;
}

DateTime DateTime::ToLocalTime() const {
    DateTime time = *this;
    time.kind = Kind::Local;
    if (kind != Kind::Local) time.microseconds = microseconds + UtcOffsetAt(microseconds);
    return time;
}

DateTime DateTime::As(Kind value) const {
    DateTime time = *this;
    time.kind = value;
    return time;
}

DateTime DateTime::AddSeconds(double seconds) const {
    DateTime time = *this;
    time.microseconds += std::llround(seconds * 1e6);
    return time;
}

DateTime DateTime::Date() const {
    DateTime time = *this;
    time.microseconds -= TimeOfDay(microseconds);
    return time;
}

int DateTime::Year() const { return static_cast<int>(year_month_day(DayOf(microseconds)).year()); }
int DateTime::Month() const { return static_cast<unsigned>(year_month_day(DayOf(microseconds)).month()); }
int DateTime::Day() const { return static_cast<unsigned>(year_month_day(DayOf(microseconds)).day()); }
int DateTime::DayOfWeek() const { return static_cast<int>(weekday(DayOf(microseconds)).c_encoding()); }
int DateTime::Hour() const { return static_cast<int>(TimeOfDay(microseconds) / (3600 * second)); }
int DateTime::Minute() const { return static_cast<int>(TimeOfDay(microseconds) / (60 * second) % 60); }
int DateTime::Second() const { return static_cast<int>(TimeOfDay(microseconds) / second % 60); }

// Month names for the format MMM. They are always English, because only the English date formats use MMM.
constexpr const char* shortMonths[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                       "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};

std::string DateTime::ToString(std::string_view pattern) const {
    std::string text;
    for (std::size_t i = 0; i < pattern.size();) {
        char c = pattern[i];
        std::size_t runLength = std::min(pattern.find_first_not_of(c, i), pattern.size()) - i;
        int value;
        switch (c) {
            case 'y':
                value = runLength == 2 ? Year() % 100 : Year();
                break;
            case 'M':
                if (runLength == 3) {
                    text += shortMonths[Month() - 1];
                    i += runLength;
                    continue;
                }
                value = Month();
                break;
            case 'd':
                value = Day();
                break;
            case 'H':
                value = Hour();
                break;
            case 'm':
                value = Minute();
                break;
            case 's':
                value = Second();
                break;
            default:
                text.append(runLength, c);
                i += runLength;
                continue;
        }
        std::string digits = std::to_string(value);
        if (digits.size() < runLength) digits.insert(0, runLength - digits.size(), '0');
        text += digits;
        i += runLength;
    }
    return text;
}

}  // namespace game
