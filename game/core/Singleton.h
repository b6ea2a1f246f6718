#pragma once
#include <string>

#include "engine/core/Component.h"
#include "engine/core/Prefab.h"
#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "game/core/TypeName.h"

namespace game {

// Base class of managers that are components: class XManager : public Singleton<XManager>. Instance returns
// the manager in the loaded scene. If there is none, it creates one from the prefab "Singletons/XManager",
// which survives scene changes.
template <class T>
class Singleton : public engine::Component {
public:
    static const engine::Ptr<T>& Instance() {
        if (!m_instance) m_instance = CreateInstance();
        return m_instance;
    }
    static bool IsExists() { return static_cast<bool>(m_instance); }
    void Destroy() {
        if (m_instance) engine::Destroy(m_instance->Object());
    }

    static engine::Ptr<T> CreateInstance();

protected:
    static inline engine::Ptr<T> m_instance;

    BOOST_DESCRIBE_CLASS(Singleton, (engine::Component), (), (), ())
};

template <class T>
engine::Ptr<T> Singleton<T>::CreateInstance() {
    auto found = engine::World::FindAll<T>();
    if (found.size() > 1)
        Debug::LogError(
            "[Singleton] Something went really wrong  - there should never be more than 1 singleton! "
            "Reopenning the scene might fix it.");
    else if (found.size() == 1)
        Debug::Log("[Singleton] Using instance already created: ", found[0]->Object()->name);
    if (!found.empty()) return found[0];

    const std::string name(TypeName<T>());
    const std::string path = "Singletons/" + name;
    engine::Ptr<engine::SceneObject> object = engine::Instantiate(path);
    if (!object) {
        Debug::LogError("[Singleton] The template could not be loaded: ", path);
        object = engine::SceneObject::New(name);
    }
    object->name = name;
    engine::World::KeepAcrossScenes(object);

    engine::Ptr<T> instance = object->Get<T>();
    return instance ? instance : object->AddComponent<T>();
}

}  // namespace game
