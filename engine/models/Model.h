#pragma once
#include <cstdint>
#include <map>
#include <span>

#include "engine/draw/Mesh.h"
#include "engine/models/Motion.h"

namespace engine {

// What a glTF file (.glb) holds, turned into the engine's left-handed space: nodes, bodies that are
// moved by them, and motions. Shared and never changed, like everything that was loaded.
class Model {
public:
    struct Node {
        std::string name;
        int parent = -1;  // its place in the list, before its children
        glm::vec3 position{0};
        glm::quat rotation{1, 0, 0, 0};
        glm::vec3 scale{1};
    };
    struct Body {
        MeshRef mesh;
        std::vector<std::string> materials;  // a name for each part of the mesh
        std::vector<int> joints;             // the nodes that move it, in the order of its bind matrices
        int node = -1;                       // or the one that it stands on as it is
    };

    std::vector<Node> nodes;
    std::vector<Body> bodies;

    // By its name or one of its further names; nothing when there is none.
    std::shared_ptr<const Motion> FindMotion(std::string_view name) const;
    std::vector<std::shared_ptr<const Motion>> Motions() const;  // each once, by name
    void Add(const std::shared_ptr<const Motion>& motion, const std::string& name) { motions[name] = motion; }

    // Errors are thrown as ContentError.
    static std::shared_ptr<const Model> Read(std::span<const std::uint8_t> bytes, const std::string& name);
    // The built-in resource, read once; nothing, with a line in the log, when it is missing or wrong.
    static std::shared_ptr<const Model> Load(const std::string& path);
    // Reads it beside the game, for who needs it soon: large ones take longer than a frame.
    static void ReadAhead(const std::string& path);

private:
    std::map<std::string, std::shared_ptr<const Motion>, std::less<>> motions;
};

using ModelRef = std::shared_ptr<const Model>;

}  // namespace engine
