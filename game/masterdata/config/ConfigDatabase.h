#pragma once
#include <string>
#include <string_view>

#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ConfigMaster.h"

namespace game {

// Settings from the game server: key-value pairs, stored as strings. Numbers use '.' as the decimal
// separator, regardless of the device's locale. If a number is missing or malformed, an error is logged and 0
// is returned.
class ConfigDatabase : public Database<ConfigMaster> {
public:
    static int GetConfigKeyInt(std::string_view configKey);
    static float GetConfigKeyFloat(std::string_view configKey);

    template <class T>  // T is int or std::string
    static T GetConfig(std::string_view key);
};

template <>
int ConfigDatabase::GetConfig<int>(std::string_view key);
template <>
std::string ConfigDatabase::GetConfig<std::string>(std::string_view key);

}  // namespace game
