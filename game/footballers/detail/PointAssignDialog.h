#pragma once
#include "engine/ui/Button.h"
#include "game/footballers/AbilityTable.h"
#include "game/footballers/FootballerPlate.h"
#include "game/footballers/detail/PointShares.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// An ability to which points can be given.
class PointRow : public engine::Component {
public:
    void SetUp(FootballerAbilityType ability, engine::Action<int> onStep);
    void ShowPoints(int value, int added, bool canRaise);
    void OnClickPlusButton() { onStep(1); }
    void OnClickMinusButton() { onStep(-1); }

private:
    engine::Ptr<engine::Text> NameText, ValueText, AddedText;
    engine::Ptr<engine::Button> PlusButton, MinusButton;
    engine::Ptr<engine::SceneObject> Chosen;
    engine::Action<int> onStep;

    BOOST_DESCRIBE_CLASS(PointRow, (engine::Component), (OnClickPlusButton, OnClickMinusButton), (),
                         (NameText, ValueText, AddedText, PlusButton, MinusButton, Chosen, onStep))
};

// Gives a footballer's bonus points to his abilities, one by one or as recommended. Nothing counts until the
// player has confirmed it and the server has stored it.
class PointAssignDialog : public ButtonDialog {
public:
    static engine::Answer<bool> Open(int userFootballerID);  // whether points were given

    void OnClickRecommendButton();
    void OnClickLockButton();

private:
    void SetItem(int userFootballerID);
    void ShowPoints();
    void Step(std::size_t column, int by);
    engine::Routine Confirm();
    engine::Routine ChangeLock();
    int BonusPoint() const;  // still to give
    int Shown(FootballerAbilityType ability, int value) const;

    engine::Ptr<FootballerPlate> Plate;
    engine::Ptr<engine::Text> ParameterPointText;
    engine::Ptr<engine::Button> RecommendButton;
    std::vector<engine::Ptr<PointRow>> Rows;

    std::shared_ptr<UserFootballer> CurrentUserFootabller;
    bool isKeeper = false, isAssigned = false;
    PointShares::Values CurrentParam{}, AssignedParam{};  // as it is, and as the player wants it; bare

    BOOST_DESCRIBE_CLASS(PointAssignDialog, (ButtonDialog), (OnClickRecommendButton, OnClickLockButton), (),
                         (Plate, ParameterPointText, RecommendButton, Rows))
};

// Shows what the points would do, once more.
class PointAssignConfirmDialog : public ButtonDialog {
public:
    static engine::Answer<bool> Confirm(bool isKeeper, PointShares::Values before, PointShares::Values after);

private:
    engine::Ptr<AbilityTable> Abilitys;

    BOOST_DESCRIBE_CLASS(PointAssignConfirmDialog, (ButtonDialog), (), (), (Abilitys))
};

}  // namespace game
