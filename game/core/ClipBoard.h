#pragma once
#include <string>

namespace game {

struct ClipBoard {
    // Copies a string to the device's clipboard.
    static void ExportString(const std::string& exportData);
};

}  // namespace game
