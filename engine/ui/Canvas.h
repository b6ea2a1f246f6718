#pragma once
#include <boost/describe/enum.hpp>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/SceneObject.h"
#include "engine/core/Screen.h"

namespace engine {

class Camera;
class CanvasContent;

// Where a tree of UI elements is shown: over everything, through a camera, or standing in the world. The
// outermost canvas of a tree takes the size of the screen in reference pixels (1334 x 750, and what a
// differently shaped screen adds); its elements have real places in the world, so that 3D models can be put
// where a picture is. A canvas below another is shown with that one, and in its own order if it asks for it.
class Canvas : public Component {
public:
    enum class Kind { Overlay, Camera, World };
    // How the reference resolution fills a screen of another shape: its width or height stays (or something
    // between, by Match from 0 to 1); all of it is seen, and more; nothing but it is seen.
    enum class Filling { Match, Expand, Shrink };
    static constexpr glm::vec2 ReferenceResolution = Screen::ReferenceSize;

    Canvas();
    ~Canvas() override;

    Kind GetMode() const { return Mode; }
    void SetMode(Kind mode);
    const Ptr<engine::Camera>& GetCamera() const { return Camera; }
    void SetCamera(const Ptr<engine::Camera>& camera);
    void SetPlaneDistance(float distance);  // from the camera
    // Greater ones are drawn later; of one order the nearer one, or else the one switched on last.
    int GetSortingOrder() const { return SortingOrder; }
    void SetSortingOrder(int order);
    bool GetOwnOrder() const { return OwnOrder; }
    void SetOwnOrder(bool value);  // below another canvas: drawn by its own sorting order
    void SetFit(Filling fit, float match = 0);

    // The camera through which it is seen; none for what lies over everything.
    Ptr<engine::Camera> ViewingCamera() const;
    float ScaleFactor() const;  // screen pixels for one reference pixel

    Ptr<Canvas> Root() const;                               // the outermost canvas around this one
    static Ptr<Canvas> Of(const Ptr<SceneObject>& object);  // the nearest one around the object

    // The canvases that draw by an order of their own, frontmost first.
    static const std::vector<Canvas*>& FrontmostFirst();
    static const std::vector<Canvas*>& BackmostFirst();  // as they are drawn

    // What there is to draw of it, up to date.
    CanvasContent& UpdateContent();
    // Draws the canvases that this camera shows, or those over everything for none.
    static void PaintAll(const engine::Camera* camera);

    // Adds the elements of all canvases that take touches at a point of the screen, frontmost first.
    static void HitAll(glm::vec2 screenPoint, std::vector<Ptr<SceneObject>>& hits);

    // A point of the screen (pixels from the lower left corner) on the plane of a rectangle, relative to its
    // pivot; nothing when that can't be seen. And a place of the rectangle's world on the screen.
    static std::optional<glm::vec2> ScreenToRect(const Ptr<SceneObject>& object, glm::vec2 screenPoint);
    static glm::vec2 WorldToScreen(const Ptr<SceneObject>& object, glm::vec3 place);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFieldsChanged() override { PlaceAnew(); }

    // Follows the screen and its camera; runs in every frame before input and before drawing.
    void Place();

private:
    void PlaceAnew();
    glm::vec2 ScreenSize() const;

    struct Depth;
    const Canvas& FindRoot() const;
    Depth FindDepth() const;
    bool IsSeenBy(const engine::Camera* camera) const;

    Kind Mode = Kind::Overlay;
    Ptr<engine::Camera> Camera;
    float PlaneDistance = 100;
    int SortingOrder = 0;
    bool OwnOrder = false;
    Filling Fit = Filling::Expand;
    float Match = 0;

    // What its place was computed from.
    struct Surroundings {
        glm::vec2 screen{0};
        float height = 0;
        unsigned eye = 0, own = 0;
        bool operator==(const Surroundings&) const = default;
    };

    std::unique_ptr<CanvasContent> content;
    Surroundings placedIn;
    mutable const Canvas* root = nullptr;  // as of this version of the tree
    mutable unsigned rootVersion = 0;

    BOOST_DESCRIBE_NESTED_ENUM(Kind, Overlay, Camera, World)
    BOOST_DESCRIBE_NESTED_ENUM(Filling, Match, Expand, Shrink)
    BOOST_DESCRIBE_CLASS(Canvas, (Component), (), (),
                         (Mode, Camera, PlaneDistance, SortingOrder, OwnOrder, Fit, Match))
};

}  // namespace engine
