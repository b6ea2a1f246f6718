/*
 * Fills a fixed set of rows with the squads of the active category and reacts to presses on them.
 * UpdateList is the one place that fills the rows; it runs at the start, after a change of
 * category, after an unlock and when the coin balance changes. Pressing an owned squad opens the
 * squad scene, while pressing an unlockable one starts a routine that asks for confirmation and
 * sends the request.
 */
#include "game/team/sets/SquadSelectSceneController.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/delivery/SquadDeliveryData.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

// Indexed by the active switch in Categories, so the order must match that of the switches, and a
// fourth switch would need a fourth entry.
constexpr TeamType categoryTypes[] = {TeamType::Championship, TeamType::Challenge, TeamType::Event};

engine::Routine SquadSelectSceneController::OnStart() {
    TutorialManager::Instance()->MaskRectTransforms = TutorialAnchors;
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    UpdateList();
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::SquadSelect, TutorialType::Sub);
}

engine::Routine SquadSelectSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {.uppers = {UpperBlock}, .list = List});
}

void SquadSelectSceneController::OnCategoryChanged(engine::Ptr<SwitchSet>) { ReplaceList(); }

void SquadSelectSceneController::ReplaceList() {
    UpdateList();
    // Stop the previous animation first, or two routines could move the same rows when the player
    // changes category quickly.
    listEntrance.Stop();
    listEntrance = StartRoutine(MenuDirection::EnterRowList(List, true));
}

// Updates the list when the player's coin balance changes, because squads can be unlocked with coins.
void SquadSelectSceneController::OnFrame() {
    if (coins != UserDataManager::Instance()->GetCoinNum()) UpdateList();
}

void SquadSelectSceneController::UpdateList() {
    // Remember the balance used for this update; otherwise OnFrame would keep seeing a difference
    // and update the list in every frame.
    coins = UserDataManager::Instance()->GetCoinNum();
    constexpr bool onlyOwned = false;
    const auto squads = Info::GetNodeInfoList(categoryTypes[Categories->GetActive()], onlyOwned);
    for (std::size_t i = 0; i < Rows.size(); ++i) {
        const bool isUsed = i < squads.size();
        Rows[i]->Object()->SetActive(isUsed);
        if (isUsed)
            Rows[i]->SetupSquadItem(squads[i], {this, &SquadSelectSceneController::NodeButtonClickAction});
    }
}

// Opens a squad, or offers to unlock it.
void SquadSelectSceneController::NodeButtonClickAction(Info info) {
    if (info.Lock == Info::LockState::Locked) return;
    if (info.Lock == Info::LockState::Unlockable) {
        // The routine waits for the player's answer and the server, so further presses are ignored
        // until it has ended.
        if (!unlocking.IsRunning()) unlocking = StartRoutine(Unlock(info));
        return;
    }
    auto squad = std::make_shared<SquadDeliveryData>();
    squad->TeamType = info.Type;
    squad->PlayerType = PlayerType::Self;
    squad->TeamSetID = info.SetID;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Squad, squad);
}

engine::Routine SquadSelectSceneController::Unlock(Info info) {
    const bool isConfirmed = co_await CommonDialog::Ask(TextOf("SQUAD_SELECTION_COMFIRM"));
    if (!isConfirmed) co_return;
    // Created after the confirmation, and lasts until the routine ends, whether or not the request
    // succeeds.
    LoadingScope loading;
    const bool isUnlocked = co_await TeamManager::Instance()->AddTeamAPI(info.Type, info.SetID);
    if (isUnlocked) ReplaceList();
}

REGISTER_COMPONENT(SquadSelectSceneController)

}  // namespace game
