#pragma once
#include <optional>
#include <string>

#include "engine/ui/Text.h"
#include "game/core/DateTime.h"
#include "game/core/EnumNames.h"

namespace game {

// Displays an expiry date, or the date on which something was received, with a title. On the last day, the
// remaining time is displayed instead, and updated until the item has expired.
class ExpirationViewSet : public engine::Component {
public:
    enum class PurposeType { Receive, Use };
    enum class StatusType { Normal, Soon, Expired, Received, Kind };

    void SetupExpiration(PurposeType purpose,
                         const std::string& expiration);  // server time; empty if there is no expiry date
    void SetupReceived(const std::string& received);
    void UpdateExpiration(std::optional<StatusType> forceStatus = std::nullopt);
    void CopyFrom(const engine::Ptr<ExpirationViewSet>& source);

    void OnFrame() override;

private:
    // Indexed by StatusType. At most one container is active.
    std::vector<engine::Ptr<engine::SceneObject>> ExpirationContainers;
    std::vector<engine::Ptr<engine::Text>> ExpirationTitles;
    std::vector<engine::Ptr<engine::Text>> ExpirationDates;
    bool NeedUpdate = false;
    PurposeType Purpose = PurposeType::Receive;
    std::optional<DateTime> Expiration;  // local time

    BOOST_DESCRIBE_NESTED_ENUM(PurposeType, Receive, Use)
    BOOST_DESCRIBE_NESTED_ENUM(StatusType, Normal, Soon, Expired, Received, Kind)
    BOOST_DESCRIBE_CLASS(ExpirationViewSet, (engine::Component), (), (),
                         (ExpirationContainers, ExpirationTitles, ExpirationDates))
};

}  // namespace game
