#pragma once
#include "engine/ui/Graphic.h"
#include "engine/ui/UiMesh.h"

namespace engine {

// Changes what the graphic on its object looks like, each time that is made anew: shadows, gradients.
// Several work one after the other.
class MeshModifier : public Component {
public:
    virtual void Modify(UiMesh& mesh) = 0;

    void OnEnabled() override { Refresh(); }
    void OnDisabled() override { Refresh(); }
    void OnFieldsChanged() override { Refresh(); }
    void Refresh() {
        if (Ptr<Graphic> graphic = Get<Graphic>()) graphic->Redraw();
    }

    BOOST_DESCRIBE_CLASS(MeshModifier, (Component), (), (), ())
};

}  // namespace engine
