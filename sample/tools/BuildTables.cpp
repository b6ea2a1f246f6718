// Makes the master tables of the sample world from texts that people write:
//   build_tables SCHEMAS ROWS MADE TEXTS SERVER CLIENT
//
// SCHEMAS: m_x.fbs, the columns.
// ROWS: m_x.json, { "columns": ["Id", "Price"], "rows": [[1, 100], [2, 250]] }; columns left out are empty.
// MADE: the same, for tables whose rows the build makes.
// TEXTS: the rows of "m_text" (see ReadTexts).
// SERVER: gets every full copy, and all of them in all.zip, as the game server sends them.
// CLIENT: gets the key-only copies that ship with the client. They have no rows: the client plays on other
// servers, too, where the same ids may stand for something else.
#include <zip.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include "engine/core/ContentNode.h"
#include "flatbuffers/idl.h"

namespace {

namespace fs = std::filesystem;
using engine::ContentNode;
using flatbuffers::FieldDef;
using flatbuffers::FlatBufferBuilder;
using flatbuffers::StructDef;

std::string ReadText(const fs::path& path) {
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
}

void Write(const fs::path& path, const std::uint8_t* bytes, std::size_t size) {
    std::ofstream file(path, std::ios::binary);
    if (!file.write(reinterpret_cast<const char*>(bytes), size))
        throw std::runtime_error("can't write " + path.string());
}

std::vector<fs::path> FilesOf(const fs::path& folder, const char* ending) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(folder))
        if (entry.path().extension() == ending) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

// The rows of one table, each value beside the name of its column.
struct Rows {
    std::vector<std::string> columns;
    std::vector<std::vector<ContentNode>> rows;
};

Rows ReadRows(const fs::path& path) {
    Rows result;
    if (!fs::exists(path)) return result;
    ContentNode file = ContentNode::Parse(ReadText(path), path.string());
    for (const ContentNode& column : file.At("columns").List()) {
        if (std::ranges::count(result.columns, column.Text()) > 0) column.Fail("a new column");
        result.columns.push_back(column.Text());
    }
    for (const ContentNode& row : file.At("rows").List()) {
        if (row.List().size() != result.columns.size())
            row.Fail(std::to_string(result.columns.size()) + " values, not " +
                     std::to_string(row.items.size()));
        result.rows.push_back(row.items);
    }
    return result;
}

ContentNode TextNode(const ContentNode& place, const std::string& text) {
    ContentNode node = place;
    node.kind = ContentNode::Kind::Text;
    node.text = text;
    return node;
}

// "KEY": nine texts in the order of the columns; or four, for names: Japanese, Traditional and Simplified
// Chinese, and one for every other language; or one for all.
std::vector<ContentNode> NineTexts(const ContentNode& texts) {
    if (texts.Is(ContentNode::Kind::Text)) return std::vector<ContentNode>(9, texts);
    const auto& t = texts.List();
    if (t.size() == 9) return t;
    if (t.size() == 4) return {t[0], t[1], t[3], t[1], t[2], t[3], t[3], t[3], t[3]};
    texts.Fail("one text, four or nine");
}

Rows ReadTexts(const fs::path& folder) {
    Rows result{{"Id", "TextKey", "TextJpn", "TextHkg", "TextEng", "TextTch", "TextSch", "TextGer", "TextFra",
                 "TextIta", "TextSpa"},
                {}};
    std::set<std::string> keys;
    for (const fs::path& path : FilesOf(folder, ".json")) {
        ContentNode file = ContentNode::Parse(ReadText(path), path.string());
        for (const auto& [key, texts] : file.Object()) {
            if (!keys.insert(key).second) texts.Fail("a new key: " + key + " has a text already");
            std::vector<ContentNode> row = NineTexts(texts);
            ContentNode id;
            id.kind = ContentNode::Kind::Number;
            id.number = result.rows.size() + 1;
            row.insert(row.begin(), {id, TextNode(texts, key)});
            result.rows.push_back(std::move(row));
        }
    }
    return result;
}

