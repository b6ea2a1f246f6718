#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// A cell on the match plan screen. Displays either the tactics for a phase of the match, or which footballers
// may be substituted in that phase (for example, only defenders).
class StrategyCell : public engine::Component {
public:
    static constexpr int PositionCount = 4, TacticsCount = 5;  // number of selectable positions and tactics

    // Displays which footballers may be substituted. 0: all, 1: forwards, 2: midfielders, 3: defenders.
    void UpdatePositionData(int position);
    // Displays the tactics. 0: no change, 1: most defensive, …, 5: most attacking.
    void UpdateTacticsData(int tactics);

    static engine::Color TacticsColor(int tactics);

private:
    engine::Ptr<engine::Text> Label;
    // A dark background for coloured contents, some of which hardly stand out from the violet button.
    engine::Ptr<engine::SceneObject> Plate;
    engine::Ptr<engine::SceneObject> Arrows;
    std::vector<engine::Ptr<engine::Image>> TacticsImages;

    BOOST_DESCRIBE_CLASS(StrategyCell, (engine::Component), (), (), (Label, Plate, Arrows, TacticsImages))
};

}  // namespace game
