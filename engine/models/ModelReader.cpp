#include "engine/models/ModelReader.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "engine/core/ContentNode.h"
#include "engine/models/GltfAccessor.h"
#include "engine/models/MotionReader.h"

namespace engine {

ModelReader::ModelReader(std::span<const std::uint8_t> bytes, const std::string& name)
    : name(name), file(std::make_unique<tinygltf::Model>()) {
    std::string error, warning;
    if (!tinygltf::TinyGLTF().LoadBinaryFromMemory(file.get(), &error, &warning, bytes.data(),
                                                   static_cast<unsigned>(bytes.size())))
        FailExpecting("a glTF file: " + error);
}

ModelReader::~ModelReader() = default;

void ModelReader::FailExpecting(const std::string& expected) const {
    throw ContentError(name + ": expected " + expected);
}

ModelRef ModelReader::Read() {
    try {
        nodeIndices.assign(file->nodes.size(), -1);
        for (const tinygltf::Scene& scene : file->scenes)
            for (int node : scene.nodes) ReadNode(node, -1);
        for (int node : meshNodes) ReadMesh(node);
        MotionReader(*file, nodeIndices, *model).Read();
    } catch (const std::out_of_range& error) {
        FailExpecting(std::string("valid indices and values: ") + error.what());
    }
    return model;
}

void ModelReader::ReadNode(int fileNode, int parent) {
    const tinygltf::Node& from = file->nodes.at(fileNode);
    if (from.skin >= 0) {  // only joints move a skinned mesh, so its own node isn't needed
        meshNodes.push_back(fileNode);
        return;
    }
    if (std::exchange(nodeIndices[fileNode], static_cast<int>(model->nodes.size())) >= 0)
        FailExpecting("nodes that form a tree");
    Model::Node node{from.name, parent};
    if (from.translation.size() == 3)
        node.position = {-from.translation[0], from.translation[1], from.translation[2]};
    if (from.rotation.size() == 4)
        node.rotation =
            glm::quat(static_cast<float>(from.rotation[3]), static_cast<float>(from.rotation[0]),
                      -static_cast<float>(from.rotation[1]), -static_cast<float>(from.rotation[2]));
    if (from.scale.size() == 3) node.scale = {from.scale[0], from.scale[1], from.scale[2]};
    model->nodes.push_back(node);
    if (from.mesh >= 0) meshNodes.push_back(fileNode);
    int index = nodeIndices[fileNode];
    for (int child : from.children) ReadNode(child, index);
}

void ModelReader::ReadMesh(int fileNode) {
    const tinygltf::Node& node = file->nodes[fileNode];
    Model::MeshInstance instance{std::make_shared<Mesh>()};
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
    for (int joint : skin.joints) {
        if (nodeIndices.at(joint) < 0) FailExpecting("joints that belong to a scene");
        instance.mesh->bindMatrices.push_back(bindMatrices.Matrix(instance.joints.size()));
        instance.joints.push_back(nodeIndices[joint]);
    }
}

void ModelReader::ReadPart(const tinygltf::Primitive& from, Model::MeshInstance& instance) const {
    Mesh& mesh = *instance.mesh;
    std::size_t first = mesh.vertices.size();
    ReadVertices(from, instance);
    Mesh::Part& part = mesh.parts.emplace_back();
    part.firstIndex = static_cast<int>(mesh.indices.size());
    part.indexCount = ReadTriangles(from.indices, first, mesh, mesh.indices);
    part.firstLodIndex = static_cast<int>(mesh.lodIndices.size());
    if (from.extras.Has("far"))  // accessor of the low-detail triangles for distant views
        part.lodIndexCount =
            ReadTriangles(from.extras.Get("far").GetNumberAsInt(), first, mesh, mesh.lodIndices);
    instance.materials.push_back(from.material < 0 ? std::string() : file->materials.at(from.material).name);
}

int ModelReader::ReadTriangles(int accessor, std::size_t firstVertex, const Mesh& mesh,
                               std::vector<std::uint32_t>& indices) const {
    GltfAccessor vertexIndices(*file, accessor, 1);
    // Reverses the order of the indices, because mirroring the x axis flips the winding order of triangles.
    for (std::size_t i = vertexIndices.Count(); i-- > 0;) {
        std::size_t vertex = firstVertex + static_cast<std::size_t>(vertexIndices.At(i));
        if (vertex >= mesh.vertices.size()) FailExpecting("vertex indices within the mesh");
        indices.push_back(static_cast<std::uint32_t>(vertex));
    }
    return static_cast<int>(vertexIndices.Count());
}

void ModelReader::ReadVertices(const tinygltf::Primitive& from, Model::MeshInstance& instance) const {
    auto attribute = [&](const char* name, std::size_t minComponents) {
        return GltfAccessor(*file, from.attributes.at(name), minComponents);
    };
    GltfAccessor positions = attribute("POSITION", 3), normals = attribute("NORMAL", 3),
                 uvs = attribute("TEXCOORD_0", 2);
    bool isRigid = instance.node >= 0;  // rigid meshes have no joints or weights
    GltfAccessor joints = isRigid ? positions : attribute("JOINTS_0", 4),
                 weights = isRigid ? positions : attribute("WEIGHTS_0", 4);
    for (const GltfAccessor& other : {normals, uvs, joints, weights})
        if (other.Count() != positions.Count()) FailExpecting("one value per vertex");
    for (std::size_t i = 0; i < positions.Count(); ++i) {
        MeshVertex& v = instance.mesh->vertices.emplace_back();
        v.position = positions.Position(i);
        v.normal = normals.Position(i);
        v.uv = v.lightUv = {uvs.At(i, 0), uvs.At(i, 1)};
        for (int k = 0; k < 4 && !isRigid; ++k) {
            auto joint = static_cast<std::size_t>(joints.At(i, k));
            if (joint >= instance.joints.size()) FailExpecting("joint indices within the skin");
            v.joints[k] = static_cast<std::uint8_t>(joint);
            v.weights[k] = static_cast<std::uint8_t>(std::lround(weights.At(i, k) * 255));
        }
    }
}

}  // namespace engine
