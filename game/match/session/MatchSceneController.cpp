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
#include "game/match/session/MatchTutorialHelper.h"
#include "game/net/club/TeamManager.h"
#include "game/ui/banner/TextureDownloader.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {

// Maximum loading time in seconds for the stadium, the footballers and the sounds. After that, the match
// starts with whatever has been loaded.
constexpr float stageTimeout = 150;
constexpr int friendlyStadium = 4, tutorialStadium = 1;

engine::Routine MatchSceneController::OnStart() {
    Loading::Instance()->Begin(LoadType::Tips);
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(false, nullptr, false);
    engine::TheDevice().screen->KeepAwake(true);
    co_await engine::NextFrame();  // wait until the components of the stage have started

    SoundLoadHelper::MatchSoundLoad();
    delivery = GameSceneManager::Instance()->GetDeliveryData<MatchDeliveryData>();
    if (!delivery) delivery = std::make_shared<MatchDeliveryData>();
    IsSkipMode = delivery->IsSkip;
    highlightBuilder.IsTutorial = delivery->IsTutorial;
    MatchManager().IsTutorial = delivery->IsTutorial;
    MatchManager().Panels = View;

    stadium = StadiumDatabase::Get(StadiumID());
    StartRoutine(ScenePlayer->StadiumInitialize(stadium.SceneName));
    const bool isPrepared = co_await match.Prepare(delivery);
    if (!isPrepared) co_return;
    co_await SetUpStage();

    StartRoutine(MainLoop());
    co_await engine::Until([this] { return isReadyToShow; });
    co_await Reveal();
}

void MatchSceneController::OnDestroyed() {
    engine::TheDevice().screen->KeepAwake(false);
    // Stop the crowd noise and unload the match sounds here, because some of the screens that can follow a
    // match don't do it.
    if (SoundManager::IsExists()) SoundManager::Instance()->DeleteSoundGroup(SoundGroupID::InGame);
}

int MatchSceneController::StadiumID() const {
    if (delivery->IsFrendlyMatch) return friendlyStadium;
    if (delivery->IsTutorial) return tutorialStadium;
    return std::max(static_cast<int>(delivery->Type), 1);
}

engine::Routine MatchSceneController::SetUpStage() {
    MatchManager().IsMyTeamHome = match.IsMyTeamHome;
    SetUpTeams();
    CreateTurns();

    StartRoutine(ScenePlayer->BallInitialize());
    StartRoutine(ScenePlayer->Initialize());
    auto allTurns = turns.first;
    allTurns.insert(allTurns.end(), turns.second.begin(), turns.second.end());
    co_await ScenePlayer->EffectInitialize(allTurns, delivery->IsHithlightDebugMode);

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
    kits = MatchKits::Choose(manager.SelectOwn(myUniform, vsUniform),
                             manager.SelectOpponent(myUniform, vsUniform));
    manager.IsFieldPlayerSecondUniform = kits.usesSecondAwayKit;
    manager.IsGoalKeeperSecondUniform = kits.usesSecondAwayKeeperKit;

    const auto& my = manager.SelectOwn(kits.home, kits.away);
    const auto& vs = manager.SelectOpponent(kits.home, kits.away);
    ScenePlayer->MyTeamBodyType = my.bodyType;
    ScenePlayer->VsTeamBodyType = vs.bodyType;
    if (delivery->IsTutorial) {
        manager.TutorialTeamInitialize(my.uniformID, vs.uniformID, my.fieldTexture, my.keeperTexture,
                                       vs.fieldTexture, vs.keeperTexture);
    } else {
        manager.TeamInitialize(*match.MatchData, true, my.uniformID, my.fieldTexture, my.keeperTexture);
        manager.TeamInitialize(*match.MatchData, false, vs.uniformID, vs.fieldTexture, vs.keeperTexture);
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
    turns = delivery->IsTutorial ? MatchTutorialHelper().CreateTurnDataList(*match.MatchData)
                                 : MatchTurnConversion(*match.MatchData).CreateTurns();
    if (!turns.first.empty())
        MatchManager().IsMyTeamAttack = turns.first[0]->HomeTurn == MatchManager().IsMyTeamHome;
}

engine::Routine MatchSceneController::WaitForStage() {
    float remaining = stageTimeout;
    while (!ScenePlayer->IsReady() || SoundLoadHelper::IsLoading()) {
        remaining -= engine::Time::Delta();
        if (remaining < 0) {
            Debug::LogError("stadium time out");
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
                           const engine::Ptr<EmblemView>& emblem) {
        StartRoutine(ShowEmblem(emblem, club.EmblemID, supporters.FlagEmblems));
        if (!club.Uniform) return;
        StadiumAudienceController::SetColor(club.Uniform->SupporterColor, supporters.AudienceCloths);
        StadiumAudienceController::SetColor(club.Uniform->SupporterColor, supporters.FlagCloths);
    };
    decorate(match.IsMyTeamHome ? parts.Home : parts.Away, match.MyClub, View->MyEmblem());
    decorate(match.IsMyTeamHome ? parts.Away : parts.Home, match.VsClub, View->VsEmblem());

    // Replace the images on the advertising boards only if there is an image for each board size.
    if (stadium.AdNameLarge.empty() || stadium.AdNameMiddle.empty() || stadium.AdNameSmall.empty()) return;
    StartRoutine(ShowAdvertisement(stadium.AdNameLarge, parts.AdvertisementLarges));
    StartRoutine(ShowAdvertisement(stadium.AdNameMiddle, parts.AdvertisementMiddles));
    StartRoutine(ShowAdvertisement(stadium.AdNameSmall, parts.AdvertisementSmalls));
}

engine::Routine MatchSceneController::ShowEmblem(engine::Ptr<EmblemView> club, int emblemID,
                                                 StadiumParts::Renderers flags) {
    engine::TextureRef emblem = co_await club->SetupBannerEmblemSprite(emblemID);
    if (emblem) StadiumAudienceController::SetImage(emblem, flags);
}

engine::Routine MatchSceneController::ShowAdvertisement(std::string name, StadiumParts::Renderers boards) {
    const engine::TextureRef image = co_await TextureDownloader::Instance()->BannerDownLoadCheck(name);
    if (image) StadiumAudienceController::SetImage(image, boards);
}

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
