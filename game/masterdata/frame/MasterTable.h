#pragma once
#include <string>
#include <string_view>

#include "game/masterdata/frame/DatabaseEnum.h"
#include "game/masterdata/frame/MasterRows.h"

namespace game {

// The part of Database<> that isn't a template: finds the rows of a master table by numeric or text key.
class MasterTable {
public:
    MasterTable(const char* name, const char* recordName, bool hasTextKey);

    // Replaces the rows of this table by the latest ones in the DatabaseManager. If the DatabaseManager
    // doesn't have the table, logs an error and keeps the current rows.
    void Setup(DatabaseEnum::GetFromType getFromType);

    // Returns the row with this key, or null if there is none. Logs an error if the key is unknown, but not
    // if its row just hasn't been downloaded yet.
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

    // Return the downloaded rows, for tables with numeric keys and with text keys.
    const MasterRowsRef& GetIntAllServerList() const { return CurrentVersion(DatabaseEnum::Server).rows; }
    const MasterTextRows& GetStringAllServerList() const {
        return CurrentVersion(DatabaseEnum::Server).textRows;
    }

private:
    friend class MasterTableSet;
    struct Version {
        MasterRowsRef rows = std::make_shared<MasterRows>();
        MasterTextRows textRows;  // only used by tables with text keys
    };

    const Version& CurrentVersion(int getFromType) const;
    MasterRows::Row Find(int getFromType, int key) const;
    MasterRows::Row Find(int getFromType, std::string_view key) const;
    void LogMissing(int key) const;
    void LogMissing(std::string_view key) const;

    std::string names[2];  // table name with the suffixes Client and Server
    const char* recordName;
    bool hasTextKey;
    Version versions[2];  // the client's and the server's rows, indexed by DatabaseEnum::GetFromType
};

}  // namespace game
