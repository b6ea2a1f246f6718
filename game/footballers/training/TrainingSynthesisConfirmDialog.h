#pragma once
#include "engine/ui/Text.h"
#include "game/footballers/training/TrainingRules.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Asks the player to confirm a training session. Displays its cost and the footballers that it consumes. If
// any of them is valuable, asks a second time.
class TrainingSynthesisConfirmDialog : public ButtonDialog {
public:
    static engine::Task<bool> Confirm(bool isEnhancement, TrainingRules::Footballer base,
                                      TrainingRules::Footballers materials, int cost);

private:
    void AddMaterial(int userFootballerID);
    engine::Routine ConfirmWarnings(TrainingRules::Footballers materials, int cost, int personID);

    engine::Ptr<engine::Text> TitleLabelText, BeforeCash, AfterCash;
    ObjectPtr MaterialListParent;

    BOOST_DESCRIBE_CLASS(TrainingSynthesisConfirmDialog, (ButtonDialog), (), (),
                         (TitleLabelText, BeforeCash, AfterCash, MaterialListParent))
};

}  // namespace game
