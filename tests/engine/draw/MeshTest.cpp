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

using Kind = Material::Kind;

const Color black(0, 0, 0), red(1, 0, 0), blue(0, 0, 1);

// Renders 64 x 64 pixels with a camera at (0, 0, -10). The view is 10 world units wide and high.
class Meshes : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(Window::Open("test", {64, 64}, Window::Kind::Offscreen));
        StartEngine();  // registers the painter that draws meshes
        Environment::Current() = {.AmbientColor = black};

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

    // Renders a frame and returns the colour at a world position: red, green and blue, from 0 to 10.
    std::string ColorAt(float x, float y) {
        Renderer::DrawFrame();
        Bitmap image = Renderer::ReadPixels();
        int column = int(32 + x * 6.4f), row = int(32 - y * 6.4f);
        const std::uint8_t* pixel = &image.pixels[(row * 64 + column) * 4];
        auto channel = [pixel](int i) { return std::to_string((pixel[i] * 10 + 128) / 255); };
        return channel(0) + " " + channel(1) + " " + channel(2);
    }
    int RedAt(float x, float y) { return std::stoi(ColorAt(x, y)); }  // the first number of the colour

    Ptr<Camera> camera;
    glm::vec2 initialScreenSize = Screen::Size();
};

TEST_F(Meshes, AreLitWhereTheyFaceTheSun) {
    auto sun = SceneObject::New("sun")->AddComponent<SunLight>();  // shines from behind the camera
    // From left to right: a lit white box, an unlit blue box, and a lit white ball that also glows red.
    Show("Box", {}, {-3, 0, 0});
    Show("Box", {.Look = Kind::Unlit, .Tint = blue}, {0, 0, 0});
    auto ball = Show("Sphere", {.Emission = Color(0.5f, 0, 0)}, {3, 0, 0});

    EXPECT_EQ(ColorAt(-3, 0), "10 10 10");
    EXPECT_EQ(ColorAt(0, 0), "0 0 10");

    sun->transform().SetEulerAngles({90, 0, 0});  // the sun shines from above
    EXPECT_EQ(ColorAt(-3, 0), "0 0 0");
    EXPECT_EQ(ColorAt(0, 0), "0 0 10");
    EXPECT_EQ(ColorAt(3, -0.5f), "5 0 0") << "the lower half of the ball only glows";
    EXPECT_EQ(RedAt(3, 0.9f), 10) << "the top of the ball is lit";

    Environment::Current().AmbientColor = Color(0, 0.5f, 0);
    EXPECT_EQ(ColorAt(-3, 0), "0 5 0");

    ball->Object()->SetActive(false);
    EXPECT_EQ(ColorAt(3, 0), "0 0 0");
}

TEST_F(Meshes, SupportToonShading) {
    auto sun = SceneObject::New("sun")->AddComponent<SunLight>();
    auto box = Show("Box", {.Look = Kind::Stepped, .Tint = Color(0.8f, 0, 0)}, {0, 0, 0});

    // The sun moves from behind the camera to behind the box.
    std::vector<int> tones;
    for (int degrees = 0; degrees <= 180; degrees += 20) {
        sun->transform().SetEulerAngles({0, float(degrees), 0});
        tones.push_back(RedAt(0, 0));
    }
    EXPECT_EQ(tones, (std::vector{9, 9, 9, 8, 8, 6, 5, 5, 5, 5}));

    // A transparent box hides its own back faces, but not the objects behind it.
    sun->transform().SetEulerAngles({0, 60, 0});
    Show("Quad", {.Look = Kind::Unlit, .Tint = blue}, {0, 0, 3}, 6);
    box->Alpha = 0.4f;
    EXPECT_EQ(ColorAt(0, 0), "3 0 6");  // 40% of the tone 8 and 60% of the blue quad
}

