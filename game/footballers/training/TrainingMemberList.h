#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/cards/lists/MemberListBase.h"
#include "game/footballers/training/TrainingRules.h"

namespace game {

// The training screen's list: one footballer who trains, or up to ten others who are used up for him,
// numbered in the order of the choice.
class TrainingMemberList : public MemberListBase {
public:
    // Begins with those chosen already, and ends with OK or the way back, which keep the choice alike.
    engine::Answer<std::vector<int>> Choose(ListNodeType kind, TrainingRules::Footballers offered,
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
    engine::Ptr<engine::SceneObject> Preview;  // what the materials bring and cost
    engine::Ptr<engine::Text> GetPointLabel, NextPointLabel, GetPointText, NextPointText, CostPointText;

    std::vector<int> CurrentSelectedUserFootabllerIDList;
    Footballer base;
    bool isAnswered = false, isFilled = false;

    BOOST_DESCRIBE_CLASS(TrainingMemberList, (MemberListBase), (OnClickOKButton), (),
                         (ListInfoText, TotalText, Preview, GetPointLabel, NextPointLabel, GetPointText,
                          NextPointText, CostPointText))
};

}  // namespace game
