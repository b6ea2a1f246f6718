#pragma once
#include <cstdint>
#include <string>

namespace game {

// What the device tells of itself.
struct GetDeviceInfo {
    static std::string Name() { return GetDeviceName(); }
    static std::string GetDeviceName();
    static std::int64_t GetUsedMemory();  // bytes
    static std::string GetVersionCode();
};

}  // namespace game
