/*
 * Declares the controller that connects the roster's tabs, list and OK button. CurrentTabType
 * decides both what the list contains and whether OK sells the selected footballers or uses an
 * item on them. The selection itself lives in MemberList and is looked up again whenever it is
 * needed.
 */
#pragma once
#include "game/footballers/roster/RosterMemberList.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// A forward declaration is enough, because the header only passes a shared pointer to it.
struct MessageUserSellUserFootballer;

// The roster screen, which lists all of the club's footballers. The player can view them, use items on them,
// or sell them.
class RosterSceneController : public SceneBase {
public:
    // The values index the table of list types in DisplayMermberListForRoster and are cast from
    // the active tab's number, so their order must match both.
    enum class SelectTabType { List, Item, Sell };

    engine::Routine OnStart() override;
    engine::Routine OnEnd(std::string nextScene) override;
    engine::Routine OnEntranceDirection() override;

    void OnCategoryChanged(engine::Ptr<SwitchSet> tabs);
    void OnClickOKButton();
    void ShowSelection();

private:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using Footballers = std::vector<std::shared_ptr<UserFootballer>>;

    engine::Routine DisplayMermberListForRoster();
    Footballers Selected() const;
    // Returns 0 if nobody is selected.
    int SellPrice() const;
    engine::Routine Sell();
    // The arguments are taken by value, so they outlive the caller's variables while the coroutine
    // is suspended.
    engine::Task<bool> SendSale(Footballers footballers, int price);
    engine::Task<bool> StoreSale(std::shared_ptr<MessageUserSellUserFootballer> message,
                                 std::vector<int> footballerIDs);
    engine::Routine UseItem();

    ObjectPtr UpperBlock, CenterBlock, RightBlock, SellViewObj, UseViewObj;
    engine::Ptr<RosterMemberList> MemberList;
    engine::Ptr<engine::Text> SellPriceText;

    // OnStart fills the list for this tab before any tab has been tapped.
    SelectTabType CurrentTabType = SelectTabType::List;

    BOOST_DESCRIBE_CLASS(RosterSceneController, (SceneBase),
                         (OnCategoryChanged, OnClickOKButton, ShowSelection), (),
                         (UpperBlock, CenterBlock, RightBlock, SellViewObj, UseViewObj, MemberList,
                          SellPriceText))
};

}  // namespace game
