#include "sample/tables/MasterTables.h"

#include <zip.h>
#include <zlib.h>

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "engine/storage/File.h"

namespace sample {
namespace {

namespace fs = std::filesystem;

const fs::path& TableFolder() {
    static const fs::path folder = fs::read_symlink("/proc/self/exe").parent_path() / "sample/tables";
    return folder;
}

std::vector<std::uint8_t> ReadTableFile(const std::string& name) {
    return engine::ReadFile((TableFolder() / name).string()).value_or(std::vector<std::uint8_t>());
}

std::vector<MasterTables::Table> FindTables() {
    std::vector<MasterTables::Table> tables;
    for (const auto& entry : fs::directory_iterator(TableFolder())) {
        if (entry.path().extension() != ".bytes") continue;
        const std::vector<std::uint8_t> bytes = ReadTableFile(entry.path().filename());
        const auto checksum = crc32(0, bytes.data(), bytes.size());
        tables.push_back({.name = entry.path().stem(),
                          .version = static_cast<std::int32_t>(checksum >> 1)});  // always positive
    }
    std::ranges::sort(tables, {}, &MasterTables::Table::name);
    return tables;
}

// Returns the bytes that have been written to a source in memory, and frees the source.
std::vector<std::uint8_t> TakeBytes(zip_source_t* source) {
    zip_source_open(source);
    zip_source_seek(source, 0, SEEK_END);
    std::vector<std::uint8_t> bytes(zip_source_tell(source));
    zip_source_seek(source, 0, SEEK_SET);
    zip_source_read(source, bytes.data(), bytes.size());
    zip_source_close(source);
    zip_source_free(source);
    return bytes;
}

}  // namespace

const std::vector<MasterTables::Table>& MasterTables::All() {
    static const std::vector<Table> tables = FindTables();
    return tables;
}

std::vector<std::uint8_t> MasterTables::Read(std::string_view name) {
    auto found = std::ranges::find(All(), name, &Table::name);
    return found == All().end() ? std::vector<std::uint8_t>() : ReadTableFile(found->name + ".bytes");
}

std::vector<std::uint8_t> MasterTables::Archive() { return ReadTableFile("all.zip"); }

std::vector<std::uint8_t> MasterTables::ArchiveWith(const std::string& name,
                                                    const std::vector<std::uint8_t>& content) {
    std::vector<std::uint8_t> oldBytes = Archive();
    zip_source_t* bytes = zip_source_buffer_create(oldBytes.data(), oldBytes.size(), 0, nullptr);
    zip_source_keep(bytes);  // otherwise zip_close() would free it
    zip_t* archive = zip_open_from_source(bytes, 0, nullptr);
    if (!archive) throw std::runtime_error("the archive of the master tables can't be read");

    zip_source_t* table = zip_source_buffer(archive, content.data(), content.size(), 0);
    zip_file_add(archive, (name + ".bytes").c_str(), table, ZIP_FL_OVERWRITE);
    zip_close(archive);  // writes the new archive to `bytes`
    return TakeBytes(bytes);
}

}  // namespace sample
