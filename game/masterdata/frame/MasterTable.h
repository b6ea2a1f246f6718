#pragma once
#include <string>
#include <string_view>

#include "game/masterdata/frame/DatabaseEnum.h"
#include "game/masterdata/frame/MasterRows.h"

namespace game {

// The part of Database<> that doesn't depend on the record type: access to the rows of a table's shipped
// and downloaded copies, by numeric or text key.
class MasterTable {
public:
    MasterTable(const char* name, const char* recordName, bool hasTextKey);

    // Switches to the latest copy of the table in the DatabaseManager. If there is none, the rows remain
    // unchanged.
    void Setup(DatabaseEnum::GetFromType getFromType);

    // Returns the row with this key from the downloaded copy, or null if it has no such row. Logs an error if
    // the shipped copy doesn't contain the key either.
    template <class Key>
    MasterRows::Row Get(Key key) const {
        MasterRows::Row row = Find(DatabaseEnum::Server, key);
        if (!row && !Find(DatabaseEnum::Client, key)) LogMissing(key);
        return row;
    }
    template <class Key>
    bool Contains(Key key) const {
        return Find(DatabaseEnum::Client, key) || Find(DatabaseEnum::Server, key);
    }

    const MasterRowsRef& GetIntAllServerList() const { return CopyOf(DatabaseEnum::Server).rows; }
    const MasterTextRows& GetStringAllServerList() const { return CopyOf(DatabaseEnum::Server).textRows; }

private:
    friend class MasterTableSet;
    struct Copy {
        MasterRowsRef rows = std::make_shared<MasterRows>();
        MasterTextRows textRows;
    };

    const Copy& CopyOf(int getFromType) const;
    MasterRows::Row Find(int getFromType, int key) const;
    MasterRows::Row Find(int getFromType, std::string_view key) const;
    void LogMissing(int key) const;
    void LogMissing(std::string_view key) const;

    std::string names[2];  // names of the two copies, indexed by DatabaseEnum::GetFromType
    const char* recordName;
    bool hasTextKey;
    Copy copies[2];  // indexed by DatabaseEnum::GetFromType
};

}  // namespace game
