// Preparation of a match while the loading screen is shown: clubs, kits and stage. For the playback, see
// MatchMainLoop.cpp.
#include "game/match/session/MatchSceneController.h"

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/device/Device.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/SoundManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/match/playback/StadiumAudienceController.h"
#include "game/match/session/MatchKits.h"
#include "game/match/session/MatchTutorialHelper.h"
#include "game/net/club/TeamManager.h"
#include "game/ui/banner/TextureDownloader.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {

// Maximum time in seconds to wait for the stadium, then for the footballers, and then for the sounds. After
// that, the match starts with whatever has been loaded.
constexpr float stageTimeout = 300;
constexpr int friendlyStadium = 4, tutorialStadium = 1;

engine::Routine MatchSceneController::OnStart() {
    Loading::Instance()->Begin(LoadType::Tips);
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(false, nullptr, false);
    engine::TheDevice().display->KeepAwake(true);
    co_await engine::NextFrame();  // wait until the components of the stage have started

    SoundLoadHelper::MatchSoundLoad();
    requestedMatch = GameSceneManager::Instance()->GetDeliveryData<MatchDeliveryData>();
    if (!requestedMatch) requestedMatch = std::make_shared<MatchDeliveryData>();
    IsSkipMode = requestedMatch->IsSkip;
    highlightBuilder.IsTutorial = requestedMatch->IsTutorial;
    MatchManager().IsTutorial = requestedMatch->IsTutorial;
    MatchManager().Panels = View;

    stadium = StadiumDatabase::Get(StadiumID());
    StartRoutine(ScenePlayer->StadiumInitialize(stadium.SceneName));
    const bool isPrepared = co_await match.Prepare(requestedMatch);
    if (!isPrepared) co_return;
    co_await SetUpStage();

    StartRoutine(MainLoop());
    co_await engine::Until([this] { return isReadyToShow; });
    co_await Reveal();
}

void MatchSceneController::OnDestroyed() {
    engine::TheDevice().display->KeepAwake(false);
    // Stop the crowd noise and unload the match sounds here, because some of the screens that can follow a
    // match don't do it.
    if (SoundManager::IsExists()) SoundManager::Instance()->DeleteSoundGroup(SoundGroupID::InGame);
}

// Except for friendly and tutorial matches, the ID of the stadium is the value of the match's TeamType.
int MatchSceneController::StadiumID() const {
    if (requestedMatch->IsFrendlyMatch) return friendlyStadium;
    if (requestedMatch->IsTutorial) return tutorialStadium;
    return std::max(static_cast<int>(requestedMatch->Type), 1);
}

engine::Routine MatchSceneController::SetUpStage() {
    MatchManager().IsMyTeamHome = match.IsMyTeamHome;
    SetUpTeams();
    CreateTurns();

    StartRoutine(ScenePlayer->BallInitialize());
    StartRoutine(ScenePlayer->Initialize());
    auto allTurns = turns.first;
    allTurns.insert(allTurns.end(), turns.second.begin(), turns.second.end());
    co_await ScenePlayer->EffectInitialize(allTurns, requestedMatch->IsHithlightDebugMode);

    MatchSceneView::Club myClub{match.MyClub.Name, match.MyClub.EmblemID};
    MatchSceneView::Club vsClub{match.VsClub.Name, match.VsClub.EmblemID};
    co_await View->Initialze(myClub, vsClub);
    highlightBuilder.Home.ClubName = View->HomeName();
    highlightBuilder.Away.ClubName = View->AwayName();
    if (match.PossibleFriend) ResultController->SetVsUserData(*match.PossibleFriend);

    co_await WaitForStage();
    DecorateStadium();
}

void MatchSceneController::SetUpTeams() {
    auto& manager = MatchManager();
    const UniformMaster myUniform = match.MyClub.Uniform.value_or(UniformMaster());
    const UniformMaster vsUniform = match.VsClub.Uniform.value_or(UniformMaster());
    const MatchKits kits = match.IsMyTeamHome ? MatchKits::Choose(myUniform, vsUniform)
                                              : MatchKits::Choose(vsUniform, myUniform);
    manager.IsFieldPlayerSecondUniform = kits.usesSecondAwayKit;
    manager.IsGoalKeeperSecondUniform = kits.usesSecondAwayKeeperKit;

    const auto& myKit = manager.MyTeamValue(kits.home, kits.away);
    const auto& vsKit = manager.OpponentValue(kits.home, kits.away);
    ScenePlayer->MyTeamBodyType = myKit.bodyType;
    ScenePlayer->VsTeamBodyType = vsKit.bodyType;
    if (requestedMatch->IsTutorial) {
        manager.TutorialTeamInitialize(myKit.uniformID, vsKit.uniformID, myKit.fieldTexture,
                                       myKit.keeperTexture, vsKit.fieldTexture, vsKit.keeperTexture);
    } else {
        for (bool isMyTeam : {true, false}) {
            const MatchKits::Side& kit = isMyTeam ? myKit : vsKit;
            manager.TeamInitialize(*match.MatchData, isMyTeam, kit.uniformID, kit.fieldTexture,
                                   kit.keeperTexture);
        }
    }

    StoreLineUps();
    const int changeableCount = ConfigDatabase::GetConfigKeyInt("MEMBER_CHANGEABLE_COUNT");
    highlightBuilder.Home.RemainChangeCount = changeableCount;
    highlightBuilder.Away.RemainChangeCount = changeableCount;
}

