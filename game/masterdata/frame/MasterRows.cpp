/*
 * Indexes the rows of a master table by key. MasterRows sorts pairs of key and position for a
 * binary search, and MasterTextRows builds a hash map over the rows of a MasterRows. Both look up
 * a position first and then the row, and return null for an unknown key.
 */
#include "game/masterdata/frame/MasterRows.h"

#include <algorithm>
#include <stdexcept>
#include <string>

#include "flatbuffers/flatbuffers.h"

namespace game {
namespace {

// FlatBuffers' numbers for the first two fields of a table.
constexpr flatbuffers::voffset_t firstColumn = 4, secondColumn = 6;

std::string_view TextKeyOf(MasterRows::Row row) {
    const auto* key = row->GetPointer<const flatbuffers::String*>(secondColumn);
    return key ? key->string_view() : std::string_view();
}

}  // namespace

MasterRows::MasterRows(std::vector<std::uint8_t> bytes, std::vector<Row> rows)
    : bytes(std::move(bytes)), rows(std::move(rows)) {
    // Without `this->`, `rows` would mean the parameter, which has just been moved from.
    indexByKey.reserve(this->rows.size());
    // The keys 30, 10, 20 give the pairs (30, 0), (10, 1), (20, 2), which are sorted to (10, 1),
    // (20, 2), (30, 0). A row without a key column gets the key 0.
    for (Row row : this->rows)
        indexByKey.emplace_back(row->GetField<std::int32_t>(firstColumn, 0), indexByKey.size());

    // Most tables are already sorted by key.
    if (!std::is_sorted(indexByKey.begin(), indexByKey.end()))
        std::sort(indexByKey.begin(), indexByKey.end());

    // Equal keys are neighbours after sorting, so comparing neighbours is enough.
    auto duplicate = std::adjacent_find(indexByKey.begin(), indexByKey.end(),
                                        [](const auto& a, const auto& b) { return a.first == b.first; });
    if (duplicate != indexByKey.end())
        throw std::runtime_error("duplicate key " + std::to_string(duplicate->first));
}

MasterRows::Row MasterRows::Find(int key) const {
    auto found = std::lower_bound(indexByKey.begin(), indexByKey.end(), key,
                                  [](const auto& entry, int wanted) { return entry.first < wanted; });
    // The search stops at the first key that isn't smaller. With the keys 10 and 20, looking for
    // 15 stops at 20, hence the comparison.
    return found != indexByKey.end() && found->first == key ? rows[found->second] : nullptr;
}

// `allRows` must not be null. The keys in the index are views into its binary data.
MasterTextRows::MasterTextRows(MasterRowsRef allRows) : table(std::move(allRows)) {
    indexByKey.reserve(table->Count());
    for (Row row : *table) {
        if (!row->CheckField(secondColumn)) continue;

        // A later row takes the position of the earlier one with its key: the keys a, b, a leave
        // the third row at 0 and the second at 1.
        auto [entry, isNew] = indexByKey.try_emplace(TextKeyOf(row), rows.size());
        if (isNew)
            rows.push_back(row);
        else
            rows[entry->second] = row;
    }
}

MasterTextRows::Row MasterTextRows::Find(std::string_view key) const {
    auto found = indexByKey.find(key);
    return found == indexByKey.end() ? nullptr : rows[found->second];
}

}  // namespace game
