#pragma once
#include <string>
#include <string_view>

namespace engine {

// The small store of the player's preferences on this device: numbers and texts by key. What is set can be
// read at once and reaches the disk within a second, or with Save. A value of another kind reads as the
// default.
class Preferences {
public:
    static int GetInt(std::string_view key, int otherwise = 0);
    static float GetFloat(std::string_view key, float otherwise = 0);
    static std::string GetText(std::string_view key, std::string_view otherwise = {});

    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetText(std::string_view key, std::string_view value);

    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();

    static void Save();  // does nothing when nothing has changed
    static void Load();  // forgets what is not saved
};

}  // namespace engine
