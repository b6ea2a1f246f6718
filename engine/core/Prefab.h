#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/SceneObject.h"

namespace engine {

// Objects that have been created from a file, but aren't part of the world yet. The destructor destroys all
// objects that haven't been added to the world.
class DetachedObjects {
public:
    DetachedObjects() = default;
    DetachedObjects(DetachedObjects&&) = default;
    DetachedObjects& operator=(DetachedObjects&&) = default;
    ~DetachedObjects();

    void Add(const Ptr<SceneObject>& object) { objects.push_back(object); }
    const Ptr<SceneObject>& operator[](std::size_t i) const { return objects[i]; }
    const std::vector<Ptr<SceneObject>>& All() const { return objects; }

private:
    std::vector<Ptr<SceneObject>> objects;
};

// Creates scene objects from content files. A node is a JSON object with these optional properties:
//   "name", "tag", "layer", "active"     properties of the scene object
//   "at"        the rectangle: an anchor, or [anchor, x, y, width, height]. The anchors are:
//               "center", "top", "bottom", "left", "right", "top-left"…: a point of the parent's rectangle
//               "wide-top", "wide-middle", "wide-bottom": stretched to the parent's width
//               "tall-left", "tall-center", "tall-right": stretched to the parent's height
//               "stretch": stretched to the parent's size; the numbers are margins: left, top, right, bottom
//               "box": x and y are the offset from the parent's top left corner, with y down
//               For all anchors except "stretch" and "box", x and y are the position of the pivot, with y up.
//               Along a stretched axis, the size is the difference from the parent's size.
//   "pivot"     [x, y] as fractions of the size, [0.5, 0.5] by default
//   "anchors"   [minX, minY, maxX, maxY] as fractions of the parent's size
//   "position", "rotation", "scale"      3D transform: angles in degrees; scale also as a single number
//   "use"       the path of a prefab to copy; the other properties of this node override those of the copy
//   "set"       { "Node": { … } }: overrides properties of other nodes of the copied prefab
//   "children"  a list of nodes
//   "Button": { … }   a component with its type name, fields and "enabled" (true by default); a list adds
//                     several components of the same type
// A reference is { "prefab": path } or the name of a node. If several nodes have the same name, the nearest
// one is used, unless a path such as "Panel/Title" selects another one. An event handler is [node, operation]
// or [node, operation, argument], where the operation is a member function of one of the node's components.
// An event can also have a list of handlers.
class Prefab {
public:
    // Return the cached original of a prefab, which is only used for making copies and never displayed. On
    // errors, Load throws a ContentError; Find logs the error and returns null.
    static Ptr<SceneObject> Load(const std::string& path);
    static Ptr<SceneObject> Find(const std::string& path);
    static bool Exists(const std::string& path);

    // Creates the objects of a scene or prefab from the text of its file, and returns the root objects.
    static DetachedObjects Read(std::string_view text, const std::string& file);

    // For tests that change the content.
    static void ClearCache();

    // Sets a function that provides the text of prefabs and scenes instead of the content folder. The
    // function returns the content of "PATH.json", or nothing if there is no such file.
    using Source = std::function<std::optional<std::string>(const std::string& path)>;
    static void SetSource(Source source);
    static std::optional<std::string> ReadSource(const std::string& path);

    // Return a new object that has no parent and isn't part of a scene yet. `Copy` also copies all
    // descendants.
    static Ptr<SceneObject> CreateEmpty();
    static Ptr<SceneObject> Copy(const SceneObject& original);
};

// Copies a prefab or an object in the world, including its descendants and their current state, and adds the
// copy to `parent` or to the active scene. References between the copied objects refer to the copies.
// OnCreated and OnEnabled run after everything has been copied, and before this function returns.
Ptr<SceneObject> Instantiate(const Ptr<SceneObject>& original, const Ptr<SceneObject>& parent = nullptr);
// Instantiates the prefab at this path. If it can't be loaded, logs the error and returns null.
Ptr<SceneObject> Instantiate(const std::string& path, const Ptr<SceneObject>& parent = nullptr);
template <class T>
Ptr<T> Instantiate(const std::string& path, const Ptr<SceneObject>& parent = nullptr) {
    Ptr<SceneObject> object = Instantiate(path, parent);
    return object ? object->Get<T>() : nullptr;
}

}  // namespace engine
