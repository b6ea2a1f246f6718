#include "game/devtools/MatchToolSceneController.h"

#include <algorithm>
#include <cstdlib>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/SoundLoadHelper.h"
#include "game/devtools/DevTools.h"
#include "game/devtools/MatchPlayerDebugView.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/match/MatchSceneDatabase.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/team/GridHelper.h"
#include "game/ui/CommonBackgroundController.h"
#include "game/ui/CommonHeaderController.h"

namespace game {
namespace {

constexpr float slowly = 0.25f;

}  // namespace

engine::Routine MatchToolSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(false, nullptr, false);
    co_await engine::NextFrame();  // this screen wakes before its stage does
    SoundLoadHelper::MatchSoundLoad();
    SetTeams();
    StartRoutine(ScenePlayer->StadiumInitialize());
    StartRoutine(ScenePlayer->BallInitialize());
    StartRoutine(ScenePlayer->Initialize());
    co_await ScenePlayer->EffectInitialize({}, false);
    co_await engine::Until([this] { return ScenePlayer->IsReady(); });
    ScenePlayer->StatdiumObject->SetActive(true);
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    MatchPlayerDebugView::Instance()->GridButtonEvent.Add({this, &MatchToolSceneController::SetGridPosition});
    co_await SceneBase::OnStart();
    OnLoad();
}

// Formations don't matter: each scene says where its footballers stand.
void MatchToolSceneController::SetTeams() {
    auto& manager = *MatchScenePlaybackManager::Instance();
    for (std::size_t i = 0;
         i < TestFootballerIDs.size() && i < MatchScenePlaybackManager::StartingFootballerNum; ++i) {
        const std::size_t place = i % MatchScenePlaybackManager::StaringMemberNum;
        const bool isMine = i < MatchScenePlaybackManager::StaringMemberNum;
        MatchFootballerInfo info(TestFootballerIDs[i]);
        info.IsMyTeam = isMine;
        info.IsGoalKeeper = place + 1 == MatchScenePlaybackManager::StaringMemberNum;
        info.BackNumber = static_cast<int>(info.IsGoalKeeper ? 1 : place + 2);
        info.GridID = GridHelper::CellOf(static_cast<int>(place) * 2);
        info.UniformMasterID = isMine ? 1 : 2;
        const UniformMaster kit = UniformDatabase::Get(info.UniformMasterID);
        info.UniformTextureID = info.IsGoalKeeper ? kit.GkTexture1 : kit.Texture1;
        (isMine ? manager.MyTeamStartingMemberDatas : manager.VsTeamStartingMemberDatas)[place] = info;
    }
}

void MatchToolSceneController::OnLoad() {
    if (!DevTools::SceneGenerator.empty() && std::system(DevTools::SceneGenerator.c_str()) != 0)
        return Message->SetText("The scenes hold a mistake: see the console.");
    ScenePlayer->ForgetScenes();
    playing.Stop();
    playing = StartRoutine(PlayAgain(LoadFileName->GetValue()));
}

engine::Routine MatchToolSceneController::PlayAgain(std::string name) {
    auto& manager = *MatchScenePlaybackManager::Instance();
    while (true) {
        auto highlight = std::make_shared<MatchSceneData::HighlightSetData>();
        highlight->Datas.push_back({.SceneName = name, .GridID = grid});
        manager.IsMyTeamAttack = !isMirrored;
        manager.SetHighlightData(highlight);
        co_await ScenePlayer->CreateScenePrefab(highlight);
        ScenePlayer->RunScene();
        const bool isThere = ScenePlayer->State == MatchScenePlaybackController::RunState::Running;
        Message->SetText(isThere ? name + "  " + std::to_string(ScenePlayer->CurrentGridID)
                                 : "There is no " + name);
        if (!isThere) co_return;
        co_await engine::Until(
            [this] { return ScenePlayer->State != MatchScenePlaybackController::RunState::Running; });
        co_await engine::Seconds(0.5);
    }
}

void MatchToolSceneController::OnStep(int step) {
    auto scenes = MatchSceneDatabase::GetAll();
    auto shown = std::ranges::find_if(
        scenes, [this](const auto& scene) { return LoadFileName->GetValue() == scene.FileName; });
    const auto count = static_cast<int>(scenes.size());
    const int next = (static_cast<int>(shown - scenes.begin()) + step + count) % count;
    LoadFileName->SetValue(std::string(scenes[static_cast<std::size_t>(next)].FileName));
    grid = 0;
    OnLoad();
}

void MatchToolSceneController::OnMirror() {
    isMirrored = !isMirrored;
    OnLoad();
}

void MatchToolSceneController::OnSpeed() { isSlow = !isSlow; }

void MatchToolSceneController::SetGridPosition(int gridID) {
    grid = gridID;
    OnLoad();
}

void MatchToolSceneController::OnFrame() { engine::Time::SetScale(isSlow ? slowly : 1); }
void MatchToolSceneController::OnDestroyed() { engine::Time::SetScale(1); }

REGISTER_COMPONENT(MatchToolSceneController)

}  // namespace game
