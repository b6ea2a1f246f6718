#pragma once
#include <string>
#include <unordered_map>

#include "game/masterdata/frame/DatabaseManager.h"
#include "game/masterdata/frame/MasterTable.h"

namespace game {

// A separate set of master tables, for example for a game server that runs in the client's process. As long
// as a LookupScope exists in a thread, all lookups in that thread use the set instead of the client's tables.
class MasterTableSet {
public:
    // The keys of `rowsByName` are table names with the suffix "Server", such as "m_countryServer".
    explicit MasterTableSet(DatabaseManager::TablesByName rowsByName);
    MasterTableSet(const MasterTableSet&) = delete;

    // Selects a table set for the current thread during the lifetime of the scope.
    class LookupScope {
    public:
        explicit LookupScope(MasterTableSet& set) : previous(current) { current = &set; }
        LookupScope(const LookupScope&) = delete;
        ~LookupScope() { current = previous; }

    private:
        MasterTableSet* previous;
    };

private:
    friend class MasterTable;
    static inline constinit thread_local MasterTableSet* current = nullptr;

    DatabaseManager::TablesByName rowsByName;
    std::unordered_map<const MasterTable*, MasterTable::Version> versions;
};

}  // namespace game
