#include "game/team/strategy/StrategySceneController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/net/FootballerMessages.h"
#include "game/net/club/TeamManager.h"
#include "game/team/strategy/StrategyDialogs.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

using Leaving = UnsavedChangesPrompt::Answer;

constexpr int ChangeColumnNum = 3, TacticsColumnNum = 2;
constexpr const char* rowKeys[] = {"STRATEGY_2POINT_LEAD", "STRATEGY_1POINT_LEAD", "STRATEGY_EVEN",
                                   "STRATEGY_1POINT_BEHIND", "STRATEGY_2POINT_BEHIND"};
constexpr const char* changeKeys[] = {"STRATEGY_1ST", "STRATEGY_2ND", "STRATEGY_3RD"};
constexpr const char* tacticsKeys[] = {"STRATEGY_SECOND_EARLY", "STRATEGY_SECOND_LATER"};
constexpr int UserTeamMemberChange::*changeStages[] = {&UserTeamMemberChange::early_stage,
                                                       &UserTeamMemberChange::middle_stage,
                                                       &UserTeamMemberChange::last_stage};
constexpr int UserTeamTacticChange::*tacticsStages[] = {&UserTeamTacticChange::early_stage,
                                                        &UserTeamTacticChange::last_stage};

// Returns a copy of the team's match plan, sorted by goal difference from the largest lead to the largest
// deficit. The original in TeamManager isn't changed until the plan is saved.
template <class Change>
List<Change> PlanOf(const List<Change>& all, int team) {
    List<Change> plan = Empty;
    for (const auto& row : all)
        if (row && row->user_team_id == team) plan.push_back(std::make_shared<Change>(*row));
    std::stable_sort(plan.begin(), plan.end(),
                     [](const auto& a, const auto& b) { return a->point_diff > b->point_diff; });
    return plan;
}

template <class Change>
void StorePlan(List<Change>& all, const List<Change>& saved) {
    for (auto& row : all)
        for (const auto& savedRow : saved)
            if (row && row->id == savedRow->id) row = std::make_shared<Change>(*savedRow);
}

}  // namespace

engine::Routine StrategySceneController::OnStart() {
    auto header = CommonHeaderController::Instance();
    header->SetupHeaderVisibleAndBackground(true, Background);
    delivery = GameSceneManager::Instance()->GetDeliveryData<SquadDeliveryData>();
    header->BackSaveDialog = {this,
                              [this](GameSceneName parentScreen) { RunIfIdle(Leave(parentScreen, true)); }};
    header->SideMenuSaveDialog = {this, [this](GameSceneName chosen) { RunIfIdle(Leave(chosen, false)); }};
    auto teams = TeamManager::Instance();
    co_await teams->GetAllTeamAPI();
    if (teams->MyTeamData && teams->MyTeamData->user_team) {
        MatchTeam team;
        team.CopyFromUserTeam(*teams->MyTeamData->user_team);
        SelectTeamID = team.id;
        TeamNameText->SetText(team.team_name);
    }
    ReadPlans();
    ShowPage();
    co_await SceneBase::OnStart();
}

engine::Routine StrategySceneController::OnEntranceDirection() {
    co_await SceneBase::OnEntranceDirection();  // fades in the table without moving it
    co_await MenuDirection::EnterScreenByMoving(this, {UpperBlock}, {}, {}, {StrategyObject, LowerBlock},
                                                nullptr, true);
}

void StrategySceneController::ReadPlans() {
    auto teams = TeamManager::Instance();
    MemberChangeList = PlanOf(teams->MemberChangeList, SelectTeamID);
    TacticChangeList = PlanOf(teams->TacticChangeList, SelectTeamID);
    isEdited = false;
}

void StrategySceneController::ShowPage() {
    const bool isTactics = SelectTab == SelectTabType::TACTICS;
    StrategyObject->SetActive(!isTactics);
    TacticsObject->SetActive(isTactics);
    auto fill = [](const auto& cells, const auto& plan, const auto& stages, int columns, auto show) {
        for (std::size_t i = 0; i < cells.size(); ++i) {
            const std::size_t row = i / static_cast<std::size_t>(columns),
                              column = i % static_cast<std::size_t>(columns);
            cells[i]->Object()->SetActive(row < plan.size());
            if (row < plan.size()) ((*cells[i]).*show)((*plan[row]).*stages[column]);
        }
    };
    fill(ChangeCells, MemberChangeList, changeStages, ChangeColumnNum, &StrategyCell::UpdatePositionData);
    fill(TacticsCells, TacticChangeList, tacticsStages, TacticsColumnNum, &StrategyCell::UpdateTacticsData);
    OKButton->SetInteractable(isEdited);
}

