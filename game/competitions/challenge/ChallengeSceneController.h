#pragma once
#include <array>

#include "engine/ui/RawImage.h"
#include "game/competitions/challenge/ChallengeListItem.h"
#include "game/competitions/challenge/ChallengeRewardView.h"
#include "game/ui/lists/RowListSet.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The challenge screen. Lists the stages on three tabs, one for each difficulty. Selecting a stage lists its
// matches, and selecting a match opens the squad screen. Tapping a tab or the back button returns from the
// matches to the stages.
class ChallengeSceneController : public SceneBase {
public:
    enum class Sequence { StageSelect, MatchSelect };

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;  // no animation, because the list animates its own rows

    void OnUpdateToggle(engine::Ptr<SwitchSet> tabs);
    void AsClickSpecialToggle();  // called when the banner for special stages is tapped

private:
    using StageData = ChallengeLists::StageData;
    using MatchData = ChallengeLists::MatchData;

    void UpdateListMenu(Difficulty tab);  // lists the stages of a tab
    void SetUp();
    void SetUpStageSelect();
    void SetUpMatchSelect();
    std::vector<MatchData> MatchesOfStage(Difficulty difficulty) const;
    template <class Entry, class Choose>
    void ShowRows(const std::vector<Entry>& entries, Choose choose);
    engine::Routine EnterList();
    engine::Routine SetUpSpecialStageBanner();
    std::vector<StageData>& StageDataList(Difficulty tab) { return stages[static_cast<std::size_t>(tab)]; }
    const engine::Ptr<engine::Toggle>& Tab(Difficulty tab) {
        return TabSwitch->GetToggle(static_cast<int>(tab));
    }

    engine::Ptr<SwitchSet> TabSwitch;
    engine::Ptr<RowListSet> List;
    engine::Ptr<engine::Text> InfoHeaderText, InfoText, StageNameText;
    engine::Ptr<ChallengeRewardView> RewardView;
    std::vector<engine::Ptr<engine::SceneObject>> MatchSelectActiveList;  // visible while matches are listed
    engine::Ptr<engine::SceneObject> SpStageBannerBlock, SpStageBannerCorner, SpStageBannerLoading;
    engine::Ptr<engine::RawImage> SpStageBannerImgObj;

    ChallengeLists lists;
    ChallengeLists::Reply reply;                   // the player's progress, and the opponents
    std::array<std::vector<StageData>, 3> stages;  // indexed by tab
    StageData CurrentStageData;
    Sequence SelectSequence = Sequence::StageSelect;
    Difficulty SelectedDifficulty = Difficulty::Normal;
    bool isVisible = false;
    engine::RoutineHandle entranceAnimation;

    BOOST_DESCRIBE_CLASS(ChallengeSceneController, (SceneBase), (OnUpdateToggle, AsClickSpecialToggle), (),
                         (TabSwitch, List, InfoHeaderText, InfoText, StageNameText, RewardView,
                          MatchSelectActiveList, SpStageBannerBlock, SpStageBannerCorner,
                          SpStageBannerLoading, SpStageBannerImgObj))
};

}  // namespace game
