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
    float seconds;
    float elapsed = 0;
};
std::vector<Fade> fades;

bool IsInRect(const Ptr<SceneObject>& object, glm::vec2 screenPoint) {
    auto point = Canvas::ScreenToRect(object, screenPoint);
    if (!point) return false;
    glm::vec2 min = object->transform.RectMin(), max = object->transform.RectMax();
    return point->x >= min.x && point->x < max.x && point->y >= min.y && point->y < max.y;
}

// Returns true if a mask on the object or one of its ancestors hides the object at this screen point.
bool IsMaskedAt(const Ptr<SceneObject>& masked, glm::vec2 screenPoint) {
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
    Redraw();
    MarkSizeChanged();
}

const UiMesh& Graphic::Mesh() {
    const glm::vec2 size = transform().Size(), pivot = transform().Pivot();
    if (!meshChanged && size == meshSize && pivot == meshPivot && !IsOutdated()) return *mesh;

    meshChanged = false;
    meshSize = size;
    meshPivot = pivot;
    mesh->Clear();
    Build(*mesh);
    for (const auto& component : Object()->Components()) {
        auto* modifier = dynamic_cast<MeshModifier*>(component.Raw());
        if (modifier && modifier->IsActiveAndEnabled()) modifier->Modify(*mesh);
    }
    return *mesh;
}

void Graphic::OnEnabled() {
    ++Transform::treeVersion;
    Redraw();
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
    Redraw();
}

void Graphic::SetTint(engine::Color to) {
    if (tint == to) return;
    tint = to;
    ++version;
}

void Graphic::CrossFade(engine::Color to, float seconds) {
    std::erase_if(fades, [this](const Fade& fade) { return fade.graphic == this; });
    if (seconds <= 0 || !IsActiveAndEnabled() || tint == to) {
        SetTint(to);
        return;
    }

    static bool isStepAdded = false;
    if (!isStepAdded) AddStep(Stage::Tweens, StepFades);
    isStepAdded = true;
    fades.push_back({.graphic = Ptr<Graphic>(this), .from = tint, .to = to, .seconds = seconds});
}

void Graphic::StepFades() {
    for (Fade& fade : fades) {
        fade.elapsed += Time::UnscaledDelta();
        const float fraction = std::min(fade.elapsed / fade.seconds, 1.0f);
        fade.graphic->SetTint(engine::Color(glm::mix(glm::vec4(fade.from), glm::vec4(fade.to), fraction)));
    }
    std::erase_if(fades, [](const Fade& fade) { return fade.elapsed >= fade.seconds; });
}

bool Graphic::Hit(glm::vec2 screenPoint) const {
    return Touchable && IsActiveAndEnabled() && IsInRect(Object(), screenPoint) &&
           !IsMaskedAt(Object(), screenPoint) && CanvasGroup::ReceivesTouches(Object());
}

}  // namespace engine
