/*
 * Turns rows written as JSON into binary master tables and loads them into the DatabaseManager.
 * TableBytes does the conversion with the schema of the table, and SetTable hands the result over
 * under the table's name. The sample tables take another path: they are read as one ZIP archive
 * and loaded with an empty name.
 */
#include "tests/game/masterdata/TestTables.h"

#include <filesystem>
#include <stdexcept>

#include "engine/storage/File.h"
#include "flatbuffers/idl.h"
#include "flatbuffers/util.h"
#include "game/masterdata/frame/DatabaseManager.h"

namespace game {

std::vector<std::uint8_t> TableBytes(const std::string& table, const std::string& rows) {
    flatbuffers::IDLOptions options;
    options.no_warnings = true;
    flatbuffers::Parser parser(options);

    std::string schema;
    if (!flatbuffers::LoadFile(("game/masterdata/schemas/" + table + ".fbs").c_str(), false, &schema))
        throw std::runtime_error("no schema of " + table + ": tests must run in the project's folder");
    // The schema must come first, because the same parser needs it to understand the rows.
    if (!parser.Parse(schema.c_str()) || !parser.Parse(("{ \"List\": " + rows + " }").c_str()))
        throw std::runtime_error(parser.error_);

    // Copies the buffer, which belongs to the local parser and ends with it.
    return {parser.builder_.GetBufferPointer(),
            parser.builder_.GetBufferPointer() + parser.builder_.GetSize()};
}

void SetTable(const std::string& table, const std::string& rows) {
    DatabaseManager::Instance()->LoadMasterDataFromBinary(TableBytes(table, rows), table);
}

std::vector<std::uint8_t> SampleArchive() {
    auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    return engine::ReadFile(program / "sample/tables/all.zip").value();
}

void SetSampleTables() {
    if (!DatabaseManager::Instance()->LoadMasterDataFromBinary(SampleArchive(), ""))
        throw std::runtime_error("the sample tables can't be loaded");
}

}  // namespace game
