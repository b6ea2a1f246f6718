#pragma once
#include <optional>
#include <string_view>
#include <type_traits>
#include <vector>

#include "game/masterdata/frame/MasterTable.h"

namespace game {

// What every master table offers: its rows as records, by key and in the table's order. Records belong to
// the caller. Lookups never fail: an unknown key gives an empty record and a line in the log.
template <class Master>
class Database {
public:
    using Key = typename Master::Key;

    // Takes over the shipped or the downloaded copy; the DatabaseManager calls it for every table.
    static void Initialize(DatabaseEnum::GetFromType accessType) { Table().Setup(accessType); }

    static Master Get(Key key) { return Read(Table().Get(key)); }
    static std::optional<Master> TryGet(Key key) {
        if (!Table().Contains(key)) return std::nullopt;
        return Get(key);
    }
    static std::vector<Master> GetAll() {
        std::vector<Master> all;
        if constexpr (hasTextKey) {
            for (MasterRows::Row row : Table().GetStringAllServerList()) all.push_back(Read(row));
        } else {
            for (MasterRows::Row row : *Table().GetIntAllServerList()) all.push_back(Read(row));
        }
        return all;
    }
    static Master GetMaster(Key key) { return Get(key); }
    static std::vector<Master> GetAllMaster() { return GetAll(); }

protected:
    static constexpr bool hasTextKey = std::is_same_v<Key, std::string_view>;

    // For rules that go through many rows: they look at the row views and read only the records they need.
    static MasterTable& Table() {
        static MasterTable table(Master::TableName, Master::RecordName, hasTextKey);
        return table;
    }
    static Master Read(MasterRows::Row row) {
        Master record;
        if (row) record.Read(*row);
        return record;
    }
};

}  // namespace game
