#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// A cell of the match plan. It displays which footballers may be substituted in a phase of the match (all,
// forwards, midfielders or defenders), or the tactics from that phase on.
class StrategyCell : public engine::Component {
public:
    static constexpr int Positions = 4, Tactics = 5;  // number of selectable positions and tactics

    // Displays which footballers may be substituted. 0: all, 1: forwards, 2: midfielders, 3: defenders.
    void UpdatePositionData(int position);
    // Displays the tactics. 0: no change, 1: most defensive, …, 5: most attacking.
    void UpdateTacticsData(int tactics);

    static std::string PositionText(int position);
    static engine::Color TacticsColor(int tactics);

private:
    engine::Ptr<engine::Text> Label;
    engine::Ptr<engine::SceneObject> Arrows;
    std::vector<engine::Ptr<engine::Image>> TacticsImages;

    BOOST_DESCRIBE_CLASS(StrategyCell, (engine::Component), (), (), (Label, Arrows, TacticsImages))
};

}  // namespace game
