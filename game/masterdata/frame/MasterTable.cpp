/*
 * Stores the rows of one master table and finds them by key, either in the client's tables or in
 * the MasterTableSet selected for the current thread. Setup puts the rows into a Version, and
 * lookups choose theirs through CurrentVersion, so both depend on the selected set.
 */
#include "game/masterdata/frame/MasterTable.h"

#include "game/core/Debug.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/masterdata/frame/MasterTableSet.h"

namespace game {

MasterTable::MasterTable(const char* name, const char* recordName, bool hasTextKey)
    : names{std::string(name) + "Client", std::string(name) + "Server"},
      recordName(recordName),
      hasTextKey(hasTextKey) {}

void MasterTable::Setup(DatabaseEnum::GetFromType getFromType) {
    MasterTableSet* set = MasterTableSet::current;
    // For a set, this adds a Version with empty rows if there is none yet. It stays even if the
    // rows are missing below, so that at() in CurrentVersion finds it.
    Version& version = set ? set->versions[this] : versions[getFromType];
    MasterRowsRef rows = set ? set->rowsByName[names[getFromType]]
                             : DatabaseManager::Instance()->GetList(names[getFromType], getFromType);
    if (!rows) {
        Debug::LogError("DB is not exist in DatabaseManager. name:", names[getFromType],
                        " :getFromType:", getFromType == DatabaseEnum::Server ? "Server" : "Client");
        return;
    }

    // Anyone who still holds the previous MasterRowsRef can go on reading the old rows.
    version.rows = rows;
    if (hasTextKey) version.textRows = MasterTextRows(rows);
}

// Returns the table in the currently selected MasterTableSet. If none is selected, returns the Client or
// Server version of the table.
const MasterTable::Version& MasterTable::CurrentVersion(int getFromType) const {
    // A set has one Version per table, so `getFromType` makes no difference there. at() throws if
    // Setup has never run for this table in the set.
    return MasterTableSet::current ? MasterTableSet::current->versions.at(this) : versions[getFromType];
}

MasterRows::Row MasterTable::Find(int getFromType, int key) const {
    // `rows` is never null, because a Version starts with an empty MasterRows and Setup stores no
    // null.
    return CurrentVersion(getFromType).rows->Find(key);
}
MasterRows::Row MasterTable::Find(int getFromType, std::string_view key) const {
    return CurrentVersion(getFromType).textRows.Find(key);
}

void MasterTable::LogMissing(int key) const {
    Debug::LogError("存在しないキーです。 Key: ", key, " ClassName: ", recordName,
                    " (its table has no such row)");
}
void MasterTable::LogMissing(std::string_view key) const {
    Debug::LogError("存在しないキーです。 Key: ", key, " ClassName: ", recordName,
                    " (its table has no such row)");
}

}  // namespace game
