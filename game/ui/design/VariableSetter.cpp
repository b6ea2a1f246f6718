/*
 * Keeps the size of another object in step with this one. Setup records the current size, finds
 * the target from its relation to this object, and copies the chosen dimensions to it. It runs at
 * creation if the component is enabled, and then from OnLateFrame whenever the size differs from
 * the recorded one.
 */
#include "game/ui/design/VariableSetter.h"

#include "engine/core/Register.h"
#include "game/core/Debug.h"
#include "game/core/EnumNames.h"

namespace game {
namespace {

using ObjectPtr = VariableSetter::ObjectPtr;

// Returns null if the requested relative doesn't exist. The object itself never counts as its own
// sibling: in a row of three, the middle object has index 1, so its eldest and elder are both
// index 0, and its youngest and younger both index 2. For index 0, eldest and elder are null.
ObjectPtr FindTarget(VariableSetter::TargetType target, const ObjectPtr& targetObject,
                     const ObjectPtr& baseObject) {
    using Target = VariableSetter::TargetType;
    const auto& children = baseObject->Children();
    const ObjectPtr& parent = baseObject->Parent();
    const int siblingCount = parent ? static_cast<int>(parent->Children().size()) : 0;
    const int baseIndex = parent ? baseObject->SiblingIndex() : 0;
    auto sibling = [&](int index) { return parent->Children()[static_cast<std::size_t>(index)]; };
    // Without a parent, the index and the count are both 0, so both flags are false. The sibling
    // lambda dereferences the parent, so it may only be called after checking one of them.
    const bool hasElder = baseIndex > 0, hasYounger = baseIndex < siblingCount - 1;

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
            return hasElder ? sibling(0) : nullptr;
        case Target::Brother_Youngest:
            return hasYounger ? sibling(siblingCount - 1) : nullptr;
        case Target::Brother_Elder:
            return hasElder ? sibling(baseIndex - 1) : nullptr;
        case Target::Brother_Younger:
            return hasYounger ? sibling(baseIndex + 1) : nullptr;
        default:
            return nullptr;
    }
}

// Along a stretched axis the two anchors differ. CopyParameter refuses to copy along such an axis.
bool IsStretched(const ObjectPtr& object, int axis) {
    return object->transform.AnchorMin()[axis] != object->transform.AnchorMax()[axis];
}

std::string NameOf(const ObjectPtr& object) { return object ? object->name : "null"; }

}  // namespace

ObjectPtr VariableSetter::GetTargetObject(TargetType target, const ObjectPtr& targetObject,
                                          const ObjectPtr& baseObject) {
    ObjectPtr found = FindTarget(target, targetObject, baseObject);
    // Non means that no target is wanted, so finding nothing is an error only for the other types.
    if (!found && target != TargetType::Non)
        Debug::LogError("not found target! target=", EnumName(target), " targetObject=", NameOf(targetObject),
                        " baseObject=", NameOf(baseObject));
    return found;
}

void VariableSetter::CopyParameter(ParameterType parameter, const ObjectPtr& from, const ObjectPtr& to) {
    const bool copiesWidth = parameter == ParameterType::Rect_Width || parameter == ParameterType::Rect_Size;
    const bool copiesHeight =
        parameter == ParameterType::Rect_Height || parameter == ParameterType::Rect_Size;
    auto isStretched = [&](int axis) { return IsStretched(from, axis) || IsStretched(to, axis); };
    // One stretched axis on either object cancels the whole copy. With Rect_Size, a stretched
    // width therefore also prevents copying the height.
    if ((copiesWidth && isStretched(0)) || (copiesHeight && isStretched(1))) return;

    const glm::vec2 sourceSize = from->transform.SizeDelta();
    // Starts from the target's own size to preserve the dimension that isn't copied. Copying
    // Rect_Width from 300 x 80 to 200 x 50 gives 300 x 50.
    glm::vec2 size = to->transform.SizeDelta();
    if (copiesWidth) size.x = sourceSize.x;
    if (copiesHeight) size.y = sourceSize.y;
    to->transform.SetSizeDelta(size);
}

void VariableSetter::Setup() {
    // Recorded even if no target is found or nothing is copied. Otherwise, OnLateFrame would
    // repeat the attempt, and the error message, on each call.
    copiedSize = transform().Size();
    if (ObjectPtr target = GetTargetObject(Target, TargetObject, Object()))
        CopyParameter(Parameter, Object(), target);
}

void VariableSetter::OnCreated() {
    // If the component is disabled at this point, copiedSize stays zero, so the first OnLateFrame
    // that sees another size performs the copy.
    if (IsEnabled()) Setup();
}

void VariableSetter::OnLateFrame() {
    if (transform().Size() != copiedSize) Setup();
}

REGISTER_COMPONENT(VariableSetter)

}  // namespace game
