// Builds the master tables of the sample world from text files:
//   build_tables SCHEMAS ROWS GENERATED TEXTS SERVER CLIENT
//
// SCHEMAS: folder of the FlatBuffers schemas. m_item.fbs defines the columns of the table m_item.
// ROWS: folder of the rows. m_item.json contains those of m_item (see Table.h). Columns that it doesn't list
// are empty.
// GENERATED: folder of rows that the build has generated, in the same format. They replace those in ROWS.
// TEXTS: folder of the localized strings, which become the rows of m_text (see ExpandTexts).
// SERVER: folder for the complete tables, and for all.zip, which contains all of them. The game server sends
// these files.
// CLIENT: folder for the tables that ship with the client. They have no rows, because other servers can use
// the same ids for different things.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "engine/core/ContentNode.h"
#include "engine/storage/ZipWriter.h"
#include "flatbuffers/idl.h"
#include "sample/tools/TableChecks.h"
#include "sample/tools/Translations.h"

namespace {

namespace fs = std::filesystem;
using engine::ContentNode;
using flatbuffers::FieldDef;
using flatbuffers::FlatBufferBuilder;
using flatbuffers::StructDef;
using sample::Table;

std::string ReadText(const fs::path& path) {
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
}

void WriteFile(const fs::path& path, const std::uint8_t* bytes, std::size_t size) {
    std::ofstream file(path, std::ios::binary);
    if (!file.write(reinterpret_cast<const char*>(bytes), size))
        throw std::runtime_error("can't write " + path.string());
}

std::vector<fs::path> ListFiles(const fs::path& folder, const char* extension) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(folder))
        if (entry.path().extension() == extension) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

// Creates a text value. Error messages refer to it by the position of `source` in its file.
ContentNode MakeTextNode(const ContentNode& source, const std::string& text) {
    ContentNode node = source;
    node.kind = ContentNode::Kind::Text;
    node.text = text;
    return node;
}

// Creates a row of m_text.
std::vector<ContentNode> MakeTextRow(int id, const std::string& key, const ContentNode& texts) {
    ContentNode idNode;
    idNode.kind = ContentNode::Kind::Number;
    idNode.number = id;
    std::vector<ContentNode> row = {idNode, MakeTextNode(texts, key)};
    for (const ContentNode& text : sample::ExpandTexts(texts)) row.push_back(text);
    return row;
}

// Creates the table m_text from all files with localized strings.
Table ReadTextTable(const fs::path& folder) {
    Table table{.columns = {"Id", "TextKey", "TextJpn", "TextHkg", "TextEng", "TextTch", "TextSch", "TextGer",
                            "TextFra", "TextIta", "TextSpa"}};
    std::set<std::string> keys;
    for (const fs::path& path : ListFiles(folder, ".json")) {
        const ContentNode file = ContentNode::Parse(ReadText(path), path.string());
        for (const auto& [key, texts] : file.Object()) {
            const bool isNew = keys.insert(key).second;
            if (!isNew) texts.FailExpecting("a new key: " + key + " already has a text");
            const int id = static_cast<int>(table.rows.size()) + 1;
            table.rows.push_back(MakeTextRow(id, key, texts));
        }
    }
    return table;
}

void AddValue(FlatBufferBuilder& builder, const FieldDef& column, const ContentNode& value) {
    auto offset = column.value.offset;
    switch (column.value.type.base_type) {
        case flatbuffers::BASE_TYPE_INT:
            builder.AddElement<std::int32_t>(offset, value.Integer(), 0);
            break;
        case flatbuffers::BASE_TYPE_FLOAT:
            builder.AddElement<float>(offset, value.Number(), 0);
            break;
        case flatbuffers::BASE_TYPE_BOOL:
            builder.AddElement<std::uint8_t>(offset, value.Bool(), 0);
            break;
        default:
            value.FailExpecting("no value in this column");
    }
}

// Adds one row of a table to the FlatBuffer, omitting its null values.
flatbuffers::Offset<void> AddRow(FlatBufferBuilder& builder, const StructDef& type, const Table& table,
                                 std::size_t index) {
    // The strings must be written before the row that refers to them.
    using String = flatbuffers::Offset<flatbuffers::String>;
    const auto& values = table.rows[index];
    std::vector<std::pair<const FieldDef*, String>> texts;
    std::vector<std::pair<const FieldDef*, const ContentNode*>> numbers;
    for (std::size_t i = 0; i < values.size(); i++) {
        const FieldDef* column = type.fields.Lookup(table.columns[i]);
        if (!column || values[i].Is(ContentNode::Kind::Null)) continue;
        if (column->value.type.base_type == flatbuffers::BASE_TYPE_STRING)
            texts.emplace_back(column, builder.CreateSharedString(values[i].Text()));
        else
            numbers.emplace_back(column, &values[i]);
    }

    auto start = builder.StartTable();
    for (auto& [column, text] : texts) builder.AddOffset(column->value.offset, text);
    for (auto& [column, value] : numbers) AddValue(builder, *column, *value);
    return builder.EndTable(start);
}

