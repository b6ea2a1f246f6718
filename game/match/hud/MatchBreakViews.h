#pragma once
#include "game/match/hud/MatchResultIconTween.h"
#include "game/match/hud/MatchScoreView.h"
#include "game/match/hud/MatchTeamView.h"

namespace game {

// Half-time panel: score, possession and number of skills used.
class MatchHalfTimeView : public engine::Component {
public:
    static constexpr int BaseDominationRate = 100;

    engine::Ptr<MatchTeamView> TeamView;
    // `home` refers to the left club. `homeDomination` is its possession, in percent.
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

// Full-time panel: the result (win, loss or draw) and the score.
class MatchFinishView : public engine::Component {
public:
    engine::Ptr<MatchTeamView> TeamView;
    engine::Ptr<MatchResultIconTween> Result;
    void Initialze(int homeScore, int awayScore, ResultType resultType);

private:
    engine::Ptr<engine::SceneObject> ResultRays;  // light rays behind the result, shown only after a win
    engine::Ptr<MatchScoreView> ScoreView;

    BOOST_DESCRIBE_CLASS(MatchFinishView, (engine::Component), (TeamView, Result), (),
                         (ResultRays, ScoreView))
};

}  // namespace game
