#include <charconv>

#include "game/assets/AssetBundleManager.h"
#include "game/cards/IconManager.h"
#include "game/core/EncryptUtility.h"
#include "game/core/FontManager.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/SoundManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/net/MatchMessages.h"
#include "game/net/NetworkDefinition.h"
#include "game/net/NetworkManager.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/settings/account/FacebookManager.h"
#include "game/shop/PurchaserManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/dialog/DialogController.h"
#include "game/ui/screens/CommonBackgroundController.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/TouchEffectController.h"

namespace game {

engine::Routine GameManager::Initialize(engine::Action<> callback) {
    if (!IsInitialized) {
        EncryptUtility::EncryptPassphraseFunc = GetSavePassphrase;
        SaveDataUtility::Initialize();
        CreateManagers();
        mySelectedDifficult = 0;
        mySelectedStageID = 0;
        RestoreMasterVersions();
        TextManager::Instance().LocalLoad();
        IsInitialized = true;
        Debug::Log("========== GameManager Initialized ==========");
    }
    callback();
    co_return;
}

engine::Routine GameManager::DebugInitialize() {
    EncryptUtility::EncryptPassphraseFunc = GetSavePassphrase;
    SaveDataUtility::Initialize();
    IconManager::Instance()->Initialize();
    AssetBundleManager::Instance()->Initialize();
    TutorialManager::Instance()->Initialize();
    MasterVersion.clear();
    RestoreMasterVersions();
    TextManager::Instance().Initialize();
    TextManager::Instance().LocalLoad();
    IsInitialized = true;
    Debug::Log("========== GameManager Debug Initialized ==========");
    co_return;
}

engine::Routine GameManager::ClearUser() {
    int server = SaveDataUtility::GetInt(SaveDataUtility::DebugKeySelectServer);
    SaveDataUtility::Set(SaveDataUtility::IsFirstDownload, "true");
    SaveDataUtility::SaveUserData();
    auto assets = AssetBundleManager::Instance();
    assets->DownloadPartitionProgress = 0;
    for (const char* cache : {"Language", "Common", "Start"}) assets->CacheClear(cache);
    if (!SaveDataUtility::DeleteSaveData()) {
        co_await CommonDialog::ShowMessage("The player's files couldn't be deleted.");
        co_return;
    }
    co_await DebugInitialize();
    NetworkDefinition::ChangeServer(static_cast<Server>(server));
    SaveDataUtility::Set(SaveDataUtility::DebugKeySelectServer, server);
    SaveDataUtility::SaveUserData();
    auto scenes = GameSceneManager::Instance();
    if (scenes->CurrentSceneName() != GameSceneName::Title)
        scenes->ChangeSceneWithClearHistory(GameSceneName::Title, nullptr, false, false);
}

engine::Task<bool> GameManager::GetRewardApi() {
    auto message = MessageReward::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (reply) RewardMasterDatas = reply->rewards;
    co_return reply != nullptr;
}

void GameManager::CreateManagers() {
    auto adopt = [this](const auto& manager) {
        manager->Object()->SetParent(Object(), engine::Keep::WorldPlacement);
    };
    adopt(GameSceneManager::Instance());
    adopt(NetworkManager::Instance());
    adopt(DatabaseManager::Instance());
    IconManager::Instance()->Initialize();
    adopt(IconManager::Instance());
    adopt(SoundManager::Instance());
    adopt(AssetBundleManager::Instance());
    AssetBundleManager::Instance()->Initialize();
    adopt(FontManager::Instance());
    adopt(TouchEffectController::Instance());
    adopt(CommonBackgroundController::Instance());
    adopt(CommonHeaderController::Instance());
    adopt(DialogController::Instance());
    adopt(TeamManager::Instance());
    adopt(UserDataManager::Instance());
    adopt(UserFootballerManager::Instance());
    adopt(FacebookManager::Instance());
    adopt(PurchaserManager::Instance());
    TutorialManager::Instance()->Initialize();
}

// The saved format is "m_a:3,m_b:7,".
void GameManager::RestoreMasterVersions() {
    std::string text = SaveDataUtility::GetString(SaveDataUtility::MasterVersion);
    std::string_view rest = text;
    for (auto comma = rest.find(','); comma != std::string_view::npos; comma = rest.find(',')) {
        std::string_view entry = rest.substr(0, comma);
        rest.remove_prefix(comma + 1);
        auto colon = entry.find(':');
        int version = 0;
        if (colon == std::string_view::npos ||
            std::from_chars(entry.data() + colon + 1, entry.data() + entry.size(), version).ec != std::errc())
            continue;
        MasterVersion[std::string(entry.substr(0, colon))] = version;
    }
}

}  // namespace game
