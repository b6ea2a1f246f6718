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

// Plays music and sound effects on eight channels. Sounds are loaded and unloaded in groups. Music is looped
// and has its own volume.
class SoundManager : public Singleton<SoundManager> {
public:
    static constexpr int MULTIPLE_PLAY_SOUND_NUM = 8;

    // The names of these enumerators are the keys under which the player's volume settings are stored.
    enum class VolumeKey { BgmVolume, SeVolume, InGameBgmVolume };
    enum class MuteKey { BgmMuteFlag, SeMuteFlag, InGameBgmMuteFlag };
    BOOST_DESCRIBE_NESTED_ENUM(VolumeKey, BgmVolume, SeVolume, InGameBgmVolume)
    BOOST_DESCRIBE_NESTED_ENUM(MuteKey, BgmMuteFlag, SeMuteFlag, InGameBgmMuteFlag)
    static constexpr float DefaultVolume = 0.5f;
    static constexpr int DefaultMuteFlag = 1, Mute = 0, UnMute = 1;

    // Play a sound and return the index of its channel, or 0 if the sound can't be played. Loops never use
    // channel 0.
    int PlaySound(SoundResourceID soundId, bool isLoop = false, float delay = 0);
    int PlaySoundMain(SoundResourceID soundId, bool isLoop, float volume, float delay,
                      engine::Action<> onShotCallback);
    // Plays a sound at a slightly different pitch each time, so frequent sounds, such as touches of the ball,
    // don't become monotonous.
    int PlayWithVariedPitch(SoundResourceID soundId);
    // Starts looped music after `delay` seconds, while the previous music fades out. Returns the index of the
    // channel, -1 if the same music is already playing, or 0 if the music can't be played.
    int PlayBgm(SoundResourceID soundId, float delay = 0);
    // Fades out the music within `delay` seconds, then calls the callback. If the delay is 0, stops the music
    // immediately and doesn't call the callback.
    void StopBgm(float delay = 0, engine::Action<> callback = nullptr);

    void StopSound(int id);
    void FadeSound(int id, float time, engine::Action<> cbPlayEnd);
    // Sets the volume of the music. Unlike the other volumes, it also applies to music that is already
    // playing.
    void SetBgmVolume(float volume);

    void LoadSoungGroup(SoundGroupID groupEnumId, engine::Action<> callback = nullptr);
    engine::Routine GroupLoadRoutine(SoundGroupID groupEnumId, engine::Action<> callback);
    void DeleteSoundGroup(SoundGroupID groupEnumId);  // stops and unloads the sounds of a group
    static std::string GetGroupId(SoundResourceID soundId);

    engine::Ptr<engine::SceneObject> SoundControllerTemplate;
    float BgmVolume = 1;
    float SoundVolume = 1;
    float InGameBgmVolume = 0;  // volume of the music during matches
    std::vector<engine::Ptr<SoundController>> SoundControllers;
    int PlayingBgmId = -1;
    static inline SoundResourceID CurrentBgmSoundID = SoundResourceID::Max;

    void OnFirstFrame() override;
    void OnFrame() override;

private:
    struct PlayOptions {
        bool isLoop = false;
        float volume = 1;
        float ducking = 1;
        float delay = 0;
        engine::Action<> onEnd;  // not called for loops
        int minChannel = 0;      // index of the first channel that may be used
    };

    engine::SoundClipRef ClipOf(SoundResourceID soundId) const;  // returns null if the sound can't be played
    // Starts a clip and returns its channel, or null if the clip is null.
    engine::Ptr<SoundController> Start(engine::SoundClipRef clip, PlayOptions options);
    // Loads the clip of a sound. Implemented in assets/SoundClips.cpp.
    static engine::Task<engine::SoundClipRef> LoadClip(SoundGroupData sound);
    int PickChannel(int minChannel);
    bool IsJinglePlaying() const;
    bool IsGroupLoaded(SoundGroupID group) const;

    std::map<SoundResourceID, engine::SoundClipRef> AudioClips;  // a clip is null if it isn't loaded
    engine::Ptr<SoundController> BgmController;  // the channel that plays or last played music
    float musicDucking = 1;                      // lowers the music during jingles
    int CurrentPlayId = 0;                       // counts the uses of channels, which take turns
    int nextSpeedIndex = 0;  // index of the playback speed that PlayWithVariedPitch uses next
    SoundGroupID BgmSoundGroup = SoundGroupID::Common;  // the group that contains the current music
    std::set<SoundGroupID> LoadGroups;                  // the loaded groups

    BOOST_DESCRIBE_CLASS(SoundManager, (Singleton<SoundManager>), (SoundControllerTemplate), (), ())
};

}  // namespace game
