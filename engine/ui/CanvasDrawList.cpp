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
    auto isSameElement = [](const Element& a, const Element& b) {
        return a.graphic == b.graphic && a.group == b.group && a.mask == b.mask;
    };
    auto isSameGroupOrMask = [](const auto& a, const auto& b) {
        return a.component == b.component && a.outer == b.outer;
    };
    return std::ranges::equal(elements, other.elements, isSameElement) &&
           std::ranges::equal(groups, other.groups, isSameGroupOrMask) &&
           std::ranges::equal(masks, other.masks, isSameGroupOrMask);
}

const std::vector<CanvasDrawList::Element>& CanvasDrawList::UpdateElements(const SceneObject& root) {
    if (treeVersion == Transform::treeVersion) return tree.elements;

    treeVersion = Transform::treeVersion;
    newTree.elements.clear();
    newTree.groups.clear();
    newTree.masks.clear();
    Container container;
    EnterAncestors(root.Parent().Raw(), container);
    AddElements(root, container, true);

    // Transform::treeVersion covers all canvases. If the change was in another canvas, the cached quads of
    // this canvas remain valid.
    if (!newTree.HasSameStructure(tree)) {
        std::swap(newTree, tree);
        treeChanged = true;
    }
    newTree.elements.clear();  // releases the references to the elements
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
    const int outer = group.GetIgnoresParents() ? -1 : container.group;
    newTree.groups.push_back({.component = &group, .outer = outer, .opacity = 1, .hasChanged = true});
    container.group = static_cast<int>(newTree.groups.size()) - 1;
}

void CanvasDrawList::EnterMask(const Mask& mask, Container& container) {
    newTree.masks.push_back({.component = &mask, .outer = container.mask, .hasChanged = true});
    container.mask = static_cast<int>(newTree.masks.size()) - 1;
}

void CanvasDrawList::AddElements(const SceneObject& object, Container container, bool isRoot) {
    if (!object.ActiveInHierarchy()) return;

    const std::size_t firstElement = newTree.elements.size();
    Container inner = container;  // the canvas group and mask that contain this object's children
    for (const auto& component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (auto* graphic = dynamic_cast<Graphic*>(component.Raw())) {
            newTree.elements.push_back({Ptr<Graphic>(graphic), container.group, container.mask});
        } else if (auto* group = dynamic_cast<CanvasGroup*>(component.Raw())) {
            EnterGroup(*group, inner);
        } else if (auto* mask = dynamic_cast<Mask*>(component.Raw())) {
            EnterMask(*mask, inner);
        } else if (auto* canvas = dynamic_cast<Canvas*>(component.Raw())) {
            // A nested canvas with its own sorting order has its own draw list.
            const bool isSeparate = !isRoot && canvas->GetOwnOrder();
            if (!isSeparate) continue;
            newTree.elements.resize(firstElement);
            return;
        }
    }

    // Unlike a mask, a canvas group also affects the graphics on its own object.
    for (std::size_t i = firstElement; i < newTree.elements.size(); ++i)
        newTree.elements[i].group = inner.group;
    for (const auto& child : object.Children()) AddElements(*child, inner, false);
}

void CanvasDrawList::UpdateGroups(bool updatesAll) {
    const bool mayHaveChanged = updatesAll || opacityVersion != CanvasGroup::opacityVersion;
    opacityVersion = CanvasGroup::opacityVersion;
    for (GroupState& group : tree.groups) {
        group.hasChanged = false;
        if (!mayHaveChanged) continue;

        const float outerOpacity = group.outer >= 0 ? tree.groups[group.outer].opacity : 1;
        const float opacity = group.component->GetAlpha() * outerOpacity;
        group.hasChanged = group.opacity != opacity;
        group.opacity = opacity;
    }
}

