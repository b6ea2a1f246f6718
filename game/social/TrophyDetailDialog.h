#pragma once
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/social/TrophyView.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/lists/RowListSetPool.h"

namespace game {

// Lists the seasons when a club won a particular trophy.
class TrophyDetailDialog : public ButtonDialog {
public:
    using Trophy = ClubAchievements::Trophy;

    static engine::Ptr<TrophyDetailDialog> GenerateForTrophyDetailList(
        const ClubAchievements::TrophyListItemData& divisionTrophies, Trophy trophy);

protected:
    engine::Routine OnRegisted() override;

private:
    engine::Ptr<engine::Text> LeagueNameText, TrophyCount;
    engine::Ptr<ChampionshipBadgeImageHelper> RankBadge;
    engine::Ptr<TrophyView> TrophyIcon;
    engine::Ptr<RowListSetPool> RowListSetForTrophyDetail;

    std::vector<int> DisplaySeasonNoList;  // season numbers, latest season first

    BOOST_DESCRIBE_CLASS(TrophyDetailDialog, (ButtonDialog), (), (),
                         (LeagueNameText, TrophyCount, RankBadge, TrophyIcon, RowListSetForTrophyDetail))
};

// A row with the name of a season.
class TrophyDetailListItem : public engine::Component {
public:
    void SetupNode(int season);

private:
    engine::Ptr<engine::Text> SeasonNameText;

    BOOST_DESCRIBE_CLASS(TrophyDetailListItem, (engine::Component), (), (), (SeasonNameText))
};

}  // namespace game
