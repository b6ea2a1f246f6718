#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/cards/EmblemView.h"
#include "game/competitions/ChampionshipStandingsData.h"

namespace game {

// A line of a group's tables: it fills once its club's emblem is there, or couldn't be had. The player's own
// stands out, with a sparkling emblem. A touched emblem leads to the club's profile.
class ChampionshipStandingsItem : public engine::Component {
public:
    void OnClickEmblem();
    void SetStripe(bool isOdd);  // lines take turns; the own one has a ground of its own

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

// A footballer of a ranking, of the best eleven, or among the own ones with an award. Each kind has the parts
// that it shows.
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
