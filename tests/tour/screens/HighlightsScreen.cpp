/*
 * Films match scenes from local sample data. Run starts the loading, waits until the playback
 * controller is ready, and then awaits Film for one scene at a time, so that scenes never overlap.
 * Film hands its scene over through the shared MatchScenePlaybackManager and collects images while
 * the controller reports Running. An object named AllPlayed is created after the last film strip.
 */
#include "tests/tour/screens/HighlightsScreen.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <set>
#include <sstream>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/resources/Resources.h"
#include "game/match/playback/StadiumAudienceController.h"
#include "tests/tour/runner/FilmStrip.h"
#include "tests/tour/screens/LineUps.h"
#include "tests/tour/screens/SampleData.h"

using game::MatchSceneData;
using game::MatchScenePlaybackManager;

namespace {

constexpr int framesPerImage = 15;  // a film strip contains every 15th frame: two images per second

std::vector<std::string> AllScenes() {
    // Goal01 only serves to locate the folder, so it has to exist even if other scenes are wanted.
    const std::filesystem::path anyScene = engine::Resources::FindFile("MatchPatternData/Goal01");
    std::set<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(anyScene.parent_path())) {
        // The stem drops the extension, and the set merges files that differ only in it and sorts
        // the names. A name with a hyphen, such as "Goal01-x", is left out.
        const std::string name = file.path().stem();
        if (name.find('-') == name.npos) names.insert(name);
    }
    return {names.begin(), names.end()};
}

}  // namespace

void HighlightsScreen::OnFirstFrame() {
    LoadSampleData();
    SetUpLineUps();
    StartRoutine(Run());
}

std::vector<std::string> HighlightsScreen::SelectedScenes() const {
    const char* selection = std::getenv("SCENES");
    // An unset variable falls back to the list stored in the component. A blank one yields no
    // names, so Run films nothing.
    if (!selection) return Scenes;

    std::vector<std::string> names;
    std::istringstream words(selection);
    for (std::string word; words >> word;) names.push_back(word);
    // The word counts only if it stands alone: "all Goal01" is read as two scene names.
    const bool isEverySceneSelected = names == std::vector<std::string>{"all"};
    return isEverySceneSelected ? AllScenes() : names;
}

engine::Routine HighlightsScreen::Run() {
    // These three routines run side by side and are not awaited themselves; the wait for IsReady
    // is what holds back the filming.
    auto stadium = Player->StartRoutine(Player->StadiumInitialize("stadium01"));
    auto balls = Player->StartRoutine(Player->BallInitialize());
    auto footballers = Player->StartRoutine(Player->Initialize());
    co_await Player->EffectInitialize({}, false);
    co_await engine::Until([this] { return Player->IsReady(); });
    Player->StatdiumObject->SetActive(true);

    using Audience = game::StadiumAudienceController;
    for (auto [side, color] :
         {std::pair(&Player->Stadium.Home, "#EA006E"), {&Player->Stadium.Away, "#1048B0"}}) {
        Audience::SetColor(color, side->AudienceCloths);
        Audience::SetColor(color, side->FlagCloths);
    }

    for (const std::string& name : SelectedScenes())
        for (bool attacks : {true, false}) co_await Film(name, attacks);
    engine::SceneObject::New("AllPlayed");
}

// The name is taken by value, so the coroutine owns it while it is suspended.
engine::Routine HighlightsScreen::Film(std::string name, bool isMyTeamAttack) {
    auto& manager = *MatchScenePlaybackManager::Instance();
    manager.IsMyTeamAttack = isMyTeamAttack;
    manager.IsMyTeamHome = isMyTeamAttack;

    MatchSceneData::HighlightSceneData scene;
    scene.SceneName = name;
    // These IDs come from SetUpLineUps: with eleven starters a side, 2 is slot 1 of the player's
    // team and 13 is slot 1 of the opponents.
    scene.OffenseFootballerIDs = {isMyTeamAttack ? 2 : 13};
    auto highlight = std::make_shared<MatchSceneData::HighlightSetData>();
    highlight->Datas = {scene};
    manager.SetHighlightData(highlight);
    co_await Player->CreateScenePrefab(highlight);

    Player->RunScene();
    FilmStrip strip;
    for (int frame = 0; Player->State == game::MatchScenePlaybackController::RunState::Running; ++frame) {
        // Takes frames 1, 16, 31 and so on; frame 0 is skipped.
        if (frame % framesPerImage == 1) strip.Add();
        co_await engine::NextFrame();
    }
    Player->DestroyScenePrefab();
    strip.Save(name + (isMyTeamAttack ? "" : "-defended"));
}

REGISTER_COMPONENT(HighlightsScreen)
