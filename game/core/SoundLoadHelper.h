#pragma once
#include "engine/core/Routine.h"

namespace game {

// Changes the loaded sounds and the music when the player enters another area of the game, such as the shop
// or a match: unloads the sound groups of other areas, loads those of the new area and starts its music.
// Screens wait until IsLoading returns false. If the player leaves an area while its sounds are still
// loading, its music isn't started.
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
