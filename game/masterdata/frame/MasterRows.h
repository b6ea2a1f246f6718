#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "game/masterdata/frame/MasterText.h"

namespace game {

// The rows of one copy of a master table, in the copy's order. Rows are views over the copy's bytes, which
// live as long as somebody holds this: a newer copy takes nothing away from under a reader.
class MasterRows {
public:
    using Row = const flatbuffers::Table*;

    MasterRows() = default;

    // Rows start with their number, by which they are found; a number that comes twice throws.
    MasterRows(std::vector<std::uint8_t> bytes, std::vector<Row> rows);

    Row Find(int key) const;
    std::size_t Count() const { return rows.size(); }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }

private:
    std::vector<std::uint8_t> bytes;
    std::vector<Row> rows;
    std::vector<std::pair<int, std::uint32_t>> places;  // by key
};
using MasterRowsRef = std::shared_ptr<const MasterRows>;

// The same rows by the text in their second column. Of rows with the same text the last one counts, in the
// place of the first; rows without one are left out.
class MasterTextRows {
public:
    using Row = MasterRows::Row;

    MasterTextRows() = default;
    explicit MasterTextRows(MasterRowsRef rows);

    Row Find(std::string_view key) const;
    bool Contains(std::string_view key) const { return Find(key) != nullptr; }
    std::size_t Count() const { return rows.size(); }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }

private:
    MasterRowsRef copy;
    std::vector<Row> rows;
    std::unordered_map<std::string_view, std::uint32_t> places;
};

}  // namespace game
