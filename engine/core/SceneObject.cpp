#include "engine/core/SceneObject.h"

#include <algorithm>
#include <deque>
#include <optional>

#include "engine/core/Loop.h"
#include "engine/core/TypeInfo.h"
#include "engine/core/World.h"

namespace engine {
namespace {

struct WorldTransform {
    glm::vec3 position;
    glm::quat rotation;
    glm::vec3 scale;
};

WorldTransform WorldTransformOf(const SceneObject& object) {
    const Transform& transform = object.transform;
    return {transform.Position(), transform.Rotation(), transform.WorldScale()};
}

void SetWorldTransform(SceneObject& object, const WorldTransform& world) {
    glm::vec3 parentScale = object.Parent() ? object.Parent()->transform.WorldScale() : glm::vec3(1);
    for (int axis = 0; axis < 3; ++axis)
        if (parentScale[axis] == 0) parentScale[axis] = 1;  // avoids a division by zero
    object.transform.SetLocalScale(world.scale / parentScale);
    object.transform.SetRotation(world.rotation);
    object.transform.SetPosition(world.position);
}

}  // namespace

Ptr<SceneObject> SceneObject::New(std::string name, const Ptr<SceneObject>& parent) {
    return Make(std::move(name), parent, false);
}

Ptr<SceneObject> SceneObject::NewRect(std::string name, const Ptr<SceneObject>& parent) {
    return Make(std::move(name), parent, true);
}

Ptr<SceneObject> SceneObject::Make(std::string name, const Ptr<SceneObject>& parent, bool isRect) {
    Ptr<SceneObject> object(new SceneObject);
    object->name = std::move(name);
    if (isRect) object->transform.MakeRect();
    object->SetParent(parent);
    return object;
}

void SceneObject::SetActive(bool value) {
    if (activeSelf == value) return;
    activeSelf = value;
    UpdateActive();
}

void SceneObject::UpdateActive() {
    bool shouldBeActive = activeSelf && (parent ? parent->active : isInWorld);
    if (shouldBeActive == active) return;
    if (shouldBeActive)
        Activate();
    else
        Deactivate();
    // Layouts can skip inactive children, so activating or deactivating a child changes its parent's layout.
    if (parent) parent->transform.MarkChildrenChanged();
}

void SceneObject::Activate() {
    Ptr<SceneObject> keepAlive(this);
    active = true;
    // Hooks may add or remove components, or deactivate the object again.
    for (std::size_t i = 0; i < components.size() && active; ++i) {
        const Ptr<Component> component = components[i];
        component->Activate();
    }
    // Iterates over a copy, because hooks may add or move children.
    for (const auto& child : std::vector(children))
        if (active && child->parent.Raw() == this) child->UpdateActive();
}

void SceneObject::Deactivate() {
    Ptr<SceneObject> keepAlive(this);
    active = false;
    for (const auto& component : std::vector(components)) component->Deactivate();
    for (const auto& child : std::vector(children))
        if (!active && child->parent.Raw() == this) child->UpdateActive();
}

void SceneObject::Detach() {
    if (parent) {
        std::erase_if(parent->children, [this](const auto& c) { return c.Raw() == this; });
        parent->transform.MarkChildrenChanged();
        parent = nullptr;
    } else if (isInWorld) {
        World::RemoveRoot(*this);
    }
}

void SceneObject::SetParent(const Ptr<SceneObject>& newParent, Keep keptPlacement) {
    // A new object has no parent, but it must still be added to the world.
    const bool hasPlace = parent || isInWorld;
    if (newParent.Raw() == parent.Raw() && hasPlace) return;
    if (newParent && newParent->IsUnder(this))
        throw std::logic_error("an object can't be put under itself: " + name);

    Ptr<SceneObject> keepAlive(this);
    std::optional<WorldTransform> previousTransform;
    if (keptPlacement == Keep::WorldPlacement) previousTransform = WorldTransformOf(*this);

    Detach();
    if (newParent) {
        parent = newParent;
        newParent->children.push_back(keepAlive);
    } else {
        World::AddRoots({keepAlive});
    }
    transform.MarkResized();  // the rectangle's size may depend on the parent
    if (parent) parent->transform.MarkChildrenChanged();

    if (previousTransform) {
        SetWorldTransform(*this, *previousTransform);
        if (parent) parent->transform.MarkChildrenChanged();  // the parent's layout may override the position
    }
    UpdateActive();  // comes last, because it runs hooks
}

int SceneObject::SiblingIndex() const {
    const auto& siblings = parent ? parent->children : World::Roots();
    auto found =
        std::find_if(siblings.begin(), siblings.end(), [this](const auto& c) { return c.Raw() == this; });
    return static_cast<int>(found - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    if (!parent) return;
    Ptr<SceneObject> keepAlive(this);
    auto& siblings = parent->children;
    std::erase_if(siblings, [this](const auto& c) { return c.Raw() == this; });
    siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), keepAlive);
    parent->transform.MarkChildrenChanged();
}

