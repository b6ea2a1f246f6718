#include "engine/core/FieldTraits.h"

namespace engine {
namespace {

BoundHandlers::Binding ReadHandler(const ContentNode& from, PrefabReader& reader) {
    if (from.List().size() < 2 || from.items.size() > 3)
        from.FailExpecting("[node, operation] or [node, operation, argument]");
    Ptr<SceneObject> node = reader.FindNode(from.items[0]);
    const std::string& operation = from.items[1].Text();
    BoundHandlers::Binding binding;
    std::string availableHandlers;
    for (const auto& component : node->Components()) {
        if ((binding.handler = component->Type().Handler(operation))) {
            binding.target = component;
            break;
        }
        availableHandlers += " " + component->Type().name + " (" + component->Type().HandlerNames() + ")";
    }
    if (!binding.target)
        from.items[1].FailExpecting("an operation of " + node->name + ":" + availableHandlers);
    if (from.items.size() == 3) {
        const ContentNode& argument = from.items[2];
        if (argument.Is(ContentNode::Kind::Number))
            binding.fixedArgument = argument.number;
        else if (argument.Is(ContentNode::Kind::Bool))
            binding.fixedArgument = argument.boolean;
        else if (argument.Find("node"))
            binding.fixedArgument = Ptr<RefCounted>(reader.FindNode(*argument.Find("node")));
        else
            binding.fixedArgument = argument.Text();
    }
    return binding;
}

}  // namespace

void ReadHandlers(const ContentNode& from, BoundHandlers& field, PrefabReader& reader) {
    field.bindings.clear();
    if (from.List().empty()) return;
    if (!from.items[0].Is(ContentNode::Kind::List)) {
        field.bindings.push_back(ReadHandler(from, reader));
        return;
    }
    for (const ContentNode& handler : from.items) field.bindings.push_back(ReadHandler(handler, reader));
}

}  // namespace engine
