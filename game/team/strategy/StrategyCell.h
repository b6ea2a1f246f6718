#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// A moment of the match in its plan: who then makes way for a substitute, or how the team plays from then on.
class StrategyCell : public engine::Component {
public:
    static constexpr int Positions = 4,
                         Tactics = 5;  // all, forwards, midfield, defence; from defence to attack

    void UpdatePositionData(int position);
    void UpdateTacticsData(int tactics);  // 0: as before

    static std::string PositionText(int position);
    static engine::Color TacticsColor(int tactics);

private:
    engine::Ptr<engine::Text> Label;
    engine::Ptr<engine::SceneObject> Arrows;
    std::vector<engine::Ptr<engine::Image>> TacticsImages;

    BOOST_DESCRIBE_CLASS(StrategyCell, (engine::Component), (), (), (Label, Arrows, TacticsImages))
};

}  // namespace game