void WriteTable(const fs::path& path, const StructDef& type, const Table& table) {
    FlatBufferBuilder builder;
    std::vector<flatbuffers::Offset<void>> offsets;
    for (std::size_t i = 0; i < table.rows.size(); i++) offsets.push_back(AddRow(builder, type, table, i));
    auto list = builder.CreateVector(offsets);

    constexpr flatbuffers::voffset_t firstField = 4;  // the root table has one field, the list of rows
    auto start = builder.StartTable();
    builder.AddOffset(firstField, list);
    builder.Finish(flatbuffers::Offset<void>(builder.EndTable(start)));
    WriteFile(path, builder.GetBufferPointer(), builder.GetSize());
}

// Throws an exception if two rows have the same value in the first column, the key. The client would reject
// the table.
void CheckKeys(const StructDef& type, const Table& table) {
    const std::string& keyName = type.fields.vec.at(0)->name;
    const std::size_t keyColumn = table.IndexOf(keyName);
    const bool hasKeys = table.HasColumn(keyName);
    if (!hasKeys && table.rows.size() > 1) throw std::runtime_error(type.name + ": rows without " + keyName);
    if (!hasKeys) return;

    std::map<int, int> lines;  // by key
    for (const auto& row : table.rows) {
        const ContentNode& key = row[keyColumn];
        const auto [previous, isNew] = lines.emplace(key.Integer(), key.line);
        if (!isNew)
            key.FailExpecting("a new " + keyName + ": line " + std::to_string(previous->second) +
                              " also has " + std::to_string(key.Integer()));
    }
}

// Writes a table in two versions: with all rows for the game server, and empty for the client.
void BuildTable(const fs::path& schemaPath, const Table& table, const fs::path& serverFolder,
                const fs::path& clientFolder) {
    const std::string name = schemaPath.stem();
    flatbuffers::IDLOptions options;
    options.no_warnings = true;
    flatbuffers::Parser schema(options);
    if (!schema.Parse(ReadText(schemaPath).c_str())) throw std::runtime_error(name + ": " + schema.error_);

    const StructDef& type = *schema.root_struct_def_->fields.vec.at(0)->value.type.struct_def;
    for (const std::string& column : table.columns)
        if (!type.fields.Lookup(column)) throw std::runtime_error(name + ": no column " + column);
    CheckKeys(type, table);

    const Table emptyTable;
    WriteTable(serverFolder / (name + ".bytes"), type, table);
    WriteTable(clientFolder / (name + "Client.bytes"), type, emptyTable);
}

// Reads all tables that have a schema. The result contains them by name.
std::map<std::string, Table> ReadTables(const fs::path& schemas, const fs::path& rows,
                                        const fs::path& generatedRows, const fs::path& texts) {
    std::map<std::string, Table> tables;
    for (const fs::path& schema : ListFiles(schemas, ".fbs")) {
        const std::string name = schema.stem(), file = name + ".json";
        const fs::path folder = fs::exists(generatedRows / file) ? generatedRows : rows;
        tables[name] = name == "m_text" ? ReadTextTable(texts) : sample::ReadTable(folder / file);
    }
    for (const fs::path& file : ListFiles(rows, ".json"))
        if (!tables.contains(file.stem()))
            throw std::runtime_error(file.string() + ": there is no such table");
    return tables;
}

// Packs all tables in a folder into all.zip.
void PackTables(const fs::path& folder) {
    engine::ZipWriter archive;
    for (const fs::path& file : ListFiles(folder, ".bytes")) archive.Add(file.filename(), ReadText(file));
    const std::vector<std::uint8_t> bytes = archive.Finish();
    WriteFile(folder / "all.zip", bytes.data(), bytes.size());
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 7) {
        std::fprintf(stderr, "build_tables SCHEMAS ROWS GENERATED TEXTS SERVER CLIENT\n");
        return 2;
    }
    try {
        const fs::path schemas = arguments[1], rows = arguments[2], generatedRows = arguments[3],
                       texts = arguments[4], server = arguments[5], client = arguments[6];
        fs::create_directories(server);
        fs::create_directories(client);
        const std::map<std::string, Table> tables = ReadTables(schemas, rows, generatedRows, texts);
        const std::vector<std::string> errors = sample::CheckTables(tables);
        for (const std::string& error : errors) std::fprintf(stderr, "%s\n", error.c_str());
        if (!errors.empty()) return 1;

        for (const auto& [name, table] : tables) BuildTable(schemas / (name + ".fbs"), table, server, client);
        PackTables(server);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "build_tables: %s\n", error.what());
        return 1;
    }
}
