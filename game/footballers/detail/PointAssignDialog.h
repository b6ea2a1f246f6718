#pragma once
#include "engine/ui/Button.h"
#include "game/footballers/AbilityTable.h"
#include "game/footballers/FootballerPlate.h"
#include "game/footballers/detail/PointAllocation.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// A row for assigning points to an ability.
class PointRow : public engine::Component {
public:
    void SetUp(FootballerAbilityType ability, engine::Action<int> onStep);
    void ShowPoints(int value, int added, bool canRaise);
    void OnClickPlusButton() { onStep(1); }
    void OnClickMinusButton() { onStep(-1); }

private:
    engine::Ptr<engine::Text> NameText, ValueText, AddedText;
    engine::Ptr<engine::Button> PlusButton, MinusButton;
    engine::Ptr<engine::SceneObject> SelectionFrame;
    engine::Action<int> onStep;

    BOOST_DESCRIBE_CLASS(PointRow, (engine::Component), (OnClickPlusButton, OnClickMinusButton), (),
                         (NameText, ValueText, AddedText, PlusButton, MinusButton, SelectionFrame, onStep))
};

// Lets the player assign a footballer's bonus points to his abilities, one at a time or as recommended. The
// assignment takes effect after the player has confirmed it and the server has saved it.
class PointAssignDialog : public ButtonDialog {
public:
    static engine::Task<bool> Open(int userFootballerID);  // returns true if points were assigned

    void OnClickRecommendButton();
    void OnClickLockButton();

private:
    void SetItem(int userFootballerID);  // displays a footballer, with no points assigned yet
    void SetUpRows();
    void ShowPoints();
    void AddPoints(std::size_t column, int points);
    engine::Routine Confirm();
    engine::Task<bool> SendPoints();
    PointAllocation::Values AddedPoints() const;
    engine::Routine ChangeLock();
    int BonusPoint() const;  // number of points that are still unassigned
    int DisplayedValue(FootballerAbilityType ability, int value) const;
    PointAllocation::Values DisplayedValues(PointAllocation::Values values) const;

    engine::Ptr<FootballerPlate> Plate;
    engine::Ptr<engine::Text> ParameterPointText;
    engine::Ptr<engine::Button> RecommendButton;
    std::vector<engine::Ptr<PointRow>> Rows;

    std::shared_ptr<UserFootballer> CurrentUserFootabller;
    bool isKeeper = false, isAssigned = false;
    // The abilities before and after the assignment, excluding equipment bonuses.
    PointAllocation::Values CurrentParam{}, AssignedParam{};

    BOOST_DESCRIBE_CLASS(PointAssignDialog, (ButtonDialog), (OnClickRecommendButton, OnClickLockButton), (),
                         (Plate, ParameterPointText, RecommendButton, Rows))
};

// Displays a footballer's abilities before and after an assignment of points, and asks for confirmation.
class PointAssignConfirmDialog : public ButtonDialog {
public:
    static engine::Task<bool> Confirm(bool isKeeper, PointAllocation::Values before,
                                      PointAllocation::Values after);

private:
    engine::Ptr<AbilityTable> Abilitys;

    BOOST_DESCRIBE_CLASS(PointAssignConfirmDialog, (ButtonDialog), (), (), (Abilitys))
};

}  // namespace game
