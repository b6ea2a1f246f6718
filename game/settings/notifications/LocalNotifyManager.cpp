/*
 * Saves each notification as one line of text in the preferences, under the name of its type, and
 * schedules notifications by reading those lines back. ReceptLocalNotify writes a record and then
 * calls SetLocalNotify, which parses and registers all the records. Because the type is the key, a
 * new notification replaces the saved one of the same type.
 */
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
    // A second component changes nothing: the first one stays the instance, and only that one is
    // kept across scenes.
    if (instance) return;
    instance = engine::Ptr<LocalNotifyManager>(this);
    engine::World::KeepAcrossScenes(Object());
    ClearLocalNotify();
}

void LocalNotifyManager::ClearLocalNotify() {
    if (IsAlready) return;
    IsAlready = true;
    TheDeviceNotifications().Remove(EnumName(LocalNotifyType::LOCALNOTIFYTEST));
}

// Saves a notification in the preferences, and schedules it.
void LocalNotifyManager::ReceptLocalNotify(LocalNotifyType type, std::int64_t fireUnixtime,
                                           const std::string& body, const std::string& subject, bool remove) {
    if (remove) ClearLocalNotify();
    // Joining the two texts lets one search cover both. If either contains the delimiter, nothing
    // is saved or scheduled.
    const bool hasDelimiter = (body + subject).find(Delimiter) != std::string::npos;
    if (hasDelimiter) return;

    std::ostringstream record;
    // The order of the fields must match Parse. LocalNotifyTest, for example, writes 10, the type
    // name, "body", "title" and "True", separated by semicolons.
    record << fireUnixtime << Delimiter << EnumName(type) << Delimiter << body << Delimiter << subject
           << Delimiter << (remove ? "True" : "False");
    engine::Preferences::SetText(EnumName(type), record.str());
    // Registers the other saved notifications again too, each with its full delay.
    SetLocalNotify();
}

void LocalNotifyManager::RemoveLocalNotify(LocalNotifyType type) {
    engine::Preferences::Delete(EnumName(type));
}

void LocalNotifyManager::LocalNotifyTest() {
    constexpr std::int64_t delay = 10;
    constexpr bool remove = true;
    ReceptLocalNotify(LocalNotifyType::LOCALNOTIFYTEST, delay, "body", "title", remove);
}

std::optional<LocalNotifyManager::StructLocalNotify> LocalNotifyManager::StructLocalNotify::Parse(
    const std::string& record) {
    std::istringstream stream(record);
    std::vector<std::string> fields;
    // getline drops an empty field at the end of the record, but the last field is "True" or
    // "False", so an empty body or subject still leaves five fields.
    for (std::string field; std::getline(stream, field, Delimiter);) fields.push_back(field);
    constexpr std::size_t fieldCount = 5;
    // An empty record has no fields, so types without saved text are skipped by SetLocalNotify.
    if (fields.size() < fieldCount) return std::nullopt;

    const auto time = ParseNumber<decltype(FireUnixtime)>(fields[0]);
    if (!time) return std::nullopt;
    return StructLocalNotify{.FireUnixtime = *time,
                             .Type = fields[1],
                             .Body = fields[2],
                             .Subject = fields[3],
                             .Remove = fields[4]};
}

// Schedules all saved notifications, the earliest first.
void LocalNotifyManager::SetLocalNotify() {
    std::vector<StructLocalNotify> notifications;
    for (int type = 0; type < static_cast<int>(LocalNotifyType::END); ++type) {
        const std::string record = engine::Preferences::GetText(EnumName(static_cast<LocalNotifyType>(type)));
        if (const auto notification = StructLocalNotify::Parse(record))
            notifications.push_back(*notification);
    }
    // Notifications with equal delays stay in the order of the enum.
    std::ranges::stable_sort(notifications, {}, &StructLocalNotify::FireUnixtime);

    for (const StructLocalNotify& notification : notifications)
        TheDeviceNotifications().Register(notification.Type, notification.Subject, notification.Body,
                                          static_cast<int>(notification.FireUnixtime));
}

REGISTER_COMPONENT(LocalNotifyManager)

}  // namespace game
