#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/core/Loop.h"
#include "engine/core/Screen.h"
#include "engine/core/World.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Environment.h"
#include "engine/draw/FullscreenTexture.h"
#include "engine/draw/Halo.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Ribbon.h"
#include "engine/draw/SunLight.h"
#include "engine/draw/Vignette.h"
#include "engine/window/Window.h"

using namespace engine;

namespace {

// Renders 64 x 64 pixels with a camera 10 units above the ground that looks down. The view is 10 world units
// wide and high, with north (+z) at the top.
class SceneEffects : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(Window::Open("test", {64, 64}, Window::Kind::Offscreen));
        StartEngine();
        camera = SceneObject::New("camera")->AddComponent<Camera>();
        camera->Orthographic = true;
        camera->transform().SetPosition({0, 10, 0});
        camera->transform().SetEulerAngles({90, 0, 0});
    }

    void TearDown() override {
        camera = nullptr;
        World::Clear();
        Environment::Current() = {};
        Window::Close();
        Screen::SetSize(initialScreenSize);
    }

    Ptr<MeshRenderer> Show(const char* shape, Color color, glm::vec3 position, glm::vec3 size) {
        auto renderer = SceneObject::New(shape)->AddComponent<MeshRenderer>();
        renderer->Mesh = Mesh::BuiltIn(shape);
        renderer->Materials = {std::make_shared<Material>()};
        renderer->Materials[0]->Look = Material::Kind::Unlit;
        renderer->Materials[0]->Tint = color;
        renderer->transform().SetPosition(position);
        renderer->transform().SetLocalScale(size);
        return renderer;
    }

    // Renders a frame and returns the red channel at a position on the ground, from 0 to 255.
    int Red(float x, float z) {
        Renderer::DrawFrame();
        Bitmap image = Renderer::ReadPixels();
        int column = int(32 + x * 6.4f), row = int(32 - z * 6.4f);
        return image.pixels[(row * 64 + column) * 4];
    }

    Ptr<Camera> camera;
    glm::vec2 initialScreenSize = Screen::Size();
};

TEST_F(SceneEffects, ShadowsLieFlatOnTheGroundAndDarkenItOnce) {
    Show("Floor", Color(1, 1, 1), {0, 0, 0}, {20, 1, 20});
    auto sun = SceneObject::New("sun")->AddComponent<SunLight>();
    sun->transform().SetEulerAngles({45, 90, 0});  // the sun shines from the west
    sun->Shadow = Color(0, 0, 0, 0.5f);

    // Two boxes above the ground. Their shadows overlap on the ground, two units east of the boxes.
    for (float height : {2.0f, 2.2f})
        Show("Box", Color(1, 1, 1), {0, height, 0}, {1, 0.1f, 1})->CastsShadow = true;
    // A box outside the view, whose shadow is inside.
    Show("Box", Color(1, 1, 1), {-7, 4, 3}, {1, 0.1f, 1})->CastsShadow = true;

    EXPECT_NEAR(Red(2.1f, 0), 128, 2);
    EXPECT_NEAR(Red(-3, 3), 128, 2);
    EXPECT_EQ(Red(-2, 0), 255);
    EXPECT_EQ(Red(0, 0), 255) << "shadows darken the ground, but not the boxes";
}

TEST_F(SceneEffects, AlphaTestedTexturesShowTheBackground) {
    Show("Floor", Color(1, 0, 0), {0, 0, 0}, {20, 1, 20});
    auto crowd = Show("Floor", Color(0, 0, 0), {0, 1, 0}, {4, 1, 4});
    crowd->Materials[0]->AlphaTest = true;
    // The left half of the texture is opaque, the right half is transparent.
    crowd->Materials[0]->Texture =
        std::make_shared<Texture>("half", Bitmap{2, 1, {0, 0, 0, 255, 0, 0, 0, 0}});

    EXPECT_EQ(Red(-1.5f, 0), 0);
    EXPECT_EQ(Red(1.5f, 0), 255);
}

