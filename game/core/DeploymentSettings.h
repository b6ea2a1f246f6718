#pragma once
#include <string>
#include <string_view>

namespace game {

// What differs between the places where the client runs: hosts, request key, passphrase of the local files.
// Read from a JSON file at the program's start; nothing of it stands in the source.
struct DeploymentSettings {
    // Replaces the settings by those of the file; throws when it can't be read.
    static void Load(const std::string& path);
    static void Read(std::string_view json);  // the same from the file's text

    // The text or number under that name; empty when there is none.
    static std::string GetString(std::string_view name);
    static void Set(std::string_view name, std::string_view value);
};

}  // namespace game
