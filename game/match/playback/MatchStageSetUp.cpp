// The part of MatchScenePlaybackController that sets up the stage (stadium, balls, footballers and effects)
// and loads scene files.
#include <algorithm>

#include "game/core/Debug.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/match/StadiumDatabase.h"
#include "game/match/playback/EffectCatalogue.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "game/match/playback/StadiumCrowd.h"
#include "game/match/tracks/MatchBallManager.h"
#include "game/match/tracks/MatchFootballerController.h"
#include "game/models/FootballerModelParentController.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {

using engine::Ptr;
using engine::SceneObject;

namespace {

constexpr const char *builtInStadiums = "Match/Stadium/", *plainStadium = "stadium00";
constexpr const char* figureLayer = "Player_Light";
constexpr int filesPerFrame = 4;

// Returns the appearance of a footballer, with the logo and lettering that belong to his kit.
FootballerAppearance AppearanceOf(const MatchFootballerInfo& info, BodyType fieldPlayer, bool isSecondKit) {
    UniformMaster kit = UniformDatabase::Get(info.UniformMasterID);
    const std::pair<int, int> logos[] = {{kit.Texture1, kit.ChestLogo1},
                                         {kit.Texture2, kit.ChestLogo2},
                                         {kit.GkTexture1, kit.GkChestLogo1},
                                         {kit.GkTexture2, kit.GkChestLogo2}};
    const MasterText& back = info.IsGoalKeeper ? isSecondKit ? kit.GkBackColor2 : kit.GkBackColor1
                             : isSecondKit     ? kit.BackColor2
                                               : kit.BackColor1;
    FootballerAppearance appearance;
    appearance.footballerID = info.ID;
    appearance.bodyType = FootballerAppearance::BodyFor(info.IsGoalKeeper, info.isCaptain, fieldPlayer);
    appearance.uniformID = info.UniformTextureID;
    appearance.backNumber = info.BackNumber;
    appearance.backName = FootballerDatabaseExtension::GetBackName(FootballerDatabase::Get(info.ID));
    appearance.isNameArched = (isSecondKit ? kit.NameType2 : kit.NameType1) != 1;
    appearance.backColor = engine::Color::FromHex(back).value_or(engine::Color());
    auto logo = std::ranges::find(logos, info.UniformTextureID, &std::pair<int, int>::first);
    if (logo != std::end(logos)) appearance.logoID = logo->second;
    return appearance;
}

}  // namespace

void MatchScenePlaybackController::OnCreated() {
    MatchScenePlaybackManager::IsToolMode = IsEditorRun;
    models = Get<FootballerModelParentController>();
    if (!models) models = Object()->AddComponent<FootballerModelParentController>();
}

// Loads a built-in or downloaded stadium. If this fails, loads a plain built-in one.
engine::Routine MatchScenePlaybackController::StadiumInitialize(std::string sceneName) {
    if (sceneName.empty()) sceneName = StadiumDatabase::Get(1).SceneName;
    Ptr<SceneObject> stadium;
    if (engine::Prefab::Exists(builtInStadiums + sceneName)) {
        stadium = engine::Instantiate(builtInStadiums + sceneName);
    } else if (StadiumLoader && !sceneName.empty()) {
        co_await StadiumLoader->AssetBundleLoad("stadium/" + sceneName + "/dependency.txt", sceneName);
        stadium = StadiumLoader->Stadium;
    }
    if (!stadium) stadium = engine::Instantiate(std::string(builtInStadiums) + plainStadium);
    Stadium = {};
    Stadium.Find(stadium);
    stadium->SetActive(false);
    for (const auto& object : {stadium, MatchManager().StadiumGoal1, MatchManager().StadiumGoal2})
        lights.Add(object);
    StatdiumObject = stadium;
}

engine::Routine MatchScenePlaybackController::BallInitialize() {
    return BallManager->CreateBall(!IsEditorRun && !IsGachaScene);
}

engine::Routine MatchScenePlaybackController::Initialize() {
    areFootballersReady = false;
    FootballerControllers.clear();
    modelsOnPitch = {};
    std::vector<MatchFootballerInfo> lineUp;
    if (IsGachaScene) {
        const UniformMaster kit = UniformDatabase::Get(GachaUniformMasterID);
        for (int card : GachaFootballerIDs) {
            MatchFootballerInfo& info = lineUp.emplace_back(card);
            info.IsMyTeam = true;
            info.IsGoalKeeper = UserFootballerManager::IsGoalKeeper(card);
            info.BackNumber = FootballerDatabase::Get(card).OrgBackNumber;
            info.UniformMasterID = kit.Id;
            info.UniformTextureID = info.IsGoalKeeper ? kit.GkTexture1 : kit.Texture1;
        }
    } else {
        for (const MatchFootballerInfo* info : MatchManager().LineUp()) lineUp.push_back(*info);
    }
    auto count = [](const auto& members) {
        return std::count_if(members.begin(), members.end(), [](auto& m) { return bool(m); });
    };
    auto starters =
        count(MatchManager().MyTeamStartingMemberDatas) + count(MatchManager().VsTeamStartingMemberDatas);
    std::vector<FootballerAppearance> appearances;
    for (const MatchFootballerInfo& info : lineUp)
        appearances.push_back(
            AppearanceOf(info, info.IsMyTeam ? MyTeamBodyType : VsTeamBodyType,
                         !IsGachaScene && MatchManager().UseSecondUniform(info.IsMyTeam, info.IsGoalKeeper)));
    models->Prepare(appearances);
    for (std::size_t i = 0; i < lineUp.size(); ++i) {
        const MatchFootballerInfo& info = lineUp[i];
        auto model = co_await models->Load(appearances[i]);
        if (!model) co_return;  // the stage has been destroyed in the meantime
        model->SetObjectLayer(figureLayer);
        auto actor = model->Object()->AddComponent<MatchFootballerController>();
        actor->Initialize(info);
        if (IsGachaScene) lights.Add(model->Object());
        FootballerControllers.push_back(actor);
        int number = static_cast<int>(i);
        if (static_cast<long>(i) >= starters || IsGachaScene) continue;
        if (info.IsGoalKeeper)
            (info.IsMyTeam ? ChangeFootballerOffenseGoalKeeperID : ChangeFootballerDefenseGoalKeeperID) =
                number;
        else
            modelsOnPitch[info.IsMyTeam].push_back(number);
    }
    co_await engine::Until([this] { return BallManager->IsBallCreate; });
    MatchManager().Initialze(FootballerControllers, BallManager->GetCurrentController(), BallManager);
    areFootballersReady = true;
}