void AddValue(FlatBufferBuilder& builder, const FieldDef& column, const ContentNode& value) {
    auto place = column.value.offset;
    switch (column.value.type.base_type) {
        case flatbuffers::BASE_TYPE_INT:
            builder.AddElement<std::int32_t>(place, value.Integer(), 0);
            break;
        case flatbuffers::BASE_TYPE_FLOAT:
            builder.AddElement<float>(place, value.Number(), 0);
            break;
        case flatbuffers::BASE_TYPE_BOOL:
            builder.AddElement<std::uint8_t>(place, value.Bool(), 0);
            break;
        default:
            value.Fail("no value in this column");
    }
}

// One row, with those of the given values whose columns this copy has.
flatbuffers::Offset<void> AddRow(FlatBufferBuilder& builder, const StructDef& type, const Rows& rows,
                                 std::size_t at) {
    using String = flatbuffers::Offset<flatbuffers::String>;
    const auto& values = rows.rows[at];
    std::vector<std::pair<const FieldDef*, String>> texts;
    std::vector<std::pair<const FieldDef*, const ContentNode*>> numbers;
    for (std::size_t i = 0; i < values.size(); i++) {
        const FieldDef* column = type.fields.Lookup(rows.columns[i]);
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

void BuildCopy(const fs::path& path, const StructDef& type, const Rows& rows) {
    FlatBufferBuilder builder;
    std::vector<flatbuffers::Offset<void>> all;
    for (std::size_t i = 0; i < rows.rows.size(); i++) all.push_back(AddRow(builder, type, rows, i));
    auto list = builder.CreateVector(all);
    auto start = builder.StartTable();
    builder.AddOffset(4, list);
    builder.Finish(flatbuffers::Offset<void>(builder.EndTable(start)));
    Write(path, builder.GetBufferPointer(), builder.GetSize());
}

// A client refuses a table with two rows of one key, which is the first column.
void CheckKeys(const StructDef& type, const Rows& rows) {
    const std::string& key = type.fields.vec.at(0)->name;
    const auto column = std::find(rows.columns.begin(), rows.columns.end(), key) - rows.columns.begin();
    if (column == std::ssize(rows.columns) && rows.rows.size() > 1)
        throw std::runtime_error(type.name + ": rows without " + key);
    std::set<int> keys;
    for (const auto& row : rows.rows)
        if (column < std::ssize(row) && !keys.insert(row[column].Integer()).second)
            row[column].Fail("a new " + key);
}

void BuildTable(const fs::path& schemaPath, const Rows& rows, const fs::path& server,
                const fs::path& client) {
    flatbuffers::IDLOptions options;
    options.no_warnings = true;
    flatbuffers::Parser schema(options);
    std::string name = schemaPath.stem();
    if (!schema.Parse(ReadText(schemaPath).c_str())) throw std::runtime_error(name + ": " + schema.error_);
    const StructDef& full = *schema.root_struct_def_->fields.vec.at(0)->value.type.struct_def;
    for (const std::string& column : rows.columns)
        if (!full.fields.Lookup(column)) throw std::runtime_error(name + ": no column " + column);
    CheckKeys(full, rows);
    BuildCopy(server / (name + ".bytes"), full, rows);
    BuildCopy(client / (name + "Client.bytes"), full, {});
}

void Pack(const fs::path& folder) {
    fs::path path = folder / "all.zip";
    fs::remove(path);
    zip_t* archive = zip_open(path.c_str(), ZIP_CREATE, nullptr);
    for (const fs::path& file : FilesOf(folder, ".bytes"))
        zip_file_add(archive, file.filename().c_str(), zip_source_file(archive, file.c_str(), 0, -1), 0);
    if (zip_close(archive) != 0) throw std::runtime_error("can't write " + path.string());
}

}  // namespace

int main(int count, char** words) {
    if (count != 7) {
        std::fprintf(stderr, "build_tables SCHEMAS ROWS MADE TEXTS SERVER CLIENT\n");
        return 2;
    }
    try {
        fs::path server = words[5], client = words[6];
        fs::create_directories(server);
        fs::create_directories(client);
        for (const fs::path& schema : FilesOf(words[1], ".fbs")) {
            std::string name = schema.stem(), file = name + ".json";
            fs::path rows = fs::exists(words[3] / fs::path(file)) ? words[3] : words[2];
            BuildTable(schema, name == "m_text" ? ReadTexts(words[4]) : ReadRows(rows / file), server,
                       client);
        }
        Pack(server);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "build_tables: %s\n", error.what());
        return 1;
    }
}
