#pragma once
#include <string>
#include <unordered_map>

#include "game/masterdata/frame/DatabaseManager.h"
#include "game/masterdata/frame/MasterTable.h"

namespace game {

// Master tables of somebody who lives beside the client in the same program, such as a game server. A thread
// that reads them sees them wherever it looks a table up, and nothing of the client's.
class MasterTableSet {
public:
    explicit MasterTableSet(DatabaseManager::CopyList copies);  // by name: "m_countryServer"
    MasterTableSet(const MasterTableSet&) = delete;

    // As long as one lives, its thread reads that set.
    class Reading {
    public:
        explicit Reading(MasterTableSet& set) : before(current) { current = &set; }
        Reading(const Reading&) = delete;
        ~Reading() { current = before; }

    private:
        MasterTableSet* before;
    };

private:
    friend class MasterTable;
    static inline constinit thread_local MasterTableSet* current = nullptr;

    DatabaseManager::CopyList copies;
    std::unordered_map<const MasterTable*, MasterTable::Copy> tables;
};

}  // namespace game
