/*
 * Serves the master tables from a folder beside the executable. The first call of All() lists that
 * folder and derives each version from the file's bytes. This list then stays fixed until the
 * process ends, and decides which names Read() accepts. Contents aren't cached: Read() and the
 * archive functions load them from disk when called.
 */
#include "sample/tables/MasterTables.h"

#include <zlib.h>

#include <algorithm>
#include <filesystem>

#include "engine/storage/File.h"
#include "engine/storage/ZipWriter.h"

namespace sample {
namespace {

namespace fs = std::filesystem;

const fs::path& TableFolder() {
    // Starts from the executable's own path, so the working directory doesn't matter.
    static const fs::path folder = fs::read_symlink("/proc/self/exe").parent_path() / "sample/tables";
    return folder;
}

std::vector<std::uint8_t> ReadTableFile(const std::string& name) {
    // A file that can't be read gives the same result as an empty one.
    return engine::ReadFile((TableFolder() / name).string()).value_or(std::vector<std::uint8_t>());
}

std::vector<MasterTables::Table> FindTables() {
    std::vector<MasterTables::Table> tables;
    for (const auto& entry : fs::directory_iterator(TableFolder())) {
        if (entry.path().extension() != ".bytes") continue;
        const std::vector<std::uint8_t> bytes = ReadTableFile(entry.path().filename());
        const auto checksum = crc32(0, bytes.data(), bytes.size());
        // The shift makes the 32-bit checksum fit a signed integer: 0xFFFFFFFF becomes 0x7FFFFFFF.
        tables.push_back({.name = entry.path().stem(),
                          .version = static_cast<std::int32_t>(checksum >> 1)});  // always positive
    }
    // Directory iteration has no specified order.
    std::ranges::sort(tables, {}, &MasterTables::Table::name);
    return tables;
}

}  // namespace

const std::vector<MasterTables::Table>& MasterTables::All() {
    static const std::vector<Table> tables = FindTables();
    return tables;
}

std::vector<std::uint8_t> MasterTables::Read(std::string_view name) {
    auto found = std::ranges::find(All(), name, &Table::name);
    // The path is built from the listed name, so an unlisted name never reaches the disk.
    return found == All().end() ? std::vector<std::uint8_t>() : ReadTableFile(found->name + ".bytes");
}

std::vector<std::uint8_t> MasterTables::Archive() { return ReadTableFile("all.zip"); }

std::vector<std::uint8_t> MasterTables::ArchiveWith(const std::string& name,
                                                    const std::vector<std::uint8_t>& content) {
    engine::ZipWriter archive(Archive());
    archive.Add(name + ".bytes", engine::AsText(content));
    return archive.Finish();
}

}  // namespace sample
