#pragma once
#include <vector>

#include "game/tutorial/TutorialAttention.h"

namespace game {

// Dims the screen but for a rectangle around what a page of a tutorial speaks of, and points at it.
class TutorialMaskController : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using Anchors = std::vector<engine::Ptr<TutorialAttention>>;

    struct Area {
        glm::vec2 min{0}, max{0};  // relative to this object
        bool Meets(const Area& other) const {
            return min.x < other.max.x && other.min.x < max.x && min.y < other.max.y && other.min.y < max.y;
        }
    };

    void SetTutorialAnchors(Anchors anchors) { TutorialAnchors = std::move(anchors); }
    Area AreaOf(int index) const;   // what that page lights; nothing on a screen without anchors
    bool IsThere(int index) const;  // false: what the page speaks of isn't on the screen now

    void MaskChange(int index);
    // Brings the finger to the page's point, or sends it again and again from one point to the other. False:
    // the page has none.
    bool PlaceFinger(int index, const ObjectPtr& finger) const;

private:
    const TutorialAttention* AttentionOf(int index) const;
    static void MoveFinger(const ObjectPtr& finger, glm::vec3 from, glm::vec3 to);

    ObjectPtr Mask;  // the rectangle that is seen: what dims the screen lies around it
    ObjectPtr FrameObject;
    Anchors TutorialAnchors;

    BOOST_DESCRIBE_CLASS(TutorialMaskController, (engine::Component), (), (), (Mask, FrameObject))
};

}  // namespace game
