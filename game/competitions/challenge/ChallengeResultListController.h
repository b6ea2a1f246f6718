#pragma once
#include <vector>

#include "game/competitions/challenge/ChallengeResulteExpView.h"
#include "game/net/MatchCommonData.h"
#include "game/net/club/UserFootballer.h"
#include "game/ui/lists/RowListSet.h"

namespace game {

// A footballer who has played, with the experience that he gets for it.
class ChallengeResultListItem : public engine::Component {
public:
    void Initialize(const UserFootballer& footballer, bool isOdd);
    const engine::Ptr<ChallengeResulteExpView>& Exp() const { return ExpView; }

private:
    engine::Ptr<engine::Text> NameText, PositionText;
    engine::Ptr<engine::SceneObject> Ground;  // of every other row
    engine::Ptr<ChallengeResulteExpView> ExpView;

    BOOST_DESCRIBE_CLASS(ChallengeResultListItem, (engine::Component), (), (),
                         (NameText, PositionText, Ground, ExpView))
};

// The footballers of the match and how they grow: first those who reach a new level, one after the other,
// then all others together.
class ChallengeResultListController : public engine::Component {
public:
    using Players = List<MatchApiReceiveData::UserFootballeGameResult>;

    void SetUp(const List<UserFootballer>& before, const Players& players, int addExp);
    engine::Routine StartLevelUpAnimation();

    // Who took part, of those footballers: first who began, then the substitutes; keepers first.
    static List<UserFootballer> Played(const List<UserFootballer>& before, const Players& players);

private:
    engine::Ptr<RowListSet> Rows;
    std::vector<engine::Ptr<ChallengeResulteExpView>> views;
    int AddExp = 0;

    BOOST_DESCRIBE_CLASS(ChallengeResultListController, (engine::Component), (), (), (Rows))
};

}  // namespace game
