/*
 * Handles a point in time as a count of microseconds since 1970 and a kind, such as UTC or local.
 * Parsing splits text into six numbers, checks them and passes them to the constructor; formatting
 * reads the numbers back from the count through the getters. ToUniversalTime and ToLocalTime shift
 * the count by the device's UTC offset, whereas WithKind changes only the label. The getters take
 * the count as it stands, so a local time yields local numbers.
 */
#include "game/core/DateTime.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <charconv>
#include <chrono>
#include <cmath>
#include <ctime>

namespace game {
namespace {

using namespace std::chrono;

// In microseconds.
constexpr std::int64_t oneSecond = 1'000'000, oneDay = 86400 * oneSecond;

// Rounds down, so that times before 1970 fall on the right day: -1 belongs to December 31, 1969.
sys_days DayOf(std::int64_t microseconds) {
    return floor<days>(sys_time<std::chrono::microseconds>(std::chrono::microseconds(microseconds)));
}

// The remainder is negative for times before 1970. Adding a day brings it into range, so -1
// becomes the last microsecond of a day.
std::int64_t TimeOfDay(std::int64_t microseconds) { return ((microseconds % oneDay) + oneDay) % oneDay; }

// Returns the device's UTC offset at the given UTC time. Both are in microseconds.
std::int64_t UtcOffsetAt(std::int64_t utc) {
    // Rounds down to a whole second. For -1, the time of day leaves 999,999 microseconds, and (-1
    // - 999,999) / 1,000,000 is -1, where a plain division would give 0.
    std::time_t time = (utc - TimeOfDay(utc) % oneSecond) / oneSecond;
    std::tm local{};
    // If the conversion fails, local time is treated as equal to UTC.
    return localtime_r(&time, &local) ? local.tm_gmtoff * oneSecond : 0;
}

// Parses a time zone such as "Z", "+09:00" or "-0330". Returns its UTC offset in microseconds, or
// std::nullopt if the time zone is invalid.
std::optional<std::int64_t> ParseZoneOffset(std::string_view zone) {
    if (zone == "Z") return 0;
    // Reads the first character unchecked, so the zone must not be empty. Parse passes the text
    // from the character it has found.
    const bool isNegative = zone[0] == '-';
    std::string digits(zone.substr(1));
    std::erase(digits, ':');
    if (digits.size() != 2 && digits.size() != 4) return std::nullopt;

    const char* const hoursEnd = digits.data() + 2;
    const char* const minutesEnd = digits.data() + digits.size();
    int hours = 0;
    int minutes = 0;
    const bool hasValidHours = std::from_chars(digits.data(), hoursEnd, hours).ptr == hoursEnd;
    // For "+09" this range is empty. from_chars then returns its start, which is also the end, so
    // the minutes count as valid and stay 0.
    const bool hasValidMinutes = std::from_chars(hoursEnd, minutesEnd, minutes).ptr == minutesEnd;
    if (!hasValidHours || !hasValidMinutes) return std::nullopt;
    // "-0330" gives (3 * 60 + 30) * 60 = 12,600 seconds, negated below.
    const std::int64_t offset = (hours * 60 + minutes) * 60 * oneSecond;
    return isNegative ? -offset : offset;
}

// The numbers of a date and time, from the year to the second. Those that aren't specified are 0.
struct DateTimeParts {
    std::array<int, 6> numbers{};
    std::size_t count = 0;
};

// Returns true for a fraction of a second, such as ".25".
bool IsFraction(std::string_view text) {
    return text.starts_with('.') &&
           std::all_of(text.begin() + 1, text.end(), [](unsigned char c) { return std::isdigit(c); });
}

// Splits text such as "2020/03/15 18:30:00" into its numbers. Returns std::nullopt if it is malformed.
std::optional<DateTimeParts> SplitDateTime(std::string_view text) {
    static constexpr std::string_view separators[] = {"-/", "-/", " T", ":", ":"};  // after each number
    DateTimeParts parts;
    const char* numberStart = text.data();
    const char* const end = numberStart + text.size();
    while (true) {
        // The count doubles as the index of the next number. It stays in range because the loop
        // returns after the sixth.
        int& number = parts.numbers[parts.count];
        const auto [numberEnd, error] = std::from_chars(numberStart, end, number);
        // from_chars accepts a minus sign, so "2020--03" would otherwise give month -3. A
        // separator at the end of the text fails here too, as no number follows it.
        if (error != std::errc() || number < 0) return std::nullopt;
        ++parts.count;
        if (numberEnd == end) return parts;

        const bool isLastNumber = parts.count == parts.numbers.size();
        // The fraction is checked but dropped: "18:30:00.25" on a date gives 18:30:00.
        if (isLastNumber) return IsFraction({numberEnd, end}) ? std::optional(parts) : std::nullopt;
        const std::string_view validSeparators = separators[parts.count - 1];
        if (validSeparators.find(*numberEnd) == validSeparators.npos) return std::nullopt;
        numberStart = numberEnd + 1;
    }
}

std::string WithLeadingZeros(int number, std::size_t minLength) {
    std::string digits = std::to_string(number);
    // Pads but never cuts: 5 with a length of 2 becomes "05", while 2020 with a length of 1 stays
    // "2020".
    if (digits.size() < minLength) digits.insert(0, minLength - digits.size(), '0');
    return digits;
}

// Returns the text for a run of equal characters in a format pattern (see DateTime::ToString).
std::string FormatRun(const DateTime& time, char character, std::size_t length) {
    // Month names are always English, because only the English date formats use them.
    static constexpr const char* shortMonths[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                                  "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    // On March 5, 2020, "yy" gives "20", "MMM" gives "Mar" and "d" gives "5".
    switch (character) {
        case 'y':
            return WithLeadingZeros(length == 2 ? time.Year() % 100 : time.Year(), length);
        case 'M':
            return length == 3 ? shortMonths[time.Month() - 1] : WithLeadingZeros(time.Month(), length);
        case 'd':
            return WithLeadingZeros(time.Day(), length);
        case 'H':
            return WithLeadingZeros(time.Hour(), length);
        case 'm':
            return WithLeadingZeros(time.Minute(), length);
        case 's':
            return WithLeadingZeros(time.Second(), length);
        // Other characters are copied as they are. The six letters above can't be used as literal
        // text in a pattern.
        default:
            return std::string(length, character);
    }
}

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, Kind kind) : kind(kind) {
    sys_days date = std::chrono::year(year) / month / day;
    // The 64-bit factor matters: from January 2038 on, the seconds since 1970 no longer fit in a
    // 32-bit int.
    microseconds =
        (date.time_since_epoch().count() * 86400LL + hour * 3600 + minute * 60 + second) * oneSecond;
}

DateTime DateTime::FromUnix(std::int64_t seconds) {
    DateTime time;
    time.microseconds = seconds * oneSecond;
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
    // A time zone can only follow the time. Before the first colon, a minus sign separates the date's
    // numbers.
    const std::size_t zoneStart = text.find_first_of("Z+-", std::min(text.find(':'), text.size()));
    if (zoneStart != text.npos) {
        const std::optional<std::int64_t> offset = ParseZoneOffset(text.substr(zoneStart));
        // The part before the zone contains no further zone, so this recursion goes only one level
        // deep. The offset is then subtracted: 18:30 at +09:00 becomes 09:30 UTC. The requested
        // kind is ignored, and the result is UTC.
        std::optional<DateTime> time = Parse(text.substr(0, zoneStart), Kind::Utc);
        if (!offset || !time) return std::nullopt;
        time->microseconds -= *offset;
        return time;
    }

    const std::optional<DateTimeParts> parts = SplitDateTime(text);
    if (!parts) return std::nullopt;
    const auto [year, month, day, hour, minute, second] = parts->numbers;
    // Rejects a year alone, a year and month, and an hour without minutes. Missing seconds are 0.
    const bool isComplete = parts->count == 3 || parts->count >= 5;  // a date, or a date and time
    // ok() rejects days that the month doesn't have, such as February 30.
    const bool isValidDate = year >= 1 && year <= 9999 && (std::chrono::year(year) / month / day).ok();
    const bool isValidTime = hour <= 23 && minute <= 59 && second <= 59;
    if (!isComplete || !isValidDate || !isValidTime) return std::nullopt;
    return DateTime(year, month, day, hour, minute, second, kind);
}

DateTime DateTime::ToUniversalTime() const {
    DateTime time = *this;
    time.kind = Kind::Utc;
    if (kind == Kind::Utc) return time;
    // The offset depends on the UTC time, which must therefore be estimated first.
    const std::int64_t estimatedUtc = microseconds - UtcOffsetAt(microseconds);
    // Suppose the offset changes from +1 to +2 hours at 01:00 UTC. Local 01:30 is first looked up
    // as if it were UTC, which gives +2 and an estimate of 23:30. The offset there is +1, so the
    // result is 00:30 UTC.
    time.microseconds = microseconds - UtcOffsetAt(estimatedUtc);
    return time;
}

DateTime DateTime::ToLocalTime() const {
    DateTime time = *this;
    time.kind = Kind::Local;
    // A time that is already local keeps its count, or the offset would be added twice.
    if (kind != Kind::Local) time.microseconds = microseconds + UtcOffsetAt(microseconds);
    return time;
}

DateTime DateTime::WithKind(Kind newKind) const {
    DateTime time = *this;
    time.kind = newKind;
    return time;
}

DateTime DateTime::AddSeconds(double seconds) const {
    DateTime time = *this;
    // Rounds to the nearest microsecond; negative seconds go back in time.
    time.microseconds += std::llround(seconds * 1e6);
    return time;
}

DateTime DateTime::Date() const {
    DateTime time = *this;
    // Gives midnight on the clock that the count already follows, so a local time yields local
    // midnight.
    time.microseconds -= TimeOfDay(microseconds);
    return time;
}

int DateTime::Year() const { return static_cast<int>(year_month_day(DayOf(microseconds)).year()); }
int DateTime::Month() const { return static_cast<unsigned>(year_month_day(DayOf(microseconds)).month()); }
int DateTime::Day() const { return static_cast<unsigned>(year_month_day(DayOf(microseconds)).day()); }
int DateTime::Hour() const { return static_cast<int>(TimeOfDay(microseconds) / (3600 * oneSecond)); }
// 18:30 is minute 1110 of the day, and 1110 % 60 is 30.
int DateTime::Minute() const { return static_cast<int>(TimeOfDay(microseconds) / (60 * oneSecond) % 60); }
int DateTime::Second() const { return static_cast<int>(TimeOfDay(microseconds) / oneSecond % 60); }

std::string DateTime::ToString(std::string_view pattern) const {
    std::string text;
    while (!pattern.empty()) {
        const char character = pattern.front();
        // Splits "yyyy/MM" into runs of 4, 1 and 2. For the last run the search finds nothing and
        // returns npos, which min turns into the remaining length.
        const std::size_t runLength = std::min(pattern.find_first_not_of(character), pattern.size());
        text += FormatRun(*this, character, runLength);
        pattern.remove_prefix(runLength);
    }
    return text;
}

}  // namespace game
