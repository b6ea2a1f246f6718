#include "game/recruit/presentation/GachaSceneController.h"

#include "engine/core/Register.h"
#include "game/core/SoundManager.h"
#include "game/core/Utility.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/match/playback/MatchEffectType.h"
#include "game/match/playback/StadiumAudienceController.h"
#include "game/match/tracks/MatchBallManager.h"
#include "game/models/FootballerAppearance.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

using Cuts = std::vector<std::string>;

constexpr int footballerType = 2;  // object type of footballers in the server's reply
// How long further taps are ignored after a tap has skipped a scene, in seconds.
constexpr double skipSeconds = 0.1;

// Names of the scenes ("cuts") that are played in sequence.
const std::string floodlightCut = "Recruit_Cut01", captainCut = "Recruit_Cut02", trailCut = "Recruit_Cut03";
const Cuts openingCuts = {floodlightCut, captainCut, trailCut};
const Cuts keeperCuts = {"Recruit_Cut04_Gk_Sidedive", "Recruit_Cut04_Gk_Standup",
                         "Recruit_Cut04_Gk_BallThrow", "Recruit_Cut05_Gk"};
const Cuts playerCuts = {"Recruit_Cut04_Chesttrap", "Recruit_Cut04_balldrop", "Recruit_Cut04_Shoot",
                         "Recruit_Cut05"};
const Cuts itemCuts = {"Recruit_Item01", "Recruit_Item02"};

// Returns the scenes that reveal a footballer or item from a gacha draw.
const Cuts& CutsOf(const MatchSceneData::GachaResult& result) {
    if (!result.IsFootballer()) return itemCuts;
    return UserFootballerManager::IsGoalKeeper(result.ID) ? keeperCuts : playerCuts;
}

// Returns the intensity of the light effects and the ball's trail, from 0 for items and common footballers to
// 2 for the rarest footballers.
std::size_t EffectLevelOf(const MatchSceneData::GachaResult& result) {
    const int rarity = result.IsFootballer() ? FootballerDatabase::Get(result.ID).RarityId : 0;
    if (rarity <= ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV1_MAX")) return 0;
    return rarity <= ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV2_MAX") ? 1 : 2;
}

void SetTrail(MatchEffectType trail) {
    MatchManager().BallManager()->ChangeTrailEffect(GetResourcesPath(trail));
}

// Fades out the sounds of a skipped scene. Otherwise, the drum roll would continue after the reveal.
void FadeOutSounds() {
    constexpr float fadeSeconds = 0.3f;
    for (const auto& channel : SoundManager::Instance()->SoundControllers)
        if (!channel->IsActiveLoop) channel->FadeOut(fadeSeconds, nullptr);
}

// Returns a highlight that contains all scenes of the presentation, for preloading them.
std::shared_ptr<MatchSceneData::HighlightSetData> AllCuts() {
    auto highlight = std::make_shared<MatchSceneData::HighlightSetData>();
    for (const Cuts* cuts : {&openingCuts, &keeperCuts, &playerCuts, &itemCuts})
        for (const std::string& cut : *cuts) highlight->Datas.push_back({.SceneName = cut});
    return highlight;
}

}  // namespace

engine::Routine GachaSceneController::OnStart() {
    {
        LoadingScope loading;
        auto scenes = GameSceneManager::Instance();
        results = scenes->GetDeliveryData<PlayGachDeliveryData>();
        const bool hasResults = results && !results->playGachaItemList.empty();
        if (!hasResults) {
            scenes->ChangeScene(GameSceneName::Result, results, {.forcedChange = true});
            co_return;
        }
        constexpr bool backgroundVisible = false, footerVisible = false;
        CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(backgroundVisible, nullptr,
                                                                              footerVisible);

        co_await engine::NextFrame();  // waits for the 3D scene, which is initialized after this screen
        CamptainID = co_await FindCaptain();
        co_await SetUpStage();
        StartRoutine(MainLoop());
        co_await engine::Until([this] { return isReadyToShow; });
    }
    // This also disables the back key, which the header handles.
    GameManager::Instance()->CommonObjectEnabled(false);
    co_await SceneBase::OnStart();
}

