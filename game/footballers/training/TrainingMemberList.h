#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/cards/lists/MemberListBase.h"
#include "game/footballers/training/TrainingRules.h"

namespace game {

// The selection list on the training screen. The player selects either the footballer to train (the base), or
// up to ten "materials": footballers who are consumed by the training. Materials are numbered in order of
// selection.
class TrainingMemberList : public MemberListBase {
public:
    // Lists the footballers in `candidates`, with those in `chosen` initially selected. Returns the IDs of
    // the selected footballers when the player presses the OK button or the back button.
    engine::Task<std::vector<int>> Choose(ListNodeType listType, TrainingRules::Footballers candidates,
                                          std::vector<int> chosen, Footballer base);
    void OnClickOKButton() { isConfirmed = true; }

private:
    void SetUpItem(GridListItem& cell, const GridListNodeData& entry) override;
    void OnListChanged() override;
    void OnSelectedItemAction(int userFootballerID);
    void UpdateSelectFrame(GridListItem& cell, int userFootballerID) const;
    void ShowBaseTexts();
    void ShowMaterialTexts();
    void SetListPointInfo();
    bool IsMaterialList() const;

    engine::Ptr<engine::Text> ListInfoText, TotalText;
    engine::Ptr<engine::SceneObject> Preview;  // displays the predicted gain and the cost of the training
    engine::Ptr<engine::Text> GainedPointsLabel, NextPointLabel, GainedPointsText, NextPointText,
        CostPointText;

    std::vector<int> CurrentSelectedUserFootabllerIDList;
    Footballer base;
    bool isConfirmed = false, isFilled = false;
    bool isBaseFramed = true;  // false if the footballer to train is selected, but not marked

    BOOST_DESCRIBE_CLASS(TrainingMemberList, (MemberListBase), (OnClickOKButton), (),
                         (ListInfoText, TotalText, Preview, GainedPointsLabel, NextPointLabel,
                          GainedPointsText, NextPointText, CostPointText))
};

}  // namespace game
