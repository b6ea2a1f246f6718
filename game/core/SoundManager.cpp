/*
 * Plays sounds by looking up a loaded clip, picking one of a fixed set of channels in turn, and
 * starting the clip there. Music takes the same path as effects, but its channel is remembered, so
 * that it can be ducked, faded and kept from reuse. Clips enter the shared map one group at a time
 * through a load routine, so a group must be loaded before its sounds can be played.
 */
#include "game/core/SoundManager.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/SoundResource.h"
#include "game/core/UISoundType.h"

namespace game {

void SoundManager::OnFirstFrame() {
    LoadSoungGroup(SoundGroupID::Common);
    for (int i = 0; i < MULTIPLE_PLAY_SOUND_NUM; ++i) {
        const auto channel = engine::Instantiate(SoundControllerTemplate, Object());
        SoundControllers.push_back(channel->Get<SoundController>());
    }
}

// Lowers the music while a jingle plays, because both are in different keys and tempos.
void SoundManager::OnFrame() {
    constexpr float duringJingle = 0.25f, changePerSecond = 6;
    const float target = IsJinglePlaying() ? duringJingle : 1;
    // Unscaled time keeps the fade independent of the game's time scale. At 60 frames per second,
    // a step is 6 / 60 = 0.1, so the music falls from 1 to 0.25 in eight frames, the last one
    // shortened by the clamp.
    const float step = changePerSecond * engine::Time::UnscaledDelta();
    musicDucking = std::clamp(target, musicDucking - step, musicDucking + step);
    if (PlayingBgmId >= 0) BgmController->AudioSource->Ducking = musicDucking;
}

bool SoundManager::IsJinglePlaying() const {
    return std::any_of(SoundControllers.begin(), SoundControllers.end(), [](const auto& channel) {
        const engine::SoundClipRef& clip = channel->AudioSource->Clip;
        const bool isMuted = channel->AudioSource->Volume == 0;
        return clip && !isMuted && clip->Name().find("_jingle_") != std::string::npos;
    });
}

int SoundManager::PlaySound(SoundResourceID soundId, bool isLoop, float delay) {
    return PlaySoundMain(soundId, isLoop, SoundVolume, delay, nullptr);
}

// Callers store the channel index of a loop to stop it later, and treat 0 as "no loop is playing". Therefore,
// loops don't use channel 0.
int SoundManager::PlaySoundMain(SoundResourceID soundId, bool isLoop, float volume, float delay,
                                engine::Action<> onShotCallback) {
    PlayOptions options{
        .isLoop = isLoop, .volume = volume, .delay = delay, .onEnd = std::move(onShotCallback)};
    if (isLoop) options.minChannel = 1;
    const auto channel = Start(ClipOf(soundId), std::move(options));
    return channel ? channel->PlayId : 0;
}

int SoundManager::PlayWithVariedPitch(SoundResourceID soundId) {
    // After the ninth speed, the cycle starts again at 1. All sounds share the counter, so the
    // speed of a sound also depends on the others played this way in between.
    static constexpr double speeds[] = {1, 0.88, 1.07, 0.94, 1.14, 0.91, 1.03, 0.97, 1.1};
    const double speed = speeds[nextSpeedIndex % std::size(speeds)];
    ++nextSpeedIndex;
    const engine::SoundClipRef clip = engine::SoundClip::AtSpeed(ClipOf(soundId), speed);
    const auto channel = Start(clip, {.volume = SoundVolume});
    return channel ? channel->PlayId : 0;
}

engine::SoundClipRef SoundManager::ClipOf(SoundResourceID soundId) const {
    const int number = static_cast<int>(soundId);
    const auto clip = AudioClips.find(soundId);
    // A missing entry means that loading never reached this sound, while a null clip means that it
    // is still loading, failed to load or was unloaded. Without channels, before OnFirstFrame,
    // Start would index an empty list.
    if (clip == AudioClips.end() || SoundControllers.empty()) {
        Debug::LogError("The key ", number, " does not exist. name = ", EnumName(soundId));
        return nullptr;
    }
    if (!clip->second) {
        Debug::LogError("The sound of ", number, " is not loaded.", EnumName(soundId), "clips ",
                        AudioClips.size());
        return nullptr;
    }
    return clip->second;
}

engine::Ptr<SoundController> SoundManager::Start(engine::SoundClipRef clip, PlayOptions options) {
    if (!clip) return nullptr;
    const int id = PickChannel(options.minChannel);
    const engine::Ptr<SoundController> channel = SoundControllers[id];
    // Channels are reused, so volume and ducking are set each time. Otherwise, an effect could
    // inherit the lowered level of music that used the channel before.
    channel->SetVolume(options.volume);
    channel->AudioSource->Ducking = options.ducking;
    if (options.isLoop)
        channel->PlayLoop(id, std::move(clip), options.delay);
    else
        channel->PlayOneShot(id, std::move(clip), options.delay, std::move(options.onEnd));
    return channel;
}

// Returns the index of the channel for a new sound, which replaces the channel's current sound. Avoids
// channels below minChannel and channels that play music or a loop, unless there are no others.
int SoundManager::PickChannel(int minChannel) {
    auto nextChannel = [this] {
        const int id = CurrentPlayId % MULTIPLE_PLAY_SOUND_NUM;
        ++CurrentPlayId;
        return id;
    };
    // Eight attempts visit each channel once. For example, if the counter is 15 and minChannel is
    // 1, the first attempt yields 15 % 8 = 7. If that channel is reserved, 0 is skipped and 1 is
    // tried next.
    for (int attempt = 0; attempt < MULTIPLE_PLAY_SOUND_NUM; ++attempt) {
        const int id = nextChannel();
        const bool isReserved = id == PlayingBgmId || SoundControllers[id]->IsActiveLoop;
        if (id >= minChannel && !isReserved) return id;
    }
    return nextChannel();
}

int SoundManager::PlayBgm(SoundResourceID soundId, float delay) {
    if (soundId == CurrentBgmSoundID) return -1;
    // Even if the new clip turns out to be missing, the previous music has been stopped and
    // CurrentBgmSoundID reset, so a later call with the same ID tries again.
    StopBgm(delay);

    const bool isMatchMusic = soundId == SoundResourceID::OXU_bgm_03;
    const float volume = isMatchMusic ? InGameBgmVolume : BgmVolume;
    const auto channel =
        Start(ClipOf(soundId), {.isLoop = true, .volume = volume, .ducking = musicDucking, .delay = delay});
    if (!channel) return 0;

    PlayingBgmId = channel->PlayId;
    BgmController = channel;
    BgmSoundGroup = SoundResource::Find(soundId)->groupId;
    CurrentBgmSoundID = soundId;
    return PlayingBgmId;
}

void SoundManager::StopBgm(float delay, engine::Action<> callback) {
    if (PlayingBgmId < 0) return;
    if (delay > 0)
        FadeSound(PlayingBgmId, delay, std::move(callback));
    else
        StopSound(PlayingBgmId);
    // The music counts as stopped as soon as its fade-out begins: OnFrame no longer ducks it, and
    // PlayBgm can start the same music again.
    PlayingBgmId = -1;
    CurrentBgmSoundID = SoundResourceID::Max;
}

void SoundManager::StopSound(int id) { SoundControllers.at(id)->Stop(); }

void SoundManager::FadeSound(int id, float time, engine::Action<> cbPlayEnd) {
    SoundControllers.at(id)->FadeOut(time, std::move(cbPlayEnd));
}

void SoundManager::SetBgmVolume(float volume) {
    if (BgmController) BgmController->SetVolume(volume);
    BgmVolume = volume;
}

void SoundManager::LoadSoungGroup(SoundGroupID groupEnumId, engine::Action<> callback) {
    StartRoutine(GroupLoadRoutine(groupEnumId, std::move(callback)));
}

bool SoundManager::IsGroupLoaded(SoundGroupID group) const {
    // A group that was never loaded has no entries in AudioClips, which would satisfy the second
    // check, hence the first. The second finds clips that failed to load, so that loading the
    // group again retries them.
    return LoadGroups.contains(group) &&
           std::all_of(AudioClips.begin(), AudioClips.end(), [&](const auto& entry) {
               return entry.second || SoundResource::Find(entry.first)->groupId != group;
           });
}

// Loads all clips of a group that aren't loaded yet, including those that failed to load before.
engine::Routine SoundManager::GroupLoadRoutine(SoundGroupID groupEnumId, engine::Action<> callback) {
    if (!IsGroupLoaded(groupEnumId)) {
        co_await engine::Until([] { return !engine::SoundDevice::IsOpening(); });
        for (int number = 0; number < SoundResource::Count; ++number) {
            const SoundGroupData& sound = SoundResource::AllSounds()[number];
            const auto id = static_cast<SoundResourceID>(number);
            if (sound.groupId != groupEnumId || AudioClips[id]) continue;
            AudioClips[id] = co_await LoadClip(sound);
        }
        LoadGroups.insert(groupEnumId);
    }
    callback();
}

void SoundManager::DeleteSoundGroup(SoundGroupID groupEnumId) {
    const bool wasLoaded = LoadGroups.erase(groupEnumId) > 0;
    if (!wasLoaded) return;
    // Resets the current music before its clip is dropped. If the loop below merely stopped the
    // channel, PlayBgm would take the music for still playing and return -1 once the group is
    // loaded again.
    if (PlayingBgmId >= 0 && BgmSoundGroup == groupEnumId) StopBgm();

    for (auto& [id, clip] : AudioClips) {
        if (!clip || SoundResource::Find(id)->groupId != groupEnumId) continue;
        for (const auto& channel : SoundControllers)
            if (channel->AudioSource->Clip == clip) channel->Stop();
        clip = nullptr;
    }
}

std::string SoundManager::GetGroupId(SoundResourceID soundId) {
    if (const SoundGroupData* data = SoundResource::Find(soundId)) return EnumName(data->groupId);
    Debug::LogError(" データなし");
    return "";
}

int UISoundTypeExtensions::Play(UISoundType soundType) {
    if (soundType == UISoundType::Non) return 0;
    auto sound = SoundResourceID::None;
    try {
        sound = static_cast<SoundResourceID>(GetIntValue(soundType));
    } catch (const std::exception& error) {
        Debug::LogError("Play fail soundType=", EnumName(soundType), "(", static_cast<int>(soundType),
                        ") e=", error.what());
    }
    // If the conversion threw an exception, the ID is still None, for which ClipOf logs a second
    // error and the result is 0.
    return SoundManager::Instance()->PlaySound(sound);
}

REGISTER_COMPONENT(SoundManager)

}  // namespace game
