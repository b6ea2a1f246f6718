/*
 * Shows a panel for each club that changes its tactics and closes the open panels together.
 * OnTacticsChangePlay turns the IDs into icons, starts the opening clip and sets the flag of that
 * side. OnTacticsErasePlay relies on these flags to decide which closing clips to play.
 */
#include "game/match/hud/MatchTacticsChangeController.h"

#include "engine/core/Register.h"
#include "game/core/Debug.h"

namespace game {

void MatchTacticsChangeView::ChangeTacticsPlay(engine::SpriteRef fromImage, engine::SpriteRef toImage,
                                               const std::string& animationName) {
    FromTacticsImage->SetSprite(fromImage);
    ToTacticsImage->SetSprite(toImage);
    AnimationPlay(animationName);
}

void MatchTacticsChangeController::OnCreated() {
    HomeView->Object()->SetActive(false);
    AwayView->Object()->SetActive(false);
}

// Shows the icons of a club's old and new tactics.
void MatchTacticsChangeController::OnTacticsChangePlay(int fromTacticsId, int toTacticsId, bool isHome) {
    // IDs start at 1: with five icons, 1 to 5 are valid, and 0 would give the index -1.
    auto isKnown = [this](int id) { return id >= 1 && id <= static_cast<int>(ChangePatternImage.size()); };
    // Both IDs are checked before anything is changed, so a wrong one leaves the panels and flags
    // as they were.
    if (!isKnown(fromTacticsId)) {
        Debug::LogError("From tactics id error = ", fromTacticsId);
        return;
    }
    if (!isKnown(toTacticsId)) {
        Debug::LogError("To tactics id error = ", toTacticsId);
        return;
    }

    const engine::SpriteRef fromImage = ChangePatternImage[static_cast<std::size_t>(fromTacticsId - 1)];
    const engine::SpriteRef toImage = ChangePatternImage[static_cast<std::size_t>(toTacticsId - 1)];
    if (isHome) {
        HomeView->Object()->SetActive(true);
        HomeView->ChangeTacticsPlay(fromImage, toImage, "MatchTacticsHomeIn");
        IsHomeAnimationPlay = true;
    } else {
        AwayView->Object()->SetActive(true);
        AwayView->ChangeTacticsPlay(fromImage, toImage, "MatchTacticsAwayIn");
        IsAwayAnimationPlay = true;
    }
}

engine::Routine MatchTacticsChangeController::OnTacticsErasePlay() {
    if (!IsPlaying()) co_return;
    co_await engine::Seconds(EraseAnimationWaitTime);
    // The flags are read after the wait, so a panel opened in the meantime is closed too.
    if (IsHomeAnimationPlay) HomeView->AnimationPlay("MatchTacticsHomeErase");
    if (IsAwayAnimationPlay) AwayView->AnimationPlay("MatchTacticsAwayErase");
    // IsPlaying becomes false as soon as the closing clips start, not when they end.
    IsHomeAnimationPlay = false;
    IsAwayAnimationPlay = false;
}

REGISTER_COMPONENT(MatchTacticsChangeView)
REGISTER_COMPONENT(MatchTacticsChangeController)

}  // namespace game
