#pragma once
#include <compare>
#include <cstdint>
#include <stdexcept>
#include <string>

#include "game/core/Utility.h"

namespace game {

// A point in universal time as whole seconds since 1970. Travels as a plain number.
struct UnixTime {
    std::int64_t Second = 0;

    UnixTime() = default;
    UnixTime(std::int64_t second) : Second(second) {}
    // Only a universal time is unambiguous. Fractions are cut off towards 1970.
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
