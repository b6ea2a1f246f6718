#pragma once
#include <cstdint>
#include <string>
#include <vector>

// Builds a binary glTF file from its JSON chunk and the numbers in its binary chunk.
inline std::vector<std::uint8_t> Glb(std::string json, const std::vector<float>& numbers) {
    while (json.size() % 4) json += ' ';  // chunks are aligned to four bytes
    const auto jsonSize = static_cast<std::uint32_t>(json.size());
    const auto binarySize = static_cast<std::uint32_t>(numbers.size() * sizeof(float));
    constexpr std::uint32_t magic = 0x46546C67, version = 2, jsonType = 0x4E4F534A, binaryType = 0x004E4942;
    const std::uint32_t jsonHeader[] = {jsonSize, jsonType}, binaryHeader[] = {binarySize, binaryType};
    const std::uint32_t fileHeader[] = {magic, version, 12 + 8 + jsonSize + 8 + binarySize};

    std::vector<std::uint8_t> file;
    auto add = [&file](const void* data, std::size_t size) {
        auto first = static_cast<const std::uint8_t*>(data);
        file.insert(file.end(), first, first + size);
    };
    add(fileHeader, sizeof fileHeader);
    add(jsonHeader, sizeof jsonHeader);
    add(json.data(), jsonSize);
    add(binaryHeader, sizeof binaryHeader);
    add(numbers.data(), binarySize);
    return file;
}

// The JSON chunk of a test model: a triangle that faces +z and is attached to a hand joint. The hand turns
// left by 90° within one second.
inline const char wavingHand[] =
    R"({ "asset": { "version": "2.0" }, "scene": 0, "scenes": [{ "nodes": [1, 2] }],
  "nodes": [{ "name": "hand_r", "translation": [1, 2, 3] }, { "name": "root", "children": [0] },
            { "name": "body", "mesh": 0, "skin": 0 }],
  "skins": [{ "joints": [1, 0], "inverseBindMatrices": 3 }], "materials": [{ "name": "cloth" }],
  "meshes": [{ "primitives": [{ "indices": 4, "material": 0, "attributes": {
      "POSITION": 0, "NORMAL": 0, "TEXCOORD_0": 0, "JOINTS_0": 1, "WEIGHTS_0": 2 } }] }],
  "animations": [{ "name": "wave", "channels": [{ "sampler": 0, "target": { "node": 0, "path": "rotation" } }],
                   "samplers": [{ "input": 5, "output": 6 }],
                   "extras": { "loop": true, "also": ["greet"], "events": [[0.5, "late"], [0.2, "early", "x"]] } }],
  "accessors": [
    { "bufferView": 0, "componentType": 5126, "type": "VEC3", "count": 3 },
    { "bufferView": 0, "byteOffset": 36, "componentType": 5126, "type": "VEC4", "count": 3 },
    { "bufferView": 0, "byteOffset": 84, "componentType": 5126, "type": "VEC4", "count": 3 },
    { "bufferView": 0, "byteOffset": 132, "componentType": 5126, "type": "MAT4", "count": 2 },
    { "bufferView": 0, "byteOffset": 260, "componentType": 5126, "type": "SCALAR", "count": 3 },
    { "bufferView": 0, "byteOffset": 272, "componentType": 5126, "type": "SCALAR", "count": 2 },
    { "bufferView": 0, "byteOffset": 280, "componentType": 5126, "type": "VEC4", "count": 2 }],
  "bufferViews": [{ "buffer": 0, "byteLength": 312 }], "buffers": [{ "byteLength": 312 }] })";

// The vertex positions are also used as normals and texture coordinates.
inline const std::vector<float> wavingHandNumbers = {
    1, 2, 3, 2, 2, 3,           1, 3,          3,                          // positions of the three vertices
    1, 0, 0, 0, 1, 0,           0, 0,          1, 0, 0, 0,                 // joint indices, 4 per vertex
    1, 0, 0, 0, 1, 0,           0, 0,          1, 0, 0, 0,                 // joint weights, 4 per vertex
    1, 0, 0, 0, 0, 1,           0, 0,          0, 0, 1, 0, 0,  0,  0,  1,  // root's inverse bind matrix
    1, 0, 0, 0, 0, 1,           0, 0,          0, 0, 1, 0, -1, -2, -3, 1,  // hand's inverse bind matrix
    0, 1, 2,                                                               // vertex indices
    0, 1,                                                                  // keyframe times
    0, 0, 0, 1, 0, 0.70710678f, 0, 0.70710678f};                           // keyframe rotations
