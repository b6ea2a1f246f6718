#pragma once
#include <boost/describe/enum.hpp>
#include <optional>
#include <string>

#include "engine/core/Component.h"

namespace game {

// Plans notifications of the device itself, one of each type, and keeps them in the player's preferences. It
// lives as long as the program, and takes back at its start what an earlier run planned.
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
    // Nothing happens to a text with the delimiter in it.
    void ReceptLocalNotify(LocalNotifyType type, std::int64_t fireUnixtime, const std::string& body,
                           const std::string& subject, bool remove);
    void RemoveLocalNotify(LocalNotifyType type);  // it stays pending on the device
    void LocalNotifyTest();
    void ClearLocalNotify();  // once a run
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
