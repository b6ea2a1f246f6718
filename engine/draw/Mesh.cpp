/*
 * Makes the built-in shapes and computes the bounds of meshes. A name read from content goes to
 * BuiltIn, which hands out one shared mesh per name and calls MakeShape on first use.
 * BoundingSphere and JointBoxes keep their results until version differs from the one they were
 * computed for, so vertices changed without a new version leave old bounds in place.
 */
#include "engine/draw/Mesh.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <map>
#include <string>

#include "engine/draw/QuadBuffer.h"

namespace engine {
namespace {

// Adds a square centred at `center`. `right` and `up` are vectors along its edges, as seen from the front.
void AddSquare(Mesh& mesh, glm::vec3 center, glm::vec3 right, glm::vec3 up) {
    auto first = static_cast<std::uint32_t>(mesh.vertices.size());
    // The order of the factors decides which side is the front: right = x and up = y give a normal
    // of -z, and up = z gives +y, as for the floor.
    glm::vec3 normal = glm::normalize(glm::cross(up, right));
    for (glm::vec2 corner : quadCorners) {
        MeshVertex v;
        v.position = center + right * (corner.x - 0.5f) + up * (corner.y - 0.5f);
        v.normal = normal;
        v.uv = v.lightUv = {corner.x, 1 - corner.y};
        mesh.vertices.push_back(v);
    }
    for (std::uint32_t i : quadTriangles) mesh.indices.push_back(first + i);
}

// The faces don't share vertices, because each needs its own normal and texture coordinates at the
// corners.
void AddBox(Mesh& mesh) {
    const glm::vec3 x(1, 0, 0), y(0, 1, 0), z(0, 0, 1);
    AddSquare(mesh, -z * 0.5f, x, y);
    AddSquare(mesh, z * 0.5f, -x, y);
    AddSquare(mesh, -x * 0.5f, -z, y);
    AddSquare(mesh, x * 0.5f, z, y);
    AddSquare(mesh, y * 0.5f, x, z);
    AddSquare(mesh, -y * 0.5f, x, -z);
}

void AddSphere(Mesh& mesh) {
    constexpr int columns = 32, rows = 16;
    // Both loops include their last value, which gives 17 rows of 33 vertices. The last column
    // repeats the positions of the first, but with uv.x = 1 instead of 0, so the texture doesn't
    // run backwards across the seam.
    for (int row = 0; row <= rows; ++row) {
        for (int column = 0; column <= columns; ++column) {
            glm::vec2 uv(column / float(columns), row / float(rows));
            float longitude = uv.x * glm::two_pi<float>();
            float polarAngle = uv.y * glm::pi<float>();

            MeshVertex v;
            v.normal = {-std::sin(longitude) * std::sin(polarAngle), std::cos(polarAngle),
                        std::cos(longitude) * std::sin(polarAngle)};
            v.position = v.normal * 0.5f;
            v.uv = v.lightUv = uv;
            mesh.vertices.push_back(v);
        }
    }

    constexpr std::uint32_t verticesPerRow = columns + 1;
    for (std::uint32_t row = 0; row < rows; ++row) {
        for (std::uint32_t column = 0; column < columns; ++column) {
            // For row 0 and column 0 these are vertices 0, 1, 33 and 34.
            const std::uint32_t topLeft = row * verticesPerRow + column, topRight = topLeft + 1;
            const std::uint32_t bottomLeft = topLeft + verticesPerRow, bottomRight = bottomLeft + 1;
            mesh.indices.insert(mesh.indices.end(),
                                {topLeft, topRight, bottomRight, topLeft, bottomRight, bottomLeft});
        }
    }
}

MeshRef MakeShape(std::string_view name) {
    auto mesh = std::make_shared<Mesh>();
    if (name == "Box")
        AddBox(*mesh);
    else if (name == "Sphere")
        AddSphere(*mesh);
    else if (name == "Quad")
        AddSquare(*mesh, {0, 0, 0}, {1, 0, 0}, {0, 1, 0});
    else if (name == "Floor")
        AddSquare(*mesh, {0, 0, 0}, {1, 0, 0}, {0, 0, 1});
    else
        return nullptr;
    mesh->parts = {{.indexCount = static_cast<int>(mesh->indices.size())}};
    return mesh;
}

}  // namespace

// The centre is that of the bounding box, so the sphere contains all vertices but isn't always the
// smallest possible. For the built-in box, the radius is the distance to a corner, about 0.87.
// Without vertices, the stored sphere is returned as it is.
const Mesh::Sphere& Mesh::BoundingSphere() const {
    if (boundingSphereVersion == version || vertices.empty()) return boundingSphere;

    glm::vec3 min = vertices[0].position, max = min;
    for (const MeshVertex& v : vertices) {
        min = glm::min(min, v.position);
        max = glm::max(max, v.position);
    }

    const glm::vec3 center = (min + max) * 0.5f;
    float radius = 0;
    for (const MeshVertex& v : vertices) radius = std::max(radius, glm::distance(center, v.position));
    boundingSphere = {center, radius};
    boundingSphereVersion = version;
    return boundingSphere;
}

const std::vector<Mesh::Box>& Mesh::JointBoxes() const {
    if (jointBoxesVersion == version) return jointBoxes;

    // A mesh without bind matrices still gets one box. A vertex with weights for several joints
    // extends the box of each, and joints beyond the last box are skipped.
    jointBoxes.assign(std::max<std::size_t>(1, bindMatrices.size()), {});
    for (const MeshVertex& v : vertices) {
        for (int i = 0; i < 4; ++i) {
            // The first joint always counts, because the vertices of a rigid mesh have no weights.
            const bool isSkinned = i == 0 || v.weights[i] > 0;
            const std::size_t joint = v.joints[i];
            if (!isSkinned || joint >= jointBoxes.size()) continue;
            Box& box = jointBoxes[joint];
            box.min = glm::min(box.min, v.position);
            box.max = glm::max(box.max, v.position);
        }
    }
    jointBoxesVersion = version;
    return jointBoxes;
}

MeshRef Mesh::BuiltIn(std::string_view name) {
    static std::map<std::string, MeshRef, std::less<>> shapes;
    auto found = shapes.find(name);
    // Unknown names are stored as well, with a null mesh. Since users of a name share its mesh, a
    // change to it would show in all of them.
    if (found == shapes.end()) found = shapes.emplace(std::string(name), MakeShape(name)).first;
    return found->second;
}

void FieldTraits<MeshRef>::Read(const ContentNode& from, MeshRef& field, ReferenceResolver&) {
    field = Mesh::BuiltIn(from.Text());
    if (!field) from.FailExpecting("Box, Sphere, Quad or Floor instead of \"" + from.text + "\"");
}

}  // namespace engine
