#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/competitions/ChampionshipMatchFixtureItemData.h"
#include "game/competitions/HomeMatchPanel.h"
#include "game/match/hud/MatchResultIconTween.h"
#include "game/match/hud/MatchScoreView.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The championship screen: the current season, the club's next and last match, and buttons for fixtures,
// standings and squad. Players who haven't joined the season are asked to do so first. A dialog shows the
// cash earned in recent matches.
class ChampionshipSceneController : public SceneBase {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using MatchRow = std::optional<ChampionshipMatchFixtureItemData>;
    enum class Emblems { NextHome, NextAway, LastHome, LastAway };

    static inline int SettingTimeLimit = 10;  // squad selection closes this many minutes before kick-off

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnClickInfoButton();
    void OnClickFixturesButton();
    void OnClickStandingsButton();
    void OnClickViewMatchOrSquadButton();
    void OnClickReplayButton();
    void OnClickReviewButton();
    void OnClickEmblem(int emblem);

private:
    engine::Task<bool> JoinSeason();
    std::optional<std::string> ObstacleToJoining() const;
    engine::Task<bool> SendEntry();

    // Shows the season and the club's results, and then its next and last match.
    engine::Routine SetSeasonData();
    void SetChampionshipStateTexts();
    void ShowGroupResults();
    engine::Routine ShowTournamentProgress();
    engine::Routine ShowNextMatch();
    engine::Routine SetLastMatchData();  // finds and shows the club's last match
    engine::Task<MatchRow> FindLastMatch();
    engine::Task<MatchRow> FindLastMatchOfPreviousSeason();
    engine::Routine SetupMatchReward();  // shows the cash earned in recent matches

    ChampionshipClub& ClubOf(Emblems emblem) { return clubs[static_cast<std::size_t>(emblem)]; }

    engine::SpriteRef BackImage;
    ObjectPtr LeftBlock, RightBlock;
    engine::Ptr<ChampionshipBadgeImageHelper> BadgeImage;
    engine::Ptr<engine::Text> SeasonTitleText, DivisionText, NoTournamentText;
    ObjectPtr GroupStateObj, GroupRankObj, TournamentStateObj;
    engine::Ptr<engine::Text> GroupStateText, GroupRankNumText, GroupWinNumText, GroupDrawNumText,
        GroupLoseNumText;
    engine::Ptr<engine::Text> TournamentStateText, TournamentNowText, TournamentRankText;
    engine::Ptr<HomeMatchPanel> NextMatchPanel;
    ObjectPtr LastContentObj, LastNoMatchObj, LastMatchReviewButtonsObject;
    engine::Ptr<engine::Text> LastHomeTeamNameText, LastAwayTeamNameText;
    engine::Ptr<MatchScoreView> LastScore;
    engine::Ptr<EmblemView> LastHomeTeamEmblem, LastAwayTeamEmblem;
    engine::Ptr<MatchResultIconTween> LastResult;

    std::shared_ptr<ChampionshipSeason> CSSeasonData;  // the current season
    List<ChampionshipUser> CSUserList = Empty;     // the club's entries, one for each season it has joined
    std::shared_ptr<ChampionshipUser> CSUserData;  // the club's entry for the current season
    std::shared_ptr<ChampionshipMatchLists> matchLists;
    std::string NextMatchTime;  // kick-off in server time
    ChampionshipClub clubs[4];  // clubs of the next and the last match, indexed by Emblems
    MatchRow lastMatch;

    BOOST_DESCRIBE_CLASS(
        ChampionshipSceneController, (SceneBase),
        (OnClickInfoButton, OnClickFixturesButton, OnClickStandingsButton, OnClickViewMatchOrSquadButton,
         OnClickReplayButton, OnClickReviewButton, OnClickEmblem),
        (),
        (BackImage, LeftBlock, RightBlock, BadgeImage, SeasonTitleText, DivisionText, NoTournamentText,
         GroupStateObj, GroupRankObj, TournamentStateObj, GroupStateText, GroupRankNumText, GroupWinNumText,
         GroupDrawNumText, GroupLoseNumText, TournamentStateText, TournamentNowText, TournamentRankText,
         NextMatchPanel, LastContentObj, LastNoMatchObj, LastMatchReviewButtonsObject, LastHomeTeamNameText,
         LastAwayTeamNameText, LastScore, LastHomeTeamEmblem, LastAwayTeamEmblem, LastResult))
};

}  // namespace game
