#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "game/masterdata/frame/MasterText.h"

namespace game {

// The rows of a master table, in their original order. Rows point into binary data that this object owns, so
// keep a MasterRowsRef while you use them. The table may be loaded again at any time.
class MasterRows {
public:
    using Row = const flatbuffers::Table*;

    MasterRows() = default;

    // The first column of each row is its key. Throws if two rows have the same key.
    MasterRows(std::vector<std::uint8_t> bytes, std::vector<Row> rows);

    Row Find(int key) const;
    std::size_t Count() const { return rows.size(); }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }

private:
    std::vector<std::uint8_t> bytes;
    std::vector<Row> rows;
    std::vector<std::pair<int, std::uint32_t>> indexByKey;  // key and index into `rows`, sorted by key
};
using MasterRowsRef = std::shared_ptr<const MasterRows>;

// The rows of a master table with text keys, which are stored in the second column. If several rows have the
// same key, only the last one is kept. Rows without a key are omitted.
class MasterTextRows {
public:
    using Row = MasterRows::Row;

    MasterTextRows() = default;
    explicit MasterTextRows(MasterRowsRef allRows);

    Row Find(std::string_view key) const;
    bool Contains(std::string_view key) const { return Find(key) != nullptr; }
    std::size_t Count() const { return rows.size(); }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }

private:
    MasterRowsRef table;  // keeps the binary data valid
    std::vector<Row> rows;
    std::unordered_map<std::string_view, std::uint32_t> indexByKey;
};

}  // namespace game
