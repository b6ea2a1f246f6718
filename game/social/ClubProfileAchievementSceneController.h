#pragma once
#include "game/cards/EmblemView.h"
#include "game/net/ChampionshipRecords.h"
#include "game/social/ClubAchievements.h"
#include "game/ui/lists/RowListSetPool.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The achievements screen: lists a club's trophies by division, and its results by season.
class ClubProfileAchievementSceneController : public SceneBase {
public:
    enum class ProfileAchievementType { Trophy, CSHistory };  // the tabs; CSHistory lists the seasons

    engine::Routine OnStart() override;

    void OnButton(int destination);  // 0 returns to the club's profile; other values are ignored
    void ChangeValueSwitchSet(engine::Ptr<SwitchSet> tabs);  // shows the selected tab

private:
    using TextPtr = engine::Ptr<engine::Text>;

    void ShowSummary();
    engine::Routine ShowLists();

    engine::Ptr<engine::CanvasGroup> TrophyContainer, CSHistoryContainer;
    engine::Ptr<EmblemView> ClubEmblemView;
    engine::Ptr<RowListSetPool> TrophyRowListSet, CSHistoryRowListSet;
    TextPtr ClubNameText, LvNumberText, TrophyTotalCount, WinText, DrawText, LoseText, WinLabelText,
        DrawLabelText, LoseLabelText;

    List<ChampionshipProfile> seasons;  // latest season first
    std::vector<ClubAchievements::TrophyListItemData> trophiesByDivision;
    int userID = 0;  // owner of the displayed club

    BOOST_DESCRIBE_CLASS(ClubProfileAchievementSceneController, (SceneBase), (OnButton, ChangeValueSwitchSet),
                         (),
                         (TrophyContainer, CSHistoryContainer, ClubEmblemView, TrophyRowListSet,
                          CSHistoryRowListSet, ClubNameText, LvNumberText, TrophyTotalCount, WinText,
                          DrawText, LoseText, WinLabelText, DrawLabelText, LoseLabelText))
};

}  // namespace game
