#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/cards/lists/MemberListBase.h"
#include "game/footballers/training/TrainingRules.h"

namespace game {

// The list on the training screen. The player selects either the footballer to train, or up to ten
// "materials": footballers who are consumed by the training. Materials are numbered in order of selection.
class TrainingMemberList : public MemberListBase {
public:
    // Opens the list with the footballers in `chosen` selected. Both the OK button and the back button
    // confirm the selection.
    engine::Task<std::vector<int>> Choose(ListNodeType kind, TrainingRules::Footballers offered,
                                          std::vector<int> chosen, Footballer base);
    void OnClickOKButton() { isAnswered = true; }

private:
    void SetUpItem(GridListItem& cell, const GridListNodeData& entry) override;
    void OnListChanged() override;
    void OnSelectedItemAction(int userFootballerID);
    void ShowChosen(GridListItem& cell, int userFootballerID) const;
    void SetListPointInfo();
    bool IsMaterialList() const;

    engine::Ptr<engine::Text> ListInfoText, TotalText;
    engine::Ptr<engine::SceneObject> Preview;  // gain and cost for the selected materials
    engine::Ptr<engine::Text> GetPointLabel, NextPointLabel, GetPointText, NextPointText, CostPointText;

    std::vector<int> CurrentSelectedUserFootabllerIDList;
    Footballer base;
    bool isAnswered = false, isFilled = false;

    BOOST_DESCRIBE_CLASS(TrainingMemberList, (MemberListBase), (OnClickOKButton), (),
                         (ListInfoText, TotalText, Preview, GetPointLabel, NextPointLabel, GetPointText,
                          NextPointText, CostPointText))
};

}  // namespace game
