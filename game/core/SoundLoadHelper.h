#pragma once
#include "engine/core/Routine.h"

namespace game {

// Swaps the sounds of one area of the game for those of the next, and starts its music. Screens wait while a
// swap is under way, but not for one that the player has left behind.
struct SoundLoadHelper {
    static bool IsLoading() { return swap.IsRunning(); }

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
    static inline engine::RoutineHandle swap;  // the latest
};

}  // namespace game