TEST_F(Meshes, OccludeEachOtherAndBlend) {
    // From front to back. The last quad is larger than the others.
    Show("Quad", {.Look = Kind::TransparentUnlit, .Tint = Color(0, 1, 0, 0.4f)}, {0, 0, -2});
    Show("Quad", {.Look = Kind::TransparentUnlit, .Tint = Color(0, 0, 1, 0.5f)}, {0, 0, -1});
    Show("Quad", {.Look = Kind::Unlit, .Tint = red}, {0, 0, 0});
    Show("Quad", {.Look = Kind::Unlit}, {0, 0, 1}, 4);

    EXPECT_EQ(ColorAt(0, 0), "3 4 3");  // 40% green; the remaining 60% are half blue and half red
    EXPECT_EQ(ColorAt(1.5f, 0), "10 10 10");

    // A quad is invisible from behind.
    camera->transform().SetPosition({0, 0, 10});
    camera->transform().SetEulerAngles({0, 180, 0});
    EXPECT_EQ(ColorAt(0, 0), "0 0 0");
}

TEST_F(Meshes, AreSimplifiedAtADistance) {
    // The simplified version of this quad has only one of its two triangles.
    auto quad = Show("Quad", {.Look = Kind::Unlit}, {0, 0, 0}, 4);
    auto mesh = std::make_shared<Mesh>(*quad->Mesh);
    mesh->gpuResource = nullptr;
    mesh->lodIndices = {0, 1, 2};
    mesh->parts[0].lodIndexCount = 3;
    quad->Mesh = mesh;
    EXPECT_NE(ColorAt(-1, 1), ColorAt(1, -1));

    camera->OrthographicSize = 0.2f;  // zooms in
    EXPECT_EQ(ColorAt(-1, 1), "10 10 10");
    EXPECT_EQ(ColorAt(1, -1), "10 10 10");
}

TEST_F(Meshes, ShowTheSelectedPartOfTheirTexture) {
    const std::vector<std::uint8_t> pixels = {
        255, 0, 0,   255, 0,   255, 0,   255,  // upper row: red, green
        0,   0, 255, 255, 255, 255, 255, 255,  // lower row: blue, white
    };
    auto texture = std::make_shared<Texture>("t", Bitmap{2, 2, pixels});
    auto quad = Show("Quad", {.Look = Kind::Unlit, .Texture = texture}, {0, 0, 0}, 4);
    EXPECT_EQ(ColorAt(-1.7f, 1.7f), "10 0 0");
    EXPECT_EQ(ColorAt(1.7f, 1.7f), "0 10 0");
    EXPECT_EQ(ColorAt(-1.7f, -1.7f), "0 0 10");

    Material& material = *quad->Materials[0];
    material.Scale = glm::vec2(0.1f);
    material.Offset = {0.9f, 0.9f};  // selects the upper right corner of the texture
    EXPECT_EQ(ColorAt(-1.7f, -1.7f), "0 10 0");

    material.Repeats = true;
    material.Scale = glm::vec2(1);
    material.Offset = {3.5f, 0};  // swaps the left and the right half of the texture
    EXPECT_EQ(ColorAt(-1, 1), "0 10 0");
}

TEST_F(Meshes, AreLitByLightmaps) {
    auto onePixel = [](std::uint8_t r, std::uint8_t g, std::uint8_t b, std::uint8_t a = 255) {
        return std::make_shared<Texture>("t", Bitmap{1, 1, {r, g, b, a}});
    };
    auto quad = Show("Quad", {.Look = Kind::Unlit}, {0, 0, 0});
    quad->Lightmap = 0;
    auto& environment = Environment::Current();
    environment.Lightmaps = {onePixel(255, 0, 0)};
    EXPECT_EQ(ColorAt(0, 0), "10 0 0");

    environment.LightmapDirections = {onePixel(128, 128, 0)};  // the light comes from the camera's side
    EXPECT_EQ(ColorAt(0, 0), "10 0 0");
    environment.LightmapDirections = {onePixel(128, 128, 255)};  // the light comes from behind
    EXPECT_EQ(ColorAt(0, 0), "0 0 0");

    environment.Lightmaps = {onePixel(102, 0, 0)};
    environment.LightmapDirections = {onePixel(128, 128, 0, 128)};
    EXPECT_EQ(ColorAt(0, 0), "8 0 0") << "the lightmap was baked for a surface that got half of this light";
}

