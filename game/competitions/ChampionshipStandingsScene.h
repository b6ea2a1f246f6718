#pragma once
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/competitions/ChampionshipGroupTables.h"
#include "game/competitions/ChampionshipStandingsView.h"
#include "game/net/ChampionshipSeasons.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// Shows the tables of the player's group: the clubs, the top scorers, the footballers with the most
// man-of-the-match awards and, when the group stage is over, the best eleven. The screen opens immediately,
// and its tables are filled when the server replies.
class ChampionshipStandingsScene : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnClickButton(int destination);

private:
    engine::Routine SetUp();  // fetches and shows the tables
    void ShowSeason(const ChampionshipSeason& season, const ChampionshipUser& entry);
    void EnableBestElevenTab(bool isEnabled);
    void FillTables(const ChampionshipGroupTables& tables);

    engine::Ptr<engine::SceneObject> UpperBlock, BottomBlock, LoadingIndicator;
    engine::Ptr<engine::Text> FixturesNameText;
    engine::Ptr<ChampionshipBadgeImageHelper> FixturesBadgeImage;
    engine::Ptr<ChampionshipStandingsTabs> Tabs;
    engine::Ptr<ChampionshipStandingsView> ClubView, GoalView, MomView;
    engine::Ptr<ChampionshipStandingsFootballerView> FootballerView;

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsScene, (SceneBase), (OnClickButton), (),
                         (UpperBlock, BottomBlock, LoadingIndicator, FixturesNameText, FixturesBadgeImage,
                          Tabs, ClubView, GoalView, MomView, FootballerView))
};

}  // namespace game
