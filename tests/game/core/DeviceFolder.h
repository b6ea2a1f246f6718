#pragma once
#include <stdlib.h>

#include <filesystem>
#include <stdexcept>
#include <string>

#include "engine/storage/Folders.h"

// Creates an empty temporary folder and uses it as the device folder, where the game stores its local files.
// Deletes it at the end of the test.
class DeviceFolder {
public:
    DeviceFolder() : path(MakeFolder()) { engine::SetDeviceFolder(path.string()); }
    ~DeviceFolder() {
        std::error_code error;
        std::filesystem::remove_all(path, error);
    }

    const std::filesystem::path path;

private:
    static std::string MakeFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "device-XXXXXX").string();
        return mkdtemp(name.data()) ? name : throw std::runtime_error("no temporary folder");
    }
};
