// Playing scenes. The stage is set up in MatchStageSetUp.cpp.
#include "game/match/playback/MatchScenePlaybackController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/SoundManager.h"
#include "game/match/playback/MatchEffectPlaybackController.h"
#include "game/match/playback/MatchPanels.h"
#include "game/match/playback/SceneCast.h"
#include "game/match/tracks/MatchArmController.h"
#include "game/match/tracks/MatchBallManager.h"
#include "game/match/tracks/MatchFootballerController.h"
#include "game/net/club/GridHelper.h"

namespace game {

using engine::Ptr;
using engine::Time;

namespace {

// Seconds before a scene's end at which its panels close.
constexpr float panelsClose = 0.75f, tacticsClose = 1;
constexpr float loopFade = 0.6f;              // of the crowd that hopes for a goal
constexpr glm::vec2 cellSize(9.18f, 14.15f);  // of the formation's cells on the pitch

bool HasCue(const MatchSceneData& scene, MatchUIAnimationType type) {
    for (const auto& pattern : scene.CameraPlayback->ThisCameraPatternControllers)
        for (const auto& cue : pattern.UIAnimationDatas.value_or(std::vector<MatchPatternUIAnimationData>()))
            if (cue.AnimationType == type) return true;
    return false;
}

bool HasEffectStop(const MatchSceneData& scene) {
    auto stops = [](const auto& patterns) {
        for (const auto& pattern : patterns)
            for (const auto& effect : pattern.EffectDatas)
                if (effect.IsStop) return true;
        return false;
    };
    return stops(scene.BallPlayback->BallPatternControllers) ||
           std::any_of(scene.FootballerPlayback.begin(), scene.FootballerPlayback.end(),
                       [&](const auto& track) { return stops(track->FootballerPatternControllers); });
}

}  // namespace

void MatchScenePlaybackController::RunScene() {
    Stop();
    State = RunState::Running;
    run = StartRoutine(SceneUpdate());
}

// At once, with all that it had set in motion.
void MatchScenePlaybackController::Stop() {
    if (State != RunState::Running) return;
    run.Stop();
    State = RunState::Stopped;
    if (playing) FinishScene(*playing);
    CleanUp(0.15f);
}

engine::Routine MatchScenePlaybackController::SceneUpdate() {
    CountUnseenGoal();
    if (MatchSceneDatas.empty()) {
        State = RunState::Empty;
        co_return;
    }
    BeginRun();
    for (std::size_t i = 0; i < MatchSceneDatas.size(); ++i) co_await Play(MatchSceneDatas[i]);
    CleanUp(loopFade);
    if (MatchManager().Panels) co_await MatchManager().Panels->IntervalFadeOut();
    State = RunState::Played;
}

// A goal counts also when the client lacks the scene in which it falls.
void MatchScenePlaybackController::CountUnseenGoal() {
    const MatchTurnData* turn = MatchManager().CurrentTurn();
    auto showsGoal = [this](const Scene& each) {
        return HasCue(Lent(each->CombinedCameraSceneData, *each), MatchUIAnimationType::Goal);
    };
    if (turn && turn->ShootResult == HighlightShootResultType::Success &&
        std::ranges::none_of(MatchSceneDatas, showsGoal))
        MatchManager().GoalPlay();
}

void MatchScenePlaybackController::BeginRun() {
    auto& manager = MatchManager();
    manager.FootballerEffectControllers.clear();
    manager.BallEffectControllers.clear();
    manager.SoundControllers.clear();
    manager.CombinationInitialize();
    const MatchSceneData& last = *MatchSceneDatas.back();
    manager.IsSkillFinishTimingSetting = HasCue(last, MatchUIAnimationType::SkillFinish);
    manager.IsSkillEffectFinishTimingSetting = HasEffectStop(last);
    isShootSkillOpen = false;
    if (!IsGachaScene) BallManager->ChangeTrailEffect();
    if (manager.Status != MatchScenePlaybackManager::MatchStatus::Half) manager.ClockPlay();
    if (manager.Panels && !IsGachaScene) manager.Panels->IntervalFadeIn();
}

// Nothing of a run is left over, neither light nor sound.
void MatchScenePlaybackController::CleanUp(float soundFade) {
    auto& manager = MatchManager();
    manager.SetAudienceAnimation(manager.IsHomeAttack(),
                                 MatchScenePlaybackManager::AudienceAnimatorType::Normal);
    manager.DestroyEffect();
    manager.FootballerEffectControllers.clear();
    manager.BallEffectControllers.clear();
    manager.SoundControllers.clear();
    if (int& loop = manager.LoopSoundPlayingID; loop > 0) {
        SoundManager::Instance()->FadeSound(loop, soundFade, nullptr);
        loop = 0;
    }
    if (!IsEditorRun) Time::SetScale(1);
}

engine::Routine MatchScenePlaybackController::Play(Scene scene) {
    playing = scene;
    bool hasStarted = Start(*scene);
    const MatchTurnData* turn = MatchManager().CurrentTurn();
    isSkillOpen = turn && turn->IsSpecialorCombinationTurn();
    isShootSkillOpen |= MatchManager().IsShootParameterScene();
    if (!IsEditorRun) Time::SetScale(1);
    for (float left = scene->SceneTotalTime; hasStarted && !MatchManager().IsSceneEnd;
         left -= Time::Delta()) {
        lights.Show(*scene, scene->SceneTotalTime - left, Sun);
        RunTracks(*scene);
        if (MatchManager().IsSceneEnd) break;
        EffectUpdate();
        TimeScaleUpdate();
        ClosePanels(*scene, left);
        co_await engine::NextFrame();
    }
    ClosePanelsAtEnd();
    FinishScene(*scene);
}

// Who plays whom is settled before the camera looks for them.
bool MatchScenePlaybackController::Start(MatchSceneData& scene) {
    auto& manager = MatchManager();
    scene.Object()->SetActive(true);
    manager.IsAnimationInitialized = manager.IsKeeperChange = false;
    manager.CurrentSceneData = &scene;
    if (manager.ArmModelController) manager.ArmModelController->Object()->SetActive(false);
    if (IsGachaScene) manager.IsMyTeamAttack = true;
    scene.HighlightData = manager.CurrentHighLightData;
    const auto& datas = scene.HighlightData->Datas;
    scene.HighlightIndex =
        static_cast<int>(std::find_if(datas.begin(), datas.end(),
                                      [&](auto& data) { return data.SceneName == scene.Object()->name; }) -
                         datas.begin());
    const auto* use = scene.Current();
    if (use && use->IsChanged()) FootballerChange(*use);
    manager.FootballerVisibleClear();
    Place(scene, use);
    if (use && use->SceneID > 0) {
        NameForCommentary(*use);
        manager.CommentaryPlay(use->SceneID);
        manager.TutorialWindowPlay(use->SceneID);
        if (use->SceneID == MatchSceneData::PointViewScene && manager.Panels)
            manager.Panels->HighlightGoalAnimationPlay();
    }
    manager.SceneStartInitialze();
    camera = Lent(scene.CombinedCameraSceneData, scene).CameraPlayback;
    Cast(scene);
    BallStart(Lent(scene.CombinedBallSceneData, scene));
    camera->StopPlay();
    litShot = -1;
    return !camera->ThisCameraPatternControllers.empty();
}

// On the way to the shot the lines name who has the ball there, and who is against him; at the shot, the two
// of the duel.
void MatchScenePlaybackController::NameForCommentary(const MatchSceneData::HighlightSceneData& use) {
    auto& manager = MatchManager();
    const MatchTurnData* turn = manager.CurrentTurn();
    if (!manager.Panels) return;
    manager.Panels->SetCommentaryVariable(CommentaryVariableType::Grid, std::to_string(CurrentGridID));
    if (!use.IsCommentaryScene || !turn) return;
    auto name = [&](CommentaryVariableType variable, const std::vector<int>& ids, int duellist) {
        int id = use.IsShootScene || ids.empty() ? duellist : ids[0];
        manager.Panels->SetCommentaryVariable(variable, manager.GetFootballerNameByID(id));
    };
    name(CommentaryVariableType::OffenseKeyFootballer, use.OffenseFootballerIDs, turn->OffenseFootballerID);
    name(CommentaryVariableType::DefenseKeyFootballer, use.DefenseFootballerIDs, turn->DefenseFootballerID);
}

// In its cell, turned round when the other side attacks.
void MatchScenePlaybackController::Place(MatchSceneData& scene,
                                         const MatchSceneData::HighlightSceneData* use) {
    bool isMirrored = use && use->IsTurnMirror && !MatchManager().IsMyTeamAttack;
    for (MatchSceneData* each :
         {&scene, &Lent(scene.CombinedCameraSceneData, scene), &Lent(scene.CombinedBallSceneData, scene)})
        each->MirrorInitialize(isMirrored);
    for (const std::string& name : scene.CombinedFootballerSceneDatas)
        Lent(name, scene).MirrorInitialize(isMirrored);
    MatchManager().CurrentSceneData = &scene;
    int cell = use && use->GridID >= 1 ? use->GridID : scene.GridID;
    CurrentGridID =
        isMirrored || (use && !MatchManager().IsMyTeamAttack) ? GridHelper::GridMirrorPosition(cell) : cell;
    if (!GridHelper::IsOnField(CurrentGridID)) return;
    int row = CurrentGridID / 10, column = CurrentGridID % 10;
    MatchManager().GridPositionOffset = glm::vec3((column - 3) * cellSize.x, 0, (3 - row) * cellSize.y);
}

// A scene whose borrowed one is missing plays with its own tracks.
MatchSceneData& MatchScenePlaybackController::Lent(const std::string& name, MatchSceneData& scene) {
    if (name.empty()) return scene;
    auto found = ScenePrefabCaches.find(FileOf(name, MatchManager().CurrentHighLightData));
    return found == ScenePrefabCaches.end() ? scene : *found->second;
}

std::vector<int> MatchScenePlaybackController::Models(const std::vector<int>& footballerIDs,
                                                      bool isMyTeam) const {
    std::vector<int> models;
    for (int id : footballerIDs)
        for (std::size_t i = 0; i < FootballerControllers.size(); ++i) {
            const MatchFootballerInfo& info = FootballerControllers[i]->Info;
            if (id == 0 || info.IsMyTeam != isMyTeam || !MatchManager().IsMeant(info, id)) continue;
            models.push_back(static_cast<int>(i));
            break;
        }
    return models;
}

void MatchScenePlaybackController::Cast(MatchSceneData& scene) {
    auto& manager = MatchManager();
    manager.FootballerIndexList.clear();
    const auto* use = scene.Current();
    bool isMineAttacking = manager.IsMyTeamAttack != (use && use->IsChangeTeam);
    std::array<bool, SceneCast::places> isUsed{};
    std::size_t count = std::min(scene.FootballerPlayback.size(), isUsed.size());
    for (std::size_t i = 0; i < count; ++i)
        isUsed[i] = !scene.FootballerPlayback[i]->FootballerPatternControllers.empty();
    auto team = [&](bool isMine, const std::vector<int>& ids) {
        SceneCast::Team team{
            onPitch[isMine],
            isMine ? ChangeFootballerOffenseGoalKeeperID : ChangeFootballerDefenseGoalKeeperID,
            Models(ids, isMine)};
        // A keeper who comes on walks in with the others.
        bool walks = use && (use->IsChanged() || use->IsKeeperChangeEnabled);
        if (walks && std::count(team.named.begin(), team.named.end(), team.keeper)) team.keeper = -1;
        return team;
    };
    static const std::vector<int> nobody;
    auto attack = team(isMineAttacking, use ? use->OffenseFootballerIDs : nobody);
    auto defense = team(!isMineAttacking, use ? use->DefenseFootballerIDs : nobody);
    if (use && use->WorkOutPkKeeperFootballerID >= 1)
        for (int model : Models({use->WorkOutPkKeeperFootballerID}, !isMineAttacking)) defense.keeper = model;
    auto cast = SceneCast::Choose(attack, defense, isUsed);
    manager.OrderModelIndexs.assign(cast.begin(), cast.end());
    tracks.clear();
    for (std::size_t i = 0; i < count; ++i)
        if (isUsed[i] && (cast[i] >= 0 || IsGachaScene))
            FootballerStart(scene, scene.FootballerPlayback[i], std::max(cast[i], 0));
    for (const std::string& name : scene.CombinedFootballerSceneDatas) CastLent(scene, Lent(name, scene));
    if (use && use->SceneID == MatchSceneData::SendingOffScene)
        for (int model : Models(use->OffenseFootballerIDs, isMineAttacking))
            std::erase(onPitch[isMineAttacking], model);
}

void MatchScenePlaybackController::FootballerStart(MatchSceneData& scene,
                                                   const Ptr<FootballerScenePlaybackController>& track,
                                                   int model) {
    track->StopPlay();
    track->FootballerModelIndex = model;
    track->Initialize(scene);
    tracks.push_back(track);
}

// Borrowed tracks are played by who has nothing to do yet.
void MatchScenePlaybackController::CastLent(MatchSceneData& scene, MatchSceneData& lender) {
    if (&scene == &lender) return;
    auto& manager = MatchManager();
    for (const auto& track : lender.FootballerPlayback) {
        if (track->FootballerPatternControllers.empty()) continue;
        int first = track->IsOffenseTeam ? 0 : SceneCast::side, keeper = first + SceneCast::side - 1;
        for (int place = track->IsGoalKeeper ? keeper : first;
             place <= (track->IsGoalKeeper ? keeper : keeper - 1); ++place) {
            int model = manager.OrderModelIndexs[place];
            auto& busy = manager.FootballerIndexList;
            if (model < 0 || std::find(busy.begin(), busy.end(), model) != busy.end()) continue;
            FootballerStart(scene, track, model);
            break;
        }
    }
}

// A ball that nobody needs isn't left hanging in the air.
void MatchScenePlaybackController::BallStart(MatchSceneData& scene) {
    auto& ball = *MatchManager().BallController;
    const auto& patterns = scene.BallPlayback->BallPatternControllers;
    ball.BallPlaybackController = scene.BallPlayback;
    ball.ObjectParent()->SetActive(false);
    ball.HideTrail();
    for (std::size_t i = 0; i < patterns.size(); ++i) {
        if (!patterns[i].RunOnPlay) continue;
        ball.ObjectParent()->SetActive(true);
        ball.StartPattern(static_cast<int>(i));
    }
}

// Footballers first, so that the camera sees them where they are.
void MatchScenePlaybackController::RunTracks(MatchSceneData&) {
    for (const auto& track : tracks) track->RunPatterns();
    if (camera->RunPatterns()) MatchManager().IsSceneEnd = true;
}

void MatchScenePlaybackController::EffectUpdate() {
    auto update = [](auto controllers) {  // an effect may end the list
        for (const auto& controller : controllers) controller->Update();
    };
    update(MatchManager().BallEffectControllers);
    update(MatchManager().FootballerEffectControllers);
}

// Once everybody stands where this frame shows him.
void MatchScenePlaybackController::OnLateFrame() {
    if (State != RunState::Running || !camera || MatchManager().IsSceneEnd) return;
    MatchManager().BallController->Follow();
    camera->UpdateMovement();
    LightShot();
}

// From the left, so that every body is lit on one half and shaded on the other; it stays until the next cut.
void MatchScenePlaybackController::LightShot() {
    if (!Sun || std::exchange(litShot, camera->CurrentPatternIndex) == camera->CurrentPatternIndex) return;
    const glm::vec3 side = CameraObject->transform().Right() + CameraObject->transform().Forward() * 0.25f;
    Sun->transform().LookAt(Sun->transform().Position() + glm::vec3(side.x, -0.75f, side.z));
}

void MatchScenePlaybackController::FinishScene(MatchSceneData& scene) {
    for (const auto& track : tracks)
        if (track) track->ResetPatterns();
    tracks.clear();
    if (camera) camera->StopPlay();
    camera = nullptr;
    playing = nullptr;
    if (auto& ball = MatchManager().BallController) {
        ball->StopRoutines();
        ball->Initialize();
        BallManager->StopTweens(true);
        BallManager->Stop();
        if (ball->BallPlaybackController) ball->BallPlaybackController->StopPlay();
    }
    if (!IsEditorRun) scene.Object()->SetActive(false);
}

// By the first that is open. Those of a shot stay until it is in, or until nothing follows it.
void MatchScenePlaybackController::ClosePanels(const MatchSceneData& scene, float left) {
    auto& manager = MatchManager();
    const auto* use = scene.Current();
    if (manager.IsSkillFinishTimingSetting) return;
    if (isSkillOpen || isShootSkillOpen) {
        const bool isLast = !MatchSceneDatas.empty() && MatchSceneDatas.back().Raw() == &scene;
        if (left >= panelsClose || (!isSkillOpen && !isLast && !scene.IsCurrentGoalScene())) return;
        manager.SkillFinishPlay();
        manager.ParameterFinishPlay();
        (isSkillOpen ? isSkillOpen : isShootSkillOpen) = false;
    } else if (use && use->IsChanged()) {
        if (left < panelsClose) manager.ChangeFinishPlay();
    } else if (manager.IsFoulScene) {
        if (left >= panelsClose) return;
        manager.OnNameErasePlay();
        manager.IsFoulScene = false;
    } else if (manager.IsTacticsChangeScene && left < tacticsClose) {
        manager.OnTactcsErasePlay();
        manager.IsTacticsChangeScene = false;
    }
}

void MatchScenePlaybackController::ClosePanelsAtEnd() {
    auto& manager = MatchManager();
    if (IsGachaScene) return;
    if (manager.IsKeyScene()) {
        if (!manager.IsSkillFinishTimingSetting && !isSkillOpen) {
            manager.SkillFinishPlay();
            manager.ParameterFinishPlay();
        }
        if (manager.Panels && manager.Panels->IsSkillPlaying()) manager.ParameterErasePlay();
    }
    if (manager.IsSkillEffectFinishTimingSetting) return;
    manager.DestroyEffect();  // the next scene's men stand elsewhere
    manager.FootballerEffectControllers.clear();
}

// Who comes on takes the place of who goes; keepers change in their goal.
void MatchScenePlaybackController::FootballerChange(const MatchSceneData::HighlightSceneData& change) {
    MatchManager().DebugLog(Join(change.InFootballerId, " > ", change.OutFootballerId));
    for (bool isMine : {true, false}) {
        auto in = Models({change.InFootballerId}, isMine), out = Models({change.OutFootballerId}, isMine);
        if (in.empty()) continue;
        auto& men = onPitch[isMine];
        int& keeper = isMine ? ChangeFootballerOffenseGoalKeeperID : ChangeFootballerDefenseGoalKeeperID;
        bool isKeeper = FootballerControllers[in[0]]->Info.IsGoalKeeper;
        if (isKeeper) {
            keeper = in[0];
            MatchManager().IsKeeperChange = true;
            if (!out.empty()) std::erase(men, out[0]);
        } else if (!out.empty()) {
            std::replace(men.begin(), men.end(), out[0], in[0]);
        }
    }
}

// Frames that take too long slow the match down a little, until its next scene.
void MatchScenePlaybackController::TimeScaleUpdate() {
    if (IsEditorRun || IsGachaScene || Time::Scale() <= 0 || Time::Delta() <= 0) return;
    float ratio = OneFrameMillisec / Time::Delta();
    for (float step = 0.95f; step > 0.74f; step -= 0.05f)
        if (ratio <= step && Time::Scale() >= step - 0.001f) return Time::SetScale(step - 0.05f);
}

REGISTER_COMPONENT(MatchScenePlaybackController)

}  // namespace game
