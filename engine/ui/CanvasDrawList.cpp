#include "engine/ui/CanvasDrawList.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"
#include "engine/ui/NineSlice.h"
#include "engine/ui/UiMesh.h"

namespace engine {

bool CanvasDrawList::Tree::HasSameStructure(const Tree& other) const {
    return std::equal(elements.begin(), elements.end(), other.elements.begin(), other.elements.end(),
                      [](const Element& a, const Element& b) {
                          return a.graphic == b.graphic && a.group == b.group && a.clip == b.clip;
                      }) &&
           std::equal(
               groups.begin(), groups.end(), other.groups.begin(), other.groups.end(),
               [](const Group& a, const Group& b) { return a.group == b.group && a.outer == b.outer; }) &&
           std::equal(clips.begin(), clips.end(), other.clips.begin(), other.clips.end(),
                      [](const Clip& a, const Clip& b) { return a.mask == b.mask && a.outer == b.outer; });
}

const std::vector<CanvasDrawList::Element>& CanvasDrawList::Elements(const SceneObject& root) {
    if (treeVersion == Transform::treeVersion) return tree.elements;
    treeVersion = Transform::treeVersion;
    newTree.elements.clear();
    newTree.groups.clear();
    newTree.clips.clear();
    Container container;
    EnterAncestors(root.Parent().Raw(), container);
    Gather(root, container, true);
    // Transform::treeVersion covers all canvases. If the change was in another canvas, the cached quads of
    // this canvas remain valid.
    if (!newTree.HasSameStructure(tree)) {
        std::swap(newTree, tree);
        treeChanged = true;
    }
    newTree.elements.clear();
    return tree.elements;
}

void CanvasDrawList::Clear() { *this = CanvasDrawList(); }

void CanvasDrawList::EnterAncestors(const SceneObject* object, Container& container) {
    if (!object) return;
    EnterAncestors(object->Parent().Raw(), container);
    for (const auto& component : object->Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (auto* group = dynamic_cast<CanvasGroup*>(component.Raw())) EnterGroup(*group, container);
        if (auto* mask = dynamic_cast<Mask*>(component.Raw())) EnterMask(*mask, container);
    }
}

void CanvasDrawList::EnterGroup(const CanvasGroup& group, Container& container) {
    newTree.groups.push_back({&group, group.GetIgnoresParents() ? -1 : container.group, 1, true});
    container.group = static_cast<int>(newTree.groups.size()) - 1;
}

void CanvasDrawList::EnterMask(const Mask& mask, Container& container) {
    newTree.clips.push_back({&mask, container.clip, 0, nullptr, true, {}, {}});
    container.clip = static_cast<int>(newTree.clips.size()) - 1;
}

void CanvasDrawList::Gather(const SceneObject& object, Container container, bool isRoot) {
    if (!object.ActiveInHierarchy()) return;
    std::size_t first = newTree.elements.size();
    Container inner = container;  // the canvas group and mask that contain this object's children
    for (const auto& component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (auto* graphic = dynamic_cast<Graphic*>(component.Raw()))
            newTree.elements.push_back({Ptr<Graphic>(graphic), container.group, container.clip});
        else if (auto* group = dynamic_cast<CanvasGroup*>(component.Raw()))
            EnterGroup(*group, inner);
        else if (auto* mask = dynamic_cast<Mask*>(component.Raw()))
            EnterMask(*mask, inner);
        else if (auto* canvas = dynamic_cast<Canvas*>(component.Raw());
                 canvas && !isRoot && canvas->GetOwnOrder()) {
            newTree.elements.resize(first);
            return;
        }
    }
    for (std::size_t i = first; i < newTree.elements.size(); ++i) newTree.elements[i].group = inner.group;
    for (const auto& child : object.Children()) Gather(*child, inner, false);
}

void CanvasDrawList::UpdateGroups(bool updatesAll) {
    bool hasChanges = updatesAll || groupVersion != CanvasGroup::version;
    groupVersion = CanvasGroup::version;
    for (Group& group : tree.groups) {
        group.changed = false;
        if (!hasChanges) continue;
        float opacity = group.group->GetAlpha() * (group.outer >= 0 ? tree.groups[group.outer].opacity : 1);
        group.changed = group.opacity != opacity;
        group.opacity = opacity;
    }
}

namespace {

// Returns the edges of a rectangle as world-space planes whose normals point inwards.
std::array<glm::vec4, 4> SidesOf(const glm::mat4& toLocal, glm::vec2 min, glm::vec2 max) {
    return {glm::vec4(1, 0, 0, -min.x) * toLocal, glm::vec4(-1, 0, 0, max.x) * toLocal,
            glm::vec4(0, 1, 0, -min.y) * toLocal, glm::vec4(0, -1, 0, max.y) * toLocal};
}

}  // namespace

void CanvasDrawList::UpdateClips(bool updatesAll) {
    for (Clip& clip : tree.clips) {
        const Transform& t = clip.mask->transform();
        const SpriteRef& shape = clip.mask->GetShape();
        clip.changed = updatesAll || clip.transformVersion != t.Version() || clip.shape != shape.get() ||
                       (clip.outer >= 0 && tree.clips[clip.outer].changed);
        if (!clip.changed) continue;
        glm::mat4 toLocal = glm::inverse(t.WorldMatrix());
        clip.transformVersion = t.Version();
        clip.shape = shape.get();
        clip.bounds = {SidesOf(toLocal, t.RectMin(), t.RectMax()), {}, {}};
        clip.cells.clear();
        if (!shape) continue;
        NineSlice(*shape, t.RectMin(), t.RectMax())
            .ForCells([&](glm::vec2 min, glm::vec2 max, glm::vec2 uvMin, glm::vec2 uvMax) {
                glm::vec2 scale = (uvMax - uvMin) / (max - min), offset = uvMin - min * scale;
                clip.cells.push_back({SidesOf(toLocal, min, max),
                                      glm::vec4(scale.x, 0, 0, offset.x) * toLocal,
                                      glm::vec4(0, scale.y, 0, offset.y) * toLocal});
            });
    }
}

bool CanvasDrawList::HasChanged(const Element& element) const {
    return element.graphicVersion != element.graphic->Version() ||
           element.transformVersion != element.graphic->transform().Version() ||
           (element.group >= 0 && tree.groups[element.group].changed) ||
           (element.clip >= 0 && tree.clips[element.clip].changed);
}

void CanvasDrawList::Update(const SceneObject& root) {
    root.transform.Size();  // forces pending layout updates, before the elements are checked for changes
    Elements(root);
    bool updatesAll = std::exchange(treeChanged, false);
    Ptr<Canvas> canvas = root.Get<Canvas>();
    rootCanvas = canvas ? canvas->Root().Raw() : nullptr;
    pixelScale = canvas ? canvas->ScaleFactor() : 1;
    UpdateGroups(updatesAll);
    UpdateClips(updatesAll);
    bool hasChanges = updatesAll;
    for (std::size_t i = 0; i < tree.elements.size() && !updatesAll; ++i) {
        if (!HasChanged(tree.elements[i])) continue;
        hasChanges = true;
        updatesAll = !DrawInPlace(tree.elements[i]);
    }
    if (updatesAll) DrawAll();
    if (hasChanges) ++quads.version;
}

void CanvasDrawList::DrawAll() {
    quads.vertices.clear();
    quads.batches.clear();
    for (Element& element : tree.elements) {
        element.firstQuad = static_cast<int>(quads.vertices.size() / 4);
        std::size_t before = quads.batches.size();
        elementQuads.clear();
        Draw(element);
        element.quadCount = static_cast<int>(elementQuads.size() / 4);
        const bool isInOneBatch = quads.batches.size() == std::max<std::size_t>(before, 1);
        element.batch = isInOneBatch ? static_cast<int>(quads.batches.size()) - 1 : -1;
        quads.vertices.insert(quads.vertices.end(), elementQuads.begin(), elementQuads.end());
    }
}

// Replaces the element's quads in the buffer. Returns false if this isn't possible, because their number has
// changed or the batch lacks a texture.
bool CanvasDrawList::DrawInPlace(Element& element) {
    if (element.quadCount > 0 && element.batch < 0) return false;
    elementQuads.clear();
    fixedBatch = std::max(element.batch, 0);
    bool fits = Draw(element) && static_cast<int>(elementQuads.size()) == element.quadCount * 4;
    fixedBatch = -1;
    if (fits)
        std::copy(elementQuads.begin(), elementQuads.end(), quads.vertices.begin() + element.firstQuad * 4);
    return fits;
}

// Returns the world-space offset that aligns the transform with whole screen pixels.
glm::vec3 CanvasDrawList::PixelSnapOffset(const Transform& transform) const {
    if (!rootCanvas || rootCanvas->GetMode() == Canvas::Kind::World) return glm::vec3(0);
    const Transform& t = rootCanvas->transform();
    glm::vec2 at = (glm::vec2(t.ToLocal(transform.Position())) - t.RectMin()) * pixelScale;
    return t.WorldMatrix() * glm::vec4((glm::round(at) - at) / pixelScale, 0, 0);
}

bool CanvasDrawList::Draw(Element& element) {
    Graphic& graphic = *element.graphic;
    const UiMesh& mesh = graphic.Mesh();
    const glm::mat4& toWorld = graphic.transform().WorldMatrix();
    element.graphicVersion = graphic.Version();
    element.transformVersion = graphic.transform().Version();
    glm::vec4 tint = graphic.GetTint();
    if (element.group >= 0) tint.a *= tree.groups[element.group].opacity;
    if (tint.a <= 0) return true;
    glm::vec3 shift = graphic.SnapsToPixels() ? PixelSnapOffset(graphic.transform()) : glm::vec3(0);
    UiPolygon piece;
    for (std::size_t i = 0; i < mesh.vertices.size(); i += 4) {
        piece.count = 4;
        bool visible = false;
        for (int k = 0; k < 4; ++k) {
            UiVertex& vertex = piece.vertices[k] = mesh.vertices[i + k];
            vertex.position = glm::vec3(toWorld * glm::vec4(vertex.position, 1)) + shift;
            vertex.color = Color(vertex.color * tint);
            visible |= vertex.color.a > 0;
        }
        int texture = piece.vertices[0].texture;
        if (visible && !DrawClipped(piece, element.clip, texture < 0 ? nullptr : mesh.textures[texture]))
            return false;
    }
    return true;
}

// Adds the part of a quad that is inside all enclosing masks. If several masks have a shape, only the
// innermost one affects the opacity; the others clip to their rectangles.
bool CanvasDrawList::DrawClipped(const UiPolygon& quad, int innermostClip, const TextureRef& texture) {
    if (innermostClip < 0) return AddQuads(quad, texture, nullptr, nullptr);
    UiPolygon piece = quad;
    const Clip* shape = nullptr;
    for (int i = innermostClip; i >= 0 && piece.count > 0; i = tree.clips[i].outer) {
        if (!shape && !tree.clips[i].cells.empty()) shape = &tree.clips[i];
        for (const glm::vec4& side : tree.clips[i].bounds.sides) piece.Clip(side);
    }
    if (piece.count == 0) return true;
    if (!shape) return AddQuads(piece, texture, nullptr, nullptr);
    for (const Cell& cell : shape->cells) {
        UiPolygon part = piece;
        if (shape->cells.size() > 1)
            for (const glm::vec4& side : cell.sides) part.Clip(side);
        if (!AddQuads(part, texture, shape, &cell)) return false;
    }
    return true;
}

bool CanvasDrawList::AddQuads(const UiPolygon& piece, const TextureRef& texture, const Clip* shape,
                              const Cell* cell) {
    if (piece.count < 3) return true;
    const TextureRef mask = shape ? shape->mask->GetShape()->texture : nullptr;
    QuadBuffer::Batch* batch = BatchFor(texture, mask);
    if (!batch) return false;
    auto slotOf = [&](const TextureRef& wanted) {
        return wanted ? static_cast<std::uint8_t>(
                            std::find(batch->textures.begin(), batch->textures.end(), wanted) -
                            batch->textures.begin())
                      : QuadVertex::none;
    };
    std::uint8_t textureSlot = slotOf(texture), maskSlot = slotOf(mask);
    std::size_t before = elementQuads.size();
    piece.ToQuads([&](const UiVertex& vertex) {
        glm::vec4 position(vertex.position, 1);
        glm::vec4 color = glm::clamp(glm::vec4(vertex.color), 0.0f, 1.0f) * 255.0f + 0.5f;
        elementQuads.push_back(
            {vertex.position,
             vertex.uv,
             cell ? glm::vec2(glm::dot(cell->u, position), glm::dot(cell->v, position)) : glm::vec2(0),
             {static_cast<std::uint8_t>(color.r), static_cast<std::uint8_t>(color.g),
              static_cast<std::uint8_t>(color.b), static_cast<std::uint8_t>(color.a)},
             textureSlot,
             maskSlot});
    });
    if (fixedBatch < 0) batch->quadCount += static_cast<int>(elementQuads.size() - before) / 4;
    return true;
}

// Returns the batch for quads with this texture and mask: the last batch, or a new one if the last one has no
// room for them. While an element is updated in place, returns its current batch, or null if that batch lacks
// the texture or the mask.
QuadBuffer::Batch* CanvasDrawList::BatchFor(const TextureRef& texture, const TextureRef& mask) {
    auto lacks = [&](const QuadBuffer::Batch& batch, const TextureRef& wanted) {
        return wanted &&
               std::find(batch.textures.begin(), batch.textures.end(), wanted) == batch.textures.end();
    };
    if (fixedBatch >= 0) {
        if (fixedBatch >= static_cast<int>(quads.batches.size())) return nullptr;
        QuadBuffer::Batch& batch = quads.batches[fixedBatch];
        return lacks(batch, texture) || lacks(batch, mask) ? nullptr : &batch;
    }
    if (quads.batches.empty() || quads.batches.back().textures.size() + lacks(quads.batches.back(), texture) +
                                         lacks(quads.batches.back(), mask) >
                                     static_cast<std::size_t>(QuadBuffer::maxTextures)) {
        int first =
            quads.batches.empty() ? 0 : quads.batches.back().firstQuad + quads.batches.back().quadCount;
        quads.batches.push_back({{}, first, 0});
    }
    QuadBuffer::Batch& batch = quads.batches.back();
    if (lacks(batch, texture)) batch.textures.push_back(texture);
    if (lacks(batch, mask)) batch.textures.push_back(mask);
    return &batch;
}

}  // namespace engine
