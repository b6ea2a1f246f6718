#include "engine/storage/File.h"
#include "engine/ui/Image.h"
#include "game/assets/AssetBundleManager.h"
#include "game/assets/LightmapPrefab.h"
#include "game/assets/LoadLightmap.h"
#include "game/assets/StadiumLoader.h"
#include "tests/game/assets/Bundles.h"
#include "tests/game/core/Stage.h"

using namespace game;
using engine::Surroundings;

namespace {

class StadiumTest : public Stage {
protected:
    StadiumTest() {
        assets = AssetBundleManager::Instance();
        assets->Initialize();
        loader = engine::SceneObject::New("Player")->AddComponent<StadiumLoader>();
        Put("stadium/arena/dependency", "dependency.txt",
            "stadium/arena/grass.txt,stadium/arena/gone.png,stadium/arena/net.mat");
        Put("stadium/arena/grass", "grass.txt", "green");
        Put("stadium/arena/arena", "arena.json",
            R"({"name": "LightMap", "LoadLightmap": {"FogColor": "#FF0000", "AmbientIntensity": 0.5}})");
    }
    ~StadiumTest() override { Surroundings::Current() = {}; }

    void Put(const std::string& bundle, const std::string& asset, const std::string& text) {
        engine::WriteFile(assets->LoadPath + "common/" + bundle, MakeBundle({{asset, text}}));
    }
    // Whether it ended, and what stands then.
    std::string Load(const std::string& name) {
        auto load =
            loader->StartRoutine(loader->AssetBundleLoad("stadium/" + name + "/dependency.txt", name));
        for (int i = 0; i < 60 && load.IsRunning(); ++i) {
            assets->GiveUpRetries();
            Run(1);
        }
        return load.IsRunning() ? "waits" : loader->Stadium ? loader->Stadium->name : "nothing";
    }

    engine::Ptr<AssetBundleManager> assets;
    engine::Ptr<StadiumLoader> loader;
};

TEST_F(StadiumTest, ComesWithItsLightAndGivesItBack) {
    EXPECT_EQ(Load("arena"), "LightMap");  // although one of its pictures is missing
    EXPECT_TRUE(Surroundings::Current().HasFog);
    EXPECT_EQ(Surroundings::Current().AmbientIntensity, 0.5f);
    loader->Stadium->SetActive(false);
    EXPECT_FALSE(Surroundings::Current().HasFog);
    EXPECT_EQ(Surroundings::Current().AmbientIntensity, 1);
}

TEST_F(StadiumTest, OneThatIsntThereEndsTheWait) { EXPECT_EQ(Load("ruin"), "nothing"); }

TEST(LightmapPrefab, GivesPartsTheirPlaces) {
    auto renderer = engine::SceneObject::New("Flag")->AddComponent<engine::MeshRenderer>();
    auto places = renderer->Object()->AddComponent<LightmapPrefab>();
    places->LightmapParameters = {{2, {0.5f, 0.5f, 0, 0.5f}, renderer}, {1, {}, nullptr}};
    places->UpdateLightmap();
    EXPECT_EQ(renderer->Lightmap, 2);
    EXPECT_EQ(renderer->LightmapArea, glm::vec4(0.5f, 0.5f, 0, 0.5f));
    engine::World::Clear();
}

}  // namespace
