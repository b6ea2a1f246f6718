#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/resources/Texture.h"
#include "engine/ui/ScrollView.h"
#include "game/core/DateTime.h"

namespace game {

// Helper functions for screens: the server's time, conversion and formatting of dates, and visibility of list
// rows.
struct MenuUtility {
    enum class ExpirationStatus { Normal, Soon, Expired };  // Soon: in less than 24 hours

    // Returns the server's current time in the device's time zone.
    static DateTime CurrentTime() { return DateTime::Now().AddSeconds(serverOffset); }
    // Synchronizes CurrentTime with the time in a server reply. `requestSeconds` is the duration of the
    // request, and `httpDate` the HTTP Date header of the reply, if any.
    static void SyncServerTime(std::string_view serverTime, double requestSeconds,
                               std::optional<DateTime> httpDate);

    // Converts a date from the server or the master tables to the device's time zone, for display and for
    // comparison with CurrentTime. Returns std::nullopt if the string isn't a date.
    static std::optional<DateTime> ConvertServerTimeToClientTime(std::string_view serverTime);

    // Formats a date from the server with month, day, hour and minute. Returns an empty string if the date is
    // invalid.
    static std::string GetDateText(std::string_view serverTime);
    // Returns true if a date from the server is in the past. Returns false if it is in the future or invalid.
    static bool HasPassed(std::string_view serverTime);

    static ExpirationStatus GetRemainingTimeStatus(const DateTime& expirationTime,
                                                   const DateTime& currentTime);
    static bool IsRemainingTime(const DateTime& expirationTime, const DateTime& currentTime);

    // Formats the expiry date or, if less than 24 hours are left, the remaining hours, minutes or seconds.
    static std::string GetRemainingTimeText(const DateTime& expirationTime, const DateTime& currentTime);
    static std::string GetRemainingTimeText(ExpirationStatus expirationStatus, const DateTime& expirationTime,
                                            const DateTime& currentTime);

    // Returns true if the row, moved by `offset`, is at least partly visible in the list.
    using ScrollPtr = engine::Ptr<engine::ScrollView>;
    static bool CheckRowListItemVisible(const ScrollPtr& list,
                                        const engine::Ptr<engine::SceneObject>& listItem,
                                        glm::vec2 offset = {0, 0});
    // Returns the height of a row plus the spacing between rows.
    static float GetRowListItemStepVertical(const ScrollPtr& list);

    static engine::SpriteRef GetSprite(std::string_view atlasPath, std::string_view spriteName);

private:
    inline static double serverOffset = 0;  // server time minus device time, in seconds
};

}  // namespace game
