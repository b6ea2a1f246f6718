/*
 * Brings the master data up to date. StartGetMasterData runs the download and then waits until
 * AssetBundleManager has nothing in process. DownloadAllMasterData asks the server for the table
 * versions, lets MasterDataCheck decide what to request, and passes the received bytes to it. The
 * versions are kept only if no request failed, so that a failed download is not taken for a
 * complete one.
 */
#include "game/assets/AssetBundleManager.h"
#include "game/core/FlagHold.h"
#include "game/core/flow/GameManager.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/masterdata/frame/MasterDataCheck.h"
#include "game/net/AccountMessages.h"

namespace game {
namespace {

std::vector<MasterDataCheck::Version> VersionsOf(const MessageGetMasterVersion::MessageReceiveData& reply) {
    std::vector<MasterDataCheck::Version> versions;
    for (const auto& table : reply.version_list) versions.push_back({table->name, table->version});
    return versions;
}

}  // namespace

engine::Routine GameManager::StartGetMasterData(engine::Action<> failedCallback, bool isTitleScene) {
    IsGetMasterDataEnd = false;
    co_await DownloadAllMasterData(failedCallback, isTitleScene);
    co_await engine::Until([] {
        return AssetBundleManager::Instance()->ProcessState == AssetBundleManager::ProcessStateType::None;
    });
    IsGetMasterDataEnd = true;
}

engine::Routine GameManager::DownloadAllMasterData(engine::Action<> failedCallback, bool isTitleScene) {
    // A call during a running download returns at once, without calling failedCallback.
    if (IsBusyGetMasterDataAPI) co_return;
    FlagHold busy(Instance(), &GameManager::IsBusyGetMasterDataAPI);
    if (isTitleScene) DatabaseManager::Instance()->LoadClientMasterData();

    auto versions = MessageGetMasterVersion::New({.detail_flag = 1});
    co_await versions->Send();
    if (!versions->IsSuccess) {
        // Released before the callback, because a new download started from there would otherwise
        // find the busy flag set and do nothing.
        busy.Release();
        failedCallback();
        co_return;
    }
    auto check = std::make_shared<MasterDataCheck>(VersionsOf(*versions->ReceiveData()), MasterVersion,
                                                   IsDifferenceMasterHash, isTitleScene);
    if (auto table = check->Wanted()) {
        auto data =
            table->empty() ? MessageGetMasterData::New() : MessageGetMasterData::New({.name = *table});
        // The lambda shares ownership of the check, which therefore lives as long as the request
        // can call it.
        data->TakeTables = [check](const auto& bytes) { return check->Take(bytes); };
        co_await data->Send();
        if (!data->IsSuccess) {
            busy.Release();
            failedCallback();
            co_return;
        }
        IsDifferenceMasterHash = false;
    }
    check->KeepVersions();
}

}  // namespace game
