#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/cards/EmblemView.h"
#include "game/competitions/ChampionshipStandingsData.h"

namespace game {

// Base class for the rows of a group's tables. A row is filled when its club's emblem has loaded or failed to
// load. The player's rows are highlighted and have a sparkling emblem. A tap on the emblem opens the club's
// profile.
class ChampionshipStandingsItem : public engine::Component {
public:
    void OnClickEmblem();
    void SetStripe(bool isOdd);  // alternating background colours; the player's rows keep their own

protected:
    using TextPtr = engine::Ptr<engine::Text>;
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    engine::Routine ShowClub(ChampionshipStandingsItemData line);

private:
    engine::Ptr<game::EmblemView> EmblemView;
    TextPtr ClubName;
    std::vector<TextPtr> MyClubTextColor;

    ChampionshipStandingsItemData shown;

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsItem, (engine::Component), (OnClickEmblem), (),
                         (EmblemView, ClubName, MyClubTextColor))
};

class ChampionshipStandingsClubItem : public ChampionshipStandingsItem {
public:
    engine::Routine SetUp(ChampionshipStandingsClubItemData data);

private:
    TextPtr StandingNum, WinPoint, MatchNum, WinNum, DrawNum, LoseNum, GoalNum, LostGoalNum,
        GoalDeffenceRatio;
    std::vector<ObjectPtr> BorderStatusBack;  // by BorderState
    ObjectPtr CompareUpIcon, CompareDownIcon, UpperBorder, LowerBorder;

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsClubItem, (ChampionshipStandingsItem), (), (),
                         (StandingNum, WinPoint, MatchNum, WinNum, DrawNum, LoseNum, GoalNum, LostGoalNum,
                          GoalDeffenceRatio, BorderStatusBack, CompareUpIcon, CompareDownIcon, UpperBorder,
                          LowerBorder))
};

// A footballer in a ranking, in the best eleven, or in the list of the player's award winners. Each type of
// row contains only the components that it shows.
class ChampionshipStandingsFootballerItem : public ChampionshipStandingsItem {
public:
    engine::Routine SetUp(ChampionshipStandingsFootballerItemData data);

private:
    TextPtr StandingNum, PosName, FootballerName, StarNum, PointNum;
    std::vector<ObjectPtr> AwardList;  // most valuable player, best scorer, best eleven

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsFootballerItem, (ChampionshipStandingsItem), (), (),
                         (StandingNum, PosName, FootballerName, StarNum, PointNum, AwardList))
};

}  // namespace game