namespace {

// Returns the edges of a rectangle as world-space planes whose normals point inwards.
std::array<glm::vec4, 4> SidesOf(const glm::mat4& toLocal, glm::vec2 min, glm::vec2 max) {
    return {glm::vec4(1, 0, 0, -min.x) * toLocal, glm::vec4(-1, 0, 0, max.x) * toLocal,
            glm::vec4(0, 1, 0, -min.y) * toLocal, glm::vec4(0, -1, 0, max.y) * toLocal};
}

bool IsInvisible(const UiPolygon& polygon) {
    return std::none_of(polygon.vertices.begin(), polygon.vertices.begin() + polygon.count,
                        [](const UiVertex& vertex) { return vertex.color.a > 0; });
}

// Returns true if there is a texture and the batch doesn't contain it.
bool Lacks(const QuadBuffer::Batch& batch, const TextureRef& texture) {
    return texture && std::ranges::find(batch.textures, texture) == batch.textures.end();
}

bool HasRoomFor(const QuadBuffer::Batch& batch, const TextureRef& texture, const TextureRef& maskTexture) {
    const std::size_t missingTextures = Lacks(batch, texture) + Lacks(batch, maskTexture);
    return batch.textures.size() + missingTextures <= QuadBuffer::maxTextures;
}

// Returns the index of a texture in its batch, or QuadVertex::none if the texture is null.
std::uint8_t SlotOf(const TextureRef& texture, const QuadBuffer::Batch& batch) {
    if (!texture) return QuadVertex::none;
    return static_cast<std::uint8_t>(std::ranges::find(batch.textures, texture) - batch.textures.begin());
}

}  // namespace

void CanvasDrawList::UpdateMasks(bool updatesAll) {
    for (MaskState& mask : tree.masks) {
        const bool hasOuterChanged = mask.outer >= 0 && tree.masks[mask.outer].hasChanged;
        mask.hasChanged = updatesAll || hasOuterChanged ||
                          mask.transformVersion != mask.component->transform().Version() ||
                          mask.shape != mask.component->GetShape().get();
        if (mask.hasChanged) mask.Update();
    }
}

void CanvasDrawList::MaskState::Update() {
    const Transform& t = component->transform();
    const glm::mat4 toLocal = glm::inverse(t.WorldMatrix());
    transformVersion = t.Version();
    shape = component->GetShape().get();
    sides = SidesOf(toLocal, t.RectMin(), t.RectMax());
    cells.clear();
    if (!shape) return;

    auto addCell = [&](glm::vec2 min, glm::vec2 max, glm::vec2 uvMin, glm::vec2 uvMax) {
        const glm::vec2 scale = (uvMax - uvMin) / (max - min);
        const glm::vec2 offset = uvMin - min * scale;
        cells.push_back({
            .sides = SidesOf(toLocal, min, max),
            .u = glm::vec4(scale.x, 0, 0, offset.x) * toLocal,
            .v = glm::vec4(0, scale.y, 0, offset.y) * toLocal,
        });
    };
    NineSlice(*shape, t.RectMin(), t.RectMax()).ForEachCell(addCell);
}

bool CanvasDrawList::HasChanged(const Element& element) const {
    return element.graphicVersion != element.graphic->Version() ||
           element.transformVersion != element.graphic->transform().Version() ||
           (element.group >= 0 && tree.groups[element.group].hasChanged) ||
           (element.mask >= 0 && tree.masks[element.mask].hasChanged);
}

void CanvasDrawList::Update(const SceneObject& root) {
    root.transform.Size();  // forces pending layout updates, before the elements are checked for changes
    UpdateElements(root);
    Ptr<Canvas> canvas = root.Get<Canvas>();
    rootCanvas = canvas ? canvas->Root().Raw() : nullptr;
    pixelScale = canvas ? canvas->ScaleFactor() : 1;

    const bool hasNewTree = std::exchange(treeChanged, false);
    UpdateGroups(hasNewTree);
    UpdateMasks(hasNewTree);
    const bool isUpToDate = !hasNewTree && DrawChangesInPlace();
    if (!isUpToDate) DrawAll();
}

// Redraws the elements that have changed. Returns false if all elements must be redrawn instead.
bool CanvasDrawList::DrawChangesInPlace() {
    for (Element& element : tree.elements) {
        if (!HasChanged(element)) continue;
        if (!DrawInPlace(element)) return false;
        ++quads.version;
    }
    return true;
}

