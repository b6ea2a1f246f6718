#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game {

// A date and time of day to the microsecond, in universal time or in the device's time zone. Unless it is
// marked as universal it counts as the device's.
class DateTime {
public:
    enum class Kind { Unspecified, Utc, Local };

    DateTime() = default;  // the first of January of the year 1
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
             Kind kind = Kind::Unspecified);
    static DateTime FromUnix(std::int64_t seconds);  // universal
    static DateTime Now();                           // of the device
    static DateTime UtcNow();

    // A date in the form "yyyy-MM-dd HH:mm:ss", '/' and 'T' allowed, with or without the time of day; parts
    // of a second are left out. One that names its zone behind the time is universal, whatever the kind.
    static std::optional<DateTime> Parse(std::string_view text, Kind kind = Kind::Unspecified);

    DateTime ToUniversalTime() const;
    DateTime ToLocalTime() const;  // a time of no kind is taken as universal here
    DateTime As(Kind kind) const;  // the same digits, read as another kind
    DateTime AddSeconds(double seconds) const;
    DateTime AddDays(double days) const { return AddSeconds(days * 86400); }
    DateTime Date() const;  // without the time of day

    Kind GetKind() const { return kind; }
    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfWeek() const;  // 0 is Sunday
    int Hour() const;
    int Minute() const;
    int Second() const;

    // yyyy, MM, M, dd, d, HH, H, mm, ss stand for their numbers, MMM for a short English name, everything
    // else for itself.
    std::string ToString(std::string_view pattern = "yyyy/MM/dd HH:mm:ss") const;

    // Compares the digits, whatever their kinds.
    friend auto operator<=>(const DateTime& a, const DateTime& b) {
        return a.microseconds <=> b.microseconds;
    }
    friend bool operator==(const DateTime& a, const DateTime& b) { return a.microseconds == b.microseconds; }
    // Seconds between the digits.
    friend double operator-(const DateTime& a, const DateTime& b) {
        return static_cast<double>(a.microseconds - b.microseconds) / 1e6;
    }

    // Of its own clock: 100 nanoseconds each, since the first of January of the year 1.
    std::int64_t Ticks() const { return (microseconds - yearOne) * 10; }
    std::int64_t UnixMicroseconds() const { return ToUniversalTime().microseconds; }

private:
    static constexpr std::int64_t yearOne = -62135596800000000;

    std::int64_t microseconds = yearOne;  // from 1970-01-01 00:00:00 of its own clock
    Kind kind = Kind::Unspecified;
};

}  // namespace game
