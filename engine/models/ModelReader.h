#pragma once
#include "engine/models/Model.h"

namespace tinygltf {
class Model;
struct Mesh;
struct Primitive;
}  // namespace tinygltf

namespace engine {

class GltfAccessor;

// Reads the nodes and meshes of a glTF file. The motions are read by MotionReader.
class ModelReader {
public:
    ModelReader(std::span<const std::uint8_t> bytes, const std::string& name);
    ~ModelReader();

    ModelRef Read();

private:
    void ReadNode(int fileNode, int parent);
    void ReadMesh(int fileNode);
    void ReadJoints(int skinIndex, Model::MeshInstance& instance) const;
    void ReadPart(const tinygltf::Primitive& from, Model::MeshInstance& instance) const;
    void ReadVertices(const tinygltf::Primitive& from, Model::MeshInstance& instance) const;
    void ReadSkinning(const tinygltf::Primitive& from, std::size_t jointCount,
                      std::vector<MeshVertex>& vertices) const;
    GltfAccessor ReadAttribute(const tinygltf::Primitive& from, const char* name,
                               std::size_t minComponents) const;
    // Adds the vertex indices of the triangles to `indices`, and returns how many there are. In the file,
    // they are relative to `firstVertex`.
    int ReadTriangles(int accessor, std::size_t firstVertex, const Mesh& mesh,
                      std::vector<std::uint32_t>& indices) const;
    [[noreturn]] void FailExpecting(const std::string& expected) const;

    std::string name;
    std::unique_ptr<tinygltf::Model> file;
    std::shared_ptr<Model> model = std::make_shared<Model>();
    // For each node of the file, its index in the model, or -1 if the model doesn't contain the node.
    std::vector<int> nodeIndices;
    std::vector<int> meshNodes;  // nodes with a mesh, as indices into the nodes of the file
};

}  // namespace engine
