#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Routine.h"
#include "engine/resources/Texture.h"
#include "engine/ui/ScrollView.h"
#include "game/core/DateTime.h"

namespace game {

// Helper functions for screens: server time, conversion and formatting of dates, and visibility of list rows.
struct MenuUtility {
    enum class ExpirationStatus { Normal, Soon, Expired };  // Soon: less than 24 hours left

    // Returns the server's current time in the device's time zone. Because the device's clock may be wrong,
    // SyncServerTime updates the offset with every reply of the server. `seconds` is the duration of the
    // request, `date` the Date header of the reply, if any.
    static DateTime CurrentTime() { return DateTime::Now().AddSeconds(serverOffset); }
    static void SyncServerTime(std::string_view serverTime, double seconds, std::optional<DateTime> date);

    // Waits until the given time has passed and the game is visible. Adds a delay of up to a minute that
    // differs between players. Also works if the device has been asleep.
    static engine::Routine WaitFor(DateTime time);

    // Converts a date from the server or the master tables to the time zone of CurrentTime, for comparison
    // and display. Returns nothing if the text isn't a date.
    static std::optional<DateTime> ConvertServerTimeToClientTime(std::string_view serverTime);

    // Format a date of the server (month to minute), and check whether it has passed. Return an empty string
    // or false if the text isn't a date.
    static std::string GetDateText(std::string_view serverTime);
    static bool HasPassed(std::string_view serverTime);

    static ExpirationStatus GetRemainingTimeStatus(const DateTime& expirationTime,
                                                   const DateTime& currentTime);
    static bool IsRemainingTime(const DateTime& expirationTime, const DateTime& currentTime);

    // Returns the expiry date or, if less than 24 hours are left, the remaining hours, minutes or seconds.
    static std::string GetRemainingTimeText(const DateTime& expirationTime, const DateTime& currentTime);
    static std::string GetRemainingTimeText(ExpirationStatus expirationStatus, const DateTime& expirationTime,
                                            const DateTime& currentTime);

    // Returns true if any part of the row is inside the viewport of the list after moving the row by `moved`.
    using ScrollPtr = engine::Ptr<engine::ScrollView>;
    static bool CheckRowListItemVisible(const ScrollPtr& list,
                                        const engine::Ptr<engine::SceneObject>& listItem,
                                        glm::vec2 moved = {0, 0});
    static float GetRowListItemStepVertical(const ScrollPtr& list);  // row height plus spacing

    static engine::SpriteRef GetSprite(std::string_view atlasPath, std::string_view spriteName);

private:
    inline static double serverOffset = 0;  // server time minus device time, in seconds
};

}  // namespace game
