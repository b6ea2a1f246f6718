#pragma once
#include <compare>
#include <cstdint>
#include <stdexcept>
#include <string>

#include "game/core/Utility.h"

namespace game {

// A UTC time in whole seconds since 1970-01-01. Serialized as a number.
struct UnixTime {
    std::int64_t Second = 0;

    UnixTime() = default;
    UnixTime(std::int64_t second) : Second(second) {}
    // Throws if `dateTime` isn't in UTC. Fractions of a second are discarded.
    UnixTime(const DateTime& dateTime) : Second(Utility::DateTimeToUnixTime(dateTime)) {
        if (dateTime.GetKind() != DateTime::Kind::Utc)
            throw std::invalid_argument("not UTC. dateTime=[" + dateTime.ToString() + "]");
    }

    std::int64_t ToInt64() const { return Second; }
    std::int64_t ConvertToJson() const { return Second; }
    DateTime ToDateTime() const { return Utility::UnixTimeToDateTime(Second); }
    std::string ToString() const { return ToDateTime().ToString("yyyy/MM/dd-HH:mm:ss"); }

    friend std::int64_t operator-(UnixTime left, UnixTime right) { return left.Second - right.Second; }
    friend auto operator<=>(const UnixTime&, const UnixTime&) = default;
};

using UnixTimeForUtc = UnixTime;

}  // namespace game
