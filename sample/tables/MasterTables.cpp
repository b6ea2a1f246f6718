#include "sample/tables/MasterTables.h"

#include <zlib.h>

#include <algorithm>
#include <filesystem>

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

}  // namespace sample
