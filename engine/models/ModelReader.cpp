#include "engine/models/ModelReader.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "engine/core/ContentNode.h"
#include "engine/models/GltfNumbers.h"
#include "engine/models/MotionReader.h"

namespace engine {

ModelReader::ModelReader(std::span<const std::uint8_t> bytes, const std::string& name)
    : name(name), file(std::make_unique<tinygltf::Model>()) {
    std::string error, warning;
    if (!tinygltf::TinyGLTF().LoadBinaryFromMemory(file.get(), &error, &warning, bytes.data(),
                                                   static_cast<unsigned>(bytes.size())))
        Fail("a glTF file: " + error);
}

ModelReader::~ModelReader() = default;

void ModelReader::Fail(const std::string& expected) const {
    throw ContentError(name + ": expected " + expected);
}

ModelRef ModelReader::Read() {
    try {
        places.assign(file->nodes.size(), -1);
        for (const tinygltf::Scene& scene : file->scenes)
            for (int node : scene.nodes) ReadNode(node, -1);
        for (int body : bodies) ReadBody(body);
        MotionReader(*file, places, *model).Read();
    } catch (const std::out_of_range& error) {
        Fail(std::string("numbers that name what is there: ") + error.what());
    }
    return model;
}

void ModelReader::ReadNode(int number, int parent) {
    const tinygltf::Node& from = file->nodes.at(number);
    if (from.skin >= 0) {  // its joints are what moves it, wherever it hangs
        bodies.push_back(number);
        return;
    }
    if (std::exchange(places[number], static_cast<int>(model->nodes.size())) >= 0)
        Fail("nodes that form a tree");
    Model::Node node{from.name, parent};
    if (from.translation.size() == 3)
        node.position = {-from.translation[0], from.translation[1], from.translation[2]};
    if (from.rotation.size() == 4)
        node.rotation =
            glm::quat(static_cast<float>(from.rotation[3]), static_cast<float>(from.rotation[0]),
                      -static_cast<float>(from.rotation[1]), -static_cast<float>(from.rotation[2]));
    if (from.scale.size() == 3) node.scale = {from.scale[0], from.scale[1], from.scale[2]};
    model->nodes.push_back(node);
    if (from.mesh >= 0) bodies.push_back(number);
    int place = places[number];
    for (int child : from.children) ReadNode(child, place);
}

void ModelReader::ReadBody(int number) {
    const tinygltf::Node& node = file->nodes[number];
    Model::Body body{std::make_shared<Mesh>()};
    if (node.skin >= 0)
        ReadJoints(node.skin, body);
    else
        body.node = places[number];
    for (const tinygltf::Primitive& part : file->meshes.at(node.mesh).primitives) ReadPart(part, body);
    model->bodies.push_back(std::move(body));
}

void ModelReader::ReadJoints(int number, Model::Body& body) const {
    const tinygltf::Skin& skin = file->skins.at(number);
    GltfNumbers binds(*file, skin.inverseBindMatrices, 16);
    if (binds.Count() != skin.joints.size()) Fail("a matrix for each joint");
    for (int joint : skin.joints) {
        if (places.at(joint) < 0) Fail("joints that a scene shows");
        body.mesh->bindMatrices.push_back(binds.Matrix(body.joints.size()));
        body.joints.push_back(places[joint]);
    }
}

void ModelReader::ReadPart(const tinygltf::Primitive& from, Model::Body& body) const {
    Mesh& mesh = *body.mesh;
    std::size_t first = mesh.vertices.size();
    ReadCorners(from, body);
    Mesh::Part& part = mesh.parts.emplace_back();
    part.firstIndex = static_cast<int>(mesh.indices.size());
    part.indexCount = ReadTriangles(from.indices, first, mesh, mesh.indices);
    part.firstFarIndex = static_cast<int>(mesh.farIndices.size());
    if (from.extras.Has("far"))
        part.farIndexCount =
            ReadTriangles(from.extras.Get("far").GetNumberAsInt(), first, mesh, mesh.farIndices);
    body.materials.push_back(from.material < 0 ? std::string() : file->materials.at(from.material).name);
}

int ModelReader::ReadTriangles(int list, std::size_t firstCorner, const Mesh& mesh,
                               std::vector<std::uint32_t>& indices) const {
    GltfNumbers corners(*file, list, 1);
    for (std::size_t i = corners.Count(); i-- > 0;) {  // in the mirrored space the other way round
        std::size_t corner = firstCorner + static_cast<std::size_t>(corners.At(i));
        if (corner >= mesh.vertices.size()) Fail("triangles of corners that exist");
        indices.push_back(static_cast<std::uint32_t>(corner));
    }
    return static_cast<int>(corners.Count());
}

void ModelReader::ReadCorners(const tinygltf::Primitive& from, Model::Body& body) const {
    auto list = [&](const char* what, std::size_t parts) {
        return GltfNumbers(*file, from.attributes.at(what), parts);
    };
    GltfNumbers positions = list("POSITION", 3), normals = list("NORMAL", 3), uvs = list("TEXCOORD_0", 2);
    bool isRigid = body.node >= 0;  // nothing else is read of it
    GltfNumbers joints = isRigid ? positions : list("JOINTS_0", 4),
                weights = isRigid ? positions : list("WEIGHTS_0", 4);
    for (const GltfNumbers& other : {normals, uvs, joints, weights})
        if (other.Count() != positions.Count()) Fail("as many values as there are corners");
    for (std::size_t i = 0; i < positions.Count(); ++i) {
        MeshVertex& v = body.mesh->vertices.emplace_back();
        v.position = positions.Place(i);
        v.normal = normals.Place(i);
        v.uv = v.lightUv = {uvs.At(i, 0), uvs.At(i, 1)};
        for (int k = 0; k < 4 && !isRigid; ++k) {
            auto joint = static_cast<std::size_t>(joints.At(i, k));
            if (joint >= body.joints.size()) Fail("corners moved by joints of their skin");
            v.joints[k] = static_cast<std::uint8_t>(joint);
            v.weights[k] = static_cast<std::uint8_t>(std::lround(weights.At(i, k) * 255));
        }
    }
}

}  // namespace engine
