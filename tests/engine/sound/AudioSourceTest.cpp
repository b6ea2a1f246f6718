#include "engine/sound/AudioSource.h"

#include <SDL_hints.h>
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/World.h"

namespace {

using engine::AudioSource;
using engine::SoundClip;

// Returns a silent WAV file with 8000 one-byte samples per second.
std::vector<std::uint8_t> SilentWav(double seconds) {
    auto number = [](std::uint32_t value, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; ++i) text += char(value >> (8 * i));
        return text;
    };
    std::uint32_t size = std::uint32_t(seconds * 8000);
    std::string wave = "RIFF" + number(size + 36, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
                       number(1, 2) + number(8000, 4) + number(8000, 4) + number(1, 2) + number(8, 2) +
                       "data" + number(size, 4) + std::string(size, char(128));
    return {wave.begin(), wave.end()};
}

struct AudioSourceTest : testing::Test {
    engine::Ptr<engine::SceneObject> object = engine::SceneObject::New("Speaker");
    void TearDown() override { engine::World::Clear(); }

    engine::Ptr<AudioSource> Source(double length, bool isLooped = false) {
        auto source = object->AddComponent<AudioSource>();
        source->Clip = SoundClip::Decode(SilentWav(length), "silence");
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
    delayed->PlayDelayed(0.5);
    engine::StepFrame(0.4);
    EXPECT_TRUE(once->IsPlaying());
    stopped->Stop();
    EXPECT_FALSE(stopped->IsPlaying());
    engine::StepFrame(0.2);
    EXPECT_FALSE(once->IsPlaying());
    EXPECT_TRUE(delayed->IsPlaying());
    engine::StepFrame(0.6);
    EXPECT_FALSE(delayed->IsPlaying());
    EXPECT_TRUE(loop->IsPlaying());
    object->SetActive(false);
    EXPECT_FALSE(loop->IsPlaying());
}

TEST_F(AudioSourceTest, OnADeviceManySourcesPlayAtOnce) {
    // SDL's dummy driver plays sounds silently, but in real time.
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    engine::SoundDevice::Open();
    ASSERT_TRUE(engine::SoundDevice::IsOpen());
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    std::vector<engine::Ptr<AudioSource>> sources;
    for (int i = 0; i < 10; ++i) sources.push_back(Source(i == 0 ? 0.1 : 60));
    for (auto& source : sources) source->Play();
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (sources[0]->IsPlaying() && std::chrono::steady_clock::now() < end) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        engine::StepFrame(10);  // 10 s of game time; doesn't affect the sounds, which play in real time
    }
    EXPECT_FALSE(sources[0]->IsPlaying());
    for (int i = 1; i < 10; ++i) EXPECT_TRUE(sources[i]->IsPlaying()) << i;

    auto next = Source(60);  // plays on the mixer channel of the sound that has ended
    next->Play();
    for (int i = 0; i < 20; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        engine::StepFrame(0.1);
    }
    sources[0]->Stop();
    EXPECT_TRUE(next->IsPlaying());
    engine::SoundDevice::Close();
}

TEST_F(AudioSourceTest, SoundsPauseWhileTheDeviceIsInaudible) {
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    engine::SoundDevice::Open();
    ASSERT_TRUE(engine::SoundDevice::IsOpen());
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    auto source = Source(0.1);
    source->Play();
    for (bool isAudible : {false, true}) {
        auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(isAudible ? 10000 : 400);
        while (source->IsPlaying() && std::chrono::steady_clock::now() < end) {
            engine::StepFrame(0);
            engine::SoundDevice::SetAudible(isAudible);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        EXPECT_EQ(source->IsPlaying(), !isAudible);
    }
    engine::SoundDevice::Close();
}

TEST_F(AudioSourceTest, AClipPlaysFasterAndSlower) {
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    engine::SoundDevice::Open();
    ASSERT_TRUE(engine::SoundDevice::IsOpen());
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    auto source = Source(0.2);
    const auto clip = source->Clip;
    for (double speed : {2.0, 0.5}) {
        auto changed = clip;  // until the clip is decoded, AtSpeed returns it unchanged
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        while (changed == clip && std::chrono::steady_clock::now() < end) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            changed = SoundClip::AtSpeed(clip, speed);
        }
        EXPECT_DOUBLE_EQ(changed->Length(), 0.2 / speed);
        source->Clip = changed;
        source->Play();
        EXPECT_TRUE(source->IsPlaying());
        while (source->IsPlaying() && std::chrono::steady_clock::now() < end) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            engine::StepFrame(0);
        }
        EXPECT_FALSE(source->IsPlaying());
    }
    engine::SoundDevice::Close();
}

TEST(SoundClip, InvalidDataGivesNoClip) {
    engine::LogCapture log;
    EXPECT_EQ(SoundClip::Decode(std::vector<std::uint8_t>{1, 2, 3}, "noise"), nullptr);
    EXPECT_TRUE(log.Contains("noise: expected a sound"));
    EXPECT_EQ(SoundClip::Load("Sound/Nothing"), nullptr);
}

}  // namespace
