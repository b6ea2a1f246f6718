#include "game/ui/design/VariableSetter.h"

#include "engine/core/Register.h"
#include "game/core/Debug.h"
#include "game/core/EnumNames.h"

namespace game {
namespace {

using ObjectPtr = VariableSetter::ObjectPtr;

ObjectPtr FindTarget(VariableSetter::TargetType target, const ObjectPtr& targetObject,
                     const ObjectPtr& baseObject) {
    using Target = VariableSetter::TargetType;
    const auto& children = baseObject->Children();
    const ObjectPtr& parent = baseObject->Parent();
    int count = parent ? static_cast<int>(parent->Children().size()) : 0;
    int ownIndex = parent ? baseObject->SiblingIndex() : 0;
    auto sibling = [&](int index) { return parent->Children()[static_cast<std::size_t>(index)]; };
    switch (target) {
        case Target::Reference:
            return targetObject;
        case Target::Parent:
            return parent;
        case Target::Child_First:
            return children.empty() ? nullptr : children.front();
        case Target::Child_Last:
            return children.empty() ? nullptr : children.back();
        case Target::Brother_Eldest:
            return ownIndex > 0 ? sibling(0) : nullptr;
        case Target::Brother_Youngest:
            return ownIndex < count - 1 ? sibling(count - 1) : nullptr;
        case Target::Brother_Elder:
            return ownIndex > 0 ? sibling(ownIndex - 1) : nullptr;
        case Target::Brother_Younger:
            return ownIndex < count - 1 ? sibling(ownIndex + 1) : nullptr;
        default:
            return nullptr;
    }
}

bool IsStretched(const ObjectPtr& object, int axis) {
    return object->transform.AnchorMin()[axis] != object->transform.AnchorMax()[axis];
}

std::string NameOf(const ObjectPtr& object) { return object ? object->name : "null"; }

}  // namespace

ObjectPtr VariableSetter::GetTargetObject(TargetType target, const ObjectPtr& targetObject,
                                          const ObjectPtr& baseObject) {
    ObjectPtr found = FindTarget(target, targetObject, baseObject);
    if (!found && target != TargetType::Non)
        Debug::LogError("not found target! target=", EnumName(target), " targetObject=", NameOf(targetObject),
                        " baseObject=", NameOf(baseObject));
    return found;
}

void VariableSetter::CopyParameter(ParameterType parameter, const ObjectPtr& from, const ObjectPtr& to) {
    bool width = parameter == ParameterType::Rect_Width || parameter == ParameterType::Rect_Size;
    bool height = parameter == ParameterType::Rect_Height || parameter == ParameterType::Rect_Size;
    for (int axis = 0; axis < 2; ++axis)
        if ((axis == 0 ? width : height) && (IsStretched(from, axis) || IsStretched(to, axis))) return;
    glm::vec2 size = to->transform.SizeDelta(), sourceSize = from->transform.SizeDelta();
    to->transform.SetSizeDelta({width ? sourceSize.x : size.x, height ? sourceSize.y : size.y});
}

void VariableSetter::Setup() {
    copiedSize = transform().Size();
    if (ObjectPtr target = GetTargetObject(Target, TargetObject, Object()))
        CopyParameter(Parameter, Object(), target);
}

void VariableSetter::OnCreated() {
    if (IsEnabled()) Setup();
}

void VariableSetter::OnLateFrame() {
    if (transform().Size() != copiedSize) Setup();
}

REGISTER_COMPONENT(VariableSetter)

}  // namespace game