void CanvasDrawList::DrawAll() {
    quads.vertices.clear();
    quads.batches.clear();
    for (Element& element : tree.elements) {
        const std::size_t previousBatchCount = quads.batches.size();
        elementQuads.clear();
        Draw(element);

        element.firstQuad = static_cast<int>(quads.vertices.size() / 4);
        element.quadCount = static_cast<int>(elementQuads.size() / 4);
        // If drawing the element has started another batch, its quads may be in both.
        const bool isInOneBatch = quads.batches.size() == std::max<std::size_t>(previousBatchCount, 1);
        element.batch = isInOneBatch ? static_cast<int>(quads.batches.size()) - 1 : -1;
        quads.vertices.insert(quads.vertices.end(), elementQuads.begin(), elementQuads.end());
    }
    ++quads.version;
}

// Replaces the element's quads in the buffer. Returns false if this isn't possible, because their number has
// changed or the batch lacks a texture.
bool CanvasDrawList::DrawInPlace(Element& element) {
    if (element.quadCount > 0 && element.batch < 0) return false;

    elementQuads.clear();
    fixedBatch = std::max(element.batch, 0);
    const bool isDrawn = Draw(element);
    fixedBatch = -1;

    const bool fits = isDrawn && static_cast<int>(elementQuads.size()) == element.quadCount * 4;
    if (fits)
        std::copy(elementQuads.begin(), elementQuads.end(), quads.vertices.begin() + element.firstQuad * 4);
    return fits;
}

// Returns the world-space offset that aligns the transform with whole screen pixels.
glm::vec3 CanvasDrawList::PixelSnapOffset(const Transform& transform) const {
    if (!rootCanvas || rootCanvas->GetMode() == Canvas::Kind::World) return glm::vec3(0);
    const Transform& canvas = rootCanvas->transform();
    const glm::vec2 position = glm::vec2(canvas.ToLocal(transform.Position())) - canvas.RectMin();
    const glm::vec2 pixels = position * pixelScale;
    return canvas.WorldMatrix() * glm::vec4((glm::round(pixels) - pixels) / pixelScale, 0, 0);
}

// Returns the graphic's tint with the opacity of its canvas groups.
glm::vec4 CanvasDrawList::TintOf(const Element& element) const {
    glm::vec4 tint = element.graphic->GetTint();
    if (element.group >= 0) tint.a *= tree.groups[element.group].opacity;
    return tint;
}

// Converts the quads of the element's mesh to world space and appends their visible parts to `elementQuads`.
bool CanvasDrawList::Draw(Element& element) {
    Graphic& graphic = *element.graphic;
    const UiMesh& mesh = graphic.UpdateMesh();
    const glm::mat4& toWorld = graphic.transform().WorldMatrix();
    element.graphicVersion = graphic.Version();
    element.transformVersion = graphic.transform().Version();

    const glm::vec4 tint = TintOf(element);
    if (tint.a <= 0) return true;

    const glm::vec3 offset = graphic.SnapsToPixels() ? PixelSnapOffset(graphic.transform()) : glm::vec3(0);
    UiPolygon quad;
    quad.count = 4;
    for (std::size_t firstVertex = 0; firstVertex < mesh.vertices.size(); firstVertex += 4) {
        for (int i = 0; i < 4; ++i) {
            UiVertex& vertex = quad.vertices[i];
            vertex = mesh.vertices[firstVertex + i];
            vertex.position = glm::vec3(toWorld * glm::vec4(vertex.position, 1)) + offset;
            vertex.color = Color(vertex.color * tint);
        }
        if (IsInvisible(quad)) continue;

        const int textureIndex = quad.vertices[0].texture;
        const TextureRef texture = textureIndex == UiMesh::noTexture ? nullptr : mesh.textures[textureIndex];
        if (!DrawMasked(quad, element.mask, texture)) return false;
    }
    return true;
}

