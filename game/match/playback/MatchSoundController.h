#pragma once
#include <boost/describe.hpp>
#include <vector>

#include "game/match/playback/MatchSoundType.h"

namespace game {

// A sound that is played during a match scene.
struct MatchSoundData {
    float DelayTime = 0;  // seconds from the start of the camera movement to the sound
    MatchSoundType SoundType = MatchSoundType::None;

    float ElapsedTime = 0;
    bool IsPlay = false;  // the sound has been played
};
BOOST_DESCRIBE_STRUCT(MatchSoundData, (), (DelayTime, SoundType))

// Plays the sounds of a camera pattern, each after its delay. Sounds can start after the end of the pattern,
// but not after the end of the highlight.
class MatchSoundController {
public:
    void Initialze(std::vector<MatchSoundData> soundDatas) { SoundDatas = std::move(soundDatas); }
    void Update();

private:
    std::vector<MatchSoundData> SoundDatas;
};

}  // namespace game
