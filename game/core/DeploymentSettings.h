#pragma once
#include <string>
#include <string_view>

namespace game {

// Settings that differ between installations, such as host names, the key for signing requests, and the
// passphrase for local files. They are loaded from a JSON file at startup to keep them out of the source
// code.
struct DeploymentSettings {
    // Replace all settings with those from a JSON file (Load) or a JSON string (Read). Throw if the JSON is
    // missing or invalid.
    static void Load(const std::string& path);
    static void Read(std::string_view json);

    // Returns a setting as a string, or an empty string if it doesn't exist.
    static std::string GetString(std::string_view name);
    static void Set(std::string_view name, std::string_view value);
};

}  // namespace game
