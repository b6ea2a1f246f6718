#pragma once
#include <optional>
#include <string>

#include "engine/ui/Text.h"
#include "game/core/DateTime.h"
#include "game/core/EnumNames.h"

namespace game {

// Tells how long something can be received or used, or when it was received: a title and a date, on the last
// day the time left. It keeps itself current while time can change it.
class ExpirationViewSet : public engine::Component {
public:
    enum class PurposeType { Receive, Use };
    enum class StatusType { Normal, Soon, Expired, Received, Kind };

    void SetupExpiration(PurposeType purpose,
                         const std::string& expiration);  // a date of the server, or none
    void SetupReceived(const std::string& received);
    void UpdateExpiration(std::optional<StatusType> forceStatus = std::nullopt);
    void CopyFrom(const engine::Ptr<ExpirationViewSet>& source);

    void OnFrame() override;

private:
    // By StatusType; one container is active, or none.
    std::vector<engine::Ptr<engine::SceneObject>> ExpirationContainers;
    std::vector<engine::Ptr<engine::Text>> ExpirationTitles;
    std::vector<engine::Ptr<engine::Text>> ExpirationDates;
    bool NeedUpdate = false;
    PurposeType Purpose = PurposeType::Receive;
    std::optional<DateTime> Expiration;  // in the device's time

    BOOST_DESCRIBE_NESTED_ENUM(PurposeType, Receive, Use)
    BOOST_DESCRIBE_NESTED_ENUM(StatusType, Normal, Soon, Expired, Received, Kind)
    BOOST_DESCRIBE_CLASS(ExpirationViewSet, (engine::Component), (), (),
                         (ExpirationContainers, ExpirationTitles, ExpirationDates))
};

}  // namespace game
