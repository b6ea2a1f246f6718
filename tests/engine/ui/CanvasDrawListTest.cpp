#include "engine/ui/CanvasDrawList.h"

#include <gtest/gtest.h>

#include <cstring>
#include <random>

#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Shadow.h"

using namespace engine;

namespace {

// Returns a sprite of 60 x 40 pixels, at the position (20, 10) of a texture of 100 x 100 pixels.
SpriteRef NewSprite(const char* name, glm::vec4 border = glm::vec4(0), float density = 1) {
    auto texture = std::make_shared<Texture>(name, Bitmap{100, 100, {}});
    return std::make_shared<Sprite>(Sprite{name, texture, {20, 10}, {60, 40}, border, density});
}

float Cross(glm::vec2 a, glm::vec2 b) { return a.x * b.y - a.y * b.x; }

// A canvas of 1334 x 750 pixels. Images are positioned relative to its middle.
class CanvasDrawListTest : public testing::Test {
protected:
    static constexpr glm::vec2 middle{667, 375};

    void TearDown() override {
        canvas = nullptr;
        World::Clear();
        EXPECT_EQ(RefCounted::CountInMemory(), initialCount) << "objects or components leaked";
    }

    Ptr<Image> Add(const Ptr<SceneObject>& parent, glm::vec2 at, glm::vec2 size, SpriteRef sprite = nullptr) {
        Ptr<SceneObject> object = SceneObject::NewRect("image", parent);
        object->transform.SetAnchoredPosition(at);
        object->transform.SetSizeDelta(size);
        Ptr<Image> image = object->AddComponent<Image>();
        image->SetSprite(std::move(sprite));
        return image;
    }

    const std::vector<QuadVertex>& Vertices() { return canvas->UpdateDrawList().Quads().vertices; }
    // Returns the total area of all quads.
    float Area() {
        const auto& vertices = Vertices();
        float area = 0;
        for (std::size_t first = 0; first < vertices.size(); first += 4) {
            const glm::vec2 corner = vertices[first].position;
            const glm::vec2 diagonal = glm::vec2(vertices[first + 2].position) - corner;
            for (int other : {1, 3}) {  // the two triangles on both sides of the diagonal
                const glm::vec2 side = glm::vec2(vertices[first + other].position) - corner;
                area += std::abs(Cross(side, diagonal)) / 2;
            }
        }
        return area;
    }
    // Returns true if a quad contains the point, which is relative to the middle of the canvas.
    bool Covers(glm::vec2 point) {
        point += middle;
        const auto& vertices = Vertices();
        for (std::size_t first = 0; first < vertices.size(); first += 4) {
            bool isLeftOfAnEdge = false, isRightOfAnEdge = false;
            for (int corner = 0; corner < 4; ++corner) {
                const glm::vec2 from = vertices[first + corner].position;
                const glm::vec2 to = vertices[first + (corner + 1) % 4].position;
                const float side = Cross(to - from, point - from);
                if (side > 0) isLeftOfAnEdge = true;
                if (side < 0) isRightOfAnEdge = true;
            }
            const bool isOnSameSideOfAllEdges = !isLeftOfAnEdge || !isRightOfAnEdge;
            if (isOnSameSideOfAllEdges) return true;
        }
        return false;
    }

