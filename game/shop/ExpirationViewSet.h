#pragma once
#include <optional>
#include <string>

#include "engine/ui/Text.h"
#include "game/core/DateTime.h"
#include "game/core/EnumNames.h"

namespace game {

// Displays the expiry date of an item or, for presents that the player has already opened, the date of
// receipt. On the last day before an item expires, displays a countdown instead.
class ExpirationViewSet : public engine::Component {
public:
    enum class PurposeType { Receive, Use };  // what the player must do with the item before it expires
    // Begins with the same members as MenuUtility::ExpirationStatus. Kind is the number of types.
    enum class StatusType { Normal, Soon, Expired, Received, Kind };

    // `expiration` and `received` are in server time. `expiration` is empty if there is no expiry date.
    void SetupExpiration(PurposeType purpose, const std::string& expiration);
    void SetupReceived(const std::string& received);
    // Displays `forceStatus` or, by default, the status that results from the current time.
    void UpdateExpiration(std::optional<StatusType> forceStatus = std::nullopt);
    void CopyFrom(const engine::Ptr<ExpirationViewSet>& source);

    void OnFrame() override;

private:
    void ShowStatus(std::optional<StatusType> status);

    // For each StatusType, a container with a title and a date. Only the container for the current status is
    // visible.
    std::vector<engine::Ptr<engine::SceneObject>> ExpirationContainers;
    std::vector<engine::Ptr<engine::Text>> ExpirationTitles;
    std::vector<engine::Ptr<engine::Text>> ExpirationDates;
    bool NeedUpdate = false;  // true while the displayed date or status can still change
    PurposeType Purpose = PurposeType::Receive;
    // The expiry date or, after a call to SetupReceived, the date of receipt. In local time.
    std::optional<DateTime> Expiration;

    BOOST_DESCRIBE_NESTED_ENUM(PurposeType, Receive, Use)
    BOOST_DESCRIBE_NESTED_ENUM(StatusType, Normal, Soon, Expired, Received, Kind)
    BOOST_DESCRIBE_CLASS(ExpirationViewSet, (engine::Component), (), (),
                         (ExpirationContainers, ExpirationTitles, ExpirationDates))
};

}  // namespace game
