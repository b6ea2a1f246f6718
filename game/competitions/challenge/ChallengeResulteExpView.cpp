#include "game/competitions/challenge/ChallengeResulteExpView.h"

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "game/core/SoundManager.h"
#include "game/core/TextManager.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

constexpr float LevelUpAnimationTime = 1;  // in seconds

// Expands an object from a horizontal line to its full height.
void Unfold(const engine::Ptr<engine::SceneObject>& object) {
    engine::Action<float> scale(object, [object](float height) {
        object->transform.SetLocalScale({1, height, 1});
    });
    engine::Tween::Value(object, 0, 1, {.seconds = LevelUpAnimationTime}, scale);
}

void FadeIn(const engine::Ptr<engine::SceneObject>& object) {
    engine::SetOpacity(*object, 0);
    engine::Tween::Fade(object, 1, {.seconds = LevelUpAnimationTime});
}

}  // namespace

void ChallengeResulteExpView::Initialze(ExpGrowth before) {
    growth = std::move(before);
    LevelUpText->SetActive(false);
    Spark->SetActive(false);
    if (NextLvExpText) NextLvExpText->SetActive(!growth.IsMax());
    Show();
}

void ChallengeResulteExpView::Show() {
    const bool isMax = growth.IsMax();
    LevelText->SetText(std::to_string(growth.Level));
    LevelMaxLabelObject->SetActive(isMax);
    if (isMax) {
        GaugeView->Initialze(1, 1, isMax);  // the gauge is full
        ExpNumUpdate(0, 0);
    } else {
        GaugeView->Initialze(growth.ExpInLevel(), growth.LevelExpRange(), isMax);
        ExpNumUpdate(growth.ExpInLevel(), growth.LevelExpRange());
    }
}

// Shows the experience gained in the current level, and the experience required for the next one.
void ChallengeResulteExpView::ExpNumUpdate(int expInLevel, int levelExpRange) {
    if (ExpText) ExpText->SetText(TextOf("COMMON_PAGE", expInLevel, levelExpRange));
}

// Fills the gauge once for each level, until all of the experience has been added.
engine::Routine ChallengeResulteExpView::StartAddExp(int gain, int levelUpCount) {
    const float timePerLevel = ExpGrowth::TimePerLevel(levelUpCount);
    while (gain > 0 && !growth.IsMax()) {
        ExpGrowth next = growth;
        const int added = next.Advance(gain);
        const bool reachesNewLevel = next.Level > growth.Level;

        constexpr bool isMax = false;
        GaugeView->Initialze(growth.ExpInLevel(), growth.LevelExpRange(), isMax, static_cast<float>(added),
                             nullptr, timePerLevel);
        Spark->SetActive(true);
        while (!GaugeView->IsEndAnim()) {
            ExpNumUpdate(static_cast<int>(GaugeView->GaugeSlider()->Value), growth.LevelExpRange());
            co_await engine::NextFrame();
        }
        Spark->SetActive(false);

        growth = next;
        gain -= added;
        Show();
        if (reachesNewLevel) ShowLevelUp();
    }
}

// Highlights a new level. If a footballer reaches several levels, his label stays and is only animated once.
void ChallengeResulteExpView::ShowLevelUp() {
    for (const auto& text : {LevelText, LevelTextPrefix})
        TextSetter::SetColor(text, ColorType::ListItem_Expiration_Soon);

    const bool isFirstLevelUp = !LevelUpText->ActiveSelf();
    LevelUpText->SetActive(!growth.IsMax());
    if (IsClub)
        CelebrateClubLevel();
    else if (isFirstLevelUp)
        Unfold(LevelUpText);
}

void ChallengeResulteExpView::CelebrateClubLevel() {
    SoundManager::Instance()->PlaySound(SoundResourceID::OXU_jingle_06);
    NextLvExpText->SetActive(false);

    // The animations of the previous level may still be running.
    for (const auto& object : {LevelUpText, LevelText->Object(), LevelTextPrefix->Object()})
        engine::Tween::StopAll(object);

    Unfold(LevelUpText);
    Unfold(LevelText->Object());
    for (const auto& text : {LevelText, LevelTextPrefix}) FadeIn(text->Object());
    constexpr float labelSeconds = 2;
    const engine::Action<> hide(LevelUpText, [label = LevelUpText] { label->SetActive(false); });
    engine::Tween::Value(LevelUpText, 0, 1, {.seconds = labelSeconds, .onEnd = hide}, nullptr);
}

REGISTER_COMPONENT(ChallengeResulteExpView)

}  // namespace game
