/*
 * Checks how sounds start, end, pause and change their speed, with and without an open sound
 * device. Without a device, the time passed to StepFrame decides when a sound ends; with one,
 * sounds run in real time on SDL_mixer's channels. Tests with a device therefore poll with short
 * sleeps and a timeout. Their clips are generated as WAV data and decoded in the background, so
 * tests that depend on a decoded clip first wait for it by requesting another speed.
 */
#include "engine/sound/AudioSource.h"

#include <SDL_events.h>
#include <SDL_hints.h>
#include <SDL_mixer.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <chrono>
#include <cmath>
#include <cstdlib>
#include <thread>

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/World.h"
#include "engine/storage/File.h"

namespace {

using engine::AudioSource;
using engine::Ptr;
using engine::SoundClip;
using std::chrono::milliseconds;
using std::chrono::seconds;
using std::chrono::steady_clock;

// Returns a WAV file with 8000 one-byte samples per second. It contains silence or a low tone.
std::vector<std::uint8_t> Wav(double length, double amplitude = 0) {
    // Puts the lowest byte first, as WAV files require: 8000 = 0x1F40 becomes 40 1F 00 00 in four
    // bytes.
    auto number = [](std::uint32_t value, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; ++i) text += char(value >> (8 * i));
        return text;
    };
    constexpr int pcm = 1, channels = 1, samplesPerSecond = 8000, bytesPerSample = 1;
    const auto size = std::uint32_t(length * samplesPerSecond);
    std::string samples;
    // Samples of one byte are unsigned, with silence at 128. An amplitude of 0.9 swings between 14
    // and 242, and 0.1 radians per sample give about 127 Hz.
    for (std::uint32_t i = 0; i < size; ++i)
        samples += char(std::lround(128 + 127 * amplitude * std::sin(i * 0.1)));
    const std::string format = number(pcm, 2) + number(channels, 2) + number(samplesPerSecond, 4) +
                               number(samplesPerSecond * bytesPerSample, 4) + number(bytesPerSample, 2) +
                               number(8 * bytesPerSample, 2);
    // The 36 bytes lie between the first size field and the samples: 4 for WAVE, 8 + 16 for the
    // format chunk and 8 for the header of the data chunk.
    const std::string file = "RIFF" + number(size + 36, 4) + "WAVEfmt " + number(16, 4) + format + "data" +
                             number(size, 4) + samples;
    return {file.begin(), file.end()};
}

struct AudioSourceTest : testing::Test {
    Ptr<engine::SceneObject> object = engine::SceneObject::New("Speaker");
    void TearDown() override { engine::World::Clear(); }

    Ptr<AudioSource> Source(double length, bool isLooped = false) {
        auto source = object->AddComponent<AudioSource>();
        source->Clip = SoundClip::Decode(Wav(length), "silence");
        source->IsLooped = isLooped;
        return source;
    }
};

TEST_F(AudioSourceTest, WithoutADeviceSoundsEndByGameTime) {
    auto once = Source(0.5), loop = Source(0.5, true), delayed = Source(0.5), stopped = Source(0.5);
    EXPECT_DOUBLE_EQ(once->Clip->Length(), 0.5);
    EXPECT_FALSE(once->IsPlaying());
    once->Play();
    loop->Play();
    stopped->Play();
    // This one plays from 0.5 s to 1 s, so it is running after 0.6 s and over after 1.2 s.
    delayed->PlayDelayed(0.5);

    engine::StepFrame(0.4);
    EXPECT_TRUE(once->IsPlaying());
    stopped->Stop();
    EXPECT_FALSE(stopped->IsPlaying());

    engine::StepFrame(0.2);  // 0.6 s after the start
    EXPECT_FALSE(once->IsPlaying());
    EXPECT_TRUE(delayed->IsPlaying());

    engine::StepFrame(0.6);  // 1.2 s after the start
    EXPECT_FALSE(delayed->IsPlaying());
    EXPECT_TRUE(loop->IsPlaying());

    // Deactivating the object also stops a loop, which time alone doesn't end.
    object->SetActive(false);
    EXPECT_FALSE(loop->IsPlaying());
}

