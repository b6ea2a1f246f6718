#pragma once
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/competitions/ChampionshipFixturesItem.h"
#include "game/competitions/ChampionshipFixturesTournamentController.h"
#include "game/ui/lists/RowListSet.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// A heading in the fixture list: the date of the matches below it.
class ChampionshipFixturesDateItem : public engine::Component {
public:
    void Initialize(const DateTime& date, bool isCurrent);  // isCurrent: the club's next match is on this day

private:
    engine::Ptr<engine::Text> DateText;
    engine::Ptr<engine::Image> Tag;

    BOOST_DESCRIBE_CLASS(ChampionshipFixturesDateItem, (engine::Component), (), (), (DateText, Tag))
};

// Lists the club's matches of a season by date. The second tab shows the season's tournament bracket.
class ChampionshipFixturesController : public SceneBase {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    enum class CategorySelectionType { Fixture, Tournament };

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnClickButton(int num);
    void OnClickToggle(engine::Ptr<SwitchSet> switchset);

private:
    using Matches = ChampionshipFixtureApiHelper::Rows;

    // Fetch the season and the club's matches. Return false if a request has failed.
    engine::Task<bool> SetUp();
    engine::Task<bool> FetchMatches();

    Matches::const_iterator NextMatch() const;
    std::optional<DateTime> NextKickOff() const;
    void CreateList();
    void ScrollToCurrentMatch();
    bool IsFixtureListReady() const;
    bool HasBracket() const;
    void UpdateTournamentTab();
    engine::Routine SetTournament();  // fetches and shows the bracket

    engine::Ptr<RowListSet> List;
    ObjectPtr UpperBlock, BottomBlock, FixturesObject, TournamentObject, NoTournamentObject, SeasonObject;
    engine::Ptr<ChampionshipBadgeImageHelper> FixturesBadgeImage;
    engine::Ptr<engine::Text> FixturesNameText;
    engine::Ptr<ChampionshipFixturesTournamentController> TournamentController;

    std::shared_ptr<ChampionshipSeason> CSSeasonData;
    std::shared_ptr<ChampionshipUser> CSMyUserData;  // null if the club doesn't take part in the season
    Matches MatchItemDataList;
    std::vector<engine::Ptr<ChampionshipFixturesItem>> FixtureItemComponentList;
    bool FirstChange = true;        // false once the tournament bracket has been requested from the server
    bool IsDispTournament = false;  // true if the first round has been played

    BOOST_DESCRIBE_CLASS(ChampionshipFixturesController, (SceneBase), (OnClickButton, OnClickToggle), (),
                         (List, UpperBlock, BottomBlock, FixturesObject, TournamentObject, NoTournamentObject,
                          SeasonObject, FixturesBadgeImage, FixturesNameText, TournamentController))
};

}  // namespace game
