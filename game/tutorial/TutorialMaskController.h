#pragma once
#include <vector>

#include "game/tutorial/TutorialAttention.h"

namespace game {

// Highlights the control that a tutorial page explains by dimming the rest of the screen, and points a finger
// at the control. Pages are identified by their index.
class TutorialMaskController : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using Anchors = std::vector<engine::Ptr<TutorialAttention>>;

    struct Area {
        glm::vec2 min{0}, max{0};  // opposite corners, in the local space of TutorialMaskController
        bool Intersects(const Area& other) const {
            return min.x < other.max.x && other.min.x < max.x && min.y < other.max.y && other.min.y < max.y;
        }
    };

    void SetTutorialAnchors(Anchors anchors) { TutorialAnchors = std::move(anchors); }

    // Returns the highlighted area, which is empty if the screen has no TutorialAttention objects.
    Area AreaOf(int index) const;
    bool IsTargetVisible(int index) const;  // returns false if the control to highlight is hidden

    void MaskChange(int index);  // highlights the control that page `index` explains

    // Points the finger at the highlighted control, or moves it repeatedly between two positions. Returns
    // false if the page has no finger.
    bool PlaceFinger(int index, const ObjectPtr& finger) const;

private:
    const TutorialAttention* AttentionOf(int index) const;
    static void MoveFinger(const ObjectPtr& finger, glm::vec3 from, glm::vec3 to);

    // A transparent rectangle over the highlighted area. Its children dim the rest of the screen.
    ObjectPtr Mask;
    ObjectPtr FrameObject;
    Anchors TutorialAnchors;

    BOOST_DESCRIBE_CLASS(TutorialMaskController, (engine::Component), (), (), (Mask, FrameObject))
};

}  // namespace game
