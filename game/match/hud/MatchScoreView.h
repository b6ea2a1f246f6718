#pragma once
#include "engine/ui/Text.h"

namespace game {

// Shows the score. The higher number is highlighted.
class MatchScoreView : public engine::Component {
public:
    void Initialze(int homeScore, int awayScore);  // left and right
    void UpdateTextColor(bool isHome);             // highlights the side that has just scored instead

private:
    engine::Ptr<engine::Text> ScoreBaseText, HomeScoreText, AwayScoreText;

    BOOST_DESCRIBE_CLASS(MatchScoreView, (engine::Component), (), (),
                         (ScoreBaseText, HomeScoreText, AwayScoreText))
};

}  // namespace game
