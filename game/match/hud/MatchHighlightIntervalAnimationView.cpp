/*
 * Covers the gap between highlights in one of two ways. Play opens the goal panel, and OnFrame
 * closes it once its clip has ended. FadeOut and FadeIn form a pair linked by isFadedOut, so
 * FadeIn brings the picture back only after a FadeOut.
 */
#include "game/match/hud/MatchHighlightIntervalAnimationView.h"

#include "engine/core/Register.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

void MatchHighlightIntervalAnimationView::Play(int homeScore, int awayScore, bool hasHomeScored) {
    GoalAnimation->Object()->SetActive(true);
    Celebration->SetActive(hasHomeScored);
    Band->SetColor(*engine::Color::FromHex(hasHomeScored ? "#F9BC30" : "#52216E"));
    Letters->SetColor(*engine::Color::FromHex(hasHomeScored ? "#000000" : "#FFFFFF"));
    GoalAnimation->Play("MatchGoal");
    ScoreView->Initialze(homeScore, awayScore);
    ScoreView->UpdateTextColor(hasHomeScored);
}

engine::Routine MatchHighlightIntervalAnimationView::FadeOut() {
    // Set before the wait, so a FadeIn that comes while the screen is still darkening isn't
    // skipped.
    isFadedOut = true;
    const auto scenes = GameSceneManager::Instance();
    scenes->FadeOut(FadeTime, nullptr);
    co_await engine::Until(
        [scenes] { return scenes->Fade()->CurrentScreenState() == FadeScreen::ScreenState::NONE; });
}

void MatchHighlightIntervalAnimationView::FadeIn() {
    // Cleared before the early return, because after a goal there may have been no fade to undo.
    IsGoal = false;
    if (!isFadedOut) return;
    isFadedOut = false;
    GameSceneManager::Instance()->FadeIn(FadeTime, nullptr);
}

void MatchHighlightIntervalAnimationView::Close() { GoalAnimation->Object()->SetActive(false); }

void MatchHighlightIntervalAnimationView::OnFrame() {
    if (GoalAnimation->Object()->ActiveSelf() && !GoalAnimation->IsPlaying()) Close();
}

REGISTER_COMPONENT(MatchHighlightIntervalAnimationView)

}  // namespace game
