#pragma once
#include "game/match/hud/MatchResultIconTween.h"
#include "game/match/hud/MatchScoreView.h"
#include "game/match/hud/MatchTeamView.h"

namespace game {

// The panel of the half-time break: score, possession, skills used.
class MatchHalfTimeView : public engine::Component {
public:
    static constexpr int BaseDominationRate = 100;

    engine::Ptr<MatchTeamView> TeamView;
    // Domination in percent of the left side; the other has the rest.
    void ViewUpdate(int homeScore, int awayScore, int homeDomination, int homeSkillCount, int awaySkillCount);

private:
    engine::Ptr<engine::Text> HomeSkillCountText, AwaySkillCountText, HomeDominationRateText,
        AwayDominationRateText;
    engine::Ptr<engine::Image> DominationGauge;
    engine::Ptr<MatchScoreView> ScoreView;

    BOOST_DESCRIBE_CLASS(MatchHalfTimeView, (engine::Component), (TeamView), (),
                         (HomeSkillCountText, AwaySkillCountText, HomeDominationRateText,
                          AwayDominationRateText, DominationGauge, ScoreView))
};

// The panel at full time: one word, and the score.
class MatchFinishView : public engine::Component {
public:
    engine::Ptr<MatchTeamView> TeamView;
    engine::Ptr<MatchResultIconTween> Result;
    void Initialze(int homeScore, int awayScore, ResultType resultType);

private:
    engine::Ptr<engine::SceneObject> ResultRays;  // behind the winner's word
    engine::Ptr<MatchScoreView> ScoreView;

    BOOST_DESCRIBE_CLASS(MatchFinishView, (engine::Component), (TeamView, Result), (),
                         (ResultRays, ScoreView))
};

}  // namespace game
