#include "game/masterdata/config/ConfigDatabase.h"

#include <cstdlib>
#include <string>

#include "game/core/Debug.h"
#include "game/masterdata/config/ConfigNumber.h"

namespace game {

int ConfigDatabase::GetConfigKeyInt(std::string_view configKey) {
    if (const char* scratch = std::getenv("CONFIG")) {  // SCRATCH
        const std::string all = scratch, key = std::string(configKey) + "=";
        if (auto at = all.find(key); at != all.npos) return std::atoi(all.c_str() + at + key.size());
        if (auto at = all.find("*="); at != all.npos) return std::atoi(all.c_str() + at + 2);
    }
    if (auto number = ParseConfigInt(Get(configKey).Value)) return *number;
    Debug::LogError("GetConfigKeyInt Parse error key = ", configKey);
    return 0;
}

float ConfigDatabase::GetConfigKeyFloat(std::string_view configKey) {
    if (auto number = ParseConfigFloat(Get(configKey).Value)) return *number;
    Debug::LogError("GetConfigKeyInt Parse error key = ", configKey);
    return 0;
}

template <>
int ConfigDatabase::GetConfig<int>(std::string_view key) {
    MasterText value = Get(key).Value;
    if (auto number = ParseConfigInt(value)) return *number;
    Debug::LogError("GetConfig fail key=[", key, "] value=[", value, "] type=Int32 e=not a whole number");
    return 0;
}

template <>
std::string ConfigDatabase::GetConfig<std::string>(std::string_view key) {
    return Get(key).Value;
}

}  // namespace game
