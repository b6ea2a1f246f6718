#include <filesystem>

#include "engine/storage/File.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/Debug.h"
#include "game/models/FootballerAssets.h"
#include "game/models/FootballerModelParentController.h"
#include "tests/game/assets/Bundles.h"
#include "tests/game/core/Stage.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

namespace fs = std::filesystem;

// Some of what the build packs for footballers, on the device.
class FootballerModelTest : public Stage {
protected:
    FootballerModelTest() {
        SetSampleTables();
        auto assets = AssetBundleManager::Instance();
        assets->Initialize();
        FootballerAssets::CacheClear();
        for (const char* file :
             {"head/head_0000001/head_0000001.fbx", "head/head_0000001/materials/mt_skin.mat",
              "head/head_0000001/tx_skin_0000001.png", "head/head_1000101/head_1000101.fbx",
              "head/head_1000101/materials/mt_skin.mat", "head/head_1000101/tx_skin_1000101.png",
              "uniform/tx_uniform_00001.png", "uniform/tx_uniform_00011.png",
              "equiptment/tx_equiptment_7020.png", "logo/tx_logo_0001.png"}) {
            fs::path path = fs::read_symlink("/proc/self/exe").parent_path() / "bundles/footballer" / file;
            auto bytes = *engine::ReadFile(path);
            std::string name =
                GeneratePathes(AssetBundleLoadType::COMMON, std::string("footballer/") + file, "").bundle;
            engine::WriteFile(assets->LoadPath + name,
                              MakeBundle({{path.filename(), std::string(bytes.begin(), bytes.end())}}));
        }
        parent = engine::SceneObject::New("Figures")->AddComponent<FootballerModelParentController>();
    }

    engine::Routine Load(FootballerLook look) {
        auto model = co_await parent->Load(look);
        ended.push_back(model ? model->Look().footballerID : -1);
    }
    void Ask(int card, int uniform = 11) {
        FootballerLook look;
        look.footballerID = card, look.uniformID = uniform;
        parent->StartRoutine(Load(look));
    }
    std::string PictureOf(std::size_t model, std::size_t material) const {
        return parent->ModelControllerList()[model]->Renderer()->Materials[material]->Texture->name;
    }

    engine::Ptr<FootballerModelParentController> parent;
    std::vector<int> ended;
};

TEST_F(FootballerModelTest, BuildsOneAFrameInTheOrderInWhichTheyWereAskedFor) {
    Ask(10012);  // "+": the same person
    Ask(10011);
    Ask(1);  // no card
    EXPECT_TRUE(ended.empty());
    Run(1);
    ASSERT_EQ(ended.size(), 1u);
    Run(2);
    EXPECT_EQ(ended, (std::vector{10012, 10011, 1}));
    EXPECT_FALSE(parent->IsLoading());
    EXPECT_EQ(PictureOf(0, 2), "tx_skin_0000001");
    EXPECT_EQ(PictureOf(2, 2), "tx_skin_1000101");
    EXPECT_EQ(PictureOf(0, 1), "tx_equiptment_7020");
}

TEST_F(FootballerModelTest, WhatIsMissingIsReplaced) {
    DebugCapture lines;
    Ask(10021, 51);  // neither his head nor the kit are there
    RunUntil([&] { return ended.size() == 1; });
    EXPECT_EQ(PictureOf(0, 0), "tx_uniform_00001");
    EXPECT_EQ(PictureOf(0, 2), "tx_skin_1000101");
    EXPECT_TRUE(parent->ModelControllerList()[0]->Renderer()->IsEnabled());
    EXPECT_TRUE(lines.Contains("アセットバンドル読み込み失敗"));
}

TEST_F(FootballerModelTest, WithoutAnyFileHeStaysHiddenAndHoldsUpNobody) {
    AssetBundleManager::Instance()->ClearAllAssetBundles();
    Ask(10011);
    Ask(10012);
    RunUntil([&] { return ended.size() == 2; });
    EXPECT_FALSE(parent->ModelControllerList()[1]->Renderer()->IsEnabled());
}

TEST_F(FootballerModelTest, WhoeverWaitsWhenAllAreDeletedComesAsNone) {
    Ask(10011);
    Ask(10012);
    Run(1);
    parent->AllDeleteIfExist();
    Ask(1);
    RunUntil([&] { return ended.size() == 3; });
    EXPECT_EQ(ended, (std::vector{10011, -1, 1}));
    EXPECT_EQ(parent->ModelControllerList().size(), 1u);
}

}  // namespace
