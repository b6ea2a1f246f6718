/*
 * Requests scene changes from GameSceneManager and shows the upper and the current scene name. The
 * handlers that change scenes go through Change, which leaves the header alone. A screen that
 * starts runs OnStart, which either reports a failed start or writes the names. The static
 * failsNextStart carries the wish for a failure from one screen to the next.
 */
#include "tests/tour/screens/SceneChangeScreen.h"

#include "engine/core/Register.h"
#include "game/core/EnumNames.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

using namespace game;

namespace {

void Change(GameSceneName scene, bool fade, bool forced = false) {
    GameSceneManager::Instance()->ChangeScene(
        scene, nullptr, {.fadeOn = fade, .updateHeader = false, .forcedChange = forced});
}

// Any current scene other than stadium00 leads to stadium00.
GameSceneName OtherScene() {
    return GameSceneManager::Instance()->CurrentSceneName() == GameSceneName::stadium00
               ? GameSceneName::stadium_001
               : GameSceneName::stadium00;
}

}  // namespace

engine::Routine SceneChangeScreen::OnStart() {
    // Reading the flag also clears it, so one request fails one start and the forced change from
    // the dialog can start normally. This path ends without SceneBase::OnStart.
    if (std::exchange(failsNextStart, false)) {
        CommonDialog::SystemGenerateOK("This screen can't start.", [](ButtonDialog&) {
            Change(GameSceneName::stadium_001, true, true);
        })->RequestBegin();
        co_return;
    }

    co_await engine::Seconds(0.2f);
    auto scenes = GameSceneManager::Instance();
    SceneNames->SetText(EnumName(scenes->UpperSceneName()) + " > " + EnumName(scenes->CurrentSceneName()));
    co_await SceneBase::OnStart();
}

void SceneChangeScreen::OnGo() { Change(OtherScene(), false); }
void SceneChangeScreen::OnFade() { Change(OtherScene(), true); }
void SceneChangeScreen::OnTwice() {
    Change(GameSceneManager::Instance()->CurrentSceneName(), true);
    Change(OtherScene(), false);
}
void SceneChangeScreen::OnFailingScreen() {
    // Must be set before the change, because the next OnStart reads it.
    failsNextStart = true;
    OnGo();
}

void SceneChangeScreen::OnTips() { Loading::Instance()->StartRoutine(ShowTips()); }

engine::Routine SceneChangeScreen::ShowTips() {
    auto loading = Loading::Instance();
    loading->TitleTipsTextList = {"THE ARMBAND"};
    loading->BodyTipsTextList = {"The captain's skill works for the whole team."};
    loading->Begin(LoadType::Tips);
    co_await engine::Seconds(2);
    loading->End(LoadType::Tips);
}

REGISTER_COMPONENT(SceneChangeScreen)
