#pragma once
#include "engine/ui/Button.h"
#include "game/cards/EmblemView.h"
#include "game/competitions/challenge/ChallengeHeader.h"
#include "game/competitions/challenge/ChallengeResultBonusBadgeView.h"
#include "game/competitions/challenge/ChallengeResultListController.h"
#include "game/competitions/challenge/RewardRow.h"
#include "game/delivery/ChallengeResultDeliveryData.h"
#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/match/hud/MatchResultIconTween.h"
#include "game/match/hud/MatchScoreView.h"
#include "game/match/hud/MatchTeamView.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The result screen of a challenge match. Animates the result, the club's experience, the missions, the
// rewards and the footballers' experience, one after another. The server has already credited all rewards and
// experience.
class ChallengeResultController : public SceneBase {
public:
    static constexpr float AnimationTimeOut = 5;  // in seconds

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnClickOkButton();

    // Returns the experience earned in a match: `baseExp`, multiplied by a factor for a win, draw or defeat.
    static int CorrectExpPointFromMatchResult(int baseExp, ResultType result);

private:
    using Reply = ChallengeModeMessageController::UserReply;

    void ShowMatch();
    void ShowExp();
    void ShowMissions(const Reply& reply);
    List<RewardMasterData> RewardsToShow(const Reply& reply) const;
    bool IsFirstClear(const Reply& reply) const;
    bool IsSpecial() const { return DeliverydData->StageId >= SpecialStageBaseId; }
    bool IsNormal() const { return match.Rank == static_cast<int>(ServerDifficulty::Normal); }
    engine::Routine UpdataAnimation();  // plays all animations
    engine::Routine FadeInRewards();

    engine::Ptr<engine::SceneObject> UpperBlock, LeftBlock, RightBlock;
    engine::Ptr<MatchScoreView> ScoreView;
    engine::Ptr<MatchTeamView> TeamView;
    engine::Ptr<ChallengeHeader> Header;
    engine::Ptr<engine::Text> StageNameText, MatchNameText, ClubName, RewardTitleText;
    engine::Ptr<ChallengeResultBonusBadgeView> BadgeView;
    engine::Ptr<engine::SceneObject> BonusView;
    engine::Ptr<RewardRow> Rewards;
    engine::Ptr<ChallengeResulteExpView> ClubExpView;
    engine::Ptr<game::MatchResultIconTween> MatchResultIconTween;
    engine::Ptr<ChallengeResultListController> FootballerExpListController;
    engine::Ptr<EmblemView> HomeEmblemView, AwayEmblemView;
    engine::Ptr<engine::Button> OkButton;

    std::shared_ptr<ChallengeResultDeliveryData> DeliverydData;  // the result of the match
    ChallengeMatchMaster match;
    RewardRow::Cells rewardCells;

    BOOST_DESCRIBE_CLASS(ChallengeResultController, (SceneBase), (OnClickOkButton), (),
                         (UpperBlock, LeftBlock, RightBlock, ScoreView, TeamView, Header, StageNameText,
                          MatchNameText, ClubName, RewardTitleText, BadgeView, BonusView, Rewards,
                          ClubExpView, MatchResultIconTween, FootballerExpListController, HomeEmblemView,
                          AwayEmblemView, OkButton))
};

}  // namespace game
