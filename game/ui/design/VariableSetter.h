#pragma once
#include <boost/describe/enum.hpp>

#include "engine/core/Component.h"

namespace game {

// Whenever the object with this component changes its size, copies the width, the height or both to another
// object, such as a sibling, the parent or a child.
class VariableSetter : public engine::Component {
public:
    // "Brothers" are siblings, from the eldest (first) to the youngest (last). The elder is the previous
    // sibling of this object, the younger the next one.
    enum class TargetType {
        Non = 0,
        Reference = 100,
        Parent = 1000,
        Child_First = 2000,
        Child_Last = 2001,
        Brother_Eldest = 3000,
        Brother_Youngest = 3001,
        Brother_Elder = 3002,
        Brother_Younger = 3003,
    };
    enum class ParameterType { Non = 0, Rect_Width = 1001, Rect_Height = 1002, Rect_Size = 1003 };
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    TargetType Target = TargetType::Non;
    ObjectPtr TargetObject;
    ParameterType Parameter = ParameterType::Non;

    void Setup();
    static ObjectPtr GetTargetObject(TargetType target, const ObjectPtr& targetObject,
                                     const ObjectPtr& baseObject);
    static void CopyParameter(ParameterType parameter, const ObjectPtr& from, const ObjectPtr& to);

    void OnCreated() override;
    void OnLateFrame() override;

private:
    glm::vec2 copiedSize{0};

    BOOST_DESCRIBE_NESTED_ENUM(TargetType, Non, Reference, Parent, Child_First, Child_Last, Brother_Eldest,
                               Brother_Youngest, Brother_Elder, Brother_Younger)
    BOOST_DESCRIBE_NESTED_ENUM(ParameterType, Non, Rect_Width, Rect_Height, Rect_Size)
    BOOST_DESCRIBE_CLASS(VariableSetter, (engine::Component), (Target, TargetObject, Parameter), (), ())
};

}  // namespace game
