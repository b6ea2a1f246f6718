/*
 * Implements the helpers that create, search and rearrange scene objects. The subtree functions
 * visit an object first and then call themselves for each child. The overloads of Instantiate all
 * go through the first one, which copies the template and passes on the parent's render layer.
 */
#include "game/core/ObjectUtility.h"

namespace game {
namespace Utility {

void SetParent(const ObjectPtr& parent, const ObjectPtr& child) { child->SetParent(parent); }

ObjectPtr Instantiate(const ObjectPtr& parent, const ObjectPtr& source, bool isSetLayer) {
    ObjectPtr copy = engine::Instantiate(source, parent);
    if (copy && parent && isSetLayer) SetLayerRecursively(copy, parent->layer);
    return copy;
}

ObjectPtr Instantiate(const ObjectPtr& parent, const ObjectPtr& source, glm::vec3 position,
                      glm::quat rotation) {
    // Leaves isSetLayer at its default, so the copy also gets the parent's layer.
    ObjectPtr copy = Utility::Instantiate(parent, source);
    if (copy) {
        copy->transform.SetLocalPosition(position);
        copy->transform.SetLocalRotation(rotation);
    }
    return copy;
}

ObjectPtr NewSceneObject(const ObjectPtr& parent) {
    ObjectPtr object = engine::SceneObject::New("", parent);
    if (parent) object->layer = parent->layer;
    return object;
}

void SetLayerRecursively(const ObjectPtr& root, int layer) {
    root->layer = layer;
    for (const auto& child : root->Children()) SetLayerRecursively(child, layer);
}

void SetActiveWithChildren(const ObjectPtr& parent, bool active) {
    parent->SetActive(active);
    // Loops over a copy of the list, so the iteration stays valid if switching an object adds or
    // removes children.
    for (const auto& child : std::vector(parent->Children())) SetActiveWithChildren(child, active);
}

void GetChildrenAll(const ObjectPtr& object, std::vector<ObjectPtr>& list) {
    list.push_back(object);
    for (const auto& child : object->Children()) GetChildrenAll(child, list);
}

ObjectPtr SearchSceneObjectInChildren(const ObjectPtr& root, std::string_view name, int generation) {
    if (root->name == name) return root;
    if (generation == 0) return nullptr;
    // With generation 1, the children are searched with 0: their own names are compared, but their
    // children aren't visited.
    const int childGeneration = generation > 0 ? generation - 1 : generation;  // -1 stays -1: no limit
    for (const auto& child : root->Children())
        if (auto found = SearchSceneObjectInChildren(child, name, childGeneration)) return found;
    return nullptr;
}

bool ContainsSceneObjectInChildren(const ObjectPtr& root, const ObjectPtr& target) {
    // A null root or target gives false.
    return root && target && target->IsUnder(root.Raw());
}

void IfNullGetSceneObject(ObjectPtr& object, const std::string& name) {
    if (object) return;
    // The result is stored in the caller's variable, so later calls return at the check above
    // without searching.
    object = engine::World::Find(name);
    if (!object) Debug::LogError(name, " is not found.");
}

void IfNullGetResource(ObjectPtr& object, const std::string& path) {
    if (object) return;
    object = engine::Prefab::Find(path);
    if (!object) Debug::LogError(path, " is not found.");
}

}  // namespace Utility

namespace TransformExtension {

void SetLocalScaleX(engine::Transform& transform, float x) {
    glm::vec3 scale = transform.LocalScale();
    transform.SetLocalScale({x, scale.y, scale.z});
}

void SetEulerAnglesZ(engine::Transform& transform, float z) {
    glm::vec3 angles = transform.LocalEulerAngles();
    transform.SetEulerAngles({angles.x, angles.y, z});
}

void SetParentAndReset(const engine::Ptr<engine::SceneObject>& object,
                       const engine::Ptr<engine::SceneObject>& parent) {
    // The child keeps its local transform when it changes parent, so position, rotation and scale
    // have to be reset afterwards. The quaternion lists w first, which makes it the identity
    // rotation.
    object->SetParent(parent);
    object->transform.SetLocalPosition(glm::vec3(0));
    object->transform.SetLocalRotation(glm::quat(1, 0, 0, 0));
    object->transform.SetLocalScale(1);
}

}  // namespace TransformExtension
}  // namespace game
