#pragma once
#include "engine/ui/Text.h"
#include "game/footballers/training/TrainingRules.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Shows who will be used up and what it costs, refuses what can't be paid, and asks once more when somebody
// valuable is among them.
class TrainingSynthesisConfirmDialog : public ButtonDialog {
public:
    static engine::Answer<bool> Confirm(bool isEnhancement, TrainingRules::Footballer base,
                                        TrainingRules::Footballers materials, int cost);

private:
    engine::Routine Check(TrainingRules::Footballers materials, int cost, int personID);

    engine::Ptr<engine::Text> TitleLabelText, BeforeCash, AfterCash;
    ObjectPtr MaterialListParent;

    BOOST_DESCRIBE_CLASS(TrainingSynthesisConfirmDialog, (ButtonDialog), (), (),
                         (TitleLabelText, BeforeCash, AfterCash, MaterialListParent))
};

}  // namespace game
