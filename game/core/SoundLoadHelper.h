#pragma once
#include "engine/core/Routine.h"

namespace game {

// Changes the music and the loaded sounds when the player enters another area of the game, such as the shop
// or a match. Screens wait until IsLoading returns false.
struct SoundLoadHelper {
    static bool IsLoading() { return latestLoad.IsRunning(); }

    static void HomeSoundLoad();
    static void MatchSoundLoad();
    static void GachaSoundLoad();
    static void ShopSoundLoad();
    static void OutGameSoundLoad();
    static void TrainigSoundLoad();
    static void TeamSoundLoad();
    static void HeaderSoundLoad();  // loads only the sounds that all screens share
    static void ChallnegeResultSoundLoad();

    static void DeleteMatchGroup();
    static void DeleteMenuGroup();

private:
    static inline engine::RoutineHandle latestLoad;
};

}  // namespace game
