#pragma once
#include "engine/ui/CanvasGroup.h"
#include "game/recruit/DropRates.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/lists/RowListSetPool.h"

namespace game {

// Lists the footballers and items that players can obtain in a recruitment campaign. The player's region
// determines whether their probabilities are displayed.
class GachaDetailsDialog : public ButtonDialog {
public:
    static engine::Routine Open(GachaEventList campaign);

private:
    void SetWeightView(const GachaEventList& campaign, const std::vector<DropRates::Rarity>& rarities);
    void ShowRows(std::vector<DetailsItemData> rows, bool areChancesShown);

    engine::Ptr<engine::Text> EventNameText, DescriptionText;
    std::vector<engine::Ptr<class GachaWeight>> GachaWeights;
    ObjectPtr WeightViewObject, ScoutListViewRect;
    engine::Ptr<RowListSetPool> RowList;

    BOOST_DESCRIBE_CLASS(GachaDetailsDialog, (ButtonDialog), (), (),
                         (EventNameText, DescriptionText, GachaWeights, WeightViewObject, ScoutListViewRect,
                          RowList))
};

// A row that displays a rarity and its probability.
class GachaWeight : public engine::Component {
public:
    void Setup(const DropRates::Rarity& rarity);

private:
    engine::Ptr<engine::Text> RarityText, WeightText;

    BOOST_DESCRIBE_CLASS(GachaWeight, (engine::Component), (), (), (RarityText, WeightText))
};

// A row that displays a footballer or item that players can obtain in the campaign.
class DetailsItem : public engine::Component {
public:
    void SetupNode(const DetailsItemData& row, bool isWeightShown);

private:
    engine::Ptr<engine::Text> ItemNameText, RarityText, PositionText, WeightText;

    BOOST_DESCRIBE_CLASS(DetailsItem, (engine::Component), (), (),
                         (ItemNameText, RarityText, PositionText, WeightText))
};

}  // namespace game