    int initialCount = RefCounted::CountInMemory();
    Ptr<Canvas> canvas = SceneObject::New("canvas")->AddComponent<Canvas>();
};

TEST_F(CanvasDrawListTest, BordersKeepTheirWidth) {
    // The sprite has two texture pixels per reference pixel, and borders of 20 (left), 10 (top), 10 (right)
    // and 0 (bottom) texture pixels.
    Ptr<Image> image = Add(canvas->Object(), {0, 0}, {200, 100}, NewSprite("panel", {20, 10, 10, 0}, 2));

    // Two rows of three quads, because the sprite has no lower border. The first quad is at the lower left.
    const auto& vertices = Vertices();
    ASSERT_EQ(vertices.size(), 6u * 4);
    const QuadVertex &lowerLeft = vertices[0], &upperRight = vertices[2];
    EXPECT_EQ(lowerLeft.position, glm::vec3(667 - 100, 375 - 50, 0));
    EXPECT_EQ(lowerLeft.uv, glm::vec2(0.2f, 0.5f));
    EXPECT_EQ(upperRight.position, glm::vec3(667 - 100 + 20 / 2, 375 + 50 - 10 / 2, 0));
    EXPECT_EQ(upperRight.uv, glm::vec2(0.4f, 0.2f));
    EXPECT_NEAR(Area(), 200 * 100, 0.1f);

    image->transform().SetSizeDelta({6, 100});  // the image is too narrow for its borders
    EXPECT_NEAR(Area(), 6 * 100, 0.1f);

    image->SetKeepsAspect(true);
    EXPECT_NEAR(Area(), 6 * 4, 0.1f);

    image->SetNativeSize();
    EXPECT_EQ(image->transform().Size(), glm::vec2(60 / 2, 40 / 2));
}

TEST_F(CanvasDrawListTest, FillsCoverTheirFraction) {
    Ptr<Image> image = Add(canvas->Object(), {0, 0}, {200, 100}, NewSprite("gauge", {9, 0, 9, 0}));
    using enum Image::FillMode;
    using Side = Image::Side;
    struct Case {
        Image::FillMode fill;
        Side start;
        bool isClockwise;
        // A point inside and a point outside the visible part of the image at a fill amount of 0.25.
        glm::vec2 covered, free;
    };
    const Case cases[] = {
        // fill, start, isClockwise, covered, free
        {FromLeft, Side::Bottom, true, {-90, 0}, {-40, 0}},
        {FromRight, Side::Bottom, true, {90, 0}, {40, 0}},
        {FromBottom, Side::Bottom, true, {0, -40}, {0, -20}},
        {FromTop, Side::Bottom, true, {0, 40}, {0, 20}},
        {Circle, Side::Top, true, {50, 25}, {-50, 25}},
        {Circle, Side::Top, false, {-50, 25}, {50, 25}},
        {Circle, Side::Left, true, {-50, 25}, {-50, -25}},
        {Half, Side::Bottom, true, {-90, -20}, {-30, 40}},
        {Half, Side::Bottom, false, {90, -20}, {30, 40}},
        {Quarter, Side::Bottom, true, {-90, 40}, {90, -40}},
        {Quarter, Side::Top, true, {90, -40}, {-90, 40}},
    };
    for (const auto& [fill, start, isClockwise, covered, free] : cases) {
        SCOPED_TRACE(testing::Message()
                     << "fill " << int(fill) << " start " << int(start) << " clockwise " << isClockwise);
        image->SetFill(fill, start, isClockwise);

        image->SetFillAmount(0.25f);
        EXPECT_TRUE(Covers(covered));
        EXPECT_FALSE(Covers(free));

        image->SetFillAmount(0.5f);
        EXPECT_NEAR(Area(), 200 * 100 / 2, 1);
        image->SetFillAmount(1);
        EXPECT_NEAR(Area(), 200 * 100, 1);
        image->SetFillAmount(0);
        EXPECT_EQ(Area(), 0);
    }
}

TEST_F(CanvasDrawListTest, MasksClipTheirContent) {
    Ptr<Image> window = Add(canvas->Object(), {0, 0}, {100, 100});
    Ptr<Mask> mask = window->Object()->AddComponent<Mask>();
    Ptr<Image> row = Add(window->Object(), {50, 0}, {80, 20}, NewSprite("row"));
    EXPECT_NEAR(Area(), 100 * 100 + 40 * 20, 0.1f);
    EXPECT_NEAR(Vertices()[6].uv.x, 0.2f + 0.6f / 2, 1e-5f) << "half of the sprite is clipped";

    row->transform().SetLocalEulerAngles({0, 0, 45});
    EXPECT_FALSE(Covers({51, 0}));

    row->transform().SetAnchoredPosition({200, 0});
    EXPECT_EQ(Vertices().size(), 4u) << "only the window is still visible";

    // If the shape of the mask is a nine-slice sprite, each vertex of a masked image also has texture
    // coordinates in that sprite.
    row->transform().SetLocalEulerAngles({0, 0, 0});
    row->transform().SetAnchoredPosition({0, 0});
    mask->SetShape(NewSprite("round", {10, 10, 10, 10}));
    EXPECT_NEAR(Area(), 100 * 100 + 80 * 20, 0.1f);

    // The row is only covered by the middle slice of the mask. This slice is 80 units wide and high, and
    // shows the part of the texture from (0.3, 0.2) to (0.7, 0.4).
    for (const QuadVertex& vertex : Vertices()) {
        if (vertex.mask == QuadVertex::none) continue;
        const glm::vec2 fromMiddle = glm::vec2(vertex.position) - middle;
        EXPECT_NEAR(vertex.maskUv.x, 0.3f + (fromMiddle.x + 40) / 80 * 0.4f, 1e-5f);
        EXPECT_NEAR(vertex.maskUv.y, 0.3f - fromMiddle.y / 80 * 0.2f, 1e-5f);
    }
    EXPECT_EQ(canvas->UpdateDrawList().Quads().batches.back().textures.size(), 2u);
}

TEST_F(CanvasDrawListTest, ShadowsAreBehindTheirGraphicAndFadeWithIt) {
    Ptr<Image> image = Add(canvas->Object(), {0, 0}, {100, 100});
    image->SetColor(Color(1, 0, 0, 0.5f));
    Ptr<Shadow> shadow = image->Object()->AddComponent<Shadow>();
    shadow->SetColor(Color(0, 0, 0, 0.2f));
    shadow->SetDistance({2, -2});

    ASSERT_EQ(Vertices().size(), 2u * 4);
    const QuadVertex &shadowCorner = Vertices()[0], &imageCorner = Vertices()[4];
    EXPECT_EQ(shadowCorner.position, glm::vec3(667 - 50 + 2, 375 - 50 - 2, 0));
    EXPECT_EQ(shadowCorner.color[3], 26);  // 0.2 * 0.5 * 255
    EXPECT_EQ(imageCorner.color[0], 255);
    EXPECT_EQ(imageCorner.color[3], 128);  // 0.5 * 255

    shadow->SetEnabled(false);
    EXPECT_EQ(Vertices().size(), 4u);

    for (const auto& object : {canvas->Object(), image->Object()})
        object->AddComponent<CanvasGroup>()->SetAlpha(0.5f);
    EXPECT_EQ(Vertices()[0].color[3], 32);  // 0.5 * 0.5 * 0.5 * 255
}

TEST_F(CanvasDrawListTest, DisplaysChangedImages) {
    const SpriteRef first = NewSprite("first"), second = NewSprite("second"), third = NewSprite("third");
    Ptr<Image> image = Add(canvas->Object(), {0, 0}, {100, 100}, first);
    auto picture = SceneObject::NewRect("picture", canvas->Object())->AddComponent<RawImage>();
    picture->SetTexture(first->texture);
    Vertices();

    image->SetColor(Color(1, 0, 0));
    EXPECT_EQ(Vertices()[0].color[1], 0);

    image->SetSprite(second);
    picture->SetTexture(third->texture);
    EXPECT_EQ(canvas->UpdateDrawList().Quads().batches[0].textures,
              (std::vector{second->texture, third->texture}));
}

// Fails if a quad doesn't belong to exactly one batch, or refers to a texture that its batch doesn't contain.
void CheckBatches(const QuadBuffer& quads) {
    int nextQuad = 0;
    for (const QuadBuffer::Batch& batch : quads.batches) {
        ASSERT_EQ(batch.firstQuad, nextQuad);
        ASSERT_LE(batch.textures.size(), std::size_t(QuadBuffer::maxTextures));
        nextQuad += batch.quadCount;
        for (int i = batch.firstQuad * 4; i < nextQuad * 4; ++i)
            ASSERT_LT(quads.vertices[i].texture, batch.textures.size());
    }
    ASSERT_EQ(nextQuad * 4, static_cast<int>(quads.vertices.size()));
}

// After any change, a draw list that is updated incrementally must equal one that is built from scratch.
TEST_F(CanvasDrawListTest, IncrementalUpdatesEqualARebuild) {
    std::mt19937 random(7);
    auto number = [&](int end) { return static_cast<int>(random() % end); };

    // A random tree of 60 images, some of which have a mask or a canvas group.
    std::vector<SpriteRef> sprites;
    for (int i = 0; i < 12; ++i) sprites.push_back(NewSprite("s", glm::vec4(i % 3 * 5)));
    std::vector<Ptr<Image>> images;
    std::vector<Ptr<CanvasGroup>> groups;
    for (int i = 0; i < 60; ++i) {
        Ptr<SceneObject> parent = i < 5 ? canvas->Object() : images[number(i)]->Object();
        images.push_back(Add(parent, {number(200) - 100, number(200) - 100}, {number(300), number(200)},
                             sprites[number(12)]));
        if (i % 7 == 0) images.back()->Object()->AddComponent<Mask>()->SetShape(i % 2 ? sprites[0] : nullptr);
        if (i % 5 == 0) groups.push_back(images.back()->Object()->AddComponent<CanvasGroup>());
    }

    auto changeRandomly = [&](const Ptr<Image>& image) {
        switch (number(9)) {
            case 0:
                image->transform().SetAnchoredPosition({number(200) - 100, number(200) - 100});
                break;
            case 1:
                image->transform().SetSizeDelta({number(300), number(200)});
                break;
            case 2:
                image->SetSprite(sprites[number(12)]);
                break;
            case 3:
                image->SetColor(Color(0.5f, number(2), 1));
                break;
            case 4:
                groups[number(12)]->SetAlpha(number(3) / 2.0f);
                break;
            case 5:
                image->Object()->SetActive(number(3) > 0);
                break;
            case 6:
                image->Object()->SetSiblingIndex(number(4));
                break;
            case 7:
                image->CrossFade(Color(1, 1, number(2)), 0);
                break;
            case 8:
                image->transform().SetLocalEulerAngles({0, number(2) * 20, number(4) * 30});
                break;
        }
    };
    for (int step = 0; step < 300; ++step) {
        SCOPED_TRACE(step);
        changeRandomly(images[number(60)]);

        const QuadBuffer& updated = canvas->UpdateDrawList().Quads();
        CanvasDrawList rebuilt;
        rebuilt.Update(*canvas->Object());
        ASSERT_EQ(updated.vertices.size(), rebuilt.Quads().vertices.size());
        for (std::size_t i = 0; i < updated.vertices.size(); ++i) {
            const QuadVertex &a = updated.vertices[i], &b = rebuilt.Quads().vertices[i];
            ASSERT_TRUE(a.position == b.position && a.uv == b.uv && a.maskUv == b.maskUv &&
                        std::memcmp(a.color, b.color, 4) == 0)
                << i;
        }
        ASSERT_NO_FATAL_FAILURE(CheckBatches(updated));

        const int version = updated.version;
        EXPECT_EQ(canvas->UpdateDrawList().Quads().version, version)
            << "an unchanged canvas must keep its version";
    }
}

// Each plane that clips the polygon can add a vertex, but a UiPolygon can only store 16 vertices. Clipping
// must never exceed this limit.
TEST(UiPolygon, KeepsItsMaximumSizeWhenItIsClippedByManyPlanes) {
    UiPolygon square;
    for (glm::vec2 corner : {glm::vec2(-2, -2), glm::vec2(-2, 2), glm::vec2(2, 2), glm::vec2(2, -2)})
        square.vertices[square.count++].position = {corner, 0};

    // The planes touch a circle with a radius of 1.
    for (int i = 0; i < 40; ++i) {
        const float angle = i * 0.16f;
        square.Clip({std::cos(angle), std::sin(angle), 0, 1});
    }
    EXPECT_EQ(square.count, 16);
}

}  // namespace