// SDL's dummy driver plays sounds silently, but in real time.
struct SoundDeviceTest : AudioSourceTest {
    void SetUp() override { OpenDevice("dummy"); }
    static void OpenDevice(const char* driver) {
        // The override priority beats an environment variable that selects another driver.
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
        engine::SoundDevice::Open();
        ASSERT_TRUE(engine::SoundDevice::IsOpen());
        SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    }
    void TearDown() override {
        AudioSourceTest::TearDown();  // waits until all clips are decoded, which needs the device
        engine::SoundDevice::Close();
    }

    // Calls `stepFrame` every 5 ms until the source has ended or the timeout is over.
    static void RunWhilePlaying(const Ptr<AudioSource>& source, milliseconds timeout, auto stepFrame) {
        // Reaching the timeout isn't reported here, so callers check IsPlaying themselves.
        const auto end = steady_clock::now() + timeout;
        while (source->IsPlaying() && steady_clock::now() < end) {
            stepFrame();
            std::this_thread::sleep_for(milliseconds(5));
        }
    }

    // Waits until the clip is decoded. Until then, AtSpeed returns it unchanged.
    static engine::SoundClipRef AtSpeedOnceDecoded(const engine::SoundClipRef& clip, double speed) {
        auto changed = clip;
        const auto end = steady_clock::now() + seconds(10);
        while (changed == clip && steady_clock::now() < end) {
            std::this_thread::sleep_for(milliseconds(5));
            changed = SoundClip::AtSpeed(clip, speed);
        }
        return changed;
    }
};

TEST_F(SoundDeviceTest, ManySourcesPlayAtOnce) {
    std::vector<Ptr<AudioSource>> sources = {Source(0.1)};
    // Ten sounds are more than the eight channels that SDL_mixer has by default.
    for (int i = 1; i < 10; ++i) sources.push_back(Source(60));
    for (auto& source : sources) source->Play();

    // The game time has no effect on the sounds, which play in real time.
    RunWhilePlaying(sources[0], seconds(10), [] { engine::StepFrame(10); });
    EXPECT_FALSE(sources[0]->IsPlaying());
    // If game time counted, six steps of 10 s would have ended these sounds too.
    for (int i = 1; i < 10; ++i) EXPECT_TRUE(sources[i]->IsPlaying()) << i;

    // The next sound plays on the mixer channel of the one that has ended. Stopping that one has no effect.
    auto next = Source(60);
    next->Play();
    for (int i = 0; i < 20; ++i) {
        std::this_thread::sleep_for(milliseconds(5));
        engine::StepFrame(0.1);
    }
    sources[0]->Stop();
    EXPECT_TRUE(next->IsPlaying());
}

TEST_F(SoundDeviceTest, CopiesThatStartTogetherAreHeardOnce) {
    constexpr int allChannels = -1;
    auto first = Source(60), second = Source(60);
    second->Clip = first->Clip;
    // Called only to wait: the channels are counted right after Play, so the clip should be
    // decoded by then.
    AtSpeedOnceDecoded(first->Clip, 2);

    first->Play();
    second->Play();
    EXPECT_EQ(Mix_Playing(allChannels), 1);
    EXPECT_TRUE(second->IsPlaying());

    // In a new frame, starting the same clip again takes a channel of its own.
    engine::StepFrame(0.1);
    second->Play();
    EXPECT_EQ(Mix_Playing(allChannels), 2);
}

