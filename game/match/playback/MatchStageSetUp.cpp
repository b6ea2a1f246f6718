// The part of MatchScenePlaybackController that sets up the stage (stadium, balls, footballers and effects)
// and loads scene files.
#include <algorithm>
#include <filesystem>

#include "game/assets/AssetBundleManager.h"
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
constexpr const char* footballerLayer = "Player_Light";
// Loading routines give way to the next frame after this many files, which spreads the work over
// several frames.
constexpr int filesPerFrame = 4;
constexpr int straightNameType = 1;  // value of NameType1 and NameType2 in the kit table

// Returns the texture number of the logo that belongs to one of the kit's textures.
int LogoOf(const UniformMaster& kit, int kitTexture) {
    // The first match wins, so if two textures of a kit share a number, the logo of the earlier
    // one is used. A texture that isn't part of the kit gets 0.
    if (kitTexture == kit.Texture1) return kit.ChestLogo1;
    if (kitTexture == kit.Texture2) return kit.ChestLogo2;
    if (kitTexture == kit.GkTexture1) return kit.GkChestLogo1;
    if (kitTexture == kit.GkTexture2) return kit.GkChestLogo2;
    return 0;
}

// The result refers to a member of `kit`, so the kit must outlive it.
const MasterText& BackColorOf(const UniformMaster& kit, bool isGoalKeeper, bool isSecondKit) {
    if (isGoalKeeper) return isSecondKit ? kit.GkBackColor2 : kit.GkBackColor1;
    return isSecondKit ? kit.BackColor2 : kit.BackColor1;
}

// Returns the appearance of a footballer, with the logo and lettering that belong to his kit.
FootballerAppearance AppearanceOf(const MatchFootballerInfo& info, BodyType outfieldBody, bool isSecondKit) {
    // A named local, because `backColor` below refers into it until the end of the function.
    const UniformMaster kit = UniformDatabase::Get(info.UniformMasterID);
    const MasterText& backColor = BackColorOf(kit, info.IsGoalKeeper, isSecondKit);
    FootballerAppearance appearance;
    appearance.footballerID = info.ID;
    appearance.bodyType = FootballerAppearance::BodyFor(info.IsGoalKeeper, info.isCaptain, outfieldBody);
    appearance.uniformID = info.UniformTextureID;
    appearance.logoID = LogoOf(kit, info.UniformTextureID);
    appearance.backNumber = info.BackNumber;
    appearance.backName = FootballerDatabaseExtension::GetBackName(FootballerDatabase::Get(info.ID));
    // Every type other than 1 counts as arched.
    appearance.isNameArched = (isSecondKit ? kit.NameType2 : kit.NameType1) != straightNameType;
    // A text that can't be read as a hex colour gives the default colour instead of an error.
    appearance.backColor = engine::Color::FromHex(backColor).value_or(engine::Color());
    return appearance;
}

bool IsDownloaded(const std::string& stadium) {
    // Bundle paths are in lower case: "Stadium01" becomes "common/stadium/stadium01/stadium01". No
    // separator is inserted after LoadPath, so LoadPath has to end with one.
    const std::string bundle = LowerCase("common/stadium/" + stadium + "/" + stadium);
    std::error_code error;
    // With the error code, a failing file system query counts as "not downloaded" instead of
    // throwing.
    return std::filesystem::exists(AssetBundleManager::Instance()->LoadPath + bundle, error);
}

std::vector<MatchFootballerInfo> GachaLineUp(const std::vector<int>& cardIDs, int kitID) {
    const UniformMaster kit = UniformDatabase::Get(kitID);
    std::vector<MatchFootballerInfo> lineUp;
    for (int cardID : cardIDs) {
        MatchFootballerInfo& info = lineUp.emplace_back(cardID);
        info.IsMyTeam = true;
        info.IsGoalKeeper = UserFootballerManager::IsGoalKeeper(cardID);
        info.UniformMasterID = kit.Id;
        // The first kit's textures, which matches AppearancesOf: it never chooses the second kit
        // in the gacha animation.
        info.UniformTextureID = info.IsGoalKeeper ? kit.GkTexture1 : kit.Texture1;
    }
    return lineUp;
}

