/*
 * Calculates world matrices and UI rectangles lazily. Setters store a value and mark the object
 * and its descendants dirty; getters that need the result first run pending layouts, then let
 * UpdateCache recalculate dirty ancestors before the object itself. The layouts come first because
 * they may change the positions and sizes that the cache is built from. World rotation and scale
 * aren't cached but multiplied up the chain of parents on each call.
 */
#include "engine/core/Transform.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

#include "engine/core/SceneObject.h"

namespace engine {

// Applies the rotation about the Z axis first, then X, then Y.
glm::quat FromEulerAngles(glm::vec3 degrees) {
    glm::vec3 r = glm::radians(degrees);
    return glm::angleAxis(r.y, glm::vec3(0, 1, 0)) * glm::angleAxis(r.x, glm::vec3(1, 0, 0)) *
           glm::angleAxis(r.z, glm::vec3(0, 0, 1));
}

// The result is the same rotation, but not always the angles that were set: x is limited to the
// range of asin, -90 to 90, so (120, 0, 0) comes back as (60, 180, 180).
glm::vec3 ToEulerAngles(glm::quat rotation) {
    // Solves the matrix that FromEulerAngles produces for the three angles.
    glm::mat3 m = glm::mat3_cast(rotation);  // m[column][row]
    // The third column is (sin y * cos x, -sin x, cos y * cos x). Rounding can push the value
    // slightly past 1, for which asin would return NaN.
    float sinX = std::clamp(-m[2][1], -1.0f, 1.0f);
    glm::vec3 radians;
    radians.x = std::asin(sinX);
    if (std::abs(sinX) < 0.99999f) {
        // cos x is a positive factor of both arguments, so it doesn't affect the angle.
        radians.y = std::atan2(m[2][0], m[2][2]);
        radians.z = std::atan2(m[0][1], m[1][1]);
    } else {
        // Gimbal lock: the other two rotations have the same axis, so one of them can replace both.
        radians.y = std::atan2(-m[0][2], m[0][0]);
        // At x = 90, only y - z matters: y = 50 and z = 20 come back as y = 30 and z = 0.
        radians.z = 0;
    }

    glm::vec3 degrees = glm::degrees(radians);
    for (int i = 0; i < 3; ++i)
        if (degrees[i] < 0) degrees[i] += 360;
    return degrees;
}

const Transform* Transform::ParentTransform() const {
    SceneObject* parent = object.Parent().Raw();
    return parent ? &parent->transform : nullptr;
}

const Transform* Transform::ParentRect() const {
    const Transform* parent = ParentTransform();
    return parent && parent->isRect ? parent : nullptr;
}

void Transform::MarkChanged() {
    // If this object is already dirty, so are its descendants.
    if (isDirty) return;
    isDirty = true;
    // Further changes don't raise the version until UpdateCache has run, so a cache that stores
    // the version must also read the new values.
    ++version;
    for (const auto& child : object.Children()) child->transform.MarkChanged();
}

// Reports this object if it controls a layout, otherwise its parent if that does. onLayoutChanged
// isn't checked for null, so it must be set before a controller is counted.
void Transform::InvalidateLayout() {
    if (layoutControllerCount)
        onLayoutChanged(object);
    else if (SceneObject* parent = object.Parent().Raw(); parent && parent->transform.layoutControllerCount)
        onLayoutChanged(*parent);
}

void Transform::MarkResized() {
    MarkChanged();
    InvalidateLayout();
    // MarkChanged has already dealt with the matrices of all descendants. This loop looks for
    // layouts affected by the new size, and stops at children whose anchors coincide, because they
    // keep their size.
    for (const auto& child : object.Children()) {
        Transform& t = child->transform;
        const bool isStretched = t.isRect && t.anchorMin != t.anchorMax;
        if (isStretched)
            t.MarkResized();
        else if (t.layoutControllerCount)
            t.InvalidateLayout();  // the child's layout may depend on the size of its parent
    }
}

void Transform::MarkChildrenChanged() {
    ++treeVersion;
    if (layoutControllerCount) onLayoutChanged(object);
}

// Returns the distance between the anchors along both axes.
glm::vec2 Transform::AnchorDistance() const {
    const Transform* parent = ParentRect();
    if (!parent) return glm::vec2(0);
    // Size() would also run pending layouts, which must not start in the middle of a recalculation
    // or a setter.
    parent->UpdateCache();
    // A parent 200 wide with anchors at 0.25 and 0.75 gives 100. If the anchors coincide, the
    // result is 0 and sizeDelta is the whole size.
    return parent->size * (anchorMax - anchorMin);
}

// Returns the origin of AnchoredPosition, as an offset from the parent's pivot.
glm::vec2 Transform::AnchorOrigin() const {
    const Transform* parent = ParentRect();
    if (!parent) return glm::vec2(0);
    parent->UpdateCache();
    // Goes from the parent's pivot to its lower left corner, then to the point between the anchors
    // that this pivot selects. With a parent 200 wide, its pivot at 0.5, anchors at 0.25 and 0.75
    // and this pivot at 0: -100 + 200 * 0.25 = -50.
    return -parent->pivot * parent->size + parent->size * (anchorMin + (anchorMax - anchorMin) * pivot);
}

void Transform::UpdateCache() const {
    if (!isDirty) return;
    const Transform* parent = ParentTransform();
    // The parent's size and matrix are used below. This also ensures that a clean object has only
    // clean ancestors, which the early return in MarkChanged relies on.
    if (parent) parent->UpdateCache();

    if (isRect) {
        size = AnchorDistance() + sizeDelta;
        localPosition = glm::vec3(AnchorOrigin() + anchoredPosition, localPosition.z);
    }

    glm::mat3 axes = glm::mat3_cast(localRotation);
    // Scaling the columns of the rotation gives translation * rotation * scale without multiplying
    // matrices.
    glm::mat4 localMatrix(glm::vec4(axes[0] * localScale.x, 0), glm::vec4(axes[1] * localScale.y, 0),
                          glm::vec4(axes[2] * localScale.z, 0), glm::vec4(localPosition, 1));
    worldMatrix = parent ? parent->worldMatrix * localMatrix : localMatrix;
    isDirty = false;
}

glm::vec3 Transform::LocalPosition() const {
    UpdateLayout();
    UpdateCache();
    return localPosition;
}

void Transform::SetLocalPosition(glm::vec3 position) {
    // UpdateCache derives x and y from anchoredPosition, so a position stored only in
    // localPosition would be overwritten.
    if (isRect) anchoredPosition = glm::vec2(position) - AnchorOrigin();
    localPosition = position;
    MarkChanged();
}

void Transform::SetLocalRotation(glm::quat rotation) {
    localRotation = rotation;
    MarkChanged();
}

glm::vec3 Transform::LocalEulerAngles() const { return ToEulerAngles(localRotation); }
void Transform::SetLocalEulerAngles(glm::vec3 degrees) { SetLocalRotation(FromEulerAngles(degrees)); }

void Transform::SetLocalScale(glm::vec3 scale) {
    if (localScale == scale) return;
    localScale = scale;
    MarkChanged();
}

// Returns a reference to the cache; copy the matrix to keep its value beyond later changes.
const glm::mat4& Transform::WorldMatrix() const {
    UpdateLayout();
    UpdateCache();
    return worldMatrix;
}

// Requires a scale other than 0 on every axis, here and in all ancestors, because the matrix has
// no inverse otherwise.
glm::vec3 Transform::ToLocal(glm::vec3 world) const {
    return glm::inverse(WorldMatrix()) * glm::vec4(world, 1);
}

glm::vec3 Transform::Position() const { return WorldMatrix()[3]; }

void Transform::SetPosition(glm::vec3 position) {
    const Transform* parent = ParentTransform();
    SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

glm::quat Transform::Rotation() const {
    const Transform* parent = ParentTransform();
    // The columns of the world matrix also contain the scale, so the rotation is built from the
    // quaternions instead.
    return parent ? parent->Rotation() * localRotation : localRotation;
}

void Transform::SetRotation(glm::quat rotation) {
    const Transform* parent = ParentTransform();
    SetLocalRotation(parent ? glm::inverse(parent->Rotation()) * rotation : rotation);
}

glm::vec3 Transform::EulerAngles() const { return ToEulerAngles(Rotation()); }
void Transform::SetEulerAngles(glm::vec3 degrees) { SetRotation(FromEulerAngles(degrees)); }

// Multiplies axis by axis and ignores rotations: a parent scale of (2, 1, 1) doubles x even for a
// child turned by 90 degrees about Z.
glm::vec3 Transform::WorldScale() const {
    const Transform* parent = ParentTransform();
    return parent ? parent->WorldScale() * localScale : localScale;
}

void Transform::LookAt(glm::vec3 target, glm::vec3 up) {
    auto isZero = [](glm::vec3 vector) { return glm::dot(vector, vector) < 1e-12f; };
    glm::vec3 forward = target - Position();
    // A target at the object's own position gives no direction, and normalizing a zero vector
    // would give NaN, so the rotation stays as it is.
    if (isZero(forward)) return;

    forward = glm::normalize(forward);
    glm::vec3 right = glm::cross(up, forward);
    if (isZero(right)) right = glm::vec3(1, 0, 0);  // `up` is parallel to `forward`
    right = glm::normalize(right);
    // The columns are the object's X, Y and Z axes. Y is calculated again because `up` needn't be
    // perpendicular to `forward`.
    SetRotation(glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward)));
}

