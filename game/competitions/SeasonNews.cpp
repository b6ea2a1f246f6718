/*
 * Polls for a change of the current season and then reloads the current screen. Follow repeats its
 * request until the season differs from the one shown, waits until the player is idle and starts
 * Reopen, which restores the chosen tab.
 */
#include "game/competitions/SeasonNews.h"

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

// What comes first: also what follows a dialog, or the next touch.
bool IsPlayerBusy() {
    return !Dialog::DialogObjects.empty() || GameSceneManager::Instance()->IsChangingScene() ||
           Loading::Instance()->IsLimit() || CommonHeaderController::Instance()->IsMenuOpen() ||
           !engine::Input::Touches().empty() || !engine::Input::WheelTurns().empty();
}

// With the tab that the player has chosen there.
engine::Routine Reopen() {
    auto scenes = GameSceneManager::Instance();
    const auto left = scenes->GetMainScene<SceneBase>();
    const auto tabs = left->Object()->GetInChildren<SwitchSet>();
    const int chosen = tabs ? tabs->GetActive() : 0;
    scenes->ChangeScene(scenes->CurrentSceneName(), nullptr, false, true, false);
    // Taken after this routine's own scene change; a different number later means that another
    // change has followed, and the tab is then left alone.
    const int change = scenes->ChangeNumber();
    engine::Ptr<SceneBase> screen;
    co_await engine::Until([&] {
        screen = scenes->GetMainScene<SceneBase>();
        return scenes->ChangeNumber() != change || (screen && screen != left && screen->IsReadyScene);
    });
    if (chosen == 0 || scenes->ChangeNumber() != change) co_return;
    const auto shown = screen->Object()->GetInChildren<SwitchSet>();
    if (!shown) co_return;  // a season that he hasn't entered has no tabs
    const auto tab = shown->GetToggle(chosen);
    // The tab may be disabled on the new screen.
    if (tab->Interactable) tab->Set(true);
}

}  // namespace

engine::Routine SeasonNews::Wait(std::optional<DateTime> kickOff) {
    const DateTime now = MenuUtility::CurrentTime();
    // With a kick-off in 30 minutes it waits that long; if it is 20 seconds away or already past,
    // 60 seconds. Without one it waits 600 seconds.
    co_await MenuUtility::WaitFor(kickOff ? std::max(*kickOff, now.AddSeconds(60)) : now.AddSeconds(600));
}

engine::Routine SeasonNews::Follow(List<ChampionshipSeason> seasons, std::optional<DateTime> kickOff) {
    const auto shown = CurrentSeason(seasons);
    for (bool isNew = false; !isNew;) {
        co_await Wait(kickOff);
        auto message = MessageGetSeasonList::New();
        message->BeQuiet();
        co_await message->Send();
        const auto reply = message->ReceiveData();
        const auto season = reply ? CurrentSeason(reply->championship_seasons) : nullptr;
        // A failed request or a reply without a current season just leads to another round.
        isNew = season && (!shown || *season != *shown);
    }
    constexpr int calm = 90;  // frames
    // The idle frames must be consecutive, as any activity resets the count.
    for (int frames = 0; frames < calm; frames = IsPlayerBusy() ? 0 : frames + 1)
        co_await engine::NextFrame();
    // Runs on the scene manager because the routine must outlive the screen it replaces.
    GameSceneManager::Instance()->StartRoutine(Reopen());
}

}  // namespace game
