#include "engine/core/World.h"

#include <algorithm>
#include <map>

#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"
#include "engine/core/Prefab.h"

namespace engine {
namespace {

std::vector<Ptr<SceneObject>> roots;
std::map<std::string, int> sceneNumbers{{"", 0}};
std::string activeScene;

// Returns the ID of a scene. A scene gets the next free ID when its name is first used.
int SceneNumber(const std::string& name) {
    const int nextNumber = static_cast<int>(sceneNumbers.size());
    return sceneNumbers.try_emplace(name, nextNumber).first->second;
}

// Adds the objects of a scene file to the active scene.
void CreateObjects(const std::string& name) {
    DetachedObjects objects;
    const std::string path = "Scenes/" + name;
    try {
        const std::optional<std::string> text = Prefab::ReadSource(path);
        if (!text) throw ContentError(path + ": expected a scene file of this name");
        objects = Prefab::Read(*text, path);
    } catch (const ContentError& e) {
        LogError(e.what());
    }
    World::Enter(objects.All());
}

template <class Predicate>
void DestroyRoots(Predicate shouldDestroy) {
    for (const auto& root : std::vector(roots))
        if (shouldDestroy(*root)) DestroyNow(root);
}

}  // namespace

void World::LoadScene(const std::string& name) {
    DestroyRoots([](const SceneObject& root) { return !root.isKeptAcrossScenes; });
    activeScene = name;
    CreateObjects(name);
}

void World::AddScene(const std::string& name) {
    std::string previousScene = std::exchange(activeScene, name);
    CreateObjects(name);
    activeScene = previousScene;
}

void World::RemoveScene(const std::string& name) {
    int number = SceneNumber(name);
    DestroyRoots(
        [number](const SceneObject& root) { return root.scene == number && !root.isKeptAcrossScenes; });
}

const std::string& World::ActiveScene() { return activeScene; }

void World::KeepAcrossScenes(const Ptr<SceneObject>& object) { object->isKeptAcrossScenes = true; }
bool World::IsKeptAcrossScenes(const Ptr<SceneObject>& object) { return object->isKeptAcrossScenes; }

const std::vector<Ptr<SceneObject>>& World::Roots() { return roots; }

void World::Enter(const std::vector<Ptr<SceneObject>>& objects) {
    for (const auto& object : objects) {
        object->isInWorld = true;
        object->scene = SceneNumber(activeScene);
        roots.push_back(object);
    }
    for (const auto& object : objects) object->Refresh();
}

void World::Leave(SceneObject& root) {
    root.isInWorld = false;
    std::erase_if(roots, [&root](const auto& r) { return r.Raw() == &root; });
}

namespace {

Ptr<SceneObject> FindBelow(const Ptr<SceneObject>& object, std::string_view name, bool includeInactive) {
    if (!includeInactive && !object->ActiveInHierarchy()) return nullptr;
    if (object->name == name) return object;
    for (const auto& child : object->Children())
        if (auto found = FindBelow(child, name, includeInactive)) return found;
    return nullptr;
}

}  // namespace

Ptr<SceneObject> World::Find(std::string_view name, bool includeInactive) {
    for (const auto& root : roots)
        if (auto found = FindBelow(root, name, includeInactive)) return found;
    return nullptr;
}

void World::Clear() {
    DestroyRoots([](const SceneObject&) { return true; });
    activeScene.clear();
}

}  // namespace engine
