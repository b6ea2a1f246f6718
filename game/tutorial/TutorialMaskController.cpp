#include "game/tutorial/TutorialMaskController.h"

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "game/core/Debug.h"

namespace game {

constexpr float fingerMoveSeconds = 2;

// Returns the highlight of a page. Pages without their own highlight use that of the first page.
const TutorialAttention* TutorialMaskController::AttentionOf(int index) const {
    if (TutorialAnchors.empty()) return nullptr;
    const auto page = static_cast<std::size_t>(index);
    if (page >= TutorialAnchors.size()) Debug::LogWarning("Indexリセット");
    return TutorialAnchors[page < TutorialAnchors.size() ? page : 0].Raw();
}

TutorialMaskController::Area TutorialMaskController::AreaOf(int index) const {
    const TutorialAttention* attention = AttentionOf(index);
    if (!attention) return {};
    auto corner = [&](const ObjectPtr& object, std::size_t number) {
        const ObjectPtr& rectangle = object ? object : attention->Object();
        return glm::vec2(transform().ToLocal(rectangle->transform.WorldCorners()[number]));
    };
    const glm::vec2 upperLeft = corner(attention->Left, 1), lowerRight = corner(attention->Right, 3);
    return {{upperLeft.x, lowerRight.y}, {lowerRight.x, upperLeft.y}};
}

bool TutorialMaskController::IsTargetVisible(int index) const {
    const TutorialAttention* attention = AttentionOf(index);
    return !attention || attention->Object()->ActiveInHierarchy();
}

void TutorialMaskController::MaskChange(int index) {
    const Area area = AreaOf(index);
    Mask->transform.SetSize(area.max - area.min);
    Mask->transform.SetLocalPosition(glm::vec3((area.min + area.max) * 0.5f, 0));
    FrameObject->SetActive(area.min != area.max);
}

bool TutorialMaskController::PlaceFinger(int index, const ObjectPtr& finger) const {
    engine::Tween::StopAll(finger);
    const TutorialAttention* attention = AttentionOf(index);
    if (!attention) return false;
    if (attention->FingerMoveRight && attention->FingerMoveLeft) {
        MoveFinger(finger, attention->FingerMoveRight->transform.Position(),
                   attention->FingerMoveLeft->transform.Position());
        return true;
    }
    if (attention->Finger) finger->transform.SetPosition(attention->Finger->transform.Position());
    return static_cast<bool>(attention->Finger);
}

void TutorialMaskController::MoveFinger(const ObjectPtr& finger, glm::vec3 from, glm::vec3 to) {
    finger->transform.SetPosition(from);
    engine::Action<> repeat(finger, [finger, from, to] { MoveFinger(finger, from, to); });
    engine::Tween::Move(finger, to,
                        {.seconds = fingerMoveSeconds, .ease = engine::Ease::CubicOut, .onEnd = repeat});
}

REGISTER_COMPONENT(TutorialMaskController)

}  // namespace game
