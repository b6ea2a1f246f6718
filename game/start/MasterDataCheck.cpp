#include "game/start/MasterDataCheck.h"

#include <algorithm>
#include <vector>

#include "game/core/SaveDataUtility.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/ui/screens/GameManager.h"

namespace game {
namespace {

using Version = MasterDataCheck::Version;

// Returns the tables whose version differs from the one on the device. Tables without a version on the device
// don't count as changed.
std::vector<std::string> ChangedTables(std::span<const Version> serverVersions,
                                       const std::map<std::string, int>& localVersions) {
    std::vector<std::string> changed;
    for (const Version& table : serverVersions) {
        auto version = localVersions.find(table.name);
        if (version != localVersions.end() && version->second != table.version) changed.push_back(table.name);
    }
    return changed;
}

// Returns true if this version of the client uses the table.
bool IsUsedTable(std::string_view name) {
    return std::ranges::any_of(DatabaseManager::AllDatabaseData(),
                               [&](const auto& table) { return table.Table == name; });
}

// Loads the unchanged tables from the device. Adds tables that can't be read to `changed`, so they are
// downloaded again.
void LoadUnchangedTables(std::span<const Version> serverVersions,
                         const std::map<std::string, int>& localVersions, std::vector<std::string>& changed) {
    auto manager = DatabaseManager::Instance();
    std::vector<std::string> tablesToLoad;
    for (const Version& table : serverVersions) {
        const bool isChanged = std::ranges::find(changed, table.name) != changed.end();
        if (isChanged || !IsUsedTable(table.name)) continue;
        const bool isLoaded = manager->GetList(table.name + "Server", DatabaseEnum::Server) != nullptr;
        if (!isLoaded) tablesToLoad.push_back(table.name);
    }

    const std::vector<std::string> unreadable = manager->LoadCaches(tablesToLoad);
    for (const std::string& table : unreadable)
        if (localVersions.contains(table)) changed.push_back(table);
    manager->InitializeDatabase(DatabaseEnum::Server);
}

}  // namespace

MasterDataCheck::MasterDataCheck(std::span<const Version> serverVersions,
                                 const std::map<std::string, int>& localVersions, bool isDifferenceMasterHash,
                                 bool isTitleScene) {
    for (const Version& table : serverVersions)
        versionText += table.name + ":" + std::to_string(table.version) + ",";

    std::vector<std::string> changed = ChangedTables(serverVersions, localVersions);
    auto needsAllTables = [&] {
        return localVersions.empty() || changed.size() >= GameManager::MAXDIFFERENCE ||
               (changed.empty() && isDifferenceMasterHash);
    };
    if (isTitleScene && !needsAllTables()) LoadUnchangedTables(serverVersions, localVersions, changed);

    // Check again, because LoadUnchangedTables may have found tables that can't be read.
    if (needsAllTables())
        tableToRequest = "";
    else if (!changed.empty())
        tableToRequest = changed.front();
}

bool MasterDataCheck::StoreTables(std::span<const std::uint8_t> reply) {
    auto manager = DatabaseManager::Instance();
    const bool isLoaded = manager->LoadMasterDataFromBinary(reply, *tableToRequest);
    areTablesStored = isLoaded && manager->SaveMasterDataFromBinary(reply, *tableToRequest);
    return isLoaded;
}

void MasterDataCheck::SaveVersions() {
    if (!areTablesStored) return;
    SaveDataUtility::Set(SaveDataUtility::MasterVersion, versionText);
    SaveDataUtility::SaveUserData();
}

}  // namespace game
