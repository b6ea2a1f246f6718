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

// A game with some of the footballers' asset bundles on the device.
class FootballerModelTest : public GameFixture {
protected:
    FootballerModelTest() {
        SetSampleTables();
        auto assets = AssetBundleManager::Instance();
        assets->Initialize();
        FootballerAssets::CacheClear();
        for (const char* file : {"uniform/tx_uniform_00001.png", "uniform/tx_uniform_00011.png",
                                 "equiptment/tx_equiptment_7020.png", "logo/tx_logo_0001.png"})
            Put(file);
        PutHead("0000001");
        PutHead("1000101");
        parent = engine::SceneObject::New("Figures")->AddComponent<FootballerModelParentController>();
    }

    void Put(const std::string& file) {
        fs::path path = fs::read_symlink("/proc/self/exe").parent_path() / "bundles/footballer" / file;
        auto bytes = *engine::ReadFile(path);
        std::string name = GeneratePathes(AssetBundleLoadType::COMMON, "footballer/" + file, "").bundle;
        engine::WriteFile(AssetBundleManager::Instance()->LoadPath + name,
                          MakeBundle({{path.filename(), std::string(bytes.begin(), bytes.end())}}));
    }
    void PutHead(const std::string& number) {
        const std::string folder = "head/head_" + number + "/";
        Put(folder + "head_" + number + ".fbx");
        Put(folder + "tx_skin_" + number + ".png");
        Put(folder + "materials/mt_skin.mat");
    }

    engine::Routine Load(FootballerAppearance look) {
        auto model = co_await parent->Load(look);
        ended.push_back(model ? model->Appearance().footballerID : -1);
    }
    void Ask(int card, int uniform = 11) {
        FootballerAppearance look;
        look.footballerID = card, look.uniformID = uniform;
        parent->StartRoutine(Load(look));
    }
    std::string PictureOf(std::size_t model, std::size_t material) const {
        return parent->ModelControllerList()[model]->Renderer()->Materials[material]->Texture->name;
    }

    engine::Ptr<FootballerModelParentController> parent;
    std::vector<int> ended;
};

TEST_F(FootballerModelTest, BuildsOnePerFrameInTheOrderOfRequests) {
    Ask(10012);  // another card ("+") of the same person
    Ask(10011);
    Ask(1);  // doesn't exist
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

TEST_F(FootballerModelTest, ANewSquadIsBuiltWithinASecond) {
    for (int person = 2; person <= 18; ++person) PutHead(Format("{0:D7}", person));
    for (int person = 1; person <= 18; ++person) Ask(10001 + person * 10);
    Run(30);
    EXPECT_EQ(ended.size(), 18u);
}

TEST_F(FootballerModelTest, MissingAssetsAreReplacedByDefaults) {
    DebugCapture lines;
    Ask(10021, 51);  // the bundles of the head and the kit are missing
    RunUntil([&] { return ended.size() == 1; });
    EXPECT_EQ(PictureOf(0, 0), "tx_uniform_00001");
    EXPECT_EQ(PictureOf(0, 2), "tx_skin_1000101");
    EXPECT_TRUE(parent->ModelControllerList()[0]->Renderer()->IsEnabled());
    EXPECT_TRUE(lines.Contains("アセットバンドル読み込み失敗"));
}

TEST_F(FootballerModelTest, AModelWithoutFilesStaysHiddenAndBlocksNoOther) {
    AssetBundleManager::Instance()->ClearAllAssetBundles();
    Ask(10011);
    Ask(10012);
    RunUntil([&] { return ended.size() == 2; });
    EXPECT_FALSE(parent->ModelControllerList()[1]->Renderer()->IsEnabled());
}

TEST_F(FootballerModelTest, PendingRequestsReturnNothingAfterADeletion) {
    Ask(10011);
    Ask(10012);
    Run(1);
    parent->AllDeleteIfExist();
    Ask(1);
    RunUntil([&] { return ended.size() == 3; });
    EXPECT_EQ(ended, (std::vector{10011, -1, 1}));
    EXPECT_EQ(parent->ModelControllerList().size(), 1u);
}

TEST_F(FootballerModelTest, OnlyTheLatestRequestIsShown) {
    auto frame = engine::SceneObject::New("Frame")->AddComponent<FootballerFigure>();
    for (int card : {10011, 1}) {
        FootballerAppearance look;
        look.footballerID = card;
        frame->Show(look);
        Run(10);
    }
    auto shown = engine::World::FindAll<SimpleFootballerModelController>();
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_EQ(shown[0]->Appearance().footballerID, 1);
}

}  // namespace
