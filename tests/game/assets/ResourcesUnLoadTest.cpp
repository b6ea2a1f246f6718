/*
 * Checks when textures are released as objects that show them go away. A texture must survive
 * while another image uses it, and releasing a renderer's materials must not strip a material that
 * is shared.
 */
#include "engine/draw/MeshRenderer.h"
#include "engine/ui/Image.h"
#include "game/assets/ResourcesUnLoadController.h"
#include "tests/game/core/GameFixture.h"

namespace {

// Builds small object trees with the controller on the root and the image on a child, so unloading
// has to reach below the controller's own object.
class ResourcesUnLoadTest : public GameFixture {
protected:
    // Creates an object that unloads its image when it is destroyed.
    engine::Ptr<engine::SceneObject> Show(const std::string& image) {
        auto root = engine::SceneObject::New("Root");
        root->AddComponent<game::ResourcesUnLoadController>();
        engine::SceneObject::NewRect("Image", root)
            ->AddComponent<engine::Image>()
            ->SetSprite(engine::Resources::Sprite(image));
        return root;
    }
};

TEST_F(ResourcesUnLoadTest, TexturesStayLoadedWhileOtherImagesUseThem) {
    auto one = Show("Pictures/tip-1");
    auto two = Show("Pictures/tip-1");
    // A weak pointer observes the texture without keeping it alive; a shared one would prevent it
    // from ever expiring.
    const std::weak_ptr<engine::Texture> texture = engine::Resources::Texture("Pictures/tip-1");

    engine::DestroyNow(one);
    EXPECT_FALSE(texture.expired());

    engine::DestroyNow(two);
    EXPECT_TRUE(texture.expired());
}

TEST_F(ResourcesUnLoadTest, SharedMaterialsKeepTheirTextures) {
    auto material = std::make_shared<engine::Material>();
    material->Texture = engine::Resources::Texture("Pictures/tip-1");
    auto renderer = engine::SceneObject::New("One")->AddComponent<engine::MeshRenderer>();
    // The null entry checks that empty material slots are tolerated.
    renderer->Materials = {material, nullptr};
    auto unloading = Show("Pictures/tip-2")->Get<game::ResourcesUnLoadController>();

    unloading->RendererReleaseTexture({renderer});

    EXPECT_TRUE(renderer->Materials.empty());
    EXPECT_TRUE(material->Texture);
}

}  // namespace
