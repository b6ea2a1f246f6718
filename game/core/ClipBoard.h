#pragma once
#include <string>

namespace game {

struct ClipBoard {
    static void ExportString(const std::string& exportData);
};

}  // namespace game
