#include "game/settings/notifications/LocalNotifyManager.h"

#include <algorithm>
#include <sstream>
#include <vector>

#include "engine/core/Register.h"
#include "engine/core/World.h"
#include "engine/storage/Preferences.h"
#include "game/core/EnumNames.h"
#include "game/core/ParseNumber.h"
#include "game/settings/notifications/DeviceNotifications.h"

namespace game {

RecordedNotifications& TheDeviceNotifications() {
    static RecordedNotifications notifications;
    return notifications;
}

void LocalNotifyManager::OnCreated() {
    if (instance) return;
    instance = engine::Ptr<LocalNotifyManager>(this);
    engine::World::KeepAcrossScenes(Object());
    ClearLocalNotify();
}

void LocalNotifyManager::ClearLocalNotify() {
    if (std::exchange(IsAlready, true)) return;
    TheDeviceNotifications().Remove(EnumName(LocalNotifyType::LOCALNOTIFYTEST));
}

void LocalNotifyManager::ReceptLocalNotify(LocalNotifyType type, std::int64_t fireUnixtime,
                                           const std::string& body, const std::string& subject, bool remove) {
    if (remove) ClearLocalNotify();
    if ((body + subject).find(Delimiter) != std::string::npos) return;
    std::ostringstream record;
    record << fireUnixtime << Delimiter << EnumName(type) << Delimiter << body << Delimiter << subject
           << Delimiter << (remove ? "True" : "False");
    engine::Preferences::SetText(EnumName(type), record.str());
    SetLocalNotify();
}

void LocalNotifyManager::RemoveLocalNotify(LocalNotifyType type) {
    engine::Preferences::Delete(EnumName(type));
}

void LocalNotifyManager::LocalNotifyTest() {
    ReceptLocalNotify(LocalNotifyType::LOCALNOTIFYTEST, 10, "body", "title", true);
}

std::optional<LocalNotifyManager::StructLocalNotify> LocalNotifyManager::StructLocalNotify::Parse(
    const std::string& record) {
    std::istringstream stream(record);
    std::vector<std::string> fields;
    for (std::string field; std::getline(stream, field, Delimiter);) fields.push_back(field);
    if (fields.size() < 5) return std::nullopt;
    auto time = ParseNumber<decltype(FireUnixtime)>(fields[0]);
    if (!time) return std::nullopt;
    return StructLocalNotify{*time, fields[1], fields[2], fields[3], fields[4]};
}

// Schedules all saved notifications, the earliest first.
void LocalNotifyManager::SetLocalNotify() {
    std::vector<StructLocalNotify> planned;
    for (int type = 0; type < static_cast<int>(LocalNotifyType::END); ++type)
        if (auto notify = StructLocalNotify::Parse(
                engine::Preferences::GetText(EnumName(static_cast<LocalNotifyType>(type)))))
            planned.push_back(*notify);
    std::ranges::stable_sort(planned, {}, &StructLocalNotify::FireUnixtime);
    for (const StructLocalNotify& notify : planned)
        TheDeviceNotifications().Register(notify.Type, notify.Subject, notify.Body,
                                          static_cast<int>(notify.FireUnixtime));
}

REGISTER_COMPONENT(LocalNotifyManager)

}  // namespace game
