#include "game/assets/ZipHelper.h"

#include <filesystem>
#include <stdexcept>

#include "engine/storage/File.h"
#include "engine/storage/Folders.h"
#include "engine/storage/ZipReader.h"

namespace game {

void ZipHelper::Extract(const std::string& extractDir, std::span<const std::uint8_t> byteData) {
    constexpr std::uint64_t maxFileSize = 1 << 30;  // maximum uncompressed size of a file in bytes
    std::filesystem::create_directories(extractDir);
    engine::ZipReader reader(byteData);
    while (reader.Next()) {
        // Normalize the name, because some archivers add "./" to the start of every name.
        std::string name = std::filesystem::path(reader.Name()).lexically_normal();
        if (name == ".") continue;
        const bool isFolder = name.ends_with('/');
        if (isFolder) name.pop_back();
        if (!engine::IsSafeRelativeName(name))
            throw std::runtime_error("unsafe file name in the archive: " + name);

        const std::string path = extractDir + "/" + name;
        if (isFolder)
            std::filesystem::create_directories(path);
        else
            engine::WriteFile(path, reader.Read(maxFileSize));
    }
}

}  // namespace game
