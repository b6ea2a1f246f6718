// Usage: make_records FOLDER SCHEMA…
// Generates C++ code for the master tables from their FlatBuffers schemas:
//   CountryMaster.h    the record type of the table m_country
//   MasterTables.cpp   functions that verify tables and convert their rows to records
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "flatbuffers/idl.h"

namespace {

struct Table {
    // The file name without extension, and the singular and plural names of the records, such as "m_country",
    // "Country" and "Countrys".
    std::string stem, name, pluralName;
    const flatbuffers::StructDef* rowType;  // row of the full table, such as CountryServer
    bool hasTextKey;
    std::unique_ptr<flatbuffers::Parser> schema;
};

std::string ReadText(const std::string& path) {
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
}

// Writes a file unless it already has this content, so changing a table only rebuilds the code that uses it.
void WriteText(const std::string& path, const std::string& text) {
    if (std::filesystem::exists(path) && ReadText(path) == text) return;
    if (!(std::ofstream(path) << text)) throw std::runtime_error("can't write " + path);
}

std::string RemoveSuffix(const std::string& text, std::string_view suffix) {
    return text.substr(0, text.size() - suffix.size());
}

// Parses the schema of a master table. The table has text keys if its Client version (see DatabaseEnum.h) has
// more than one column.
Table ReadSchema(const std::string& path) {
    flatbuffers::IDLOptions options;
    options.no_warnings = true;
    auto schema = std::make_unique<flatbuffers::Parser>(options);
    if (!schema->Parse(ReadText(path).c_str(), nullptr, path.c_str()))
        throw std::runtime_error(schema->error_);

    const auto* root = schema->root_struct_def_;
    const auto* serverRow = root->fields.vec.at(0)->value.type.struct_def;
    const std::string name = RemoveSuffix(serverRow->name, "Server");
    const auto* clientRow = schema->LookupStruct("MasterData." + name + "Client");
    if (!clientRow) throw std::runtime_error(path + ": no table " + name + "Client");

    return {.stem = std::filesystem::path(path).stem(),
            .name = name,
            .pluralName = RemoveSuffix(root->name, "Server"),
            .rowType = serverRow,
            .hasTextKey = clientRow->fields.vec.size() > 1,
            .schema = std::move(schema)};
}

const char* TypeOf(const flatbuffers::FieldDef& column) {
    switch (column.value.type.base_type) {
        case flatbuffers::BASE_TYPE_INT:
            return "int";
        case flatbuffers::BASE_TYPE_FLOAT:
            return "float";
        case flatbuffers::BASE_TYPE_BOOL:
            return "bool";
        case flatbuffers::BASE_TYPE_STRING:
            return "MasterText";
        default:
            throw std::runtime_error(column.name + ": unsupported type; use int, float, bool or string");
    }
}

// Returns the initializer of a record's field, or an empty string if the type initializes itself.
std::string InitializerOf(const std::string& type) {
    if (type == "int" || type == "float") return " = 0";
    if (type == "bool") return " = false";
    return "";
}

// Returns the columns that become fields of the record. Records of tables with text keys don't contain the
// first two columns, which are the ID and the key.
std::vector<const flatbuffers::FieldDef*> ColumnsOf(const Table& table) {
    const auto& columns = table.rowType->fields.vec;
    const int omittedCount = table.hasTextKey ? 2 : 0;
    return {columns.begin() + omittedCount, columns.end()};
}

std::string GenerateRecordHeader(const Table& table) {
    std::ostringstream text;
    text << "// Generated from " << table.stem
         << ".fbs\n#pragma once\n#include \"game/masterdata/frame/MasterText.h\"\n\n"
         << "namespace game {\n\nstruct " << table.name << "Master {\n";
    for (const auto* column : ColumnsOf(table)) {
        const std::string type = TypeOf(*column);
        text << "    " << type << ' ' << column->name << InitializerOf(type) << ";\n";
    }
    text << "\n    using Key = " << (table.hasTextKey ? "std::string_view" : "int") << ";\n"
         << "    static constexpr const char* TableName = \"" << table.stem << "\";\n"
         << "    static constexpr const char* RecordName = \"" << table.name << "Master\";\n"
         << "    void Read(const flatbuffers::Table& row);\n};\n\n}  // namespace game\n";
    return text.str();
}

std::string GenerateTablesSource(const std::vector<Table>& tables) {
    std::ostringstream text;
    text << "// Generated from the schemas of the master tables\n#include "
            "\"game/masterdata/frame/MasterTables.h\"\n\n";
    for (const auto& table : tables)
        text << "#include \"generated/masterdata/" << table.name << "Master.h\"\n"
             << "#include \"generated/masterdata/" << table.stem << "_generated.h\"\n";

    text << "\nnamespace game {\n\n";
    for (const auto& table : tables) {
        text << "void " << table.name << "Master::Read(const flatbuffers::Table& table) {\n"
             << "    const auto& row = reinterpret_cast<const MasterData::" << table.name
             << "Server&>(table);\n";
        for (const auto* column : ColumnsOf(table))
            text << "    CopyColumn(" << column->name << ", row." << column->name << "());\n";
        text << "}\n";
    }

    text << "\nconst MasterTableType masterTableTypes[] = {\n";
    for (const auto& table : tables)
        text << "    {\"" << table.stem << "\", {Verify<MasterData::" << table.pluralName
             << "Client>, Verify<MasterData::" << table.pluralName << "Server>}},\n";
    text << "};\nconst std::size_t masterTableCount = " << tables.size() << ";\n\n}  // namespace game\n";
    return text.str();
}

}  // namespace

int main(int argc, char** argv) {
    try {
        const std::string folder = argv[1];
        std::vector<Table> tables;
        for (int i = 2; i < argc; ++i) tables.push_back(ReadSchema(argv[i]));

        for (const auto& table : tables)
            WriteText(folder + "/" + table.name + "Master.h", GenerateRecordHeader(table));
        WriteText(folder + "/MasterTables.cpp", GenerateTablesSource(tables));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "make_records: %s\n", error.what());
        return 1;
    }
}