// Adds the part of a quad that is inside all enclosing masks. If several masks have a shape, only the
// innermost one affects the opacity; the others clip to their rectangles.
bool CanvasDrawList::DrawMasked(const UiPolygon& quad, int innermostMask, const TextureRef& texture) {
    if (innermostMask < 0) return AddQuads(quad, texture);

    UiPolygon visiblePart = quad;
    const MaskState* shapedMask = nullptr;
    for (int i = innermostMask; i >= 0 && visiblePart.count > 0; i = tree.masks[i].outer) {
        const MaskState& mask = tree.masks[i];
        if (!shapedMask && !mask.cells.empty()) shapedMask = &mask;
        for (const glm::vec4& side : mask.sides) visiblePart.Clip(side);
    }
    if (visiblePart.count == 0) return true;
    if (!shapedMask) return AddQuads(visiblePart, texture);

    const bool hasSeveralCells = shapedMask->cells.size() > 1;
    for (const ShapeCell& cell : shapedMask->cells) {
        UiPolygon partInCell = visiblePart;
        if (hasSeveralCells)
            for (const glm::vec4& side : cell.sides) partInCell.Clip(side);
        if (!AddQuads(partInCell, texture, shapedMask, &cell)) return false;
    }
    return true;
}

// Adds a polygon that has already been clipped. If it lies in a cell of a mask's shape, the shape determines
// its opacity.
bool CanvasDrawList::AddQuads(const UiPolygon& polygon, const TextureRef& texture,
                              const MaskState* shapedMask, const ShapeCell* cell) {
    if (polygon.count < 3) return true;

    const TextureRef maskTexture = shapedMask ? shapedMask->component->GetShape()->texture : nullptr;
    QuadBuffer::Batch* batch = BatchFor(texture, maskTexture);
    if (!batch) return false;

    const std::size_t previousVertexCount = elementQuads.size();
    QuadVertex quadVertex{.texture = SlotOf(texture, *batch), .mask = SlotOf(maskTexture, *batch)};
    polygon.ToQuads([&](const UiVertex& vertex) {
        quadVertex.position = vertex.position;
        quadVertex.uv = vertex.uv;
        if (cell) {
            const glm::vec4 position(vertex.position, 1);
            quadVertex.maskUv = {glm::dot(cell->u, position), glm::dot(cell->v, position)};
        }
        const glm::vec4 color = glm::clamp(glm::vec4(vertex.color), 0.0f, 1.0f) * 255.0f + 0.5f;
        for (int i = 0; i < 4; ++i) quadVertex.color[i] = static_cast<std::uint8_t>(color[i]);
        elementQuads.push_back(quadVertex);
    });

    const int addedQuads = static_cast<int>(elementQuads.size() - previousVertexCount) / 4;
    if (fixedBatch < 0) batch->quadCount += addedQuads;
    return true;
}

// Returns the batch for quads with this texture and mask: the last batch, or a new one if the last one has no
// room for them. While an element is updated in place, returns its current batch, or null if that batch lacks
// the texture or the mask.
QuadBuffer::Batch* CanvasDrawList::BatchFor(const TextureRef& texture, const TextureRef& maskTexture) {
    if (fixedBatch >= 0) {
        if (fixedBatch >= static_cast<int>(quads.batches.size())) return nullptr;
        QuadBuffer::Batch& batch = quads.batches[fixedBatch];
        return Lacks(batch, texture) || Lacks(batch, maskTexture) ? nullptr : &batch;
    }

    if (quads.batches.empty()) quads.batches.emplace_back();
    if (!HasRoomFor(quads.batches.back(), texture, maskTexture)) {
        const int firstQuad = quads.batches.back().firstQuad + quads.batches.back().quadCount;
        quads.batches.push_back({.firstQuad = firstQuad});
    }

    QuadBuffer::Batch& batch = quads.batches.back();
    if (Lacks(batch, texture)) batch.textures.push_back(texture);
    if (Lacks(batch, maskTexture)) batch.textures.push_back(maskTexture);
    return &batch;
}

}  // namespace engine
