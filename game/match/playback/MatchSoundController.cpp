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

}  // namespace

// Starts the sounds that are due. Only one looping sound plays per highlight; any others are ignored.
void MatchSoundController::Update() {
    for (MatchSoundData& data : SoundDatas) {
        auto* sound = Utility::GetAttribute<IntValueAttribute>(data.SoundType);
        if (data.IsPlay || !sound) continue;
        data.ElapsedTime += engine::Time::Delta();
        if (data.ElapsedTime < data.DelayTime) continue;
        auto id = static_cast<SoundResourceID>(sound->Value);
        if (data.SoundType == MatchSoundType::CheerLoop) {
            int& playing = MatchManager().LoopSoundPlayingID;
            if (playing > 0) continue;
            playing = SoundManager::Instance()->PlaySound(id, true);
        } else if (IsBallContact(data.SoundType)) {
            SoundManager::Instance()->PlayWithVariedPitch(id);
        } else {
            SoundManager::Instance()->PlaySound(id);
        }
        data.IsPlay = true;
    }
}

}  // namespace game
