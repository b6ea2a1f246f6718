#pragma once
#include <string>
#include <string_view>

#include "game/masterdata/frame/DatabaseEnum.h"
#include "game/masterdata/frame/MasterRows.h"

namespace game {

// What a master table holds at run time: the rows of its shipped and of its downloaded copy, by number or by
// text. The part of Database<> that doesn't depend on the record.
class MasterTable {
public:
    MasterTable(const char* name, const char* recordName, bool hasTextKey);

    // Takes the copy that the DatabaseManager holds now; without one everything stays as it was.
    void Setup(DatabaseEnum::GetFromType getFromType);

    // The full row, or nothing; a key that not even the shipped copy knows is logged.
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

    const Copy& CopyOf(int side) const;
    MasterRows::Row Find(int side, int key) const;
    MasterRows::Row Find(int side, std::string_view key) const;
    void LogMissing(int key) const;
    void LogMissing(std::string_view key) const;

    std::string names[2];
    const char* recordName;
    bool hasTextKey;
    Copy copies[2];
};

}  // namespace game
