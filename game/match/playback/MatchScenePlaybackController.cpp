// Plays match scenes. The functions that set up the stage are in MatchStageSetUp.cpp.
#include "game/match/playback/MatchScenePlaybackController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/SoundManager.h"
#include "game/match/playback/MatchEffectPlaybackController.h"
#include "game/match/playback/MatchPanels.h"
#include "game/match/playback/RoleAssignment.h"
#include "game/match/tracks/MatchArmController.h"
#include "game/match/tracks/MatchBallManager.h"
#include "game/match/tracks/MatchFootballerController.h"
#include "game/net/club/GridHelper.h"

namespace game {

using engine::Ptr;
using engine::Time;

namespace {

// How long before the end of a scene its information panels close, in seconds.
constexpr float panelCloseSeconds = 0.75f, tacticsPanelCloseSeconds = 1;
constexpr float loopFadeSeconds = 0.6f;       // fade-out of the looped crowd noise, in seconds
constexpr glm::vec2 cellSize(9.18f, 14.15f);  // size of a cell of the pitch grid, in metres

bool HasCue(const MatchSceneData& scene, MatchUIAnimationType type) {
    for (const auto& pattern : scene.CameraPlayback->ThisCameraPatternControllers)
        for (const auto& cue : pattern.UIAnimationDatas.value_or(std::vector<MatchPatternUIAnimationData>()))
            if (cue.AnimationType == type) return true;
    return false;
}

bool HasEffectStop(const MatchSceneData& scene) {
    auto hasStop = [](const auto& patterns) {
        for (const auto& pattern : patterns)
            for (const auto& effect : pattern.EffectDatas)
                if (effect.IsStop) return true;
        return false;
    };
    return hasStop(scene.BallPlayback->BallPatternControllers) ||
           std::any_of(scene.FootballerPlayback.begin(), scene.FootballerPlayback.end(),
                       [&](const auto& track) { return hasStop(track->FootballerPatternControllers); });
}

}  // namespace

void MatchScenePlaybackController::RunScene() {
    Stop();
    State = RunState::Running;
    run = StartRoutine(SceneUpdate());
}

// Stops the playback of the highlight immediately, including effects and sounds.
void MatchScenePlaybackController::Stop() {
    if (State != RunState::Running) return;
    run.Stop();
    State = RunState::Stopped;
    if (currentScene) FinishScene(*currentScene);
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
    CleanUp(loopFadeSeconds);
    if (MatchManager().Panels) co_await MatchManager().Panels->IntervalFadeOut();
    State = RunState::Played;
}

// If the turn ends with a goal that no scene shows, adds the goal to the score. This happens, for example, if
// a scene file is missing.
void MatchScenePlaybackController::CountUnseenGoal() {
    const MatchTurnData* turn = MatchManager().CurrentTurn();
    auto showsGoal = [this](const Scene& each) {
        return HasCue(ReferencedScene(each->CombinedCameraSceneData, *each), MatchUIAnimationType::Goal);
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

// Resets everything that would otherwise continue after the highlight: effects, sounds, crowd mood and time
// scale.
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
    currentScene = scene;
    bool hasStarted = Start(*scene);
    const MatchTurnData* turn = MatchManager().CurrentTurn();
    isSkillOpen = turn && turn->IsSpecialorCombinationTurn();
    isShootSkillOpen |= MatchManager().IsShootParameterScene();
    if (!IsEditorRun) Time::SetScale(1);
    for (float remaining = scene->SceneTotalTime; hasStarted && !MatchManager().IsSceneEnd;
         remaining -= Time::Delta()) {
        lights.Update(*scene, scene->SceneTotalTime - remaining, Sun);
        RunTracks(*scene);
        if (MatchManager().IsSceneEnd) break;
        EffectUpdate();
        TimeScaleUpdate();
        ClosePanels(*scene, remaining);
        co_await engine::NextFrame();
    }
    ClosePanelsAtEnd();
    FinishScene(*scene);
}

// Starts a scene. Returns false if it has no camera shots.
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
    const auto* entry = scene.Current();
    if (entry && entry->IsChanged()) FootballerChange(*entry);
    manager.FootballerVisibleClear();
    PlaceScene(scene, entry);
    if (entry && entry->SceneID > 0) {
        SetCommentaryNames(*entry);
        manager.CommentaryPlay(entry->SceneID);
        manager.TutorialWindowPlay(entry->SceneID);
        if (entry->SceneID == MatchSceneData::PointViewScene && manager.Panels)
            manager.Panels->HighlightGoalAnimationPlay();
    }
    manager.SceneStartInitialze();
    camera = ReferencedScene(scene.CombinedCameraSceneData, scene).CameraPlayback;
    AssignRoles(scene);  // before BallStart, because ball patterns look up footballers by role
    BallStart(ReferencedScene(scene.CombinedBallSceneData, scene));
    camera->StopPlay();
    sunlightShotIndex = -1;
    return !camera->ThisCameraPatternControllers.empty();
}

// Sets the names that the commentary mentions. For a shot, these are the footballers in the duel; otherwise,
// they are the main footballers of the scene.
void MatchScenePlaybackController::SetCommentaryNames(const MatchSceneData::HighlightSceneData& entry) {
    auto& manager = MatchManager();
    const MatchTurnData* turn = manager.CurrentTurn();
    if (!manager.Panels) return;
    manager.Panels->SetCommentaryVariable(CommentaryVariableType::Grid, std::to_string(CurrentGridID));
    if (!entry.IsCommentaryScene || !turn) return;
    auto name = [&](CommentaryVariableType variable, const std::vector<int>& ids, int duelistID) {
        int id = entry.IsShootScene || ids.empty() ? duelistID : ids[0];
        manager.Panels->SetCommentaryVariable(variable, manager.GetFootballerNameByID(id));
    };
    name(CommentaryVariableType::OffenseKeyFootballer, entry.OffenseFootballerIDs, turn->OffenseFootballerID);
    name(CommentaryVariableType::DefenseKeyFootballer, entry.DefenseFootballerIDs, turn->DefenseFootballerID);
}

// Selects the cell of the pitch grid where the scene takes place. If the opponent attacks, mirrors the cell
// and, if IsTurnMirror is set, also the movements in the scene.
void MatchScenePlaybackController::PlaceScene(MatchSceneData& scene,
                                              const MatchSceneData::HighlightSceneData* entry) {
    bool isMirrored = entry && entry->IsTurnMirror && !MatchManager().IsMyTeamAttack;
    for (MatchSceneData* each : {&scene, &ReferencedScene(scene.CombinedCameraSceneData, scene),
                                 &ReferencedScene(scene.CombinedBallSceneData, scene)})
        each->MirrorInitialize(isMirrored);
    for (const std::string& name : scene.CombinedFootballerSceneDatas)
        ReferencedScene(name, scene).MirrorInitialize(isMirrored);
    MatchManager().CurrentSceneData = &scene;
    int cell = entry && entry->GridID >= 1 ? entry->GridID : scene.GridID;
    CurrentGridID =
        isMirrored || (entry && !MatchManager().IsMyTeamAttack) ? GridHelper::GridMirrorPosition(cell) : cell;
    if (!GridHelper::IsOnField(CurrentGridID)) return;
    int row = CurrentGridID / 10, column = CurrentGridID % 10;
    MatchManager().GridPositionOffset = glm::vec3((column - 3) * cellSize.x, 0, (3 - row) * cellSize.y);
}

// Returns the scene with this name. If `name` is empty or unknown, returns `scene`.
MatchSceneData& MatchScenePlaybackController::ReferencedScene(const std::string& name,
                                                              MatchSceneData& scene) {
    if (name.empty()) return scene;
    auto found = ScenePrefabCaches.find(FileOf(name, MatchManager().CurrentHighLightData));
    return found == ScenePrefabCaches.end() ? scene : *found->second;
}

std::vector<int> MatchScenePlaybackController::ModelIndicesOf(const std::vector<int>& footballerIDs,
                                                              bool isMyTeam) const {
    std::vector<int> models;
    for (int id : footballerIDs)
        for (std::size_t i = 0; i < FootballerControllers.size(); ++i) {
            const MatchFootballerInfo& info = FootballerControllers[i]->Info;
            if (id == 0 || info.IsMyTeam != isMyTeam || !MatchManager().HasID(info, id)) continue;
            models.push_back(static_cast<int>(i));
            break;
        }
    return models;
}

void MatchScenePlaybackController::AssignRoles(MatchSceneData& scene) {
    auto& manager = MatchManager();
    manager.FootballerIndexList.clear();
    const auto* entry = scene.Current();
    bool isMyTeamAttacking = manager.IsMyTeamAttack != (entry && entry->IsChangeTeam);
    std::array<bool, RoleAssignment::roleCount> isUsed{};
    std::size_t count = std::min(scene.FootballerPlayback.size(), isUsed.size());
    for (std::size_t i = 0; i < count; ++i)
        isUsed[i] = !scene.FootballerPlayback[i]->FootballerPatternControllers.empty();
    auto team = [&](bool isMine, const std::vector<int>& ids) {
        RoleAssignment::Team team{
            modelsOnPitch[isMine],
            isMine ? ChangeFootballerOffenseGoalKeeperID : ChangeFootballerDefenseGoalKeeperID,
            ModelIndicesOf(ids, isMine)};
        // If the scene shows the substitution of a goalkeeper, he isn't in goal, but plays the role of an
        // outfield player.
        bool isSubstitution = entry && (entry->IsChanged() || entry->IsKeeperChangeEnabled);
        if (isSubstitution &&
            std::count(team.mainFootballers.begin(), team.mainFootballers.end(), team.keeper))
            team.keeper = -1;
        return team;
    };
    static const std::vector<int> noFootballers;
    auto attack = team(isMyTeamAttacking, entry ? entry->OffenseFootballerIDs : noFootballers);
    auto defense = team(!isMyTeamAttacking, entry ? entry->DefenseFootballerIDs : noFootballers);
    if (entry && entry->WorkOutPkKeeperFootballerID >= 1)
        for (int model : ModelIndicesOf({entry->WorkOutPkKeeperFootballerID}, !isMyTeamAttacking))
            defense.keeper = model;
    auto assigned = RoleAssignment::Assign(attack, defense, isUsed);
    manager.OrderModelIndexs.assign(assigned.begin(), assigned.end());
    tracks.clear();
    for (std::size_t i = 0; i < count; ++i)
        if (isUsed[i] && (assigned[i] >= 0 || IsGachaScene))
            FootballerStart(scene, scene.FootballerPlayback[i], std::max(assigned[i], 0));
    for (const std::string& name : scene.CombinedFootballerSceneDatas)
        AssignReusedTracks(scene, ReferencedScene(name, scene));
    if (entry && entry->SceneID == MatchSceneData::SendingOffScene)
        for (int model : ModelIndicesOf(entry->OffenseFootballerIDs, isMyTeamAttacking))
            std::erase(modelsOnPitch[isMyTeamAttacking], model);
}

void MatchScenePlaybackController::FootballerStart(MatchSceneData& scene,
                                                   const Ptr<FootballerScenePlaybackController>& track,
                                                   int model) {
    track->StopPlay();
    track->FootballerModelIndex = model;
    track->Initialize(scene);
    tracks.push_back(track);
}

// Moves footballers along the tracks of `source` if they have no track in `scene`.
void MatchScenePlaybackController::AssignReusedTracks(MatchSceneData& scene, MatchSceneData& source) {
    if (&scene == &source) return;
    auto& manager = MatchManager();
    for (const auto& track : source.FootballerPlayback) {
        if (track->FootballerPatternControllers.empty()) continue;
        int first = track->IsOffenseTeam ? 0 : RoleAssignment::rolesPerSide,
            keeper = first + RoleAssignment::rolesPerSide - 1;
        for (int role = track->IsGoalKeeper ? keeper : first;
             role <= (track->IsGoalKeeper ? keeper : keeper - 1); ++role) {
            int model = manager.OrderModelIndexs[role];
            auto& assigned = manager.FootballerIndexList;
            if (model < 0 || std::find(assigned.begin(), assigned.end(), model) != assigned.end()) continue;
            FootballerStart(scene, track, model);
            break;
        }
    }
}

// Starts the ball's movements in a scene. The ball is hidden until its first movement, so it isn't visible
// where the previous scene left it, for example in mid-air.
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

// Advances the tracks by one frame. The footballers move first, so the camera uses their new positions.
void MatchScenePlaybackController::RunTracks(MatchSceneData&) {
    for (const auto& track : tracks) track->RunPatterns();
    if (camera->RunPatterns()) MatchManager().IsSceneEnd = true;
}

void MatchScenePlaybackController::EffectUpdate() {
    // Takes a copy of the list, because updating an effect may clear the original list.
    auto update = [](auto controllers) {
        for (const auto& controller : controllers) controller->Update();
    };
    update(MatchManager().BallEffectControllers);
    update(MatchManager().FootballerEffectControllers);
}

// Updates the ball and the camera after all footballers have moved in this frame.
void MatchScenePlaybackController::OnLateFrame() {
    if (State != RunState::Running || !camera || MatchManager().IsSceneEnd) return;
    MatchManager().BallController->Follow();
    camera->UpdateMovement();
    AimSunlight();
}

// Sets the direction of the sunlight once per camera shot. Light from the left of the camera gives each
// footballer a lit and a shaded side.
void MatchScenePlaybackController::AimSunlight() {
    if (!Sun || std::exchange(sunlightShotIndex, camera->CurrentPatternIndex) == camera->CurrentPatternIndex)
        return;
    const glm::vec3 side = CameraObject->transform().Right() + CameraObject->transform().Forward() * 0.25f;
    Sun->transform().LookAt(Sun->transform().Position() + glm::vec3(side.x, -0.75f, side.z));
}

void MatchScenePlaybackController::FinishScene(MatchSceneData& scene) {
    for (const auto& track : tracks)
        if (track) track->ResetPatterns();
    tracks.clear();
    if (camera) camera->StopPlay();
    camera = nullptr;
    currentScene = nullptr;
    if (auto& ball = MatchManager().BallController) {
        ball->StopRoutines();
        ball->Initialize();
        BallManager->StopTweens(true);
        BallManager->Stop();
        if (ball->BallPlaybackController) ball->BallPlaybackController->StopPlay();
    }
    if (!IsEditorRun) scene.Object()->SetActive(false);
}

// Closes the open panels shortly before the end of the scene. Only the panels for the duel between a shooter
// and his opponent stay open for several scenes, until the goal scene or the last scene of the highlight.
void MatchScenePlaybackController::ClosePanels(const MatchSceneData& scene, float remaining) {
    auto& manager = MatchManager();
    const auto* entry = scene.Current();
    if (manager.IsSkillFinishTimingSetting) return;
    if (isSkillOpen || isShootSkillOpen) {
        const bool isLast = !MatchSceneDatas.empty() && MatchSceneDatas.back().Raw() == &scene;
        if (remaining >= panelCloseSeconds || (!isSkillOpen && !isLast && !scene.IsCurrentGoalScene()))
            return;
        manager.SkillFinishPlay();
        manager.ParameterFinishPlay();
        (isSkillOpen ? isSkillOpen : isShootSkillOpen) = false;
    } else if (entry && entry->IsChanged()) {
        if (remaining < panelCloseSeconds) manager.ChangeFinishPlay();
    } else if (manager.IsFoulScene) {
        if (remaining >= panelCloseSeconds) return;
        manager.OnNameErasePlay();
        manager.IsFoulScene = false;
    } else if (manager.IsTacticsChangeScene && remaining < tacticsPanelCloseSeconds) {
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
    manager.DestroyEffect();  // effects are attached to footballers, who change position in the next scene
    manager.FootballerEffectControllers.clear();
}

// Replaces a footballer on the pitch with his substitute. If the substitute is a goalkeeper, he plays in goal
// from now on.
void MatchScenePlaybackController::FootballerChange(const MatchSceneData::HighlightSceneData& change) {
    MatchManager().DebugLog(Join(change.InFootballerId, " > ", change.OutFootballerId));
    for (bool isMine : {true, false}) {
        auto in = ModelIndicesOf({change.InFootballerId}, isMine),
             out = ModelIndicesOf({change.OutFootballerId}, isMine);
        if (in.empty()) continue;
        auto& footballers = modelsOnPitch[isMine];
        int& keeper = isMine ? ChangeFootballerOffenseGoalKeeperID : ChangeFootballerDefenseGoalKeeperID;
        bool isKeeper = FootballerControllers[in[0]]->Info.IsGoalKeeper;
        if (isKeeper) {
            keeper = in[0];
            MatchManager().IsKeeperChange = true;
            if (!out.empty()) std::erase(footballers, out[0]);
        } else if (!out.empty()) {
            std::replace(footballers.begin(), footballers.end(), out[0], in[0]);
        }
    }
}

// Slows playback slightly if frames take too long. The next scene starts at normal speed.
void MatchScenePlaybackController::TimeScaleUpdate() {
    if (IsEditorRun || IsGachaScene || Time::Scale() <= 0 || Time::Delta() <= 0) return;
    float ratio = OneFrameMillisec / Time::Delta();
    for (float step = 0.95f; step > 0.74f; step -= 0.05f)
        if (ratio <= step && Time::Scale() >= step - 0.001f) return Time::SetScale(step - 0.05f);
}

REGISTER_COMPONENT(MatchScenePlaybackController)

}  // namespace game
