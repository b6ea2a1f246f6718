/*
 * Reads the device's name and memory use from the engine's machine object, and the version code
 * from a build constant.
 */
#include "game/core/GetDeviceInfo.h"

#include "engine/device/Device.h"
#include "game/core/GameDefinition.h"

namespace game {

std::string GetDeviceInfo::GetDeviceName() { return engine::TheDevice().machine->ModelName(); }
std::int64_t GetDeviceInfo::GetUsedMemory() { return engine::TheDevice().machine->UsedMemory(); }
std::string GetDeviceInfo::GetVersionCode() { return std::to_string(BuildDefine::RevisionNumberCode); }

}  // namespace game
