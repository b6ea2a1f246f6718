#pragma once
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/competitions/ChampionshipFixturesTournamentController.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// Shows the club's result in the tournament of a season, and the complete bracket on the second tab.
class TournamentResultDialog : public ButtonDialog {
public:
    enum class RankBackType { Champion, Second, Other };
    enum class SelectTabType { TEAM, TOURNAMENT };

    static engine::Ptr<TournamentResultDialog> Generate(std::shared_ptr<ChampionshipUser> csUser,
                                                        EndedDelegate onEnded = nullptr,
                                                        SelectedDelegate onSelected = nullptr);

    void OnCategoryChanged(engine::Ptr<SwitchSet> tabs);

private:
    void SetItem();
    engine::Routine SetTeamResult();  // shows the club's final place
    void ShowPlacing(const std::string& placing, const std::string& description);
    engine::Task<int> GetLastRound();
    engine::Routine SetTournamentResult();  // fetches and shows the bracket

    engine::Ptr<engine::Text> SeasonText, RankText, TeamDescriptionText;
    engine::Ptr<ChampionshipBadgeImageHelper> BadgeImage;
    ObjectPtr TeamResultObject, TournamentResultObject;
    ObjectPtr PlacingObject;                // hidden until the club's cup ranking is known
    ObjectPtr LoadingIndicator;             // shown on the second tab until the bracket appears
    std::vector<ObjectPtr> RankBackObject;  // backgrounds for the club's cup ranking, indexed by RankBackType
    engine::Ptr<EmblemView> Emblem;
    engine::Ptr<TrophyView> Trophy;
    engine::Ptr<ChampionshipFixturesTournamentController> TournamentController;

    std::shared_ptr<ChampionshipUser> CSUserData;  // the club's entry in the season
    bool FirstChange = true;  // false once the tournament bracket has been requested from the server

    BOOST_DESCRIBE_CLASS(TournamentResultDialog, (ButtonDialog), (OnCategoryChanged), (),
                         (SeasonText, RankText, TeamDescriptionText, BadgeImage, TeamResultObject,
                          TournamentResultObject, PlacingObject, RankBackObject, LoadingIndicator, Emblem,
                          Trophy, TournamentController))
};

}  // namespace game
