#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Prefab.h"
#include "engine/core/SceneObject.h"
#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "game/core/TypeName.h"

// Helper functions for scene objects, used by screens and 3D scenes. Searches are depth-first in pre-order
// and include inactive objects.
namespace game::Utility {

using ObjectPtr = engine::Ptr<engine::SceneObject>;

void SetParent(const ObjectPtr& parent, const ObjectPtr& child);  // keeps the child's local transform

// Creates an instance of the template `source` under the parent, or as a root object if the parent is null.
// If isSetLayer is true, the instance and its descendants get the parent's render layer. Returns null if the
// template is null.
ObjectPtr Instantiate(const ObjectPtr& parent, const ObjectPtr& source, bool isSetLayer = true);
ObjectPtr Instantiate(const ObjectPtr& parent, const ObjectPtr& source, glm::vec3 position,
                      glm::quat rotation);
template <class T>
engine::Ptr<T> Instantiate(const ObjectPtr& parent, const ObjectPtr& source, bool isSetLayer = true) {
    ObjectPtr copy = Utility::Instantiate(parent, source, isSetLayer);
    return copy ? copy->Get<T>() : nullptr;
}
ObjectPtr NewSceneObject(const ObjectPtr& parent);  // the object has no name and the parent's render layer

// Returns the object's component of type T. Adds one if it doesn't exist.
template <class T>
engine::Ptr<T> GetSetComponent(const ObjectPtr& object) {
    engine::Ptr<T> component = object->Get<T>();
    return component ? component : object->AddComponent<T>();
}

void SetLayerRecursively(const ObjectPtr& root, int layer);
void SetActiveWithChildren(const ObjectPtr& parent, bool active);  // includes all descendants
// Appends the object and all its descendants to the list.
void GetChildrenAll(const ObjectPtr& object, std::vector<ObjectPtr>& list);

// Returns the first object with the given name. Searches the root and `generation` levels below it, or the
// whole subtree if `generation` is -1.
ObjectPtr SearchSceneObjectInChildren(const ObjectPtr& root, std::string_view name, int generation);
bool ContainsSceneObjectInChildren(const ObjectPtr& root, const ObjectPtr& target);

template <class T>
engine::Ptr<T> SearchComponentInChildren(const ObjectPtr& root, std::string_view name) {
    for (const auto& component : root->GetAllInChildren<T>(true))
        if (component->Object()->name == name) return component;
    return nullptr;
}

// Set the first argument to the object with the given name, the prefab at the given path, or a component of
// `source`. Do nothing if it is already set. Log an error if nothing is found.
void IfNullGetSceneObject(ObjectPtr& object, const std::string& name);
void IfNullGetResource(ObjectPtr& object, const std::string& path);
template <class T>
void IfNullGetComponent(engine::Ptr<T>& component, const ObjectPtr& source) {
    if (component) return;
    component = source->Get<T>();
    if (!component) Debug::LogError(source->name, ".", TypeName<T>(), " is not found.");
}

// Enables the component at the given index and disables all others. If the index is out of range, disables
// all components.
template <class T>
void SetEnables(const std::vector<engine::Ptr<T>>& array, int index) {
    for (const auto& component : array)
        if (component) component->SetEnabled(false);
    if (index >= 0 && index < static_cast<int>(array.size()) && array[index]) array[index]->SetEnabled(true);
}

}  // namespace game::Utility

namespace game {

// A base class that gives components shortcuts to the position, rotation and scale of their object.
class TransformExtend : public engine::Component {
public:
    const engine::Ptr<engine::SceneObject>& ThisSceneObject() const { return Object(); }
    engine::Transform& ThisTransform() const { return transform(); }
    glm::vec3 ThisPosition() const { return transform().Position(); }
    void SetThisPosition(glm::vec3 position) { transform().SetPosition(position); }
    glm::quat ThisRotation() const { return transform().Rotation(); }
    void SetThisRotation(glm::quat rotation) { transform().SetRotation(rotation); }
    glm::vec3 ThisScale() const { return transform().LocalScale(); }
    void SetThisScale(glm::vec3 scale) { transform().SetLocalScale(scale); }
    glm::vec3 ThisForward() const { return transform().Forward(); }
    glm::vec3 ThisRight() const { return transform().Right(); }

    BOOST_DESCRIBE_CLASS(TransformExtend, (engine::Component), (), (), ())
};

namespace TransformExtension {

void SetLocalScaleX(engine::Transform& transform, float x);
// Sets the z angle of the world rotation, in degrees. The x and y angles are copied from the local rotation.
void SetEulerAnglesZ(engine::Transform& transform, float z);
void SetParentAndReset(const engine::Ptr<engine::SceneObject>& object,
                       const engine::Ptr<engine::SceneObject>& parent);

}  // namespace TransformExtension
}  // namespace game
