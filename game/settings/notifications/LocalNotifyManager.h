#pragma once
#include <boost/describe/enum.hpp>
#include <optional>
#include <string>

#include "engine/core/Component.h"

namespace game {

// Schedules local notifications, at most one of each type, and saves them in the preferences. The object
// exists until the program ends. When created, it cancels the notifications scheduled by previous runs.
class LocalNotifyManager : public engine::Component {
public:
    enum class LocalNotifyType { LOCALNOTIFYTEST, END };  // END is the number of types

    struct StructLocalNotify {
        std::int64_t FireUnixtime = 0;
        std::string Type, Body, Subject, Remove;

        static std::optional<StructLocalNotify> Parse(const std::string& record);
    };

    static const engine::Ptr<LocalNotifyManager>& Instance() { return instance; }

    void Initialize() { ClearLocalNotify(); }
    // Schedules a notification. `fireUnixtime` is the delay in seconds, not a point in time. `body` and
    // `subject` must not contain semicolons, which separate the fields of the saved notification. `remove`
    // has no effect.
    void ReceptLocalNotify(LocalNotifyType type, std::int64_t fireUnixtime, const std::string& body,
                           const std::string& subject, bool remove);
    // Deletes a notification from the preferences, but doesn't cancel it on the device.
    void RemoveLocalNotify(LocalNotifyType type);
    void LocalNotifyTest();
    // Cancels the notifications that are scheduled on the device. Called when the game starts; later calls
    // have no effect.
    void ClearLocalNotify();
    void SetLocalNotify();  // schedules all saved notifications on the device

    void OnCreated() override;

private:
    static constexpr char Delimiter = ';';
    static inline engine::Ptr<LocalNotifyManager> instance;
    bool IsAlready = false;  // true once ClearLocalNotify has been called

    BOOST_DESCRIBE_NESTED_ENUM(LocalNotifyType, LOCALNOTIFYTEST, END)
    BOOST_DESCRIBE_CLASS(LocalNotifyManager, (engine::Component), (), (), ())
};

}  // namespace game
