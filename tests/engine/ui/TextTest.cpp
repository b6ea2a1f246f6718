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
        text = nullptr;
        canvas = nullptr;
        World::Clear();
        Screen::SetSize({1334, 750});
    }
    const std::vector<QuadVertex>& Vertices() { return canvas->UpdateDrawList().Quads().vertices; }
    // Returns the bounds of all rendered glyphs, in pixels from the middle of the screen.
    std::pair<glm::vec2, glm::vec2> Box() {
        glm::vec2 min(1e9f), max(-1e9f);
        for (const QuadVertex& v : Vertices()) {
            min = glm::min(min, glm::vec2(v.position));
            max = glm::max(max, glm::vec2(v.position));
        }
        return {min - Screen::Size() / 2.0f, max - Screen::Size() / 2.0f};
    }

    Ptr<Canvas> canvas = SceneObject::New("canvas")->AddComponent<Canvas>();
    Ptr<Text> text = SceneObject::NewRect("text", canvas->Object())->AddComponent<Text>();
};

TEST_F(TextTest, TruncatesOrShowsEverything) {
    text->transform().SetSizeDelta({100, 60});
    text->SetSize(20);
    text->SetText("一二三四五六七八九十");  // two lines of five characters
    EXPECT_EQ(Vertices().size(), 10u * 4);
    text->transform().SetSizeDelta({100, 30});
    EXPECT_EQ(Vertices().size(), 5u * 4);
    text->transform().SetSizeDelta({100, 5});
    EXPECT_EQ(Vertices().size(), 5u * 4) << "at least one line is always shown";
    text->SetTruncates(false);
    EXPECT_EQ(Vertices().size(), 10u * 4);
    text->SetTruncates(true);
    text->SetWraps(false);
    EXPECT_EQ(Vertices().size(), 10u * 4);
    EXPECT_GT(Box().second.x - Box().first.x, 180);
    text->SetBestFit(true, 5);
    EXPECT_LE(Box().second.x - Box().first.x, 102);
}

TEST_F(TextTest, IsAlignedAndOnWholePixels) {
    text->transform().SetSizeDelta({201, 101});
    text->transform().SetAnchoredPosition({0.3f, 0.7f});
    text->SetText("国");
    const std::pair<Alignment, glm::vec2> positions[] = {
        {Alignment::TopLeft, {-88, 36}}, {Alignment::Middle, {0, 0}}, {Alignment::BottomRight, {88, -36}}};
    for (float scale : {1.0f, 2.0f}) {
        Screen::SetSize(glm::vec2(1334, 750) * scale);
        canvas->Place();
        for (auto [align, position] : positions) {
            text->SetAlign(align);
            auto [min, max] = Box();
            EXPECT_NEAR((min.x + max.x) / 2 / scale, position.x, 3) << int(align);
            EXPECT_NEAR((min.y + max.y) / 2 / scale, position.y, 3) << int(align);
            EXPECT_NEAR(min.x, std::round(min.x), 0.01f);
            EXPECT_NEAR(min.y, std::round(min.y), 0.01f);
            EXPECT_NEAR(max.x - min.x, 24 * scale, 4 * scale)
                << "glyphs must be rendered at their size on the screen";
        }
    }
}

}  // namespace
