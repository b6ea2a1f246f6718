#pragma once
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Ptr.h"
#include "engine/core/Transform.h"

namespace engine {

// Determines whether SetParent preserves the local transform or the world transform of the object.
enum class Keep { LocalPlacement, WorldPlacement };

// A node of the scene tree, with a name, a transform, ordered children and components. An object without a
// parent belongs to the scene that was active when the object was created or detached from its parent. The
// object is destroyed with that scene unless it was passed to World::KeepAcrossScenes.
class SceneObject : public RefCounted {
public:
    // Creates an active object, optionally under a parent.
    static Ptr<SceneObject> New(std::string name, const Ptr<SceneObject>& parent = nullptr);
    // Creates an active object with a rectangle, for use in a UI.
    static Ptr<SceneObject> NewRect(std::string name, const Ptr<SceneObject>& parent);

    std::string name;
    std::string tag;
    int layer = 0;  // render layer, 0 to 31; see RenderLayers.h
    Transform transform{*this};

    bool ActiveSelf() const { return activeSelf; }
    bool ActiveInHierarchy() const { return active; }
    void SetActive(bool value);

    // Returns true if the object is part of the world. Prefab originals aren't, because they only exist to be
    // copied.
    bool IsInWorld() const { return parent ? parent->IsInWorld() : isInWorld; }

    const Ptr<SceneObject>& Parent() const { return parent; }
    // Without a new parent, the object becomes a root of the active scene.
    void SetParent(const Ptr<SceneObject>& newParent, Keep keptPlacement = Keep::LocalPlacement);
    const std::vector<Ptr<SceneObject>>& Children() const { return children; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);                  // the index is clamped to the valid range
    bool IsUnder(const SceneObject* ancestor) const;  // also true for the object itself

    // Components. Their types must be registered with REGISTER_COMPONENT.
    template <class T>
    Ptr<T> AddComponent() {
        return AddComponent(typeid(T)).template As<T>();
    }
    Ptr<Component> AddComponent(const std::type_info& type);
    Ptr<Component> AddComponent(const TypeInfo& type);
    const std::vector<Ptr<Component>>& Components() const { return components; }

    template <class T>
    Ptr<T> Get() const {
        for (const auto& component : components)
            if (T* found = dynamic_cast<T*>(component.Raw())) return Ptr<T>(found);
        return nullptr;
    }
    template <class T>
    std::vector<Ptr<T>> GetAll() const {
        std::vector<Ptr<T>> found;
        Collect<T>(found);
        return found;
    }
    // Search the object itself and its descendants for components of type T, depth-first.
    template <class T>
    Ptr<T> GetInChildren(bool includeInactive = false) const {
        if (!includeInactive && !active) return nullptr;
        if (Ptr<T> component = Get<T>()) return component;
        for (const auto& child : children)
            if (Ptr<T> found = child->template GetInChildren<T>(includeInactive)) return found;
        return nullptr;
    }
    template <class T>
    std::vector<Ptr<T>> GetAllInChildren(bool includeInactive = false) const {
        std::vector<Ptr<T>> found;
        CollectInChildren<T>(found, includeInactive);
        return found;
    }
    template <class T>
    Ptr<T> GetInParents() const {
        for (const SceneObject* object = this; object; object = object->parent.Raw())
            if (Ptr<T> found = object->Get<T>()) return found;
        return nullptr;
    }

    // Finds a descendant by name or by path: "Panel/Title" finds "Title" anywhere below "Panel". The search
    // is breadth-first and includes inactive objects.
    Ptr<SceneObject> Find(std::string_view path) const;

private:
    friend class Component;
    friend class Prefab;
    friend class World;
    friend void DestroyNow(const Ptr<SceneObject>& object);
    friend void DestroyNow(const Ptr<Component>& component);

    SceneObject() = default;
    static Ptr<SceneObject> Make(std::string name, const Ptr<SceneObject>& parent, bool isRect);

    template <class T>
    void Collect(std::vector<Ptr<T>>& found) const {
        for (const auto& component : components)
            if (T* c = dynamic_cast<T*>(component.Raw())) found.emplace_back(c);
    }
    template <class T>
    void CollectInChildren(std::vector<Ptr<T>>& found, bool includeInactive) const {
        if (!includeInactive && !active) return;
        Collect<T>(found);
        for (const auto& child : children) child->CollectInChildren<T>(found, includeInactive);
    }

    void UpdateActive();  // updates `active` for this object and its descendants
    void Activate();
    void Deactivate();
    void Detach();  // removes the object from its parent or, if it has none, from the world
    void RunDestroyedHooks();
    void ReleaseTree();

    Ptr<SceneObject> parent;
    std::vector<Ptr<SceneObject>> children;
    std::vector<Ptr<Component>> components;
    bool activeSelf = true;
    // True if the object is in the world, and activeSelf is true for the object and all its ancestors.
    bool active = false;
    // For objects without a parent: true if the object is part of the world. Not used for other objects.
    bool isInWorld = false;
    bool isKeptAcrossScenes = false;
};

// Destroys a component, or an object with its descendants, shortly before the current frame is drawn (see
// Stage::Destruction).
void Destroy(const Ptr<SceneObject>& object);
void Destroy(const Ptr<Component>& component);
// Destroys the object or component immediately.
void DestroyNow(const Ptr<SceneObject>& object);
void DestroyNow(const Ptr<Component>& component);

template <class T>
Ptr<T> Component::Get() const {
    return object->Get<T>();
}

}  // namespace engine
