#include "engine/storage/File.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <system_error>

namespace engine {
namespace {

[[noreturn]] void Fail(const std::string& message, const std::string& path) {
    throw std::system_error(errno, std::generic_category(), message + " " + path);
}

struct Handle {
    int file;
    ~Handle() {
        if (file >= 0) close(file);
    }
};

void WriteAll(int file, std::span<const std::uint8_t> content, const std::string& path) {
    while (!content.empty()) {
        ssize_t written = write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) Fail("can't write", path);
        content = content.subspan(written);
    }
    if (fsync(file) != 0) Fail("can't write", path);
}

}  // namespace

std::optional<std::vector<std::uint8_t>> ReadFile(const std::string& path) {
    Handle handle{open(path.c_str(), O_RDONLY | O_CLOEXEC)};
    if (handle.file < 0 && errno == ENOENT) return std::nullopt;
    if (handle.file < 0) Fail("can't read", path);
    std::vector<std::uint8_t> content;
    struct stat info {};
    if (fstat(handle.file, &info) == 0 && info.st_size > 0) content.reserve(info.st_size + 1);
    std::size_t size = 0;
    for (;;) {
        content.resize(std::max(content.capacity(), size + 4096));
        ssize_t count = read(handle.file, content.data() + size, content.size() - size);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) Fail("can't read", path);
        if (count == 0) break;
        size += count;
    }
    content.resize(size);
    return content;
}

void WriteFile(const std::string& path, std::span<const std::uint8_t> content, FileAccess access) {
    auto folder = std::filesystem::path(path).parent_path();
    if (!folder.empty()) std::filesystem::create_directories(folder);
    // Each write uses its own temporary file, so two threads, or two clients with the same device folder,
    // can't mix their data.
    static std::atomic<unsigned> writeCount = 0;
    std::string temporaryPath =
        path + "." + std::to_string(getpid()) + "." + std::to_string(++writeCount) + ".new";
    try {
        Handle handle{open(temporaryPath.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC,
                           access == FileAccess::OwnerOnly ? 0600 : 0644)};
        if (handle.file < 0) Fail("can't write", path);
        WriteAll(handle.file, content, path);
        if (rename(temporaryPath.c_str(), path.c_str()) != 0) Fail("can't replace", path);
    } catch (...) {
        unlink(temporaryPath.c_str());
        throw;
    }
}

std::vector<std::string> FindDamagedFiles(const std::string& path) {
    std::vector<std::string> all;
    std::string renamedPath = path + ".damaged";
    for (int i = 2; std::filesystem::exists(renamedPath); ++i) {
        all.push_back(renamedPath);
        renamedPath = path + ".damaged" + std::to_string(i);
    }
    return all;
}

std::string RenameDamagedFile(const std::string& path) {
    const std::size_t before = FindDamagedFiles(path).size();
    const std::string renamedPath = path + ".damaged" + (before ? std::to_string(before + 1) : "");
    std::filesystem::rename(path, renamedPath);
    return renamedPath;
}

// Matches the names of WriteFile's temporary files: PATH.PROCESS_ID.COUNTER.new
bool IsUnfinishedFile(const std::string& path) {
    std::string_view rest = path;
    if (!rest.ends_with(".new")) return false;
    rest.remove_suffix(4);
    for (int number = 0; number < 2; ++number) {
        std::size_t dot = rest.find_last_not_of("0123456789");
        if (dot == rest.npos || rest[dot] != '.' || dot + 1 == rest.size()) return false;
        rest = rest.substr(0, dot);
    }
    return true;
}

}  // namespace engine