TEST_F(Meshes, KeepTheirTintWhenACopyIsTinted) {
    auto quad = Show("Quad", {.Look = Kind::Unlit}, {0, 0, 0});
    auto copy = Instantiate(quad->Object())->Get<MeshRenderer>();
    copy->SetTint(black);
    EXPECT_EQ(quad->Materials[0]->Tint, Color());
}

TEST_F(Meshes, CanBeRenderedImmediately) {
    auto redQuad = Show("Quad", {.Look = Kind::Unlit, .Tint = red}, {0, 0, 0});
    auto eye = SceneObject::New("eye")->AddComponent<Camera>();
    eye->transform().SetPosition({0, 0, -1});
    eye->Target = std::make_shared<RenderTexture>("seen", 8, 8);
    eye->SetEnabled(false);

    Renderer::DrawNow({eye.Raw()});
    redQuad->Object()->SetActive(false);

    Show("Quad", {.Look = Kind::Unlit, .Texture = eye->Target}, {0, 0, 0});
    EXPECT_EQ(ColorAt(0, 0), "10 0 0");
    EXPECT_EQ(ColorAt(0, 0), "10 0 0") << "the image must remain in later frames";
}

TEST_F(Meshes, VanishInFog) {
    Show("Quad", {.Look = Kind::Unlit}, {0, 0, 0});
    camera->Orthographic = false;

    // The white quad is 10 units away from the camera, so both kinds of fog add 50% of their red colour.
    auto& environment = Environment::Current();
    environment.HasFog = true;
    environment.FogColor = red;
    environment.FogStart = 5;
    environment.FogEnd = 15;
    EXPECT_EQ(ColorAt(0, 0), "10 5 5");

    environment.Fog = Environment::FogKind::Exponential;
    environment.FogDensity = 0.0693f;  // ln(2) / 10
    EXPECT_EQ(ColorAt(0, 0), "10 5 5");
}

TEST_F(Meshes, FollowTheirJointsAndLayers) {
    // The left half of the strip is attached to the first joint, the right half to the second one.
    auto strip = std::make_shared<Mesh>(*Mesh::BuiltIn("Quad"));
    strip->gpuResource = nullptr;
    ++strip->version;
    strip->bindMatrices = {glm::mat4(1), glm::mat4(1)};
    for (MeshVertex& vertex : strip->vertices) {
        vertex.joints[0] = vertex.position.x > 0 ? 1 : 0;
        vertex.weights[0] = 255;
    }
    auto body = Show("Quad", {.Look = Kind::Unlit}, {0, 0, 0}, 1);
    body->Mesh = strip;
    body->Joints = {SceneObject::New("left"), SceneObject::New("right")};
    EXPECT_EQ(ColorAt(3, 0), "0 0 0");

    Transform& rightJoint = body->Joints[1]->transform;
    rightJoint.SetPosition({4, 0, 0});
    EXPECT_EQ(ColorAt(3, 0), "10 10 10");

    // Movements of a fifth of a pixel are invisible, so they only cause a redraw once they add up.
    for (int step = 1; step <= 3; ++step) {
        rightJoint.SetPosition({4 + step * 0.031f, 0, 0});
        EXPECT_EQ(Renderer::DrawFrame(), step == 3) << step;
    }

    body->Object()->layer = 3;
    camera->Layers = ~(1 << 3);
    EXPECT_EQ(ColorAt(3, 0), "0 0 0");
}

}  // namespace
