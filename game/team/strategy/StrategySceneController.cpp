#include "game/team/strategy/StrategySceneController.h"

#include <algorithm>
#include <functional>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/net/FootballerMessages.h"
#include "game/net/club/TeamManager.h"
#include "game/team/strategy/StrategyDialogs.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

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

// Replaces the rows of a plan in `all` with copies of the saved ones.
template <class Change>
void StorePlan(List<Change>& all, const List<Change>& savedPlan) {
    for (const auto& saved : savedPlan)
        for (auto& row : all)
            if (row && row->id == saved->id) row = std::make_shared<Change>(*saved);
}

// Sends a plan to the server. Returns true on success.
template <class Message>
engine::Task<bool> SendPlan(typename Message::MessageSendData plan) {
    auto message = Message::New(plan);
    co_await message->Send();
    co_return message->ReceiveData() != nullptr;
}

// Displays a plan in a table of cells. Each row of the table is for a goal difference. `stages` are the
// fields of a row with the values of its cells, and `show` displays such a value.
template <class Change, std::size_t StageCount>
void ShowPlan(const std::vector<engine::Ptr<StrategyCell>>& cells, const List<Change>& plan,
              int Change::*const (&stages)[StageCount], void (StrategyCell::*show)(int)) {
    for (std::size_t i = 0; i < cells.size(); ++i) {
        const std::size_t row = i / StageCount;
        const std::size_t column = i % StageCount;
        const bool isUsed = row < plan.size();
        cells[i]->Object()->SetActive(isUsed);
        if (isUsed) std::invoke(show, *cells[i], std::invoke(stages[column], *plan[row]));
    }
}

// Stops the header from asking about unsaved changes.
void ClearSaveDialogs() {
    auto header = CommonHeaderController::Instance();
    header->BackSaveDialog = nullptr;
    header->SideMenuSaveDialog = nullptr;
}

}  // namespace

engine::Routine StrategySceneController::OnStart() {
    auto header = CommonHeaderController::Instance();
    header->SetupHeaderVisibleAndBackground(true, Background);
    selection = GameSceneManager::Instance()->GetDeliveryData<SquadDeliveryData>();
    auto goBack = [this](GameSceneName parentScreen) { RunIfIdle(Leave(parentScreen, true)); };
    auto openScreen = [this](GameSceneName chosen) { RunIfIdle(Leave(chosen, false)); };
    header->BackSaveDialog = {this, goBack};
    header->SideMenuSaveDialog = {this, openScreen};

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
    ShowPlan(ChangeCells, MemberChangeList, changeStages, &StrategyCell::UpdatePositionData);
    ShowPlan(TacticsCells, TacticChangeList, tacticsStages, &StrategyCell::UpdateTacticsData);
    OKButton->SetInteractable(isEdited);
}

std::string StrategySceneController::SelectTabText() const {
    return TextOf(SelectTab == SelectTabType::TACTICS ? "STRATEGY_TACTICS_CHANGE"
                                                      : "STRATEGY_MEMBER_CHANGE_DATA");
}

// Lets the player choose the position whose footballers may be substituted, for one cell of the table.
engine::Routine StrategySceneController::EditChange(int cell) {
    const int row = cell / ChangeColumnNum;
    const int column = cell % ChangeColumnNum;
    const auto planRow = MemberChangeList.at(static_cast<std::size_t>(row));
    const auto stage = changeStages[column];  // the field of the row that this cell displays
    const std::string title = TextOf(rowKeys[row]) + " / " + TextOf(changeKeys[column]);
    const int newPosition = co_await StrategyChangeDialog::Choose(title, (*planRow).*stage);
    ChangePlan((*planRow).*stage, newPosition);
}

// Lets the player choose the tactics for one cell of the table.
engine::Routine StrategySceneController::EditTactics(int cell) {
    const int row = cell / TacticsColumnNum;
    const int column = cell % TacticsColumnNum;
    const auto planRow = TacticChangeList.at(static_cast<std::size_t>(row));
    const auto stage = tacticsStages[column];  // the field of the row that this cell displays
    const std::string title = TextOf(rowKeys[row]) + " / " + TextOf(tacticsKeys[column]);
    const int newTactics = co_await StrategyTacticsDialog::Choose(title, (*planRow).*stage);
    ChangePlan((*planRow).*stage, newTactics);
}

void StrategySceneController::ChangePlan(int& plannedValue, int newValue) {
    if (newValue != plannedValue) isEdited = true;
    plannedValue = newValue;
    ShowPage();
}

// Saves the plan on the current tab. Returns true on success, or if there are no changes.
engine::Task<bool> StrategySceneController::DataSave() {
    if (!isEdited) co_return true;
    auto teams = TeamManager::Instance();
    bool isSaved = false;
    if (SelectTab == SelectTabType::STRATEGY) {
        isSaved = co_await SendPlan<MessageSetUserTeamMemberChange>(
            {.user_team_id = SelectTeamID, .user_team_member_changes = MemberChangeList});
        if (isSaved) StorePlan(teams->MemberChangeList, MemberChangeList);
    } else {
        isSaved = co_await SendPlan<MessageSetUserTeamTacticChange>(
            {.user_team_id = SelectTeamID, .user_team_tactic_changes = TacticChangeList});
        if (isSaved) StorePlan(teams->TacticChangeList, TacticChangeList);
    }
    if (isSaved) isEdited = false;
    co_return isSaved;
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
    if (answer == Leaving::Discarded) {
        co_await TeamManager::Instance()->GetAllTeamAPI();
        ReadPlans();
    }
    SelectTab = static_cast<SelectTabType>(tab);
    ShowPage();
}

engine::Routine StrategySceneController::SaveTeamAndGoBackScene() {
    if (!isEdited) co_return;
    if (!co_await CommonDialog::Ask(TextOf("STRATEGY_DIALOG_SAVE_CONFIRM", SelectTabText()))) co_return;
    if (co_await DataSave()) GoBack();
}

void StrategySceneController::GoBack() {
    ClearSaveDialogs();
    CommonHeaderController::Instance()->OnBackWithDeliveryData(selection);
}

void StrategySceneController::OnClickCancelButton() { CommonHeaderController::Instance()->OnBackButton(); }

// Leaves the screen after asking about unsaved changes. If `isBack` is true, returns to the previous screen,
// otherwise opens the screen `to`.
engine::Routine StrategySceneController::Leave(GameSceneName to, bool isBack) {
    const Leaving answer = co_await AskToSave();
    if (answer == Leaving::Stay) co_return;
    if (isBack) {
        GoBack();
        co_return;
    }
    ClearSaveDialogs();
    GameSceneManager::Instance()->ChangeSceneWithClearHistory(to);
}

REGISTER_COMPONENT(StrategySceneController)

}  // namespace game
