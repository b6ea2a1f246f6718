/*
 * Checks that emblems, national flags and banner emblems, which load over several frames, show the
 * latest requested image and stay hidden until it is there. The fixture stores one-pixel bundles
 * for a few images, so a request for any other emblem fails to load. Tests issue requests, advance
 * the frames with Run and read the name of the visible sprite. A further test covers the lifetime
 * of the sparkle effect that emblem views share.
 */
#include "engine/storage/File.h"
#include "engine/storage/Folders.h"
#include "game/assets/AssetBundleManager.h"
#include "game/cards/CommonDisplay.h"
#include "game/cards/EmblemView.h"
#include "game/cards/NationalFlagView.h"
#include "game/core/Debug.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "tests/game/assets/Bundles.h"
#include "tests/game/core/GameFixture.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;
using enum CameraSetter::DepthType;

namespace {

class EmblemTest : public GameFixture {
protected:
    EmblemTest() {
        SetSampleTables();
        AssetBundleManager::Instance()->Initialize();
        for (const char* name :
             {"emblem/tx_emblem_0001", "emblem/tx_emblem_0002", "emblem/tx_audience_bunner_emblem_0002",
              "flags/flag_velm", "flags/flag_halv"})
            StoreImageBundle(name);
    }
    // Splits at the first slash: "emblem/tx_emblem_0001" becomes the bundle
    // common/icon/emblem/tx_emblem_0001 with the image tx_emblem_0001.png. It reads LoadPath, so
    // the asset manager must be initialized first.
    void StoreImageBundle(const std::string& name) {
        const std::string file = engine::PersistentFolder() + "dot.png";
        engine::Bitmap{1, 1, {255, 255, 255, 255}}.SavePng(file);
        const std::string image = name.substr(name.find('/') + 1) + ".png";
        engine::WriteFile(AssetBundleManager::Instance()->LoadPath + "common/icon/" + name,
                          MakeBundle({{image, ContentOf(file)}}));
    }
    static engine::Ptr<EmblemView> CreateEmblem() {
        return engine::Instantiate<EmblemView>("UI/Other/Prefabs/EmblemView");
    }
    // An image counts as hidden if it is fully transparent or has no sprite. Whether its object is
    // active isn't checked.
    static std::string VisibleSpriteName(const engine::Ptr<engine::SceneObject>& object) {
        auto image = object->Get<engine::Image>();
        return image->GetColor().a > 0 && image->GetSprite() ? image->GetSprite()->name : "";
    }
    // The view is taken by value, so the coroutine keeps its own pointer while it is suspended.
    // The result goes into `banners`, where the test can read it after the routine has ended.
    engine::Routine LoadBanner(engine::Ptr<EmblemView> view, int emblem) {
        auto texture = co_await view->SetupBannerEmblemSprite(emblem);
        banners.push_back(texture ? texture->name : "none");
    }

    std::vector<std::string> banners;  // name of the texture that each LoadBanner returned, or "none"
};

TEST_F(EmblemTest, TheEmblemIsHiddenUntilTheLatestRequestIsLoaded) {
    auto view = CreateEmblem();
    auto image = view->Object()->Find("Emblem");

    view->SetUp(0, Non);
    // Emblem 0 stands for no emblem, so nothing is loaded.
    EXPECT_FALSE(view->IsLoading);

    view->SetUp(1, Non);
    Run(1);
    EXPECT_EQ(VisibleSpriteName(image), "tx_emblem_0001");

    // All three requests are made within one frame. Emblem 2 is requested first and last, with 1
    // in between, so neither the first nor the middle request may decide the outcome.
    for (int emblem : {2, 1, 2}) view->SetUp(emblem, Non);
    EXPECT_TRUE(view->IsLoading);
    // The sprite of emblem 1 disappears at once, before its replacement is ready.
    EXPECT_EQ(VisibleSpriteName(image), "");
    Run(1);
    EXPECT_EQ(VisibleSpriteName(image), "tx_emblem_0002");

    CommonDisplay::DisplayEmblem(view, 1, 96);
    Run(1);
    EXPECT_EQ(VisibleSpriteName(image), "tx_emblem_0001");

    DebugLogCapture log;
    view->SetUp(99, Non);
    Run(2);
    // A failed load also has to reset IsLoading, and the previous emblem must not come back.
    EXPECT_FALSE(view->IsLoading);
    EXPECT_EQ(VisibleSpriteName(image), "");
    EXPECT_TRUE(log.Contains("エンブレム読み込み失敗99"));
}

TEST_F(EmblemTest, ALateFlagDoesntReplaceANewerOne) {
    // Defines a prefab whose root has both the view and the image, which is why the checks below
    // pass view->Object() itself.
    files["Flag"] =
        R"({ "name": "Flag", "at": "center", "NationalFlagView": { "NationalFlagImage": "Flag" }, "Image": {} })";
    auto view = engine::Instantiate<NationalFlagView>("Flag");

    std::map<std::string, int> cardIDs;  // for each flag sprite, the card ID of a footballer with that flag
    for (const auto& card : FootballerDatabase::GetAll()) {
        view->SetUpAndSizeSet(card.Id, 86, Non);
        // A flag that is already cached may be there at once, so the view is required to be hidden
        // only while it loads.
        if (view->IsLoading) {
            EXPECT_EQ(VisibleSpriteName(view->Object()), "");
        }
        Run(1);
        // Cards whose flag has no bundle end up without a sprite and are skipped. If several cards
        // share a flag, the last one is kept.
        if (!view->IsLoading && VisibleSpriteName(view->Object()) != "")
            cardIDs[VisibleSpriteName(view->Object())] = card.Id;
    }

    EXPECT_EQ(view->transform().Size(), glm::vec2(86, 64));
    // The two entries are the flags that the fixture stores. The test stops here if one is
    // missing, because the [] lookups below would insert it with card ID 0.
    ASSERT_EQ(cardIDs.size(), 2u);

    AssetBundleManager::Instance()->FlushCache();  // the flags must be loaded again
    view->SetUp(cardIDs["flag_velm"], Non);
    view->SetUp(cardIDs["flag_halv"], Non);
    Run(3);
    EXPECT_EQ(VisibleSpriteName(view->Object()), "flag_halv");
}

TEST_F(EmblemTest, TheSparkleEffectIsDestroyedWithTheLastEmblemThatShowsIt) {
    auto first = CreateEmblem();
    auto second = CreateEmblem();
    first->EffectEnabled(true);
    second->EffectEnabled(true);
    // Both views use this one controller, so it may only go away when neither needs it.
    auto sparkle = EmblemView::GetEffectController();
    sparkle->Play();

    engine::DestroyNow(first->Object());
    Run(1);
    EXPECT_TRUE(sparkle);

    // Switching the effect off releases it just as destroying the view does. This was the last
    // user, so the controller is gone one frame later.
    second->EffectEnabled(false);
    Run(1);
    EXPECT_FALSE(sparkle);

    // Asking for the controller again creates a new one.
    EXPECT_TRUE(EmblemView::GetEffectController());
}

TEST_F(EmblemTest, LoadingABannerEmblemEndsEvenIfItIsMissing) {
    auto view = CreateEmblem();

    for (int emblem : {2, 98}) {  // emblem 98 doesn't exist
        view->StartRoutine(LoadBanner(view, emblem));
        Run(2);
    }

    // Two entries prove that both routines went past their co_await. A load that never ended would
    // leave out "none".
    EXPECT_EQ(banners, (std::vector<std::string>{"tx_audience_bunner_emblem_0002", "none"}));
}

}  // namespace
