#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/team/InfoType.h"
#include "game/ui/lists/GridListNodeData.h"
#include "game/ui/lists/ListSetBase.h"
#include "game/ui/widgets/SelectableStateColorReflector.h"

namespace game {

// How a cell of a grid list answers the finger: a tap, a long press, neither when it was a drag, and only one
// cell at a time. What happens then depends on the kind of list. It also frames the cell when it is chosen
// and dims it when it can't be.
class GridItemTouch : public engine::Component,
                      public engine::PointerDownHandler,
                      public engine::PointerUpHandler,
                      public engine::PointerClickHandler {
public:
    using ListNodeType = ListSetBase::ListNodeType;
    using SelectAction = engine::Action<int, engine::Ptr<GridItemTouch>>;
    using DetailAction = engine::Action<int, FootballerGridPositionType>;
    using SquadClickAction = engine::Action<int, FootballerGridPositionType, InfoType, bool>;
    using FootballerAction = engine::Action<std::shared_ptr<UserFootballer>>;
    using ItemAction = engine::Action<int>;

    enum class EventType { None, Pressed, Click, LongPress, Drag };

    void SetUpforSquadMemberList(const GridListNodeData& data, ListNodeType type,
                                 SquadClickAction clickAction, ItemAction idAction,
                                 FootballerAction memberListAction, DetailAction detailAction);
    void SetUpforRosterMemberList(const GridListNodeData& data, ListNodeType type, SelectAction selectAction,
                                  DetailAction detailAction, bool isPossibleTouchIcon);
    void SetUpforTrainingMemberList(const GridListNodeData& data, ListNodeType type,
                                    SelectAction selectAction);
    void SetUpforMuseumList(const GridListNodeData& data, ListNodeType type, SelectAction selectAction,
                            DetailAction detailAction);
    void SetUpforItemList(std::shared_ptr<UserItem> item, ListNodeType type, ItemAction itemAction);
    void SetUpforItemList(std::shared_ptr<UserItem> item, ListNodeType type, SelectAction useItemAction);
    void SetUpforEquipItemList(const GridListNodeData& data, ListNodeType type, ItemAction itemAction);
    void SetUpforEmblemList(std::shared_ptr<UserItem> item, ListNodeType type, ItemAction itemAction,
                            ItemAction longItemAction);
    void SetUpforUniformList(std::shared_ptr<UserItem> item, ListNodeType type, ItemAction itemAction,
                             ItemAction longItemAction) {
        SetUpforEmblemList(std::move(item), type, std::move(itemAction), std::move(longItemAction));
    }

    void SetActiveSelectFrame(bool isState, int selectedNum);  // kinds without a frame ignore it
    bool IsFrameActive() const;
    void SetIconPossibleTouch(bool isState);  // it looks as if it could be touched, or not
    void SetTouchType(EventType type) { Type = type; }
    void UpdataUserFootballer(std::shared_ptr<UserFootballer> footballer) {
        UserfootballerData = std::move(footballer);
    }
    const std::shared_ptr<UserFootballer>& UserfootballerDataProperty() const { return UserfootballerData; }
    void BanMultiTap();  // a tap gives all standard buttons a rest, like one on them

    static inline bool CanLongTouchForMultiTap = true;  // no cell is held down

    void OnCreated() override { SetIconPossibleTouch(true); }
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    enum class Frame { None, Single, Numbered };
    static Frame FrameOf(ListNodeType type);

    void Begin(ListNodeType type, bool longTouch);
    void Tap();
    void LongPress();
    void TapItem();
    int FootballerID() const { return UserfootballerData ? UserfootballerData->id : 0; }
    int ItemID() const { return UserItemData ? UserItemData->item_id : 0; }

    engine::Ptr<engine::Button> IconButton;
    engine::Ptr<engine::SceneObject> SelectFrameObjectSquad, SelectFrameObjectRoster;
    engine::Ptr<engine::Text> RosterSelectNumText;
    engine::Ptr<engine::Image> MaskImage;
    engine::Ptr<SelectableStateColorReflector> ColorReflector;

    EventType Type = EventType::None;
    double StartTime = 0;
    bool isHeld = false;  // by the finger that closed the other cells
    bool isGuarded = false;
    bool IsPossibleTouch = false, IsPossibleLongTouch = false;
    ListNodeType ListType = ListNodeType::None;
    std::shared_ptr<UserFootballer> UserfootballerData;
    FootballerGridPositionType GridPositionType = FootballerGridPositionType::None;
    FootballerMaster MasterFootballerData;
    std::shared_ptr<UserItem> UserItemData;

    SelectAction OnSelectedItemAction;
    DetailAction OpenFootballerDetailAction;
    SquadClickAction ClickIconActionForSquad;
    ItemAction SetUserFootballerIDAction;
    FootballerAction UpdateMemberListAction;
    ItemAction ClickIconActionForItemlist, ClickLongIconActionForItemlist;
    SelectAction ClickIconActionForUseItemlist;

    BOOST_DESCRIBE_CLASS(GridItemTouch, (engine::Component), (), (),
                         (IconButton, SelectFrameObjectSquad, SelectFrameObjectRoster, RosterSelectNumText,
                          MaskImage, ColorReflector, OnSelectedItemAction, OpenFootballerDetailAction,
                          ClickIconActionForSquad, SetUserFootballerIDAction, UpdateMemberListAction,
                          ClickIconActionForItemlist, ClickLongIconActionForItemlist,
                          ClickIconActionForUseItemlist))
};

}  // namespace game
