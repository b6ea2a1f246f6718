/*
 * Passes a string on to the clipboard of the engine's device.
 */
#include "game/core/ClipBoard.h"

#include "engine/device/Device.h"

namespace game {

void ClipBoard::ExportString(const std::string& exportData) {
    engine::TheDevice().clipboard->SetText(exportData);
}

}  // namespace game
