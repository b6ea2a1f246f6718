#pragma once
#include "engine/anim/ClipPlayer.h"
#include "game/match/hud/MatchScoreView.h"
#include "game/match/hud/MatchTeamView.h"

namespace game {

// The transition between two highlights: the goal animation with the new score, or a short fade to black.
class MatchHighlightIntervalAnimationView : public engine::Component {
public:
    engine::Ptr<MatchTeamView> TeamView;
    // Shows the goal animation. The player's team is always on the home side of the panel. Only its own goals
    // are celebrated with rays, confetti and a golden band.
    void Play(int homeScore, int awayScore, bool hasHomeScored);
    engine::Routine FadeOut();
    void FadeIn();
    void Close();  // hides the goal animation immediately

    bool IsGoal = false;  // true after a goal; the goal animation then replaces the fade to black

    void OnFrame() override;

private:
    engine::Ptr<MatchScoreView> ScoreView;
    engine::Ptr<engine::ClipPlayer> GoalAnimation;
    engine::Ptr<engine::SceneObject> Celebration;
    engine::Ptr<engine::Image> Band;
    engine::Ptr<engine::Text> Letters;
    float FadeTime = 0.25f;
    bool isFadedOut = false;

    BOOST_DESCRIBE_CLASS(MatchHighlightIntervalAnimationView, (engine::Component), (TeamView), (),
                         (ScoreView, GoalAnimation, Celebration, Band, Letters, FadeTime))
};

}  // namespace game
