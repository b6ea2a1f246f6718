/*
 * Holds the root objects of the world, through which all other objects are reached. LoadScene
 * destroys the roots that aren't kept, reads the scene file into detached objects and passes these
 * to AddRoots, which makes them part of the world and activates them.
 */
#include "engine/core/World.h"

#include <algorithm>

#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"
#include "engine/core/Prefab.h"

namespace engine {
namespace {

std::vector<Ptr<SceneObject>> roots;
std::string activeScene;

// Adds the objects of a scene file to the world.
void CreateSceneObjects(const std::string& sceneName) {
    DetachedObjects objects;
    const std::string path = "Scenes/" + sceneName;
    try {
        const std::optional<std::string> text = Prefab::ReadSource(path);
        if (!text) throw ContentError(path + ": expected a scene file of this name");
        objects = Prefab::Read(*text, path);
    } catch (const ContentError& e) {
        LogError(e.what());
    }
    // After an error, `objects` is still empty, so this adds nothing.
    World::AddRoots(objects.All());
}

template <class Predicate>
void DestroyRoots(Predicate shouldDestroy) {
    // Loops over a copy, because destroying an object can change `roots`.
    for (const auto& root : std::vector(roots))
        if (shouldDestroy(*root)) DestroyNow(root);
}

// Searches the object itself and its descendants, depth-first.
Ptr<SceneObject> FindInSubtree(const Ptr<SceneObject>& object, std::string_view name, bool includeInactive) {
    // An inactive object also hides its descendants from the search.
    if (!includeInactive && !object->ActiveInHierarchy()) return nullptr;
    if (object->name == name) return object;
    for (const auto& child : object->Children())
        if (auto found = FindInSubtree(child, name, includeInactive)) return found;
    return nullptr;
}

}  // namespace

void World::LoadScene(const std::string& name) {
    DestroyRoots([](const SceneObject& root) { return !root.isKeptAcrossScenes; });
    // Set before the objects are created, so that their hooks already see the new name.
    activeScene = name;
    CreateSceneObjects(name);
}

const std::string& World::ActiveScene() { return activeScene; }

// LoadScene checks this flag on roots only, so it has no effect there on an object with a parent.
void World::KeepAcrossScenes(const Ptr<SceneObject>& object) { object->isKeptAcrossScenes = true; }
bool World::IsKeptAcrossScenes(const Ptr<SceneObject>& object) { return object->isKeptAcrossScenes; }

const std::vector<Ptr<SceneObject>>& World::Roots() { return roots; }

void World::AddRoots(const std::vector<Ptr<SceneObject>>& objects) {
    for (const auto& object : objects) {
        object->isInWorld = true;
        roots.push_back(object);
    }
    // A separate loop, so a hook that calls Find can reach all the new objects, whatever their
    // order.
    for (const auto& object : objects) object->UpdateActive();
}

void World::RemoveRoot(SceneObject& root) {
    // Comes before the removal, which may release the last reference to the object.
    root.isInWorld = false;
    std::erase_if(roots, [&root](const auto& r) { return r.Raw() == &root; });
}

Ptr<SceneObject> World::Find(std::string_view name, bool includeInactive) {
    // The first match wins: a descendant of an earlier root comes before a later root of the same
    // name.
    for (const auto& root : roots)
        if (auto found = FindInSubtree(root, name, includeInactive)) return found;
    return nullptr;
}

void World::Clear() {
    DestroyRoots([](const SceneObject&) { return true; });
    activeScene.clear();
}

}  // namespace engine
