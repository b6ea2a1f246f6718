/*
 * Starts the match scene with a delivery object that describes the match. OnStart fetches the team
 * and the challenge data before the base class starts the scene. The button handlers then get a
 * delivery from MakeDelivery, add what their kind of match needs, and pass it to StartMatch. A
 * championship match takes two further requests, one for the seasons and one for the fixtures,
 * before SetMatch can copy a played fixture into the delivery.
 */
#include "engine/core/Register.h"
#include "game/competitions/challenge/ChallengeOpponent.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/net/ChampionshipMessages.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/screens/GameSceneManager.h"

using namespace game;

namespace {

// A test screen with a button for every kind of match. Passes the same data to the match screen as the game's
// own screens do.
class MatchLauncherScreen : public SceneBase {
public:
    engine::Routine OnStart() override {
        co_await TeamManager::Instance()->GetTeamAPI(TeamManager::Side::MyTeam,
                                                     {.type = TeamType::Championship});
        // OnChallenge reads this reply without a check, so it must have arrived before that button
        // is used.
        challengeReply = co_await ChallengeModeMessageController::GetUserApi();
        co_await SceneBase::OnStart();
    }

    // Stays on for every match started afterwards from this component, since MakeDelivery copies
    // the flag and nothing here resets it.
    void OnSkip() { IsSkip = true; }
    void OnNormal() { StartMatch(MakeDelivery(TeamType::Championship)); }
    void OnFriendly(int userID) {
        auto delivery = MakeDelivery(TeamType::Championship);
        delivery->UserID = userID;
        delivery->IsFrendlyMatch = true;
        StartMatch(delivery);
    }
    void OnChallenge(int matchID) {
        // The delivery itself doesn't name the opponent, so Choose must run before the scene
        // changes. If no match has this ID, Choose isn't called and the scene changes all the
        // same.
        for (const auto& match : challengeReply->user_challenge_matches)
            if (match->challenge_match_id == matchID)
                ChallengeOpponent::Choose(challengeReply, match, ClearState::Other);
        StartMatch(MakeDelivery(TeamType::Challenge));
    }
    void OnChampionship(int isHome) { StartRoutine(OpenCompletedMatch(isHome != 0)); }

private:
    std::shared_ptr<MatchDeliveryData> MakeDelivery(TeamType type) const {
        auto delivery = std::make_shared<MatchDeliveryData>();
        delivery->Type = type;
        delivery->IsSkip = IsSkip;
        return delivery;
    }

    static void StartMatch(std::shared_ptr<MatchDeliveryData> delivery) {
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Match, delivery);
    }

    // Opens one of the club's completed championship matches: a home match if `isHome` is true, otherwise an
    // away match.
    engine::Routine OpenCompletedMatch(bool isHome) {
        auto seasons = MessageGetSeasonList::New();
        co_await seasons->Send();
        // Takes the last entry, so the reply must contain at least one. Its season ID selects the
        // fixtures, and its own ID identifies the player's club in them.
        const auto entry = seasons->ReceiveData()->championship_users.back();
        auto fixtures =
            MessageGetGroupMatchList::New({.championship_season_id = entry->championship_season_id});
        co_await fixtures->Send();
        const auto matches = fixtures->ReceiveData()->championship_matches;

        auto delivery = MakeDelivery(TeamType::Championship);
        delivery->ChampionshipType = MatchDeliveryData::ChampionshipMatchType::Group;
        // Must be set before the loop, because SetMatch reads the side from the delivery.
        delivery->IsHome = isHome;
        // The loop doesn't stop at a hit: each further match overwrites the one before, so the
        // last completed one in the list remains. Without a hit, the delivery goes out with no
        // match ID or clubs set here.
        for (const auto& match : matches) {
            const int club = isHome ? match->championship_user_id_home : match->championship_user_id_away;
            const bool isCompleted = match->match_result != 0;
            if (club == entry->id && isCompleted) SetMatch(*delivery, *match);
        }
        StartMatch(delivery);
    }

    static void SetMatch(MatchDeliveryData& delivery, const ChampionshipMatch& match) {
        const bool isHome = delivery.IsHome;
        delivery.MatchID = match.id;

        auto& clubs = delivery.ChampionshipMatchData;
        auto& playerClub = isHome ? clubs.Home : clubs.Away;
        auto& opponentClub = isHome ? clubs.Away : clubs.Home;
        opponentClub.SetUp(nullptr, 3, "Hollow Bay", match.ovr_away);
        // The copy has to come after SetUp and before the lines below, which replace the values
        // that are the player's own. Whatever they don't replace stays equal to the opponent's.
        playerClub = opponentClub;
        playerClub.Name = UserDataManager::Instance()->UserData->name;
        playerClub.EmblemID = 1;
        playerClub.Uniform = UniformDatabase::Get(1);
        playerClub.Over = match.ovr_home;

        constexpr int homeWin = 1, awayWin = 2, draw = 3;
        // Defeat is the default that the next two lines may override. A result of 2 is a win for
        // an away club; for a home club it matches neither check and stays a defeat.
        clubs.ResultType = ResultType::Lose;
        if (match.match_result == draw) clubs.ResultType = ResultType::Draw;
        if (match.match_result == (isHome ? homeWin : awayWin)) clubs.ResultType = ResultType::Win;

        const MatchReviewData homeReview{match.home_result_text_key, match.home_good_text_key,
                                         match.home_bad_text_key, match.home_good_footballer_id,
                                         match.home_bad_footballer_id};
        const MatchReviewData awayReview{match.away_result_text_key, match.away_good_text_key,
                                         match.away_bad_text_key, match.away_good_footballer_id,
                                         match.away_bad_footballer_id};
        // Only the review of the player's own side is passed on, in a copy that the delivery
        // shares ownership of.
        delivery.MatchReviewData = std::make_shared<MatchReviewData>(isHome ? homeReview : awayReview);
    }

    bool IsSkip = false;
    ChallengeOpponent::Reply challengeReply;

    BOOST_DESCRIBE_CLASS(MatchLauncherScreen, (SceneBase),
                         (OnSkip, OnNormal, OnFriendly, OnChallenge, OnChampionship), (), ())
};

}  // namespace

REGISTER_COMPONENT(MatchLauncherScreen)
