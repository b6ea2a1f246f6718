/*
 * Runs the MatchScenePlayerEdit tool on a match stage and checks how it loads single scenes, plays
 * sequences and simulates a frame rate. The fixture builds the tool from a small prefab and keeps
 * pointers to its input field and message. The tests act through these, the tool's handlers and
 * key presses, then let frames pass and read the state of the player. The generator command and
 * the frame length are shared by the whole process, so the tests that change them also see to it
 * that they are reset.
 */
#include "game/devtools/MatchScenePlayerEdit.h"

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "game/devtools/DevTools.h"
#include "game/devtools/MatchPlayerDebugView.h"
#include "tests/game/match/MatchStageFixture.h"

using namespace game;

namespace {

class MatchScenePlayerEditTest : public MatchStageFixture {
protected:
    MatchScenePlayerEditTest() {
        // The component refers to its children by name. The child Wrong must stay in front of
        // Playing, because the fixture takes the first text it finds as the message.
        files["Tool"] = R"({ "name": "Tool",
          "MatchScenePlayerEdit": { "LoadFileName": "Name", "Playing": "Playing", "Message": "Wrong",
                                    "SequenceSceneFileNames": ["Shoot01", "Goal01"] },
          "children": [ { "name": "Name", "TextInput": {} }, { "name": "Wrong", "Text": {} },
                        { "name": "Playing", "Text": {} }, { "name": "Cells", "MatchPlayerDebugView": {} } ] })";
        engine::StartEngine();
        player->IsEditorRun = true;
        SetUpStage();

        tool = engine::Instantiate("Tool");
        editor = tool->Get<MatchScenePlayerEdit>();
        name = tool->GetInChildren<engine::TextInput>();
        message = tool->GetInChildren<engine::Text>();
        Run(1);
    }

    // Loads a scene as a user would, by entering its name and starting the load, then gives the
    // tool two frames to switch.
    void Load(const char* scene) {
        name->SetValue(scene);
        editor->PrefabLoad();
        Run(2);
    }
    std::string PlayingScene() const { return editor->SceneData->Object()->name; }

    engine::Ptr<engine::SceneObject> tool;
    engine::Ptr<MatchScenePlayerEdit> editor;
    engine::Ptr<engine::TextInput> name;
    engine::Ptr<engine::Text> message;
};

TEST_F(MatchScenePlayerEditTest, ReloadsScenesAndKeepsPlayingIfTheNextSceneIsInvalid) {
    Load("Dribble01");
    const float before = editor->SceneData->SceneTotalTime;
    // Puts other content under the same name. The name alone can't show that the scene was read
    // again, so the test compares the total time.
    files["MatchPatternData/Dribble01"] = *engine::Resources::Text("MatchPatternData/Goal01");
    Load("Dribble01");
    EXPECT_EQ(PlayingScene(), "Dribble01");
    EXPECT_NE(editor->SceneData->SceneTotalTime, before);

    // Keeps a pointer to the current scene to find out later whether the failed loads have
    // destroyed it.
    const auto previousScene = editor->SceneData;
    Load("NoSuchScene");
    EXPECT_EQ(message->GetText(), "There is no NoSuchScene");

    // Stands in for the scene generator: echo prints the error and false makes the command fail.
    // It stays set while Goal02 is loaded below.
    DevTools::SceneGeneratorCommand = "echo Goal01.scene:7: too far; false";
    Load("Goal01");
    EXPECT_NE(message->GetText().find("Goal01.scene:7: too far"), std::string::npos);
    EXPECT_TRUE(previousScene) << "the scene that was playing before the errors still exists";
    EXPECT_EQ(player->State, Player::RunState::Running);

    Load("Goal02");  // the error in Goal01 doesn't affect other scenes
    EXPECT_EQ(PlayingScene(), "Goal02");
    DevTools::SceneGeneratorCommand.clear();
}

TEST_F(MatchScenePlayerEditTest, PlaysSequencesOnceAndRestartsThemWithTheAKey) {
    // Returns a condition for RunUntil. SceneData is tested first, because PlayingScene
    // dereferences it and no scene is loaded at the beginning.
    const auto isPlaying = [this](const char* scene) {
        return [this, scene] { return editor->SceneData && PlayingScene() == scene; };
    };

    editor->OnSequence();
    RunUntil(isPlaying("Shoot01"));
    RunUntil(isPlaying("Goal01"));
    RunUntil([this] { return player->State == Player::RunState::Played; });
    Run(60);
    EXPECT_EQ(player->State, Player::RunState::Played) << "doesn't start again on its own";

    for (int i = 0; i < 2; ++i) {  // after the sequence and during it
        engine::Input::Press(engine::Key::A);
        Run(2);
        EXPECT_EQ(PlayingScene(), "Shoot01");
        // Leaves the sequence in its second scene, so the next press of the key arrives while it
        // is still playing.
        RunUntil(isPlaying("Goal01"));
    }

    // Mirroring makes the other team attack. The restart by key has to undo this.
    editor->OnMirror();
    EXPECT_FALSE(MatchManager().IsMyTeamAttack);
    engine::Input::Press(engine::Key::A);
    Run(2);
    EXPECT_TRUE(MatchManager().IsMyTeamAttack) << "the A key never mirrors";
}

TEST_F(MatchScenePlayerEditTest, TheSimulatedFrameRateEndsWithTheTool) {
    // Remembered before the tool changes it, because the last check expects exactly this value
    // again.
    const double defaultLength = engine::Time::frameLength;

    editor->DebugFps = 20;
    editor->TimeScale = 0.5f;
    Run(1);
    EXPECT_DOUBLE_EQ(engine::Time::frameLength, 1 / 20.0);
    EXPECT_EQ(engine::Time::Scale(), 0.5f);

    editor->RandamRangeDebugFps = 11;  // lowers the rate by up to 10 frames per second
    // The set is sorted, so its first element is the shortest frame, 1/20 s at the full rate, and
    // its last the longest, at most 1/10 s at 20 - 10 frames per second. More than two different
    // lengths show that the rate really varies.
    std::set<double> lengths;
    for (int i = 0; i < 200; ++i) {
        Run(1);
        lengths.insert(engine::Time::frameLength);
    }

    EXPECT_GT(lengths.size(), 2u);
    EXPECT_GE(*lengths.begin(), 1 / 20.0);
    EXPECT_LE(*lengths.rbegin(), 1 / 10.0);

    // Destroys the tool at once, so the values must be back without another frame.
    engine::DestroyNow(tool);
    EXPECT_EQ(engine::Time::frameLength, defaultLength);
    EXPECT_EQ(engine::Time::Scale(), 1);
}

}  // namespace
