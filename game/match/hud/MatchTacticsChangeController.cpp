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

void MatchTacticsChangeController::OnTacticsChangePlay(int fromTacticsId, int toTacticsId, bool isHome) {
    auto isKnown = [this](int id) { return id >= 1 && id <= static_cast<int>(ChangePatternImage.size()); };
    if (!isKnown(fromTacticsId)) return Debug::LogError("From tactics id error = ", fromTacticsId);
    if (!isKnown(toTacticsId)) return Debug::LogError("To tactics id error = ", toTacticsId);
    const auto& view = isHome ? HomeView : AwayView;
    view->Object()->SetActive(true);
    view->ChangeTacticsPlay(ChangePatternImage[static_cast<std::size_t>(fromTacticsId - 1)],
                            ChangePatternImage[static_cast<std::size_t>(toTacticsId - 1)],
                            isHome ? "MatchTacticsHomeIn" : "MatchTacticsAwayIn");
    (isHome ? IsHomeAnimationPlay : IsAwayAnimationPlay) = true;
}

engine::Routine MatchTacticsChangeController::OnTacticsErasePlay() {
    if (!IsPlaying()) co_return;
    co_await engine::Seconds(EraseAnimationWaitTime);
    if (std::exchange(IsHomeAnimationPlay, false)) HomeView->AnimationPlay("MatchTacticsHomeErase");
    if (std::exchange(IsAwayAnimationPlay, false)) AwayView->AnimationPlay("MatchTacticsAwayErase");
}

REGISTER_COMPONENT(MatchTacticsChangeView)
REGISTER_COMPONENT(MatchTacticsChangeController)

}  // namespace game
