#include "engine/core/World.h"

#include <algorithm>
#include <map>

#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"
#include "engine/core/Prefab.h"

namespace engine {
namespace {

std::vector<Ptr<SceneObject>> roots;
std::map<std::string, int> sceneIds{{"", 0}};
std::string activeScene;

// A scene gets the next free ID when its name is first used.
int SceneIdOf(const std::string& name) {
    const int nextId = static_cast<int>(sceneIds.size());
    return sceneIds.try_emplace(name, nextId).first->second;
}

// Adds the objects of a scene file to the active scene.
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
    World::AddRoots(objects.All());
}

template <class Predicate>
void DestroyRoots(Predicate shouldDestroy) {
    for (const auto& root : std::vector(roots))
        if (shouldDestroy(*root)) DestroyNow(root);
}

// Searches the object itself and its descendants, depth-first.
Ptr<SceneObject> FindInSubtree(const Ptr<SceneObject>& object, std::string_view name, bool includeInactive) {
    if (!includeInactive && !object->ActiveInHierarchy()) return nullptr;
    if (object->name == name) return object;
    for (const auto& child : object->Children())
        if (auto found = FindInSubtree(child, name, includeInactive)) return found;
    return nullptr;
}

}  // namespace

void World::LoadScene(const std::string& name) {
    DestroyRoots([](const SceneObject& root) { return !root.isKeptAcrossScenes; });
    activeScene = name;
    CreateSceneObjects(name);
}

void World::AddScene(const std::string& name) {
    // The new objects are added to the active scene, so this scene is active while it is being loaded.
    std::string previousScene = std::exchange(activeScene, name);
    CreateSceneObjects(name);
    activeScene = previousScene;
}

void World::RemoveScene(const std::string& name) {
    const int sceneId = SceneIdOf(name);
    DestroyRoots(
        [sceneId](const SceneObject& root) { return root.sceneId == sceneId && !root.isKeptAcrossScenes; });
}

const std::string& World::ActiveScene() { return activeScene; }

void World::KeepAcrossScenes(const Ptr<SceneObject>& object) { object->isKeptAcrossScenes = true; }
bool World::IsKeptAcrossScenes(const Ptr<SceneObject>& object) { return object->isKeptAcrossScenes; }

const std::vector<Ptr<SceneObject>>& World::Roots() { return roots; }

void World::AddRoots(const std::vector<Ptr<SceneObject>>& objects) {
    for (const auto& object : objects) {
        object->isInWorld = true;
        object->sceneId = SceneIdOf(activeScene);
        roots.push_back(object);
    }
    for (const auto& object : objects) object->UpdateActive();
}

void World::RemoveRoot(SceneObject& root) {
    root.isInWorld = false;
    std::erase_if(roots, [&root](const auto& r) { return r.Raw() == &root; });
}

Ptr<SceneObject> World::Find(std::string_view name, bool includeInactive) {
    for (const auto& root : roots)
        if (auto found = FindInSubtree(root, name, includeInactive)) return found;
    return nullptr;
}

void World::Clear() {
    DestroyRoots([](const SceneObject&) { return true; });
    activeScene.clear();
}

}  // namespace engine
