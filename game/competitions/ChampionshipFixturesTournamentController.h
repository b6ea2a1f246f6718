#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/cards/EmblemView.h"
#include "game/competitions/ChampionshipBracket.h"
#include "game/competitions/ChampionshipClub.h"
#include "game/social/TrophyView.h"

namespace game {

// The name and emblem of a club in the first round of the tournament bracket.
class ChampionshipFixturesClubTag : public engine::Component {
public:
    void SetIcon(const ChampionshipBracket::Club& slot, const ChampionshipClub& club, bool isPlayer,
                 bool isDispDetail);
    void OnClickEmblem() { Club.ShowProfile(); }

private:
    engine::Ptr<engine::Text> ClubNameText;
    engine::Ptr<EmblemView> Emblem;
    engine::Ptr<engine::Image> Frame;
    engine::Ptr<engine::SceneObject> LoseCover;
    ChampionshipClub Club;  // the club whose profile is opened by a tap on the emblem

    BOOST_DESCRIBE_CLASS(ChampionshipFixturesClubTag, (engine::Component), (OnClickEmblem), (),
                         (ClubNameText, Emblem, Frame, LoseCover))
};

// The emblem of the club that won a match in the tournament bracket. Displays a question mark if the winner
// isn't known yet, and nothing if the match never takes place (`isBranchEmpty`).
class ChampionshipFixturesMatchIcon : public engine::Component {
public:
    void SetIcon(const ChampionshipBracket::Club& slot, const ChampionshipClub& club, bool isBranchEmpty);

private:
    engine::Ptr<EmblemView> ClubEmblem;
    engine::Ptr<engine::Image> Frame;
    engine::Ptr<engine::SceneObject> LoseCover, Unknown;

    BOOST_DESCRIBE_CLASS(ChampionshipFixturesMatchIcon, (engine::Component), (), (),
                         (ClubEmblem, Frame, LoseCover, Unknown))
};

// The score of a match in the tournament bracket, with the lines that connect it to both clubs and to the
// winner's next match.
class ChampionshipFixturesTournamentMatchData : public engine::Component {
public:
    void SetMatchData(const ChampionshipBracket::Match& match);

private:
    engine::Ptr<engine::Text> UpperPointText, BottomPointText;
    std::vector<engine::Ptr<engine::Image>> UpperLine, BottomLine, WiningLine;

    BOOST_DESCRIBE_CLASS(ChampionshipFixturesTournamentMatchData, (engine::Component), (), (),
                         (UpperPointText, BottomPointText, UpperLine, BottomLine, WiningLine))
};

// Shows the complete bracket of a tournament.
class ChampionshipFixturesTournamentController : public engine::Component {
public:
    // Shows the bracket. If `isDispDetail` is set, a tap on a club opens its profile.
    engine::Routine SetTournamentResult(List<ChampionshipTournament> matchList,
                                        List<ChampionshipUser> userList, bool isDispDetail);

private:
    void ShowFirstRoundClubs(const ChampionshipBracket& bracket, const List<UserProfile>& profiles,
                             bool isDispDetail);
    void ShowMatches(const ChampionshipBracket& bracket, const List<UserProfile>& profiles);

    std::vector<engine::Ptr<ChampionshipFixturesClubTag>> ClubTags;
    std::vector<engine::Ptr<ChampionshipFixturesMatchIcon>> MatchIcons;
    std::vector<engine::Ptr<ChampionshipFixturesTournamentMatchData>> MatchDatas;
    engine::Ptr<TrophyView> Cup;

    BOOST_DESCRIBE_CLASS(ChampionshipFixturesTournamentController, (engine::Component), (), (),
                         (ClubTags, MatchIcons, MatchDatas, Cup))
};

}  // namespace game
