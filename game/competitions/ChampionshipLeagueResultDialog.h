#pragma once
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/competitions/ChampionshipGroupTables.h"
#include "game/competitions/ChampionshipStandingsView.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Shows the result of the group stage: the awards of the player's club, the final table and the best eleven.
class ChampionshipLeagueResultDialog : public ButtonDialog {
public:
    // Fetches the group's tables, shows the dialog and waits until it is closed. Returns false if a request
    // failed.
    static engine::Task<bool> Open(std::shared_ptr<ChampionshipSeason> season,
                                   std::shared_ptr<ChampionshipUser> entry);

    void OnTapNavigation();

private:
    using TextPtr = engine::Ptr<engine::Text>;

    void SetUp(const ChampionshipGroupTables& tables);
    void ShowOwnClub(const ChampionshipStandingsClubItemData& club);
    void ShowAwards(std::vector<ChampionshipStandingsFootballerItemData> awardWinners);

    TextPtr SeasonText, StandingNumberText, DescriptionText, AwardNumber;
    engine::Ptr<ChampionshipBadgeImageHelper> FixturesBadgeImage;
    engine::Ptr<ChampionshipStandingsTabs> Tabs;
    engine::Ptr<ChampionshipStandingsView> ResultView, ClubView;
    engine::Ptr<ChampionshipStandingsFootballerView> FootballerView;
    engine::Ptr<ChampionshipStandingsClubItem> MyClubItem;
    ObjectPtr StandingObject, AwardObject;
    engine::Ptr<engine::CanvasGroup> NavigationWindow;  // a hint about the tabs; a tap hides it

    BOOST_DESCRIBE_CLASS(ChampionshipLeagueResultDialog, (ButtonDialog), (OnTapNavigation), (),
                         (SeasonText, StandingNumberText, DescriptionText, AwardNumber, FixturesBadgeImage,
                          Tabs, ResultView, ClubView, FootballerView, MyClubItem, StandingObject, AwardObject,
                          NavigationWindow))
};

}  // namespace game