std::string StrategySceneController::SelectTabText() const {
    return TextOf(SelectTab == SelectTabType::TACTICS ? "STRATEGY_TACTICS_CHANGE"
                                                      : "STRATEGY_MEMBER_CHANGE_DATA");
}

engine::Routine StrategySceneController::EditChange(int cell) {
    const auto row = static_cast<std::size_t>(cell / ChangeColumnNum);
    int& value = (*MemberChangeList.at(row)).*changeStages[cell % ChangeColumnNum];
    const int chosen = co_await StrategyChangeDialog::Choose(
        TextOf(rowKeys[row]) + " / " + TextOf(changeKeys[cell % ChangeColumnNum]), value);
    isEdited |= chosen != value;
    value = chosen;
    ShowPage();
}

engine::Routine StrategySceneController::EditTactics(int cell) {
    const auto row = static_cast<std::size_t>(cell / TacticsColumnNum);
    int& value = (*TacticChangeList.at(row)).*tacticsStages[cell % TacticsColumnNum];
    const int chosen = co_await StrategyTacticsDialog::Choose(
        TextOf(rowKeys[row]) + " / " + TextOf(tacticsKeys[cell % TacticsColumnNum]), value);
    isEdited |= chosen != value;
    value = chosen;
    ShowPage();
}

engine::Task<bool> StrategySceneController::DataSave() {
    if (!isEdited) co_return true;
    auto teams = TeamManager::Instance();
    if (SelectTab == SelectTabType::STRATEGY) {
        auto message = MessageSetUserTeamMemberChange::New(
            {.user_team_id = SelectTeamID, .user_team_member_changes = MemberChangeList});
        co_await message->Send();
        if (!message->ReceiveData()) co_return false;
        StorePlan(teams->MemberChangeList, MemberChangeList);
    } else {
        auto message = MessageSetUserTeamTacticChange::New(
            {.user_team_id = SelectTeamID, .user_team_tactic_changes = TacticChangeList});
        co_await message->Send();
        if (!message->ReceiveData()) co_return false;
        StorePlan(teams->TacticChangeList, TacticChangeList);
    }
    isEdited = false;
    co_return true;
}

engine::Task<Leaving> StrategySceneController::AskToSave() {
    if (!isEdited) co_return Leaving::Saved;
    co_return co_await UnsavedChangesPrompt::Ask(
        {TextOf("STRATEGY_DIALOG_SAVECONFIRMATIONDIALOG", SelectTabText()),
         TextOf("STRATEGY_DIALOG_SAVECANCELCONFIRMATIONDIALOG", SelectTabText()),
         [this] { return DataSave(); }});
}

// Switches to the tab that the player has selected. If there are unsaved changes and the player decides to
// stay, selects the previous tab again.
engine::Routine StrategySceneController::ChangeCategory(int tab) {
    const Leaving answer = co_await AskToSave();
    if (answer == Leaving::Stay) {
        TabSelection->SetActive(static_cast<int>(SelectTab));
        co_return;
    }
    if (answer == Leaving::Discarded) ReadPlans();
    SelectTab = static_cast<SelectTabType>(tab);
    ShowPage();
}

engine::Routine StrategySceneController::SaveTeamAndGoBackScene() {
    if (!isEdited) co_return;
    if (!co_await CommonDialog::Ask(TextOf("STRATEGY_DIALOG_SAVE_CONFIRM", SelectTabText()))) co_return;
    if (co_await DataSave()) GoBack();
}

void StrategySceneController::GoBack() {
    auto header = CommonHeaderController::Instance();
    header->BackSaveDialog = header->SideMenuSaveDialog = nullptr;
    header->OnBackWithDeliveryData(delivery);
}

void StrategySceneController::OnClickCancelButton() { CommonHeaderController::Instance()->OnBackButton(); }

engine::Routine StrategySceneController::Leave(GameSceneName to, bool isBack) {
    const Leaving answer = co_await AskToSave();
    if (answer == Leaving::Stay) co_return;
    if (isBack) {
        GoBack();
        co_return;
    }
    auto header = CommonHeaderController::Instance();
    header->BackSaveDialog = header->SideMenuSaveDialog = nullptr;
    GameSceneManager::Instance()->ChangeSceneWithClearHistory(to, nullptr, false, true);
}

REGISTER_COMPONENT(StrategySceneController)

}  // namespace game
