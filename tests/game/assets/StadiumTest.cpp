/*
 * Checks loading a stadium from its dependency list and main bundle, the lighting it applies, and
 * when a failed load opens the retry dialog. Bundles are either written straight to the device or
 * offered by the local asset host, and the server's list decides which missing ones can be
 * downloaded. A separate test covers assigning lightmap areas to renderers.
 */
#include "engine/ui/Image.h"
#include "game/assets/LightmapPrefab.h"
#include "game/assets/LoadLightmap.h"
#include "game/assets/StadiumLoader.h"
#include "tests/game/assets/AssetServer.h"

using namespace game;
using engine::Environment;

namespace {

class StadiumTest : public AssetServer {
protected:
    StadiumTest() {
        // Cancels at once, so a load that opens a dialog still ends and RunUntil can return. The
        // counter records how often the player would have been asked.
        assets->OpenRetryDialogCallback = [this](engine::Action<>, std::string, std::string, bool) {
            ++retryDialogs;
            assets->CancelRetries();
        };
        loader = engine::SceneObject::New("Player")->AddComponent<StadiumLoader>();
        // The list is separated by commas. Only grass has a bundle here; the arena must load even
        // though gone.png and net.mat don't.
        StoreBundle("stadium/arena/dependency", "dependency.txt",
                    "stadium/arena/grass.txt,stadium/arena/gone.png,stadium/arena/net.mat");
        StoreBundle("stadium/arena/grass", "grass.txt", "green");
        StoreBundle(
            "stadium/arena/arena", "arena.json",
            R"({"name": "LightMap", "LoadLightmap": {"FogColor": "#FF0000", "AmbientIntensity": 0.5}})");
    }
    // The environment is global, so fog left by one test would leak into the next.
    ~StadiumTest() override { Environment::Current() = {}; }

    void StoreBundle(const std::string& bundle, const std::string& asset, const std::string& text) {
        engine::WriteFile(assets->LoadPath + "common/" + bundle, MakeBundle({{asset, text}}));
    }
    // Loads a stadium. Returns the name of its root object, or "nothing" if loading has failed.
    std::string Load(const std::string& name) {
        auto load =
            loader->StartRoutine(loader->AssetBundleLoad("stadium/" + name + "/dependency.txt", name));
        RunUntil([&] { return !load.IsRunning(); });
        return loader->Stadium ? loader->Stadium->name : "nothing";
    }

    engine::Ptr<StadiumLoader> loader;
    int retryDialogs = 0;
};

TEST_F(StadiumTest, AppliesAndRestoresTheLighting) {
    EXPECT_EQ(Load("arena"), "LightMap");  // the stadium's root object, loaded despite a missing texture
    EXPECT_EQ(retryDialogs, 0);

    EXPECT_TRUE(Environment::Current().HasFog);
    EXPECT_EQ(Environment::Current().AmbientIntensity, 0.5f);

    // Hiding the stadium must bring back the default lighting: no fog and an intensity of 1.
    loader->Stadium->SetActive(false);
    EXPECT_FALSE(Environment::Current().HasFog);
    EXPECT_EQ(Environment::Current().AmbientIntensity, 1);
}

TEST_F(StadiumTest, ThePlayerIsAskedOnlyIfARetryCanHelp) {
    EXPECT_EQ(Load("ruin"), "nothing");
    EXPECT_EQ(retryDialogs, 0) << "the stadium isn't in the server's list";

    servedFiles["common/stadium_android_zip"] =
        MakeArchiveBundle("stadium_android_zip", {{"arena/flag", BundleOf("flag")}});
    rows.push_back({.PartitionNumber = 1, .AssetBundleName = "common/stadium_android_zip"});
    assets->SetAssetBundleVersionDataList(rows);
    EXPECT_EQ(Load("ruin"), "nothing");
    EXPECT_EQ(retryDialogs, 0) << "the archive doesn't contain the stadium";
    EXPECT_EQ(TakeRequests().size(), 1u) << "the archive is downloaded again, but only once for all files";

    // Removes the archive from the list, so that only the two separate bundles can be requested
    // next.
    rows.clear();

    for (const char* bundle : {"common/stadium/ruin/dependency", "common/stadium/ruin/ruin"})
        rows.push_back({.PartitionNumber = 1, .AssetBundleName = bundle});
    assets->SetAssetBundleVersionDataList(rows);
    EXPECT_EQ(Load("ruin"), "nothing");
    EXPECT_EQ(retryDialogs, 0) << "the listed bundles are missing on the host";
    EXPECT_EQ(TakeRequests().size(), 2u);

    assets->SetServerURL("http://127.0.0.1:1");  // an unreachable asset host
    assets->SetAssetBundleVersionDataList(rows);
    EXPECT_EQ(Load("ruin"), "nothing");
    // Both listed bundles fail to download, and each failure opens a dialog. Above, a host that
    // answered with 404 opened none.
    EXPECT_EQ(retryDialogs, 2) << "the host is unreachable";
}

TEST(LightmapPrefab, AssignsLightmapAreasToRenderers) {
    auto renderer = engine::SceneObject::New("Flag")->AddComponent<engine::MeshRenderer>();
    auto lightmaps = renderer->Object()->AddComponent<LightmapPrefab>();
    const glm::vec4 area{0.5f, 0.5f, 0, 0.5f};
    // The second entry has no renderer and must be skipped without an error.
    lightmaps->LightmapParameters = {{2, area, renderer}, {1, {}, nullptr}};

    lightmaps->UpdateLightmap();

    EXPECT_EQ(renderer->Lightmap, 2);
    EXPECT_EQ(renderer->LightmapArea, area);
    // This test has no fixture, so it clears the scene itself.
    engine::World::Clear();
}

}  // namespace
