/*
 * Looks up settings by key and converts their text to the requested type. A number that can't be
 * parsed becomes 0 after an error is logged, so callers can't tell it from a stored 0.
 */
#include "game/masterdata/config/ConfigDatabase.h"

#include "game/core/Debug.h"
#include "game/masterdata/config/ConfigNumber.h"

namespace game {

int ConfigDatabase::GetConfigKeyInt(std::string_view configKey) {
    if (auto number = ParseConfigInt(Get(configKey).Value)) return *number;
    Debug::LogError("GetConfigKeyInt Parse error key = ", configKey);
    return 0;
}

float ConfigDatabase::GetConfigKeyFloat(std::string_view configKey) {
    // Accepts more formats than the integer functions; "(1,500.5)", for example, gives -1500.5.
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
    // Unlike numbers, text is returned without trimming.
    return Get(key).Value;
}

}  // namespace game