std::vector<MatchFootballerInfo> MatchLineUp() {
    std::vector<MatchFootballerInfo> lineUp;
    // Copies the entries, so that Initialize doesn't hold pointers into the manager's line-ups
    // while it waits for models over several frames.
    for (const MatchFootballerInfo* info : MatchManager().LineUp()) lineUp.push_back(*info);
    return lineUp;
}

// Returns the number of footballers in the starting line-ups of both sides.
std::size_t StarterCount() {
    // Slots of a line-up can be empty, so the size of the array isn't the number of starters.
    // Initialize treats the first StarterCount() entries of the line-up as starters, which
    // requires LineUp() to list the starters of both sides before any substitute.
    auto countOf = [](const MatchScenePlaybackManager::Starters& starters) {
        return std::count_if(starters.begin(), starters.end(),
                             [](const auto& starter) { return starter.has_value(); });
    };
    return static_cast<std::size_t>(countOf(MatchManager().MyTeamStartingMemberDatas) +
                                    countOf(MatchManager().VsTeamStartingMemberDatas));
}

}  // namespace

void MatchScenePlaybackController::OnCreated() {
    MatchScenePlaybackManager::IsToolMode = IsEditorRun;
    models = Get<FootballerModelParentController>();
    if (!models) models = Object()->AddComponent<FootballerModelParentController>();
}

// Loads a downloaded stadium, or else the built-in one with the same name, or else a plain one.
engine::Routine MatchScenePlaybackController::StadiumInitialize(std::string sceneName) {
    // An empty name selects the stadium with ID 1. If that has no name either, no bundle is loaded
    // and the plain stadium is used.
    if (sceneName.empty()) sceneName = StadiumDatabase::Get(1).SceneName;

    const bool isBuiltIn = engine::Prefab::Exists(builtInStadiums + sceneName);
    // A built-in stadium is loaded from a bundle only if the bundle is already on the device; a
    // stadium that isn't built in always goes through the loader.
    const bool mustLoadBundle = !sceneName.empty() && (!isBuiltIn || IsDownloaded(sceneName));
    Ptr<SceneObject> stadium;
    if (StadiumLoader && mustLoadBundle) {
        co_await StadiumLoader->AssetBundleLoad("stadium/" + sceneName + "/dependency.txt", sceneName);
        stadium = StadiumLoader->Stadium;
    }
    // Reached without a loader, without a need for a bundle, or when the loader delivered nothing.
    // An unknown name then ends up as "stadium00".
    if (!stadium) stadium = engine::Instantiate(builtInStadiums + (isBuiltIn ? sceneName : plainStadium));

    Stadium = {};
    Stadium.Find(stadium);
    // The stadium is still hidden when this routine ends; it has to be activated separately.
    stadium->SetActive(false);
    for (const auto& object : {stadium, MatchManager().StadiumGoal1, MatchManager().StadiumGoal2})
        lights.Add(object);
    StatdiumObject = stadium;
}

engine::Routine MatchScenePlaybackController::BallInitialize() {
    // The argument is true only in a real match, neither in the editor nor in the gacha animation.
    return BallManager->CreateBall(!IsEditorRun && !IsGachaScene);
}

// Loads the models of all footballers, including the substitutes.
engine::Routine MatchScenePlaybackController::Initialize() {
    // Stays false until the last line, also if the routine stops early because a model didn't
    // arrive.
    areFootballersReady = false;
    FootballerControllers.clear();
    modelsOnPitch = {};

    const std::vector<MatchFootballerInfo> lineUp =
        IsGachaScene ? GachaLineUp(GachaFootballerIDs, GachaUniformMasterID) : MatchLineUp();
    // With 0 starters, no footballer of the gacha animation is put on the pitch.
    const std::size_t starterCount = IsGachaScene ? 0 : StarterCount();
    const std::vector<FootballerAppearance> appearances = AppearancesOf(lineUp);
    // Requests the assets of the whole line-up up front, while the loop below awaits the models
    // one at a time. This keeps the models in line-up order, so that index `i` means the same
    // footballer in `lineUp`, `appearances` and FootballerControllers.
    models->PreloadAssets(appearances);

    for (std::size_t i = 0; i < lineUp.size(); ++i) {
        auto model = co_await models->Load(appearances[i]);
        if (!model) co_return;  // the stage has been destroyed in the meantime
        AddFootballer(model, lineUp[i]);
        const bool isStarter = i < starterCount;
        if (isStarter) PutOnPitch(static_cast<int>(i));
    }
    // BallInitialize must have been started as well, or this wait doesn't end. The current ball
    // controller and the list of balls are read only after it.
    co_await engine::Until([this] { return BallManager->IsBallCreate; });
    if (IsGachaScene)
        for (const auto& ball : BallManager->BallControllers) lights.AddGlowing(ball->Object());
    MatchManager().Initialze(FootballerControllers, BallManager->GetCurrentController(), BallManager);
    areFootballersReady = true;
}

