#include "game/tutorial/TutorialSceneController.h"

#include "engine/core/Register.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/SoundLoadHelper.h"
#include "game/delivery/PlayGachDeliveryData.h"
#include "game/net/club/UserDataManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/tutorial/TutorialView.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

engine::Routine TutorialSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(true, BackgroundImage, false);
    SoundLoadHelper::HomeSoundLoad();
    co_await SceneBase::OnStart();
    const auto& tutorials = TutorialManager::Instance();
    co_await tutorials->PlayCoroutine(TutorialID::First, TutorialType::Main);
    if (!tutorials->CurrentTutorialIDs.contains(static_cast<int>(TutorialID::First)))
        co_return;  // the request failed, and an error dialog returns the player to the title screen

    const LoginOutcome login = co_await GameManager::Instance()->FlowProcessFromTapToStart(false);
    const auto& scenes = GameSceneManager::Instance();
    co_await engine::Until([] { return !GameSceneManager::Instance()->IsChangingScene(); });
    // The server has no club for this device. Reset the player's data, so they can register a club again.
    if (login == LoginOutcome::NotFound) {
        SaveDataUtility::ResetAccountSettings();
        tutorials->Initialize();
    }
    if (login != LoginOutcome::Done) {
        scenes->ChangeScene(GameSceneName::Title, nullptr, true, false, false);
        co_return;
    }
    if (const auto& pages = tutorials->TutorialPrefabObject)
        co_await pages->Get<TutorialView>()->FadeAnimation(false);
    // Open the home screen if the first gacha draw has already been made. This can happen if the player has
    // logged in to an existing club.
    if (SaveDataUtility::GetInt(SaveDataUtility::KeyFirstScout) == 0) {
        scenes->ChangeScene(GameSceneName::Home, nullptr, false, true, false);
        co_return;
    }
    auto firstDraw = std::make_shared<PlayGachDeliveryData>();
    firstDraw->IsTutorial = true;
    scenes->ChangeScene(GameSceneName::Scout, firstDraw, false, true, false);
}

REGISTER_COMPONENT(TutorialSceneController)

}  // namespace game
