#pragma once
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>
#include <vector>

#include "engine/core/Component.h"

// What the engine knows of a component type by name: its described fields and operations. Made once from the
// type's description by REGISTER_COMPONENT (Register.h); serves prefabs, copies, handlers and clips.
namespace engine {

class ContentNode;
class PrefabReader;
class CopyMap;

// A value on its way to a handler that is bound by name.
using Argument = std::variant<std::monostate, bool, double, std::string, glm::vec2, Ptr<Referenced>>;

// How to treat one kind of field.
struct FieldType {
    void (*read)(const ContentNode& from, void* field, PrefabReader& reader);
    void (*copy)(const void* from, void* to, const CopyMap& map);
    void (*release)(void* field);  // lets go of references; null where there are none
    // Numbers that clips can animate: positions, colours, switches. 0 for other kinds.
    int channels;
    double (*get)(const void* field, int channel);
    void (*set)(void* field, int channel, double value);
};

struct FieldInfo {
    std::string_view name;
    const FieldType* type;
    void* (*address)(Component& component);
};

struct HandlerInfo {
    std::string_view name;
    void (*invoke)(Component& component, std::span<const Argument> arguments);
};

struct TypeInfo {
    std::string name;  // without namespaces
    const std::type_info* type;
    Component* (*create)();
    bool hasFrame, hasLateFrame, hasFirstFrame;
    std::vector<FieldInfo> fields;
    std::vector<HandlerInfo> handlers;

    const FieldInfo* Field(std::string_view field) const;
    const HandlerInfo* Handler(std::string_view handler) const;
    std::string FieldNames() const;
    std::string HandlerNames() const;

    static const TypeInfo* Named(std::string_view name);
    static const TypeInfo& Of(const std::type_info& type);  // throws when the type is not registered
    static std::vector<const TypeInfo*> All();
};

struct TypeRegistration {
    explicit TypeRegistration(TypeInfo info);
};

}  // namespace engine
