// The part of GameManager that initializes the game.
#include <charconv>
#include <sstream>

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

// Sets up the managers and settings on the first call only. The callback runs on every call, so
// callers can continue the same way whether or not the game was already initialized.
engine::Routine GameManager::Initialize(engine::Action<> callback) {
    if (!IsInitialized) {
        EncryptUtility::EncryptPassphraseFunc = GetSavePassphrase;
        SaveDataUtility::Initialize();
        CreateManagers();
        mySelectedDifficult = 0;
        mySelectedStageID = 0;
        // Reads the settings, so it must come after SaveDataUtility::Initialize.
        RestoreMasterVersions();
        TextManager::Instance().LocalLoad();
        IsInitialized = true;
        Debug::Log("========== GameManager Initialized ==========");
    }
    callback();
    co_return;
}

// Repeats the setup even if IsInitialized is already true, but leaves out CreateManagers, so the
// managers keep their parents. ClearUser relies on this to start over after deleting the save
// data.
engine::Routine GameManager::DebugInitialize() {
    EncryptUtility::EncryptPassphraseFunc = GetSavePassphrase;
    SaveDataUtility::Initialize();
    IconManager::Instance()->Initialize();
    AssetBundleManager::Instance()->Initialize();
    TutorialManager::Instance()->Initialize();
    // RestoreMasterVersions only adds or overwrites entries, so versions from before would survive
    // without this. If the map stays empty, MasterDataCheck requests all tables.
    MasterVersion.clear();
    RestoreMasterVersions();
    TextManager::Instance().Initialize();
    TextManager::Instance().LocalLoad();
    IsInitialized = true;
    Debug::Log("========== GameManager Debug Initialized ==========");
    co_return;
}

engine::Routine GameManager::ClearUser() {
    // Save that all assets must be downloaded again.
    SaveDataUtility::Set(SaveDataUtility::IsFirstDownload, "true");
    // Saved before the files are deleted, so the mark is kept even if the deletion fails and the
    // function returns early. The asset caches are cleared by then.
    SaveDataUtility::SaveUserData();
    auto assets = AssetBundleManager::Instance();
    assets->DownloadPartitionProgress = 0;
    for (const char* cache : {"Language", "Common", "Start"}) assets->CacheClear(cache);

    // Delete all settings except for the selected server.
    const int selectedServer = SaveDataUtility::GetInt(SaveDataUtility::DebugKeySelectServer);
    if (!SaveDataUtility::DeleteSaveData()) {
        co_await CommonDialog::ShowMessage("The player's files couldn't be deleted.");
        co_return;
    }
    // Must finish before the server is written back, because it initializes the save data anew.
    co_await DebugInitialize();
    NetworkDefinition::ChangeServer(static_cast<Server>(selectedServer));
    SaveDataUtility::Set(SaveDataUtility::DebugKeySelectServer, selectedServer);
    SaveDataUtility::SaveUserData();

    auto scenes = GameSceneManager::Instance();
    // The history is cleared so that the player can't go back to screens of the deleted user.
    // Nothing changes if the title screen is already showing.
    if (scenes->CurrentSceneName() != GameSceneName::Title)
        scenes->ChangeSceneWithClearHistory(GameSceneName::Title, nullptr, {.updateHeader = false});
}

// Without a reply, returns false and keeps the rewards fetched earlier. A reply with an empty list
// still replaces them and counts as success.
engine::Task<bool> GameManager::GetRewardApi() {
    auto message = MessageReward::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (reply) RewardMasterDatas = reply->rewards;
    co_return reply != nullptr;
}

// Attaches the managers' objects to this object and initializes those that need it here.
// TutorialManager is only initialized, not attached.
void GameManager::CreateManagers() {
    auto addChild = [this](const auto& manager) {
        manager->Object()->SetParent(Object(), engine::Keep::WorldPlacement);
    };
    addChild(GameSceneManager::Instance());
    addChild(NetworkManager::Instance());
    addChild(DatabaseManager::Instance());
    IconManager::Instance()->Initialize();
    addChild(IconManager::Instance());
    addChild(SoundManager::Instance());
    addChild(AssetBundleManager::Instance());
    AssetBundleManager::Instance()->Initialize();
    addChild(FontManager::Instance());
    addChild(TouchEffectController::Instance());
    addChild(CommonBackgroundController::Instance());
    addChild(CommonHeaderController::Instance());
    addChild(DialogController::Instance());
    addChild(TeamManager::Instance());
    addChild(UserDataManager::Instance());
    addChild(UserFootballerManager::Instance());
    addChild(FacebookManager::Instance());
    addChild(PurchaserManager::Instance());
    TutorialManager::Instance()->Initialize();
}

// Reads the versions of the master tables on this device from the settings. Their format is
// "m_country:3,m_skill:7,".
void GameManager::RestoreMasterVersions() {
    // MasterDataCheck::SaveVersions writes this text. If it is empty, the loop doesn't run and
    // MasterVersion stays as it was.
    std::istringstream setting(SaveDataUtility::GetString(SaveDataUtility::MasterVersion));
    std::string entry;
    while (std::getline(setting, entry, ',')) {
        // Without a comma at its end, the entry is incomplete.
        const bool hasComma = !setting.eof();
        const std::size_t colon = entry.find(':');
        // For "m_country:3,m_sk", the first entry is stored. Reading "m_sk" reaches the end of the
        // text without finding a comma, so it is skipped. A cut-off number such as "m_skill:1"
        // from "m_skill:12," is also rejected this way.
        if (!hasComma || colon == std::string::npos) continue;

        int version = 0;
        const char* const end = entry.data() + entry.size();
        const auto parsed = std::from_chars(entry.data() + colon + 1, end, version);
        // Text that doesn't start with a number, or a number too large for int, is skipped without
        // an exception. For "m_country:3", the colon is at 9, so parsing starts at 10 and stores 3
        // under "m_country". If a name occurs twice, the later version wins.
        if (parsed.ec == std::errc()) MasterVersion[entry.substr(0, colon)] = version;
    }
}

}  // namespace game
