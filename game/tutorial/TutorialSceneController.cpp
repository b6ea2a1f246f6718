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
namespace {

// Opens the recruit screen for the first gacha draw. Opens the home screen instead if this draw has already
// been made. This can happen if the player has logged in to an existing club.
void OpenFirstScreen() {
    const auto& scenes = GameSceneManager::Instance();
    if (SaveDataUtility::GetInt(SaveDataUtility::KeyFirstScout) == 0) {
        scenes->ChangeScene(GameSceneName::Home);
        return;
    }
    auto firstDraw = std::make_shared<PlayGachDeliveryData>();
    firstDraw->IsTutorial = true;
    scenes->ChangeScene(GameSceneName::Scout, firstDraw);
}

}  // namespace

engine::Routine TutorialSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(true, BackgroundImage, false);
    SoundLoadHelper::HomeSoundLoad();
    co_await SceneBase::OnStart();

    const auto& tutorials = TutorialManager::Instance();
    co_await tutorials->PlayCoroutine(TutorialID::First, TutorialType::Main);
    if (!tutorials->CurrentTutorialIDs.contains(static_cast<int>(TutorialID::First)))
        co_return;  // the request failed, and an error dialog returns the player to the title screen

    const LoginOutcome login = co_await GameManager::Instance()->FlowProcessFromTapToStart(false);
    co_await engine::Until([] { return !GameSceneManager::Instance()->IsChangingScene(); });
    if (login != LoginOutcome::Done) {
        // If the server has no club for this device, reset the player's data, so they can register a club
        // again.
        if (login == LoginOutcome::NotFound) {
            SaveDataUtility::ResetAccountSettings();
            tutorials->Initialize();
        }
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Title, nullptr,
                                                  {.fadeOn = true, .updateHeader = false});
        co_return;
    }

    if (const auto& pages = tutorials->TutorialPrefabObject)
        co_await pages->Get<TutorialView>()->FadeAnimation(false);
    OpenFirstScreen();
}

REGISTER_COMPONENT(TutorialSceneController)

}  // namespace game
