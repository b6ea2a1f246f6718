/*
 * Determines where the client keeps its files and creates those folders. The paths live in one
 * shared object, which is set up with the default folder on first use unless SetDeviceFolder has
 * chosen another. LockDeviceFolder locks whichever folder is current, so it has to be called again
 * after a change of folder. The remaining functions turn server addresses and relative names into
 * usable paths or reject them.
 */
#include "engine/storage/Folders.h"

#include <SDL_error.h>
#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <cerrno>
#include <filesystem>
#include <optional>
#include <stdexcept>

#include "engine/storage/File.h"
#include "engine/storage/Preferences.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

struct Folders {
    std::string device, privateFiles, persistentFiles;

    explicit Folders(const fs::path& device)
        : device(device), privateFiles(device / "private/"), persistentFiles(device / "persistent/") {
        fs::create_directories(privateFiles);
        fs::create_directories(persistentFiles);
        // Errors are ignored: on a read-only disk, permissions can't be set, but existing files can be read.
        std::error_code ignored;
        fs::permissions(privateFiles, fs::perms::owner_all, ignored);
    }
};

std::optional<Folders> folders;  // set on first use, or by SetDeviceFolder

std::string DefaultDeviceFolder() {
    // SDL creates this folder if necessary and returns a path that ends with a separator, so
    // DeviceFolderOf can append to it directly.
    char* path = SDL_GetPrefPath(nullptr, "club");
    if (!path)
        throw std::runtime_error(std::string("there is no application data folder: ") + SDL_GetError());
    std::string folder = path;
    SDL_free(path);
    return folder;
}

const Folders& TheFolders() {
    if (!folders) folders.emplace(DefaultDeviceFolder());
    return *folders;
}

void RemoveUnfinishedFiles(const std::string& folder) {
    const fs::recursive_directory_iterator end;
    std::error_code error;
    // With an error code instead of exceptions, an unreadable folder merely ends the cleanup.
    fs::recursive_directory_iterator file(folder, error);
    while (!error && file != end) {
        std::error_code ignored;
        if (IsUnfinishedFile(file->path())) fs::remove(file->path(), ignored);
        file.increment(error);
    }
}

}  // namespace

const std::string& PrivateFolder() { return TheFolders().privateFiles; }
const std::string& PersistentFolder() { return TheFolders().persistentFiles; }

// The order matters: unsaved preferences must be written while the old path is still set, and the
// cached ones dropped once the new path is. References returned earlier by PrivateFolder or
// PersistentFolder become invalid.
void SetDeviceFolder(const std::string& folder) {
    if (folders) Preferences::Save();
    folders.emplace(folder);
    Preferences::Reload();
}

std::string DeviceFolderOf(std::string_view server) {
    constexpr std::string_view schemeSeparator = "://";
    const std::size_t schemeEnd = server.find(schemeSeparator);
    if (schemeEnd != server.npos) server.remove_prefix(schemeEnd + schemeSeparator.size());

    std::string name(server);
    for (char& c : name) {
        const bool isAllowed = std::isalnum(static_cast<unsigned char>(c)) || c == '-' || c == '.';
        if (!isAllowed) c = '_';
    }
    // "host:8080" becomes "servers/_host_8080". Due to the leading underscore, a name such as ".."
    // can't refer to a parent folder.
    return DefaultDeviceFolder() + "servers/_" + name;
}

// The operating system releases the lock when the program ends, even after a crash.
bool LockDeviceFolder() {
    static int lock = -1;
    // A lock belongs to the opened file, so without this, a second call for the same folder would
    // conflict with the program's own lock.
    if (lock >= 0) close(lock);
    constexpr int ownerOnly = 0600;
    lock = open((TheFolders().device + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, ownerOnly);
    const bool isLocked = flock(lock, LOCK_EX | LOCK_NB) == 0;
    const bool isUsedElsewhere = !isLocked && errno == EWOULDBLOCK;
    if (isUsedElsewhere) return false;

    // Must follow the check above, because another instance may be about to rename its temporary
    // file.
    RemoveUnfinishedFiles(TheFolders().privateFiles);
    RemoveUnfinishedFiles(TheFolders().persistentFiles);
    return true;
}

bool IsSafeRelativeName(std::string_view name) {
    // Rejects double slashes, because removing the first folder from "a//b" would leave the absolute path
    // "/b".
    if (name.empty() || name.front() == '/' || name.find("//") != name.npos) return false;

    // As signed values, the bytes of non-ASCII characters would be negative and count as control
    // characters.
    for (unsigned char c : name) {
        const bool isControlCharacter = c < ' ' || c == 127;
        if (isControlCharacter || c == '\\' || c == ':') return false;
    }
    for (const fs::path& part : fs::path(name))
        if (part == "." || part == "..") return false;
    return true;
}

}  // namespace engine
