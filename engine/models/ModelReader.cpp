/*
 * Builds a Model from the bytes of a binary glTF file. The constructor parses them, and Read then
 * walks the scenes to fill the node list, reads the meshes that the walk noted, and hands over to
 * MotionReader. This order matters, because joints and motions refer to nodes of the file, which
 * nodeIndices translates to nodes of the model. Invalid content ends in a ContentError that starts
 * with the name given to the constructor.
 */
#include "engine/models/ModelReader.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "engine/core/ContentNode.h"
#include "engine/models/GltfAccessor.h"
#include "engine/models/MotionReader.h"

namespace engine {
namespace {

// Converts the transform of a node to the engine's left-handed coordinate system.
void ReadPlacement(const tinygltf::Node& from, Model::Node& node) {
    // A list that is absent from the file is empty, so the node keeps its default. Mirroring the x
    // axis turns (1, 2, 3) into (-1, 2, 3).
    if (from.translation.size() == 3)
        node.position = {-from.translation[0], from.translation[1], from.translation[2]};
    // glTF stores x, y, z, w, while this constructor takes w first. Mirroring the x axis keeps the
    // x component and negates y and z.
    if (from.rotation.size() == 4)
        node.rotation =
            glm::quat(static_cast<float>(from.rotation[3]), static_cast<float>(from.rotation[0]),
                      -static_cast<float>(from.rotation[1]), -static_cast<float>(from.rotation[2]));
    if (from.scale.size() == 3) node.scale = {from.scale[0], from.scale[1], from.scale[2]};
}

}  // namespace

ModelReader::ModelReader(std::span<const std::uint8_t> bytes, const std::string& name)
    : name(name), file(std::make_unique<tinygltf::Model>()) {
    std::string error, warning;
    const bool isValid = tinygltf::TinyGLTF().LoadBinaryFromMemory(file.get(), &error, &warning, bytes.data(),
                                                                   static_cast<unsigned>(bytes.size()));
    if (!isValid) FailExpecting("a glTF file: " + error);
}

// Defined here because the header only forward declares tinygltf::Model, and the unique_ptr needs
// the complete type to delete it.
ModelReader::~ModelReader() = default;

void ModelReader::FailExpecting(const std::string& expected) const {
    throw ContentError(name + ": expected " + expected);
}

ModelRef ModelReader::Read() {
    try {
        // Starts with no node in the model; ReadNode fills in the entries of those it adds.
        nodeIndices.assign(file->nodes.size(), -1);
        for (const tinygltf::Scene& scene : file->scenes)
            for (int node : scene.nodes) ReadNode(node, -1);
        // Waits until all scenes are walked, because the joints of a skin may come later in the
        // tree than the mesh.
        for (int node : meshNodes) ReadMesh(node);
        MotionReader(*file, nodeIndices, *model).Read();
    } catch (const std::out_of_range& error) {
        FailExpecting(std::string("valid indices and values: ") + error.what());
    }
    return model;
}

void ModelReader::ReadNode(int fileNode, int parent) {
    const tinygltf::Node& from = file->nodes.at(fileNode);
    const bool isSkinnedMesh = from.skin >= 0;
    // Noted before the return below, so that skinned meshes are read too although their nodes get
    // no index.
    if (isSkinnedMesh || from.mesh >= 0) meshNodes.push_back(fileNode);
    if (isSkinnedMesh) return;  // only joints move a skinned mesh, so its own node isn't needed

    // A node is reached twice if it has two parents, is in two scenes or is its own ancestor.
    // Since the index is stored before the children are visited, this also ends the recursion on a
    // cycle.
    if (nodeIndices[fileNode] >= 0) FailExpecting("nodes that form a tree");
    const int index = static_cast<int>(model->nodes.size());
    nodeIndices[fileNode] = index;
    Model::Node node{.name = from.name, .parent = parent};
    ReadPlacement(from, node);
    // A parent is added before its children, so its index is always lower than theirs.
    model->nodes.push_back(node);
    for (int child : from.children) ReadNode(child, index);
}

void ModelReader::ReadMesh(int fileNode) {
    // Needs no range check, since ReadNode has already looked up this index with at().
    const tinygltf::Node& node = file->nodes[fileNode];
    Model::MeshInstance instance{std::make_shared<Mesh>()};
    // The joints must be known before the parts, because ReadSkinning checks the joint indices of
    // the vertices against their number.
    if (node.skin >= 0)
        ReadJoints(node.skin, instance);
    else
        instance.node = nodeIndices[fileNode];
    for (const tinygltf::Primitive& part : file->meshes.at(node.mesh).primitives) ReadPart(part, instance);
    model->meshes.push_back(std::move(instance));
}

void ModelReader::ReadJoints(int skinIndex, Model::MeshInstance& instance) const {
    const tinygltf::Skin& skin = file->skins.at(skinIndex);
    GltfAccessor bindMatrices(*file, skin.inverseBindMatrices, 16);
    if (bindMatrices.Count() != skin.joints.size()) FailExpecting("one matrix per joint");
    for (std::size_t i = 0; i < skin.joints.size(); ++i) {
        // Converts an index into the file's nodes to one into the model's. It is -1 if the walk
        // through the scenes added no such node.
        const int node = nodeIndices.at(skin.joints[i]);
        if (node < 0) FailExpecting("joints that belong to a scene");
        instance.joints.push_back(node);
        instance.mesh->bindMatrices.push_back(bindMatrices.Matrix(i));
    }
}

void ModelReader::ReadPart(const tinygltf::Primitive& from, Model::MeshInstance& instance) const {
    Mesh& mesh = *instance.mesh;
    // Taken before the vertices are appended. The file counts the vertices of each primitive from
    // 0, so after 100 earlier vertices, index 5 means vertex 105.
    const std::size_t firstVertex = mesh.vertices.size();
    ReadVertices(from, instance);

    Mesh::Part& part = mesh.parts.emplace_back();
    part.firstIndex = static_cast<int>(mesh.indices.size());
    part.indexCount = ReadTriangles(from.indices, firstVertex, mesh, mesh.indices);
    part.firstLodIndex = static_cast<int>(mesh.lodIndices.size());
    if (from.extras.Has("far")) {  // accessor of the low-detail triangles for distant views
        const int accessor = from.extras.Get("far").GetNumberAsInt();
        part.lodIndexCount = ReadTriangles(accessor, firstVertex, mesh, mesh.lodIndices);
    }

    const bool hasMaterial = from.material >= 0;
    // Added even if it is empty, so that the names stay parallel to the parts of the mesh.
    instance.materials.push_back(hasMaterial ? file->materials.at(from.material).name : std::string());
}

int ModelReader::ReadTriangles(int accessor, std::size_t firstVertex, const Mesh& mesh,
                               std::vector<std::uint32_t>& indices) const {
    GltfAccessor vertexIndices(*file, accessor, 1);
    // Reverses the order of the indices, because mirroring the x axis flips the winding order of triangles.
    for (std::size_t i = vertexIndices.Count(); i-- > 0;) {
        // The indices 0 1 2, 2 1 3 are appended as 3 1 2, 2 1 0: each triangle is reversed, and
        // the last one comes first.
        std::size_t vertex = firstVertex + static_cast<std::size_t>(vertexIndices.At(i));
        // The part's own vertices must be in the mesh by now, which is why ReadPart calls
        // ReadVertices first.
        if (vertex >= mesh.vertices.size()) FailExpecting("vertex indices within the mesh");
        indices.push_back(static_cast<std::uint32_t>(vertex));
    }
    return static_cast<int>(vertexIndices.Count());
}

void ModelReader::ReadVertices(const tinygltf::Primitive& from, Model::MeshInstance& instance) const {
    const GltfAccessor positions = ReadAttribute(from, "POSITION", 3);
    const GltfAccessor normals = ReadAttribute(from, "NORMAL", 3);
    const GltfAccessor uvs = ReadAttribute(from, "TEXCOORD_0", 2);
    if (normals.Count() != positions.Count() || uvs.Count() != positions.Count())
        FailExpecting("one value per vertex");

    std::vector<MeshVertex> vertices(positions.Count());
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        MeshVertex& v = vertices[i];
        v.position = positions.Position(i);
        v.normal = normals.Position(i);
        v.uv = {uvs.At(i, 0), uvs.At(i, 1)};
        v.lightUv = v.uv;
    }
    // ReadMesh sets a node only for meshes without a skin.
    const bool isSkinned = instance.node < 0;
    if (isSkinned) ReadSkinning(from, instance.joints.size(), vertices);
    instance.mesh->vertices.insert(instance.mesh->vertices.end(), vertices.begin(), vertices.end());
}

