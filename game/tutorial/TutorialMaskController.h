#pragma once
#include <vector>

#include "game/tutorial/TutorialAttention.h"

namespace game {

// Highlights the control that a tutorial page explains, by dimming the rest of the screen, and points a
// finger at it.
class TutorialMaskController : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using Anchors = std::vector<engine::Ptr<TutorialAttention>>;

    struct Area {
        glm::vec2 min{0}, max{0};  // relative to this object
        bool Intersects(const Area& other) const {
            return min.x < other.max.x && other.min.x < max.x && min.y < other.max.y && other.min.y < max.y;
        }
    };

    void SetTutorialAnchors(Anchors anchors) { TutorialAnchors = std::move(anchors); }
    Area AreaOf(int index) const;           // highlighted area; empty if the screen has no anchors
    bool IsTargetVisible(int index) const;  // returns true if the explained control is visible

    void MaskChange(int index);
    // Moves the finger to the page's target or, if there are two, repeatedly from one to the other. Returns
    // false if the page has no target.
    bool PlaceFinger(int index, const ObjectPtr& finger) const;

private:
    const TutorialAttention* AttentionOf(int index) const;
    static void MoveFinger(const ObjectPtr& finger, glm::vec3 from, glm::vec3 to);

    ObjectPtr Mask;  // the highlighted rectangle, surrounded by the images that dim the screen
    ObjectPtr FrameObject;
    Anchors TutorialAnchors;

    BOOST_DESCRIBE_CLASS(TutorialMaskController, (engine::Component), (), (), (Mask, FrameObject))
};

}  // namespace game
