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

const fs::path& Folder() {
    static const fs::path folder = fs::read_symlink("/proc/self/exe").parent_path() / "sample/tables";
    return folder;
}

std::vector<std::uint8_t> Read(const std::string& file) {
    return engine::ReadFile((Folder() / file).string()).value_or(std::vector<std::uint8_t>());
}

std::vector<MasterTables::Table> FindTables() {
    std::vector<MasterTables::Table> tables;
    for (const auto& entry : fs::directory_iterator(Folder())) {
        if (entry.path().extension() != ".bytes") continue;
        std::vector<std::uint8_t> bytes = Read(entry.path().filename());
        tables.push_back(
            {entry.path().stem(), static_cast<std::int32_t>(crc32(0, bytes.data(), bytes.size()) >> 1)});
    }
    std::ranges::sort(tables, {}, &MasterTables::Table::name);
    return tables;
}

}  // namespace

const std::vector<MasterTables::Table>& MasterTables::All() {
    static const std::vector<Table> tables = FindTables();
    return tables;
}

std::vector<std::uint8_t> MasterTables::Copy(std::string_view name) {
    auto found = std::ranges::find(All(), name, &Table::name);
    return found == All().end() ? std::vector<std::uint8_t>() : Read(found->name + ".bytes");
}

std::vector<std::uint8_t> MasterTables::Archive() { return Read("all.zip"); }

std::vector<std::uint8_t> MasterTables::Archive(const std::string& name,
                                                const std::vector<std::uint8_t>& content) {
    std::vector<std::uint8_t> all = Archive();
    zip_source_t* source = zip_source_buffer_create(all.data(), all.size(), 0, nullptr);
    zip_source_keep(source);
    zip_t* archive = zip_open_from_source(source, 0, nullptr);
    if (!archive) throw std::runtime_error("the archive of the master tables can't be read");
    zip_file_add(archive, (name + ".bytes").c_str(),
                 zip_source_buffer(archive, content.data(), content.size(), 0), ZIP_FL_OVERWRITE);
    zip_close(archive);

    zip_source_open(source);
    zip_source_seek(source, 0, SEEK_END);
    std::vector<std::uint8_t> changed(zip_source_tell(source));
    zip_source_seek(source, 0, SEEK_SET);
    zip_source_read(source, changed.data(), changed.size());
    zip_source_close(source);
    zip_source_free(source);
    return changed;
}

}  // namespace sample
