#include "game/masterdata/frame/MasterRows.h"

#include <algorithm>
#include <stdexcept>
#include <string>

#include "flatbuffers/flatbuffers.h"

namespace game {
namespace {

constexpr flatbuffers::voffset_t firstColumn = 4, secondColumn = 6;

std::string_view TextKeyOf(MasterRows::Row row) {
    const auto* key = row->GetPointer<const flatbuffers::String*>(secondColumn);
    return key ? key->string_view() : std::string_view();
}

}  // namespace

MasterRows::MasterRows(std::vector<std::uint8_t> bytes, std::vector<Row> rows)
    : bytes(std::move(bytes)), rows(std::move(rows)) {
    places.reserve(this->rows.size());
    for (Row row : this->rows)
        places.emplace_back(row->GetField<std::int32_t>(firstColumn, 0), places.size());
    if (!std::is_sorted(places.begin(), places.end())) std::sort(places.begin(), places.end());
    auto twice = std::adjacent_find(places.begin(), places.end(),
                                    [](const auto& a, const auto& b) { return a.first == b.first; });
    if (twice != places.end())
        throw std::runtime_error("two rows with the key " + std::to_string(twice->first));
}

MasterRows::Row MasterRows::Find(int key) const {
    auto found = std::lower_bound(places.begin(), places.end(), key,
                                  [](const auto& place, int wanted) { return place.first < wanted; });
    return found != places.end() && found->first == key ? rows[found->second] : nullptr;
}

MasterTextRows::MasterTextRows(MasterRowsRef from) : copy(std::move(from)) {
    places.reserve(copy->Count());
    for (Row row : *copy) {
        if (!row->CheckField(secondColumn)) continue;
        auto [place, isNew] = places.try_emplace(TextKeyOf(row), rows.size());
        if (isNew)
            rows.push_back(row);
        else
            rows[place->second] = row;
    }
}

MasterTextRows::Row MasterTextRows::Find(std::string_view key) const {
    auto found = places.find(key);
    return found == places.end() ? nullptr : rows[found->second];
}

}  // namespace game