std::vector<FootballerAppearance> MatchScenePlaybackController::AppearancesOf(
    const std::vector<MatchFootballerInfo>& lineUp) const {
    std::vector<FootballerAppearance> appearances;
    for (const MatchFootballerInfo& info : lineUp) {
        const BodyType outfieldBody = info.IsMyTeam ? MyTeamBodyType : VsTeamBodyType;
        // The gacha check comes first, so the kit settings of the match are not consulted there.
        const bool isSecondKit =
            !IsGachaScene && MatchManager().UseSecondUniform(info.IsMyTeam, info.IsGoalKeeper);
        appearances.push_back(AppearanceOf(info, outfieldBody, isSecondKit));
        appearances.back().isTransparentForNameAndNumber = IsGachaScene;
    }
    return appearances;
}

void MatchScenePlaybackController::AddFootballer(const FootballerModelParentController::Model& model,
                                                 const MatchFootballerInfo& info) {
    model->SetObjectLayer(footballerLayer);
    auto footballer = model->Object()->AddComponent<MatchFootballerController>();
    footballer->Initialize(info);
    if (IsGachaScene) lights.Add(model->Object());
    // The position in this vector is the model index that PutOnPitch and the manager use, so
    // footballers must be added in line-up order.
    FootballerControllers.push_back(footballer);
}

void MatchScenePlaybackController::PutOnPitch(int modelIndex) {
    const MatchFootballerInfo& info = FootballerControllers[modelIndex]->Info;
    // Each side has a single slot for its goalkeeper, and a second one would replace the first.
    // Outfield players are collected in a list per side, indexed by the flag: 0 for the opponent,
    // 1 for the player's club.
    if (info.IsGoalKeeper)
        KeeperOf(info.IsMyTeam) = modelIndex;
    else
        modelsOnPitch[info.IsMyTeam].push_back(modelIndex);
}

// Loads the prefabs of all effects that the scenes can use.
engine::Routine MatchScenePlaybackController::EffectInitialize(
    std::vector<std::shared_ptr<MatchTurnData>> turns, bool isHighlightDebugMode) {
    EffectCatalogue effects;
    // Gacha is tested before the editor, so a gacha scene run in the editor still loads the
    // recruit effects.
    if (IsGachaScene)
        effects = EffectCatalogue::ForRecruit();
    else if (IsEditorRun)
        effects = EffectCatalogue::ForTool();
    else
        effects = EffectCatalogue::ForMatch(turns, isHighlightDebugMode);

    // SetTrailEffect below works on the ball manager, so the balls have to exist first.
    co_await engine::Until([this] { return BallManager->IsBallCreate; });
    auto& prefabs = MatchManager().EffectrPrefabResources;
    prefabs.clear();
    int loaded = 0;
    for (const std::string& key : effects.keys) {
        prefabs.emplace(key, engine::Prefab::Find(EffectPath + key));
        if (effects.IsTrail(key)) BallManager->SetTrailEffect(key);
        ++loaded;
        // With 10 effects, the routine pauses after the 4th and the 8th.
        if (loaded % filesPerFrame == 0) co_await engine::NextFrame();
    }
}

void MatchScenePlaybackController::SetAudience(bool isHome, StadiumCrowd::AnimationType type) {
    // Does nothing while no stadium has been set up, or if the stadium has no crowd.
    auto crowd = StatdiumObject ? StatdiumObject->Get<StadiumCrowd>() : nullptr;
    if (crowd) crowd->SetAnimationType(isHome, type);
}

// A scene can have a separate file for each cell of the pitch, because the positions of the footballers in
// the background depend on the cell.
std::string MatchScenePlaybackController::FileOf(const std::string& sceneName, const Highlight& highlight) {
    // For a scene "A" in cell 7 this tries "A-7". If that file doesn't exist, later entries with
    // the same scene name are tried, and finally the plain "A". `highlight` must not be null.
    for (const auto& data : highlight->Datas) {
        if (data.SceneName != sceneName) continue;
        const std::string file = sceneName + "-" + std::to_string(data.GridID);
        if (engine::Prefab::Exists(ScenePath + file)) return file;
    }
    return sceneName;
}

