/*
 * Tests loading footballer models from asset bundles, from the request to the finished textures.
 * The fixture writes bundles to the device, and requests run as routines on a parent controller
 * that builds the models one after another. Each finished request leaves an entry in a shared
 * list, so the tests run frames and then compare that list with the order of the requests. Other
 * cases cover missing bundles, deletion while requests are pending, and a figure that replaces its
 * model.
 */
#include <filesystem>

#include "engine/core/World.h"
#include "engine/storage/File.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/Debug.h"
#include "game/core/Format.h"
#include "game/footballers/FootballerFigure.h"
#include "game/models/FootballerAssets.h"
#include "game/models/FootballerModelParentController.h"
#include "tests/game/assets/Bundles.h"
#include "tests/game/core/GameFixture.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

namespace fs = std::filesystem;

// Stores the asset bundles of two heads and a few textures on the device. All other assets for footballer
// models are missing.
class FootballerModelTest : public GameFixture {
protected:
    FootballerModelTest() {
        SetSampleTables();
        auto assets = AssetBundleManager::Instance();
        // The bundle manager is set up first, because storing a bundle uses its load path.
        assets->Initialize();
        FootballerAssets::CacheClear();

        for (const char* file : {"uniform/tx_uniform_00001.png", "uniform/tx_uniform_00011.png",
                                 "equiptment/tx_equiptment_7020.png", "equiptment/tx_equiptment_7021.png",
                                 "logo/tx_logo_0001.png"})
            StoreBundle(file);
        StoreHeadBundles("0000001");
        // This is the default head: it stands in for unknown cards and for heads without bundles.
        StoreHeadBundles("1000101");

        parent = engine::SceneObject::New("Figures")->AddComponent<FootballerModelParentController>();
    }

    void StoreBundle(const std::string& file) {
        // The source files lie next to the test program, so they are found from any working
        // directory. The link under /proc exists only on Linux.
        const fs::path path = fs::read_symlink("/proc/self/exe").parent_path() / "bundles/footballer" / file;
        const std::string name = GeneratePathes(AssetBundleLoadType::COMMON, "footballer/" + file, "").bundle;
        // The bundle is stored under the name that the game generates for this path, but its
        // single entry carries just the bare file name.
        engine::WriteFile(AssetBundleManager::Instance()->LoadPath + name,
                          MakeBundle({{path.filename(), ContentOf(path)}}));
    }
    void StoreHeadBundles(const std::string& number) {
        const std::string folder = "head/head_" + number + "/";
        StoreBundle(folder + "head_" + number + ".fbx");
        StoreBundle(folder + "tx_skin_" + number + ".png");
        StoreBundle(folder + "materials/mt_skin.mat");
    }

    // The appearance is taken by value, so the coroutine keeps its own copy. A reference would
    // dangle, because the local variable in RequestModel is gone before loading ends.
    engine::Routine Load(FootballerAppearance appearance) {
        auto model = co_await parent->Load(appearance);
        loadedIDs.push_back(model ? model->Appearance().footballerID : -1);
    }
    void RequestModel(int card, int uniform = 11, int boots = 0) {
        FootballerAppearance appearance;
        appearance.footballerID = card;
        appearance.uniformID = uniform;
        appearance.equipmentID = boots;
        appearance.backNumber = 7;
        parent->StartRoutine(Load(appearance));
    }
    // The materials are, by index: 0 the kit, 1 the boots, 2 the skin and 3 the back number.
    std::string TextureNameOf(std::size_t model, std::size_t material) const {
        return parent->ModelControllerList()[model]->Renderer()->Materials[material]->Texture->name;
    }

    engine::Ptr<FootballerModelParentController> parent;
    // Card IDs of the loaded models, in loading order; -1 for each request that returned null.
    std::vector<int> loadedIDs;
};

