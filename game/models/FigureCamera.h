#pragma once
#include "engine/core/Component.h"

namespace game {

// Makes its camera see a figure as large as the panels beside it, on every screen. The figure stands at the
// origin of the object above.
class FigureCamera : public engine::Component {
public:
    void OnFrame() override;
    void OnEnabled() override { OnFrame(); }

private:
    float Height = 1.63f;  // of the world, on a screen of the usual height
    float Bottom = 0.47f;  // what is seen at its lower edge
    float Side = 160;      // how far the figure stands left of the middle, in reference pixels

    BOOST_DESCRIBE_CLASS(FigureCamera, (engine::Component), (), (), (Height, Bottom, Side))
};

}  // namespace game