// Reads a scene file into the cache, unless it is already there.
bool MatchScenePlaybackController::SceneLoadAdd(const std::string& file) {
    if (LoadSceneCaches.contains(file)) return true;
    const std::string path = ScenePath + file;
    auto text = engine::Prefab::ReadSource(path);
    if (!text) {
        Debug::LogError("読み込みに失敗しました。", path);
        return false;
    }
    try {
        // Read runs before anything is inserted, so a file with invalid content leaves no entry
        // behind and is read again at the next request.
        LoadSceneCaches.emplace(file, engine::Prefab::Read(*text, path));
        return true;
    } catch (const engine::ContentError& error) {
        Debug::LogError(error.what());
        return false;
    }
}

engine::Routine MatchScenePlaybackController::SceneLoad(std::vector<std::string> files) {
    int loaded = 0;
    for (const std::string& file : files) {
        const bool isLoaded = SceneLoadAdd(file);
        // A file that fails is skipped and the remaining ones are still loaded. Files already in
        // the cache count as loaded.
        if (!isLoaded) continue;
        ++loaded;
        if (loaded % filesPerFrame == 0) co_await engine::NextFrame();
    }
}

// Creates the scenes of a highlight, or reuses them if they exist. They are played by RunScene.
engine::Routine MatchScenePlaybackController::CreateScenePrefab(Highlight highlight) {
    MatchSceneDatas.clear();
    for (const std::string& name : highlight->GetSceneList()) {
        // A larger cache afterwards means that MakeScene created objects. Only then does the
        // routine wait a frame; reused scenes cost none.
        const std::size_t previousCount = ScenePrefabCaches.size();
        const Scene scene = MakeScene(name, highlight);
        if (scene) MatchSceneDatas.push_back(scene);
        const bool isNew = ScenePrefabCaches.size() > previousCount;
        if (isNew) co_await engine::NextFrame();
    }
}

// Creates the objects of a match scene, and those of the scenes whose tracks it reuses.
MatchScenePlaybackController::Scene MatchScenePlaybackController::MakeScene(const std::string& name,
                                                                            const Highlight& highlight) {
    if (name.empty()) return nullptr;
    // The caches are keyed by file, not by scene name, so the same scene in two cells gets
    // separate objects.
    const std::string file = FileOf(name, highlight);
    const auto cached = ScenePrefabCaches.find(file);
    if (cached != ScenePrefabCaches.end()) return cached->second;
    if (!SceneLoadAdd(file)) return nullptr;

    // The scene is built from the first object in the file, as a child of this controller's
    // object.
    auto object = engine::Instantiate(LoadSceneCaches.at(file)[0], Object());
    object->name = name;
    object->SetActive(false);
    Scene scene = object->Get<MatchSceneData>();
    scene->Initialize(CameraObject);
    // Must happen before the calls below: if two scenes reuse each other's tracks, the inner call
    // finds this entry and the recursion ends.
    ScenePrefabCaches[file] = scene;

    // The results are dropped because these scenes only need to be in ScenePrefabCaches; they
    // don't join MatchSceneDatas, the list of the highlight's own scenes. An empty name is ignored
    // by MakeScene.
    for (const std::string& source : scene->CombinedFootballerSceneDatas) MakeScene(source, highlight);
    MakeScene(scene->CombinedCameraSceneData, highlight);
    MakeScene(scene->CombinedBallSceneData, highlight);
    return scene;
}

void MatchScenePlaybackController::ClearSceneCache() {
    // DestroyScenePrefab alone keeps the parsed files, so scenes can be created again without
    // reading them; this function drops both.
    DestroyScenePrefab();
    LoadSceneCaches.clear();
}

void MatchScenePlaybackController::DestroyScenePrefab() {
    // Playback has to end before the scene objects that it uses are destroyed.
    Stop();
    for (const auto& [file, scene] : ScenePrefabCaches)
        if (scene) engine::Destroy(scene->Object());
    ScenePrefabCaches.clear();
    // Holds the same scenes as the cache, so it must be emptied along with it.
    MatchSceneDatas.clear();
}

}  // namespace game
