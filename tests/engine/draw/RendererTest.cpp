#include "engine/draw/Renderer.h"

#include <gtest/gtest.h>

#include <utility>

#include "engine/core/Screen.h"
#include "engine/core/World.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RenderTexture.h"
#include "engine/window/Window.h"

using namespace engine;

namespace {

const Color white(1, 1, 1), red(1, 0, 0), green(0, 1, 0), blue(0, 0, 1), yellow(1, 1, 0);

// The quads that the painter of these tests draws for each camera and for the overlay.
QuadBuffer* cameraQuads = nullptr;
QuadBuffer* overlayQuads = nullptr;

// Adds a rectangle. Without a texture, it has a plain colour.
void AddQuad(QuadBuffer& quads, glm::vec2 min, glm::vec2 max, Color color,
             std::uint8_t texture = QuadVertex::none) {
    for (glm::vec2 corner : quadCorners) {
        QuadVertex vertex;
        vertex.position = glm::vec3(min + (max - min) * corner, 0);
        vertex.uv = {corner.x, 1 - corner.y};
        for (int i = 0; i < 4; ++i) vertex.color[i] = static_cast<std::uint8_t>(color[i] * 255);
        vertex.texture = texture;
        quads.vertices.push_back(vertex);
    }
}

// Returns the colour of a pixel as "red green blue", with values from 0 to 255.
std::string ColorAt(int x, int y, const Bitmap& image = Renderer::ReadPixels()) {
    const std::uint8_t* pixel = &image.pixels[(y * image.width + x) * 4];
    return std::to_string(pixel[0]) + " " + std::to_string(pixel[1]) + " " + std::to_string(pixel[2]);
}

// Renders 64 x 64 pixels. In the overlay and for the cameras of these tests, positions range from (-1, -1) in
// the lower left corner to (1, 1) in the upper right corner.
class RendererTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        static bool hasPainter = false;  // also called for RenderTextureTest
        if (std::exchange(hasPainter, true)) return;
        Renderer::AddPainter(Renderer::PaintOrder::Interface, [](const Camera* camera) {
            if (camera && cameraQuads) Renderer::Draw(*cameraQuads, Renderer::ViewProjection(*camera));
            if (!camera && overlayQuads) Renderer::Draw(*overlayQuads, glm::mat4(1));
        });
    }
    void SetUp() override { ASSERT_TRUE(Window::Open("test", {64, 64}, Window::Kind::Offscreen)); }
    void TearDown() override {
        overlayQuads = cameraQuads = nullptr;
        World::Clear();
        Window::Close();
        Screen::SetSize(initialScreenSize);
    }

    static Ptr<Camera> NewCamera() {
        auto camera = SceneObject::New("camera")->AddComponent<Camera>();
        camera->Orthographic = true;
        camera->OrthographicSize = 1;
        camera->transform().SetPosition({0, 0, -5});
        camera->Clear = Camera::Clearing::Colour;
        camera->Background = blue;
        return camera;
    }

    glm::vec2 initialScreenSize = Screen::Size();
};

TEST_F(RendererTest, DrawsQuadsAndTheirChanges) {
    // The left half of the texture is red, the right half is transparent.
    auto texture = std::make_shared<Texture>("t", Bitmap{2, 1, {255, 0, 0, 255, 0, 0, 255, 0}});
    QuadBuffer quads;
    AddQuad(quads, {-1, -1}, {0, 1}, white, 0);
    AddQuad(quads, {0.5, -1}, {1, 1}, Color(0, 1, 0, 0.5f));
    quads.FinishAsSingleBatch({texture});
    overlayQuads = &quads;

    Renderer::DrawFrame();
    EXPECT_EQ(ColorAt(4, 30), "255 0 0");
    EXPECT_EQ(ColorAt(30, 30), "0 0 0");
    EXPECT_EQ(ColorAt(60, 30), "0 127 0");
    EXPECT_EQ(Renderer::DrawCalls(), 1);

    Renderer::DrawFrame();  // draws again, because the texture now has mipmaps
    EXPECT_FALSE(Renderer::DrawFrame());

    // Changing one quad and adding another leaves the rest of the frame intact.
    for (int i = 4; i < 8; ++i) quads.vertices[i].color[0] = 255;
    AddQuad(quads, {0, 0.5}, {0.25, 1}, blue);
    quads.FinishAsSingleBatch({texture});
    EXPECT_TRUE(Renderer::DrawFrame());
    EXPECT_EQ(ColorAt(4, 30), "255 0 0");
    EXPECT_EQ(ColorAt(36, 4), "0 0 255");
    EXPECT_EQ(ColorAt(60, 30), "127 127 0");
}

