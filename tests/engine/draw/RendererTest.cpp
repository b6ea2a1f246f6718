#include "engine/draw/Renderer.h"

#include <gtest/gtest.h>

#include "engine/core/Screen.h"
#include "engine/core/World.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RenderTexture.h"
#include "engine/window/Window.h"

using namespace engine;

// The software driver leaks the depth buffer of every closed window that used antialiasing.
extern "C" const char* __lsan_default_suppressions() { return "leak:swrast_dri.so"; }

namespace {

QuadBuffer* overlay = nullptr;
QuadBuffer* seenByCameras = nullptr;

void AddQuad(QuadBuffer& quads, glm::vec2 min, glm::vec2 max, Color c,
             std::uint8_t texture = QuadVertex::none) {
    const glm::vec2 corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    for (glm::vec2 corner : corners) {
        QuadVertex v;
        v.position = glm::vec3(min + (max - min) * corner, 0);
        v.uv = {corner.x, 1 - corner.y};
        for (int i = 0; i < 4; ++i) v.color[i] = static_cast<std::uint8_t>(c[i] * 255);
        v.texture = texture;
        quads.vertices.push_back(v);
    }
}

std::string ColorAt(const Bitmap& picture, int x, int y) {
    const std::uint8_t* p = &picture.pixels[(y * picture.width + x) * 4];
    return std::to_string(p[0]) + " " + std::to_string(p[1]) + " " + std::to_string(p[2]);
}

TEST(Renderer, DrawsQuadsTexturesAndRenderTextures) {
    glm::vec2 before = Screen::Size();
    ASSERT_TRUE(Window::Open("test", {64, 64}, Window::Kind::Offscreen));
    Renderer::AddPainter(Renderer::Layer::Interface, [](const Camera* camera) {
        if (QuadBuffer* quads = camera ? seenByCameras : overlay)
            Renderer::Draw(*quads, camera ? Renderer::ViewProjection(*camera) : glm::mat4(1));
    });
    // A texture whose left half is red and whose right half is transparent.
    auto texture = std::make_shared<Texture>("t", Bitmap{2, 1, {255, 0, 0, 255, 0, 0, 255, 0}});
    QuadBuffer quads;
    AddQuad(quads, {-1, -1}, {0, 1}, Color(1, 1, 1), 0);
    AddQuad(quads, {0.5, -1}, {1, 1}, Color(0, 1, 0, 0.5f));
    quads.batches = {{{texture}, 0, 2}};
    overlay = &quads;
    Renderer::DrawFrame();
    Bitmap picture = Renderer::ReadPixels();
    EXPECT_EQ(ColorAt(picture, 4, 30), "255 0 0");
    EXPECT_EQ(ColorAt(picture, 30, 30), "0 0 0");
    EXPECT_EQ(ColorAt(picture, 60, 30), "0 127 0");
    EXPECT_EQ(Renderer::DrawCalls(), 1);
    Renderer::DrawFrame();  // creates the texture's mipmaps
    EXPECT_FALSE(Renderer::DrawFrame());

    // One quad changes and another is added. The rest of the frame stays the same.
    for (int i = 4; i < 8; ++i) quads.vertices[i].color[0] = 255;
    AddQuad(quads, {0, 0.5}, {0.25, 1}, Color(0, 0, 1));
    quads.batches[0].quadCount = 3;
    ++quads.version;
    EXPECT_TRUE(Renderer::DrawFrame());
    picture = Renderer::ReadPixels();
    EXPECT_EQ(ColorAt(picture, 4, 30), "255 0 0");
    EXPECT_EQ(ColorAt(picture, 36, 4), "0 0 255");
    EXPECT_EQ(ColorAt(picture, 60, 30), "127 127 0");

    // A quad shows the render texture of a camera.
    auto camera = SceneObject::New("camera")->AddComponent<Camera>();
    camera->Target = std::make_shared<RenderTexture>("seen", 16, 16);
    camera->Orthographic = true;
    camera->OrthographicSize = 1;
    camera->transform().SetPosition({0, 0, -5});
    camera->Clear = Camera::Clearing::Colour;
    camera->Background = Color(0, 0, 1);
    QuadBuffer inside, shown;
    AddQuad(inside, {-1, 0}, {1, 1}, Color(1, 1, 0));  // the upper half
    inside.batches = {{{}, 0, 1}};
    seenByCameras = &inside;
    AddQuad(shown, {-1, -1}, {1, 1}, Color(1, 1, 1), 0);
    shown.batches = {{{camera->Target}, 0, 1}};
    overlay = &shown;
    Renderer::DrawFrame();
    picture = Renderer::ReadPixels();
    EXPECT_EQ(ColorAt(picture, 32, 8), "255 255 0");
    EXPECT_EQ(ColorAt(picture, 32, 56), "0 0 255");

    // The render texture can be read back.
    picture = Renderer::ReadPixels(*camera->Target);
    EXPECT_EQ(ColorAt(picture, 8, 2), "255 255 0");
    EXPECT_EQ(ColorAt(picture, 8, 14), "0 0 255");

    // The render texture caches one earlier image, which is shown again without being redrawn.
    camera->Target->maxCachedFrames = 1;
    auto showRed = [&](std::uint8_t red) {
        for (QuadVertex& v : inside.vertices) v.color[0] = red;
        ++inside.version;
        Renderer::DrawFrame();
        return ColorAt(Renderer::ReadPixels(), 32, 8) + ", " + std::to_string(Renderer::DrawCalls());
    };
    EXPECT_EQ(showRed(0), "0 255 0, 2");
    EXPECT_EQ(showRed(255), "255 255 0, 1");
    EXPECT_EQ(showRed(0), "0 255 0, 1");
    EXPECT_EQ(showRed(99), "99 255 0, 2");
    EXPECT_EQ(showRed(255), "255 255 0, 2");

    // The window is redrawn only where the render texture isn't empty. Moving content leaves no artifacts.
    camera->Background = Color(0, 0, 0, 0);
    camera->Target->maxCachedFrames = 2;
    QuadBuffer small;
    AddQuad(small, {-1, 0.5f}, {-0.5f, 1}, Color(1, 0, 0));
    small.batches = {{{}, 0, 1}};
    seenByCameras = &small;
    auto corners = [&] {
        Renderer::DrawFrame();
        picture = Renderer::ReadPixels();
        return ColorAt(picture, 8, 8) + ", " + ColorAt(picture, 56, 8) + ", " + ColorAt(picture, 56, 56);
    };
    EXPECT_EQ(corners(), "255 0 0, 0 0 0, 0 0 0");
    for (glm::vec3 offset : {glm::vec3(1.5f, 0, 0), glm::vec3(0, -1.5f, 0)}) {
        for (QuadVertex& v : small.vertices) v.position += offset;
        ++small.version;
        EXPECT_EQ(corners(), offset.x > 0 ? "0 0 0, 255 0 0, 0 0 0" : "0 0 0, 0 0 0, 255 0 0");
    }
    seenByCameras = &inside;
    camera->Background = Color(0, 0, 1);

    // Only the changed rows of a coverage texture are uploaded.
    auto letters = std::make_shared<Texture>("letters", Bitmap{1, 2, {255, 0}});
    letters->isCoverage = true;
    shown.batches = {{{letters}, 0, 1}};
    ++shown.version;
    Renderer::DrawFrame();
    letters->bitmap.pixels = {0, 255};
    letters->changedRows = {1, 2};
    ++letters->version;
    Renderer::Invalidate();  // a changed glyph page alone causes no redraw
    Renderer::DrawFrame();
    picture = Renderer::ReadPixels();
    EXPECT_EQ(ColorAt(picture, 32, 2), "255 255 255");
    EXPECT_EQ(ColorAt(picture, 32, 61), "255 255 255");

    // Content that moves in front of static content leaves no artifacts. Changes behind an opaque quad cause
    // no redraw.
    camera->Target = nullptr;
    AddQuad(inside, {0.5, 0}, {1, 1}, Color(1, 1, 0));
    inside.batches[0].quadCount = 2;
    ++inside.version;
    QuadBuffer moving;
    AddQuad(moving, {-1, -1}, {-0.75, -0.75}, Color(1, 0, 0));
    AddQuad(moving, {0, -1}, {1, 1}, Color(0, 1, 0));
    moving.batches = {{{}, 0, 2}};
    overlay = &moving;
    auto move = [&] {
        for (int i = 0; i < 4; ++i) moving.vertices[i].position.x += 0.0625f;
        ++moving.version;
        return Renderer::DrawFrame();
    };
    for (int i = 0; i < 16; ++i) EXPECT_TRUE(move());
    picture = Renderer::ReadPixels();
    EXPECT_EQ(ColorAt(picture, 4, 60), "0 0 255");
    EXPECT_EQ(ColorAt(picture, 4, 4), "255 255 0");
    EXPECT_EQ(ColorAt(picture, 36, 60), "0 255 0");
    move();
    for (int i = 0; i < 8; ++i) EXPECT_FALSE(move());
    for (int i = 4; i < 8; ++i) inside.vertices[i].color[1] = 0;
    ++inside.version;
    EXPECT_FALSE(Renderer::DrawFrame());
    for (int i = 4; i < 8; ++i) moving.vertices[i].position.y -= 1;
    ++moving.version;
    Renderer::DrawFrame();
    EXPECT_EQ(ColorAt(Renderer::ReadPixels(), 60, 4), "255 0 0");
    overlay = seenByCameras = nullptr;
    camera = nullptr;
    World::Clear();
    Window::Close();
    Screen::SetSize(before);
}

}  // namespace