bool SceneObject::IsUnder(const SceneObject* ancestor) const {
    for (const SceneObject* o = this; o; o = o->parent.Raw())
        if (o == ancestor) return true;
    return false;
}

Ptr<Component> SceneObject::AddComponent(const std::type_info& type) {
    return AddComponent(TypeInfo::Of(type));
}

Ptr<Component> SceneObject::AddComponent(const TypeInfo& type) {
    Ptr<Component> component(type.create());
    component->object = Ptr<SceneObject>(this);
    component->type = &type;
    components.push_back(component);
    if (active) component->Activate();
    return component;
}

Ptr<SceneObject> SceneObject::Find(std::string_view path) const {
    const std::size_t slash = path.find('/');
    const std::string_view firstName = path.substr(0, slash);
    std::deque<const SceneObject*> queue{this};
    while (!queue.empty()) {
        const SceneObject* object = queue.front();
        queue.pop_front();
        for (const auto& child : object->children) {
            if (child->name == firstName) {
                if (slash == path.npos) return child;
                if (Ptr<SceneObject> found = child->Find(path.substr(slash + 1))) return found;
            }
            queue.push_back(child.Raw());
        }
    }
    return nullptr;
}

// Runs OnDestroyed for this object, then for its descendants. The hooks can still access all of these
// objects.
void SceneObject::RunDestroyedHooks() {
    for (const auto& component : std::vector(components)) component->End();
    for (const auto& child : std::vector(children)) child->RunDestroyedHooks();
}

// Marks the object and its descendants as destroyed, and clears the references between them, so that their
// memory can be freed.
void SceneObject::ReleaseTree() {
    MarkDestroyed();
    auto oldChildren = std::exchange(children, {});
    for (const auto& child : oldChildren) {
        child->parent = nullptr;
        child->ReleaseTree();
    }
    for (const auto& component : std::exchange(components, {})) component->ReleaseReferences();
}

void DestroyNow(const Ptr<SceneObject>& target) {
    if (!target) return;
    Ptr<SceneObject> object = target;  // a copy, because `target` may be a field of the destroyed object
    if (object->active) {
        object->activeSelf = false;
        object->Deactivate();
    }

    object->RunDestroyedHooks();
    if (object->IsDestroyed()) return;  // a hook has already destroyed the object
    object->Detach();
    object->ReleaseTree();
}

void DestroyNow(const Ptr<Component>& target) {
    if (!target) return;
    Ptr<Component> component = target;
    component->Deactivate();  // OnDisabled may already destroy the component; End then does nothing
    component->End();
    if (component->object)
        std::erase_if(component->object->components,
                      [&](const auto& c) { return c.Raw() == component.Raw(); });
    component->ReleaseReferences();
}

}  // namespace engine
