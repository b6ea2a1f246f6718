#include "game/competitions/SeasonNews.h"

#include <algorithm>

#include "game/net/ChampionshipMessages.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/dialog/Dialog.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {

engine::Routine SeasonNews::Wait(std::optional<DateTime> kickOff) {
    const DateTime now = MenuUtility::CurrentTime();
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
        isNew = season && (!shown || *season != *shown);
    }
    // Whatever the player is busy with comes first, also what follows a dialog.
    auto scenes = GameSceneManager::Instance();
    auto isBusy = [scenes] {
        return !Dialog::DialogObjects.empty() || scenes->IsChangingScene() || Loading::Instance()->IsLimit();
    };
    for (int calmFrames = 0; calmFrames < 15; calmFrames = isBusy() ? 0 : calmFrames + 1)
        co_await engine::NextFrame();
    scenes->ChangeScene(scenes->CurrentSceneName(), nullptr, false, true, false);
}

}  // namespace game
