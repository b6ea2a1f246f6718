#include "engine/core/FieldTraits.h"

namespace engine {
namespace {

// Binds the first component of the node that has this operation.
BoundHandlers::Binding BindOperation(const SceneObject& node, const ContentNode& operation) {
    const std::string& name = operation.Text();
    std::string availableHandlers;
    for (const auto& component : node.Components()) {
        const TypeInfo& type = component->Type();
        if (const HandlerInfo* handler = type.Handler(name)) return {.target = component, .handler = handler};
        availableHandlers += " " + type.name + " (" + type.HandlerNames() + ")";
    }
    operation.FailExpecting("an operation of " + node.name + ":" + availableHandlers);
}

Argument ReadFixedArgument(const ContentNode& from, PrefabReader& reader) {
    if (from.Is(ContentNode::Kind::Number)) return from.number;
    if (from.Is(ContentNode::Kind::Bool)) return from.boolean;
    if (const ContentNode* node = from.Find("node")) return Ptr<RefCounted>(reader.FindNode(*node));
    return from.Text();
}

BoundHandlers::Binding ReadHandler(const ContentNode& from, PrefabReader& reader) {
    const std::vector<ContentNode>& parts = from.List();
    if (parts.size() != 2 && parts.size() != 3)
        from.FailExpecting("[node, operation] or [node, operation, argument]");

    const Ptr<SceneObject> node = reader.FindNode(parts[0]);
    BoundHandlers::Binding binding = BindOperation(*node, parts[1]);
    if (parts.size() == 3) binding.fixedArgument = ReadFixedArgument(parts[2], reader);
    return binding;
}

}  // namespace

void ReadHandlers(const ContentNode& from, BoundHandlers& field, PrefabReader& reader) {
    field.bindings.clear();
    if (from.List().empty()) return;

    const bool hasSeveralHandlers = from.items[0].Is(ContentNode::Kind::List);
    if (hasSeveralHandlers) {
        for (const ContentNode& handler : from.items) field.bindings.push_back(ReadHandler(handler, reader));
    } else {
        field.bindings.push_back(ReadHandler(from, reader));
    }
}

}  // namespace engine
