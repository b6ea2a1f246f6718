/*
 * Plays small interface effects and compares colours, texts and positions after a known number of
 * frames. The objects come from JSON written by a test or from a built-in prefab. Thirty frames
 * last one second, so Run(15) advances an effect by 0.5 s.
 */
#include "engine/ui/Text.h"
#include "game/core/TextManager.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/match/ReviewText.h"
#include "game/ui/widgets/AnimationText.h"
#include "game/ui/widgets/FadeObject.h"
#include "game/ui/widgets/ScrollMessageController.h"
#include "tests/game/core/GameFixture.h"

using namespace game;
using engine::Ptr;
using engine::SceneObject;

namespace {

class SmallAnimationsTest : public GameFixture {
protected:
    Ptr<SceneObject> Make(const std::string& json) {
        // The file name is fixed, so a second call replaces the JSON of the first.
        files["Test"] = json;
        return engine::Instantiate("Test");
    }
};

TEST_F(SmallAnimationsTest, FadeObjectFadesInAndOutOnce) {
    auto effect = Make(
        R"({ "name": "effect", "FadeObject": { "FadeImages": ["a"], "FadeInTime": 0.5, "FadeOutTime": 1.5 },
                            "children": [{ "name": "a", "Image": { "Color": "#FF0000" } }] })");
    auto image = effect->Find("a")->Get<engine::Image>();
    // The opacity is already zero before the first frame, while the red of the JSON colour is
    // kept.
    EXPECT_EQ(image->GetColor(), engine::Color(1, 0, 0, 0));

    Run(15);  // 0.5 s
    EXPECT_NEAR(image->GetColor().a, 1, 0.1f);

    Run(30);  // 1 s, two thirds of FadeOutTime
    // 1 - 1 / 1.5 = 0.33. One frame changes the opacity by about 0.02 here, well within the
    // tolerance.
    EXPECT_NEAR(image->GetColor().a, 0.33f, 0.1f);

    // FadeOutTime is 45 frames. With these 16, 46 have passed, and the image's object is switched
    // off instead of staying on with zero opacity.
    Run(16);
    EXPECT_FALSE(image->Object()->ActiveSelf());
}

TEST_F(SmallAnimationsTest, TheTickerSeparatesMessagesWithGaps) {
    constexpr float speed = 130;  // units per second
    constexpr float gap = 130;
    auto ticker = engine::Instantiate<ScrollMessageController>("UI/Common/ScrollMessage");
    auto area = ticker->Object()->Find("Messages");
    const float visibleWidth = ticker->Object()->Find("Window")->transform.Size().x;

    ticker->Setup({"<color=#FF0000>one", "two", "three"}, false);
    std::vector<float> gaps;
    for (const auto& row : area->Children())
        if (!row->Get<engine::Text>()) gaps.push_back(row->transform.Size().x);
    // Rows without a Text are the gaps. The wide ones exceed the window, so two messages are never
    // visible together; the last one can be narrow because the area leaves the window before it
    // starts again.
    EXPECT_EQ(gaps, (std::vector{visibleWidth + gap, visibleWidth + gap, gap}));
    EXPECT_EQ(area->Children()[0]->Get<engine::Text>()->GetText(), "<color=#FF0000>one");
    EXPECT_FALSE(ticker->Object()->Find("Ground")->ActiveSelf());

    Run(30);  // one second
    EXPECT_NEAR(area->transform.AnchoredPosition().x, -speed, 1);

    // After the last message, the ticker starts again.
    const float distance = area->transform.Size().x + visibleWidth;
    // The distance already covered in the first second is subtracted, and the rest is converted to
    // frames. The cast rounds down, so two frames are added to get past the restart.
    Run(static_cast<int>((distance - speed) / speed * 30) + 2);
    // A frame moves the area by about 4.3 units, so the limit leaves room for a few frames after
    // the restart.
    EXPECT_GT(area->transform.AnchoredPosition().x, -20);

    ticker->Setup({}, true);
    EXPECT_TRUE(area->Children().empty());
}

TEST_F(SmallAnimationsTest, AReviewHasFiveLines) {
    TextManager::Instance().AddLocalTexts("RESULT,You won\nGOOD,{0} was good\nBAD,{0} was bad");

    // No frame runs before the checks, so Start itself must execute the routine until the dialog
    // is filled.
    auto review = engine::RoutineScheduler::Start(ReviewText::Show({"RESULT", "GOOD", "BAD"}), nullptr);

    const auto& rows = Dialog::DialogObjects.back()->Find("ListView")->Children();
    // Three keys give five rows, with the texts in rows 0, 2 and 4.
    ASSERT_EQ(rows.size(), 5u);
    EXPECT_EQ(rows[0]->Get<engine::Text>()->GetText(), "You won");
    // No name is supplied for {0}, so it becomes empty and the space after it remains.
    EXPECT_EQ(rows[2]->Get<engine::Text>()->GetText(), " was good");
    EXPECT_EQ(rows[4]->Get<engine::Text>()->GetText(), " was bad");
}

TEST_F(SmallAnimationsTest, CopiesTheOpacityAndReplacesTheText) {
    auto texts = Make(
        R"({ "name": "t", "AnimationColorSetter": { "InColorText": "from", "OutColorText": "to", "IsAlphaOnly": true },
                           "AnimationTextChange": { "ChangeText": "to", "ChangeString": "new", "IsChange": true },
                           "children": [{ "name": "from", "Text": { "Color": "#FF000033" } },
                                        { "name": "to", "Text": { "Color": "#00FF00" } }] })");
    Run(1);

    auto to = texts->Find("to")->Get<engine::Text>();
    // The green is kept and the opacity is copied: hexadecimal 33 is 51, and 51 / 255 = 0.2.
    EXPECT_EQ(to->GetColor(), engine::Color(0, 1, 0, 0.2f));
    EXPECT_EQ(to->GetText(), "new");
}

}  // namespace
