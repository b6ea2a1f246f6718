/*
 * Declares a cell that one list after another can set up in its own way. The caller picks the
 * set-up for its kind of list, and that choice decides which part of the entry must be filled: the
 * user's footballer, the user's item or the master data. Setting up again replaces the ID and the
 * card.
 */
#pragma once
#include <string>

#include "game/ui/cards/FootballerIcon.h"
#include "game/ui/cards/ItemIcon.h"
#include "game/ui/lists/GridItemTouch.h"

namespace game {

// A cell of a grid list: the card of a footballer or an item, with what happens when it is touched.
class GridListItem : public ListNodeBase {
public:
    using ListNodeType = ListSetBase::ListNodeType;
    using Touch = game::GridItemTouch;

    // One set-up for each kind of list.
    void SetUpForSquadMemberList(const GridListNodeData& data, ListNodeType type, FootballerSortType sortType,
                                 TeamType teamType, Touch::SquadClickAction clickAction,
                                 Touch::ItemAction idAction, Touch::FootballerAction memberListAction,
                                 Touch::DetailAction detailAction);
    void SetUpForRosterMemberList(const GridListNodeData& data, ListNodeType type,
                                  FootballerSortType sortType, Touch::SelectAction selectAction,
                                  Touch::DetailAction detailAction, bool isPossibleTouchIcon);
    // The list itself tells which of its cells can be touched.
    void SetUpForTrainingMemberList(const GridListNodeData& data, ListNodeType type,
                                    FootballerSortType sortType, Touch::SelectAction selectAction);
    // Has no parameter for whether the cell can be touched, unlike the roster list.
    void SetUpForSellFootballerConfirmList(const GridListNodeData& data, ListNodeType type,
                                           FootballerSortType sortType, Touch::SelectAction selectAction,
                                           Touch::DetailAction detailAction);
    // Reads PossessionFlag to choose between the released and the unreleased view.
    void SetUpForMuseumList(const GridListNodeData& data, ListNodeType type, FootballerSortType sortType,
                            Touch::SelectAction selectAction, Touch::DetailAction detailAction);
    // The item is taken by value because it is moved on to the touch handling. It must not be
    // null, since its fields are read for the card.
    void SetUpForItemList(std::shared_ptr<UserItem> item, ListNodeType type, Touch::ItemAction itemAction);
    void SetUpForUseItemList(std::shared_ptr<UserItem> item, ListNodeType type,
                             Touch::SelectAction useItemAction);
    void SetUpForEquipItemList(const GridListNodeData& data, ListNodeType type, Touch::ItemAction itemAction);
    // Both handlers have the same type, so the compiler won't notice if the tap and the long press
    // are swapped.
    void SetUpForEmblemList(std::shared_ptr<UserItem> item, ListNodeType type, Touch::ItemAction itemAction,
                            Touch::ItemAction longItemAction);
    void SetUpForUniformList(std::shared_ptr<UserItem> item, ListNodeType type, Touch::ItemAction itemAction,
                             Touch::ItemAction longItemAction);

    // Empty until the icon has been assigned, so check it before use if the cell may not be
    // complete yet.
    const engine::Ptr<game::FootballerIcon>& GetFootballerIcon() const { return FootballerIcon; }
    const engine::Ptr<game::ItemIcon>& GetItemIcon() const { return ItemIcon; }
    const engine::Ptr<game::GridItemTouch>& GetGridItemTouch() const { return GridItemTouch; }
    void SetPossibleRayCast(bool isState) { PossibleRayCastObject->SetTouchable(isState); }
    void SetTouchRejectPanel(bool isActive);
    // Does nothing for any type but EquipmentItemList.
    void ChangeNodeObjectSize(ListNodeType type);  // cells of equipment are larger

    // Also listed in the class description below, so that it can be found by name.
    void OnCreatedPrefab(std::string name, engine::Ptr<engine::SceneObject> instance);

private:
    // These two helpers set the ID together with the card, so the two can't drift apart.
    void ShowFootballer(const GridListNodeData& data, game::FootballerIcon::ViewType view,
                        FootballerSortType sort, FootballerGridPositionType position, TeamType teamType);
    void ShowItem(const std::shared_ptr<UserItem>& item, game::ItemIcon::ViewType view);

    engine::Ptr<engine::Image> PossibleRayCastObject;  // takes the touches
    // These members carry the names of their classes, so inside this class the types must be
    // written with game:: in front.
    engine::Ptr<game::GridItemTouch> GridItemTouch;
    engine::Ptr<game::FootballerIcon> FootballerIcon;
    engine::Ptr<game::ItemIcon> ItemIcon;
    engine::Ptr<engine::Image> MaskImage;

    // Boost.Describe lists members by name, so a renamed member has to be renamed here too.
    BOOST_DESCRIBE_CLASS(GridListItem, (ListNodeBase), (OnCreatedPrefab), (),
                         (PossibleRayCastObject, GridItemTouch, MaskImage, FootballerIcon, ItemIcon))
};

}  // namespace game
