#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Routine.h"
#include "engine/resources/Texture.h"
#include "engine/ui/ScrollView.h"
#include "game/core/DateTime.h"

namespace game {

// Helper functions for screens: the server's time, conversion and formatting of dates, and visibility of list
// rows.
struct MenuUtility {
    enum class ExpirationStatus { Normal, Soon, Expired };  // Soon: in less than 24 hours

    // CurrentTime returns the server's current time in the device's time zone. Because the device's clock may
    // be wrong, SyncServerTime must be called with the time in every reply of the server. `seconds` is the
    // duration of the request, and `date` the HTTP date of the reply, if any.
    static DateTime CurrentTime() { return DateTime::Now().AddSeconds(serverOffset); }
    static void SyncServerTime(std::string_view serverTime, double seconds, std::optional<DateTime> date);

    // Waits until the given server time, plus a delay of up to a minute that differs between players. If the
    // game is in the background or the device is asleep at that time, waits until the player returns.
    static engine::Routine WaitFor(DateTime time);

    // Converts a date from the server or the master tables to the time zone of CurrentTime, for comparison
    // and display. Returns std::nullopt if the string isn't a date.
    static std::optional<DateTime> ConvertServerTimeToClientTime(std::string_view serverTime);

    // GetDateText formats a date from the server with month, day, hour and minute. HasPassed returns true if
    // such a date is in the past. If the string isn't a date, they return an empty string and false.
    static std::string GetDateText(std::string_view serverTime);
    static bool HasPassed(std::string_view serverTime);

    static ExpirationStatus GetRemainingTimeStatus(const DateTime& expirationTime,
                                                   const DateTime& currentTime);
    static bool IsRemainingTime(const DateTime& expirationTime, const DateTime& currentTime);

    // Formats the expiry date or, if less than 24 hours are left, the remaining hours, minutes or seconds.
    static std::string GetRemainingTimeText(const DateTime& expirationTime, const DateTime& currentTime);
    static std::string GetRemainingTimeText(ExpirationStatus expirationStatus, const DateTime& expirationTime,
                                            const DateTime& currentTime);

    // Returns true if any part of the row is inside the viewport of the list after moving the row by
    // `offset`.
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
