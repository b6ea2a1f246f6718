#pragma once
#include <array>

#include "engine/ui/RawImage.h"
#include "game/competitions/challenge/ChallengeListItem.h"
#include "game/competitions/challenge/ChallengeRewardView.h"
#include "game/ui/lists/RowListSet.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The challenge: three tabs of stages, and the matches of the one that was chosen. A match leads to the squad
// screen; a tab, or "back", leads from the matches to the stages.
class ChallengeSceneController : public SceneBase {
public:
    enum class Sequence { StageSelect, MatchSelect };

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;  // the rows make it themselves

    void OnUpdateToggle(engine::Ptr<SwitchSet> tabs);
    void AsClickSpecialToggle();  // a tap on the banner

private:
    using StageData = ChallengeLists::StageData;

    void UpdateListMenu(Difficulty tab);
    void SetUp();
    void SetUpStageSelect();
    void SetUpMatchSelect();
    template <class Entry, class Choose>
    void ShowRows(const std::vector<Entry>& entries, Choose choose);
    engine::Routine EnterList();
    engine::Routine SetUpSpecialStageBanner();
    std::vector<StageData>& StageDataList(Difficulty tab) { return stages[static_cast<std::size_t>(tab)]; }

    engine::Ptr<SwitchSet> TabSwitch;
    engine::Ptr<RowListSet> List;
    engine::Ptr<engine::Text> InfoHeaderText, InfoText, StageNameText;
    engine::Ptr<ChallengeRewardView> RewardView;
    std::vector<engine::Ptr<engine::SceneObject>> MatchSelectActiveList;
    engine::Ptr<engine::SceneObject> SpStageBannerBlock, SpStageBannerLoading;
    engine::Ptr<engine::RawImage> SpStageBannerImgObj;

    ChallengeLists lists;
    ChallengeLists::Mode mode;
    std::array<std::vector<StageData>, 3> stages;  // by tab
    StageData CurrentStageData;
    Sequence SelectSequence = Sequence::StageSelect;
    Difficulty SelectedDifficulty = Difficulty::Normal;
    bool isSeen = false;
    engine::RoutineHandle entrance;

    BOOST_DESCRIBE_CLASS(ChallengeSceneController, (SceneBase), (OnUpdateToggle, AsClickSpecialToggle), (),
                         (TabSwitch, List, InfoHeaderText, InfoText, StageNameText, RewardView,
                          MatchSelectActiveList, SpStageBannerBlock, SpStageBannerLoading,
                          SpStageBannerImgObj))
};

}  // namespace game