TEST_F(RendererTest, UploadsTheChangedRowsOfAGlyphTexture) {
    // In the upper row, the glyph texture is opaque. In the lower row, it is still empty.
    auto letters = std::make_shared<Texture>("letters", Bitmap{1, 2, {255, 0}});
    letters->isCoverage = true;
    QuadBuffer quads;
    AddQuad(quads, {-1, -1}, {1, 1}, white, 0);
    quads.FinishAsSingleBatch({letters});
    overlayQuads = &quads;
    Renderer::DrawFrame();

    // Only the lower row is marked as changed, so the upper row keeps its previous content.
    letters->bitmap.pixels = {0, 255};
    letters->changedRows = {1, 2};
    ++letters->version;
    Renderer::Invalidate();  // needed because added glyphs alone don't cause a redraw
    Renderer::DrawFrame();
    EXPECT_EQ(ColorAt(32, 2), "255 255 255");
    EXPECT_EQ(ColorAt(32, 61), "255 255 255");
}

TEST_F(RendererTest, RedrawsStaticContentOnlyWhereItBecomesVisible) {
    // The static content is yellow in the upper half and blue in the lower half.
    NewCamera();
    QuadBuffer staticQuads;
    AddQuad(staticQuads, {-1, 0}, {1, 1}, yellow);
    AddQuad(staticQuads, {0.5, 0}, {1, 1}, yellow);
    staticQuads.FinishAsSingleBatch();
    cameraQuads = &staticQuads;

    // In front of it, a small red quad moves along the lower edge, until it is behind a large green quad.
    QuadBuffer movingQuads;
    AddQuad(movingQuads, {-1, -1}, {-0.75, -0.75}, red);
    AddQuad(movingQuads, {0, -1}, {1, 1}, green);
    movingQuads.FinishAsSingleBatch();
    overlayQuads = &movingQuads;
    auto moveRedQuad = [&](float distance) {
        for (int i = 0; i < 4; ++i) movingQuads.vertices[i].position.x += distance;
        ++movingQuads.version;
        return Renderer::DrawFrame();
    };
    constexpr float step = 0.0625f;  // two pixels

    // The renderer caches static content that hasn't changed for a while.
    for (int i = 0; i < 10; ++i) {
        moveRedQuad(step);
        moveRedQuad(-step);
    }

    for (int i = 0; i < 16; ++i) EXPECT_TRUE(moveRedQuad(step)) << i;
    EXPECT_EQ(ColorAt(4, 60), "0 0 255") << "the red quad must leave no trace";
    EXPECT_EQ(ColorAt(4, 4), "255 255 0");
    EXPECT_EQ(ColorAt(36, 60), "0 255 0");

    // Changes behind the green quad cause no redraw.
    moveRedQuad(step);
    for (int i = 0; i < 8; ++i) EXPECT_FALSE(moveRedQuad(step)) << i;
    for (int i = 4; i < 8; ++i) staticQuads.vertices[i].color[1] = 0;  // turns the second quad red
    ++staticQuads.version;
    EXPECT_FALSE(Renderer::DrawFrame());

    // They appear when the green quad moves away.
    for (int i = 4; i < 8; ++i) movingQuads.vertices[i].position.y -= 1;
    ++movingQuads.version;
    Renderer::DrawFrame();
    EXPECT_EQ(ColorAt(60, 4), "255 0 0");
}

