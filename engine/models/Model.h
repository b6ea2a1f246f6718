#pragma once
#include <cstdint>
#include <map>
#include <span>

#include "engine/draw/Mesh.h"
#include "engine/models/Motion.h"

namespace engine {

class Transform;

// The nodes, meshes and motions of a glTF file (.glb), converted to the engine's left-handed coordinate
// system. Shared and immutable once loaded.
class Model {
public:
    struct Node {
        std::string name;
        int parent = -1;  // index into `nodes`, or -1; parents come before their children
        glm::vec3 position{0};
        glm::quat rotation{1, 0, 0, 0};
        glm::vec3 scale{1};

        void Place(Transform& transform) const;  // sets the local position, rotation and scale
    };
    struct MeshInstance {
        MeshRef mesh;
        std::vector<std::string> materials;  // material name of each part
        std::vector<int> joints;             // node indices of the joints, in the order of the bind matrices
        int node = -1;                       // rigid meshes: index of the node that the mesh is attached to
    };

    std::vector<Node> nodes;
    std::vector<MeshInstance> meshes;

    // Finds a motion by its name or one of its aliases. Returns null if the model has no such motion.
    std::shared_ptr<const Motion> FindMotion(std::string_view name) const;
    // Returns all motions, sorted by name. A motion with aliases is only listed once.
    std::vector<std::shared_ptr<const Motion>> Motions() const;
    // Adds a motion under its name or an alias.
    void AddMotion(const std::shared_ptr<const Motion>& motion, const std::string& name) {
        motions[name] = motion;
    }

    // Throws ContentError if the file is invalid.
    static std::shared_ptr<const Model> Read(std::span<const std::uint8_t> bytes, const std::string& name);
    // Loads a built-in model, or returns it from the cache. If the model is missing or invalid, logs an error
    // and returns null.
    static std::shared_ptr<const Model> Load(const std::string& path);
    // Starts parsing a model on another thread, because parsing a large model takes longer than a frame.
    static void Preload(const std::string& path);

private:
    std::map<std::string, std::shared_ptr<const Motion>, std::less<>> motions;  // by name and by alias
};

using ModelRef = std::shared_ptr<const Model>;

}  // namespace engine
