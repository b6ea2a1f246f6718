#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A text's bytes, and what bytes say as a text: both look at the same memory.
inline std::span<const std::uint8_t> AsBytes(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
inline std::string_view AsText(std::span<const std::uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// The whole file, or nothing when there is none. Throws when it can't be read.
std::optional<std::vector<std::uint8_t>> ReadFile(const std::string& path);

enum class FileAccess { Usual, OwnerOnly };

// Replaces the file as a whole: whoever is interrupted finds the old content or the new one. Makes missing
// folders. Throws when it can't be written, and then leaves the old content.
void WriteFile(const std::string& path, std::span<const std::uint8_t> content,
               FileAccess access = FileAccess::Usual);

// Takes what can't be read out of the way without losing it, and answers its new name. Throws when it stays.
std::string SetAside(const std::string& path);
std::vector<std::string> AllSetAside(const std::string& path);  // of that file, oldest first

// Whether WriteFile was killed before it had finished this file.
bool IsUnfinishedFile(const std::string& path);

}  // namespace engine
