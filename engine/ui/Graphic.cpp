/*
 * Caches the mesh of a UI element, fades its tint and tests whether it is hit by a touch. A colour
 * change invalidates the mesh, whereas a tint change only raises the version, so a fade causes no
 * rebuilds. Running fades share one list, which AdvanceFades steps every frame once the first fade
 * has started.
 */
#include "engine/ui/Graphic.h"

#include <algorithm>

#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/MeshModifier.h"

namespace engine {
namespace {

struct Fade {
    Ptr<Graphic> graphic;
    Color from, to;
    float duration;
    float elapsed = 0;
};
std::vector<Fade> fades;

bool IsInRect(const Ptr<SceneObject>& object, glm::vec2 screenPoint) {
    auto point = Canvas::ScreenToRect(object, screenPoint);
    if (!point) return false;
    glm::vec2 min = object->transform.RectMin(), max = object->transform.RectMax();
    // The upper bounds are exclusive, so a point on the common edge of two adjacent elements hits
    // only one of them.
    return point->x >= min.x && point->x < max.x && point->y >= min.y && point->y < max.y;
}

// Returns true if a mask on the object or one of its ancestors hides the object at this screen point.
bool IsMaskedAt(const Ptr<SceneObject>& masked, glm::vec2 screenPoint) {
    // Starts at the object itself and climbs to the root. One enabled mask that doesn't contain
    // the point is enough to hide it.
    for (Ptr<SceneObject> object = masked; object; object = object->Parent()) {
        const Ptr<Mask> mask = object->Get<Mask>();
        if (mask && mask->IsEnabled() && !IsInRect(object, screenPoint)) return true;
    }
    return false;
}

}  // namespace

Graphic::Graphic() : mesh(new UiMesh) {}
Graphic::~Graphic() = default;

void Graphic::OnFieldsChanged() {
    InvalidateMesh();
    InvalidateLayout();
}

const UiMesh& Graphic::UpdateMesh() {
    const glm::vec2 size = transform().Size(), pivot = transform().Pivot();
    // Size and pivot are compared directly, so a resized rectangle gets a new mesh without a call
    // to InvalidateMesh.
    if (!isMeshInvalid && size == meshSize && pivot == meshPivot && !IsOutdated()) return *mesh;

    // Cleared before the build, so that an invalidation by a modifier stays in effect for the next
    // call.
    isMeshInvalid = false;
    meshSize = size;
    meshPivot = pivot;
    mesh->Clear();
    Build(*mesh);
    // Modifiers run in component order, each on the result of the one before.
    for (const auto& component : Object()->Components()) {
        auto* modifier = dynamic_cast<MeshModifier*>(component.Raw());
        if (modifier && modifier->IsActiveAndEnabled()) modifier->Modify(*mesh);
    }
    return *mesh;
}

void Graphic::OnEnabled() {
    ++Transform::treeVersion;
    InvalidateMesh();
}

void Graphic::OnDisabled() {
    ++Transform::treeVersion;
    // Completes the fade of this graphic, if there is one.
    for (Fade& fade : fades)
        if (fade.graphic == this) SetTint(fade.to);
    std::erase_if(fades, [this](const Fade& fade) { return fade.graphic == this; });
}

void Graphic::SetColor(engine::Color color) {
    if (Color == color) return;
    Color = color;
    InvalidateMesh();
}

void Graphic::SetTint(engine::Color newTint) {
    if (tint == newTint) return;
    tint = newTint;
    ++version;
}

void Graphic::CrossFade(engine::Color newTint, float seconds) {
    // Drops a running fade, so a graphic has at most one. The new fade starts from the tint
    // reached so far and doesn't jump.
    std::erase_if(fades, [this](const Fade& fade) { return fade.graphic == this; });
    // Changes the tint at once if there is nothing to animate. Stored fades therefore have a
    // positive duration, by which AdvanceFades divides.
    if (seconds <= 0 || !IsActiveAndEnabled() || tint == newTint) {
        SetTint(newTint);
        return;
    }

    static bool isRegistered = false;
    if (!isRegistered) RunEveryFrame(Stage::Tweens, AdvanceFades);
    isRegistered = true;
    fades.push_back({.graphic = Ptr<Graphic>(this), .from = tint, .to = newTint, .duration = seconds});
}

void Graphic::AdvanceFades() {
    for (Fade& fade : fades) {
        fade.elapsed += Time::UnscaledDelta();
        // The limit makes the last step end exactly on the target: 0.12 seconds into a fade of
        // 0.1, the fraction is 1, and the fade is then removed.
        const float fraction = std::min(fade.elapsed / fade.duration, 1.0f);
        fade.graphic->SetTint(engine::Color(glm::mix(glm::vec4(fade.from), glm::vec4(fade.to), fraction)));
    }
    std::erase_if(fades, [](const Fade& fade) { return fade.elapsed >= fade.duration; });
}

bool Graphic::ReceivesTouchAt(glm::vec2 screenPoint) const {
    return Touchable && IsActiveAndEnabled() && IsInRect(Object(), screenPoint) &&
           !IsMaskedAt(Object(), screenPoint) && CanvasGroup::ReceivesTouches(Object());
}

}  // namespace engine