// A camera renders a yellow quad, which covers the upper half of its view, and a blue background to a texture
// of 16 x 16 pixels. This texture fills the window.
class RenderTextureTest : public RendererTest {
protected:
    void SetUp() override {
        RendererTest::SetUp();
        camera = NewCamera();
        camera->Target = std::make_shared<RenderTexture>("seen", 16, 16);
        AddQuad(yellowQuad, {-1, 0}, {1, 1}, yellow);
        yellowQuad.FinishAsSingleBatch();
        cameraQuads = &yellowQuad;

        AddQuad(fullscreenQuad, {-1, -1}, {1, 1}, white, 0);
        fullscreenQuad.FinishAsSingleBatch({camera->Target});
        overlayQuads = &fullscreenQuad;
        Renderer::DrawFrame();
    }
    void TearDown() override {
        camera = nullptr;
        RendererTest::TearDown();
    }

    Ptr<Camera> camera;
    QuadBuffer yellowQuad, fullscreenQuad;
};

TEST_F(RenderTextureTest, CanBeDisplayedAndReadBack) {
    EXPECT_EQ(ColorAt(32, 8), "255 255 0");
    EXPECT_EQ(ColorAt(32, 56), "0 0 255");

    const Bitmap image = Renderer::ReadPixels(*camera->Target);
    EXPECT_EQ(ColorAt(8, 2, image), "255 255 0");
    EXPECT_EQ(ColorAt(8, 14, image), "0 0 255");
}

TEST_F(RenderTextureTest, CachesPreviousFrames) {
    // Changes the amount of red in the quad, and returns the number of draw calls.
    auto showRed = [this](std::uint8_t amount) {
        for (QuadVertex& corner : yellowQuad.vertices) corner.color[0] = amount;
        ++yellowQuad.version;
        Renderer::DrawFrame();
        EXPECT_EQ(ColorAt(32, 8), std::to_string(amount) + " 255 0");
        return Renderer::DrawCalls();
    };
    constexpr int cached = 1, drawn = 2;  // a cached frame must only be displayed, not drawn again

    camera->Target->maxCachedFrames = 1;
    EXPECT_EQ(showRed(0), drawn);
    EXPECT_EQ(showRed(255), cached);
    EXPECT_EQ(showRed(0), cached);
    EXPECT_EQ(showRed(99), drawn);
    EXPECT_EQ(showRed(255), drawn);
}

// Only the part of the window that shows the quad is redrawn, because the rest of the texture is transparent.
TEST_F(RenderTextureTest, AMovingQuadDisappearsFromItsOldPosition) {
    camera->Background = Color(0, 0, 0, 0);
    camera->Target->maxCachedFrames = 2;
    QuadBuffer smallQuad;
    AddQuad(smallQuad, {-1, 0.5f}, {-0.5f, 1}, red);
    smallQuad.FinishAsSingleBatch();
    cameraQuads = &smallQuad;

    auto moveBy = [&](glm::vec3 offset) {
        for (QuadVertex& corner : smallQuad.vertices) corner.position += offset;
        ++smallQuad.version;
    };
    auto drawCorners = [] {
        Renderer::DrawFrame();
        return "upper left: " + ColorAt(8, 8) + ", upper right: " + ColorAt(56, 8) +
               ", lower right: " + ColorAt(56, 56);
    };
    EXPECT_EQ(drawCorners(), "upper left: 255 0 0, upper right: 0 0 0, lower right: 0 0 0");
    moveBy({1.5f, 0, 0});
    EXPECT_EQ(drawCorners(), "upper left: 0 0 0, upper right: 255 0 0, lower right: 0 0 0");
    moveBy({0, -1.5f, 0});
    EXPECT_EQ(drawCorners(), "upper left: 0 0 0, upper right: 0 0 0, lower right: 255 0 0");
}

}  // namespace
