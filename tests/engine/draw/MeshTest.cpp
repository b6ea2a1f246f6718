#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/core/Prefab.h"
#include "engine/core/Screen.h"
#include "engine/core/World.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Environment.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SunLight.h"
#include "engine/window/Window.h"

using namespace engine;

namespace {

// Renders 64 x 64 pixels with a camera at (0, 0, -10). The view is 10 world units wide and high.
class Meshes : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(Window::Open("test", {64, 64}, Window::Kind::Offscreen));
        StartEngine();  // registers the painter that draws meshes
        Environment::Current() = {.AmbientColor = Color(0, 0, 0)};
        camera = SceneObject::New("camera")->AddComponent<Camera>();
        camera->Orthographic = true;
        camera->transform().SetPosition({0, 0, -10});
    }
    void TearDown() override {
        camera = nullptr;
        World::Clear();
        Environment::Current() = {};
        Window::Close();
        Screen::SetSize(initialScreenSize);
    }

    Ptr<MeshRenderer> Show(const char* shape, Material material, glm::vec3 position, float size = 2) {
        auto renderer = SceneObject::New(shape)->AddComponent<MeshRenderer>();
        renderer->Mesh = Mesh::BuiltIn(shape);
        renderer->Materials = {std::make_shared<Material>(std::move(material))};
        renderer->transform().SetPosition(position);
        renderer->transform().SetLocalScale(size);
        return renderer;
    }

    // Returns the rendered colour at a world position, as "red green blue" with values from 0 to 10.
    std::string ColorAt(float x, float y) {
        Renderer::DrawFrame();
        Bitmap image = Renderer::ReadPixels();
        glm::ivec2 p(32 + x * 6.4f, 32 - y * 6.4f);
        std::string text;
        for (int i = 0; i < 3; ++i)
            text += std::to_string((image.pixels[(p.y * 64 + p.x) * 4 + i] * 10 + 128) / 255) + " ";
        return text;
    }

    Ptr<Camera> camera;
    glm::vec2 initialScreenSize = Screen::Size();
};

TEST_F(Meshes, AreLitWhereTheyFaceTheSun) {
    auto sun = SceneObject::New("sun")->AddComponent<SunLight>();
    Show("Box", {}, {-3, 0, 0});
    Show("Box", {.Look = Material::Kind::Unlit, .Tint = Color(0, 0, 1)}, {0, 0, 0});
    auto ball = Show("Sphere", {.Emission = Color(0.5f, 0, 0)}, {3, 0, 0});
    EXPECT_EQ(ColorAt(-3, 0), "10 10 10 ");  // fully lit, because the sun is behind the camera
    EXPECT_EQ(ColorAt(0, 0), "0 0 10 ");
    sun->transform().SetEulerAngles({90, 0, 0});  // the sun shines from above
    EXPECT_EQ(ColorAt(-3, 0), "0 0 0 ");
    EXPECT_EQ(ColorAt(0, 0), "0 0 10 ");
    EXPECT_EQ(ColorAt(3, -0.5f), "5 0 0 ");
    EXPECT_EQ(ColorAt(3, 0.9f).substr(0, 2), "10");
    Environment::Current().AmbientColor = Color(0, 0.5f, 0);
    EXPECT_EQ(ColorAt(-3, 0), "0 5 0 ");
    ball->Object()->SetActive(false);
    EXPECT_EQ(ColorAt(3, 0), "0 0 0 ");
}

TEST_F(Meshes, SupportToonShading) {
    auto sun = SceneObject::New("sun")->AddComponent<SunLight>();
    auto box = Show("Box", {.Look = Material::Kind::Stepped, .Tint = Color(0.8f, 0, 0)}, {0, 0, 0});
    std::string tones;
    for (int turn = 0; turn <= 180; turn += 20) {
        sun->transform().SetEulerAngles({0, float(turn), 0});
        tones += ColorAt(0, 0).substr(0, 2);
    }
    EXPECT_EQ(tones, "9 9 9 8 8 6 5 5 5 5 ");
    // A transparent box hides its own back faces, but not the objects behind it.
    sun->transform().SetEulerAngles({0, 60, 0});
    Show("Quad", {.Look = Material::Kind::Unlit, .Tint = Color(0, 0, 1)}, {0, 0, 3}, 6);
    box->Alpha = 0.4f;
    EXPECT_EQ(ColorAt(0, 0), "3 0 6 ");
}

TEST_F(Meshes, OccludeEachOtherAndBlend) {
    auto unlit = Material::Kind::Unlit, transparent = Material::Kind::TransparentUnlit;
    Show("Quad", {.Look = transparent, .Tint = Color(0, 1, 0, 0.4f)}, {0, 0, -2});
    Show("Quad", {.Look = transparent, .Tint = Color(0, 0, 1, 0.5f)}, {0, 0, -1});
    Show("Quad", {.Look = unlit, .Tint = Color(1, 0, 0)}, {0, 0, 0});
    Show("Quad", {.Look = unlit}, {0, 0, 1}, 4);
    EXPECT_EQ(ColorAt(0, 0), "3 4 3 ");
    EXPECT_EQ(ColorAt(1.5f, 0), "10 10 10 ");
    // A quad is invisible from behind.
    camera->transform().SetPosition({0, 0, 10});
    camera->transform().SetEulerAngles({0, 180, 0});
    EXPECT_EQ(ColorAt(0, 0), "0 0 0 ");
}

