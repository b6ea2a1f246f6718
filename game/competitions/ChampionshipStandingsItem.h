#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/cards/EmblemView.h"
#include "game/competitions/ChampionshipStandingsData.h"

namespace game {

// Base class for the rows of a group's tables. A row stays empty until the club's emblem has loaded or failed
// to load. The rows of the player's club are highlighted and have a sparkling emblem. A tap on the emblem
// opens the club's profile.
class ChampionshipStandingsItem : public engine::Component {
public:
    void OnClickEmblem();
    // Sets the background colour, which alternates from row to row. Rows of the player's club have their own
    // colour.
    void SetStripe(bool isOdd);

protected:
    using TextPtr = engine::Ptr<engine::Text>;
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    engine::Routine ShowClub(ChampionshipStandingsItemData data);

private:
    engine::Ptr<game::EmblemView> EmblemView;
    TextPtr ClubName;
    std::vector<TextPtr> MyClubTextColor;  // the texts that are highlighted in rows of the player's club

    ChampionshipStandingsItemData clubData;

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsItem, (engine::Component), (OnClickEmblem), (),
                         (EmblemView, ClubName, MyClubTextColor))
};

// A row that shows a club in the standings.
class ChampionshipStandingsClubItem : public ChampionshipStandingsItem {
public:
    engine::Routine SetUp(ChampionshipStandingsClubItemData data);

private:
    TextPtr StandingNum, WinPoint, MatchNum, WinNum, DrawNum, LoseNum, GoalNum, LostGoalNum,
        GoalDeffenceRatio;
    std::vector<ObjectPtr> BorderStatusBack;  // backgrounds for the rank zones, indexed by BorderState
    ObjectPtr CompareUpIcon, CompareDownIcon, UpperBorder, LowerBorder;

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsClubItem, (ChampionshipStandingsItem), (), (),
                         (StandingNum, WinPoint, MatchNum, WinNum, DrawNum, LoseNum, GoalNum, LostGoalNum,
                          GoalDeffenceRatio, BorderStatusBack, CompareUpIcon, CompareDownIcon, UpperBorder,
                          LowerBorder))
};

// A row that shows a footballer: in a ranking, in the best eleven, or in the list of the club's award
// winners. References to components that the row prefab doesn't contain are null.
class ChampionshipStandingsFootballerItem : public ChampionshipStandingsItem {
public:
    engine::Routine SetUp(ChampionshipStandingsFootballerItemData data);

private:
    TextPtr StandingNum, PosName, FootballerName, StarNum, PointNum;
    std::vector<ObjectPtr> AwardList;  // icons for most valuable player, top scorer, best eleven

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsFootballerItem, (ChampionshipStandingsItem), (), (),
                         (StandingNum, PosName, FootballerName, StarNum, PointNum, AwardList))
};

}  // namespace game
