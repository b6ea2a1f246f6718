#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// A cell of the match plan. It contains the position that is substituted in a phase of the match (all,
// forwards, midfield or defence), or the tactics from that phase on (from defensive to attacking).
class StrategyCell : public engine::Component {
public:
    static constexpr int Positions = 4, Tactics = 5;

    void UpdatePositionData(int position);
    void UpdateTacticsData(int tactics);  // 0 for no change

    static std::string PositionText(int position);
    static engine::Color TacticsColor(int tactics);

private:
    engine::Ptr<engine::Text> Label;
    engine::Ptr<engine::SceneObject> Arrows;
    std::vector<engine::Ptr<engine::Image>> TacticsImages;

    BOOST_DESCRIBE_CLASS(StrategyCell, (engine::Component), (), (), (Label, Arrows, TacticsImages))
};

}  // namespace game
