#pragma once
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>
#include <vector>

#include "engine/core/Component.h"

// Run-time type information for components: the name, fields and member functions of each type.
// REGISTER_COMPONENT (Register.h) creates it. It is used to read and copy prefabs, to call event handlers and
// to play animation clips.
namespace engine {

class ContentNode;
class ReferenceResolver;
class CopyMap;

// An argument for an event handler that is bound by name in a content file.
using Argument = std::variant<std::monostate, bool, double, std::string, glm::vec2, Ptr<RefCounted>>;

// Functions that read, copy, release and animate fields of one C++ type.
struct FieldType {
    void (*read)(const ContentNode& content, void* field, ReferenceResolver& resolver);
    void (*copy)(const void* from, void* to, const CopyMap& map);
    void (*release)(void* field);  // clears references in the field; null if the type has none
    // Number of values that animation clips can control: 3 for a position, 4 for a colour, 1 for a bool. 0 if
    // the type can't be animated.
    int channelCount;
    double (*get)(const void* field, int channel);
    void (*set)(void* field, int channel, double value);
};

struct FieldInfo {
    std::string_view name;
    const FieldType* type;
    void* (*address)(Component& component);  // returns the address of the field in this component
};

// A member function of a component that event handlers in content files can call by name.
struct OperationInfo {
    std::string_view name;
    void (*invoke)(Component& component, std::span<const Argument> arguments);
};

struct TypeInfo {
    std::string name;  // without namespaces
    const std::type_info* cppType;
    Component* (*create)();
    bool overridesOnFrame, overridesOnLateFrame, overridesOnFirstFrame;
    std::vector<FieldInfo> fields;
    std::vector<OperationInfo> operations;

    // Return the field or operation with this name, or null if there is none.
    const FieldInfo* Field(std::string_view fieldName) const;
    const OperationInfo* Operation(std::string_view operationName) const;
    // Return comma-separated lists, for error messages.
    std::string FieldNames() const;
    std::string OperationNames() const;

    static const TypeInfo* Named(std::string_view name);    // null if no registered type has this name
    static const TypeInfo& Of(const std::type_info& type);  // throws if the type is not registered
    static std::vector<const TypeInfo*> All();
};

// Registers a component type during static initialization (see REGISTER_COMPONENT).
struct TypeRegistration {
    explicit TypeRegistration(TypeInfo info);
};

}  // namespace engine
