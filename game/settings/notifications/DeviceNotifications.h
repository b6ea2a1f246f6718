#pragma once
#include <map>
#include <string>

namespace game {

// Interface to the device's local notifications. At most one notification of each type can be pending.
class DeviceNotifications {
public:
    virtual ~DeviceNotifications() = default;
    // Schedules a notification to be displayed in `seconds` seconds.
    virtual void Register(const std::string& type, const std::string& subject, const std::string& body,
                          int seconds) = 0;
    virtual void Remove(const std::string& type) = 0;
};

// Implementation for platforms without local notifications. Only records which notifications are pending.
struct RecordedNotifications : DeviceNotifications {
    struct Notification {
        std::string subject, body;
        int seconds = 0;
    };
    std::map<std::string, Notification> pending;

    void Register(const std::string& type, const std::string& subject, const std::string& body,
                  int seconds) override {
        pending[type] = {subject, body, seconds};
    }
    void Remove(const std::string& type) override { pending.erase(type); }
};
RecordedNotifications& TheDeviceNotifications();

}  // namespace game
