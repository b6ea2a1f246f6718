#pragma once
#include <string>
#include <string_view>

namespace engine {

// The player's preferences on this device: numbers and strings by key. Changes apply immediately and are
// saved to disk after a second, or earlier by Save. Getters return the default value if the key is missing or
// its value has another type.
class Preferences {
public:
    static int GetInt(std::string_view key, int defaultValue = 0);
    static float GetFloat(std::string_view key, float defaultValue = 0);
    static std::string GetText(std::string_view key, std::string_view defaultValue = {});

    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetText(std::string_view key, std::string_view value);

    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();

    static void Save();    // writes unsaved changes to disk immediately
    static void Reload();  // reads the preferences from disk again; unsaved changes are lost
};

}  // namespace engine
