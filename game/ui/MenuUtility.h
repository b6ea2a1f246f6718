#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Routine.h"
#include "engine/resources/Texture.h"
#include "engine/ui/ScrollView.h"
#include "game/core/DateTime.h"

namespace game {

// What many screens need: the time by which the game server's dates are shown and compared, and what lists
// ask about their rows.
struct MenuUtility {
    enum class ExpirationStatus { Normal, Soon, Expired };  // Soon: less than a day is left

    // The server's clock counts, in the player's time zone: a device's own may be wrong. The server tells its
    // time with each reply: the request took so many seconds, and the host may have dated it, too.
    static DateTime CurrentTime() { return DateTime::Now().AddSeconds(serverAhead); }
    static void FollowServer(std::string_view serverTime, double seconds, std::optional<DateTime> date);

    // Until the player sees the game within a minute after that time or later, however long the device has
    // slept.
    static engine::Routine WaitFor(DateTime time);

    // Every date of the server and of the master tables goes through here before it is compared with
    // CurrentTime or shown. Nothing when the text is no date.
    static std::optional<DateTime> ConvertServerTimeToClientTime(std::string_view serverTime);

    // Such a date as it is shown, from the month to the minute, and whether it has passed. One that is none
    // is shown as nothing and never passes.
    static std::string GetDateText(std::string_view serverTime);
    static bool HasPassed(std::string_view serverTime);

    static ExpirationStatus GetRemainingTimeStatus(const DateTime& expirationTime,
                                                   const DateTime& currentTime);
    static bool IsRemainingTime(const DateTime& expirationTime, const DateTime& currentTime);

    // The day of the expiry; on the last day the hours, minutes or seconds that are left.
    static std::string GetRemainingTimeText(const DateTime& expirationTime, const DateTime& currentTime);
    static std::string GetRemainingTimeText(ExpirationStatus expirationStatus, const DateTime& expirationTime,
                                            const DateTime& currentTime);

    // Whether a row shows in the list's viewport, where it is or moved; touching the edge isn't enough.
    using ScrollPtr = engine::Ptr<engine::ScrollView>;
    static bool CheckRowListItemVisible(const ScrollPtr& list,
                                        const engine::Ptr<engine::SceneObject>& listItem,
                                        glm::vec2 moved = {0, 0});
    static float GetRowListItemStepVertical(const ScrollPtr& list);  // from one row to the next

    static engine::SpriteRef GetSprite(std::string_view atlasPath, std::string_view spriteName);

private:
    inline static double serverAhead = 0;  // of the device, in seconds
};

}  // namespace game
