#pragma once
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/competitions/ChampionshipStandingsView.h"
#include "game/net/ChampionshipSeasons.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// How the player's group stands: its clubs, its scorers, its stars, and in the end its best eleven. The
// screen is shown at once and fills when the server has told.
class ChampionshipStandingsScene : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnClickButton(int destination);

private:
    engine::Routine SetUp();

    engine::Ptr<engine::SceneObject> UpperBlock, BottomBlock, Waiting;
    engine::Ptr<engine::Text> FixturesNameText;
    engine::Ptr<ChampionshipBadgeImageHelper> FixturesBadgeImage;
    engine::Ptr<ChampionshipStandingsTabs> Tabs;
    engine::Ptr<ChampionshipStandingsView> ClubView, GoalView, MomView;
    engine::Ptr<ChampionshipStandingsFootballerView> FootballerView;

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsScene, (SceneBase), (OnClickButton), (),
                         (UpperBlock, BottomBlock, Waiting, FixturesNameText, FixturesBadgeImage, Tabs,
                          ClubView, GoalView, MomView, FootballerView))
};

}  // namespace game
