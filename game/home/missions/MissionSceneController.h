#pragma once
#include "engine/ui/Button.h"
#include "game/home/missions/MissionListItem.h"
#include "game/ui/lists/RowListSetPool.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/CountBadge.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// What the player can do for rewards: today, at any time, and while an event lasts. A tap receives what he
// has earned; all of a tab come at once by the button.
class MissionSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnCategoryChanged(engine::Ptr<SwitchSet>) { StartRoutine(ShowTab()); }
    void OnReceiveAll();

private:
    using Reply = MessageGetUserMissions::MessageReceiveData;

    engine::Routine FollowDays();
    engine::Routine Rebuild(std::shared_ptr<Reply> reply);
    engine::Routine ShowTab();
    void OnClickMissionItem(int index);
    engine::Routine ShowDetail(MissionItemData mission);
    // Whether all of them have brought their rewards.
    engine::Answer<bool> ApiReceiveMissionReward(std::vector<MissionItemData> earned);

    engine::Ptr<engine::SceneObject> UpperBlock, RightBlock;
    engine::Ptr<SwitchSet> CategorySelection;
    engine::Ptr<RowListSetPool> RowList;
    engine::Ptr<engine::Button> ReceiveAllButton;
    std::vector<engine::Ptr<CountBadge>> MissionBadgeObjects;  // by tab

    std::shared_ptr<Reply> latest;
    std::vector<MissionItemData> ServerDisplayDetailsItemList, DisplayDetailsItemList;

    BOOST_DESCRIBE_CLASS(MissionSceneController, (SceneBase), (OnCategoryChanged, OnReceiveAll), (),
                         (UpperBlock, RightBlock, CategorySelection, RowList, ReceiveAllButton,
                          MissionBadgeObjects))
};

}  // namespace game
