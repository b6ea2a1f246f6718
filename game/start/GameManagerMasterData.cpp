// The part of GameManager that downloads the master tables.
#include "game/assets/AssetBundleManager.h"
#include "game/core/FlagScope.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/net/AccountMessages.h"
#include "game/start/MasterDataCheck.h"
#include "game/ui/screens/GameManager.h"

namespace game {
namespace {

// Copies the reply's table list into name and version pairs in the server's order. MasterDataCheck
// requests the first changed table and writes the version text in this order.
std::vector<MasterDataCheck::Version> VersionsOf(const MessageGetMasterVersion::MessageReceiveData& reply) {
    std::vector<MasterDataCheck::Version> versions;
    for (const auto& table : reply.version_list) versions.push_back({table->name, table->version});
    return versions;
}

}  // namespace

engine::Task<bool> GameManager::StartGetMasterData(bool isTitleScene) {
    IsGetMasterDataEnd = false;
    const bool isUpToDate = co_await DownloadAllMasterData(isTitleScene);
    co_await engine::Until([] {
        return AssetBundleManager::Instance()->ProcessState == AssetBundleManager::ProcessStateType::None;
    });
    // Set even if the download failed, so the flag only means that the attempt has ended and the
    // asset manager was idle. The return value tells whether it succeeded.
    IsGetMasterDataEnd = true;
    co_return isUpToDate;
}

// Downloads the outdated master tables. Only downloads all tables if MasterDataCheck considers it necessary.
engine::Task<bool> GameManager::DownloadAllMasterData(bool isTitleScene) {
    // A second call doesn't wait for the running one. It returns false at once, even if that
    // download later succeeds.
    if (IsBusyGetMasterDataAPI) co_return false;
    FlagScope busy(Instance(), &GameManager::IsBusyGetMasterDataAPI);
    if (isTitleScene) DatabaseManager::Instance()->LoadClientMasterData();

    auto versionRequest = MessageGetMasterVersion::New({.detail_flag = 1});
    co_await versionRequest->Send();
    if (!versionRequest->IsSuccess) co_return false;

    auto check = std::make_shared<MasterDataCheck>(VersionsOf(*versionRequest->ReceiveData()), MasterVersion,
                                                   IsDifferenceMasterHash, isTitleScene);
    if (auto table = check->TableToRequest()) {
        const bool needsAllTables = table->empty();
        auto tableRequest =
            needsAllTables ? MessageGetMasterData::New() : MessageGetMasterData::New({.name = *table});
        tableRequest->StoreTables = [check](const auto& bytes) { return check->StoreTables(bytes); };
        co_await tableRequest->Send();
        if (!tableRequest->IsSuccess) co_return false;
        // Cleared only after a successful request. After a failure it stays true, so the next
        // check requests all tables even if no version differs.
        IsDifferenceMasterHash = false;
    }

    check->SaveVersions();
    co_return true;
}

// Empties both lists first, then passes true as on the title screen, so the client tables and the
// unchanged server tables are loaded from the device again.
engine::Routine DatabaseManager::ReloadMasterData() {
    ClientMasterDataList.clear();
    ServerMasterDataList.clear();
    co_await GameManager::Instance()->DownloadAllMasterData(true);
}

}  // namespace game
