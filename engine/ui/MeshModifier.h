#pragma once
#include "engine/ui/Graphic.h"
#include "engine/ui/UiMesh.h"

namespace engine {

// Base class of effects such as shadows and gradients. They modify the mesh of the graphic on the same object
// whenever it is rebuilt, in the order of the components.
class MeshModifier : public Component {
public:
    virtual void Modify(UiMesh& mesh) = 0;

    void OnEnabled() override { Refresh(); }
    void OnDisabled() override { Refresh(); }
    void OnFieldsChanged() override { Refresh(); }
    // Call this after changing a field, so that the graphic is drawn again.
    void Refresh() {
        if (Ptr<Graphic> graphic = Get<Graphic>()) graphic->InvalidateMesh();
    }

    BOOST_DESCRIBE_CLASS(MeshModifier, (Component), (), (), ())
};

}  // namespace engine
