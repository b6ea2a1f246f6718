#pragma once
#include "engine/ui/ScrollView.h"
#include "game/team/sets/SquadSelectionListItem.h"
#include "game/tutorial/TutorialAttention.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The squad selection screen. For each type of match, lists the player's squads and those that can be
// unlocked.
class SquadSelectSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;
    void OnCategoryChanged(engine::Ptr<SwitchSet> switchSet);
    void OnFrame() override;

private:
    using Info = TeamSelectionNodeInfo;

    void UpdateList();
    void ReplaceList();  // shows the updated list row by row
    void NodeButtonClickAction(Info info);
    engine::Routine Unlock(Info info);

    engine::Ptr<engine::SceneObject> UpperBlock;
    engine::Ptr<engine::ScrollView> List;
    engine::Ptr<SwitchSet> Categories;
    std::vector<engine::Ptr<SquadSelectionListItem>> Rows;
    std::vector<engine::Ptr<TutorialAttention>> TutorialAnchors;
    engine::RoutineHandle unlocking, listEntrance;
    int coins = 0;  // the player's coins when the list was last updated

    BOOST_DESCRIBE_CLASS(SquadSelectSceneController, (SceneBase), (OnCategoryChanged), (),
                         (UpperBlock, List, Categories, Rows, TutorialAnchors))
};

}  // namespace game
