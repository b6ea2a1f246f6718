/*
 * Turns the graphics below a canvas into batches of quads in world space, and repeats as little of
 * that work as possible. Update first lists the elements with the groups and masks around them,
 * then updates opacities and mask planes, and finally compares versions to find changed elements.
 * A changed element is redrawn in its old range of quads if it still fits there; otherwise
 * everything is drawn again. Groups and masks refer to outer ones by index, and outer ones come
 * first in their lists, so a single pass updates them.
 */
#include "engine/ui/CanvasContent.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"
#include "engine/ui/SpriteGrid.h"
#include "engine/ui/UiMesh.h"

namespace engine {

// Compares only the structure, not the recorded versions, opacities or planes. The indices of
// outer entries are comparable because both trees were gathered in the same order.
bool CanvasContent::Tree::IsLike(const Tree& other) const {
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

// Gathers into `found` and adopts it only if the structure differs. Otherwise the old tree stays,
// with the versions and quad ranges recorded in its elements.
const std::vector<CanvasContent::Element>& CanvasContent::Elements(const SceneObject& root) {
    if (treeVersion == Transform::treeVersion) return tree.elements;
    treeVersion = Transform::treeVersion;
    found.elements.clear();
    found.groups.clear();
    found.clips.clear();
    Around around;
    // The canvas may be nested, so the groups and masks of its ancestors apply to it too.
    EnterFromTop(root.Parent().Raw(), around);
    Gather(root, around, true);
    // Mostly it is another canvas that changed.
    if (!found.IsLike(tree)) {
        std::swap(found, tree);
        // Makes the next Update draw everything, because the new elements have no quads yet.
        treeChanged = true;
    }
    // Releases the graphics of the tree that isn't used, whether it is the rejected or the former
    // one.
    found.elements.clear();
    return tree.elements;
}

void CanvasContent::Clear() { *this = CanvasContent(); }

// Visits the parents first, so outer groups and masks get lower indices and `around` ends with the
// innermost ones.
void CanvasContent::EnterFromTop(const SceneObject* object, Around& around) {
    if (!object) return;
    EnterFromTop(object->Parent().Raw(), around);
    for (const auto& component : object->Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (auto* group = dynamic_cast<CanvasGroup*>(component.Raw())) EnterGroup(*group, around);
        if (auto* mask = dynamic_cast<Mask*>(component.Raw())) EnterMask(*mask, around);
    }
}

void CanvasContent::EnterGroup(const CanvasGroup& group, Around& around) {
    // The index -1 means that nothing is outside, so a group that ignores its parents starts from
    // full opacity.
    found.groups.push_back({&group, group.GetIgnoresParents() ? -1 : around.group, 1, true});
    around.group = static_cast<int>(found.groups.size()) - 1;
}

void CanvasContent::EnterMask(const Mask& mask, Around& around) {
    found.clips.push_back({&mask, around.clip, 0, nullptr, true, {}, {}});
    around.clip = static_cast<int>(found.clips.size()) - 1;
}

// Adds an object before its children, so the children are drawn over it. `around` is passed by
// value, which keeps an object's groups and masks from affecting its siblings.
void CanvasContent::Gather(const SceneObject& object, Around around, bool isRoot) {
    if (!object.ActiveInHierarchy()) return;
    std::size_t first = found.elements.size();
    Around inside = around;  // of the object's own mask
    for (const auto& component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        // Graphics get the outer clip, because a mask cuts only the children of its object.
        if (auto* graphic = dynamic_cast<Graphic*>(component.Raw()))
            found.elements.push_back({Ptr<Graphic>(graphic), around.group, around.clip});
        else if (auto* group = dynamic_cast<CanvasGroup*>(component.Raw()))
            EnterGroup(*group, inside);
        else if (auto* mask = dynamic_cast<Mask*>(component.Raw()))
            EnterMask(*mask, inside);
        else if (auto* canvas = dynamic_cast<Canvas*>(component.Raw());
                 canvas && !isRoot && canvas->GetOwnOrder()) {
            // A nested canvas with its own order is drawn separately. Its children are left out
            // here, and so are graphics of the same object that were added before the canvas
            // component was reached.
            found.elements.resize(first);
            return;
        }
    }
    // A group also applies to its own object's graphics, including those listed before it.
    for (std::size_t i = first; i < found.elements.size(); ++i) found.elements[i].group = inside.group;
    for (const auto& child : object.Children()) Gather(*child, inside, false);
}

// Opacities multiply along the chain: an alpha of 0.5 inside a group with opacity 0.4 gives 0.2.
void CanvasContent::UpdateGroups(bool all) {
    bool any = all || groupVersion != CanvasGroup::version;
    groupVersion = CanvasGroup::version;
    for (Group& group : tree.groups) {
        // Reset in every update, or HasChanged would report an old change again.
        group.changed = false;
        if (!any) continue;
        float opacity = group.group->GetAlpha() * (group.outer >= 0 ? tree.groups[group.outer].opacity : 1);
        group.changed = group.opacity != opacity;
        group.opacity = opacity;
    }
}

namespace {

// The sides of a rectangle in the plane of an object, as planes of the world that point inwards.
std::array<glm::vec4, 4> SidesOf(const glm::mat4& toLocal, glm::vec2 min, glm::vec2 max) {
    // Multiplying a local plane by toLocal from the right gives a plane for world positions. Its
    // dot product with a position is negative outside: if min.x is 10, a local x of 12 gives 2 and
    // 7 gives -3.
    return {glm::vec4(1, 0, 0, -min.x) * toLocal, glm::vec4(-1, 0, 0, max.x) * toLocal,
            glm::vec4(0, 1, 0, -min.y) * toLocal, glm::vec4(0, -1, 0, max.y) * toLocal};
}

}  // namespace

void CanvasContent::UpdateClips(bool all) {
    for (Clip& clip : tree.clips) {
        const Transform& t = clip.mask->transform();
        const SpriteRef& shape = clip.mask->GetShape();
        // A change of an outer mask affects everything inside, so it is passed on. The outer flag
        // is already current, as that mask comes earlier in the list.
        clip.changed = all || clip.place != t.Version() || clip.shape != shape.get() ||
                       (clip.outer >= 0 && tree.clips[clip.outer].changed);
        if (!clip.changed) continue;
        glm::mat4 toLocal = glm::inverse(t.WorldMatrix());
        clip.place = t.Version();
        clip.shape = shape.get();
        clip.whole = {SidesOf(toLocal, t.RectMin(), t.RectMax()), {}, {}};
        clip.cells.clear();
        if (!shape) continue;
        SpriteGrid(*shape, t.RectMin(), t.RectMax())
            .ForCells([&](glm::vec2 min, glm::vec2 max, glm::vec2 uvMin, glm::vec2 uvMax) {
                // Maps positions linearly to texture coordinates. For a cell from 10 to 30 with
                // coordinates from 0.25 to 0.75, the scale is 0.025 and the offset 0, so position
                // 20 gets 0.5.
                glm::vec2 scale = (uvMax - uvMin) / (max - min), offset = uvMin - min * scale;
                clip.cells.push_back({SidesOf(toLocal, min, max),
                                      glm::vec4(scale.x, 0, 0, offset.x) * toLocal,
                                      glm::vec4(0, scale.y, 0, offset.y) * toLocal});
            });
    }
}

// Relies on the flags that UpdateGroups and UpdateClips set, so both must run first.
bool CanvasContent::HasChanged(const Element& element) const {
    return element.look != element.graphic->Version() ||
           element.place != element.graphic->transform().Version() ||
           (element.group >= 0 && tree.groups[element.group].changed) ||
           (element.clip >= 0 && tree.clips[element.clip].changed);
}

void CanvasContent::Update(const SceneObject& root) {
    root.transform.Size();  // settles the layout: only then do versions tell what changed
    Elements(root);
    bool all = std::exchange(treeChanged, false);
    Ptr<Canvas> canvas = root.Get<Canvas>();
    screen = canvas ? canvas->Root().Raw() : nullptr;
    pixels = canvas ? canvas->ScaleFactor() : 1;
    UpdateGroups(all);
    UpdateClips(all);
    bool any = all;
    // Stops at the first element that doesn't fit in place, since DrawAll replaces all quads
    // anyway.
    for (std::size_t i = 0; i < tree.elements.size() && !all; ++i) {
        if (!HasChanged(tree.elements[i])) continue;
        any = true;
        all = !DrawInPlace(tree.elements[i]);
    }
    if (all) DrawAll();
    if (any) ++quads.version;
}

void CanvasContent::DrawAll() {
    quads.vertices.clear();
    quads.batches.clear();
    for (Element& element : tree.elements) {
        element.firstQuad = static_cast<int>(quads.vertices.size() / 4);
        std::size_t before = quads.batches.size();
        drawn.clear();
        Draw(element);
        element.quadCount = static_cast<int>(drawn.size() / 4);
        // If the element opened another batch after existing ones, its quads may be spread over
        // several. It then gets -1, which keeps DrawInPlace from treating them as one batch.
        element.batch =
            before == quads.batches.size() || before == 0 ? static_cast<int>(quads.batches.size()) - 1 : -1;
        quads.vertices.insert(quads.vertices.end(), drawn.begin(), drawn.end());
    }
}

// An element that still has as many quads, of textures that its batch knows, takes the place of its former
// look.
bool CanvasContent::DrawInPlace(Element& element) {
    // An element without quads may continue even without a batch: it fits if it stays empty.
    if (element.quadCount > 0 && element.batch < 0) return false;
    drawn.clear();
    // While this is set, BatchFor accepts no other batch and AddQuads leaves the quad counts
    // alone. It must be reset before DrawAll can append batches again.
    fixedBatch = std::max(element.batch, 0);
    bool fits = Draw(element) && static_cast<int>(drawn.size()) == element.quadCount * 4;
    fixedBatch = -1;
    if (fits) std::copy(drawn.begin(), drawn.end(), quads.vertices.begin() + element.firstQuad * 4);
    return fits;
}

// From the lower left corner of the outermost canvas, which is that of the screen.
glm::vec3 CanvasContent::ToWholePixels(const Transform& place) const {
    if (!screen || screen->GetMode() == Canvas::Kind::World) return glm::vec3(0);
    const Transform& t = screen->transform();
    glm::vec2 at = (glm::vec2(t.ToLocal(place.Position())) - t.RectMin()) * pixels;
    // With w = 0, the shift is rotated and scaled but not translated. At pixel 10.3 and a scale
    // factor of 2, it is -0.3 pixels, or -0.15 canvas units.
    return t.WorldMatrix() * glm::vec4((glm::round(at) - at) / pixels, 0, 0);
}

// Returns false only if a quad can't go into the fixed batch, so DrawAll can ignore the result.
bool CanvasContent::Draw(Element& element) {
    Graphic& graphic = *element.graphic;
    const UiMesh& mesh = graphic.Mesh();
    const glm::mat4& toWorld = graphic.transform().WorldMatrix();
    // Recorded before the early return, so an invisible element doesn't count as changed in every
    // frame.
    element.look = graphic.Version();
    element.place = graphic.transform().Version();
    glm::vec4 tint = graphic.GetTint();
    if (element.group >= 0) tint.a *= tree.groups[element.group].opacity;
    // An element that fades out completely loses its quads, so it no longer fits in place and
    // causes a full redraw.
    if (tint.a <= 0) return true;
    glm::vec3 shift = graphic.WantsWholePixels() ? ToWholePixels(graphic.transform()) : glm::vec3(0);
    UiPiece piece;
    for (std::size_t i = 0; i < mesh.vertices.size(); i += 4) {
        piece.count = 4;
        bool visible = false;
        for (int k = 0; k < 4; ++k) {
            UiVertex& corner = piece.corners[k] = mesh.vertices[i + k];
            corner.position = glm::vec3(toWorld * glm::vec4(corner.position, 1)) + shift;
            corner.color = Color(corner.color * tint);
            visible |= corner.color.a > 0;
        }
        // The first corner determines the texture of the whole quad; a negative index means none.
        int texture = piece.corners[0].texture;
        if (visible && !DrawCut(piece, element.clip, texture < 0 ? nullptr : mesh.textures[texture]))
            return false;
    }
    return true;
}

// What is left of a quad inside of all masks around it. The innermost shape is told to the renderer; outer
// ones count as rectangles.
bool CanvasContent::DrawCut(const UiPiece& quad, int innermost, const TextureRef& texture) {
    if (innermost < 0) return AddQuads(quad, texture, nullptr, nullptr);
    UiPiece piece = quad;
    const Clip* shape = nullptr;
    for (int i = innermost; i >= 0 && piece.count > 0; i = tree.clips[i].outer) {
        // Cells are kept only for the innermost mask with a shape, since a vertex has coordinates
        // for one mask texture.
        if (!shape && !tree.clips[i].cells.empty()) shape = &tree.clips[i];
        for (const glm::vec4& side : tree.clips[i].whole.sides) piece.Cut(side);
    }
    if (piece.count == 0) return true;
    if (!shape) return AddQuads(piece, texture, nullptr, nullptr);
    for (const Cell& cell : shape->cells) {
        UiPiece part = piece;
        // Each cell maps to its own part of the shape's texture, so the piece is divided among
        // several cells.
        if (shape->cells.size() > 1)
            for (const glm::vec4& side : cell.sides) part.Cut(side);
        if (!AddQuads(part, texture, shape, &cell)) return false;
    }
    return true;
}

bool CanvasContent::AddQuads(const UiPiece& piece, const TextureRef& texture, const Clip* shape,
                             const Cell* cell) {
    // Fewer than three corners have no area. This counts as success, as there is nothing to draw.
    if (piece.count < 3) return true;
    const TextureRef mask = shape ? shape->mask->GetShape()->texture : nullptr;
    QuadBuffer::Batch* batch = BatchFor(texture, mask);
    if (!batch) return false;
    // BatchFor has already made sure that the batch contains both textures, so the search finds
    // them.
    auto slotOf = [&](const TextureRef& wanted) {
        return wanted ? static_cast<std::uint8_t>(
                            std::find(batch->textures.begin(), batch->textures.end(), wanted) -
                            batch->textures.begin())
                      : QuadVertex::none;
    };
    std::uint8_t textureSlot = slotOf(texture), maskSlot = slotOf(mask);
    std::size_t before = drawn.size();
    piece.ToQuads([&](const UiVertex& corner) {
        glm::vec4 place(corner.position, 1);
        // Adding 0.5 makes the later truncation round to the nearest value: 0.5 becomes 128, and 1
        // stays 255.
        glm::vec4 color = glm::clamp(glm::vec4(corner.color), 0.0f, 1.0f) * 255.0f + 0.5f;
        drawn.push_back({corner.position,
                         corner.uv,
                         cell ? glm::vec2(glm::dot(cell->u, place), glm::dot(cell->v, place)) : glm::vec2(0),
                         {static_cast<std::uint8_t>(color.r), static_cast<std::uint8_t>(color.g),
                          static_cast<std::uint8_t>(color.b), static_cast<std::uint8_t>(color.a)},
                         textureSlot,
                         maskSlot});
    });
    // Quads redrawn in place are already included in the count.
    if (fixedBatch < 0) batch->quadCount += static_cast<int>(drawn.size() - before) / 4;
    return true;
}

// The last batch if it knows the textures or has room for them, or a new one.
QuadBuffer::Batch* CanvasContent::BatchFor(const TextureRef& texture, const TextureRef& mask) {
    // A null texture needs no slot, so it is never missing.
    auto missing = [&](const QuadBuffer::Batch& batch, const TextureRef& wanted) {
        return wanted &&
               std::find(batch.textures.begin(), batch.textures.end(), wanted) == batch.textures.end();
    };
    if (fixedBatch >= 0) {
        if (fixedBatch >= static_cast<int>(quads.batches.size())) return nullptr;
        QuadBuffer::Batch& batch = quads.batches[fixedBatch];
        return missing(batch, texture) || missing(batch, mask) ? nullptr : &batch;
    }
    if (quads.batches.empty() || quads.batches.back().textures.size() +
                                         missing(quads.batches.back(), texture) +
                                         missing(quads.batches.back(), mask) >
                                     static_cast<std::size_t>(QuadBuffer::maxTextures)) {
        // The new batch starts where the last one ends: after 5 quads from quad 10, it starts at
        // 15.
        int first =
            quads.batches.empty() ? 0 : quads.batches.back().firstQuad + quads.batches.back().quadCount;
        quads.batches.push_back({{}, first, 0});
    }
    QuadBuffer::Batch& batch = quads.batches.back();
    if (missing(batch, texture)) batch.textures.push_back(texture);
    // Checked after the texture was added, so one that also serves as the mask is stored once.
    if (missing(batch, mask)) batch.textures.push_back(mask);
    return &batch;
}

}  // namespace engine
