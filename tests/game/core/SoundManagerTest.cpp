/*
 * Checks how SoundManager assigns channels, fades and ducks music, calls end callbacks and
 * replaces groups of clips. The fixture writes short silent WAV files into the device folder and
 * makes it the content folder, so the lengths of sounds are known. Time passes only through Run,
 * at 30 frames per second, which turns each duration into a number of frames. The screen tests go
 * through SoundLoadHelper, which loads groups in the background and then starts the matching
 * music.
 */
#include "game/core/SoundManager.h"

#include "engine/storage/File.h"
#include "game/core/EncryptUtility.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/SoundResource.h"
#include "game/core/UISoundType.h"
#include "tests/game/core/GameFixture.h"

using namespace game;
using enum SoundResourceID;

namespace {

class SoundManagerTest : public GameFixture {
protected:
    SoundManagerTest() {
        for (SoundResourceID id :
             {OK_3c2, Cancel_3c2, OXU_bgm_01, OXU_bgm_02, OXU_bgm_03, OXU_bgm_09, OXU_jingle_06})
            WriteClip(id);
        // The prefabs must be read before the content folder changes, because the new folder holds
        // nothing but the clips. The source set by GameFixture looks in files first.
        for (const char* prefab :
             {"Singletons/SoundManager", "Singletons/AssetBundleManager", "Sound/SoundChannel"})
            files[prefab] = *engine::Resources::Text(prefab);
        engine::Resources::SetFolder((device.path / "content").string());

        sounds = SoundManager::Instance();
        Run(1);
        for (SoundGroupID group : {SoundGroupID::Title, SoundGroupID::InGame}) sounds->LoadSoungGroup(group);
    }
    ~SoundManagerTest() {
        engine::World::Clear();
        // This static value outlives the manager. Left in place, it could make the next test
        // believe that its music is already playing.
        SoundManager::CurrentBgmSoundID = Max;
        engine::Resources::SetFolder("");
    }

    // Writes a WAV file with half a second of silence: 4000 samples of 16 bits at 8000 Hz.
    void WriteClip(SoundResourceID id) {
        constexpr std::size_t headerBytes = 44;
        constexpr std::size_t sampleBytes = 8000;
        // The numbers are stored low byte first: 0x1F64 is 8036, the 8000 bytes of samples plus
        // the 36 header bytes after this field. The explicit length is needed because the text
        // contains zero bytes.
        std::string wave(
            "RIFF\x64\x1F\0\0WAVEfmt "
            "\x10\0\0\0\x01\0\x01\0\x40\x1F\0\0\x80\x3E\0\0\x02\0\x10\0data\x40\x1F\0\0",
            headerBytes);
        // The added bytes are zero, which is silence in 16-bit samples.
        wave.resize(headerBytes + sampleBytes);
        engine::WriteFile((device.path / "content" / (SoundResource::Find(id)->path + ".wav")).string(),
                          AsBytes(wave));
    }
    bool IsPlaying(int channel) { return sounds->SoundControllers[channel]->AudioSource->IsPlaying(); }
    float Volume(int channel) { return sounds->SoundControllers[channel]->AudioSource->Volume; }

