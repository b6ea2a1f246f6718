#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/LayoutSize.h"

namespace engine {

// Overrides the size that its object requests from a layout. Fields with a negative value have no effect.
class LayoutElement : public Component, public LayoutSource {
public:
    bool GetIgnored() const { return Ignored; }  // if true, layout groups don't position the object
    glm::vec2 GetMinSize() const { return {MinWidth, MinHeight}; }
    void SetMinSize(glm::vec2 size);
    glm::vec2 GetPreferredSize() const { return {PreferredWidth, PreferredHeight}; }
    void SetPreferredSize(glm::vec2 size);

    LayoutSize RequestedSize(int axis) const override;
    int LayoutPriority() const override { return 1; }

    void OnEnabled() override { OnFieldsChanged(); }
    void OnDisabled() override { OnFieldsChanged(); }
    void OnFieldsChanged() override { transform().InvalidateLayout(); }

private:
    bool Ignored = false;
    float MinWidth = -1, MinHeight = -1;
    float PreferredWidth = -1, PreferredHeight = -1;
    float FlexibleWidth = -1, FlexibleHeight = -1;

    BOOST_DESCRIBE_CLASS(LayoutElement, (Component), (), (),
                         (Ignored, MinWidth, MinHeight, PreferredWidth, PreferredHeight, FlexibleWidth,
                          FlexibleHeight))
};

}  // namespace engine
