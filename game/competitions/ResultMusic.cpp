/*
 * Loads the result sounds while input is locked, unless the player comes from the championship
 * screen.
 */
#include "game/competitions/ResultMusic.h"

#include "game/core/SoundLoadHelper.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {

engine::Routine StartResultMusic() {
    if (GameSceneManager::Instance()->PrevSceneName() == GameSceneName::Championship) co_return;

    // Holds the lock until the routine ends, so it must outlive the wait.
    LoadingScope loading(LoadingScope::Kind::Lock);
    SoundLoadHelper::ChallnegeResultSoundLoad();
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
}

}  // namespace game
