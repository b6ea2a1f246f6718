#pragma once
#include "engine/ui/Button.h"
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/social/TrophyView.h"
#include "game/ui/widgets/CountBadge.h"

namespace game {

// A row with the trophies that a club has won in one division. Tapping a trophy lists the seasons when the
// club won it.
class TrophyListItem : public engine::Component {
public:
    void SetupNode(const ClubAchievements::TrophyListItemData& trophies);
    void OnClickTrophy(int trophy);  // the parameter is a ClubAchievements::Trophy

private:
    engine::Ptr<ChampionshipBadgeImageHelper> RankBadge;
    engine::Ptr<engine::Text> DivisionText;
    std::vector<engine::Ptr<engine::Button>> Cells;
    std::vector<engine::Ptr<TrophyView>> Trophies;
    std::vector<engine::Ptr<engine::Text>> Labels;
    std::vector<engine::Ptr<CountBadge>> Counts;

    ClubAchievements::TrophyListItemData divisionTrophies;

    BOOST_DESCRIBE_CLASS(TrophyListItem, (engine::Component), (OnClickTrophy), (),
                         (RankBadge, DivisionText, Cells, Trophies, Labels, Counts))
};

// A row with a club's results in one season.
class CSHistoryListItem : public engine::Component {
public:
    void SetupNode(const ChampionshipProfile& season, bool isNewest);

private:
    using TextPtr = engine::Ptr<engine::Text>;

    engine::Ptr<ChampionshipBadgeImageHelper> RankBadge;
    engine::Ptr<TrophyView> GroupTrophyIcon, TournamentTrophyIcon;
    TextPtr SeasonText, GroupRankText, TournamentRankText, GoalScoreText;
    std::vector<TextPtr> CountTexts;  // matches played, won, drawn and lost

    BOOST_DESCRIBE_CLASS(CSHistoryListItem, (engine::Component), (), (),
                         (RankBadge, GroupTrophyIcon, TournamentTrophyIcon, SeasonText, GroupRankText,
                          TournamentRankText, GoalScoreText, CountTexts))
};

}  // namespace game
