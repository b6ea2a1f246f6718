#pragma once
#include <optional>
#include <string_view>
#include <type_traits>
#include <vector>

#include "game/masterdata/frame/MasterTable.h"

namespace game {

// Base class for accessing a master table. Rows are returned by value, by key or in table order. Lookups
// never fail: for an unknown key, they log an error and return an empty record.
template <class Master>
class Database {
public:
    using Key = typename Master::Key;

    // Loads the shipped or the downloaded copy. Called by the DatabaseManager for every table.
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

    // Gives direct access to the rows. Functions that scan a table can filter the row views first, and
    // convert only the matching rows to records.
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
