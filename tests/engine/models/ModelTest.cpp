/*
 * Tests how binary glTF data becomes a model, how the model is shown and moved, and how damaged
 * data is rejected. The tests build the file from `wavingHand` and `wavingHandNumbers` and pass it
 * to Model::Read, some of them after editing the JSON text. Two tests go on to show the mesh
 * through SkinnedModel or a prefab; they put objects into the shared World and clear it at the
 * end.
 */
#include "engine/models/Model.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <glm/geometric.hpp>

#include "engine/core/ContentNode.h"
#include "engine/core/Prefab.h"
#include "engine/core/World.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/models/SkinnedModel.h"
#include "engine/resources/Resources.h"
#include "engine/storage/File.h"
#include "tests/engine/models/WavingHand.h"

using namespace engine;

namespace {

glm::vec3 NormalOf(glm::vec3 a, glm::vec3 b, glm::vec3 c) { return glm::cross(b - a, c - a); }

TEST(ModelTest, IsConvertedToLeftHandedCoordinates) {
    ModelRef model = Model::Read(Glb(wavingHand, wavingHandNumbers), "test");
    EXPECT_EQ(model->nodes[1].name, "hand_r");
    // The conversion negates x: (1, 2, 3) in the file becomes (-1, 2, 3).
    EXPECT_EQ(model->nodes[1].position, glm::vec3(-1, 2, 3));

    // The model's triangle faces +z and the built-in quad faces -z, so the normals of their faces must point
    // in opposite directions.
    const Mesh& triangle = *model->meshes.at(0).mesh;
    auto corner = [&triangle](int i) { return triangle.vertices[triangle.indices[i]].position; };
    // Negating x alone would turn this normal towards -z, so the order of the corners has to be
    // reversed as well.
    EXPECT_GT(NormalOf(corner(0), corner(1), corner(2)).z, 0);
    const Mesh& quad = *Mesh::BuiltIn("Quad");
    EXPECT_LT(NormalOf(quad.vertices[0].position, quad.vertices[1].position, quad.vertices[2].position).z, 0);
}

TEST(ModelTest, MotionsHaveAliasesAndSortedEvents) {
    ModelRef model = Model::Read(Glb(wavingHand, wavingHandNumbers), "test");
    auto wave = model->FindMotion("wave");
    ASSERT_TRUE(wave);
    EXPECT_EQ(model->FindMotion("greet"), wave);
    EXPECT_FALSE(model->FindMotion("run"));
    // The file lists the event at 0.5 s before the one at 0.2 s.
    EXPECT_EQ(wave->events.at(0).name, "early");
    EXPECT_EQ(wave->events.at(1).name, "late");

    // After half a second, the hand has turned by 45°, from +z towards -x.
    Pose pose;
    wave->Sample(0.5, false, pose);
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
    // Joints keep the order of the skin, [1, 0], so the hand comes second. All three vertices are
    // bound to it.
    EXPECT_EQ(renderer->Joints[1]->name, "hand_r");

    // The bind pose doesn't move the vertices.
    const glm::vec3 corner = renderer->Mesh->vertices[0].position;
    // After the conversion, the bind matrix moves by (1, -2, -3), which undoes the hand's position
    // of (-1, 2, 3), so the product is the identity.
    const glm::mat4 skinMatrix =
        renderer->Joints[1]->transform.WorldMatrix() * renderer->Mesh->bindMatrices[1];
    const glm::vec3 worldPosition = skinMatrix * glm::vec4(corner, 1);
    EXPECT_NEAR(glm::distance(worldPosition, corner), 0, 1e-5f);

    std::string withoutSkin = wavingHand;
    const std::string skin = R"(, "skin": 0)";
    withoutSkin.erase(withoutSkin.find(skin), skin.size());
    figure->Show({Model::Read(Glb(withoutSkin, wavingHandNumbers), "test")});
    EXPECT_TRUE(renderer->Mesh->parts.empty()) << "a mesh without joints isn't shown";

    renderer = nullptr;
    figure = nullptr;
    object = nullptr;
    World::Clear();
}

TEST(ModelTest, EachPartHasOneMaterial) {
    std::string withoutSkin = wavingHand;
    const std::string skin = R"(, "skin": 0)";
    withoutSkin.erase(withoutSkin.find(skin), skin.size());
    const auto folder = std::filesystem::temp_directory_path() / ("models" + std::to_string(getpid()));
    WriteFile(folder / "hand.glb", Glb(withoutSkin, wavingHandNumbers));
    // The file has to exist before this call, because files added later are found only on request.
    Resources::SetFolder(folder);

    auto hand = Instantiate(Prefab::Read(R"({ "name": "hand", "ModelInstance": {
        "File": "hand", "Materials": [{ "Name": "cloth" }, { "Name": "cloth" }] } })",
                                         "test")[0]);
    // The mesh has a single primitive and so a single part, which leaves the second material
    // without use.
    EXPECT_EQ(hand->Find("body")->Get<MeshRenderer>()->Materials.size(), 1u);

    hand = nullptr;
    World::Clear();
    Resources::SetFolder("");
    std::filesystem::remove_all(folder);
}

TEST(ModelTest, DamagedFilesAreRejected) {
    const std::vector<std::uint8_t> file = Glb(wavingHand, wavingHandNumbers);
    EXPECT_THROW(Model::Read({}, "test"), ContentError);
    EXPECT_THROW(Model::Read(std::span(file).first(file.size() / 2), "test"), ContentError);

    struct Damage {
        std::string valid, invalid;
    };
    // With nine rotations, the last accessor would need 280 + 9 * 16 = 424 of the 312 bytes. The
    // next edits name a missing node as a joint, make root its own child, refer to a missing
    // accessor and give rotations only two numbers. The last offset is 2^64 - 16: adding the 32
    // bytes of two rotations wraps around to 16, which would pass a plain comparison with the
    // buffer size.
    const Damage damages[] = {
        {R"("count": 2)", R"("count": 9)"},
        {R"("joints": [1, 0])", R"("joints": [1, 7])"},
        {R"("children": [0])", R"("children": [1])"},
        {R"("indices": 4)", R"("indices": 8)"},
        {R"("VEC4")", R"("VEC2")"},
        {R"("byteOffset": 280)", R"("byteOffset": 18446744073709551600)"},
    };
    for (const auto& [valid, invalid] : damages) {
        std::string json = wavingHand;
        // The last match is replaced, which for the count and VEC4 belongs to the accessor of the
        // rotations.
        json.replace(json.rfind(valid), valid.size(), invalid);
        EXPECT_THROW(Model::Read(Glb(json, wavingHandNumbers), "test"), ContentError) << invalid;
    }
}

}  // namespace
