#pragma once
#include "engine/ui/Button.h"
#include "game/home/missions/MissionListItem.h"
#include "game/ui/lists/RowListSetPool.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/CountBadge.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The mission screen, with tabs for daily, permanent and event missions. Tapping a completed mission collects
// its reward. A button collects all rewards of the current tab.
class MissionSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnCategoryChanged(engine::Ptr<SwitchSet>) { StartRoutine(ShowTab()); }
    void OnReceiveAll();

private:
    using Reply = MessageGetUserMissions::MessageReceiveData;

    engine::Routine ShowMissions(std::shared_ptr<Reply> reply);
    engine::Routine ShowTab();
    void OnClickMissionItem(int index);
    engine::Routine ShowDetail(MissionItemData mission);
    // Collects the rewards of completed missions. Returns true if the player has received all of them.
    engine::Task<bool> ApiReceiveMissionReward(std::vector<MissionItemData> completed);

    engine::Ptr<engine::SceneObject> UpperBlock, RightBlock;
    engine::Ptr<SwitchSet> CategorySelection;
    engine::Ptr<RowListSetPool> RowList;
    engine::Ptr<engine::Button> ReceiveAllButton;
    std::vector<engine::Ptr<CountBadge>> MissionBadgeObjects;  // one for each tab

    std::vector<MissionItemData> ServerDisplayDetailsItemList;  // the missions of all tabs
    std::vector<MissionItemData> DisplayDetailsItemList;        // the missions of the current tab

    BOOST_DESCRIBE_CLASS(MissionSceneController, (SceneBase), (OnCategoryChanged, OnReceiveAll), (),
                         (UpperBlock, RightBlock, CategorySelection, RowList, ReceiveAllButton,
                          MissionBadgeObjects))
};

}  // namespace game
