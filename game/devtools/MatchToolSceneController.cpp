/*
 * Prepares the match scene editor in a fixed sequence of waits. SetTeams turns the list of card
 * IDs into footballers and stores them in MatchScenePlaybackManager before the scene player is
 * initialized. OnStart then waits for the scene player and the sounds, and calls PrefabLoad on the
 * editor as its last step.
 */
#include "game/devtools/MatchToolSceneController.h"

#include <algorithm>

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
namespace {

using Playback = MatchScenePlaybackManager;

// Returns a member of a team for the scene player. His cell in the formation is arbitrary, because each match
// scene defines the positions of its footballers.
MatchFootballerInfo MakeMember(int cardID, int index, bool isMyTeam) {
    MatchFootballerInfo member(cardID);
    member.IsMyTeam = isMyTeam;
    // The goalkeeper is recognized by his place alone: the last index of a team. He gets number 1
    // and the goalkeeper texture of the kit.
    member.IsGoalKeeper = index == Playback::StaringMemberNum - 1;
    member.BackNumber = member.IsGoalKeeper ? 1 : index + 2;  // 2 to 11 for the other members
    member.GridID = GridHelper::CellOf(index * 2);
    member.UniformMasterID = isMyTeam ? 1 : 2;
    const UniformMaster kit = UniformDatabase::Get(member.UniformMasterID);
    member.UniformTextureID = member.IsGoalKeeper ? kit.GkTexture1 : kit.Texture1;
    return member;
}

}  // namespace

engine::Routine MatchToolSceneController::OnStart() {
    constexpr bool backgroundVisible = false, footerVisible = false;
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(backgroundVisible, nullptr,
                                                                          footerVisible);
    co_await engine::NextFrame();  // wait for ScenePlayer, which is initialized later in this frame

    SoundLoadHelper::MatchSoundLoad();
    SetTeams();
    ScenePlayer->IsGachaScene = IsGacha;
    ScenePlayer->GachaFootballerIDs = TestFootballerIDs;

    // These three routines are started without being awaited, so they can overlap with the effect
    // initialization below. The wait for IsReady keeps the stadium from being activated too early.
    StartRoutine(ScenePlayer->StadiumInitialize());
    StartRoutine(ScenePlayer->BallInitialize());
    StartRoutine(ScenePlayer->Initialize());
    constexpr bool isHighlightDebugMode = false;
    co_await ScenePlayer->EffectInitialize({}, isHighlightDebugMode);
    co_await engine::Until([this] { return ScenePlayer->IsReady(); });
    ScenePlayer->StatdiumObject->SetActive(true);

    // MatchSoundLoad was started above without a wait, so its loading has to end here before the
    // next sound group is requested.
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    co_await SoundManager::Instance()->GroupLoadRoutine(SoundGroupID::Gacha, nullptr);

    co_await SceneBase::OnStart();
    SceneEditor->PrefabLoad();
}

void MatchToolSceneController::SetTeams() {
    auto& manager = *Playback::Instance();
    // Surplus IDs are ignored. If the list is too short, the remaining members keep what the
    // manager already holds.
    const int count = std::min(static_cast<int>(TestFootballerIDs.size()), Playback::StartingFootballerNum);
    for (int i = 0; i < count; ++i) {
        const bool isMyTeam = i < Playback::StaringMemberNum;
        auto& team = isMyTeam ? manager.MyTeamStartingMemberDatas : manager.VsTeamStartingMemberDatas;
        // The index restarts for the second team. With eleven members, i = 10 is the goalkeeper of
        // the first team, i = 11 gives index 0 of the second team, and i = 21 gives its
        // goalkeeper.
        const int index = i % Playback::StaringMemberNum;
        const int cardID = TestFootballerIDs[static_cast<std::size_t>(i)];
        team[static_cast<std::size_t>(index)] = MakeMember(cardID, index, isMyTeam);
    }
}

REGISTER_COMPONENT(MatchToolSceneController)

}  // namespace game
