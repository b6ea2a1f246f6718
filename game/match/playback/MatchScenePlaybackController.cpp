// Plays match scenes. The functions that set up the stage are in MatchStageSetUp.cpp.
#include "game/match/playback/MatchScenePlaybackController.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/SoundManager.h"
#include "game/match/playback/MatchEffectPlaybackController.h"
#include "game/match/playback/MatchPanels.h"
#include "game/match/tracks/MatchArmController.h"
#include "game/match/tracks/MatchBallManager.h"
#include "game/match/tracks/MatchFootballerController.h"
#include "game/net/club/GridHelper.h"
#include "game/ui/dialog/CommonDialog.h"

namespace game {

using engine::Ptr;
using engine::Time;

namespace {

// How long before the end of a scene its information panels close, in seconds.
constexpr float panelCloseSeconds = 0.75f, tacticsPanelCloseSeconds = 1;
constexpr glm::vec2 cellSize(9.18f, 14.15f);  // size of a cell of the pitch grid, in metres
constexpr int centreRow = 3, centreColumn = 3;

bool HasCue(const MatchSceneData& scene, MatchUIAnimationType type) {
    for (const auto& pattern : scene.CameraPlayback->ThisCameraPatternControllers) {
        if (!pattern.UIAnimationDatas) continue;
        for (const auto& cue : *pattern.UIAnimationDatas)
            if (cue.AnimationType == type) return true;
    }
    return false;
}

template <class Pattern>
bool HasEffectStop(const std::vector<Pattern>& patterns) {
    for (const Pattern& pattern : patterns)
        for (const auto& effect : pattern.EffectDatas)
            if (effect.IsStop) return true;
    return false;
}

bool HasEffectStop(const MatchSceneData& scene) {
    if (HasEffectStop(scene.BallPlayback->BallPatternControllers)) return true;
    for (const auto& track : scene.FootballerPlayback)
        if (HasEffectStop(track->FootballerPatternControllers)) return true;
    return false;
}

// Returns true for each role that has a track in the scene.
std::array<bool, RoleAssignment::roleCount> UsedRolesOf(const MatchSceneData& scene) {
    std::array<bool, RoleAssignment::roleCount> isUsed{};
    const std::size_t count = std::min(scene.FootballerPlayback.size(), isUsed.size());
    for (std::size_t role = 0; role < count; ++role)
        isUsed[role] = !scene.FootballerPlayback[role]->FootballerPatternControllers.empty();
    return isUsed;
}

// Searches the roles from `firstRole` to `lastRole` for a footballer who has no track in the current scene.
// Returns his model index, or -1 if there is none.
int FindIdleFootballer(int firstRole, int lastRole) {
    const auto& busyModels = MatchManager().FootballerIndexList;
    for (int role = firstRole; role <= lastRole; ++role) {
        const int model = MatchManager().OrderModelIndexs[role];
        const bool isBusy = std::find(busyModels.begin(), busyModels.end(), model) != busyModels.end();
        if (model >= 0 && !isBusy) return model;
    }
    return -1;
}

}  // namespace

void MatchScenePlaybackController::RunScene() {
    Stop();
    State = RunState::Running;
    playback = StartRoutine(SceneUpdate());
}

// Stops the playback of the highlight immediately, including effects and sounds.
void MatchScenePlaybackController::Stop() {
    if (State != RunState::Running) return;
    playback.Stop();
    State = RunState::Stopped;
    if (currentScene) FinishScene(*currentScene);
    CleanUp();
}

// Plays the scenes of the highlight one after another.
engine::Routine MatchScenePlaybackController::SceneUpdate() {
    CountUnseenGoal();
    if (MatchSceneDatas.empty()) {
        State = RunState::Empty;
        co_return;
    }

    BeginRun();
    for (std::size_t i = 0; i < MatchSceneDatas.size(); ++i) co_await Play(MatchSceneDatas[i]);
    CleanUp();
    if (MatchManager().Panels) co_await MatchManager().Panels->IntervalFadeOut();
    State = RunState::Played;
}

// If the turn ends with a goal that no scene shows, adds the goal to the score. This happens, for example, if
// a scene file is missing.
void MatchScenePlaybackController::CountUnseenGoal() {
    const MatchTurnData* turn = MatchManager().CurrentTurn();
    const bool isGoal = turn && turn->ShootResult == HighlightShootResultType::Success;
    if (!isGoal) return;

    const bool isSeen = std::ranges::any_of(MatchSceneDatas, [this](const Scene& scene) {
        const MatchSceneData& cameraScene = ReferencedScene(scene->CombinedCameraSceneData, *scene);
        return HasCue(cameraScene, MatchUIAnimationType::Goal);
    });
    if (!isSeen) MatchManager().GoalPlay();
}

// Prepares effects, sounds and panels for the playback of a highlight.
void MatchScenePlaybackController::BeginRun() {
    auto& manager = MatchManager();
    manager.FootballerEffectControllers.clear();
    manager.BallEffectControllers.clear();
    manager.SoundControllers.clear();
    manager.CombinationInitialize();

    const MatchSceneData& lastScene = *MatchSceneDatas.back();
    manager.IsSkillFinishTimingSetting = HasCue(lastScene, MatchUIAnimationType::SkillFinish);
    manager.IsSkillEffectFinishTimingSetting = HasEffectStop(lastScene);
    isShootSkillOpen = false;

    if (!IsGachaScene) BallManager->ChangeTrailEffect();
    if (manager.Status != MatchScenePlaybackManager::MatchStatus::Half) manager.ClockPlay();
    if (manager.Panels && !IsGachaScene) manager.Panels->IntervalFadeIn();
}

// Resets everything that would otherwise continue after the highlight: effects, sounds, crowd mood and time
// scale.
void MatchScenePlaybackController::CleanUp() {
    auto& manager = MatchManager();
    manager.SetAudienceAnimation(manager.IsHomeAttack(),
                                 MatchScenePlaybackManager::AudienceAnimatorType::Normal);
    manager.DestroyEffect();
    manager.FootballerEffectControllers.clear();
    manager.BallEffectControllers.clear();
    manager.SoundControllers.clear();

    if (manager.LoopSoundPlayingID > 0) {
        SoundManager::Instance()->StopSound(manager.LoopSoundPlayingID);
        manager.LoopSoundPlayingID = 0;
    }
    if (!IsEditorRun) Time::SetScale(1);
}

// Plays a scene until its last camera shot has ended.
engine::Routine MatchScenePlaybackController::Play(Scene scene) {
    currentScene = scene;
    const bool hasStarted = StartScene(*scene);
    const MatchTurnData* turn = MatchManager().CurrentTurn();
    isSkillOpen = turn && turn->IsSpecialorCombinationTurn();
    if (MatchManager().IsShootParameterScene()) isShootSkillOpen = true;
    if (!IsEditorRun) Time::SetScale(1);

    float remainingSeconds = scene->SceneTotalTime;
    while (hasStarted && !MatchManager().IsSceneEnd) {
        lights.Update(*scene, scene->SceneTotalTime - remainingSeconds, Sun);
        RunTracks();
        if (MatchManager().IsSceneEnd) break;
        EffectUpdate();
        TimeScaleUpdate();
        ClosePanels(*scene, remainingSeconds);

        co_await engine::NextFrame();
        remainingSeconds -= Time::Delta();
    }

    ClosePanelsAtEnd();
    FinishScene(*scene);
}

// Starts a scene. Returns false if it has no camera shots.
bool MatchScenePlaybackController::StartScene(MatchSceneData& scene) {
    auto& manager = MatchManager();
    scene.Object()->SetActive(true);
    manager.IsAnimationInitialized = false;
    manager.IsKeeperChange = false;
    manager.CurrentSceneData = &scene;
    if (manager.ArmModelController) manager.ArmModelController->Object()->SetActive(false);
    if (IsGachaScene) manager.IsMyTeamAttack = true;

    LinkToHighlight(scene);
    CheckReferences(scene);
    const auto* entry = scene.HighlightEntry();
    if (entry && entry->IsChanged()) FootballerChange(*entry);
    manager.FootballerVisibleClear();
    PlaceScene(scene, entry);
    if (entry && entry->SceneID > 0) AnnounceScene(*entry);

    manager.SceneStartInitialze();
    camera = ReferencedScene(scene.CombinedCameraSceneData, scene).CameraPlayback;
    AssignRoles(scene);
    StartTracks(scene);
    // The roles must be known, because the ball's track refers to footballers by their roles.
    BallStart(ReferencedScene(scene.CombinedBallSceneData, scene));
    camera->StopPlay();
    sunlightShotIndex = -1;
    return !camera->ThisCameraPatternControllers.empty();
}

// Tells the scene which part of the current highlight it is.
void MatchScenePlaybackController::LinkToHighlight(MatchSceneData& scene) {
    scene.HighlightData = MatchManager().CurrentHighLightData;
    const auto& datas = scene.HighlightData->Datas;
    const auto found = std::find_if(datas.begin(), datas.end(), [&scene](const auto& data) {
        return data.SceneName == scene.Object()->name;
    });
    scene.HighlightIndex = static_cast<int>(found - datas.begin());
}

// Shows an error message if a scene reuses the tracks of another one that doesn't exist. The scene then plays
// its own tracks.
void MatchScenePlaybackController::CheckReferences(const MatchSceneData& scene) const {
    std::vector<std::string> names = {scene.CombinedBallSceneData, scene.CombinedCameraSceneData};
    names.insert(names.end(), scene.CombinedFootballerSceneDatas.begin(),
                 scene.CombinedFootballerSceneDatas.end());
    const auto isMissing = [this](const std::string& name) { return !name.empty() && !FindScene(name); };
    const auto missing = std::ranges::find_if(names, isMissing);
    if (missing != names.end()) CombinedSceneError(*missing);
}

void MatchScenePlaybackController::CombinedSceneError(const std::string& sceneName) {
    const std::string text = "新しいシーンの読み込み追加時は一度保存してください。 \n" + sceneName;
    CommonDialog::GenerateOK(text)->RequestBegin();
}

// Shows the panels that belong to a scene: commentary, tutorial and score.
void MatchScenePlaybackController::AnnounceScene(const MatchSceneData::HighlightSceneData& entry) {
    auto& manager = MatchManager();
    SetCommentaryNames(entry);
    manager.CommentaryPlay(entry.SceneID);
    manager.TutorialWindowPlay(entry.SceneID);
    if (entry.SceneID == MatchSceneData::PointViewScene && manager.Panels)
        manager.Panels->HighlightGoalAnimationPlay();
}

// Sets the names that the commentary mentions. For a shot, these are the footballers in the duel; otherwise,
// they are the main footballers of the scene.
void MatchScenePlaybackController::SetCommentaryNames(const MatchSceneData::HighlightSceneData& entry) {
    auto& manager = MatchManager();
    const MatchTurnData* turn = manager.CurrentTurn();
    if (!manager.Panels) return;
    manager.Panels->SetCommentaryVariable(CommentaryVariableType::Grid, std::to_string(CurrentGridID));
    if (!entry.IsCommentaryScene || !turn) return;

    auto setName = [&](CommentaryVariableType variable, const std::vector<int>& mainIDs, int duelistID) {
        const int id = entry.IsShootScene || mainIDs.empty() ? duelistID : mainIDs[0];
        manager.Panels->SetCommentaryVariable(variable, manager.GetFootballerNameByID(id));
    };
    using enum CommentaryVariableType;
    setName(OffenseKeyFootballer, entry.OffenseFootballerIDs, turn->OffenseFootballerID);
    setName(DefenseKeyFootballer, entry.DefenseFootballerIDs, turn->DefenseFootballerID);
}

// Selects the cell of the pitch grid where the scene takes place. If the opponent attacks, mirrors the cell
// and, if IsTurnMirror is set, also the movements in the scene.
void MatchScenePlaybackController::PlaceScene(MatchSceneData& scene,
                                              const MatchSceneData::HighlightSceneData* entry) {
    const bool isOpponentAttacking = entry && !MatchManager().IsMyTeamAttack;
    MirrorScene(scene, isOpponentAttacking && entry->IsTurnMirror);

    const int cell = entry && entry->GridID >= 1 ? entry->GridID : scene.GridID;
    CurrentGridID = isOpponentAttacking ? GridHelper::GridMirrorPosition(cell) : cell;
    if (!GridHelper::IsOnField(CurrentGridID)) return;
    const int columnsFromCentre = GridHelper::ColumnOfCell(CurrentGridID) - centreColumn;
    const int rowsFromCentre = centreRow - GridHelper::RowOfCell(CurrentGridID);
    MatchManager().GridPositionOffset =
        glm::vec3(columnsFromCentre * cellSize.x, 0, rowsFromCentre * cellSize.y);
}

// Sets whether the movements in a scene are mirrored, including those that it reuses from other scenes.
void MatchScenePlaybackController::MirrorScene(MatchSceneData& scene, bool isMirrored) {
    scene.MirrorInitialize(isMirrored);
    ReferencedScene(scene.CombinedCameraSceneData, scene).MirrorInitialize(isMirrored);
    ReferencedScene(scene.CombinedBallSceneData, scene).MirrorInitialize(isMirrored);
    for (const std::string& name : scene.CombinedFootballerSceneDatas)
        ReferencedScene(name, scene).MirrorInitialize(isMirrored);
    MatchManager().CurrentSceneData = &scene;  // MirrorInitialize changes the current scene
}

// Returns the scene with this name, or null if it hasn't been created.
MatchScenePlaybackController::Scene MatchScenePlaybackController::FindScene(const std::string& name) const {
    const auto found = ScenePrefabCaches.find(FileOf(name, MatchManager().CurrentHighLightData));
    return found == ScenePrefabCaches.end() ? nullptr : found->second;
}

// Returns the scene with this name. If `name` is empty or unknown, returns `scene`.
MatchSceneData& MatchScenePlaybackController::ReferencedScene(const std::string& name,
                                                              MatchSceneData& scene) {
    const Scene found = name.empty() ? nullptr : FindScene(name);
    return found ? *found : scene;
}

// Returns the model index of a footballer, or nothing if he doesn't belong to this side.
std::optional<int> MatchScenePlaybackController::ModelIndexOf(int footballerID, bool isMyTeam) const {
    if (footballerID == 0) return std::nullopt;
    for (std::size_t i = 0; i < FootballerControllers.size(); ++i) {
        const MatchFootballerInfo& info = FootballerControllers[i]->Info;
        if (info.IsMyTeam == isMyTeam && MatchManager().HasID(info, footballerID)) return static_cast<int>(i);
    }
    return std::nullopt;
}

std::vector<int> MatchScenePlaybackController::ModelIndicesOf(const std::vector<int>& footballerIDs,
                                                              bool isMyTeam) const {
    std::vector<int> indices;
    for (int id : footballerIDs)
        if (const auto index = ModelIndexOf(id, isMyTeam)) indices.push_back(*index);
    return indices;
}

// Decides which footballers play the roles of the scene.
void MatchScenePlaybackController::AssignRoles(const MatchSceneData& scene) {
    static const MatchSceneData::HighlightSceneData noEntry;
    const auto& entry = scene.HighlightEntry() ? *scene.HighlightEntry() : noEntry;
    auto& manager = MatchManager();
    const bool isMyTeamAttacking = manager.IsMyTeamAttack != entry.IsChangeTeam;

    const auto attack = TeamFor(entry, isMyTeamAttacking, entry.OffenseFootballerIDs);
    auto defense = TeamFor(entry, !isMyTeamAttacking, entry.DefenseFootballerIDs);
    const auto newKeeper = ModelIndexOf(entry.WorkOutPkKeeperFootballerID, !isMyTeamAttacking);
    if (newKeeper) defense.keeper = *newKeeper;
    const auto assigned = RoleAssignment::Assign(attack, defense, UsedRolesOf(scene));
    manager.OrderModelIndexs.assign(assigned.begin(), assigned.end());

    // A footballer who is sent off still takes part in this scene, but not in the following ones.
    if (entry.SceneID == MatchSceneData::SendingOffScene) SendOff(entry);
}

// Returns the footballers of one side who can play roles in the scene.
RoleAssignment::Team MatchScenePlaybackController::TeamFor(const MatchSceneData::HighlightSceneData& entry,
                                                           bool isMyTeam,
                                                           const std::vector<int>& mainFootballerIDs) {
    RoleAssignment::Team team{.modelsOnPitch = modelsOnPitch[isMyTeam],
                              .keeper = KeeperOf(isMyTeam),
                              .mainFootballers = ModelIndicesOf(mainFootballerIDs, isMyTeam)};
    // If the scene shows the substitution of a goalkeeper, he isn't in goal, but plays the role of an
    // outfield player.
    const bool isSubstitution = entry.IsChanged() || entry.IsKeeperChangeEnabled;
    const bool isKeeperInvolved =
        std::count(team.mainFootballers.begin(), team.mainFootballers.end(), team.keeper) > 0;
    if (isSubstitution && isKeeperInvolved) team.keeper = -1;
    return team;
}

// Starts the movements of the footballers to whom AssignRoles has given a role.
void MatchScenePlaybackController::StartTracks(MatchSceneData& scene) {
    MatchManager().FootballerIndexList.clear();
    tracks.clear();

    const auto isUsed = UsedRolesOf(scene);
    for (std::size_t role = 0; role < isUsed.size(); ++role) {
        const int model = MatchManager().OrderModelIndexs[role];
        const bool hasFootballer = model >= 0 || IsGachaScene;
        if (isUsed[role] && hasFootballer)
            FootballerStart(scene, scene.FootballerPlayback[role], std::max(model, 0));
    }
    for (const std::string& name : scene.CombinedFootballerSceneDatas)
        AssignReusedTracks(scene, ReferencedScene(name, scene));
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
    for (const auto& track : source.FootballerPlayback) {
        if (track->FootballerPatternControllers.empty()) continue;
        const int firstRole = track->IsOffenseTeam ? 0 : RoleAssignment::rolesPerSide;
        const int keeperRole = firstRole + RoleAssignment::rolesPerSide - 1;
        const int model = track->IsGoalKeeper ? FindIdleFootballer(keeperRole, keeperRole)
                                              : FindIdleFootballer(firstRole, keeperRole - 1);
        if (model >= 0) FootballerStart(scene, track, model);
    }
}

// Starts the ball's movements in a scene. The ball is hidden until its first movement, so it isn't visible
// where the previous scene left it, for example in mid-air.
void MatchScenePlaybackController::BallStart(MatchSceneData& scene) {
    auto& ball = *MatchManager().BallController;
    ball.BallPlaybackController = scene.BallPlayback;
    ball.ObjectParent()->SetActive(false);
    ball.HideTrail();

    const auto& patterns = scene.BallPlayback->BallPatternControllers;
    for (std::size_t i = 0; i < patterns.size(); ++i) {
        if (!patterns[i].RunOnPlay) continue;
        ball.ObjectParent()->SetActive(true);
        ball.StartPattern(static_cast<int>(i));
    }
}

// Advances the tracks by one frame. The footballers move first, so the camera uses their new positions.
void MatchScenePlaybackController::RunTracks() {
    for (const auto& track : tracks) track->RunPatterns();
    const bool hasCameraEnded = camera->RunPatterns();
    if (hasCameraEnded) MatchManager().IsSceneEnd = true;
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
    if (!Sun || sunlightShotIndex == camera->CurrentPatternIndex) return;
    sunlightShotIndex = camera->CurrentPatternIndex;
    glm::vec3 side = CameraObject->transform().Right() + CameraObject->transform().Forward() * 0.25f;
    // Light along the goal line, which is parallel to the x-axis, would hide the line in the crossbar's
    // shadow.
    constexpr float minAcrossGoalLine = 0.25f;
    if (std::abs(side.z) < minAcrossGoalLine) side.z = std::copysign(minAcrossGoalLine, side.z);
    Sun->transform().LookAt(Sun->transform().Position() + glm::vec3(side.x, -0.75f, side.z));
}

// Stops all movements of a scene and hides it.
void MatchScenePlaybackController::FinishScene(MatchSceneData& scene) {
    for (const auto& track : tracks)
        if (track) track->ResetPatterns();
    tracks.clear();
    if (camera) camera->StopPlay();
    camera = nullptr;
    currentScene = nullptr;

    const auto& ball = MatchManager().BallController;
    if (ball) {
        ball->StopRoutines();
        ball->Initialize();
        BallManager->StopTweens(true);
        BallManager->Stop();
        if (ball->BallPlaybackController) ball->BallPlaybackController->StopPlay();
    }
    if (!IsEditorRun) scene.Object()->SetActive(false);
}

// Closes the open panels shortly before the end of the scene.
void MatchScenePlaybackController::ClosePanels(const MatchSceneData& scene, float remainingSeconds) {
    auto& manager = MatchManager();
    if (manager.IsSkillFinishTimingSetting) return;

    const auto* entry = scene.HighlightEntry();
    const bool isSubstitution = entry && entry->IsChanged();
    const bool isEnding = remainingSeconds < panelCloseSeconds;
    if (isSkillOpen || isShootSkillOpen) {
        if (isEnding) CloseSkillPanels(scene);
    } else if (isSubstitution) {
        if (isEnding) manager.ChangeFinishPlay();
    } else if (manager.IsFoulScene) {
        if (isEnding) {
            manager.OnNameErasePlay();
            manager.IsFoulScene = false;
        }
    } else if (manager.IsTacticsChangeScene && remainingSeconds < tacticsPanelCloseSeconds) {
        manager.OnTactcsErasePlay();
        manager.IsTacticsChangeScene = false;
    }
}

// The panels for the duel between a shooter and his opponent stay open for several scenes, until the goal
// scene or the last scene of the highlight.
void MatchScenePlaybackController::CloseSkillPanels(const MatchSceneData& scene) {
    const bool isLastScene = !MatchSceneDatas.empty() && MatchSceneDatas.back().Raw() == &scene;
    const bool staysOpen = !isSkillOpen && !isLastScene && !scene.IsCurrentGoalScene();
    if (staysOpen) return;

    MatchManager().SkillFinishPlay();
    MatchManager().ParameterFinishPlay();
    if (isSkillOpen)
        isSkillOpen = false;
    else
        isShootSkillOpen = false;
}

// Closes the panels for the duel if they are still open at the end of the scene, and removes its effects.
void MatchScenePlaybackController::ClosePanelsAtEnd() {
    if (IsGachaScene) return;
    auto& manager = MatchManager();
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
void MatchScenePlaybackController::FootballerChange(const MatchSceneData::HighlightSceneData& substitution) {
    MatchManager().DebugLog(Join(substitution.InFootballerId, " > ", substitution.OutFootballerId));
    for (bool isMyTeam : {true, false}) {
        const std::optional<int> in = ModelIndexOf(substitution.InFootballerId, isMyTeam);
        const std::optional<int> out = ModelIndexOf(substitution.OutFootballerId, isMyTeam);
        if (!in) continue;

        std::vector<int>& footballers = modelsOnPitch[isMyTeam];
        const bool isGoalKeeper = FootballerControllers[*in]->Info.IsGoalKeeper;
        if (isGoalKeeper) {
            KeeperOf(isMyTeam) = *in;
            MatchManager().IsKeeperChange = true;
            if (out) std::erase(footballers, *out);
        } else if (out) {
            std::replace(footballers.begin(), footballers.end(), *out, *in);
        }
    }
}

// Removes the footballer who is sent off from the pitch.
void MatchScenePlaybackController::SendOff(const MatchSceneData::HighlightSceneData& sendingOff) {
    for (bool isMyTeam : {true, false})
        for (int model : ModelIndicesOf(sendingOff.OffenseFootballerIDs, isMyTeam))
            std::erase(modelsOnPitch[isMyTeam], model);
}

void MatchScenePlaybackController::SkipHighlights(const std::vector<Highlight>& highlights) {
    for (const auto& highlight : highlights)
        for (const auto& scene : highlight->Datas) {
            if (scene.SceneID == MatchSceneData::SendingOffScene) SendOff(scene);
            if (scene.IsChanged()) FootballerChange(scene);
        }
}

// Slows playback slightly if frames take too long: lowers the time scale by one step per frame, until it is
// below the measured speed. The next scene starts at normal speed.
void MatchScenePlaybackController::TimeScaleUpdate() {
    if (IsEditorRun || IsGachaScene || Time::Scale() <= 0 || Time::Delta() <= 0) return;
    constexpr float maxThreshold = 0.95f, minThreshold = 0.74f, step = 0.05f, tolerance = 0.001f;
    const float speed = OneFrameMillisec / Time::Delta();  // 1: as fast as intended
    for (float threshold = maxThreshold; threshold > minThreshold; threshold -= step) {
        const bool isTooSlow = speed <= threshold;
        const bool canSlowDown = Time::Scale() >= threshold - tolerance;
        if (isTooSlow && canSlowDown) {
            Time::SetScale(threshold - step);
            return;
        }
    }
}

// Restores the normal speed if the screen closes during a highlight, for example after a network error.
void MatchScenePlaybackController::OnDestroyed() {
    if (!IsEditorRun) Time::SetScale(1);
}

REGISTER_COMPONENT(MatchScenePlaybackController)

}  // namespace game
