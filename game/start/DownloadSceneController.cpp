/*
 * Runs the download screen from its opening to the change to the next screen. OnStart launches the
 * download in the background, while OnEntranceDirection plays the opening animation. NextScene
 * brings the two together: the screen changes only when the download has succeeded and the
 * animation is complete, whichever ends first. ChooseNextScene picks the destination from the save
 * data and the configuration.
 */
#include "game/start/DownloadSceneController.h"

#include "engine/core/Register.h"
#include "engine/device/Device.h"
#include "game/core/SaveDataUtility.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/delivery/PlayGachDeliveryData.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/start/AssetBundleDownLoadController.h"
#include "game/start/DownloadSceneUIController.h"
#include "game/ui/screens/CommonBackgroundController.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

engine::Routine DownloadSceneController::OnStart() {
    constexpr bool backgroundVisible = true, footerVisible = false;
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(backgroundVisible, BackgroundImage,
                                                                          footerVisible);
    co_await SceneBase::OnStart();
    engine::TheDevice().display->KeepAwake(true);
    // TipsLoop never ends, so it is started on its own and not awaited.
    UIController->StartRoutine(UIController->TipsLoop());
    AssetBundleManager::Instance()->RetryFlag = false;
    StartRoutine(DownLoad());
}

// Lets the device sleep again, even if the player has cancelled the download.
void DownloadSceneController::OnDestroyed() { engine::TheDevice().display->KeepAwake(false); }

engine::Routine DownloadSceneController::DownLoad() {
    AssetBundleDownload->Initialize();
    AssetBundleDownload->StartCommonDownLoad();
    co_await engine::Until([this] { return !AssetBundleDownload->IsDownLoading(); });
    AssetBundleManager::Instance()->ProcessIsDone = false;
    // IsDownLoading also becomes false when the player gives up, so only this flag distinguishes
    // failure from success.
    const bool isFailed = AssetBundleDownload->DownloadField;
    // The change to the title screen has already been requested where the download was given up.
    // Leaving here keeps IsFirstDownload unchanged.
    if (isFailed) co_return;

    // Saved before the screen changes, so the finished download is recorded even if the game is
    // closed during the animation.
    SaveDataUtility::Set(SaveDataUtility::IsFirstDownload, "false");
    SaveDataUtility::Set(SaveDataUtility::KeyTransferDigest, "");
    SaveDataUtility::SaveUserData();
    co_await NextScene();
}

engine::Routine DownloadSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {.centers = {MiddelBlock}});
    IsEntranceDirectionWait = true;
}

// Opens the next screen when the opening animation is complete.
engine::Routine DownloadSceneController::NextScene() {
    co_await engine::Until([this] { return IsEntranceDirectionWait; });
    GameManager::Instance()->IsDownload = true;  // hides the header until the next screen opens
    const SceneChange next = ChooseNextScene();
    GameSceneManager::Instance()->ChangeScene(next.scene, next.deliveryData,
                                              {.updateHeader = next.updateHeader});
}

DownloadSceneController::SceneChange DownloadSceneController::ChooseNextScene() {
    // The value becomes 1 when GameManager has registered the club. Until then, the player is sent
    // to the tutorial or its match after each download.
    const bool isNewPlayer = SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) == -1;
    // This check must precede the one for the first draw: KeyFirstScout is set before the
    // registration request is sent, so it may be set although no club was registered.
    if (isNewPlayer) {
        const bool hasTutorialMatch = ConfigDatabase::GetConfigKeyInt("MATCH_TUTORIAL_ENABLED") != 0;
        if (!hasTutorialMatch) return {GameSceneName::Tutorial};
        auto match = std::make_shared<MatchDeliveryData>();
        match->IsTutorial = true;
        return {.scene = GameSceneName::Match, .deliveryData = match, .updateHeader = false};
    }

    // Still set if the player registered but left before the first draw, which they can then make
    // up for here.
    const bool isFirstDrawDue = SaveDataUtility::GetInt(SaveDataUtility::KeyFirstScout) != 0;
    if (isFirstDrawDue) {
        auto recruit = std::make_shared<PlayGachDeliveryData>();
        recruit->IsTutorial = true;
        return {GameSceneName::Scout, recruit};
    }
    return {GameSceneName::Home};
}

REGISTER_COMPONENT(DownloadSceneController)

}  // namespace game
