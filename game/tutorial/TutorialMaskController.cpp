/*
 * Turns the TutorialAttention of a page into a rectangle for the mask and into positions for the
 * finger. AreaOf, IsTargetVisible and PlaceFinger look up their entry through AttentionOf, so they
 * agree on the control for a given index. SetTutorialAnchors has to come first: without anchors
 * the area is empty, the target counts as visible and the page has no finger.
 */
#include "game/tutorial/TutorialMaskController.h"

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "game/core/Debug.h"

namespace game {

constexpr float fingerMoveSeconds = 2;

// Returns the highlight of a page. Pages without their own highlight use that of the first page.
const TutorialAttention* TutorialMaskController::AttentionOf(int index) const {
    if (TutorialAnchors.empty()) return nullptr;
    // A negative index becomes a huge unsigned number, so it also falls back to the first entry.
    const auto page = static_cast<std::size_t>(index);
    if (page < TutorialAnchors.size()) return TutorialAnchors[page].Raw();
    Debug::LogWarning("Indexリセット");
    return TutorialAnchors.front().Raw();
}

TutorialMaskController::Area TutorialMaskController::AreaOf(int index) const {
    const TutorialAttention* attention = AttentionOf(index);
    if (!attention) return {};

    enum Corner { BottomLeft, TopLeft, TopRight, BottomRight };  // the order of WorldCorners
    auto cornerOf = [&](const ObjectPtr& object, Corner corner) {
        // Left and Right are optional. If one is null, the attention's own object supplies that
        // corner.
        const ObjectPtr& rectangle = object ? object : attention->Object();
        return glm::vec2(transform().ToLocal(rectangle->transform.WorldCorners()[corner]));
    };
    const glm::vec2 topLeft = cornerOf(attention->Left, TopLeft);
    const glm::vec2 bottomRight = cornerOf(attention->Right, BottomRight);
    // With y pointing up, a top left corner of (10, 50) and a bottom right one of (110, 20) give
    // min (10, 20) and max (110, 50).
    return {.min = {topLeft.x, bottomRight.y}, .max = {bottomRight.x, topLeft.y}};
}

bool TutorialMaskController::IsTargetVisible(int index) const {
    const TutorialAttention* attention = AttentionOf(index);
    return !attention || attention->Object()->ActiveInHierarchy();
}

void TutorialMaskController::MaskChange(int index) {
    const Area area = AreaOf(index);
    Mask->transform.SetSize(area.max - area.min);
    Mask->transform.SetLocalPosition(glm::vec3((area.min + area.max) * 0.5f, 0));
    // An empty area has equal corners, so a page without a highlight shows no frame.
    FrameObject->SetActive(area.min != area.max);
}

bool TutorialMaskController::PlaceFinger(int index, const ObjectPtr& finger) const {
    // A looping movement from an earlier page would otherwise keep pulling the finger away from
    // its new position.
    engine::Tween::StopAll(finger);
    const TutorialAttention* attention = AttentionOf(index);
    if (!attention) return false;

    if (attention->FingerMoveRight && attention->FingerMoveLeft) {
        MoveFinger(finger, attention->FingerMoveRight->transform.Position(),
                   attention->FingerMoveLeft->transform.Position());
        return true;
    }
    if (!attention->Finger) return false;
    finger->transform.SetPosition(attention->Finger->transform.Position());
    return true;
}

// Runs one pass and starts the next from the tween's end callback, jumping back to the start each
// time. The loop has no end of its own, so PlaceFinger stops it with StopAll.
void TutorialMaskController::MoveFinger(const ObjectPtr& finger, glm::vec3 from, glm::vec3 to) {
    finger->transform.SetPosition(from);
    engine::Action<> repeat(finger, [finger, from, to] { MoveFinger(finger, from, to); });
    engine::Tween::Move(finger, to,
                        {.seconds = fingerMoveSeconds, .ease = engine::Ease::CubicOut, .onEnd = repeat});
}

REGISTER_COMPONENT(TutorialMaskController)

}  // namespace game
