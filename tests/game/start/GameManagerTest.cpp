/*
 * Checks how GameManager starts up with a scene, restores saved state and starts over without it.
 * Start puts a Title scene with a single object into the fixture's files and loads it, and the
 * tests then read the singletons that this has set up. Saved values have to be written before
 * Start, because they are read during the initialization.
 */
#include "game/ui/screens/GameManager.h"

#include "engine/core/Register.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/screens/SceneBase.h"
#include "tests/game/core/GameFixture.h"

using namespace game;

namespace {

// Stands in for the title screen, and counts how often it is started.
struct FirstScreen : SceneBase {
    static inline int starts = 0;
    engine::Routine OnStart() override {
        ++starts;
        // Runs inside the start routine of the screen, so it fails if the screen is started before
        // GameManager is ready, even if the initialization is completed later.
        EXPECT_TRUE(GameManager::Instance()->IsInitialized);
        co_await SceneBase::OnStart();
    }
    BOOST_DESCRIBE_CLASS(FirstScreen, (SceneBase), (), (), ())
};
REGISTER_COMPONENT(FirstScreen)

class GameManagerTest : public GameFixture {
protected:
    void Start() {
        files["Scenes/Title"] = R"([{ "name": "Screen", "FirstScreen": {} }])";
        // The counter is static and would otherwise still hold the starts of an earlier test.
        FirstScreen::starts = 0;
        engine::World::LoadScene("Title");
    }
};

TEST_F(GameManagerTest, FirstScreenWaitsForTheInitialization) {
    DebugLogCapture log;
    Start();
    Run(2);

    EXPECT_EQ(FirstScreen::starts, 1);
    EXPECT_FALSE(SceneBase::StartScene);
    EXPECT_TRUE(log.Contains("GameManager Initialized"));

    auto game = GameManager::Instance();
    std::string managers;
    for (const auto& child : game->Object()->Children()) managers += child->name + " ";
    EXPECT_EQ(managers,
              "GameSceneManager NetworkManager DatabaseManager IconManager SoundManager AssetBundleManager "
              "FontManager TouchEffectController CommonBackgroundController CommonHeaderController "
              "DialogController TeamManager UserDataManager UserFootballerManager FacebookManager "
              "PurchaserManager ");
    EXPECT_FALSE(TutorialManager::Instance()->Object()->Parent());
    EXPECT_FALSE(log.Contains("could not be loaded")) << log.Text();

    // A second initialization only calls its callback.
    log.Clear();
    bool isCalled = false;
    game->StartRoutine(game->Initialize([&] { isCalled = true; }));
    // Nothing runs in between, so the callback has to be called before StartRoutine returns.
    EXPECT_TRUE(isCalled);
    EXPECT_EQ(log.Text(), "");
}

TEST_F(GameManagerTest, RestoresTableVersionsAndTutorials) {
    EncryptUtility::EncryptPassphraseFunc = GetSavePassphrase;
    SaveDataUtility::Initialize();
    // Only complete pairs are restored: "broken" has no colon and "m_c:" has no number, which
    // leaves m_a and m_b.
    SaveDataUtility::Set(SaveDataUtility::MasterVersion, "m_a:3,m_b:7,broken,m_c:");
    SaveDataUtility::Set(SaveDataUtility::KeyTutorialID, "1,3001,");
    SaveDataUtility::SaveUserData();

    Start();

    EXPECT_EQ(GameManager::Instance()->MasterVersion, (std::map<std::string, int>{{"m_a", 3}, {"m_b", 7}}));
    EXPECT_EQ(TutorialManager::Instance()->CurrentTutorialIDs, (std::set{1, 3001}));
}

TEST_F(GameManagerTest, StartsOverWithoutSavedData) {
    Start();
    auto game = GameManager::Instance();
    // Put into the running GameManager, not into the save data, so DebugInitialize has to clear
    // it.
    game->MasterVersion["m_old"] = 1;
    const std::string oldIdentifier = SaveDataUtility::GetUUID();
    SaveDataUtility::SaveUserData();
    EXPECT_TRUE(SaveDataUtility::DeleteSaveData());

    game->StartRoutine(game->DebugInitialize());

    EXPECT_TRUE(game->MasterVersion.empty());
    EXPECT_NE(SaveDataUtility::GetUUID(), oldIdentifier);
    EXPECT_EQ(SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd), -1);
    EXPECT_NE(TextManager::Instance().GetString("COMMON_BUTTON_OK"), "NONE INIT");
}

TEST_F(GameManagerTest, ReportsWhetherThereIsASession) {
    Start();
    auto game = GameManager::Instance();
    EXPECT_FALSE(game->IsSession());

    // Tells an empty ID from a missing one: before this assignment there was no session.
    game->SessionID = "";
    EXPECT_TRUE(game->IsSession()) << "an empty session ID is valid";
}

}  // namespace
