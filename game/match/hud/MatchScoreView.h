#pragma once
#include "engine/ui/Text.h"

namespace game {

// Shows the score of a match. The higher number is highlighted.
class MatchScoreView : public engine::Component {
public:
    void Initialze(int leftScore, int rightScore);
    void UpdateTextColor(bool isHome);  // highlights the left number (true) or the right one (false)

private:
    engine::Ptr<engine::Text> ScoreBaseText;  // the separator between the numbers
    engine::Ptr<engine::Text> HomeScoreText, AwayScoreText;

    BOOST_DESCRIBE_CLASS(MatchScoreView, (engine::Component), (), (),
                         (ScoreBaseText, HomeScoreText, AwayScoreText))
};

}  // namespace game
