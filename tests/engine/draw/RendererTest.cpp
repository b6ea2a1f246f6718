#include "engine/draw/Renderer.h"

#include <gtest/gtest.h>

#include "engine/core/Screen.h"
#include "engine/core/World.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RenderTexture.h"
#include "engine/window/Window.h"

using namespace engine;

// Makes LeakSanitizer ignore a leak in the software driver, which doesn't free the depth buffer when a window
// with antialiasing is closed.
extern "C" const char* __lsan_default_suppressions() { return "leak:swrast_dri.so"; }

namespace {

QuadBuffer* overlayQuads = nullptr;
QuadBuffer* cameraQuads = nullptr;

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

std::string ColorAt(const Bitmap& image, int x, int y) {
    const std::uint8_t* p = &image.pixels[(y * image.width + x) * 4];
    return std::to_string(p[0]) + " " + std::to_string(p[1]) + " " + std::to_string(p[2]);
}

TEST(Renderer, DrawsQuadsTexturesAndRenderTextures) {
    glm::vec2 initialScreenSize = Screen::Size();
    ASSERT_TRUE(Window::Open("test", {64, 64}, Window::Kind::Offscreen));
    Renderer::AddPainter(Renderer::PaintOrder::Interface, [](const Camera* camera) {
        if (QuadBuffer* quads = camera ? cameraQuads : overlayQuads)
            Renderer::Draw(*quads, camera ? Renderer::ViewProjection(*camera) : glm::mat4(1));
    });
    // A texture whose left half is red and whose right half is transparent.
    auto texture = std::make_shared<Texture>("t", Bitmap{2, 1, {255, 0, 0, 255, 0, 0, 255, 0}});
    QuadBuffer quads;
    AddQuad(quads, {-1, -1}, {0, 1}, Color(1, 1, 1), 0);
    AddQuad(quads, {0.5, -1}, {1, 1}, Color(0, 1, 0, 0.5f));
    quads.batches = {{{texture}, 0, 2}};
    overlayQuads = &quads;
    Renderer::DrawFrame();
    Bitmap image = Renderer::ReadPixels();
    EXPECT_EQ(ColorAt(image, 4, 30), "255 0 0");
    EXPECT_EQ(ColorAt(image, 30, 30), "0 0 0");
    EXPECT_EQ(ColorAt(image, 60, 30), "0 127 0");
    EXPECT_EQ(Renderer::DrawCalls(), 1);
    Renderer::DrawFrame();  // draws again, because the texture now has mipmaps
    EXPECT_FALSE(Renderer::DrawFrame());

    // Changing one quad and adding another leaves the rest of the frame intact.
    for (int i = 4; i < 8; ++i) quads.vertices[i].color[0] = 255;
    AddQuad(quads, {0, 0.5}, {0.25, 1}, Color(0, 0, 1));
    quads.batches[0].quadCount = 3;
    ++quads.version;
    EXPECT_TRUE(Renderer::DrawFrame());
    image = Renderer::ReadPixels();
    EXPECT_EQ(ColorAt(image, 4, 30), "255 0 0");
    EXPECT_EQ(ColorAt(image, 36, 4), "0 0 255");
    EXPECT_EQ(ColorAt(image, 60, 30), "127 127 0");

    // A quad can display the image that a camera has rendered to a texture.
    auto camera = SceneObject::New("camera")->AddComponent<Camera>();
    camera->Target = std::make_shared<RenderTexture>("seen", 16, 16);
    camera->Orthographic = true;
    camera->OrthographicSize = 1;
    camera->transform().SetPosition({0, 0, -5});
    camera->Clear = Camera::Clearing::Colour;
    camera->Background = Color(0, 0, 1);
    QuadBuffer textureQuads, screenQuads;
    AddQuad(textureQuads, {-1, 0}, {1, 1}, Color(1, 1, 0));  // covers the upper half of the render texture
    textureQuads.batches = {{{}, 0, 1}};
    cameraQuads = &textureQuads;
    AddQuad(screenQuads, {-1, -1}, {1, 1}, Color(1, 1, 1), 0);
    screenQuads.batches = {{{camera->Target}, 0, 1}};
    overlayQuads = &screenQuads;
    Renderer::DrawFrame();
    image = Renderer::ReadPixels();
    EXPECT_EQ(ColorAt(image, 32, 8), "255 255 0");
    EXPECT_EQ(ColorAt(image, 32, 56), "0 0 255");

    // The pixels of a render texture can be read back.
    image = Renderer::ReadPixels(*camera->Target);
    EXPECT_EQ(ColorAt(image, 8, 2), "255 255 0");
    EXPECT_EQ(ColorAt(image, 8, 14), "0 0 255");

    // The render texture caches its previous frame. Displaying this frame again takes one draw call instead
    // of two.
    camera->Target->maxCachedFrames = 1;
    auto showRed = [&](std::uint8_t red) {
        for (QuadVertex& v : textureQuads.vertices) v.color[0] = red;
        ++textureQuads.version;
        Renderer::DrawFrame();
        return ColorAt(Renderer::ReadPixels(), 32, 8) + ", " + std::to_string(Renderer::DrawCalls());
    };
    EXPECT_EQ(showRed(0), "0 255 0, 2");
    EXPECT_EQ(showRed(255), "255 255 0, 1");
    EXPECT_EQ(showRed(0), "0 255 0, 1");
    EXPECT_EQ(showRed(99), "99 255 0, 2");
    EXPECT_EQ(showRed(255), "255 255 0, 2");

    // The render texture is empty except for a small quad. When the quad moves, it must also disappear from
    // its old position in the window.
    camera->Background = Color(0, 0, 0, 0);
    camera->Target->maxCachedFrames = 2;
    QuadBuffer smallQuads;
    AddQuad(smallQuads, {-1, 0.5f}, {-0.5f, 1}, Color(1, 0, 0));
    smallQuads.batches = {{{}, 0, 1}};
    cameraQuads = &smallQuads;
    auto corners = [&] {
        Renderer::DrawFrame();
        image = Renderer::ReadPixels();
        return ColorAt(image, 8, 8) + ", " + ColorAt(image, 56, 8) + ", " + ColorAt(image, 56, 56);
    };
    EXPECT_EQ(corners(), "255 0 0, 0 0 0, 0 0 0");
    for (glm::vec3 offset : {glm::vec3(1.5f, 0, 0), glm::vec3(0, -1.5f, 0)}) {
        for (QuadVertex& v : smallQuads.vertices) v.position += offset;
        ++smallQuads.version;
        EXPECT_EQ(corners(), offset.x > 0 ? "0 0 0, 255 0 0, 0 0 0" : "0 0 0, 0 0 0, 255 0 0");
    }
    cameraQuads = &textureQuads;
    camera->Background = Color(0, 0, 1);

    // After glyphs have been added to a texture, only the changed rows are uploaded.
    auto letters = std::make_shared<Texture>("letters", Bitmap{1, 2, {255, 0}});
    letters->isCoverage = true;
    screenQuads.batches = {{{letters}, 0, 1}};
    ++screenQuads.version;
    Renderer::DrawFrame();
    letters->bitmap.pixels = {0, 255};
    letters->changedRows = {1, 2};
    ++letters->version;
    Renderer::Invalidate();  // needed because added glyphs alone don't cause a redraw
    Renderer::DrawFrame();
    image = Renderer::ReadPixels();
    EXPECT_EQ(ColorAt(image, 32, 2), "255 255 255");
    EXPECT_EQ(ColorAt(image, 32, 61), "255 255 255");

    // Content that moves in front of static content leaves no artifacts. Changes behind an opaque quad cause
    // no redraw.
    camera->Target = nullptr;
    AddQuad(textureQuads, {0.5, 0}, {1, 1}, Color(1, 1, 0));
    textureQuads.batches[0].quadCount = 2;
    ++textureQuads.version;
    QuadBuffer movingQuads;
    AddQuad(movingQuads, {-1, -1}, {-0.75, -0.75}, Color(1, 0, 0));
    AddQuad(movingQuads, {0, -1}, {1, 1}, Color(0, 1, 0));
    movingQuads.batches = {{{}, 0, 2}};
    overlayQuads = &movingQuads;
    auto move = [&] {
        for (int i = 0; i < 4; ++i) movingQuads.vertices[i].position.x += 0.0625f;
        ++movingQuads.version;
        return Renderer::DrawFrame();
    };
    for (int i = 0; i < 16; ++i) EXPECT_TRUE(move());
    image = Renderer::ReadPixels();
    EXPECT_EQ(ColorAt(image, 4, 60), "0 0 255");
    EXPECT_EQ(ColorAt(image, 4, 4), "255 255 0");
    EXPECT_EQ(ColorAt(image, 36, 60), "0 255 0");
    move();
    for (int i = 0; i < 8; ++i) EXPECT_FALSE(move());
    for (int i = 4; i < 8; ++i) textureQuads.vertices[i].color[1] = 0;
    ++textureQuads.version;
    EXPECT_FALSE(Renderer::DrawFrame());
    for (int i = 4; i < 8; ++i) movingQuads.vertices[i].position.y -= 1;
    ++movingQuads.version;
    Renderer::DrawFrame();
    EXPECT_EQ(ColorAt(Renderer::ReadPixels(), 60, 4), "255 0 0");
    overlayQuads = cameraQuads = nullptr;
    camera = nullptr;
    World::Clear();
    Window::Close();
    Screen::SetSize(initialScreenSize);
}

}  // namespace
