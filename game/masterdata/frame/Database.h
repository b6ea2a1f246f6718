#pragma once
#include <optional>
#include <string_view>
#include <type_traits>
#include <vector>

#include "game/masterdata/frame/MasterTable.h"

namespace game {

// Base class of the accessors for master tables. Finds rows by their key and returns them as records. For an
// unknown key, Get logs an error and returns an empty record.
template <class Master>
class Database {
public:
    using Key = typename Master::Key;

    // Makes lookups use the latest rows of the table's shipped or downloaded copy. The DatabaseManager calls
    // this for every table.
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

    // Gives direct access to the rows. Functions that search a table can filter its rows first, and convert
    // only the matching rows to records.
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
