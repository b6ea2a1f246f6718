#pragma once
#include "game/cards/lists/GridListSet.h"
#include "game/cards/lists/TotalViewSet.h"
#include "game/shop/OwnedItems.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The item screen: lists the items that the player owns, either all of them or those of one category.
class ItemsSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnCategoryChanged(engine::Ptr<SwitchSet>) { StartRoutine(UpdatePageProcess()); }

private:
    engine::Routine UpdatePageProcess();  // lists the items of the selected category
    void ShowItem(int index, engine::Ptr<engine::SceneObject> node);
    void DisplayItemInformation(int itemID);

    engine::Ptr<engine::SceneObject> UpperBlock, CenterBlock;
    engine::Ptr<SwitchSet> CategorySelection;
    engine::Ptr<GridListSet> GridList;
    engine::Ptr<TotalViewSet> TotalView;

    OwnedItems::Items DispItemList;  // the displayed items

    BOOST_DESCRIBE_CLASS(ItemsSceneController, (SceneBase), (OnCategoryChanged), (),
                         (UpperBlock, CenterBlock, CategorySelection, GridList, TotalView))
};

}  // namespace game
