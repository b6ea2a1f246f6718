#pragma once
#include "engine/ui/Text.h"

namespace game {

// A score of two numbers; the higher one shines.
class MatchScoreView : public engine::Component {
public:
    void Initialze(int homeScore, int awayScore);  // left and right
    void UpdateTextColor(bool isHome);             // the side that has just scored shines instead

private:
    engine::Ptr<engine::Text> ScoreBaseText, HomeScoreText, AwayScoreText;

    BOOST_DESCRIBE_CLASS(MatchScoreView, (engine::Component), (), (),
                         (ScoreBaseText, HomeScoreText, AwayScoreText))
};

}  // namespace game