// Stores the names and positions of all footballers in TeamManager.
void MatchSceneController::StoreLineUps() const {
    const auto teams = TeamManager::Instance();
    teams->MyTeamPositions.clear();
    teams->VsTeamPositions.clear();
    teams->MyTeamNames.clear();
    teams->VsTeamNames.clear();
    for (const MatchFootballerInfo* info : MatchManager().LineUp()) {
        auto& positions = info->IsMyTeam ? teams->MyTeamPositions : teams->VsTeamPositions;
        auto& names = info->IsMyTeam ? teams->MyTeamNames : teams->VsTeamNames;
        positions[info->MatchID()] = info->Position();
        names[info->MatchID()] = info->ShortName();
    }
}

void MatchSceneController::CreateTurns() {
    turns = requestedMatch->IsTutorial ? MatchTutorialHelper().CreateTurnDataList(*match.MatchData)
                                       : MatchTurnConversion(*match.MatchData).CreateTurns();
    if (!turns.first.empty())
        MatchManager().IsMyTeamAttack = turns.first[0]->HomeTurn == MatchManager().IsMyTeamHome;
}

engine::Routine MatchSceneController::WaitForStage() {
    co_await WaitFor([this] { return static_cast<bool>(ScenePlayer->StatdiumObject); }, "stadium");
    co_await WaitFor([this] { return ScenePlayer->AreFootballersReady(); }, "footballer");
    co_await WaitFor([] { return !SoundLoadHelper::IsLoading(); }, "sound");
}

// Waits until `isReady` returns true, but no longer than `stageTimeout`.
engine::Routine MatchSceneController::WaitFor(std::function<bool()> isReady, const char* name) {
    float secondsLeft = stageTimeout;
    while (!isReady()) {
        secondsLeft -= engine::Time::Delta();
        if (secondsLeft < 0) {
            Debug::LogError(name, " time out");
            break;
        }
        co_await engine::NextFrame();
    }
}

// Applies the clubs' colours and emblems to their supporters, and loads the advertisements. The match starts
// without waiting for these images. Until they are loaded, the stadium shows its built-in images.
void MatchSceneController::DecorateStadium() {
    const StadiumParts& parts = ScenePlayer->Stadium;
    auto decorate = [this](const StadiumParts::Supporters& supporters, const MatchPreparation::Club& club,
                           const engine::Ptr<EmblemView>& emblemView) {
        StartRoutine(ShowEmblem(emblemView, club.EmblemID, supporters.FlagEmblems));
        const std::string colorCode = club.Uniform.value_or(UniformMaster()).SupporterColor;
        StadiumAudienceController::SetColor(colorCode, supporters.AudienceCloths);
        StadiumAudienceController::SetColor(colorCode, supporters.FlagCloths);
    };
    decorate(match.IsMyTeamHome ? parts.Home : parts.Away, match.MyClub, View->MyEmblem());
    decorate(match.IsMyTeamHome ? parts.Away : parts.Home, match.VsClub, View->VsEmblem());

    // Replace the images on the advertising boards only if there is an image for each board size.
    if (stadium.AdNameLarge.empty() || stadium.AdNameMiddle.empty() || stadium.AdNameSmall.empty()) return;
    StartRoutine(ShowAdvertisement(stadium.AdNameLarge, parts.AdvertisementLarges));
    StartRoutine(ShowAdvertisement(stadium.AdNameMiddle, parts.AdvertisementMiddles));
    StartRoutine(ShowAdvertisement(stadium.AdNameSmall, parts.AdvertisementSmalls));
}

// Loads a club's emblem with the help of `view` and shows it on the flags.
engine::Routine MatchSceneController::ShowEmblem(engine::Ptr<EmblemView> view, int emblemID,
                                                 StadiumParts::Renderers flags) {
    engine::TextureRef emblem = co_await view->SetupBannerEmblemSprite(emblemID);
    if (emblem) StadiumAudienceController::SetImage(emblem, flags);
}

engine::Routine MatchSceneController::ShowAdvertisement(std::string name, StadiumParts::Renderers boards) {
    const engine::TextureRef image = co_await TextureDownloader::Instance()->BannerDownLoadCheck(name);
    if (image) StadiumAudienceController::SetImage(image, boards);
}

// Shows the stadium instead of the loading screen. Starts the music and the crowd noise, unless the result
// screen, which has its own music, is already open.
engine::Routine MatchSceneController::Reveal() {
    if (ScenePlayer->StatdiumObject) ScenePlayer->StatdiumObject->SetActive(true);
    GameManager::Instance()->CommonObjectEnabled(false);
    Loading::Instance()->End(LoadType::Tips);
    co_await SceneBase::OnStart();
    if (MatchState == State::ResultLoop) co_return;
    SoundManager::Instance()->PlayBgm(SoundResourceID::OXU_bgm_03);
    SoundManager::Instance()->PlaySound(SoundResourceID::OXU_inGameSE_17, true);
}

REGISTER_COMPONENT(MatchSceneController)

}  // namespace game