// SDL's disk driver writes what the player would hear into a file.
TEST_F(SoundDeviceTest, LoudSoundsAreNotCutOffWhenAddedUp) {
    // SetUp has already opened the dummy device. The file name must be set before the disk driver
    // opens.
    engine::SoundDevice::Close();
    const std::string file = testing::TempDir() + "sound-" + std::to_string(getpid());
    setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    OpenDevice("disk");

    auto first = Source(0.5), second = Source(0.5);
    for (auto& source : {first, second}) {
        // Each source gets its own clip, since copies of a shared one would be heard only once.
        // Two tones of 0.9 add up to 1.8 times the full level.
        source->Clip = SoundClip::Decode(Wav(0.5, 0.9), "tone");
        AtSpeedOnceDecoded(source->Clip, 2);
    }
    first->Play();
    second->Play();
    RunWhilePlaying(first, seconds(10), [] { engine::StepFrame(0); });
    // Closing the device ends the output, so the file is complete when it is read.
    engine::SoundDevice::Close();

    int loud = 0, loudest = 0;
    const auto bytes = engine::ReadFile(file);
    std::remove(file.c_str());
    for (std::size_t i = 0; i + 1 < bytes->size(); i += 2) {
        const int level = std::abs(std::int16_t((*bytes)[i] | (*bytes)[i + 1] << 8));
        loud += level > 16000;
        loudest += level > 32600;
    }
    // One tone alone peaks at about 29200, so levels above 32600 show that both were added. If the
    // sum were simply cut off, about three quarters of the loud samples would sit at the limit.
    EXPECT_GT(loudest, 0);
    EXPECT_LT(loudest, loud / 5);
}

TEST_F(SoundDeviceTest, SoundsPauseWhileTheDeviceIsInaudible) {
    auto source = Source(0.1);
    source->Play();

    // This waits four times as long as the clip would take to play.
    RunWhilePlaying(source, milliseconds(400), [] {
        engine::StepFrame(0);
        engine::SoundDevice::SetAudible(false);
    });
    EXPECT_TRUE(source->IsPlaying());

    RunWhilePlaying(source, seconds(10), [] {
        engine::StepFrame(0);
        engine::SoundDevice::SetAudible(true);
    });
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundDeviceTest, LoopsStartAgainAfterTheDeviceWasLost) {
    const auto loops = {Source(0.2, true), Source(0.2, true)};
    for (const auto& loop : loops) {
        AtSpeedOnceDecoded(loop->Clip, 2);
        loop->Play();
    }

    SDL_Event removal = {.type = SDL_AUDIODEVICEREMOVED};
    // SDL numbers the devices opened with SDL_OpenAudioDevice from 2 on.
    removal.adevice.which = 2;
    SDL_PushEvent(&removal);
    // No frame is stepped here, since that could restart the loops before the check that they have
    // stopped.
    RunWhilePlaying(*loops.begin(), seconds(10), [] { engine::SoundDevice::SetAudible(true); });
    for (const auto& loop : loops) EXPECT_FALSE(loop->IsPlaying());
    engine::StepFrame(0);
    for (const auto& loop : loops) EXPECT_TRUE(loop->IsPlaying());
}

TEST_F(SoundDeviceTest, AClipPlaysFasterAndSlower) {
    auto source = Source(0.2);
    // Kept because the source's clip is replaced below, while both speeds apply to the original:
    // the results last 0.1 s and 0.4 s.
    const auto clip = source->Clip;
    for (double speed : {2.0, 0.5}) {
        SCOPED_TRACE(speed);
        const auto changed = AtSpeedOnceDecoded(clip, speed);
        EXPECT_DOUBLE_EQ(changed->Length(), 0.2 / speed);

        source->Clip = changed;
        source->Play();
        EXPECT_TRUE(source->IsPlaying());
        RunWhilePlaying(source, seconds(10), [] { engine::StepFrame(0); });
        EXPECT_FALSE(source->IsPlaying());
    }
}

TEST(SoundClip, InvalidDataGivesNoClip) {
    engine::LogCapture log;
    EXPECT_EQ(SoundClip::Decode(std::vector<std::uint8_t>{1, 2, 3}, "noise"), nullptr);
    EXPECT_TRUE(log.Contains("noise: expected a sound"));
    EXPECT_EQ(SoundClip::Load("Sound/Nothing"), nullptr);
}

}  // namespace
