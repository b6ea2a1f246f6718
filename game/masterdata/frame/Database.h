#pragma once
#include <optional>
#include <string_view>
#include <type_traits>
#include <vector>

#include "game/masterdata/frame/MasterTable.h"

namespace game {

// Base class for access to a master table. Finds rows by their key and returns them as records. For an
// unknown key, Get logs an error and returns an empty record.
template <class Master>
class Database {
public:
    using Key = typename Master::Key;

    // Takes the latest rows from the DatabaseManager. Must be called whenever the tables have been loaded.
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
    // Other names for the same functions.
    static Master GetMaster(Key key) { return Get(key); }
    static std::vector<Master> GetAllMaster() { return GetAll(); }

protected:
    static constexpr bool hasTextKey = std::is_same_v<Key, std::string_view>;

    // The rows of the table. Searching them directly is faster than calling GetAll, which converts every row
    // to a record.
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
