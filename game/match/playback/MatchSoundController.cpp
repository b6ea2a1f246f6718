/*
 * Runs the sound cues of a camera pattern: Update adds the frame time to the cues that are still
 * waiting and plays each one once its delay is over.
 */
#include "game/match/playback/MatchSoundController.h"

#include "engine/core/Time.h"
#include "game/core/SoundManager.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {
namespace {

bool IsBallContact(MatchSoundType type) {
    using enum MatchSoundType;
    return type == Pass || type == Shoot || type == Trap || type == Dribble;
}

// Only one looping sound plays per highlight. Returns false if there is already one.
bool TryPlayLoop(SoundResourceID id) {
    int& playingID = MatchManager().LoopSoundPlayingID;
    if (playingID > 0) return false;
    playingID = SoundManager::Instance()->PlaySound(id, true);
    return true;
}

}  // namespace

// Starts the sounds that are due.
void MatchSoundController::Update() {
    for (MatchSoundData& cue : SoundDatas) {
        const auto* resourceID = Utility::GetAttribute<IntValueAttribute>(cue.SoundType);
        // Types without a table entry, such as None, are skipped before their time counts, so they
        // never play.
        if (cue.IsPlay || !resourceID) continue;
        cue.ElapsedTime += engine::Time::Delta();
        if (cue.ElapsedTime < cue.DelayTime) continue;

        const auto id = static_cast<SoundResourceID>(resourceID->Value);
        if (cue.SoundType == MatchSoundType::CheerLoop) {
            // If a loop is already running, the cue stays unplayed and tries again in each Update,
            // so it starts once LoopSoundPlayingID is back to 0.
            cue.IsPlay = TryPlayLoop(id);
            continue;
        }
        if (IsBallContact(cue.SoundType))
            SoundManager::Instance()->PlayWithVariedPitch(id);
        else
            SoundManager::Instance()->PlaySound(id);
        cue.IsPlay = true;
    }
}

}  // namespace game
