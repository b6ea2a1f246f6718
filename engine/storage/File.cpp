/*
 * Reads whole files into memory and replaces files in one step. A write goes to a temporary file
 * beside the target, is flushed to disk and then renamed over the target. Failed system calls
 * become std::system_error exceptions that carry errno and the path. Damaged files are moved aside
 * under numbered names, and IsUnfinishedFile recognises the temporary names that an interrupted
 * write leaves behind.
 */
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

// Reads errno, so it must be called before anything else can change it.
[[noreturn]] void Fail(const std::string& message, const std::string& path) {
    throw std::system_error(errno, std::generic_category(), message + " " + path);
}

// Closes the descriptor when the scope ends, also after an exception. Don't copy a Handle: both
// copies would close the same descriptor.
struct Handle {
    int descriptor;
    ~Handle() {
        if (descriptor >= 0) close(descriptor);
    }
};

std::vector<std::uint8_t> ReadAll(int descriptor, const std::string& path) {
    std::vector<std::uint8_t> content;
    struct stat status {};
    const bool isSizeKnown = fstat(descriptor, &status) == 0 && status.st_size > 0;
    if (isSizeKnown) content.reserve(status.st_size + 1);  // the extra byte is for the read at the file's end

    constexpr std::size_t minReadSize = 4096;
    std::size_t size = 0;
    while (true) {
        // Makes room first, because a read into 0 bytes would look like the end of the file. For
        // 10000 bytes, the buffer has at least 10001, so the final read, which returns 0, needs no
        // reallocation. If the size is unknown, the buffer grows as needed.
        if (size == content.size()) content.resize(std::max(content.capacity(), size + minReadSize));
        const ssize_t count = read(descriptor, content.data() + size, content.size() - size);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) Fail("can't read", path);
        if (count == 0) break;
        size += count;
    }
    content.resize(size);
    return content;
}

void WriteAll(int descriptor, std::span<const std::uint8_t> content, const std::string& path) {
    while (!content.empty()) {
        ssize_t written = write(descriptor, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) Fail("can't write", path);
        content = content.subspan(written);
    }
    // The data must be on disk before WriteFile renames the file, or a crash could leave
    // incomplete content under the final name.
    if (fsync(descriptor) != 0) Fail("can't write", path);
}

// Damaged versions of a file are called PATH.damaged, PATH.damaged2, PATH.damaged3 and so on.
std::string DamagedFilePath(const std::string& path, std::size_t number) {
    return path + ".damaged" + (number > 1 ? std::to_string(number) : "");
}

}  // namespace

std::optional<std::vector<std::uint8_t>> ReadFile(const std::string& path) {
    const Handle handle{open(path.c_str(), O_RDONLY | O_CLOEXEC)};
    if (handle.descriptor < 0 && errno == ENOENT) return std::nullopt;
    if (handle.descriptor < 0) Fail("can't read", path);
    return ReadAll(handle.descriptor, path);
}

void WriteFile(const std::string& path, std::span<const std::uint8_t> content, FileAccess access) {
    const std::filesystem::path folder = std::filesystem::path(path).parent_path();
    if (!folder.empty()) std::filesystem::create_directories(folder);

    // Each write uses its own temporary file, so two threads, or two clients with the same device folder,
    // can't mix their data.
    static std::atomic<unsigned> writeCount = 0;
    const unsigned writeNumber = ++writeCount;
    const std::string temporaryPath =
        path + "." + std::to_string(getpid()) + "." + std::to_string(writeNumber) + ".new";

    // These apply to the new file, so the permissions of the replaced one are not kept.
    const mode_t permissions = access == FileAccess::OwnerOnly ? 0600 : 0644;
    try {
        const Handle handle{
            open(temporaryPath.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, permissions)};
        if (handle.descriptor < 0) Fail("can't write", path);
        WriteAll(handle.descriptor, content, path);
        if (rename(temporaryPath.c_str(), path.c_str()) != 0) Fail("can't replace", path);
    } catch (...) {
        // The handle is already closed here, and the exception holds its own copy of the error
        // code.
        unlink(temporaryPath.c_str());
        throw;
    }
}

// Stops at the first gap in the numbering, which the next RenameDamagedFile then fills.
std::vector<std::string> FindDamagedFiles(const std::string& path) {
    std::vector<std::string> found;
    std::string nextPath = DamagedFilePath(path, 1);
    while (std::filesystem::exists(nextPath)) {
        found.push_back(nextPath);
        nextPath = DamagedFilePath(path, found.size() + 1);
    }
    return found;
}

std::string RenameDamagedFile(const std::string& path) {
    const std::string renamedPath = DamagedFilePath(path, FindDamagedFiles(path).size() + 1);
    std::filesystem::rename(path, renamedPath);
    return renamedPath;
}

// Matches the names of WriteFile's temporary files: PATH.PROCESS_ID.COUNTER.new
bool IsUnfinishedFile(const std::string& path) {
    constexpr std::string_view extension = ".new";
    std::string_view rest = path;
    if (!rest.ends_with(extension)) return false;
    rest.remove_suffix(extension.size());

    // Remove ".COUNTER", then ".PROCESS_ID".
    for (int i = 0; i < 2; ++i) {
        // For "a.json.12.3.new", the rounds leave "a.json.12" and then "a.json". "a.json.new"
        // fails at once, because no digits follow its last dot.
        const std::size_t dot = rest.find_last_not_of("0123456789");
        if (dot == rest.npos || rest[dot] != '.' || dot + 1 == rest.size()) return false;
        rest = rest.substr(0, dot);
    }
    return true;
}

}  // namespace engine
