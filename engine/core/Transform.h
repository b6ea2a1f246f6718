#pragma once
#include <array>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace engine {

class SceneObject;

// Position, rotation and scale of a scene object, relative to its parent and in world space. The coordinate
// system is left-handed, with Y up and Z forward; angles are in degrees. UI objects also have a rectangle:
// its anchors are fractions of the parent's rectangle, its position and size are in reference pixels, with Y
// up. The world matrix and the layout are updated lazily by the getters.
class Transform {
public:
    explicit Transform(SceneObject& object) : object(object) {}

    glm::vec3 LocalPosition() const;
    void SetLocalPosition(glm::vec3 position);
    glm::quat LocalRotation() const { return localRotation; }
    void SetLocalRotation(glm::quat rotation);
    glm::vec3 LocalEulerAngles() const;
    void SetLocalEulerAngles(glm::vec3 degrees);
    glm::vec3 LocalScale() const { return localScale; }
    void SetLocalScale(glm::vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale(glm::vec3(scale)); }

    glm::vec3 Position() const;
    void SetPosition(glm::vec3 position);
    glm::quat Rotation() const;
    void SetRotation(glm::quat rotation);
    glm::vec3 EulerAngles() const;
    void SetEulerAngles(glm::vec3 degrees);
    glm::vec3 WorldScale() const;
    glm::vec3 Right() const { return Rotation() * glm::vec3(1, 0, 0); }
    glm::vec3 Up() const { return Rotation() * glm::vec3(0, 1, 0); }
    glm::vec3 Forward() const { return Rotation() * glm::vec3(0, 0, 1); }
    void LookAt(glm::vec3 target, glm::vec3 up = {0, 1, 0});

    const glm::mat4& WorldMatrix() const;
    glm::vec3 ToWorld(glm::vec3 local) const { return WorldMatrix() * glm::vec4(local, 1); }
    glm::vec3 ToLocal(glm::vec3 world) const;

    // The rectangle of a UI object. AnchoredPosition is the position of the pivot relative to the anchors.
    // SizeDelta is the size of the rectangle minus the distance between the anchors.
    bool IsRect() const { return isRect; }
    void MakeRect();
    glm::vec2 AnchorMin() const { return anchorMin; }
    glm::vec2 AnchorMax() const { return anchorMax; }
    void SetAnchors(glm::vec2 min, glm::vec2 max);
    glm::vec2 Pivot() const { return pivot; }
    void SetPivot(glm::vec2 value);
    glm::vec2 AnchoredPosition() const;
    void SetAnchoredPosition(glm::vec2 position);
    glm::vec2 SizeDelta() const;
    void SetSizeDelta(glm::vec2 size);
    void SetSize(glm::vec2 size);  // changes SizeDelta so that the rectangle has this size
    glm::vec2 Size() const;
    // Return the lower left and the upper right corner of the rectangle, relative to the pivot.
    glm::vec2 RectMin() const { return -pivot * Size(); }
    glm::vec2 RectMax() const { return (glm::vec2(1) - pivot) * Size(); }
    std::array<glm::vec3, 4> WorldCorners() const;  // bottom left, top left, top right, bottom right

    // Incremented whenever the world matrix or the rectangle may have changed, so caches can detect outdated
    // values.
    unsigned Version() const { return version; }

    void CopyFrom(const Transform& other);
    void MarkChanged();          // call this after changing the position, rotation or scale
    void MarkResized();          // call this after changing the size
    void MarkChildrenChanged();  // call this after adding, removing or reordering children
    void InvalidateLayout();     // call this after changing a component's preferred size

    // Layouts are computed lazily. When an object with a layout or one of its children changes,
    // onLayoutChanged sets isLayoutPending. The next call to a getter then runs updatePendingLayouts.
    int layoutControllerCount = 0;  // number of enabled LayoutController components on this object
    static inline bool isLayoutPending = false;
    static inline void (*onLayoutChanged)(SceneObject& object) = nullptr;
    static inline void (*updatePendingLayouts)() = nullptr;

    // Incremented whenever objects are added, removed or reordered, or UI components are enabled or disabled,
    // so canvases can detect when their cached lists of UI components are outdated.
    static inline unsigned treeVersion = 1;

private:
    void UpdateCache() const;  // recalculates the size, position and world matrix if they are outdated
    void UpdateLayout() const {
        if (isLayoutPending && updatePendingLayouts) updatePendingLayouts();
    }

    // Return null if there is no parent or, for ParentRect, if the parent has no rectangle.
    const Transform* ParentTransform() const;
    const Transform* ParentRect() const;
    glm::vec2 AnchorDistance() const;
    glm::vec2 AnchorOrigin() const;

    SceneObject& object;
    mutable glm::vec3 localPosition{0};  // for rectangles, UpdateCache calculates x and y
    glm::quat localRotation{1, 0, 0, 0};
    glm::vec3 localScale{1};

    bool isRect = false;
    glm::vec2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f}, anchoredPosition{0}, sizeDelta{100};

    mutable bool isDirty = true;
    mutable glm::mat4 worldMatrix{1};
    mutable glm::vec2 size{0};
    unsigned version = 1;
};

glm::quat FromEulerAngles(glm::vec3 degrees);
glm::vec3 ToEulerAngles(glm::quat rotation);

}  // namespace engine
