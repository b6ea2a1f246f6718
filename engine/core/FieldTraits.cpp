#include "engine/core/FieldTraits.h"

namespace engine {
namespace {

BoundHandlers::Bound ReadHandler(const ContentNode& from, PrefabReader& reader) {
    if (from.List().size() < 2 || from.items.size() > 3)
        from.FailExpecting("[node, operation] or [node, operation, argument]");
    Ptr<SceneObject> node = reader.FindNode(from.items[0]);
    const std::string& operation = from.items[1].Text();
    BoundHandlers::Bound bound;
    std::string known;
    for (const auto& component : node->Components()) {
        if ((bound.handler = component->Type().Handler(operation))) {
            bound.target = component;
            break;
        }
        known += " " + component->Type().name + " (" + component->Type().HandlerNames() + ")";
    }
    if (!bound.target) from.items[1].FailExpecting("an operation of " + node->name + ":" + known);
    if (from.items.size() == 3) {
        const ContentNode& argument = from.items[2];
        if (argument.Is(ContentNode::Kind::Number))
            bound.fixed = argument.number;
        else if (argument.Is(ContentNode::Kind::Bool))
            bound.fixed = argument.truth;
        else if (argument.Find("node"))
            bound.fixed = Ptr<RefCounted>(reader.FindNode(*argument.Find("node")));
        else
            bound.fixed = argument.Text();
    }
    return bound;
}

}  // namespace

void ReadHandlers(const ContentNode& from, BoundHandlers& field, PrefabReader& reader) {
    field.bound.clear();
    if (from.List().empty()) return;
    if (!from.items[0].Is(ContentNode::Kind::List)) {
        field.bound.push_back(ReadHandler(from, reader));
        return;
    }
    for (const ContentNode& handler : from.items) field.bound.push_back(ReadHandler(handler, reader));
}

}  // namespace engine
