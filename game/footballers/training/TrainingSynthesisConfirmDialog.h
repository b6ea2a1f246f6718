#pragma once
#include "engine/ui/Text.h"
#include "game/footballers/training/TrainingRules.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Displays the materials and the cost of a training session, and asks for confirmation. The player needs
// enough cash to continue. If any of the materials is valuable, a second confirmation is required.
class TrainingSynthesisConfirmDialog : public ButtonDialog {
public:
    static engine::Task<bool> Confirm(bool isEnhancement, TrainingRules::Footballer base,
                                      TrainingRules::Footballers materials, int cost);

private:
    engine::Routine Check(TrainingRules::Footballers materials, int cost, int personID);

    engine::Ptr<engine::Text> TitleLabelText, BeforeCash, AfterCash;
    ObjectPtr MaterialListParent;

    BOOST_DESCRIBE_CLASS(TrainingSynthesisConfirmDialog, (ButtonDialog), (), (),
                         (TitleLabelText, BeforeCash, AfterCash, MaterialListParent))
};

}  // namespace game
