#pragma once
#include "engine/core/Routine.h"

namespace game {

// When the player enters another area of the game, unloads the sounds of the previous one, loads the new ones
// and starts the music. Screens wait while IsLoading returns true. It ignores areas that the player has
// already left.
struct SoundLoadHelper {
    static bool IsLoading() { return latestLoad.IsRunning(); }

    static void HomeSoundLoad();
    static void MatchSoundLoad();
    static void GachaSoundLoad();
    static void ShopSoundLoad();
    static void OutGameSoundLoad();
    static void TrainigSoundLoad();
    static void TeamSoundLoad();
    static void HeaderSoundLoad();
    static void ChallnegeResultSoundLoad();

    static void DeleteMatchGroup();
    static void DeleteMenuGroup();

private:
    static inline engine::RoutineHandle latestLoad;
};

}  // namespace game
