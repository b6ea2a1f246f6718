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

void AddSteps() {
    static bool added = [] {
        AddStep(Stage::Input, PlaceAll);
        AddStep(Stage::Destruction, PlaceAll);
        return true;
    }();
    (void)added;
}

}  // namespace

Canvas::Canvas() : drawList(new CanvasDrawList) {}
Canvas::~Canvas() = default;

void Canvas::OnEnabled() {
    AddSteps();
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
    if (rootVersion != Transform::treeVersion) {
        rootVersion = Transform::treeVersion;
        root = this;
        while (Ptr<Canvas> outer = Of(root->Object()->Parent())) root = outer.Raw();
    }
    return *root;
}

Ptr<Canvas> Canvas::Root() const { return Ptr<Canvas>(const_cast<Canvas*>(&FindRoot())); }

Ptr<engine::Camera> Canvas::ViewingCamera() const {
    const Canvas& root = FindRoot();
    if (root.Mode == Kind::Overlay) return nullptr;
    if (root.Camera || root.Mode == Kind::Camera) return root.Camera;
    Ptr<engine::Camera> last;
    for (const auto& camera : engine::Camera::ByDepth())
        if (camera->Layers >> root.Object()->layer & 1) last = camera;
    return last;
}

float Canvas::ScaleFactor() const {
    const Canvas& root = FindRoot();
    glm::vec2 ratio = root.ScreenSize() / ReferenceResolution;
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

void Canvas::Place() {
    if (Mode == Kind::World || &FindRoot() != this) return;
    Transform& t = transform();
    bool hasCamera = Mode == Kind::Camera && Camera;
    PlacementInputs now{ScreenSize(), hasCamera ? Camera->VisibleHeightAt(PlaneDistance) : 0,
                        hasCamera ? Camera->transform().Version() : 0, t.Version()};
    if (now == lastPlacement) return;
    float scale = ScaleFactor();
    glm::vec3 position(now.screen / 2.0f, 0);
    glm::quat rotation(1, 0, 0, 0);
    float unit = 1;  // world units per screen pixel
    if (hasCamera) {
        const Transform& camera = Camera->transform();
        position = camera.Position() + camera.Forward() * PlaneDistance;
        rotation = camera.Rotation();
        unit = now.height / now.screen.y;
    }
    t.MakeRect();
    t.SetAnchors(glm::vec2(0.5f), glm::vec2(0.5f));
    t.SetPivot(glm::vec2(0.5f));
    t.SetSize(now.screen / scale);
    glm::vec3 outer = Object()->Parent() ? Object()->Parent()->transform.WorldScale() : glm::vec3(1);
    t.SetLocalScale(glm::vec3(scale * unit) / outer);
    t.SetRotation(rotation);
    t.SetPosition(position);
    t.WorldMatrix();  // clears the dirty flag, so the next change increments t.Version() again
    now.ownVersion = t.Version();
    lastPlacement = now;
}

// Determines the order of two canvases: the one with the greater key is drawn in front.
struct Canvas::SortKey {
    Canvas* canvas;
    bool isOverlay;
    float camera;
    int order;
    float nearness;

    bool operator<(const SortKey& other) const {
        if (isOverlay != other.isOverlay) return other.isOverlay;
        if (camera != other.camera) return camera < other.camera;
        if (order != other.order) return order < other.order;
        return nearness < other.nearness;
    }
};

Canvas::SortKey Canvas::GetSortKey() const {
    Ptr<engine::Camera> camera = ViewingCamera();
    return {const_cast<Canvas*>(this), !camera, camera ? camera->Depth : 0, SortingOrder,
            camera ? -FindRoot().PlaneDistance : 0};
}

const std::vector<Canvas*>& Canvas::BackToFront() {
    static std::vector<SortKey> keys;
    static std::vector<Canvas*> sorted;
    keys.clear();
    for (const auto& canvas : canvases)
        if (canvas->OwnOrder || &canvas->FindRoot() == canvas.Raw()) keys.push_back(canvas->GetSortKey());
    for (std::size_t i = 1; i < keys.size(); ++i)
        for (std::size_t k = i; k > 0 && keys[k] < keys[k - 1]; --k) std::swap(keys[k], keys[k - 1]);
    sorted.clear();
    for (const SortKey& key : keys) sorted.push_back(key.canvas);
    return sorted;
}

const std::vector<Canvas*>& Canvas::FrontToBack() {
    static std::vector<Canvas*> sorted;
    const auto& canvases = BackToFront();
    sorted.assign(canvases.rbegin(), canvases.rend());
    return sorted;
}

CanvasDrawList& Canvas::UpdateDrawList() {
    drawList->Update(*Object());
    return *drawList;
}

bool Canvas::IsRenderedBy(const engine::Camera* camera) const {
    const Canvas& root = FindRoot();
    if (root.Mode == Kind::World && !root.Camera)
        return camera && (camera->Layers >> root.Object()->layer & 1);
    return ViewingCamera().Raw() == camera;
}

void Canvas::PaintAll(const engine::Camera* camera) {
    glm::vec2 screen = Screen::Size();
    glm::mat4 toClip =
        camera ? Renderer::ViewProjection(*camera)
               : glm::mat4({2 / screen.x, 0, 0, 0}, {0, 2 / screen.y, 0, 0}, {0, 0, 0, 0}, {-1, -1, 0, 1});
    for (Canvas* canvas : BackToFront())
        if (canvas->IsRenderedBy(camera)) Renderer::Draw(canvas->UpdateDrawList().Quads(), toClip);
}

void Canvas::HitAll(glm::vec2 screenPoint, std::vector<Ptr<SceneObject>>& hits) {
    for (Canvas* canvas : FrontToBack()) {
        const auto& elements = canvas->drawList->Elements(*canvas->Object());
        for (auto element = elements.rbegin(); element != elements.rend(); ++element)
            if (element->graphic->Hit(screenPoint)) hits.push_back(element->graphic->Object());
    }
}

std::optional<glm::vec2> Canvas::ScreenToRect(const Ptr<SceneObject>& object, glm::vec2 screenPoint) {
    Ptr<Canvas> canvas = Of(object);
    Ptr<engine::Camera> camera = canvas ? canvas->ViewingCamera() : nullptr;
    engine::Camera::Ray ray{glm::vec3(screenPoint, 0), glm::vec3(0, 0, 1)};
    if (camera) ray = camera->ScreenToRay(screenPoint);
    // Finds the point where the ray meets the rectangle's plane, which is z = 0 in local space.
    glm::mat4 toLocal = glm::inverse(object->transform.WorldMatrix());
    glm::vec3 origin = toLocal * glm::vec4(ray.origin, 1);
    glm::vec3 direction = toLocal * glm::vec4(ray.direction, 0);
    if (std::abs(direction.z) < 1e-9f || !std::isfinite(direction.z)) return std::nullopt;
    float distance = -origin.z / direction.z;
    if (camera && distance < 0) return std::nullopt;
    return glm::vec2(origin + direction * distance);
}

glm::vec2 Canvas::WorldToScreen(const Ptr<SceneObject>& object, glm::vec3 position) {
    Ptr<Canvas> canvas = Of(object);
    Ptr<engine::Camera> camera = canvas ? canvas->ViewingCamera() : nullptr;
    return camera ? glm::vec2(camera->WorldToScreen(position)) : glm::vec2(position);
}

REGISTER_COMPONENT(Canvas)

}  // namespace engine
