#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/SceneObject.h"

namespace engine {

// Objects made from a file that take no part in the game yet; those that never do end with this list.
class Originals {
public:
    Originals() = default;
    Originals(Originals&&) = default;
    Originals& operator=(Originals&&) = default;
    ~Originals();

    void Add(const Ptr<SceneObject>& object) { objects.push_back(object); }
    const Ptr<SceneObject>& operator[](std::size_t i) const { return objects[i]; }
    const std::vector<Ptr<SceneObject>>& All() const { return objects; }

private:
    std::vector<Ptr<SceneObject>> objects;
};

// Objects laid out in content files. A node is an object in braces:
//   "name", "tag", "layer", "active"     as told by their words
//   "at"        a rectangle: an anchor word, or [word, x, y, width, height]:
//               "center", "top", "bottom", "left", "right", "top-left"… one point of the parent;
//               "wide-top", "wide-middle", "wide-bottom", "tall-left", "tall-center", "tall-right": stretched
//               one way; "stretch": both ways, its numbers are the margins left, top, right, bottom; "box":
//               from the parent's top left corner, y downwards, as a picture's measures are read. x and y
//               place the pivot (y upwards); sizes along a stretched side are differences to the parent's.
//   "pivot"     [x, y] as fractions, [0.5, 0.5] by default; "anchors" [minX, minY, maxX, maxY]
//   "position", "rotation", "scale"      3D placement, angles in degrees; scale also as one number
//   "use"       the path of another prefab that this node is made from; the node's own lines are laid over it
//   "set"       { "Node": { … } }: lines laid over named nodes of the used prefab
//   "children"  a list of nodes
//   "Button": { … }   a component by its type name with its fields; several of one type as a list
// References name the nearest node of that name ("Panel/Title" where that isn't enough), or { "prefab": path
// }. Handlers are [node, operation] or [node, operation, argument], or a list of those.
class Prefab {
public:
    // The original of a prefab, made once from its file; it takes no part in the game. Errors are thrown as
    // ContentError by Load and logged by Find, which gives nothing then.
    static Ptr<SceneObject> Load(const std::string& path);
    static Ptr<SceneObject> Find(const std::string& path);
    static bool Exists(const std::string& path);

    // The roots of a scene or prefab from the text of a file, as originals.
    static Originals Read(std::string_view text, const std::string& file);

    // Forgets the originals (after tests changed the content).
    static void Clear();

    // Where content files come from: the text of "PATH.json" below the content folder, or nothing.
    using Source = std::function<std::optional<std::string>(const std::string& path)>;
    static void SetSource(Source source);
    static std::optional<std::string> ReadSource(const std::string& path);

    // An object, and a copy of a whole one, that take no part in the game yet.
    static Ptr<SceneObject> Blank();
    static Ptr<SceneObject> Copy(const SceneObject& original);
};

// A copy of an object (a prefab's original or a live one) with its run-time state, in the active scene or
// under the parent; references among what is copied point into the copy. All objects, components and fields
// are there before the first creation hook, and all hooks have run when this returns.
Ptr<SceneObject> Instantiate(const Ptr<SceneObject>& original, const Ptr<SceneObject>& parent = nullptr);
// The same of the prefab at the path; nothing, with a line in the log, when there is none.
Ptr<SceneObject> Instantiate(const std::string& path, const Ptr<SceneObject>& parent = nullptr);
template <class T>
Ptr<T> Instantiate(const std::string& path, const Ptr<SceneObject>& parent = nullptr) {
    Ptr<SceneObject> object = Instantiate(path, parent);
    return object ? object->Get<T>() : nullptr;
}

}  // namespace engine
