#include "game/competitions/SeasonPolling.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "game/net/ChampionshipMessages.h"
#include "game/net/club/UserFootballerManager.h"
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

engine::Routine WaitUntilPlayerIsIdle() {
    constexpr int requiredFrames = 90;
    int idleFrames = 0;
    while (idleFrames < requiredFrames) {
        co_await engine::NextFrame();
        idleFrames = IsPlayerBusy() ? 0 : idleFrames + 1;
    }
}

// Selects a tab as soon as the screen has enabled it, unless the player selects another one first.
engine::Routine RestoreTab(engine::Ptr<SwitchSet> tabs, int index) {
    const auto tab = tabs->GetToggle(index);
    const int initialTab = tabs->GetActive();
    auto hasPlayerChosen = [&] { return tabs->GetActive() != initialTab; };
    co_await engine::Until([&] { return tab->Interactable || hasPlayerChosen(); });
    if (!hasPlayerChosen()) tab->Set(true);
}

// Reopens the current screen with the same tab selected.
engine::Routine ReopenScreen() {
    auto scenes = GameSceneManager::Instance();
    const auto previous = scenes->GetMainScene<SceneBase>();
    const auto tabs = previous->Object()->GetInChildren<SwitchSet>();
    const int selectedTab = tabs ? tabs->GetActive() : 0;

    scenes->ChangeScene(scenes->CurrentSceneName());
    const int sceneChangeCount = scenes->SceneChangeCount();
    auto hasPlayerLeft = [&] { return scenes->SceneChangeCount() != sceneChangeCount; };
    auto isReopened = [&] {
        const auto screen = scenes->GetMainScene<SceneBase>();
        return screen && screen != previous && screen->IsReadyScene;
    };
    co_await engine::Until([&] { return hasPlayerLeft() || isReopened(); });
    if (hasPlayerLeft()) co_return;

    // The screen has no tabs if the club doesn't take part in the new season.
    const auto newTabs = scenes->GetMainScene<SceneBase>()->Object()->GetInChildren<SwitchSet>();
    if (newTabs) newTabs->StartRoutine(RestoreTab(newTabs, selectedTab));
}

}  // namespace

engine::Routine SeasonPolling::WaitForNextPoll(std::optional<DateTime> kickOff) {
    constexpr double minDelay = 60, delayWithoutMatch = 600;  // in seconds
    const DateTime now = MenuUtility::CurrentTime();
    if (kickOff)
        co_await MenuUtility::WaitFor(std::max(*kickOff, now.AddSeconds(minDelay)));
    else
        co_await MenuUtility::WaitFor(now.AddSeconds(delayWithoutMatch));
}

engine::Routine SeasonPolling::ReloadOnChange(List<ChampionshipSeason> seasons,
                                              std::optional<DateTime> kickOff) {
    const auto displayedSeason = CurrentSeason(seasons);
    bool hasChanged = false;
    while (!hasChanged) {
        co_await WaitForNextPoll(kickOff);
        auto message = MessageGetSeasonList::New();
        message->SetMode(RequestMode::Silent);
        co_await message->Send();
        const auto reply = message->ReceiveData();
        const auto season = reply ? CurrentSeason(reply->championship_seasons) : nullptr;
        hasChanged = season && (!displayedSeason || *season != *displayedSeason);
    }

    // A match may have changed the stamina and records of the player's footballers.
    co_await UserFootballerManager::Instance()->GetAllUserFootballersAPI(RequestMode::Silent);
    co_await WaitUntilPlayerIsIdle();
    // This routine belongs to the screen and would be stopped with it, so let the manager reopen the screen.
    GameSceneManager::Instance()->StartRoutine(ReopenScreen());
}

}  // namespace game
