#pragma once
#include "engine/models/Model.h"

namespace tinygltf {
class Model;
struct Mesh;
struct Primitive;
}  // namespace tinygltf

namespace engine {

// Turns one glTF file into a model: its nodes and the bodies that they move; the rest is MotionReader's.
class ModelReader {
public:
    ModelReader(std::span<const std::uint8_t> bytes, const std::string& name);
    ~ModelReader();

    ModelRef Read();

private:
    void ReadNode(int number, int parent);
    void ReadBody(int number);
    void ReadJoints(int skin, Model::Body& body) const;
    void ReadPart(const tinygltf::Primitive& from, Model::Body& body) const;
    void ReadCorners(const tinygltf::Primitive& from, Model::Body& body) const;
    int ReadTriangles(int list, std::size_t firstCorner, const Mesh& mesh,
                      std::vector<std::uint32_t>& indices) const;
    [[noreturn]] void Fail(const std::string& expected) const;

    std::string name;
    std::unique_ptr<tinygltf::Model> file;
    std::shared_ptr<Model> model = std::make_shared<Model>();
    std::vector<int> places;  // of the file's nodes in the model's list; -1 for those that aren't there
    std::vector<int> bodies;  // the file's nodes that only hold a body
};

}  // namespace engine
