/*
 * Loads the screens of the developer tools and checks them from three sides: which prefabs exist
 * with and without the devtools folder, what the server dialog reports when its rows are tapped,
 * and where the practice match scene leads. The fixture adds the devtools folder to the resources
 * before a test starts. The tests then call the handlers directly and let frames pass until the
 * result can be read.
 */
#include <filesystem>

#include "engine/core/Register.h"
#include "game/delivery/SquadDeliveryData.h"
#include "game/devtools/DebugSceneListOutput.h"
#include "game/devtools/DebugSelectServerDialog.h"
#include "game/devtools/DebugSelectServerItem.h"
#include "game/ui/screens/GameSceneManager.h"
#include "tests/game/core/GameFixture.h"

using namespace game;

namespace {

// Tests features of the developer tools that no UI test (tests/tour) covers, because no button leads to them.
class DebugScreensTest : public GameFixture {
protected:
    // The folder is looked up next to the running program, so the working directory of the test
    // run doesn't matter.
    DebugScreensTest() {
        engine::Resources::AddFolder(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                                     "devtools");
    }
};

TEST_F(DebugScreensTest, EveryListedScreenExists) {
    const auto scenes = DebugSceneListOutput::GetSceneList();
    // Guards against an almost empty list, with which the loop below would pass while checking
    // next to nothing.
    EXPECT_GT(scenes.size(), 1u);
    for (const std::string& scene : scenes) EXPECT_TRUE(engine::Prefab::Exists("Scenes/" + scene)) << scene;
}

// Release clients must not contain the debug screens, because links on web pages and in master tables could
// open them.
TEST_F(DebugScreensTest, ReleaseClientsDontContainDebugScreens) {
    const auto scenes = DebugSceneListOutput::GetSceneList();

    // Takes away the folder that the constructor added, so the lookups below see the resources
    // without the developer tools.
    engine::Resources::SetFolder("");

    for (const std::string& scene : scenes) EXPECT_FALSE(engine::Prefab::Exists("Scenes/" + scene)) << scene;
    for (const char* prefab : {"DebugMenu", "MatchDebugMenu", "MatchTutorialSkip"})
        EXPECT_FALSE(engine::Prefab::Exists(std::string("UI/Debug/Prefabs/") + prefab)) << prefab;
}

TEST_F(DebugScreensTest, TheServerListReportsTheTappedServer) {
    std::vector<Server> tapped;
    auto dialog = DebugSelectServerDialog::GenerateForSelectServer(
        {[&tapped](Server server) { tapped.push_back(server); }});
    dialog->RequestBegin();
    Run(30);

    const auto rows = dialog->Object()->GetAllInChildren<DebugSelectServerItem>();
    // Stops the test if the count is wrong, because the code below accesses rows by position.
    ASSERT_EQ(rows.size(), 13u);
    const auto isRed = [](const auto& row) {
        return row->Object()->template Get<engine::Image>()->GetColor().g == 0;
    };
    EXPECT_TRUE(isRed(rows.front()));  // red marks the current server, which is the first by default
    EXPECT_FALSE(isRed(rows.back()));

    rows[1]->OnClickButton();
    rows.back()->OnClickButton();
    EXPECT_EQ(tapped, (std::vector{Server::Qa, Server::QVT_Production}));
    // A tap only goes to the callback. It neither selects the server nor closes the dialog, so a
    // second row could be tapped above.
    EXPECT_EQ(NetworkDefinition::SelectedServer, Server::Non);
    EXPECT_TRUE(dialog);
}

TEST_F(DebugScreensTest, ThePracticeMatchScreenOpensTheSquadScreen) {
    // MatchTest gets the content of the practice scene. Title and Squad get a plain sample scene,
    // because only their names matter here.
    files["Scenes/MatchTest"] = *engine::Resources::Text("Scenes/SinglePractice");
    files["Scenes/Title"] = files["Scenes/Squad"] = *engine::Resources::Text("Scenes/Sample");
    engine::World::LoadScene("Title");
    Run(5);

    auto scenes = GameSceneManager::Instance();
    scenes->ChangeScene(GameSceneName::MatchTest);
    // Waits for the end of the change as well as for the name, so that the checks below don't run
    // in the middle of it.
    RunUntil(
        [&] { return scenes->CurrentSceneName() == GameSceneName::Squad && !scenes->IsChangingScene(); });

    const auto delivery = scenes->GetDeliveryData<SquadDeliveryData>();
    ASSERT_TRUE(delivery);
    EXPECT_EQ(delivery->TeamType, TeamType::Challenge);
    EXPECT_EQ(delivery->PlayerType, PlayerType::Self);
    EXPECT_EQ(delivery->MatchID, 999);
    // The screen above Squad is Title, where the test began, and not MatchTest, which was only
    // passed through.
    EXPECT_EQ(scenes->UpperSceneName(), GameSceneName::Title);
}

}  // namespace
