/*
 * Tests how text is wrapped, truncated, shrunk and aligned. The fixture puts one text on a canvas,
 * and the tests examine the quads that the canvas would draw, or the lines of the text's layout.
 * Each query updates the draw list first, so changed settings show up at once.
 */
#include "engine/ui/Text.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/core/Screen.h"
#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasDrawList.h"

using namespace engine;

namespace {

class TextTest : public testing::Test {
protected:
    void TearDown() override {
        // Both references are released before the world is cleared. The screen size is global, so
        // it is reset for the tests that follow.
        text = nullptr;
        canvas = nullptr;
        World::Clear();
        Screen::SetSize({1334, 750});
    }

    const std::vector<QuadVertex>& Vertices() { return canvas->UpdateDrawList().Quads().vertices; }
    // Each glyph is one quad of four vertices. The text is the only thing drawn on this canvas.
    std::size_t GlyphCount() { return Vertices().size() / 4; }
    // Returns the bounds of all rendered glyphs, in pixels from the middle of the screen.
    std::pair<glm::vec2, glm::vec2> Bounds() {
        // The limits start inverted, so the first vertex replaces both. Without glyphs they stay
        // inverted, and Width() is negative.
        glm::vec2 min(1e9f), max(-1e9f);
        for (const QuadVertex& vertex : Vertices()) {
            min = glm::min(min, glm::vec2(vertex.position));
            max = glm::max(max, glm::vec2(vertex.position));
        }
        return {min - Screen::Size() / 2.0f, max - Screen::Size() / 2.0f};
    }
    float Width() {
        auto [min, max] = Bounds();
        return max.x - min.x;
    }

    // The canvas must be declared before the text, because the text is created below it.
    Ptr<Canvas> canvas = SceneObject::New("canvas")->AddComponent<Canvas>();
    Ptr<Text> text = SceneObject::NewRect("text", canvas->Object())->AddComponent<Text>();
};

TEST_F(TextTest, TruncatesOrShowsEverything) {
    text->SetSize(20);
    text->SetText("一二三四五六七八九十");  // ten characters of 20 x 20 pixels

    // All ten characters fit into 200 pixels, so the preferred height is that of a single line. At
    // a width of 100 there are two lines of five.
    text->transform().SetSizeDelta({200, 60});
    const float lineHeight = text->PreferredHeight();
    text->transform().SetSizeDelta({100, 60});
    EXPECT_FLOAT_EQ(text->PreferredHeight(), 2 * lineHeight);
    EXPECT_EQ(GlyphCount(), 10u);
    const auto [lowerLeft, upperRight] = Bounds();
    EXPECT_GT(upperRight.y - lowerLeft.y, 1.5f * lineHeight) << "the second line is below the first";
    text->transform().SetSizeDelta({100, 30});
    EXPECT_EQ(GlyphCount(), 5u);
    text->transform().SetSizeDelta({100, 5});
    EXPECT_EQ(GlyphCount(), 5u) << "at least one line is always shown";

    text->SetTruncates(false);
    EXPECT_EQ(GlyphCount(), 10u);

    text->SetTruncates(true);
    // Without wrapping, the line may exceed the width of 100 and keeps its ten glyphs, about 200
    // pixels in total.
    text->SetWraps(false);
    EXPECT_EQ(GlyphCount(), 10u);
    EXPECT_GT(Width(), 180);
    // Ten characters fit into 100 pixels at size 10, which is above the minimum of 5. The limit
    // leaves two pixels of tolerance.
    text->SetBestFit(true, 5);
    EXPECT_LE(Width(), 102);

    text->SetText("一");
    EXPECT_EQ(GlyphCount(), 1u);
}

TEST_F(TextTest, ShrinksOnOneLineIfThereIsNoRoomForTwo) {
    text->SetSize(20);
    text->SetText("一二三四五六七八九十");  // ten characters of 20 x 20 pixels

    struct Case {
        float height, minSize;
        std::size_t lines;
    };
    // Two lines of size 20 don't fit into a height of 30. One line needs size 10, which a minimum
    // of 5 permits. With a minimum of 12 the line would be 120 pixels wide, so two lines remain. A
    // height of 60 has room for two lines anyway.
    for (const auto& [height, minSize, lines] : {Case{30, 5, 1}, Case{30, 12, 2}, Case{60, 5, 2}}) {
        SCOPED_TRACE(testing::Message() << "height " << height << ", minimum size " << minSize);
        text->transform().SetSizeDelta({100, height});
        text->SetBestFit(true, minSize);
        EXPECT_EQ(text->Layout().Lines().size(), lines);
    }
}

TEST_F(TextTest, IsAlignedAndOnWholePixels) {
    // The odd size and the fractional position would put glyphs between pixels if they weren't
    // rounded.
    text->transform().SetSizeDelta({201, 101});
    text->transform().SetAnchoredPosition({0.3f, 0.7f});
    text->SetText("国");  // 24 x 24 pixels

    const std::pair<Alignment, glm::vec2> middles[] = {
        {Alignment::TopLeft, {-88, 36}}, {Alignment::Middle, {0, 0}}, {Alignment::BottomRight, {88, -36}}};
    for (float scale : {1.0f, 2.0f}) {
        Screen::SetSize(Screen::ReferenceSize * scale);
        // The canvas has to adapt to the new screen size before anything is measured.
        canvas->Place();
        for (auto [align, middle] : middles) {
            SCOPED_TRACE(testing::Message() << "alignment " << int(align) << " at scale " << scale);
            text->SetAlign(align);
            auto [min, max] = Bounds();
            // Bounds are in screen pixels, so dividing by the scale makes one table of expected
            // middles valid for both scales.
            EXPECT_NEAR((min.x + max.x) / 2 / scale, middle.x, 3);
            EXPECT_NEAR((min.y + max.y) / 2 / scale, middle.y, 3);
            EXPECT_NEAR(min.x, std::round(min.x), 0.01f);
            EXPECT_NEAR(min.y, std::round(min.y), 0.01f);
            EXPECT_NEAR(max.x - min.x, 24 * scale, 4 * scale)
                << "glyphs must be rendered at their size on the screen";
        }
    }
}

}  // namespace