    engine::Ptr<SoundManager> sounds;
};

TEST_F(SoundManagerTest, SoundsReuseChannelsExceptThoseOfMusicAndLoops) {
    EXPECT_EQ(sounds->PlayBgm(OXU_bgm_01), 0);
    EXPECT_EQ(sounds->PlaySound(OK_3c2, true), 1);
    EXPECT_EQ(sounds->PlaySound(OK_3c2), 2);
    EXPECT_EQ(UISoundTypeExtensions::Play(UISoundType::Cancel), 3);

    for (int i = 4; i < 8; ++i) EXPECT_EQ(sounds->PlaySound(OK_3c2), i);
    // The one-shot sounds on channels 2 to 7 may be replaced. Channel 0 with the music and channel
    // 1 with a loop are passed over.
    for (int i = 2; i < 8; ++i) EXPECT_EQ(sounds->PlaySound(OK_3c2, true), i);

    // All channels are playing music or loops, so the new sound replaces the music on channel 0.
    EXPECT_EQ(sounds->PlaySound(OK_3c2), 0);
}

TEST_F(SoundManagerTest, ASoundCallsItsEndCallbackOnce) {
    // The sound begins after half a second, and lasts for another half: 30 frames in total.
    int endCalls = 0;
    constexpr float delay = 0.5f;
    sounds->PlaySoundMain(OK_3c2, false, 1, delay, [&] { ++endCalls; });
    // 28 frames are 0.93 seconds, just before the end at one second. The five below bring the
    // total to 1.1 seconds.
    Run(28);
    EXPECT_EQ(endCalls, 0);
    Run(5);
    EXPECT_EQ(endCalls, 1);

    // A sound that is replaced before it begins doesn't call its callback.
    int replacedEndCalls = 0;
    auto channel = sounds->SoundControllers[0];
    auto clip = engine::SoundClip::Load(SoundResource::Find(OK_3c2)->path);
    channel->PlayOneShot(0, clip, 0.3f, [&] { ++replacedEndCalls; });
    // Three frames are 0.1 seconds, so the sound with its delay of 0.3 seconds hasn't begun when
    // the loop takes its channel.
    Run(3);
    channel->PlayLoop(0, clip, 0);
    Run(60);
    EXPECT_EQ(replacedEndCalls, 0);
    EXPECT_TRUE(IsPlaying(0));
}

TEST_F(SoundManagerTest, MusicFadesOutWhenItChanges) {
    sounds->InGameBgmVolume = 0.25f;
    const int title = sounds->PlayBgm(OXU_bgm_01);
    // Music that is already playing isn't started again, and the result is -1 instead of a
    // channel.
    EXPECT_EQ(sounds->PlayBgm(OXU_bgm_01), -1);

    const int match = sounds->PlayBgm(OXU_bgm_03, 1);
    // The new music starts at its full volume of 0.25 while the old one fades out on its own
    // channel.
    EXPECT_EQ(Volume(match), 0.25f);
    Run(15);
    // After 15 of the 30 frames of the fade, half of the volume is left. The 17 frames below take
    // it past the end.
    EXPECT_NEAR(Volume(title), 0.5f, 0.05f);
    Run(17);
    EXPECT_FALSE(IsPlaying(title));
    EXPECT_TRUE(IsPlaying(match));

    sounds->SetBgmVolume(0.8f);
    EXPECT_EQ(Volume(match), 0.8f);

    int stopCalls = 0;
    sounds->StopBgm(0.2f, [&] { ++stopCalls; });
    // The fade of 0.2 seconds takes six frames, so ten are enough for the callback.
    Run(10);
    EXPECT_EQ(stopCalls, 1);
    sounds->StopBgm(0.2f, [&] { ++stopCalls; });  // no music is playing any more
    Run(10);
    EXPECT_EQ(stopCalls, 1);

    const int loop = sounds->PlaySound(OK_3c2, true);
    sounds->FadeSound(loop, 1, [&] { ++stopCalls; });
    sounds->StopSound(loop);  // also ends the fade and calls the callback of FadeSound
    Run(2);
    EXPECT_EQ(stopCalls, 2);
}

TEST_F(SoundManagerTest, MusicIsQuieterDuringAnAudibleJingle) {
    const auto& music = sounds->SoundControllers[sounds->PlayBgm(OXU_bgm_01)]->AudioSource;
    const auto jingle = engine::SoundClip::Load(SoundResource::Find(OXU_jingle_06)->path);
    const auto& channel = sounds->SoundControllers[1];
    channel->PlayOneShot(1, jingle, 0, nullptr);
    // After 12 frames, or 0.4 seconds, the jingle of half a second is still playing. The 20 frames
    // below take it past its end, and the music returns to full level.
    Run(12);
    EXPECT_EQ(music->Ducking, 0.25f);
    Run(20);
    EXPECT_EQ(music->Ducking, 1);

    // A silent jingle must leave the music at full level.
    channel->SetVolume(0);
    channel->PlayOneShot(1, jingle, 0, nullptr);
    Run(12);
    EXPECT_EQ(music->Ducking, 1);
}

TEST_F(SoundManagerTest, ClipsThatFailedToLoadAreLoadedAgain) {
    DebugLogCapture log;
    EXPECT_EQ(sounds->PlayBgm(OXU_bgm_09), 0);
    EXPECT_TRUE(log.Contains("The key 8 does not exist. name = OXU_bgm_09"));
    // A channel number is returned even though the clip is missing, but the music doesn't count as
    // current, so a later attempt isn't refused.
    EXPECT_EQ(SoundManager::CurrentBgmSoundID, Max);

    EXPECT_EQ(sounds->PlaySound(OXU_SysSE_03), 0);
    EXPECT_TRUE(log.Contains("The sound of 20 is not loaded.OXU_SysSE_03clips "));

    WriteClip(OXU_SysSE_03);
    engine::Resources::SetFolder((device.path / "content").string());
    bool isLoaded = false;
    // The group is requested again now that the file exists; the clip that was missing must be
    // loaded this time.
    sounds->LoadSoungGroup(SoundGroupID::Common, [&] { isLoaded = true; });
    RunUntil([&] { return isLoaded; });

    log.Clear();
    sounds->PlaySound(OXU_SysSE_03);
    // An empty log shows that the clip was found.
    EXPECT_EQ(log.Text(), "");
}

TEST_F(SoundManagerTest, ScreensReplaceTheLoadedSoundGroups) {
    const int matchLoop = sounds->PlaySound(OXU_bgm_03, true);  // must stop on the home screen
    EXPECT_GT(matchLoop, 0);                                    // 0 would mean that the sound isn't playing

    SoundLoadHelper::OutGameSoundLoad();
    RunUntil([] { return !SoundLoadHelper::IsLoading(); });
    EXPECT_EQ(SoundManager::CurrentBgmSoundID, OXU_bgm_09);

    SoundLoadHelper::HomeSoundLoad();
    RunUntil([] { return !SoundLoadHelper::IsLoading(); });
    EXPECT_EQ(SoundManager::CurrentBgmSoundID, OXU_bgm_02);
    EXPECT_FALSE(IsPlaying(matchLoop));

    SoundLoadHelper::TeamSoundLoad();
    // IsLoading doesn't report the load for the team screens, so the test can't wait for it and
    // runs a fixed number of frames below.
    EXPECT_FALSE(SoundLoadHelper::IsLoading());

    // The player returns to the home screen while the sounds of the team screens are still loading. The music
    // of the team screens must not start.
    SoundLoadHelper::HomeSoundLoad();
    Run(10);
    EXPECT_EQ(SoundManager::CurrentBgmSoundID, OXU_bgm_02);

    SoundLoadHelper::DeleteMenuGroup();
    // Deleting the group must also forget the current music, or playing it again would be refused.
    EXPECT_EQ(SoundManager::CurrentBgmSoundID, Max);
    EXPECT_EQ(sounds->PlayingBgmId, -1);
}

}  // namespace
