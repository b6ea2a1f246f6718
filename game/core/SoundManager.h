#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Action.h"
#include "game/core/Singleton.h"
#include "game/core/SoundController.h"
#include "game/core/SoundResourceID.h"

namespace game {

struct SoundGroupData;

// All music and effects. Clips are loaded a group at a time; eight channels take turns, and one of them
// carries the music, which is looped and has its own volume.
class SoundManager : public Singleton<SoundManager> {
public:
    static constexpr int MULTIPLE_PLAY_SOUND_NUM = 8;

    // The player's volumes are stored preferences under the names of these members.
    enum class VolumeKey { BgmVolume, SeVolume, InGameBgmVolume };
    enum class MuteKey { BgmMuteFlag, SeMuteFlag, InGameBgmMuteFlag };
    BOOST_DESCRIBE_NESTED_ENUM(VolumeKey, BgmVolume, SeVolume, InGameBgmVolume)
    BOOST_DESCRIBE_NESTED_ENUM(MuteKey, BgmMuteFlag, SeMuteFlag, InGameBgmMuteFlag)
    static constexpr float DefaultVolume = 0.5f;
    static constexpr int DefaultMuteFlag = 1, Mute = 0, UnMute = 1;

    // Return the channel; 0 also when the sound can't be played.
    int PlaySound(SoundResourceID soundId, bool isLoop = false, float delay = 0);
    int PlaySoundMain(SoundResourceID soundId, bool isLoop, float volume, float delay,
                      engine::Action<> onShotCallback);
    // For what is heard again and again, like touches of a ball: each time higher or lower than the last.
    int PlayVaried(SoundResourceID soundId);
    // -1 when that music already plays. The old music fades out over the delay.
    int PlayBgm(SoundResourceID soundId, float delay = 0);
    void StopBgm(float delay = 0, engine::Action<> callback = nullptr);  // calls back only after a fade

    void StopSound(int id);
    void FadeSound(int id, float time, engine::Action<> cbPlayEnd);
    void SetBgmVolume(float volume);  // heard at once; the other volumes count for what starts later

    void LoadSoungGroup(SoundGroupID groupEnumId, engine::Action<> callback = nullptr);
    engine::Routine GroupLoadRoutine(SoundGroupID groupEnumId, engine::Action<> callback);
    void DeleteSoundGroup(SoundGroupID groupEnumId);  // what still plays of it ends
    static std::string GetGroupId(SoundResourceID soundId);

    engine::Ptr<engine::SceneObject> SoundControllerTemplate;
    float BgmVolume = 1;
    float SoundVolume = 1;
    float InGameBgmVolume = 0;  // of the match's music
    std::vector<engine::Ptr<SoundController>> SoundControllers;
    int PlayingBgmId = -1;
    static inline SoundResourceID CurrentBgmSoundID = SoundResourceID::Max;

    void OnFirstFrame() override;

private:
    engine::SoundClipRef ClipOf(SoundResourceID soundId) const;  // nothing when it can't be played
    engine::Ptr<SoundController> Start(engine::SoundClipRef clip, bool isLoop, float volume, float delay,
                                       engine::Action<> onShotCallback, int lowestChannel);
    static engine::Answer<engine::SoundClipRef> LoadClip(SoundGroupData sound);  // see assets/SoundClips.cpp
    int PickChannel(int lowest);
    bool IsComplete(SoundGroupID group) const;

    std::map<SoundResourceID, engine::SoundClipRef> AudioClips;  // without a clip where the load failed
    engine::Ptr<SoundController> BgmController;
    int CurrentPlayId = 0;
    int variation = 0;
    SoundGroupID BgmSoundGroup = SoundGroupID::Common;
    std::set<SoundGroupID> LoadGroups;

    BOOST_DESCRIBE_CLASS(SoundManager, (Singleton<SoundManager>), (SoundControllerTemplate), (), ())
};

}  // namespace game
