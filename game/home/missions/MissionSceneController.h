#pragma once
#include "engine/ui/Button.h"
#include "game/home/missions/MissionListItem.h"
#include "game/ui/lists/RowListSetPool.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/CountBadge.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The mission screen, with tabs for daily, permanent and event missions. The player receives the reward of a
// completed mission by tapping it, or all rewards of a tab by tapping a button.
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
    // Returns true if the rewards of all these missions have been received.
    engine::Task<bool> ApiReceiveMissionReward(std::vector<MissionItemData> earned);

    engine::Ptr<engine::SceneObject> UpperBlock, RightBlock;
    engine::Ptr<SwitchSet> CategorySelection;
    engine::Ptr<RowListSetPool> RowList;
    engine::Ptr<engine::Button> ReceiveAllButton;
    std::vector<engine::Ptr<CountBadge>> MissionBadgeObjects;  // one for each tab

    std::shared_ptr<Reply> latest;
    std::vector<MissionItemData> ServerDisplayDetailsItemList, DisplayDetailsItemList;

    BOOST_DESCRIBE_CLASS(MissionSceneController, (SceneBase), (OnCategoryChanged, OnReceiveAll), (),
                         (UpperBlock, RightBlock, CategorySelection, RowList, ReceiveAllButton,
                          MissionBadgeObjects))
};

}  // namespace game
