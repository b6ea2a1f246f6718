#include "engine/ui/Canvas.h"

#include <algorithm>
#include <cmath>
#include <glm/matrix.hpp>

#include "engine/core/Loop.h"
#include "engine/core/Register.h"
#include "engine/core/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/Graphic.h"

namespace engine {
namespace {

std::vector<Ptr<Canvas>> canvases;  // those that are on, in the order in which they were switched on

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

Canvas::Canvas() : content(new CanvasContent) {}
Canvas::~Canvas() = default;

void Canvas::OnEnabled() {
    AddSteps();
    canvases.emplace_back(this);
    ++Transform::treeVersion;
    PlaceAnew();
}

void Canvas::OnDisabled() {
    std::erase(canvases, Ptr<Canvas>(this));
    ++Transform::treeVersion;
    content->Clear();
}

void Canvas::SetMode(Kind mode) {
    Mode = mode;
    PlaceAnew();
}

void Canvas::SetCamera(const Ptr<engine::Camera>& camera) {
    Camera = camera;
    PlaceAnew();
}

void Canvas::SetPlaneDistance(float distance) {
    PlaneDistance = distance;
    PlaceAnew();
}

void Canvas::SetFit(Filling fit, float match) {
    Fit = fit;
    Match = match;
    PlaceAnew();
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
    glm::vec2 share = root.ScreenSize() / ReferenceResolution;
    if (root.Fit == Filling::Expand) return std::min(share.x, share.y);
    if (root.Fit == Filling::Shrink) return std::max(share.x, share.y);
    // Between the two in equal ratios: twice as wide and half as high leave the scale at 1.
    return std::exp2(std::log2(share.x) * (1 - root.Match) + std::log2(share.y) * root.Match);
}

void Canvas::PlaceAnew() {
    placedIn = {};
    Place();
}

// Of the picture in which it is seen.
glm::vec2 Canvas::ScreenSize() const {
    return Mode == Kind::Camera && Camera ? Camera->PixelSize() : Screen::Size();
}

void Canvas::Place() {
    if (Mode == Kind::World || &FindRoot() != this) return;
    Transform& t = transform();
    bool isSeen = Mode == Kind::Camera && Camera;
    Surroundings now{ScreenSize(), isSeen ? Camera->HeightAt(PlaneDistance) : 0,
                     isSeen ? Camera->transform().Version() : 0, t.Version()};
    if (now == placedIn) return;
    float scale = ScaleFactor();
    glm::vec3 position(now.screen / 2.0f, 0);
    glm::quat rotation(1, 0, 0, 0);
    float unit = 1;  // of the world for a pixel
    if (isSeen) {
        const Transform& eye = Camera->transform();
        position = eye.Position() + eye.Forward() * PlaneDistance;
        rotation = eye.Rotation();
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
    t.WorldMatrix();  // from here on its version tells of changes
    now.own = t.Version();
    placedIn = now;
}

// What decides which of two canvases lies in front.
struct Canvas::Depth {
    Canvas* canvas;
    bool overAll;
    float camera;
    int order;
    float nearness;

    bool operator<(const Depth& other) const {
        if (overAll != other.overAll) return other.overAll;
        if (camera != other.camera) return camera < other.camera;
        if (order != other.order) return order < other.order;
        return nearness < other.nearness;
    }
};

Canvas::Depth Canvas::FindDepth() const {
    Ptr<engine::Camera> camera = ViewingCamera();
    return {const_cast<Canvas*>(this), !camera, camera ? camera->Depth : 0, SortingOrder,
            camera ? -FindRoot().PlaneDistance : 0};
}

const std::vector<Canvas*>& Canvas::BackmostFirst() {
    static std::vector<Depth> depths;
    static std::vector<Canvas*> sorted;
    depths.clear();
    for (const auto& canvas : canvases)
        if (canvas->OwnOrder || &canvas->FindRoot() == canvas.Raw()) depths.push_back(canvas->FindDepth());
    for (std::size_t i = 1; i < depths.size(); ++i)
        for (std::size_t k = i; k > 0 && depths[k] < depths[k - 1]; --k) std::swap(depths[k], depths[k - 1]);
    sorted.clear();
    for (const Depth& depth : depths) sorted.push_back(depth.canvas);
    return sorted;
}

const std::vector<Canvas*>& Canvas::FrontmostFirst() {
    static std::vector<Canvas*> sorted;
    const auto& canvases = BackmostFirst();
    sorted.assign(canvases.rbegin(), canvases.rend());
    return sorted;
}

CanvasContent& Canvas::UpdateContent() {
    content->Update(*Object());
    return *content;
}

bool Canvas::IsSeenBy(const engine::Camera* camera) const {
    const Canvas& root = FindRoot();
    if (root.Mode == Kind::World && !root.Camera)
        return camera && (camera->Layers >> root.Object()->layer & 1);
    return ViewingCamera().Raw() == camera;
}

void Canvas::PaintAll(const engine::Camera* camera) {
    glm::vec2 screen = Screen::Size();
    glm::mat4 toPicture =
        camera ? Renderer::FromWorld(*camera)
               : glm::mat4({2 / screen.x, 0, 0, 0}, {0, 2 / screen.y, 0, 0}, {0, 0, 0, 0}, {-1, -1, 0, 1});
    for (Canvas* canvas : BackmostFirst())
        if (canvas->IsSeenBy(camera)) Renderer::Draw(canvas->UpdateContent().Quads(), toPicture);
}

void Canvas::HitAll(glm::vec2 screenPoint, std::vector<Ptr<SceneObject>>& hits) {
    for (Canvas* canvas : FrontmostFirst()) {
        const auto& elements = canvas->content->Elements(*canvas->Object());
        for (auto element = elements.rbegin(); element != elements.rend(); ++element)
            if (element->graphic->Hit(screenPoint)) hits.push_back(element->graphic->Object());
    }
}

std::optional<glm::vec2> Canvas::ScreenToRect(const Ptr<SceneObject>& object, glm::vec2 screenPoint) {
    Ptr<Canvas> canvas = Of(object);
    Ptr<engine::Camera> camera = canvas ? canvas->ViewingCamera() : nullptr;
    engine::Camera::Ray ray{glm::vec3(screenPoint, 0), glm::vec3(0, 0, 1)};
    if (camera) ray = camera->ScreenToRay(screenPoint);
    // Where the ray meets the plane z = 0 of the rectangle.
    glm::mat4 toLocal = glm::inverse(object->transform.WorldMatrix());
    glm::vec3 origin = toLocal * glm::vec4(ray.origin, 1);
    glm::vec3 direction = toLocal * glm::vec4(ray.direction, 0);
    if (std::abs(direction.z) < 1e-9f || !std::isfinite(direction.z)) return std::nullopt;
    float way = -origin.z / direction.z;
    if (camera && way < 0) return std::nullopt;
    return glm::vec2(origin + direction * way);
}

glm::vec2 Canvas::WorldToScreen(const Ptr<SceneObject>& object, glm::vec3 place) {
    Ptr<Canvas> canvas = Of(object);
    Ptr<engine::Camera> camera = canvas ? canvas->ViewingCamera() : nullptr;
    return camera ? glm::vec2(camera->WorldToScreen(place)) : glm::vec2(place);
}

REGISTER_COMPONENT(Canvas)

}  // namespace engine
