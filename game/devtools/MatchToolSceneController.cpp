#include "game/devtools/MatchToolSceneController.h"

#include "engine/core/Register.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/SoundManager.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/net/club/GridHelper.h"
#include "game/ui/screens/CommonBackgroundController.h"
#include "game/ui/screens/CommonHeaderController.h"

namespace game {

engine::Routine MatchToolSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(false, nullptr, false);
    co_await engine::NextFrame();  // wait for ScenePlayer, which is initialized later in this frame
    SoundLoadHelper::MatchSoundLoad();
    SetTeams();
    ScenePlayer->IsGachaScene = IsGacha;
    ScenePlayer->GachaFootballerIDs = TestFootballerIDs;
    StartRoutine(ScenePlayer->StadiumInitialize());
    StartRoutine(ScenePlayer->BallInitialize());
    StartRoutine(ScenePlayer->Initialize());
    co_await ScenePlayer->EffectInitialize({}, false);
    co_await engine::Until([this] { return ScenePlayer->IsReady(); });
    ScenePlayer->StatdiumObject->SetActive(true);
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    co_await SoundManager::Instance()->GroupLoadRoutine(SoundGroupID::Gacha, nullptr);
    co_await SceneBase::OnStart();
    SceneEditor->PrefabLoad();
}

// Sets up both teams for the scene player. Their formation is arbitrary, because each match scene defines the
// positions of its footballers.
void MatchToolSceneController::SetTeams() {
    auto& manager = *MatchScenePlaybackManager::Instance();
    for (std::size_t i = 0;
         i < TestFootballerIDs.size() && i < MatchScenePlaybackManager::StartingFootballerNum; ++i) {
        const std::size_t index = i % MatchScenePlaybackManager::StaringMemberNum;
        const bool isMine = i < MatchScenePlaybackManager::StaringMemberNum;
        MatchFootballerInfo info(TestFootballerIDs[i]);
        info.IsMyTeam = isMine;
        info.IsGoalKeeper = index + 1 == MatchScenePlaybackManager::StaringMemberNum;
        info.BackNumber = static_cast<int>(info.IsGoalKeeper ? 1 : index + 2);
        info.GridID = GridHelper::CellOf(static_cast<int>(index) * 2);
        info.UniformMasterID = isMine ? 1 : 2;
        const UniformMaster kit = UniformDatabase::Get(info.UniformMasterID);
        info.UniformTextureID = info.IsGoalKeeper ? kit.GkTexture1 : kit.Texture1;
        (isMine ? manager.MyTeamStartingMemberDatas : manager.VsTeamStartingMemberDatas)[index] = info;
    }
}

REGISTER_COMPONENT(MatchToolSceneController)

}  // namespace game
