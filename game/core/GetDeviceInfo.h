#pragma once
#include <cstdint>
#include <string>

namespace game {

struct GetDeviceInfo {
    static std::string GetDeviceName();
    static std::int64_t GetUsedMemory();  // bytes
    static std::string GetVersionCode();
};

}  // namespace game
