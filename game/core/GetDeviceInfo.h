#pragma once
#include <cstdint>
#include <string>

namespace game {

// Information about the device and this build.
struct GetDeviceInfo {
    static std::string Name() { return GetDeviceName(); }
    static std::string GetDeviceName();
    static std::int64_t GetUsedMemory();  // in bytes
    static std::string GetVersionCode();
};

}  // namespace game
