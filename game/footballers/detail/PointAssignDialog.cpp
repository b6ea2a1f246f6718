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
    NameText->SetText(AbilityName(ability));
    TextSetter::SetColor(NameText, static_cast<ColorType>(GetNumber(ability)));
    onStep = std::move(newOnStep);
}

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
    if (!UserFootballerManager::Instance()->GetUserFootbalerByKey(userFootballerID, true)) co_return false;
    auto dialog = Make<PointAssignDialog>(Buttons::Selection);
    dialog->SetSize(1280, 742);
    dialog->SetItem(userFootballerID);
    dialog->SetButtonInteractable(ButtonAreaType::OK, false);
    dialog->SetWorkOnOK([dialog] { return dialog->Confirm(); });
    co_await dialog->Show();
    co_return dialog->isAssigned;
}

void PointAssignDialog::SetItem(int userFootballerID) {
    auto footballer = UserFootballerManager::Instance()->GetUserFootbalerByKey(userFootballerID, true);
    if (!footballer) return;
    const bool isOther = !CurrentUserFootabller || CurrentUserFootabller->id != userFootballerID;
    CurrentUserFootabller = footballer;
    isKeeper = footballer->GetBasePosition() == FootballerPositionType::Gk;
    for (std::size_t column = 0; column < CurrentParam.size(); ++column) {
        const auto ability = static_cast<FootballerAbilityType>(column + 1);
        CurrentParam[column] = footballer->GetAbilityWithPoints(ability);
    }
    AssignedParam = CurrentParam;
    Plate->Show(*footballer);
    if (isOther) Plate->GetFigure()->Show(FootballerAppearance::OfUser(*footballer));
    const auto& abilities = AbilityTable::AbilitiesOf(isKeeper);
    for (std::size_t row = 0; row < Rows.size(); ++row) {
        Rows[row]->Object()->SetActive(row < abilities.size());
        if (row >= abilities.size()) continue;
        Rows[row]->SetUp(abilities[row], {this, [this, column = *AbilityColumn(abilities[row])](int by) {
                                              Step(column, by);
                                          }});
    }
    ShowPoints();
}

// Returns an ability's value including the equipment bonus, which is a percentage of the value.
int PointAssignDialog::DisplayedValue(FootballerAbilityType ability, int value) const {
    const float correction =
        CurrentUserFootabller->GetCorrectionNum(FootballerGridPositionType::None, ability);
    return static_cast<int>(std::floor(correction * static_cast<float>(value)));
}

int PointAssignDialog::BonusPoint() const {
    return CurrentUserFootabller->GetBonusPoint() -
           std::accumulate(AssignedParam.begin(), AssignedParam.end(), 0) +
           std::accumulate(CurrentParam.begin(), CurrentParam.end(), 0);
}

void PointAssignDialog::ShowPoints() {
    const int left = BonusPoint();
    ParameterPointText->SetText(std::to_string(left));
    RecommendButton->SetInteractable(CurrentUserFootabller->GetBonusPoint() > 0);
    const auto& abilities = AbilityTable::AbilitiesOf(isKeeper);
    for (std::size_t row = 0; row < abilities.size(); ++row) {
        const std::size_t column = *AbilityColumn(abilities[row]);
        Rows[row]->ShowPoints(DisplayedValue(abilities[row], AssignedParam[column]),
                              AssignedParam[column] - CurrentParam[column],
                              left > 0 && AssignedParam[column] < PointAllocation::MaxParam);
    }
    SetUIButtonInteractable(ButtonAreaType::OK, AssignedParam != CurrentParam);
}

// Assigns `by` points to an ability, or takes them back if `by` is negative. Does nothing if that isn't
// possible, for example because no points are left.
void PointAssignDialog::Step(std::size_t column, int by) {
    if (IsWorking()) return;
    const int value = AssignedParam[column] + by;
    if (value < CurrentParam[column] || (by > 0 && (BonusPoint() < by || value > PointAllocation::MaxParam)))
        return;
    AssignedParam[column] = value;
    ShowPoints();
}

void PointAssignDialog::OnClickRecommendButton() {
    if (IsWorking()) return;
    Values assigned;
    for (std::size_t column = 0; column < assigned.size(); ++column)
        assigned[column] =
            CurrentUserFootabller->GetAbilityPoint(static_cast<FootballerAbilityType>(column + 1));
    const auto growth =
        FootballerPrmupDatabase::GetParamList(CurrentUserFootabller->GetFootballerMaster().PrmUpId);
    AssignedParam = PointAllocation::Recommend(isKeeper, growth, assigned, CurrentParam,
                                               CurrentUserFootabller->GetBonusPoint());
    ShowPoints();
}

// Asks for confirmation and assigns the points. The request may have succeeded even if the reply was lost. To
// find out, reloads the footballer and checks whether his bonus points have changed.
engine::Routine PointAssignDialog::Confirm() {
    Values displayedBefore = CurrentParam, displayedAfter = AssignedParam;
    for (FootballerAbilityType ability : AbilityTable::AbilitiesOf(isKeeper))
        for (Values* values : {&displayedBefore, &displayedAfter}) {
            int& value = (*values)[*AbilityColumn(ability)];
            value = DisplayedValue(ability, value);
        }
    if (!co_await PointAssignConfirmDialog::Confirm(isKeeper, displayedBefore, displayedAfter)) co_return;
    const int id = CurrentUserFootabller->id, pointsBefore = CurrentUserFootabller->GetBonusPoint();
    Values points;
    for (std::size_t column = 0; column < points.size(); ++column)
        points[column] = AssignedParam[column] - CurrentParam[column];
    auto footballers = UserFootballerManager::Instance();
    auto updated = co_await UserFootballerRequests::RequestAssignAbilityPointsAPI(id, points);
    if (!updated) {
        co_await footballers->GetAllUserFootballersAPI();
        updated = footballers->GetUserFootbalerByKey(id, true);
        if (!updated || updated->GetBonusPoint() == pointsBefore) co_return;
    }
    isAssigned = true;
    SetItem(id);
}

void PointAssignDialog::OnClickLockButton() { RunIfIdle(ChangeLock()); }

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
