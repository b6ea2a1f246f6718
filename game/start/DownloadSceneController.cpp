#include "game/start/DownloadSceneController.h"

#include "engine/core/Register.h"
#include "engine/device/Device.h"
#include "game/core/SaveDataUtility.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/delivery/PlayGachDeliveryData.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/start/AssetBundleDownLoadController.h"
#include "game/start/DownloadSceneUIController.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/screens/CommonBackgroundController.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

engine::Routine DownloadSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(true, BackgroundImage, false);
    co_await SceneBase::OnStart();
    engine::TheDevice().screen->KeepAwake(true);
    UIController->StartRoutine(UIController->TipsLoop());
    AssetBundleManager::Instance()->RetryFlag = false;
    StartRoutine(DownLoad());
}

// Lets the device sleep again, even if the player has cancelled the download.
void DownloadSceneController::OnDestroyed() { engine::TheDevice().screen->KeepAwake(false); }

engine::Routine DownloadSceneController::DownLoad() {
    AssetBundleDownload->Initialize();
    AssetBundleDownload->StartCommonDownLoad();
    co_await engine::Until([this] { return !AssetBundleDownload->IsDownLoading(); });
    AssetBundleManager::Instance()->ProcessIsDone = false;
    if (AssetBundleDownload->DownloadField) co_return;

    SaveDataUtility::Set(SaveDataUtility::IsFirstDownload, "false");
    SaveDataUtility::Set(SaveDataUtility::KeyTransferDigest, "");
    SaveDataUtility::SaveUserData();
    co_await NextScene();
}

engine::Routine DownloadSceneController::OnEntranceDirection() {
    MenuDirection::Blocks middle = {MiddelBlock}, none;
    co_await MenuDirection::EnterScreenByMoving(this, none, none, none, middle, nullptr, true);
    IsEntranceDirectionWait = true;
}

engine::Routine DownloadSceneController::NextScene() {
    co_await engine::Until([this] { return IsEntranceDirectionWait; });
    GameManager::Instance()->IsDownload = true;
    const Next next = ChooseNext();
    GameSceneManager::Instance()->ChangeScene(next.scene, next.delivery, {.updateHeader = next.updateHeader});
}

DownloadSceneController::Next DownloadSceneController::ChooseNext() {
    if (SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) == -1) {
        // The tutorial match is played before the registration. Skip it if the player has finished it but
        // quit the game before registering.
        const bool isMatchDue = ConfigDatabase::GetConfigKeyInt("MATCH_TUTORIAL_ENABLED") != 0 &&
                                TutorialManager::Instance()->IsDue(TutorialID::Match);
        if (!isMatchDue) return {GameSceneName::Tutorial};
        auto match = std::make_shared<MatchDeliveryData>();
        match->IsTutorial = true;
        return {.scene = GameSceneName::Match, .delivery = match, .updateHeader = false};
    }

    if (SaveDataUtility::GetInt(SaveDataUtility::KeyFirstScout) != 0) {
        auto recruit = std::make_shared<PlayGachDeliveryData>();
        recruit->IsTutorial = true;
        return {GameSceneName::Scout, recruit};
    }
    return {GameSceneName::Home};
}

REGISTER_COMPONENT(DownloadSceneController)

}  // namespace game
