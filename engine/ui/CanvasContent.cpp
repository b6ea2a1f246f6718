#include "engine/ui/CanvasContent.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace engine {

const std::vector<Ptr<Graphic>>& CanvasContent::Elements(const SceneObject& root) {
    if (treeVersion != Transform::treeVersion) {
        treeVersion = Transform::treeVersion;
        elements.clear();
        Gather(root, true);
    }
    return elements;
}

void CanvasContent::Clear() {
    elements.clear();
    treeVersion = 0;
}

void CanvasContent::Gather(const SceneObject& object, bool isRoot) {
    if (!object.ActiveInHierarchy()) return;
    for (const auto& component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (auto* graphic = dynamic_cast<Graphic*>(component.Raw()))
            elements.emplace_back(graphic);
        else if (auto* canvas = dynamic_cast<Canvas*>(component.Raw());
                 canvas && !isRoot && canvas->GetOwnOrder())
            return;
    }
    for (const auto& child : object.Children()) Gather(*child, false);
}

}  // namespace engine