void Transform::MakeRect() {
    if (isRect) return;
    isRect = true;
    // From now on, x and y of the local position follow from the anchors, which replaces values
    // set earlier.
    MarkResized();
}

void Transform::SetAnchors(glm::vec2 min, glm::vec2 max) {
    if (anchorMin == min && anchorMax == max) return;
    anchorMin = min;
    anchorMax = max;
    MarkResized();
}

void Transform::SetPivot(glm::vec2 value) {
    if (pivot == value) return;
    pivot = value;
    MarkChanged();
}

glm::vec2 Transform::AnchoredPosition() const {
    UpdateLayout();
    return anchoredPosition;
}

void Transform::SetAnchoredPosition(glm::vec2 position) {
    if (anchoredPosition == position) return;
    anchoredPosition = position;
    MarkChanged();
}

glm::vec2 Transform::SizeDelta() const {
    UpdateLayout();
    return sizeDelta;
}

void Transform::SetSizeDelta(glm::vec2 value) {
    if (sizeDelta == value) return;
    sizeDelta = value;
    MarkResized();
}

// The anchor distance still counts afterwards: size 120 with anchors 100 apart stores 20, and if
// the parent's growth moves them 200 apart, the size becomes 220.
void Transform::SetSize(glm::vec2 value) { SetSizeDelta(value - AnchorDistance()); }

glm::vec2 Transform::Size() const {
    UpdateLayout();
    UpdateCache();
    return size;
}

std::array<glm::vec3, 4> Transform::WorldCorners() const {
    glm::vec2 min = RectMin(), max = RectMax();
    return {ToWorld({min.x, min.y, 0}), ToWorld({min.x, max.y, 0}), ToWorld({max.x, max.y, 0}),
            ToWorld({max.x, min.y, 0})};
}

// Copies the stored values without running pending layouts. The parent, the cache and the number
// of layout controllers remain this object's own.
void Transform::CopyFrom(const Transform& other) {
    localPosition = other.localPosition;
    localRotation = other.localRotation;
    localScale = other.localScale;
    isRect = other.isRect;
    anchorMin = other.anchorMin;
    anchorMax = other.anchorMax;
    pivot = other.pivot;
    anchoredPosition = other.anchoredPosition;
    sizeDelta = other.sizeDelta;
    MarkResized();
}

}  // namespace engine
