#include "game/competitions/SeasonPolling.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "game/net/ChampionshipMessages.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/dialog/Dialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {
namespace {

// Returns true while a dialog or the menu is open, the screen is changing, or the player is touching the
// screen or scrolling.
bool IsPlayerBusy() {
    return !Dialog::DialogObjects.empty() || GameSceneManager::Instance()->IsChangingScene() ||
           Loading::Instance()->IsLimit() || CommonHeaderController::Instance()->IsMenuOpen() ||
           !engine::Input::Touches().empty() || !engine::Input::WheelTurns().empty();
}

// Reopens the current screen with the same tab selected.
engine::Routine ReopenScreen() {
    auto scenes = GameSceneManager::Instance();
    const auto previous = scenes->GetMainScene<SceneBase>();
    const auto tabs = previous->Object()->GetInChildren<SwitchSet>();
    const int selectedTab = tabs ? tabs->GetActive() : 0;
    scenes->ChangeScene(scenes->CurrentSceneName(), nullptr, false, true, false);
    const int sceneChangeCount = scenes->SceneChangeCount();
    engine::Ptr<SceneBase> screen;
    co_await engine::Until([&] {
        screen = scenes->GetMainScene<SceneBase>();
        return scenes->SceneChangeCount() != sceneChangeCount ||
               (screen && screen != previous && screen->IsReadyScene);
    });
    if (selectedTab == 0 || scenes->SceneChangeCount() != sceneChangeCount) co_return;
    const auto newTabs = screen->Object()->GetInChildren<SwitchSet>();
    if (!newTabs) co_return;  // the screen has no tabs if the club doesn't take part in the new season
    const auto tab = newTabs->GetToggle(selectedTab);
    if (tab->Interactable) tab->Set(true);
}

}  // namespace

engine::Routine SeasonPolling::WaitForNextPoll(std::optional<DateTime> kickOff) {
    const DateTime now = MenuUtility::CurrentTime();
    co_await MenuUtility::WaitFor(kickOff ? std::max(*kickOff, now.AddSeconds(60)) : now.AddSeconds(600));
}

engine::Routine SeasonPolling::ReloadOnChange(List<ChampionshipSeason> seasons,
                                              std::optional<DateTime> kickOff) {
    const auto displayedSeason = CurrentSeason(seasons);
    for (bool hasChanged = false; !hasChanged;) {
        co_await WaitForNextPoll(kickOff);
        auto message = MessageGetSeasonList::New();
        message->SetMode(RequestMode::Silent);
        co_await message->Send();
        const auto reply = message->ReceiveData();
        const auto season = reply ? CurrentSeason(reply->championship_seasons) : nullptr;
        hasChanged = season && (!displayedSeason || *season != *displayedSeason);
    }
    constexpr int idleFrames = 90;  // number of frames without input before the screen is reloaded
    for (int frames = 0; frames < idleFrames; frames = IsPlayerBusy() ? 0 : frames + 1)
        co_await engine::NextFrame();
    GameSceneManager::Instance()->StartRoutine(ReopenScreen());
}

}  // namespace game