TEST_F(SceneEffects, DistantAlphaTestedTexturesAreBlendedInsteadOfFlickering) {
    camera->Target = std::make_shared<RenderTexture>("multisampled", 64, 64);
    Show("Floor", Color(1, 0, 0), {0, 0, 0}, {20, 1, 20});
    auto crowd = Show("Floor", Color(0, 0, 0), {0, 1, 0}, {8, 1, 8});
    Material& material = *crowd->Materials[0];
    material.AlphaTest = true;
    material.Repeats = true;
    material.Scale = {200, 1};  // opaque and transparent stripes, both narrower than a pixel
    material.Texture = std::make_shared<Texture>("stripes", Bitmap{2, 1, {0, 0, 0, 255, 0, 0, 0, 0}});

    Renderer::DrawFrame();
    const Bitmap image = Renderer::ReadPixels(*camera->Target);
    constexpr int tolerance = 80;  // with four samples per pixel, there are only a few shades
    for (int column : {20, 31, 43}) EXPECT_NEAR(image.pixels[(32 * 64 + column) * 4], 128, tolerance);
}

TEST_F(SceneEffects, ARibbonFollowsItsObject) {
    auto ribbon = SceneObject::New("ball")->AddComponent<Ribbon>();
    ribbon->Color = engine::Color(1, 0, 0);
    ribbon->Width = 1;
    ribbon->Seconds = 0.2f;

    // The ball moves from x = -4 to x = 2. Its trail is as long as 6 frames, or 3 units.
    for (int frame = 0; frame <= 12; ++frame) {
        ribbon->transform().SetPosition({-4 + frame * 0.5f, 0, 0});
        StepFrame(1.0 / 30);
    }
    EXPECT_GT(Red(1.8f, 0), 200) << "the trail is brightest at the ball";
    EXPECT_GT(Red(0, 0), 50) << "an older part of the trail is still visible";
    EXPECT_LT(Red(0, 0), Red(1.8f, 0)) << "older parts are fainter than the part at the ball";
    EXPECT_EQ(Red(-3, 0), 0) << "this part of the trail has expired";

    ribbon->Object()->SetActive(false);
    EXPECT_EQ(Red(1.8f, 0), 0);
}

TEST_F(SceneEffects, HalosAreHiddenByObjectsInTheirArea) {
    camera->Orthographic = false;
    camera->transform().SetPosition({0, 0, -5});
    camera->transform().SetEulerAngles({0, 0, 0});
    auto halo = SceneObject::New("lamp")->AddComponent<Halo>();
    halo->transform().SetPosition({0, 0, 30});
    halo->Color = engine::Color(1, 1, 1, 0.5f);
    halo->Radius = 0.3f;
    halo->Area = {10, 10};
    EXPECT_NEAR(Red(0, 0), 128, 3);
    EXPECT_EQ(Red(4, 4), 0);

    Show("Box", Color(0, 0, 0), {0, 0, 20}, {20, 20, 0.1f});
    EXPECT_NEAR(Red(0, 0), 128, 3) << "a box outside Halo::Area doesn't hide the halo";

    Show("Box", Color(0, 0, 0), {0, 0, 5}, {2, 2, 0.1f});
    EXPECT_EQ(Red(0, 0), 0) << "a box inside Halo::Area hides the halo";
}

TEST_F(SceneEffects, TheVignetteDarkensTheCornersAlsoInATexture) {
    Show("Floor", Color(1, 1, 1), {0, 0, 0}, {20, 1, 20});
    auto vignette = camera->Object()->AddComponent<Vignette>();
    vignette->Color = engine::Color(0, 0, 0, 0.8f);
    vignette->Middle = {0.5f, 0.2f};  // near the lower edge
    EXPECT_EQ(Red(0, -2), 255);
    const int upperCorner = Red(-4.8f, 4.8f);
    EXPECT_LT(upperCorner, 100);
    EXPECT_GT(Red(-4.8f, -4.8f), upperCorner) << "the lower corner is closer to the middle of the vignette";

    // Makes a camera render to a texture, and displays the texture with another camera.
    auto displayTexture = [](Camera& source) {
        source.Target = std::make_shared<RenderTexture>("small", 32, 32);
        source.Target->isPixelated = true;
        auto screen = SceneObject::New("screen")->AddComponent<Camera>();
        screen->Layers = 0;
        screen->Depth = source.Depth + 1;
        screen->Object()->AddComponent<FullscreenTexture>()->Texture = source.Target;
        return screen;
    };
    auto screen = displayTexture(*camera);
    EXPECT_NEAR(Red(-4.8f, 4.8f), upperCorner, 2);
    EXPECT_EQ(Red(0, -2), 255);

    displayTexture(*screen);  // like a snapshot of the screen
    EXPECT_NEAR(Red(-4.8f, 4.8f), upperCorner, 2);
    EXPECT_EQ(Red(0, -2), 255);
}

}  // namespace
