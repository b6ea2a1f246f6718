#include "game/devtools/MatchScenePlayerEdit.h"

#include <algorithm>
#include <cstdio>
#include <iterator>
#include <sstream>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/resources/Resources.h"
#include "game/core/Utility.h"
#include "game/devtools/DevTools.h"
#include "game/devtools/MatchPlayerDebugView.h"
#include "game/masterdata/match/MatchSceneDatabase.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

using engine::Time;

namespace {
const double defaultFrameLength = Time::frameLength;

MatchScenePlaybackController& ScenePlayer() { return *MatchManager().ScenePlaybackController; }

// Regenerates all match scenes from their source files. Returns the error messages, or an empty string on
// success. Scenes with errors remain unchanged.
std::string GenerateScenes() {
    if (DevTools::SceneGeneratorCommand.empty()) return "";

    std::string errorText = "The scenes can't be generated:\n";
    bool isSuccess = false;
    const std::string command = DevTools::SceneGeneratorCommand + " 2>&1";
    if (FILE* generator = popen(command.c_str(), "r")) {
        int character = std::fgetc(generator);
        while (character != EOF) {
            errorText += static_cast<char>(character);
            character = std::fgetc(generator);
        }
        isSuccess = pclose(generator) == 0;
    }
    engine::Resources::FindNewFiles();
    return isSuccess ? "" : errorText;
}
}  // namespace

void MatchScenePlayerEdit::OnFirstFrame() {
    MatchPlayerDebugView::Instance()->GridButtonEvent.Add({this, &MatchScenePlayerEdit::SetGridPosition});
    StartRoutine(DebugUpdate());
}

void MatchScenePlayerEdit::OnFrame() {
    if (!sceneNames.empty() && engine::Input::IsPressed(engine::Key::A)) StartPlay();
}

std::vector<std::string> MatchScenePlayerEdit::EnteredNames() const {
    std::istringstream words(LoadFileName->GetValue());
    return {std::istream_iterator<std::string>(words), {}};
}

// Regenerates all match scenes, and plays those whose names were entered. If an entered scene has errors or
// doesn't exist, the previous scenes remain selected.
void MatchScenePlayerEdit::PrefabLoad() {
    MatchPlayerDebugView::DebugTimeStart();
    const std::string errors = GenerateScenes();
    Message->SetText(errors);

    const auto enteredNames = EnteredNames();
    for (const std::string& name : enteredNames) {
        const bool hasError = errors.find(name + ".scene:") != errors.npos;
        if (hasError) return;
        if (!engine::Prefab::Exists(MatchScenePlaybackController::ScenePath + name)) {
            Message->SetText("There is no " + name);
            return;
        }
    }
    if (enteredNames.empty()) return;

    SelectScenes(enteredNames);
    ScenePlayer().ClearSceneCache();
    StartPlay();
    constexpr bool isError = true;  // otherwise, the time isn't logged
    MatchPlayerDebugView::DebugTimeLog("Load", isError);
}

// Sets the scenes to be played. In a sequence, each scene takes place in the cell that it specifies, until
// another cell is selected.
void MatchScenePlayerEdit::SelectScenes(const std::vector<std::string>& newSceneNames) {
    if (newSceneNames.size() > 1) selectedCell = 0;
    sceneNames = newSceneNames;
}

void MatchScenePlayerEdit::StartPlay() {
    isMirrored = false;
    RestartPlayback();
}

void MatchScenePlayerEdit::OnMirror() {
    isMirrored = true;
    RestartPlayback();
}

void MatchScenePlayerEdit::RestartPlayback() {
    playback.Stop();
    playback = StartRoutine(CombinedSceneLoad());
}

// Plays the selected scenes once. Hides the buttons for the cells of the pitch in the meantime.
engine::Routine MatchScenePlayerEdit::CombinedSceneLoad() {
    MatchPlayerDebugView::DebugButtonEnabled(false);
    auto highlight = std::make_shared<MatchSceneData::HighlightSetData>();
    for (const std::string& name : sceneNames)
        highlight->Datas.push_back({.SceneName = name, .GridID = selectedCell});
    auto& manager = MatchManager();
    manager.IsMyTeamAttack = !isMirrored;
    manager.SetHighlightData(highlight);

    co_await ScenePlayer().CreateScenePrefab(highlight);
    ScenePlayer().RunScene();
    while (ScenePlayer().State == MatchScenePlaybackController::RunState::Running) {
        SceneData = manager.CurrentSceneData;
        Playing->SetText(SceneData->Object()->name + "  " + std::to_string(ScenePlayer().CurrentGridID));
        co_await engine::NextFrame();
    }

    MatchPlayerDebugView::DebugButtonEnabled(true);
}

void MatchScenePlayerEdit::OnStep(int step) {
    const auto scenes = MatchSceneDatabase::GetAll();
    const auto current = std::ranges::find_if(
        scenes, [this](const auto& scene) { return LoadFileName->GetValue() == scene.FileName; });
    const auto count = static_cast<int>(scenes.size());
    const auto index = static_cast<int>(current - scenes.begin());
    const int next = (index + step + count) % count;

    LoadFileName->SetValue(std::string(scenes[static_cast<std::size_t>(next)].FileName));
    selectedCell = 0;
    PrefabLoad();
}

// Plays a complete attack: enters the names of its scenes in the text field, and loads them.
void MatchScenePlayerEdit::OnSequence() {
    std::string names;
    for (const std::string& name : SequenceSceneFileNames) {
        if (!names.empty()) names += " ";
        names += name;
    }
    LoadFileName->SetValue(names);
    PrefabLoad();
}

// Plays the scenes in another cell of the pitch.
void MatchScenePlayerEdit::SetGridPosition(int gridID) {
    selectedCell = gridID;
    RestartPlayback();
}

void MatchScenePlayerEdit::OnSpeed() {
    constexpr float slowMotion = 0.25f;
    TimeScale = TimeScale < 1 ? 1 : slowMotion;
}

// Selects the next simulated frame rate.
void MatchScenePlayerEdit::OnFrameRate() {
    struct FrameRateOption {
        const char* name;
        int rate, maxReduction;
    };
    static constexpr FrameRateOption options[] = {
        {"30 fps", 30, 0}, {"20 fps", 20, 0}, {"10 fps", 10, 0}, {"10-30", 30, 21}};

    const auto* current = std::ranges::find_if(options, [this](const FrameRateOption& option) {
        return option.rate == DebugFps && option.maxReduction == RandamRangeDebugFps;
    });
    const FrameRateOption& next = current < std::end(options) - 1 ? current[1] : options[0];

    DebugFps = next.rate;
    RandamRangeDebugFps = next.maxReduction;
    FrameRate->SetText(next.name);
}

// Keeps applying the selected speed and the simulated frame rate.
engine::Routine MatchScenePlayerEdit::DebugUpdate() {
    while (true) {
        const int maxReduction = RandamRangeDebugFps > 0 ? Utility::RandomBelow(RandamRangeDebugFps) : 0;
        Time::frameLength = 1.0 / std::max(1, DebugFps - maxReduction);
        Time::SetScale(TimeScale);
        if (RandamRangeDebugFps > 0) co_await engine::UnscaledSeconds(RandamRangeInterval);
        co_await engine::NextFrame();
    }
}

void MatchScenePlayerEdit::OnDestroyed() {
    Time::frameLength = defaultFrameLength;
    Time::SetScale(1);
}

REGISTER_COMPONENT(MatchScenePlayerEdit)

}  // namespace game