// Returns the captain's ID. Fetches the squads first if no other screen has done so yet, which is the case
// for new players.
engine::Task<int> GachaSceneController::FindCaptain() {
    auto teams = TeamManager::Instance();
    if (teams->AllMyTeamList.empty()) {
        co_await UserFootballerManager::Instance()->GetAllUserFootballersAPI();
        co_await teams->GetAllTeamAPI();
    }
    co_return teams->GetCaptainFootballerID(TeamType::Challenge);
}

// Prepares the 3D scene. Preloads everything, so the presentation never has to wait for a file.
engine::Routine GachaSceneController::SetUpStage() {
    SoundManager::Instance()->LoadSoungGroup(SoundGroupID::InGame);  // for the sound of the captain's kick
    const UserData& player = *UserDataManager::Instance()->UserData;
    // The home screen usually sets the club's kit, but new players reach this screen first.
    TeamManager::Instance()->ChangeUniformSet(player);
    const UniformMaster kit = ItemDatabaseExtention::GetUniformMaster(player).value_or(UniformMaster());
    std::vector<int> items, footballers;
    if (CamptainID) footballers.push_back(CamptainID);
    for (const auto& drawn : results->playGachaItemList) {
        std::vector<int>& ids = drawn->obj_type == footballerType ? footballers : items;
        ids.push_back(drawn->obj_id);
    }

    SetUpActors(kit, footballers);
    StartRoutine(ScenePlayer->StadiumInitialize());
    StartRoutine(ScenePlayer->BallInitialize());
    StartRoutine(ScenePlayer->Initialize());
    const std::vector<std::shared_ptr<MatchTurnData>> noTurns;
    constexpr bool isHighlightDebugMode = false;
    co_await ScenePlayer->EffectInitialize(noTurns, isHighlightDebugMode);
    co_await GachaItemUIPlay->Load(items);
    co_await ScenePlayer->CreateScenePrefab(AllCuts());
    co_await engine::Until([this] { return ScenePlayer->IsReady(); });

    for (const auto* side : {&ScenePlayer->Stadium.Home, &ScenePlayer->Stadium.Away}) {
        StadiumAudienceController::SetColor(kit.SupporterColor, side->AudienceCloths);
        StadiumAudienceController::SetColor(kit.SupporterColor, side->FlagCloths);
    }
    ScenePlayer->StatdiumObject->SetActive(true);
    SetUpOverlays();
}

// Tells the scene which footballers appear in it, and what they wear.
void GachaSceneController::SetUpActors(const UniformMaster& kit, std::vector<int> footballerIDs) {
    ScenePlayer->IsGachaScene = true;
    ScenePlayer->GachaUniformMasterID = kit.Id;
    ScenePlayer->MyTeamBodyType =
        FootballerAppearance::InFieldKit(CamptainID, kit, FootballerAppearance::Kit::Home).bodyType;
    ScenePlayer->GachaFootballerIDs = Utility::GetListExceptDuplication(footballerIDs);
}

// Makes the scene display an overlay when it reveals a footballer or item.
void GachaSceneController::SetUpOverlays() {
    auto presentFootballer = [this](int id) {
        SoundManager::Instance()->StopBgm();
        GachaFootballerUIPlay->FootballerUIPlay(id);
        const bool isRare = EffectLevelOf({.ID = id, .ObjType = footballerType}) > 0;
        if (isRare) Cheer();
    };
    auto presentItem = [this](int id) {
        SoundManager::Instance()->StopBgm();
        GachaItemUIPlay->ItemUIPlay(id);
    };
    MatchManager().GachaFootballerUI = {GachaFootballerUIPlay, presentFootballer};
    MatchManager().GachaItemUI = {GachaItemUIPlay, presentItem};
}

engine::Routine GachaSceneController::MainLoop() {
    co_await PlayOpening();
    for (const auto& drawn : results->playGachaItemList)
        co_await PlayResult({.ID = drawn->obj_id, .ObjType = drawn->obj_type});
    SkipRun();
}

// Opens the results screen. Called after the last result, or when the player skips the presentation.
void GachaSceneController::SkipRun() {
    if (isLeaving) return;
    isLeaving = true;
    FadeOutSounds();
    SoundManager::Instance()->PlayBgm(SoundResourceID::OXU_bgm_08);
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Result, results);
}

