#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/SceneObject.h"

namespace engine {

// All objects of the current scene, and those kept across scenes. Scenes are content files in the folder
// "Scenes".
class World {
public:
    // Destroys all objects that aren't kept across scenes, then loads this scene: creates its objects and
    // runs their OnCreated hooks. If its file can't be read, logs the error and leaves the scene empty.
    static void LoadScene(const std::string& name);
    static const std::string& ActiveScene();  // the name of the current scene

    // Prevents an object without a parent from being destroyed when the scene changes.
    static void KeepAcrossScenes(const Ptr<SceneObject>& object);
    static bool IsKeptAcrossScenes(const Ptr<SceneObject>& object);

    // Objects without a parent, in the order they were added to the world.
    static const std::vector<Ptr<SceneObject>>& Roots();

    // Find objects or components. Inactive objects are skipped by default.
    static Ptr<SceneObject> Find(std::string_view name, bool includeInactive = false);
    template <class T>
    static std::vector<Ptr<T>> FindAll(bool includeInactive = false) {
        std::vector<Ptr<T>> found;
        for (const auto& root : Roots()) root->CollectInChildren<T>(found, includeInactive);
        return found;
    }
    template <class T>
    static Ptr<T> FindFirst(bool includeInactive = false) {
        for (const auto& root : Roots())
            if (Ptr<T> found = root->GetInChildren<T>(includeInactive)) return found;
        return nullptr;
    }

    // Destroys all objects, including those kept across scenes. For tests, and for the end of the program.
    static void Clear();

    // Adds objects without a parent. OnCreated and OnEnabled of their components run after all of the objects
    // have been added.
    static void AddRoots(const std::vector<Ptr<SceneObject>>& objects);

private:
    friend class SceneObject;
    static void RemoveRoot(SceneObject& root);
};

}  // namespace engine
