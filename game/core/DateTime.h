#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game {

// A date and time with microsecond precision, either in UTC or in the device's time zone. A value of kind
// Unspecified counts as local time, except in ToLocalTime, which treats it as UTC.
class DateTime {
public:
    enum class Kind { Unspecified, Utc, Local };

    DateTime() = default;  // initialized to 0001-01-01 00:00:00
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
             Kind kind = Kind::Unspecified);
    static DateTime FromUnix(std::int64_t seconds);  // the result is in UTC
    static DateTime Now();                           // the result is in the device's time zone
    static DateTime UtcNow();

    // Parses "yyyy-MM-dd HH:mm:ss". Also accepts '/' and 'T' as separators, and dates without a time. Ignores
    // fractions of a second. If the string ends with a time zone, the result is in UTC regardless of `kind`.
    static std::optional<DateTime> Parse(std::string_view text, Kind kind = Kind::Unspecified);

    DateTime ToUniversalTime() const;
    DateTime ToLocalTime() const;        // values of kind Unspecified are converted from UTC
    DateTime WithKind(Kind kind) const;  // returns the same date and time, but marked as `kind`
    DateTime AddSeconds(double seconds) const;
    DateTime AddDays(double days) const { return AddSeconds(days * 86400); }
    DateTime Date() const;  // returns the same day at 00:00:00

    Kind GetKind() const { return kind; }
    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const;
    int Minute() const;
    int Second() const;

    // Formats the date and time. Replaces yyyy, MM, M, dd, d, HH, H, mm and ss with numbers, and MMM with the
    // abbreviated English month name. Copies all other characters.
    std::string ToString(std::string_view pattern = "yyyy/MM/dd HH:mm:ss") const;

    // Compare two values, or return their difference in seconds. Both values must be in the same time zone,
    // because these operators don't convert them.
    friend auto operator<=>(const DateTime& a, const DateTime& b) {
        return a.microseconds <=> b.microseconds;
    }
    friend bool operator==(const DateTime& a, const DateTime& b) { return a.microseconds == b.microseconds; }
    friend double operator-(const DateTime& a, const DateTime& b) {
        return static_cast<double>(a.microseconds - b.microseconds) / 1e6;
    }

    // Returns the time since 0001-01-01 00:00:00 in units of 100 nanoseconds. Doesn't convert local time to
    // UTC.
    std::int64_t Ticks() const { return (microseconds - yearOne) * 10; }
    std::int64_t UnixMicroseconds() const { return ToUniversalTime().microseconds; }

private:
    static constexpr std::int64_t yearOne = -62135596800000000;  // in microseconds since 1970

    std::int64_t microseconds = yearOne;  // since 1970-01-01 00:00:00 in UTC or local time (see `kind`)
    Kind kind = Kind::Unspecified;
};

}  // namespace game
