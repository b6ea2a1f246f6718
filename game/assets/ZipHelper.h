#pragma once
#include <cstdint>
#include <span>
#include <string>

namespace game {

// Extracts ZIP archives. Stateless and thread-safe.
struct ZipHelper {
    // Extracts an archive to a folder. Throws if the archive is corrupt, if the path of an entry is outside
    // the folder, or if a file can't be written. Files that were extracted before the error remain.
    static void Extract(const std::string& extractDir, std::span<const std::uint8_t> byteData);
};

}  // namespace game
