/*
 * Lets the player distribute a footballer's bonus points and save them. CurrentParam holds the
 * saved abilities and AssignedParam the same abilities plus the points being tried out, both
 * without the equipment bonus. The points added, the points left and the state of the OK button
 * all follow from the difference between the two. The step and recommend buttons change
 * AssignedParam and then call ShowPoints. Confirm asks the player, sends the difference and calls
 * SetItem, which makes both arrays equal again.
 */
#include "game/footballers/detail/PointAssignDialog.h"

#include <cmath>
#include <numeric>

#include "engine/core/Register.h"
#include "game/footballers/UserFootballerRequests.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerPrmupDatabase.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/ui/design/TextSetter.h"

namespace game {

using Values = PointAllocation::Values;

void PointRow::SetUp(FootballerAbilityType ability, engine::Action<int> newOnStep) {
    ShowAbilityName(NameText, ability);
    onStep = std::move(newOnStep);
}

// `added` counts unsaved points only. The minus button depends on it, so points that have already
// been saved can't be taken back.
void PointRow::ShowPoints(int value, int added, bool canRaise) {
    ValueText->SetText(std::to_string(value));
    TextSetter::SetColor(ValueText, added ? ColorType::Common_Title : ColorType::Parameter_Value);
    AddedText->SetText(added ? "+" + std::to_string(added) : "");
    SelectionFrame->SetActive(added > 0);
    PlusButton->SetInteractable(canRaise);
    MinusButton->SetInteractable(added > 0);
}

// If the footballer has left the club, returns false without opening the dialog.
engine::Task<bool> PointAssignDialog::Open(int userFootballerID) {
    if (!UserFootballerManager::Instance()->GetUserFootbalerByKey(userFootballerID)) co_return false;
    auto dialog = Make<PointAssignDialog>(Buttons::Selection);
    dialog->SetSize(1280, 742);
    dialog->SetItem(userFootballerID);
    dialog->SetButtonInteractable(ButtonAreaType::OK, false);
    dialog->SetWorkOnOK([dialog] { return dialog->Confirm(); });
    co_await dialog->ShowUntilAnswered();
    // Stays true once any points have been saved, even if the player then leaves without saving
    // further changes.
    co_return dialog->isAssigned;
}

// Displays a footballer and his abilities. Discards any points that haven't been saved.
void PointAssignDialog::SetItem(int userFootballerID) {
    auto footballer = UserFootballerManager::Instance()->GetUserFootbalerByKey(userFootballerID);
    if (!footballer) return;
    // Must be determined before the pointer is replaced. After a save the ID is the same, so the
    // 3D model isn't loaded again.
    const bool needsModel = !CurrentUserFootabller || CurrentUserFootabller->id != userFootballerID;
    CurrentUserFootabller = footballer;
    isKeeper = footballer->GetBasePosition() == FootballerPositionType::Gk;
    for (std::size_t column = 0; column < CurrentParam.size(); ++column)
        CurrentParam[column] = footballer->GetAbilityWithPoints(AbilityInColumn(column));
    // With both arrays equal, AddedPoints is zero for every ability, which is what discards
    // unsaved points.
    AssignedParam = CurrentParam;

    Plate->Show(*footballer);
    if (needsModel) Plate->GetFigure()->Show(FootballerAppearance::OfUser(*footballer));
    SetUpRows();
    ShowPoints();
}

// Surplus rows are hidden, but there must be at least as many rows as abilities, because
// ShowPoints indexes Rows by ability.
void PointAssignDialog::SetUpRows() {
    const auto& abilities = AbilityTable::AbilitiesOf(isKeeper);
    for (std::size_t row = 0; row < Rows.size(); ++row) {
        const bool isUsed = row < abilities.size();
        Rows[row]->Object()->SetActive(isUsed);
        if (!isUsed) continue;
        const std::size_t column = *AbilityColumn(abilities[row]);
        // The callback keeps the column, not the row: rows follow the display order, while the
        // value arrays are indexed by AbilityColumn.
        Rows[row]->SetUp(abilities[row], {this, [this, column](int points) { AddPoints(column, points); }});
    }
}

// Returns an ability's value including the equipment bonus, which is a percentage of the value.
int PointAssignDialog::DisplayedValue(FootballerAbilityType ability, int value) const {
    const float correction =
        CurrentUserFootabller->GetCorrectionNum(FootballerGridPositionType::None, ability);
    // Rounds down. With a correction of 1.05, a value of 210 gives 220.5 and is displayed as 220.
    return static_cast<int>(std::floor(correction * static_cast<float>(value)));
}

// Works on a copy and converts only the abilities that this kind of player uses. The other columns
// keep their plain values.
Values PointAssignDialog::DisplayedValues(Values values) const {
    for (FootballerAbilityType ability : AbilityTable::AbilitiesOf(isKeeper)) {
        int& value = values[*AbilityColumn(ability)];
        value = DisplayedValue(ability, value);
    }
    return values;
}

Values PointAssignDialog::AddedPoints() const {
    Values added;
    for (std::size_t column = 0; column < added.size(); ++column)
        added[column] = AssignedParam[column] - CurrentParam[column];
    return added;
}

int PointAssignDialog::BonusPoint() const {
    const Values added = AddedPoints();
    // For example, with 10 saved bonus points and additions of 3 and 4, 3 points are left.
    return CurrentUserFootabller->GetBonusPoint() - std::accumulate(added.begin(), added.end(), 0);
}

void PointAssignDialog::ShowPoints() {
    const int unassignedPoints = BonusPoint();
    ParameterPointText->SetText(std::to_string(unassignedPoints));
    // Depends on the saved bonus points, not on those left, so a recommendation is still possible
    // after all points have been placed by hand.
    RecommendButton->SetInteractable(CurrentUserFootabller->GetBonusPoint() > 0);

    const Values added = AddedPoints();
    const auto& abilities = AbilityTable::AbilitiesOf(isKeeper);
    for (std::size_t row = 0; row < abilities.size(); ++row) {
        const std::size_t column = *AbilityColumn(abilities[row]);
        const int value = AssignedParam[column];
        // The maximum applies to the value without equipment. With a correction of 1.1, an ability
        // at 999 is displayed as 1098.
        const bool canRaise = unassignedPoints > 0 && value < PointAllocation::MaxParam;
        Rows[row]->ShowPoints(DisplayedValue(abilities[row], value), added[column], canRaise);
    }
    SetUIButtonInteractable(ButtonAreaType::OK, AssignedParam != CurrentParam);
}

// Assigns points to an ability, or takes them back if `points` is negative. Does nothing if that isn't
// possible, for example because no points are left.
void PointAssignDialog::AddPoints(std::size_t column, int points) {
    // The points must not change while work is running, because Confirm displays them first and
    // SendPoints reads them again later.
    if (IsWorking()) return;
    const int value = AssignedParam[column] + points;
    // A step is applied completely or not at all. If the saved value is 50 and the current one 53,
    // a step of -5 would give 48 and is ignored, not cut to -3. Likewise, +5 does nothing if only
    // 3 points are left.
    if (value < CurrentParam[column]) return;
    const bool canRaise = BonusPoint() >= points && value <= PointAllocation::MaxParam;
    if (points > 0 && !canRaise) return;

    AssignedParam[column] = value;
    ShowPoints();
}

void PointAssignDialog::OnClickRecommendButton() {
    if (IsWorking()) return;
    // These are the points saved earlier, not those being tried out. Recommend uses them to choose
    // between abilities with equal growth rates.
    Values assigned;
    for (std::size_t column = 0; column < assigned.size(); ++column)
        assigned[column] = CurrentUserFootabller->GetAbilityPoint(AbilityInColumn(column));
    const int growthID = CurrentUserFootabller->GetFootballerMaster().PrmUpId;
    // Starts from the saved values with all bonus points, so anything placed by hand is replaced.
    // With 10 points, 4 of them already placed, all 10 are distributed anew.
    AssignedParam =
        PointAllocation::Recommend(isKeeper, FootballerPrmupDatabase::GetParamList(growthID), assigned,
                                   CurrentParam, CurrentUserFootabller->GetBonusPoint());
    ShowPoints();
}

// Assigns the points after the player has confirmed them.
engine::Routine PointAssignDialog::Confirm() {
    const bool isConfirmed = co_await PointAssignConfirmDialog::Confirm(
        isKeeper, DisplayedValues(CurrentParam), DisplayedValues(AssignedParam));
    // If the player declines or sending fails, AssignedParam is kept and the distribution isn't
    // lost.
    if (!isConfirmed) co_return;
    if (!co_await SendPoints()) co_return;
    isAssigned = true;
    // Makes the saved values the new starting point. Otherwise the same points would still count
    // as unsaved and could be sent again.
    SetItem(CurrentUserFootabller->id);
}

// Sends the assigned points to the server. Returns true on success.
engine::Task<bool> PointAssignDialog::SendPoints() {
    const int id = CurrentUserFootabller->id;
    const int pointsBefore = CurrentUserFootabller->GetBonusPoint();
    auto updated = co_await UserFootballerRequests::RequestAssignAbilityPointsAPI(id, AddedPoints());
    if (updated) co_return true;

    // The request may have succeeded even if the reply was lost. To find out, reload the footballer and check
    // whether his bonus points have changed.
    auto footballers = UserFootballerManager::Instance();
    co_await footballers->GetAllUserFootballersAPI();
    updated = footballers->GetUserFootbalerByKey(id);
    // If there were 10 points before and 4 after reloading, the request went through. If there are
    // still 10, or the footballer is gone, it counts as failed.
    co_return updated && updated->GetBonusPoint() != pointsBefore;
}

void PointAssignDialog::OnClickLockButton() { RunIfIdle(ChangeLock()); }

// Updates only the record and the lock icon. Calling SetItem here would discard the unsaved
// points.
engine::Routine PointAssignDialog::ChangeLock() {
    const bool isLocked = CurrentUserFootabller->lock_flag == UserFootballer::LockFlag::On;
    auto updated = co_await UserFootballerRequests::RequestSetLockState(CurrentUserFootabller->id, !isLocked);
    if (!updated) co_return;
    CurrentUserFootabller = updated;
    Plate->ShowLock(!isLocked);
}

engine::Task<bool> PointAssignConfirmDialog::Confirm(bool isKeeper, Values before, Values after) {
    auto dialog = Make<PointAssignConfirmDialog>(Buttons::Selection);
    dialog->SetSize(960, 622);
    // Chooses the set of abilities first, so that ForEach fills the rows of the right kind of
    // player.
    dialog->Abilitys->SetIsKeeper(isKeeper);
    dialog->Abilitys->ForEach([&](FootballerAbilityType ability, AbilityRow& row) {
        const std::size_t column = *AbilityColumn(ability);
        row.SetText(before[column], after[column]);
    });
    co_return co_await dialog->Ask();
}

REGISTER_COMPONENT(PointRow)
REGISTER_COMPONENT(PointAssignDialog)
REGISTER_COMPONENT(PointAssignConfirmDialog)

}  // namespace game
