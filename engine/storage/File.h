#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Return a view of text as bytes, and of bytes as text, without copying them.
inline std::span<const std::uint8_t> AsBytes(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
inline std::string_view AsText(std::span<const std::uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// Returns the contents of a file, or nothing if it doesn't exist. Throws if the file can't be read.
std::optional<std::vector<std::uint8_t>> ReadFile(const std::string& path);

enum class FileAccess { Default, OwnerOnly };

// Replaces a file atomically: after a crash, it has either the old or the new content. Creates missing
// folders. If the file can't be written, throws and keeps the old content.
void WriteFile(const std::string& path, std::span<const std::uint8_t> content,
               FileAccess access = FileAccess::Default);

// Renames a damaged file, so it isn't overwritten, and returns its new path. Throws if it can't be renamed.
std::string RenameDamagedFile(const std::string& path);
// Returns the paths of all damaged versions of this file that RenameDamagedFile has kept, oldest first.
std::vector<std::string> FindDamagedFiles(const std::string& path);

// Returns true for the path of a temporary file created by WriteFile. Such a file is only left behind if the
// program was killed while writing.
bool IsUnfinishedFile(const std::string& path);

}  // namespace engine
