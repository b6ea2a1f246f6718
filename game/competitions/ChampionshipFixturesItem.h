#pragma once
#include "engine/ui/Button.h"
#include "game/cards/EmblemView.h"
#include "game/competitions/ChampionshipMatchFixtureItemData.h"
#include "game/match/hud/MatchResultIconTween.h"
#include "game/match/hud/MatchScoreView.h"

namespace game {

// A row of the fixture list, which shows one match. The player can select a squad until shortly before
// kick-off. After the match, they can read the review and watch the replay.
class ChampionshipFixturesItem : public engine::Component {
public:
    using Match = ChampionshipMatchFixtureItemData;

    void SetUp(const Match& match);
    bool IsInitializeComplate() const { return !AwayEmblemView->IsLoading; }

    void OnClickEmblem() { MyData.Opponent().ShowProfile(); }
    void OnClickSquad() { RunIfIdle(ChooseSquad()); }
    void OnClickReview();
    void OnClickReplay();

private:
    void ShowSquad(int setID);  // shows the number of the selected squad; 0: none selected
    void RunIfIdle(engine::Routine work);
    bool CanChooseSquad() const;
    engine::Routine ChooseSquad();
    engine::Routine SetTeamOrder(int teamID, int setID);  // selects a squad for the match

    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    engine::Ptr<engine::Text> StartTime, MatchName, AwayClubName, SquadNum;
    engine::Ptr<MatchScoreView> Score;  // the goals of the player's club are on the left
    engine::Ptr<MatchResultIconTween> ResultIcon;
    std::vector<ObjectPtr> HomeAwayList;  // the labels "home" and "away"
    ObjectPtr UpcomingMatch, PlayedMatch, ReviewButtonsObject, CurrentFrame, SquadView;
    engine::Ptr<EmblemView> AwayEmblemView;

    Match MyData;
    engine::RoutineHandle running;

    BOOST_DESCRIBE_CLASS(ChampionshipFixturesItem, (engine::Component),
                         (OnClickEmblem, OnClickSquad, OnClickReview, OnClickReplay), (),
                         (StartTime, MatchName, Score, AwayClubName, SquadNum, ResultIcon, HomeAwayList,
                          UpcomingMatch, PlayedMatch, ReviewButtonsObject, CurrentFrame, SquadView,
                          AwayEmblemView))
};

}  // namespace game
