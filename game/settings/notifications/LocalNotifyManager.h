#pragma once
#include <boost/describe/enum.hpp>
#include <optional>
#include <string>

#include "engine/core/Component.h"

namespace game {

// Schedules local notifications, at most one of each type, and saves them in the preferences. Exists until
// the program ends. On creation, it cancels the notifications of previous runs.
class LocalNotifyManager : public engine::Component {
public:
    enum class LocalNotifyType { LOCALNOTIFYTEST, END };

    struct StructLocalNotify {
        std::int64_t FireUnixtime = 0;
        std::string Type, Body, Subject, Remove;

        static std::optional<StructLocalNotify> Parse(const std::string& record);
    };

    static const engine::Ptr<LocalNotifyManager>& Instance() { return instance; }

    void Initialize() { ClearLocalNotify(); }
    // Schedules a notification. Does nothing if `body` or `subject` contains the delimiter.
    void ReceptLocalNotify(LocalNotifyType type, std::int64_t fireUnixtime, const std::string& body,
                           const std::string& subject, bool remove);
    // Deletes the notification from the preferences only. It remains pending on the device.
    void RemoveLocalNotify(LocalNotifyType type);
    void LocalNotifyTest();
    void ClearLocalNotify();  // has no effect after the first call
    void SetLocalNotify();

    void OnCreated() override;

private:
    static constexpr char Delimiter = ';';
    static inline engine::Ptr<LocalNotifyManager> instance;
    bool IsAlready = false;

    BOOST_DESCRIBE_NESTED_ENUM(LocalNotifyType, LOCALNOTIFYTEST, END)
    BOOST_DESCRIBE_CLASS(LocalNotifyManager, (engine::Component), (), (), ())
};

}  // namespace game
