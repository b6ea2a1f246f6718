#include "engine/ui/CanvasDrawList.h"

#include <gtest/gtest.h>

#include <cstring>
#include <random>

#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Shadow.h"

using namespace engine;

namespace {

SpriteRef NewSprite(const char* name, glm::vec4 border = glm::vec4(0), float density = 1) {
    auto texture = std::make_shared<Texture>(name, Bitmap{100, 100, {}});
    return std::make_shared<Sprite>(Sprite{name, texture, {20, 10}, {60, 40}, border, density});
}

class CanvasDrawListTest : public testing::Test {
protected:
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
        const auto& v = Vertices();
        float area = 0;
        for (std::size_t i = 0; i < v.size(); i += 4)
            for (int k : {1, 2}) {
                glm::vec3 a = v[i + k].position - v[i].position, b = v[i + k + 1].position - v[i].position;
                area += std::abs(a.x * b.y - a.y * b.x) / 2;
            }
        return area;
    }
    bool Covers(glm::vec2 point) {  // the point is relative to the middle of the screen
        point += glm::vec2(667, 375);
        const auto& v = Vertices();
        auto cross = [](glm::vec2 a, glm::vec2 b) { return a.x * b.y - a.y * b.x; };
        for (std::size_t i = 0; i < v.size(); i += 4) {
            int left = 0, right = 0;
            for (int k = 0; k < 4; ++k) {
                glm::vec2 from = v[i + k].position, to = v[i + (k + 1) % 4].position;
                float side = cross(to - from, point - from);
                left += side > 0;
                right += side < 0;
            }
            if (!left || !right) return true;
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
    const auto& v = Vertices();
    ASSERT_EQ(v.size(), 6u * 4);  // two rows of three quads, because the sprite has no lower border
    EXPECT_EQ(v[0].position, glm::vec3(567, 325, 0));
    EXPECT_EQ(v[0].uv, glm::vec2(0.2f, 0.5f));
    EXPECT_EQ(v[2].position, glm::vec3(577, 420, 0));  // upper right corner of the first quad
    EXPECT_EQ(v[2].uv, glm::vec2(0.4f, 0.2f));
    EXPECT_NEAR(Area(), 200 * 100, 0.1f);
    image->transform().SetSizeDelta({6, 100});  // the image is too narrow for its borders
    EXPECT_NEAR(Area(), 6 * 100, 0.1f);
    image->SetKeepsAspect(true);
    EXPECT_NEAR(Area(), 6 * 4, 0.1f);
    image->SetNativeSize();
    EXPECT_EQ(image->transform().Size(), glm::vec2(30, 20));
}

TEST_F(CanvasDrawListTest, FillsCoverTheirFraction) {
    Ptr<Image> image = Add(canvas->Object(), {0, 0}, {200, 100}, NewSprite("gauge", {9, 0, 9, 0}));
    using F = Image::FillMode;
    using S = Image::Side;
    struct Case {
        F fill;
        S start;
        bool clockwise;
        // A point inside and a point outside the visible part of the image at a fill amount of 0.25.
        glm::vec2 covered, free;
    };
    const Case cases[] = {
        {F::FromLeft, S::Bottom, true, {-90, 0}, {-40, 0}},
        {F::FromRight, S::Bottom, true, {90, 0}, {40, 0}},
        {F::FromBottom, S::Bottom, true, {0, -40}, {0, -20}},
        {F::FromTop, S::Bottom, true, {0, 40}, {0, 20}},
        {F::Circle, S::Top, true, {50, 25}, {-50, 25}},
        {F::Circle, S::Top, false, {-50, 25}, {50, 25}},
        {F::Circle, S::Left, true, {-50, 25}, {-50, -25}},
        {F::Half, S::Bottom, true, {-90, -20}, {-30, 40}},
        {F::Half, S::Bottom, false, {90, -20}, {30, 40}},
        {F::Quarter, S::Bottom, true, {-90, 40}, {90, -40}},
        {F::Quarter, S::Top, true, {90, -40}, {-90, 40}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message()
                     << "fill " << int(c.fill) << " start " << int(c.start) << " " << c.clockwise);
        image->SetFill(c.fill, c.start, c.clockwise);
        image->SetFillAmount(0.25f);
        EXPECT_TRUE(Covers(c.covered));
        EXPECT_FALSE(Covers(c.free));
        image->SetFillAmount(0.5f);
        EXPECT_NEAR(Area(), 10000, 1);
        image->SetFillAmount(1);
        EXPECT_NEAR(Area(), 20000, 1);
        image->SetFillAmount(0);
        EXPECT_EQ(Area(), 0);
    }
}

TEST_F(CanvasDrawListTest, MasksClipTheirContent) {
    Ptr<Image> window = Add(canvas->Object(), {0, 0}, {100, 100});
    Ptr<Mask> mask = window->Object()->AddComponent<Mask>();
    Ptr<Image> row = Add(window->Object(), {50, 0}, {80, 20}, NewSprite("row"));
    EXPECT_NEAR(Area(), 10000 + 40 * 20, 0.1f);
    EXPECT_NEAR(Vertices()[6].uv.x, 0.2f + 0.6f / 2, 1e-5f);  // half of the sprite is clipped
    row->transform().SetLocalEulerAngles({0, 0, 45});
    EXPECT_FALSE(Covers({51, 0}));
    row->transform().SetAnchoredPosition({200, 0});
    EXPECT_EQ(Vertices().size(), 4u);

    // If the shape of the mask is a nine-slice sprite, each vertex of a masked image also has texture
    // coordinates in that sprite.
    row->transform().SetLocalEulerAngles({0, 0, 0});
    row->transform().SetAnchoredPosition({0, 0});
    mask->SetShape(NewSprite("round", {10, 10, 10, 10}));
    EXPECT_NEAR(Area(), 10000 + 80 * 20, 0.1f);
    for (const QuadVertex& v : Vertices()) {
        if (v.mask == QuadVertex::none) continue;
        EXPECT_NEAR(v.maskUv.x, 0.3f + (v.position.x - (667 - 40)) / 80 * 0.4f, 1e-5f);
        EXPECT_NEAR(v.maskUv.y, 0.3f - (v.position.y - 375) / 80 * 0.2f, 1e-5f);
    }
    EXPECT_EQ(canvas->UpdateDrawList().Quads().batches.back().textures.size(), 2u);
}

TEST_F(CanvasDrawListTest, ShadowsAreBehindTheirGraphicAndFadeWithIt) {
    Ptr<Image> image = Add(canvas->Object(), {0, 0}, {100, 100});
    image->SetColor(Color(1, 0, 0, 0.5f));
    Ptr<Shadow> shadow = image->Object()->AddComponent<Shadow>();
    shadow->SetColor(Color(0, 0, 0, 0.2f));
    shadow->SetDistance({2, -2});
    ASSERT_EQ(Vertices().size(), 8u);
    EXPECT_EQ(Vertices()[0].position, glm::vec3(619, 323, 0));
    EXPECT_EQ(Vertices()[0].color[3], 26);
    EXPECT_EQ(Vertices()[4].color[0], 255);
    EXPECT_EQ(Vertices()[4].color[3], 128);
    shadow->SetEnabled(false);
    EXPECT_EQ(Vertices().size(), 4u);
}

// After any change, a draw list that is updated incrementally must equal one that is built from scratch.
TEST_F(CanvasDrawListTest, IncrementalUpdatesEqualARebuild) {
    std::mt19937 random(7);
    auto number = [&](int end) { return static_cast<int>(random() % end); };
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
    for (int step = 0; step < 300; ++step) {
        Ptr<Image> image = images[number(60)];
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
        const QuadBuffer& updated = canvas->UpdateDrawList().Quads();
        CanvasDrawList rebuilt;
        rebuilt.Update(*canvas->Object());
        ASSERT_EQ(updated.vertices.size(), rebuilt.Quads().vertices.size()) << step;
        for (std::size_t i = 0; i < updated.vertices.size(); ++i) {
            const QuadVertex &a = updated.vertices[i], &b = rebuilt.Quads().vertices[i];
            ASSERT_TRUE(a.position == b.position && a.uv == b.uv && a.maskUv == b.maskUv &&
                        std::memcmp(a.color, b.color, 4) == 0)
                << step;
        }
        int version = updated.version;
        EXPECT_EQ(canvas->UpdateDrawList().Quads().version, version)
            << "an unchanged canvas must keep its version";
        // Each quad must belong to exactly one batch, and refer to a texture of that batch.
        int next = 0;
        for (const QuadBuffer::Batch& batch : updated.batches) {
            ASSERT_EQ(batch.firstQuad, next);
            ASSERT_LE(batch.textures.size(), std::size_t(QuadBuffer::maxTextures));
            next += batch.quadCount;
            for (int i = batch.firstQuad * 4; i < next * 4; ++i)
                ASSERT_LT(updated.vertices[i].texture, batch.textures.size());
        }
        ASSERT_EQ(next * 4, static_cast<int>(updated.vertices.size()));
    }
}

// Each plane that clips the polygon can add a vertex, but a UiPolygon can only store 16 vertices. Clipping
// must never exceed this limit.
TEST(UiPolygon, KeepsItsMaximumSizeWhenItIsClippedByManyPlanes) {
    UiPolygon polygon;
    for (glm::vec2 corner : {glm::vec2(-2, -2), glm::vec2(-2, 2), glm::vec2(2, 2), glm::vec2(2, -2)})
        polygon.vertices[polygon.count++].position = {corner, 0};
    for (int i = 0; i < 40; ++i) polygon.Clip({std::cos(i * 0.16f), std::sin(i * 0.16f), 0, 1});
    EXPECT_EQ(polygon.count, 16);
}

}  // namespace
