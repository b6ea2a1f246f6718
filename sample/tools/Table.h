#pragma once
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ContentNode.h"

namespace sample {

// The content of a master table: the column names, and the rows with one value for each column.
struct Table {
    std::vector<std::string> columns;
    std::vector<std::vector<engine::ContentNode>> rows;

    // Returns the index of a column, or the number of columns if there is none with this name.
    std::size_t IndexOf(std::string_view column) const {
        return static_cast<std::size_t>(std::ranges::find(columns, column) - columns.begin());
    }
    bool HasColumn(std::string_view column) const { return IndexOf(column) < columns.size(); }

    // Returns the values in a column. The result is empty if there is none with this name.
    std::vector<engine::ContentNode> Column(std::string_view column) const {
        std::vector<engine::ContentNode> values;
        if (!HasColumn(column)) return values;
        for (const auto& row : rows) values.push_back(row[IndexOf(column)]);
        return values;
    }
};

// Parses a table such as
//   { "columns": ["Id", "Price"], "rows": [[1, 100], [2, 250]] }
// Error messages contain the name of the file.
inline Table ParseTable(std::string_view text, const std::string& fileName) {
    Table table;
    const engine::ContentNode file = engine::ContentNode::Parse(text, fileName);
    for (const engine::ContentNode& column : file.At("columns").List()) {
        if (table.HasColumn(column.Text())) column.FailExpecting("a new column");
        table.columns.push_back(column.Text());
    }
    for (const engine::ContentNode& row : file.At("rows").List()) {
        if (row.List().size() != table.columns.size())
            row.FailExpecting(std::to_string(table.columns.size()) + " values instead of " +
                              std::to_string(row.items.size()));
        table.rows.push_back(row.items);
    }
    return table;
}

// Returns an empty table if there is no such file.
inline Table ReadTable(const std::filesystem::path& path) {
    if (!std::filesystem::exists(path)) return {};
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    return ParseTable(text.str(), path.string());
}

}  // namespace sample