// Reads the joints and weights of the vertices.
void ModelReader::ReadSkinning(const tinygltf::Primitive& from, std::size_t jointCount,
                               std::vector<MeshVertex>& vertices) const {
    const GltfAccessor joints = ReadAttribute(from, "JOINTS_0", 4);
    const GltfAccessor weights = ReadAttribute(from, "WEIGHTS_0", 4);
    if (joints.Count() != vertices.size() || weights.Count() != vertices.size())
        FailExpecting("one value per vertex");

    for (std::size_t i = 0; i < vertices.size(); ++i) {
        for (int slot = 0; slot < 4; ++slot) {
            const auto joint = static_cast<std::size_t>(joints.At(i, slot));
            // These indices refer to the skin's list of joints, not to nodes.
            if (joint >= jointCount) FailExpecting("joint indices within the skin");
            vertices[i].joints[slot] = static_cast<std::uint8_t>(joint);
            // Maps 0 to 1 onto 0 to 255, rounded to the nearest step: 0.5 becomes 128.
            vertices[i].weights[slot] = static_cast<std::uint8_t>(std::lround(weights.At(i, slot) * 255));
        }
    }
}

GltfAccessor ModelReader::ReadAttribute(const tinygltf::Primitive& from, const char* name,
                                        std::size_t minComponents) const {
    // A missing attribute makes at() throw std::out_of_range, which Read reports as a
    // ContentError.
    return GltfAccessor(*file, from.attributes.at(name), minComponents);
}

}  // namespace engine