bool MatchScenePlaybackController::IsReady() const { return StatdiumObject && areFootballersReady; }

engine::Routine MatchScenePlaybackController::EffectInitialize(
    std::vector<std::shared_ptr<MatchTurnData>> turns, bool isHighlightDebugMode) {
    EffectCatalogue effects = IsEditorRun && !IsGachaScene ? EffectCatalogue::ForTool()
                              : IsGachaScene               ? EffectCatalogue::ForRecruit()
                                             : EffectCatalogue::ForMatch(turns, isHighlightDebugMode);
    co_await engine::Until([this] { return BallManager->IsBallCreate; });
    auto& prefabs = MatchManager().EffectrPrefabResources;
    prefabs.clear();
    int loaded = 0;
    for (const std::string& key : effects.keys) {
        prefabs.emplace(key, engine::Prefab::Find(EffectPath + key));
        if (effects.IsTrail(key)) BallManager->SetTrailEffect(key);
        if (++loaded % filesPerFrame == 0) co_await engine::NextFrame();
    }
}

void MatchScenePlaybackController::SetAudience(bool isHome, StadiumCrowd::AnimationType type) {
    auto crowd = StatdiumObject ? StatdiumObject->Get<StadiumCrowd>() : nullptr;
    if (crowd) crowd->SetAnimationType(isHome, type);
}

// Returns the path of the file for a scene. A scene can have a separate file for each cell of the pitch,
// because the positions of the footballers in the background depend on the cell.
std::string MatchScenePlaybackController::FileOf(const std::string& name, const Highlight& highlight) {
    for (const auto& data : highlight->Datas) {
        std::string file = ScenePath + name + "-" + std::to_string(data.GridID);
        if (data.SceneName == name && engine::Prefab::Exists(file)) return file;
    }
    return ScenePath + name;
}

bool MatchScenePlaybackController::SceneLoadAdd(const std::string& file) {
    if (LoadSceneCaches.contains(file)) return true;
    auto text = engine::Prefab::ReadSource(file);
    if (!text) {
        Debug::LogError("読み込みに失敗しました。", file);
        return false;
    }
    try {
        LoadSceneCaches.emplace(file, engine::Prefab::Read(*text, file));
        return true;
    } catch (const engine::ContentError& error) {
        Debug::LogError(error.what());
        return false;
    }
}

engine::Routine MatchScenePlaybackController::SceneLoad(std::vector<std::string> fileNames) {
    int loaded = 0;
    for (const std::string& name : fileNames)
        if (SceneLoadAdd(ScenePath + name) && ++loaded % filesPerFrame == 0) co_await engine::NextFrame();
}

engine::Routine MatchScenePlaybackController::CreateScenePrefab(Highlight highlight) {
    MatchSceneDatas.clear();
    for (const std::string& name : highlight->GetSceneList()) {
        const std::size_t previousCount = ScenePrefabCaches.size();
        if (Scene scene = MakeScene(name, highlight)) MatchSceneDatas.push_back(scene);
        if (ScenePrefabCaches.size() > previousCount) co_await engine::NextFrame();
    }
}

// Creates the objects of a match scene, and those of the scenes whose tracks it reuses.
MatchScenePlaybackController::Scene MatchScenePlaybackController::MakeScene(const std::string& name,
                                                                            const Highlight& highlight) {
    std::string file = name.empty() ? "" : FileOf(name, highlight);
    if (auto cached = ScenePrefabCaches.find(file); cached != ScenePrefabCaches.end()) return cached->second;
    if (name.empty() || !SceneLoadAdd(file)) return nullptr;
    auto object = engine::Instantiate(LoadSceneCaches.at(file)[0], Object());
    object->name = name;
    object->SetActive(false);
    Scene scene = object->Get<MatchSceneData>();
    scene->Initialize(CameraObject);
    ScenePrefabCaches[file] = scene;
    std::vector<std::string> referencedScenes = scene->CombinedFootballerSceneDatas;
    referencedScenes.insert(referencedScenes.end(),
                            {scene->CombinedCameraSceneData, scene->CombinedBallSceneData});
    for (const std::string& source : referencedScenes) MakeScene(source, highlight);
    return scene;
}

void MatchScenePlaybackController::ClearSceneCache() {
    DestroyScenePrefab();
    LoadSceneCaches.clear();
}

void MatchScenePlaybackController::DestroyScenePrefab() {
    Stop();
    for (const auto& [file, scene] : ScenePrefabCaches)
        if (scene) engine::Destroy(scene->Object());
    ScenePrefabCaches.clear();
    MatchSceneDatas.clear();
}

}  // namespace game
