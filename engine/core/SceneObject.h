#pragma once
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Ptr.h"
#include "engine/core/Transform.h"

namespace engine {

enum class Keep { LocalPlacement, WorldPlacement };

// A thing in a scene: a name, a place, ordered children and components. Without a parent it belongs to the
// scene in which it was made and dies with it, unless it is marked to survive.
class SceneObject : public Referenced {
public:
    // A new active object, without a parent or under one.
    static Ptr<SceneObject> New(std::string name, const Ptr<SceneObject>& parent = nullptr);
    // The same with a rectangle, for UI.
    static Ptr<SceneObject> NewRect(std::string name, const Ptr<SceneObject>& parent);

    std::string name;
    std::string tag;
    int layer = 0;  // 0 to 31; cameras choose layers
    Transform transform{*this};

    bool ActiveSelf() const { return activeSelf; }
    bool ActiveInHierarchy() const { return active; }
    void SetActive(bool value);

    // Part of the game, or an original that is only copied.
    bool IsInWorld() const { return parent ? parent->IsInWorld() : inWorld; }

    // The tree.
    const Ptr<SceneObject>& Parent() const { return parent; }
    void SetParent(const Ptr<SceneObject>& value, Keep keep = Keep::LocalPlacement);
    const std::vector<Ptr<SceneObject>>& Children() const { return children; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);                  // clamped
    bool IsUnder(const SceneObject* ancestor) const;  // also true for the object itself

    // Components. Types are registered by REGISTER_COMPONENT.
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
    // The object itself first, then its children's trees in order.
    template <class T>
    Ptr<T> GetInChildren(bool includeInactive = false) const {
        if (!includeInactive && !active) return nullptr;
        if (Ptr<T> own = Get<T>()) return own;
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
        for (const SceneObject* o = this; o; o = o->parent.Raw())
            if (Ptr<T> found = o->Get<T>()) return found;
        return nullptr;
    }

    // A descendant by name, or by a path of names ("Panel/Title": a Title somewhere below a Panel), the
    // nearest to the top first; inactive ones included.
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

    void Refresh();  // brings the state of the tree below in line with the active flags
    void Activate();
    void Deactivate();
    void Detach();
    void EndHooks();
    void Release();

    Ptr<SceneObject> parent;
    std::vector<Ptr<SceneObject>> children;
    std::vector<Ptr<Component>> components;
    bool activeSelf = true;
    bool active = false;   // in a scene, and active up to the root
    bool inWorld = false;  // only for objects without a parent: part of a loaded scene
    bool survives = false;
    int scene = 0;
};

// Ends an object with all below it, or a component, late in this frame, before drawing.
void Destroy(const Ptr<SceneObject>& object);
void Destroy(const Ptr<Component>& component);
// Ends it within the call.
void DestroyNow(const Ptr<SceneObject>& object);
void DestroyNow(const Ptr<Component>& component);

template <class T>
Ptr<T> Component::Get() const {
    return object->Get<T>();
}

}  // namespace engine