engine::Routine GachaSceneController::PlayOpening() {
    const auto& first = *results->playGachaItemList.front();
    const Result firstResult{.ID = first.obj_id, .ObjType = first.obj_type};
    SoundManager::Instance()->PlayBgm(SoundResourceID::OXU_bgm_05);

    co_await PlayOpeningCut(floodlightCut, firstResult);
    if (CamptainID) co_await PlayOpeningCut(captainCut, {.ID = CamptainID, .ObjType = footballerType});
    // Until now, the ball has had no trail, because its colour reveals the rarity.
    constexpr bool isOpening = true;
    ChangeTrail(firstResult, isOpening);
    co_await PlayOpeningCut(trailCut, firstResult);
    isTapped = false;  // taps during the opening have no effect
}

engine::Routine GachaSceneController::PlayOpeningCut(std::string cut, Result result) {
    co_await Play({cut}, result);
    isReadyToShow = true;
    co_await engine::Until([this] { return !IsPlaying(); });
}

// Presents a footballer or item. The first tap skips to the scene that reveals it, the second tap continues
// with the next result.
engine::Routine GachaSceneController::PlayResult(Result result) {
    const Cuts& cuts = CutsOf(result);
    const std::string& revealingCut = cuts.back();
    constexpr bool isOpening = false;
    ChangeTrail(result, isOpening);
    MatchManager().BallEffectAlwaysOn =
        !result.IsFootballer() || UserFootballerManager::IsGoalKeeper(result.ID);
    SoundManager::Instance()->PlayBgm(SoundResourceID::OXU_bgm_05);
    co_await Play(cuts, result);
    co_await WaitForEndOrTap();

    const auto& scene = MatchManager().CurrentSceneData;
    const bool isRevealed = scene && scene->Object()->name == revealingCut;
    if (isTapped && !isRevealed) {
        FadeOutSounds();
        if (!result.IsFootballer()) SetTrail(MatchEffectType::GachaTrailEffectLv1);
        co_await Play({revealingCut}, result);
        co_await engine::Seconds(skipSeconds);
        isTapped = false;
        co_await WaitForEndOrTap();
    }
    // Without a tap, the overlay stays visible until the next result or the results screen appears.
    if (isTapped) GachaFootballerUIPlay->FinishPlay();
    isTapped = false;
}

engine::Routine GachaSceneController::Play(Cuts cuts, Result result) {
    ScenePlayer->Stop();
    FinishPlay();
    auto highlight = std::make_shared<MatchSceneData::HighlightSetData>();
    highlight->GachaResultDatas = result;
    for (const std::string& cut : cuts)
        highlight->Datas.push_back(
            {.SceneName = cut, .OffenseFootballerIDs = {result.ID}, .IsTurnMirror = false});
    MatchManager().SetHighlightData(highlight);
    co_await ScenePlayer->CreateScenePrefab(highlight);
    ScenePlayer->RunScene();
}

bool GachaSceneController::IsPlaying() const {
    return ScenePlayer->State == MatchScenePlaybackController::RunState::Running;
}

engine::Routine GachaSceneController::WaitForEndOrTap() {
    co_await engine::Until([this] { return !IsPlaying() || isTapped; });
}

void GachaSceneController::FinishPlay() {
    GachaFootballerUIPlay->FinishPlay();
    GachaItemUIPlay->FinishPlay();
}

// Makes the audience cheer for a rare footballer.
void GachaSceneController::Cheer() {
    for (bool isHome : {true, false})
        ScenePlayer->SetAudience(isHome, MatchScenePlaybackManager::AudienceAnimatorType::Goal);
}

// Gives the ball a trail that indicates the rarity of a result.
void GachaSceneController::ChangeTrail(Result result, bool isOpening) {
    using enum MatchEffectType;
    static constexpr MatchEffectType openingTrails[] = {GachaTrailEffectLv1, GachaTrailEffectLv2,
                                                        GachaTrailEffectLv3};
    static constexpr MatchEffectType loopingTrails[] = {GachaTrailEffectLoopLv1, GachaTrailEffectLoopLv2,
                                                        GachaTrailEffectLoopLv3};
    const auto& trails = isOpening && result.IsFootballer() ? openingTrails : loopingTrails;
    SetTrail(trails[EffectLevelOf(result)]);
}

REGISTER_COMPONENT(GachaSceneController)

}  // namespace game
