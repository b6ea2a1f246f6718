#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "game/core/DateTime.h"

namespace game {

// What many screens need: the time by which the game server's dates are shown and compared.
struct MenuUtility {
    enum class ExpirationStatus { Normal, Soon, Expired };  // Soon: less than a day is left

    static DateTime CurrentTime() { return DateTime::Now(); }

    // Every date of the server and of the master tables goes through here before it is compared with
    // CurrentTime or shown. Nothing when the text is no date.
    static std::optional<DateTime> ConvertServerTimeToClientTime(std::string_view serverTime);

    static ExpirationStatus GetRemainingTimeStatus(const DateTime& expirationTime,
                                                   const DateTime& currentTime);
    static bool IsRemainingTime(const DateTime& expirationTime, const DateTime& currentTime);

    // The day of the expiry; on the last day the hours, minutes or seconds that are left.
    static std::string GetRemainingTimeText(const DateTime& expirationTime, const DateTime& currentTime);
    static std::string GetRemainingTimeText(ExpirationStatus expirationStatus, const DateTime& expirationTime,
                                            const DateTime& currentTime);
};

}  // namespace game
