#include "game/ui/MenuUtility.h"

#include <algorithm>
#include <cmath>

#include "engine/resources/Resources.h"
#include "engine/ui/LinearLayout.h"
#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"

namespace game {
namespace {

constexpr int secondsPerMinute = 60, secondsPerHour = 3600, secondsPerDay = 86400;

// Converts a date from the server to UTC. Dates without a time zone are in the server's local time.
std::optional<DateTime> ServerTimeToUtc(std::string_view serverTime) {
    const auto time = DateTime::Parse(serverTime);
    if (!time || time->GetKind() == DateTime::Kind::Utc) return time;
    const double offsetFromUtc = ConfigDatabase::GetConfig<int>("SERVER_TIMEZONE") * secondsPerHour;
    return time->AddSeconds(-offsetFromUtc).WithKind(DateTime::Kind::Utc);
}

}  // namespace

// Uses the device's current UTC offset even for dates after a daylight saving time change. Otherwise, the
// time left until such a date would be wrong by an hour.
std::optional<DateTime> MenuUtility::ConvertServerTimeToClientTime(std::string_view serverTime) {
    const auto time = ServerTimeToUtc(serverTime);
    if (!time) return std::nullopt;
    const DateTime now = DateTime::UtcNow();
    return time->AddSeconds(now.ToLocalTime() - now).WithKind(DateTime::Kind::Local);
}

// The time in a reply is either in UTC or in the server's local time. Uses the interpretation that is closer
// to the HTTP date or, if there is none, to the device's clock.
void MenuUtility::SyncServerTime(std::string_view serverTime, double requestSeconds,
                                 std::optional<DateTime> httpDate) {
    const auto asLocal = ServerTimeToUtc(serverTime);
    const auto asUtc = DateTime::Parse(serverTime, DateTime::Kind::Utc);
    if (!asLocal || !asUtc) return;
    const DateTime now = DateTime::UtcNow(), reference = httpDate.value_or(now);
    const bool isLocal = std::abs(*asLocal - reference) <= std::abs(*asUtc - reference);
    const double minOffset = (isLocal ? *asLocal : *asUtc) - now;

    // The server read its clock at an unknown time during the request, and omitted the fraction of the
    // second. So the reply only determines a range for the offset. Keep the old offset if it is within this
    // range.
    serverOffset = std::clamp(serverOffset, minOffset, minOffset + requestSeconds + 1);
}

std::string MenuUtility::GetDateText(std::string_view serverTime) {
    const auto time = ConvertServerTimeToClientTime(serverTime);
    return time ? time->ToString(TextOf("COMMON_DATETIME_MDHM")) : "";
}

bool MenuUtility::HasPassed(std::string_view serverTime) {
    const auto time = ConvertServerTimeToClientTime(serverTime);
    return time && !IsRemainingTime(*time, CurrentTime());
}

MenuUtility::ExpirationStatus MenuUtility::GetRemainingTimeStatus(const DateTime& expirationTime,
                                                                  const DateTime& currentTime) {
    const double seconds = expirationTime - currentTime;
    if (seconds <= 0) return ExpirationStatus::Expired;
    return seconds < secondsPerDay ? ExpirationStatus::Soon : ExpirationStatus::Normal;
}

bool MenuUtility::IsRemainingTime(const DateTime& expirationTime, const DateTime& currentTime) {
    return expirationTime > currentTime;
}

std::string MenuUtility::GetRemainingTimeText(const DateTime& expirationTime, const DateTime& currentTime) {
    return GetRemainingTimeText(GetRemainingTimeStatus(expirationTime, currentTime), expirationTime,
                                currentTime);
}

std::string MenuUtility::GetRemainingTimeText(ExpirationStatus expirationStatus,
                                              const DateTime& expirationTime, const DateTime& currentTime) {
    const TextManager& texts = TextManager::Instance();
    switch (expirationStatus) {
        case ExpirationStatus::Normal:
        case ExpirationStatus::Expired:
            return expirationTime.ToString(texts.GetString("COMMON_DATE_YMD"));
        case ExpirationStatus::Soon: {
            const int seconds = static_cast<int>(expirationTime - currentTime);
            if (seconds < secondsPerMinute) return texts.GetString("COMMON_REMAINING_TIME_SECONDS", seconds);
            if (seconds < secondsPerHour)
                return texts.GetString("COMMON_REMAINING_TIME_MINUTES", seconds / secondsPerMinute);
            return texts.GetString("COMMON_REMAINING_TIME_HOURS", seconds / secondsPerHour % 24);
        }
    }
    Debug::LogError("wrong ExpirationStatus expirationTime=", expirationTime.ToString(),
                    " currentTime=", currentTime.ToString());
    return {};
}

bool MenuUtility::CheckRowListItemVisible(const ScrollPtr& list,
                                          const engine::Ptr<engine::SceneObject>& listItem,
                                          glm::vec2 offset) {
    const auto& viewport = list->Viewport ? list->Viewport : list->Object();
    const engine::Transform& row = listItem->transform;
    const float height = row.Size().y;

    // The upper edge of the viewport is at 0.
    const float top = row.AnchoredPosition().y + (1 - row.Pivot().y) * height + offset.y +
                      list->Content->transform.AnchoredPosition().y;
    const float bottom = top - height, viewportBottom = -viewport->transform.Size().y;
    return top > viewportBottom && bottom < 0;
}

float MenuUtility::GetRowListItemStepVertical(const ScrollPtr& list) {
    if (list->Content->Children().empty()) return 0;
    auto column = list->Content->Get<engine::ColumnLayout>();
    return list->Content->Children().front()->transform.Size().y + (column ? column->GetSpacing() : 0);
}

engine::SpriteRef MenuUtility::GetSprite(std::string_view atlasPath, std::string_view spriteName) {
    for (const auto& sprite : engine::Resources::Sprites(atlasPath))
        if (sprite->name == spriteName) return sprite;
    return nullptr;
}

}  // namespace game
