#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/SceneObject.h"

namespace engine {

// All objects that are part of the game now, by the scenes they came with. A scene is the content file
// "Scenes/NAME"; loading one creates its objects and runs their creation hooks before the call returns.
class World {
public:
    // Ends every object of the loaded scenes that is not marked to survive, then loads this one. A file that
    // can't be read is logged and leaves an empty scene of that name.
    static void LoadScene(const std::string& name);
    static void AddScene(const std::string& name);     // beside the loaded ones
    static void RemoveScene(const std::string& name);  // with its objects
    static const std::string& ActiveScene();           // the last one loaded by LoadScene

    // An object without a parent that outlives scene changes.
    static void KeepAcrossScenes(const Ptr<SceneObject>& object);
    static bool IsKeptAcrossScenes(const Ptr<SceneObject>& object);

    // Objects without a parent, in the order of their making.
    static const std::vector<Ptr<SceneObject>>& Roots();

    // Searches; inactive objects only when asked for.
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

    // Ends everything, surviving objects too: for tests and for the program's end.
    static void Clear();

    // Objects without a parent become part of the active scene: all are there before the first hook runs.
    static void Enter(const std::vector<Ptr<SceneObject>>& objects);

private:
    friend class SceneObject;
    static void Leave(SceneObject& root);
};

}  // namespace engine