TEST_F(Meshes, AreSimplifiedAtADistance) {
    auto quad = Show("Quad", {.Look = Material::Kind::Unlit}, {0, 0, 0}, 4);
    auto mesh = std::make_shared<Mesh>(*quad->Mesh);
    mesh->gpuResource = nullptr;
    mesh->lodIndices = {0, 1, 2};
    mesh->parts[0].lodIndexCount = 3;
    quad->Mesh = mesh;
    EXPECT_NE(ColorAt(-1, 1), ColorAt(1, -1));
    camera->OrthographicSize = 0.2f;
    EXPECT_EQ(ColorAt(-1, 1), "10 10 10 ");
    EXPECT_EQ(ColorAt(1, -1), "10 10 10 ");
}

TEST_F(Meshes, ShowTheSelectedPartOfTheirTexture) {
    // A texture of 2 x 2 pixels. Upper row: red, green. Lower row: blue, white.
    auto texture = std::make_shared<Texture>(
        "t", Bitmap{2, 2, {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255}});
    Material material{.Look = Material::Kind::Unlit, .Texture = texture};
    auto quad = Show("Quad", material, {0, 0, 0}, 4);
    EXPECT_EQ(ColorAt(-1.7f, 1.7f), "10 0 0 ");
    EXPECT_EQ(ColorAt(1.7f, 1.7f), "0 10 0 ");
    EXPECT_EQ(ColorAt(-1.7f, -1.7f), "0 0 10 ");
    quad->Materials[0]->Scale = glm::vec2(0.1f);
    quad->Materials[0]->Offset = {0.9f, 0.9f};  // selects the upper right corner of the texture
    EXPECT_EQ(ColorAt(-1.7f, -1.7f), "0 10 0 ");
    quad->Materials[0]->Repeats = true;
    quad->Materials[0]->Scale = glm::vec2(1);
    quad->Materials[0]->Offset = {3.5f, 0};  // swaps the left and the right half of the texture
    EXPECT_EQ(ColorAt(-1, 1), "0 10 0 ");
    // Tinting a copy of the quad doesn't change the original quad.
    auto copy = Instantiate(quad->Object())->Get<MeshRenderer>();
    copy->SetTint(Color(0, 0, 0));
    EXPECT_EQ(quad->Materials[0]->Tint, Color());
}

TEST_F(Meshes, CanBeRenderedImmediately) {
    auto red = Show("Quad", {.Look = Material::Kind::Unlit, .Tint = Color(1, 0, 0)}, {0, 0, 0});
    auto eye = SceneObject::New("eye")->AddComponent<Camera>();
    eye->transform().SetPosition({0, 0, -1});
    eye->Target = std::make_shared<RenderTexture>("seen", 8, 8);
    eye->SetEnabled(false);
    Renderer::DrawNow({eye.Raw()});
    red->Object()->SetActive(false);
    Show("Quad", {.Look = Material::Kind::Unlit, .Texture = eye->Target}, {0, 0, 0});
    EXPECT_EQ(ColorAt(0, 0), "10 0 0 ");
    EXPECT_EQ(ColorAt(0, 0), "10 0 0 ");
}

TEST_F(Meshes, VanishInFog) {
    Show("Quad", {.Look = Material::Kind::Unlit}, {0, 0, 0});
    camera->Orthographic = false;
    auto& environment = Environment::Current();
    environment.HasFog = true;
    environment.FogColor = Color(1, 0, 0);
    environment.FogStart = 5;
    environment.FogEnd = 15;
    EXPECT_EQ(ColorAt(0, 0), "10 5 5 ");
    environment.Fog = Environment::FogKind::Exponential;
    environment.FogDensity = 0.0693f;  // 50% fog at a distance of 10 units
    EXPECT_EQ(ColorAt(0, 0), "10 5 5 ");
}

TEST_F(Meshes, FollowTheirJointsAndLayers) {
    auto strip = std::make_shared<Mesh>(*Mesh::BuiltIn("Quad"));
    strip->gpuResource = nullptr;
    ++strip->version;
    strip->bindMatrices = {glm::mat4(1), glm::mat4(1)};
    for (MeshVertex& v : strip->vertices) {
        v.joints[0] = v.position.x > 0 ? 1 : 0;
        v.weights[0] = 255;
    }
    auto body = Show("Quad", {.Look = Material::Kind::Unlit}, {0, 0, 0}, 1);
    body->Mesh = strip;
    body->Joints = {SceneObject::New("left"), SceneObject::New("right")};
    EXPECT_EQ(ColorAt(3, 0), "0 0 0 ");
    body->Joints[1]->transform.SetPosition({4, 0, 0});
    EXPECT_EQ(ColorAt(3, 0), "10 10 10 ");
    // Movements of a fifth of a pixel are invisible, so they only cause a redraw once they add up.
    for (int i = 1; i <= 3; ++i) {
        body->Joints[1]->transform.SetPosition({4 + i * 0.031f, 0, 0});
        EXPECT_EQ(Renderer::DrawFrame(), i == 3);
    }
    body->Object()->layer = 3;
    camera->Layers = ~(1 << 3);
    EXPECT_EQ(ColorAt(3, 0), "0 0 0 ");
}

}  // namespace
