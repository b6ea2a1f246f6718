/*
 * Checks that SmoothedMesh splits each triangle into four, places new vertices on the curved
 * surface and blends the joints of an edge's two ends.
 */
#include "engine/models/SmoothedMesh.h"

#include <gtest/gtest.h>

#include <glm/geometric.hpp>

using namespace engine;

// The middles of the ball's edges lie up to 0.005 below its surface.
TEST(SmoothedMeshTest, NewVerticesLieOnTheCurvedSurface) {
    const MeshRef ball = Mesh::BuiltIn("Sphere"), smoothed = SmoothedMesh(*ball);
    EXPECT_EQ(smoothed->indices.size(), 4 * ball->indices.size());
    EXPECT_EQ(smoothed->parts[0].indexCount, 4 * ball->parts[0].indexCount);
    for (const MeshVertex& vertex : smoothed->vertices)
        ASSERT_NEAR(glm::length(vertex.position), 0.5f, 0.0025f);
}

TEST(SmoothedMeshTest, MixesTheStrongestJointsOfBothEnds) {
    Mesh triangle;
    triangle.vertices.resize(3);
    triangle.vertices[0] = {.position = {0, 0, 0}, .joints = {1, 2, 3, 4}, .weights = {105, 60, 50, 40}};
    triangle.vertices[1] = {.position = {0, 1, 0}, .joints = {5, 4, 3, 0}, .weights = {200, 45, 10, 0}};
    triangle.vertices[2] = {.position = {1, 0, 0}, .weights = {255, 0, 0, 0}};
    triangle.indices = {0, 1, 2};
    const MeshVertex middle = SmoothedMesh(triangle)->vertices[3];
    // The summed weights are 200 for joint 5, 105 for 1, 85 for 4 and 60 for both 3 and 2, of
    // which only 3 is kept. Scaling these four from 450 to 255 and truncating would give 254, so
    // the rounding has to be made up for.
    EXPECT_EQ(middle.joints, (std::array<std::uint8_t, 4>{5, 1, 4, 3}));
    EXPECT_EQ(middle.weights[0] + middle.weights[1] + middle.weights[2] + middle.weights[3], 255);
}
