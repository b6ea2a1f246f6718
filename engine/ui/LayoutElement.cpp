/*
 * Each setter writes both axes before it calls the hook that invalidates the layout, and
 * RequestedSize passes the fields on unchanged, so a negative one still means no request.
 */
#include "engine/ui/LayoutElement.h"

#include "engine/core/Register.h"

namespace engine {

void LayoutElement::SetMinSize(glm::vec2 size) {
    MinWidth = size.x;
    MinHeight = size.y;
    OnFieldsChanged();
}

void LayoutElement::SetPreferredSize(glm::vec2 size) {
    PreferredWidth = size.x;
    PreferredHeight = size.y;
    OnFieldsChanged();
}

LayoutSize LayoutElement::RequestedSize(int axis) const {
    if (axis == 0) return {MinWidth, PreferredWidth, FlexibleWidth};
    return {MinHeight, PreferredHeight, FlexibleHeight};
}

REGISTER_COMPONENT(LayoutElement)

}  // namespace engine
