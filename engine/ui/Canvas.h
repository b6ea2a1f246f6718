#pragma once
#include <boost/describe/enum.hpp>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/SceneObject.h"
#include "engine/core/Screen.h"

namespace engine {

class Camera;
class CanvasDrawList;

// Displays a tree of UI elements: on top of everything, in front of a camera, or as an object in the world.
// By default, the screen measures 1334 x 750 reference pixels, or more in one direction if its aspect ratio
// differs. All elements have world positions, so 3D models can be aligned with them. A nested canvas is drawn
// as a part of the outermost one, unless OwnOrder is set.
class Canvas : public Component {
public:
    enum class Kind { Overlay, Camera, World };
    // How the reference resolution is scaled to a screen with another aspect ratio.
    // Match: to the screen's width if the field Match is 0, to its height if it is 1, or to a mix of both.
    // Expand: to fit into the screen, with additional space on two sides.
    // Shrink: to cover the screen, cropped on two sides.
    enum class ScaleMode { Match, Expand, Shrink };
    static constexpr glm::vec2 ReferenceResolution = Screen::ReferenceSize;

    Canvas();
    ~Canvas() override;

    Kind GetMode() const { return Mode; }
    void SetMode(Kind mode);
    const Ptr<engine::Camera>& GetCamera() const { return Camera; }
    void SetCamera(const Ptr<engine::Camera>& camera);
    void SetPlaneDistance(float distance);  // distance from the camera, in world units
    // Among the canvases of a camera, the one with the highest sorting order is in front. Ties are broken by
    // the smallest plane distance, then in favour of the canvas that was enabled last.
    int GetSortingOrder() const { return SortingOrder; }
    void SetSortingOrder(int order);
    bool GetOwnOrder() const { return OwnOrder; }
    void SetOwnOrder(bool value);  // if true, a nested canvas has its own sorting order
    void SetFit(ScaleMode fit, float match = 0);

    // Returns the camera that renders this canvas, or null for an overlay.
    Ptr<engine::Camera> ViewingCamera() const;
    float ScaleFactor() const;  // screen pixels per reference pixel

    Ptr<Canvas> Root() const;                               // the outermost canvas of this tree
    static Ptr<Canvas> Of(const Ptr<SceneObject>& object);  // the innermost canvas that contains the object

    // Return the outermost canvases and those with OwnOrder. Canvases are drawn from back to front, and
    // touches are tested from front to back.
    static const std::vector<Canvas*>& FrontToBack();
    static const std::vector<Canvas*>& BackToFront();

    // Returns the draw list after redrawing the elements that have changed.
    CanvasDrawList& UpdateDrawList();
    // Draws the canvases that this camera renders, or all overlays if the camera is null.
    static void PaintAll(const engine::Camera* camera);

    // Appends all elements that receive touches at this screen point to `hits`, frontmost first.
    static void AddElementsAt(glm::vec2 screenPoint, std::vector<Ptr<SceneObject>>& hits);

    // Converts a screen point (pixels from the lower left corner) to a position in the plane of the object's
    // rectangle, relative to its pivot. Returns nothing if the plane isn't visible at that point.
    static std::optional<glm::vec2> ScreenToRect(const Ptr<SceneObject>& object, glm::vec2 screenPoint);
    // Converts a world position to the screen point at which the object's canvas displays it.
    static glm::vec2 WorldToScreen(const Ptr<SceneObject>& object, glm::vec3 position);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFieldsChanged() override { ForcePlacement(); }

    // Adapts the canvas's position and size to the screen and the camera. Called twice per frame: before
    // OnFrame of all components and before drawing.
    void Place();

private:
    // The values that determine the canvas's position and size. These are only recalculated if one of the
    // values has changed.
    struct PlacementInputs {
        glm::vec2 screenSize{0};
        float visibleHeight = 0;  // height that the camera sees at the canvas's distance, in world units
        unsigned cameraVersion = 0, ownVersion = 0;  // versions of the camera's and the canvas's transform
        bool operator==(const PlacementInputs&) const = default;
    };
    PlacementInputs CurrentPlacementInputs() const;
    void FillScreen(const PlacementInputs& inputs);
    void ForcePlacement();  // places the canvas even if nothing has changed
    glm::vec2 ScreenSize() const;

    struct SortKey;
    const Canvas& FindRoot() const;  // the same canvas as Root()
    SortKey GetSortKey() const;
    bool IsRenderedBy(const engine::Camera* camera) const;

    Kind Mode = Kind::Overlay;
    Ptr<engine::Camera> Camera;
    float PlaneDistance = 100;
    int SortingOrder = 0;
    bool OwnOrder = false;
    ScaleMode Fit = ScaleMode::Expand;
    float Match = 0;

    std::unique_ptr<CanvasDrawList> drawList;
    PlacementInputs lastPlacement;
    // Cached result of FindRoot, valid while rootVersion equals Transform::treeVersion.
    mutable const Canvas* root = nullptr;
    mutable unsigned rootVersion = 0;

    BOOST_DESCRIBE_NESTED_ENUM(Kind, Overlay, Camera, World)
    BOOST_DESCRIBE_NESTED_ENUM(ScaleMode, Match, Expand, Shrink)
    BOOST_DESCRIBE_CLASS(Canvas, (Component), (), (),
                         (Mode, Camera, PlaneDistance, SortingOrder, OwnOrder, Fit, Match))
};

}  // namespace engine
