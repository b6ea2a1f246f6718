/*
 * Turns the handler lists of content files into the bindings that an event later invokes.
 * ReadHandlers separates the handlers; for each one the resolver finds the node, whose components
 * are then searched for the named operation. Unknown operations therefore fail while the content
 * is read, not when the event is raised.
 */
#include "engine/core/FieldTraits.h"

namespace engine {
namespace {

// Binds the first component of the node that has this operation.
BoundHandlers::Binding BindOperation(const SceneObject& node, const ContentNode& operation) {
    const std::string& name = operation.Text();
    std::string availableOperations;
    for (const auto& component : node.Components()) {
        const TypeInfo& type = component->Type();
        if (const OperationInfo* found = type.Operation(name))
            return {.target = component, .operation = found};
        availableOperations += " " + type.name + " (" + type.OperationNames() + ")";
    }
    operation.FailExpecting("an operation of " + node.name + ":" + availableOperations);
}

// Anything other than a number, a Boolean or an object with a "node" key must be text, otherwise
// Text() throws.
Argument ReadFixedArgument(const ContentNode& content, ReferenceResolver& resolver) {
    if (content.Is(ContentNode::Kind::Number)) return content.number;
    if (content.Is(ContentNode::Kind::Bool)) return content.boolean;
    if (const ContentNode* node = content.Find("node")) return Ptr<RefCounted>(resolver.FindNode(*node));
    return content.Text();
}

BoundHandlers::Binding ReadHandler(const ContentNode& content, ReferenceResolver& resolver) {
    const std::vector<ContentNode>& parts = content.List();
    if (parts.size() != 2 && parts.size() != 3)
        content.FailExpecting("[node, operation] or [node, operation, argument]");

    const Ptr<SceneObject> node = resolver.FindNode(parts[0]);
    BoundHandlers::Binding binding = BindOperation(*node, parts[1]);
    // With only two parts the fixed argument stays empty, so InvokeBound passes on the event's own
    // arguments.
    if (parts.size() == 3) binding.fixedArgument = ReadFixedArgument(parts[2], resolver);
    return binding;
}

}  // namespace

void ReadHandlers(const ContentNode& content, BoundHandlers& field, ReferenceResolver& resolver) {
    field.bindings.clear();
    if (content.List().empty()) return;

    // The first item decides for the whole list: ["Door", "Open"] is one handler, [["Door",
    // "Open"], ["Lamp", "Hide"]] is two.
    const bool hasSeveralHandlers = content.items[0].Is(ContentNode::Kind::List);
    if (hasSeveralHandlers) {
        for (const ContentNode& handler : content.items)
            field.bindings.push_back(ReadHandler(handler, resolver));
    } else {
        field.bindings.push_back(ReadHandler(content, resolver));
    }
}

}  // namespace engine
