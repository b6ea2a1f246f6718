#include "game/start/MasterDataCheck.h"

#include <algorithm>
#include <vector>

#include "game/core/SaveDataUtility.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/ui/screens/GameManager.h"

namespace game {
namespace {

using Version = MasterDataCheck::Version;

std::vector<std::string> ChangedTables(std::span<const Version> server,
                                       const std::map<std::string, int>& localVersions) {
    std::vector<std::string> changed;
    for (const Version& table : server) {
        auto version = localVersions.find(table.name);
        if (version != localVersions.end() && version->second != table.version) changed.push_back(table.name);
    }
    return changed;
}

bool IsRegistered(std::string_view name) {
    return std::ranges::any_of(DatabaseManager::AllDatabaseData(),
                               [&](const auto& table) { return table.Table == name; });
}

// Loads the unchanged tables from the device. Adds tables that can't be read to `changed`, so they are
// downloaded again.
void LoadCaches(std::span<const Version> server, const std::map<std::string, int>& localVersions,
                std::vector<std::string>& changed) {
    auto manager = DatabaseManager::Instance();
    std::vector<std::string> unchanged;
    for (const Version& table : server)
        if (IsRegistered(table.name) && std::ranges::find(changed, table.name) == changed.end() &&
            !manager->GetList(table.name + "Server", DatabaseEnum::Server))
            unchanged.push_back(table.name);
    for (const std::string& table : manager->LoadCaches(unchanged))
        if (localVersions.contains(table)) changed.push_back(table);
    manager->InitializeDatabase(DatabaseEnum::Server);
}

}  // namespace

MasterDataCheck::MasterDataCheck(std::span<const Version> server,
                                 const std::map<std::string, int>& localVersions, bool isDifferenceMasterHash,
                                 bool isTitleScene) {
    for (const Version& table : server) versionText += table.name + ":" + std::to_string(table.version) + ",";

    std::vector<std::string> changed = ChangedTables(server, localVersions);
    auto needsAllTables = [&] {
        return localVersions.empty() || changed.size() >= GameManager::MAXDIFFERENCE ||
               (changed.empty() && isDifferenceMasterHash);
    };
    if (isTitleScene && !needsAllTables()) LoadCaches(server, localVersions, changed);
    if (needsAllTables())
        tableToRequest = "";
    else if (!changed.empty())
        tableToRequest = changed.front();
}

bool MasterDataCheck::StoreTables(std::span<const std::uint8_t> reply) {
    auto manager = DatabaseManager::Instance();
    if (!manager->LoadMasterDataFromBinary(reply, *tableToRequest)) return isComplete = false;
    isComplete = manager->SaveMasterDataFromBinary(reply, *tableToRequest);
    return true;
}

void MasterDataCheck::SaveVersions() {
    if (!isComplete) return;
    SaveDataUtility::Set(SaveDataUtility::MasterVersion, versionText);
    SaveDataUtility::SaveUserData();
}

}  // namespace game
