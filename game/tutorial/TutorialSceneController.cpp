/*
 * Runs the first tutorial, then the login, and picks the next scene from the login's result. Login
 * starts only once the first tutorial is in the list of finished ones and its pages have faded
 * out. A completed login leads to the home screen or the first draw, and any other result to the
 * title screen.
 */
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

void TutorialSceneController::OpenHomeOrFirstDraw() {
    const auto& scenes = GameSceneManager::Instance();
    const bool isFirstDrawDue = SaveDataUtility::GetInt(SaveDataUtility::KeyFirstScout) != 0;
    if (!isFirstDrawDue) {
        scenes->ChangeScene(GameSceneName::Home);
        return;
    }
    auto firstDraw = std::make_shared<PlayGachDeliveryData>();
    // The flag travels with the scene change, which hands this data to the recruit screen.
    firstDraw->IsTutorial = true;
    scenes->ChangeScene(GameSceneName::Scout, firstDraw);
}

engine::Routine TutorialSceneController::OnStart() {
    constexpr bool backgroundVisible = true, footerVisible = false;
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(backgroundVisible, BackgroundImage,
                                                                          footerVisible);
    SoundLoadHelper::HomeSoundLoad();
    co_await SceneBase::OnStart();

    const auto& tutorials = TutorialManager::Instance();
    co_await tutorials->PlayCoroutine(TutorialID::First, TutorialType::Main);
    // PlayCoroutine returns no result, so the list of finished tutorials shows whether it
    // succeeded.
    if (!tutorials->CurrentTutorialIDs.contains(static_cast<int>(TutorialID::First)))
        co_return;  // the request failed, and an error dialog returns the player to the title screen

    // The object is null if no tutorial is open, and then there is nothing to fade out.
    if (const auto& pages = tutorials->TutorialPrefabObject)
        co_await pages->Get<TutorialView>()->FadeAnimation(false);

    constexpr bool isLoginRequest = false;  // the player has just registered
    const LoginOutcome login = co_await GameManager::Instance()->FlowProcessFromTapToStart(isLoginRequest);
    // Lets a scene change that is still running end before one of the branches below requests the
    // next.
    co_await engine::Until([] { return !GameSceneManager::Instance()->IsChangingScene(); });
    if (login == LoginOutcome::Done) {
        OpenHomeOrFirstDraw();
        co_return;
    }

    // If the server has no club for this device, reset the player's data, so they can register a club again.
    if (login == LoginOutcome::NotFound) {
        SaveDataUtility::ResetAccountSettings();
        // The list in memory still contains the first tutorial, so PlayCoroutine would skip it.
        // Reloading has to follow the reset, because it reads the settings.
        tutorials->Initialize();
    }
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Title, nullptr,
                                              {.fadeOn = true, .updateHeader = false});
}

REGISTER_COMPONENT(TutorialSceneController)

}  // namespace game
