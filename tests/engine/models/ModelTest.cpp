#include "engine/models/Model.h"

#include <gtest/gtest.h>

#include <cstring>
#include <glm/geometric.hpp>

#include "engine/core/ContentNode.h"
#include "engine/core/World.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/models/SkinnedModel.h"
#include "tests/engine/models/WavingHand.h"

using namespace engine;

namespace {

TEST(ModelTest, IsConvertedToLeftHandedCoordinates) {
    ModelRef model = Model::Read(Glb(wavingHand, wavingHandNumbers), "test");
    EXPECT_EQ(model->nodes[1].name, "hand_r");
    EXPECT_EQ(model->nodes[1].position, glm::vec3(-1, 2, 3));
    const Mesh& mesh = *model->meshes.at(0).mesh;
    glm::vec3 a = mesh.vertices[mesh.indices[0]].position, b = mesh.vertices[mesh.indices[1]].position,
              c = mesh.vertices[mesh.indices[2]].position;
    // The model's triangle faces +z and the built-in quad faces -z, so the normals of their faces must point
    // in opposite directions.
    EXPECT_GT(glm::cross(b - a, c - a).z, 0);
    const Mesh& quad = *Mesh::BuiltIn("Quad");
    a = quad.vertices[0].position;
    b = quad.vertices[1].position;
    c = quad.vertices[2].position;
    EXPECT_LT(glm::cross(b - a, c - a).z, 0);
}

TEST(ModelTest, MotionsHaveAliasesAndSortedEvents) {
    ModelRef model = Model::Read(Glb(wavingHand, wavingHandNumbers), "test");
    auto wave = model->FindMotion("wave");
    ASSERT_TRUE(wave);
    EXPECT_EQ(model->FindMotion("greet"), wave);
    EXPECT_FALSE(model->FindMotion("run"));
    EXPECT_EQ(wave->events.at(0).name + wave->events.at(1).name, "earlylate");
    Pose pose;
    wave->Sample(0.5, false, pose);  // the hand has turned by 45°, from +z towards -x
    glm::vec3 forward = pose.rotations.at(0) * glm::vec3(0, 0, 1);
    EXPECT_NEAR(forward.x, -0.7071f, 1e-4f);
    EXPECT_NEAR(forward.z, 0.7071f, 1e-4f);
}

TEST(ModelTest, NodesMoveTheSkinnedMesh) {
    auto object = SceneObject::New("figure");
    auto figure = object->AddComponent<SkinnedModel>();
    figure->Materials = {std::make_shared<Material>(Material{.Name = "cloth"})};
    figure->Show({Model::Read(Glb(wavingHand, wavingHandNumbers), "test")});
    auto renderer = object->Get<MeshRenderer>();
    ASSERT_EQ(renderer->Joints.size(), 2u);
    EXPECT_EQ(renderer->Joints[1]->name, "hand_r");
    glm::vec4 corner(renderer->Mesh->vertices[0].position, 1);
    // The bind pose doesn't move the vertices.
    glm::vec3 worldPosition =
        renderer->Joints[1]->transform.WorldMatrix() * renderer->Mesh->bindMatrices[1] * corner;
    EXPECT_NEAR(glm::distance(worldPosition, glm::vec3(corner)), 0, 1e-5f);

    std::string withoutSkin = wavingHand;
    withoutSkin.erase(withoutSkin.find(R"(, "skin": 0)"), std::strlen(R"(, "skin": 0)"));
    figure->Show({Model::Read(Glb(withoutSkin, wavingHandNumbers), "test")});
    EXPECT_TRUE(renderer->Mesh->parts.empty()) << "a mesh without joints isn't shown";
    renderer = nullptr;
    figure = nullptr;
    object = nullptr;
    World::Clear();
}

TEST(ModelTest, DamagedFilesAreRejected) {
    std::vector<std::uint8_t> file = Glb(wavingHand, wavingHandNumbers);
    EXPECT_THROW(Model::Read({}, "test"), ContentError);
    EXPECT_THROW(Model::Read(std::span(file).first(file.size() / 2), "test"), ContentError);
    for (auto [from, to] :
         {std::pair("\"count\": 2", "\"count\": 9"), std::pair("\"joints\": [1, 0]", "\"joints\": [1, 7]"),
          std::pair("\"children\": [0]", "\"children\": [1]"), std::pair("\"indices\": 4", "\"indices\": 8"),
          std::pair("\"VEC4\"", "\"VEC2\""),
          std::pair("\"byteOffset\": 280", "\"byteOffset\": 18446744073709551600")}) {
        std::string invalidJson = wavingHand;
        invalidJson.replace(invalidJson.rfind(from), std::strlen(from), to);
        EXPECT_THROW(Model::Read(Glb(invalidJson, wavingHandNumbers), "test"), ContentError) << to;
    }
}

}  // namespace
