#pragma once
#include <vector>

#include "game/competitions/challenge/ChallengeResulteExpView.h"
#include "game/net/MatchCommonData.h"
#include "game/net/club/UserFootballer.h"
#include "game/ui/lists/RowListSet.h"

namespace game {

// A row that shows a footballer who played in the match, and the experience that he has gained.
class ChallengeResultListItem : public engine::Component {
public:
    void Initialize(const UserFootballer& footballer, bool isOdd);
    const engine::Ptr<ChallengeResulteExpView>& Exp() const { return ExpView; }

private:
    engine::Ptr<engine::Text> NameText, PositionText;
    engine::Ptr<engine::SceneObject> Ground;  // background, visible in every other row
    engine::Ptr<ChallengeResulteExpView> ExpView;

    BOOST_DESCRIBE_CLASS(ChallengeResultListItem, (engine::Component), (), (),
                         (NameText, PositionText, Ground, ExpView))
};

// The list of footballers who played in the match. Animates their experience gains: first the footballers who
// reach a new level, one by one, then all others at once.
class ChallengeResultListController : public engine::Component {
public:
    using FootballerResults = List<MatchApiReceiveData::UserFootballeGameResult>;

    // Lists the footballers who played in the match. `footballersBefore` contains the club's footballers as
    // they were before the match. `addExp` is the experience that each participant gains.
    void SetUp(const List<UserFootballer>& footballersBefore, const FootballerResults& players, int addExp);
    engine::Routine StartLevelUpAnimation();

    // Returns the footballers who played in the match: the starting eleven, then the substitutes, both sorted
    // by position from goalkeeper to forward.
    static List<UserFootballer> FindParticipants(const List<UserFootballer>& footballersBefore,
                                                 const FootballerResults& players);

private:
    engine::Ptr<RowListSet> Rows;
    std::vector<engine::Ptr<ChallengeResulteExpView>> expViews;
    int AddExp = 0;

    BOOST_DESCRIBE_CLASS(ChallengeResultListController, (engine::Component), (), (), (Rows))
};

}  // namespace game
