/*
 * Tests the life cycle of particle effects by stepping frames, and their look by reading back
 * rendered pixels. Make() builds a short, stopped effect with known timing, so the tests can count
 * frames to predict when its particles die. The drawing tests add a window and a camera, and move
 * effects with Advance() instead of running the frame loop. Time scale, world and screen size are
 * global, so they are reset after the tests that use them.
 */
#include "engine/Engine.h"
#include "engine/draw/ParticleEffect.h"

#include <gtest/gtest.h>

#include "engine/core/Loop.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/window/Window.h"

using namespace engine;

namespace {

class ParticleEffects : public testing::Test {
protected:
    void TearDown() override {
        effect = nullptr;
        // A test below sets the scale to 0, which would otherwise carry over to the tests after
        // it.
        Time::SetScale(1);
        World::Clear();
    }

    // Creates a stopped effect with a single burst. At 30 frames per second, the effect emits for 9 frames,
    // and its particles live for 15 frames.
    Ptr<ParticleEffect> Make(const Ptr<SceneObject>& parent = nullptr) {
        auto created = SceneObject::New("effect", parent)->AddComponent<ParticleEffect>();
        created->Stop();
        // Stop() only ends the emission and lets existing particles live on, so they must be
        // removed separately.
        created->Clear();
        created->Duration = 0.3f;
        created->Life = glm::vec2(0.5f);
        created->Bursts = {{0, 10}};
        return created;
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) StepFrame(Time::frameLength);
    }

    Ptr<ParticleEffect> effect;
};

TEST_F(ParticleEffects, PlayPauseAndEnd) {
    effect = Make();
    // The child gets no calls of its own in this test: it must start and end together with its
    // parent.
    auto child = Make(effect->Object());
    EXPECT_FALSE(effect->IsAlive());

    effect->Play();
    Run(3);
    EXPECT_TRUE(effect->IsPlaying() && child->IsPlaying());

    effect->Pause();
    // Far longer than the 15 frames that a particle lives, so the effect only survives if pausing
    // stops its clock.
    Run(100);
    EXPECT_TRUE(effect->IsAlive() && effect->IsPaused() && !effect->IsPlaying());

    effect->Play();
    Run(10);
    EXPECT_TRUE(effect->IsPlaying()) << "after 13 frames the particles are still alive";

    // Makes 3 + 10 + 4 = 17 played frames, which is past the life of 15. The 100 paused frames
    // don't count.
    Run(4);
    EXPECT_FALSE(effect->IsAlive() || child->IsAlive());
}

TEST_F(ParticleEffects, StopKeepsExistingParticles) {
    effect = Make();
    effect->Loops = true;
    effect->Play();
    // Without looping, the effect would have ended long before, as its single burst lives for 15
    // frames.
    Run(100);
    EXPECT_TRUE(effect->IsPlaying());

    effect->Stop();
    // An effect counts as playing until its last particle is gone, even if it no longer emits.
    EXPECT_TRUE(effect->IsPlaying());
    // One frame more than a particle's life, so even one emitted just before Stop() has expired.
    Run(16);
    EXPECT_FALSE(effect->IsPlaying());

    effect->Play();
    Run(1);
    effect->Stop();
    effect->Clear();
    EXPECT_FALSE(effect->IsAlive());
}

TEST_F(ParticleEffects, CanAdvanceWhileTheGameIsPaused) {
    effect = Make();
    Time::SetScale(0);

    effect->Advance(1 / 30.0f, true);
    EXPECT_TRUE(effect->IsPaused());
    Run(100);
    EXPECT_TRUE(effect->IsAlive());

    // Together with the first call, this makes 16 steps of 1/30 second, or about 0.53 seconds,
    // which exceeds the life of 0.5 seconds.
    for (int frame = 0; frame < 15; ++frame) effect->Advance(1 / 30.0f, false);
    EXPECT_FALSE(effect->IsAlive());
}

class DrawnParticles : public ParticleEffects {
protected:
    void SetUp() override {
        // Read before the window opens and put back after it has closed, so that other tests find
        // the previous size.
        initialScreenSize = Screen::Size();
        ASSERT_TRUE(Window::Open("test", {64, 64}, Window::Kind::Offscreen));
        StartEngine();  // registers the painter that draws particles

        camera = SceneObject::New("camera")->AddComponent<Camera>();
        camera->transform().SetPosition({0, 0, -10});
        camera->Clear = Camera::Clearing::Colour;
        camera->Background = Color(0, 0, 0.5f);
    }
    void TearDown() override {
        camera = nullptr;
        // The override replaces the version of the base class, so that one must be called
        // explicitly. It empties the world while the window is still open.
        ParticleEffects::TearDown();
        Window::Close();
        Screen::SetSize(initialScreenSize);
    }

    // Creates an effect with a single resting particle.
    Ptr<ParticleEffect> MakeParticle(float size) {
        auto created = Make();
        created->Bursts = {{0, 1}};
        // Without speed, the particle stays at the origin, in the middle of the camera's view.
        created->Speed = glm::vec2(0);
        created->Size = glm::vec2(size);
        return created;
    }

    glm::vec2 initialScreenSize{0};
    Ptr<Camera> camera;
};

TEST_F(DrawnParticles, HaveTheirCurrentColour) {
    camera->Orthographic = true;
    effect = MakeParticle(4);
    effect->Colors = {Color(1, 0, 0), Color(0, 1, 0)};
    // Adds the particle to the background instead of covering it: (0.5, 0.5, 0) + (0, 0, 0.5)
    // gives about 128 in each channel.
    effect->Additive = true;

    effect->Advance(0.25f, true);  // half the particle's lifetime
    Renderer::DrawFrame();

    // Halfway between red and green, and the blue background shines through.
    Bitmap image = Renderer::ReadPixels();
    const std::uint8_t* center = &image.pixels[(32 * 64 + 32) * 4];
    EXPECT_NEAR(center[0], 128, 2);
    EXPECT_NEAR(center[1], 128, 2);
    EXPECT_NEAR(center[2], 128, 2);
    EXPECT_EQ(image.pixels[0], 0) << "the particle doesn't reach the corner";
}

TEST_F(DrawnParticles, StayTheSameSizeBehindOtherParticles) {
    auto greenPixels = [this] {
        effect->Advance(0.1f, true);
        Renderer::DrawFrame();
        const Bitmap image = Renderer::ReadPixels();
        int count = 0;
        // Neither the blue background nor the red particle has any green, so this counts the
        // visible pixels of the green particle.
        for (std::size_t i = 0; i < image.pixels.size(); i += 4) count += image.pixels[i + 1] > 200;
        return count;
    };
    auto red = MakeParticle(1);
    red->Color = Color(1, 0, 0);
    red->Advance(0.1f, true);
    effect = MakeParticle(4);
    effect->Color = Color(0, 1, 0);
    const int inFront = greenPixels();

    // Changes the drawing order only: the green particle goes behind the red one, but must keep
    // its size on the screen.
    effect->DepthOffset = 5;
    const int behind = greenPixels();
    const int redPixels = inFront - behind;
    EXPECT_GT(redPixels, 0) << "the green particle hides the red one";
    // The red particle is 1 unit wide and the green one 4, so red covers 1/16 of the green area. A
    // green particle that shrank would lose more pixels than that.
    EXPECT_NEAR(redPixels, inFront / 16, 8) << "the green particle has another size";
}

}  // namespace
