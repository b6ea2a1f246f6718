#include "engine/ui/Canvas.h"

#include <algorithm>
#include <cmath>
#include <glm/matrix.hpp>

#include "engine/core/Loop.h"
#include "engine/core/Register.h"
#include "engine/core/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/CanvasDrawList.h"
#include "engine/ui/Graphic.h"

namespace engine {
namespace {

std::vector<Ptr<Canvas>> canvases;  // enabled canvases, in the order they were enabled

void PlaceAll() {
    for (std::size_t i = 0; i < canvases.size(); ++i) canvases[i]->Place();
}

// From now on, places all canvases twice per frame: before OnFrame of all components, and before drawing.
void PlaceAllEveryFrame() {
    static bool isRegistered = false;
    if (isRegistered) return;
    isRegistered = true;
    RunEveryFrame(Stage::Input, PlaceAll);
    RunEveryFrame(Stage::Destruction, PlaceAll);
}

// Returns the camera that renders the object's canvas, or null for an overlay.
Ptr<Camera> ViewingCameraOf(const Ptr<SceneObject>& object) {
    const Ptr<Canvas> canvas = Canvas::Of(object);
    return canvas ? canvas->ViewingCamera() : nullptr;
}

// Returns the matrix that converts the world positions of overlays, in screen pixels, to clip space.
glm::mat4 ScreenToClip() {
    const glm::vec2 screen = Screen::Size();
    return glm::mat4({2 / screen.x, 0, 0, 0}, {0, 2 / screen.y, 0, 0}, {0, 0, 0, 0}, {-1, -1, 0, 1});
}

}  // namespace

Canvas::Canvas() : drawList(new CanvasDrawList) {}
Canvas::~Canvas() = default;

void Canvas::OnEnabled() {
    PlaceAllEveryFrame();
    canvases.emplace_back(this);
    ++Transform::treeVersion;
    ForcePlacement();
}

void Canvas::OnDisabled() {
    std::erase(canvases, Ptr<Canvas>(this));
    ++Transform::treeVersion;
    drawList->Clear();
}

void Canvas::SetMode(Kind mode) {
    Mode = mode;
    ForcePlacement();
}

void Canvas::SetCamera(const Ptr<engine::Camera>& camera) {
    Camera = camera;
    ForcePlacement();
}

void Canvas::SetPlaneDistance(float distance) {
    PlaneDistance = distance;
    ForcePlacement();
}

void Canvas::SetFit(ScaleMode fit, float match) {
    Fit = fit;
    Match = match;
    ForcePlacement();
}

void Canvas::SetSortingOrder(int order) { SortingOrder = order; }

void Canvas::SetOwnOrder(bool value) {
    OwnOrder = value;
    ++Transform::treeVersion;
}

Ptr<Canvas> Canvas::Of(const Ptr<SceneObject>& object) {
    return object ? object->GetInParents<Canvas>() : nullptr;
}

const Canvas& Canvas::FindRoot() const {
    if (rootVersion == Transform::treeVersion) return *root;

    rootVersion = Transform::treeVersion;
    root = this;
    while (Ptr<Canvas> outer = Of(root->Object()->Parent())) root = outer.Raw();
    return *root;
}

Ptr<Canvas> Canvas::Root() const { return Ptr<Canvas>(const_cast<Canvas*>(&FindRoot())); }

Ptr<engine::Camera> Canvas::ViewingCamera() const {
    const Canvas& root = FindRoot();
    if (root.Mode == Kind::Overlay) return nullptr;
    if (root.Camera || root.Mode == Kind::Camera) return root.Camera;

    // Several cameras can render a canvas in the world. The last one draws over the others.
    Ptr<engine::Camera> frontmost;
    for (const auto& camera : engine::Camera::ByDepth())
        if (camera->ShowsLayerOf(*root.Object())) frontmost = camera;
    return frontmost;
}

float Canvas::ScaleFactor() const {
    const Canvas& root = FindRoot();
    const glm::vec2 ratio = root.ScreenSize() / ReferenceResolution;
    if (root.Fit == ScaleMode::Expand) return std::min(ratio.x, ratio.y);
    if (root.Fit == ScaleMode::Shrink) return std::max(ratio.x, ratio.y);

    // Interpolates logarithmically: if Match is 0.5, a screen twice as wide and half as high as the reference
    // resolution has a scale factor of 1.
    return std::exp2(std::log2(ratio.x) * (1 - root.Match) + std::log2(ratio.y) * root.Match);
}

void Canvas::ForcePlacement() {
    lastPlacement = {};
    Place();
}

// Returns the size in pixels of the screen or render texture that displays this canvas.
glm::vec2 Canvas::ScreenSize() const {
    return Mode == Kind::Camera && Camera ? Camera->PixelSize() : Screen::Size();
}

Canvas::PlacementInputs Canvas::CurrentPlacementInputs() const {
    const bool hasCamera = Mode == Kind::Camera && Camera;
    return {
        .screenSize = ScreenSize(),
        .visibleHeight = hasCamera ? Camera->VisibleHeightAt(PlaneDistance) : 0,
        .cameraVersion = hasCamera ? Camera->transform().Version() : 0,
        .ownVersion = transform().Version(),
    };
}

void Canvas::Place() {
    if (Mode == Kind::World || &FindRoot() != this) return;
    const PlacementInputs inputs = CurrentPlacementInputs();
    if (inputs == lastPlacement) return;

    FillScreen(inputs);
    transform().WorldMatrix();  // clears the dirty flag, so the next change increments the version again
    lastPlacement = inputs;
    lastPlacement.ownVersion = transform().Version();
}

void Canvas::FillScreen(const PlacementInputs& inputs) {
    // Without a camera, one world unit is one screen pixel.
    glm::vec3 center(inputs.screenSize / 2.0f, 0);
    glm::quat rotation(1, 0, 0, 0);
    float unitsPerPixel = 1;
    if (Mode == Kind::Camera && Camera) {
        const Transform& camera = Camera->transform();
        center = camera.Position() + camera.Forward() * PlaneDistance;
        rotation = camera.Rotation();
        unitsPerPixel = inputs.visibleHeight / inputs.screenSize.y;
    }

    const float scale = ScaleFactor();
    const Ptr<SceneObject>& parent = Object()->Parent();
    const glm::vec3 parentScale = parent ? parent->transform.WorldScale() : glm::vec3(1);
    Transform& t = transform();
    t.MakeRect();
    t.SetAnchors(glm::vec2(0.5f), glm::vec2(0.5f));
    t.SetPivot(glm::vec2(0.5f));
    t.SetSize(inputs.screenSize / scale);
    t.SetLocalScale(glm::vec3(scale * unitsPerPixel) / parentScale);
    t.SetRotation(rotation);
    t.SetPosition(center);
}

// Determines the order of two canvases: the one with the greater key is drawn in front.
struct Canvas::SortKey {
    Canvas* canvas;
    bool isOverlay;
    float cameraDepth;
    int order;
    float nearness;