TEST_F(FootballerModelTest, BuildsOneModelPerFrameInTheOrderOfTheRequests) {
    RequestModel(10012);  // cards 10011 and 10012 show the same person
    RequestModel(10011, 11, 7021);
    RequestModel(1);  // this card doesn't exist
    // Starting a request must not build a model at once; the first one appears in the next frame.
    EXPECT_TRUE(loadedIDs.empty());

    Run(1);
    ASSERT_EQ(loadedIDs.size(), 1u);
    Run(2);
    EXPECT_EQ(loadedIDs, (std::vector{10012, 10011, 1}));
    EXPECT_FALSE(parent->IsLoading());

    EXPECT_EQ(TextureNameOf(0, 2), "tx_skin_0000001");
    EXPECT_EQ(TextureNameOf(2, 2), "tx_skin_1000101");
    // Boots with the ID 0 are shown as the default pair 7020.
    EXPECT_EQ(TextureNameOf(0, 1), "tx_equiptment_7020");
    EXPECT_EQ(TextureNameOf(1, 1), "tx_equiptment_7021");
    EXPECT_EQ(TextureNameOf(0, 3), "number 7");
}

TEST_F(FootballerModelTest, TheModelsOfASquadAreBuiltWithinASecond) {
    // Person 1 already has a head from the constructor. The number is padded to seven digits, so 2
    // becomes 0000002.
    for (int person = 2; person <= 18; ++person) StoreHeadBundles(Format("{0:D7}", person));

    // Person 1 gives card 10011 and person 18 gives card 10181. At one model per frame, 18 models
    // leave 12 of the 30 frames to spare.
    for (int person = 1; person <= 18; ++person) RequestModel(10001 + person * 10);
    Run(30);
    EXPECT_EQ(loadedIDs.size(), 18u);
}

TEST_F(FootballerModelTest, MissingAssetsAreReplacedByDefaults) {
    DebugLogCapture log;
    RequestModel(10021, 51);  // the asset bundles of this head and this kit are missing
    RunUntil([&] { return loadedIDs.size() == 1; });

    EXPECT_EQ(TextureNameOf(0, 0), "tx_uniform_00001");
    EXPECT_EQ(TextureNameOf(0, 2), "tx_skin_1000101");
    // A model made of default assets is still shown, unlike one that has no assets at all.
    EXPECT_TRUE(parent->ModelControllerList()[0]->Renderer()->IsEnabled());
    EXPECT_TRUE(log.Contains("アセットバンドル読み込み失敗"));
}

TEST_F(FootballerModelTest, AModelWithoutAssetsStaysHiddenAndDoesntBlockOthers) {
    // Now even the default head and kit are gone, so nothing can stand in for the missing assets.
    // Both requests must finish all the same.
    AssetBundleManager::Instance()->ClearAllAssetBundles();

    RequestModel(10011);
    RequestModel(10012);
    RunUntil([&] { return loadedIDs.size() == 2; });

    EXPECT_FALSE(parent->ModelControllerList()[1]->Renderer()->IsEnabled());
}

TEST_F(FootballerModelTest, PendingRequestsReturnNullAfterADeletion) {
    RequestModel(10011);
    RequestModel(10012);
    // One frame completes the first request and leaves the second waiting.
    Run(1);

    parent->AllDeleteIfExist();
    RequestModel(1);
    RunUntil([&] { return loadedIDs.size() == 3; });

    // The waiting request ends with null, recorded as -1, and the controller still serves a
    // request made after the deletion.
    EXPECT_EQ(loadedIDs, (std::vector{10011, -1, 1}));
    EXPECT_EQ(parent->ModelControllerList().size(), 1u);
}

TEST_F(FootballerModelTest, OnlyTheLatestRequestIsShown) {
    auto figure = engine::SceneObject::New("Frame")->AddComponent<FootballerFigure>();
    for (int card : {10011, 1}) {
        FootballerAppearance appearance;
        appearance.footballerID = card;
        figure->Show(appearance);
        // Ten frames let the first model appear, so the second call has to replace it.
        Run(10);
    }

    // The search covers the whole world, so a model left behind by the first call would be counted
    // too.
    const auto models = engine::World::FindAll<SimpleFootballerModelController>();
    ASSERT_EQ(models.size(), 1u);
    EXPECT_EQ(models[0]->Appearance().footballerID, 1);
}

}  // namespace
