#pragma once
#include "engine/anim/ClipPlayer.h"
#include "game/match/hud/MatchScoreView.h"
#include "game/match/hud/MatchTeamView.h"

namespace game {

// What joins one highlight to the next: the word for a goal with the new score, or a short night.
class MatchHighlightIntervalAnimationView : public engine::Component {
public:
    engine::Ptr<MatchTeamView> TeamView;
    void Play(int homeScore, int awayScore, bool isHomeScoreUpdate);
    engine::Routine FadeOut();
    void FadeIn();
    void Close();  // the word, at once

    bool IsGoal = false;  // in the highlight that plays: the word leads on, no night

    void OnFrame() override;

private:
    engine::Ptr<MatchScoreView> ScoreView;
    engine::Ptr<engine::ClipPlayer> GoalAnimation;
    float FadeTime = 0.25f;
    bool isDark = false;

    BOOST_DESCRIBE_CLASS(MatchHighlightIntervalAnimationView, (engine::Component), (TeamView), (),
                         (ScoreView, GoalAnimation, FadeTime))
};

}  // namespace game