    bool operator<(const SortKey& other) const {
        if (isOverlay != other.isOverlay) return other.isOverlay;
        if (cameraDepth != other.cameraDepth) return cameraDepth < other.cameraDepth;
        if (order != other.order) return order < other.order;
        return nearness < other.nearness;
    }
};

Canvas::SortKey Canvas::GetSortKey() const {
    Ptr<engine::Camera> camera = ViewingCamera();
    return {
        .canvas = const_cast<Canvas*>(this),
        .isOverlay = !camera,
        .cameraDepth = camera ? camera->Depth : 0,
        .order = SortingOrder,
        .nearness = camera ? -FindRoot().PlaneDistance : 0,
    };
}

const std::vector<Canvas*>& Canvas::BackToFront() {
    static std::vector<SortKey> keys;
    static std::vector<Canvas*> sorted;
    keys.clear();
    for (const auto& canvas : canvases) {
        const bool isDrawnSeparately = canvas->OwnOrder || &canvas->FindRoot() == canvas.Raw();
        if (!isDrawnSeparately) continue;
        // Inserted in order, because std::stable_sort would allocate memory in every frame.
        const SortKey key = canvas->GetSortKey();
        keys.insert(std::upper_bound(keys.begin(), keys.end(), key), key);
    }

    sorted.clear();
    for (const SortKey& key : keys) sorted.push_back(key.canvas);
    return sorted;
}

const std::vector<Canvas*>& Canvas::FrontToBack() {
    static std::vector<Canvas*> sorted;
    const std::vector<Canvas*>& backToFront = BackToFront();
    sorted.assign(backToFront.rbegin(), backToFront.rend());
    return sorted;
}

CanvasDrawList& Canvas::UpdateDrawList() {
    drawList->Update(*Object());
    return *drawList;
}

bool Canvas::IsRenderedBy(const engine::Camera* camera) const {
    const Canvas& root = FindRoot();
    // Without a camera of its own, a canvas in the world is rendered by all cameras that show its layer.
    if (root.Mode == Kind::World && !root.Camera) return camera && camera->ShowsLayerOf(*root.Object());
    return ViewingCamera().Raw() == camera;
}

void Canvas::PaintAll(const engine::Camera* camera) {
    const glm::mat4 toClip = camera ? Renderer::ViewProjection(*camera) : ScreenToClip();
    for (Canvas* canvas : BackToFront())
        if (canvas->IsRenderedBy(camera)) Renderer::Draw(canvas->UpdateDrawList().Quads(), toClip);
}

void Canvas::AddElementsAt(glm::vec2 screenPoint, std::vector<Ptr<SceneObject>>& hits) {
    for (Canvas* canvas : FrontToBack()) {
        const auto& elements = canvas->drawList->UpdateElements(*canvas->Object());
        for (auto element = elements.rbegin(); element != elements.rend(); ++element)
            if (element->graphic->ReceivesTouchAt(screenPoint)) hits.push_back(element->graphic->Object());
    }
}

std::optional<glm::vec2> Canvas::ScreenToRect(const Ptr<SceneObject>& object, glm::vec2 screenPoint) {
    const Ptr<engine::Camera> camera = ViewingCameraOf(object);
    engine::Camera::Ray ray{.origin = glm::vec3(screenPoint, 0), .direction = glm::vec3(0, 0, 1)};
    if (camera) ray = camera->ScreenToRay(screenPoint);

    // Finds the point where the ray meets the rectangle's plane, which is z = 0 in local space.
    const glm::mat4 toLocal = glm::inverse(object->transform.WorldMatrix());
    const glm::vec3 origin = toLocal * glm::vec4(ray.origin, 1);
    const glm::vec3 direction = toLocal * glm::vec4(ray.direction, 0);
    const bool isParallelToPlane = std::abs(direction.z) < 1e-9f;
    const bool isScaledToZero = !std::isfinite(direction.z);
    if (isParallelToPlane || isScaledToZero) return std::nullopt;

    const float distance = -origin.z / direction.z;
    const bool isBehindCamera = camera && distance < 0;
    if (isBehindCamera) return std::nullopt;
    return glm::vec2(origin + direction * distance);
}

glm::vec2 Canvas::WorldToScreen(const Ptr<SceneObject>& object, glm::vec3 position) {
    const Ptr<engine::Camera> camera = ViewingCameraOf(object);
    return camera ? glm::vec2(camera->WorldToScreen(position)) : glm::vec2(position);
}

REGISTER_COMPONENT(Canvas)

}  // namespace engine
