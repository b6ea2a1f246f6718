#pragma once
#include <string>
#include <string_view>

namespace game {

// Settings of an installation, such as host names, the request key, and the passphrase for local files.
// Loaded from a JSON file at startup to keep them out of the source code.
struct DeploymentSettings {
    // Replace all settings with those from a file or JSON text. Throw if it can't be read.
    static void Load(const std::string& path);
    static void Read(std::string_view json);

    // Returns the setting as text, or an empty string if it doesn't exist.
    static std::string GetString(std::string_view name);
    static void Set(std::string_view name, std::string_view value);
};

}  // namespace game
