#pragma once
#include <string>
#include <string_view>

#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ConfigMaster.h"

namespace game {

// Settings that the game server hands to the client, each a text under a key. Numbers are written with '.' in
// fractions, whatever the device's language; one that is missing or malformed is logged and reads 0.
class ConfigDatabase : public Database<ConfigMaster> {
public:
    static int GetConfigKeyInt(std::string_view configKey);
    static float GetConfigKeyFloat(std::string_view configKey);

    template <class T>  // int or std::string
    static T GetConfig(std::string_view key);
};

template <>
int ConfigDatabase::GetConfig<int>(std::string_view key);
template <>
std::string ConfigDatabase::GetConfig<std::string>(std::string_view key);

}  // namespace game
