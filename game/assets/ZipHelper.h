#pragma once
#include <cstdint>
#include <span>
#include <string>

namespace game {

// Unpacks archives that carry a whole folder of files. Keeps nothing and may run on any thread.
struct ZipHelper {
    // Throws when the archive is damaged, an entry would leave the folder, or a file can't be written; what
    // was written before that stays.
    static void Extract(const std::string& extractDir, std::span<const std::uint8_t> byteData);
};

}  // namespace game
