#include "engine/storage/Folders.h"

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>

#include <algorithm>
#include <filesystem>
#include <optional>
#include <stdexcept>

#include "engine/storage/Preferences.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

struct Folders {
    std::string own, persistent;

    explicit Folders(const fs::path& device) : own(device / "private/"), persistent(device / "persistent/") {
        fs::create_directories(own);
        fs::create_directories(persistent);
        fs::permissions(own, fs::perms::owner_all);
    }
};

std::optional<Folders> current;

std::string UsualDeviceFolder() {
    char* path = SDL_GetPrefPath(nullptr, "club");
    if (!path) throw std::runtime_error("the device has no folder for this program");
    std::string folder = path;
    SDL_free(path);
    return folder;
}

const Folders& Current() {
    if (!current) current.emplace(UsualDeviceFolder());
    return *current;
}

}  // namespace

const std::string& PrivateFolder() { return Current().own; }
const std::string& PersistentFolder() { return Current().persistent; }

void SetDeviceFolder(const std::string& folder) {
    if (current) Preferences::Save();
    current.emplace(folder);
    Preferences::Load();
}

bool IsSafeRelativeName(std::string_view name) {
    if (name.empty() || name.front() == '/') return false;
    for (unsigned char c : name)
        if (c < ' ' || c == 127 || c == '\\' || c == ':') return false;
    for (const fs::path& part : fs::path(name))
        if (part == "." || part == "..") return false;
    return true;
}

}  // namespace engine
