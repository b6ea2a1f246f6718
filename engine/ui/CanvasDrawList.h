#pragma once
#include <array>
#include <glm/vec4.hpp>
#include <vector>

#include "engine/core/SceneObject.h"
#include "engine/draw/QuadBuffer.h"

namespace engine {

class Canvas;
class CanvasGroup;
class Graphic;
class Mask;
struct UiPolygon;

// The quads of all UI elements of a canvas, in drawing order and clipped by their masks. The quads are
// cached; only those of elements that have changed are rebuilt.
class CanvasDrawList {
public:
    struct Element {
        Ptr<Graphic> graphic;
        int group, mask;  // indices of the innermost canvas group and mask around the element, or -1
        unsigned graphicVersion = 0, transformVersion = 0;
        int firstQuad = 0, quadCount = 0;
        // Index of the batch that contains the quads of this element; -1 if they may span several batches.
        int batch = -1;
    };

    // Returns the elements of the canvas in drawing order. Only searches the object tree again if
    // Transform::treeVersion has changed. `root` is the object of the canvas.
    const std::vector<Element>& UpdateElements(const SceneObject& root);
    void Update(const SceneObject& root);  // also updates the quads
    void Clear();

    // Vertex positions are in world space or, for overlays, in screen pixels.
    QuadBuffer& Quads() { return quads; }

private:
    struct GroupState {
        const CanvasGroup* component;
        int outer;  // index of the enclosing canvas group, or -1
        float opacity;
        bool hasChanged;
    };
    using Sides = std::array<glm::vec4, 4>;  // the edges of a rectangle as world-space planes
    // A part of a mask's shape. `u` and `v` convert world positions to texture coordinates of its sprite.
    struct ShapeCell {
        Sides sides;
        glm::vec4 u, v;
    };
    struct MaskState {
        const Mask* component;
        int outer;  // index of the enclosing mask, or -1
        unsigned transformVersion;
        const Sprite* shape;
        bool hasChanged;
        Sides sides;
        std::vector<ShapeCell> cells;  // nine-slice cells of the shape; empty if the mask has no shape

        void Update();  // recalculates the sides and cells from the component
    };
    // The innermost canvas group and mask around an object, as indices into the lists of Tree. -1: none.
    struct Container {
        int group = -1, mask = -1;
    };

    // Add canvas groups and masks to `newTree`, and update the container to the innermost ones.
    void EnterAncestors(const SceneObject* object, Container& container);
    void EnterGroup(const CanvasGroup& group, Container& container);
    void EnterMask(const Mask& mask, Container& container);
    // Adds the elements of the object and its descendants to `newTree`, with their canvas groups and masks.
    void AddElements(const SceneObject& object, Container container, bool isRoot);

    void UpdateGroups(bool updatesAll);
    void UpdateMasks(bool updatesAll);
    bool HasChanged(const Element& element) const;
    void DrawAll();
    bool DrawChangesInPlace();
    bool DrawInPlace(Element& element);

    glm::vec4 TintOf(const Element& element) const;
    glm::vec3 PixelSnapOffset(const Transform& transform) const;
    // Append quads to `elementQuads`. Return false if these need a texture that the batch `fixedBatch`
    // doesn't contain.
    bool Draw(Element& element);
    bool DrawMasked(const UiPolygon& quad, int innermostMask, const TextureRef& texture);
    bool AddQuads(const UiPolygon& polygon, const TextureRef& texture, const MaskState* shapedMask = nullptr,
                  const ShapeCell* cell = nullptr);
    QuadBuffer::Batch* BatchFor(const TextureRef& texture, const TextureRef& maskTexture);

    // A snapshot of the canvas: its elements, and the canvas groups and masks that affect them.
    struct Tree {
        std::vector<Element> elements;
        std::vector<GroupState> groups;
        std::vector<MaskState> masks;

        bool HasSameStructure(const Tree& other) const;  // ignores cached values such as opacities
    };

    Tree tree, newTree;
    unsigned treeVersion = 0, opacityVersion = 0;
    bool treeChanged = true;

    const Canvas* rootCanvas = nullptr;  // the outermost canvas of the UI tree; set by Update
    float pixelScale = 1;                // screen pixels per reference pixel

    QuadBuffer quads;
    std::vector<QuadVertex> elementQuads;  // quads of the element being drawn
    // While DrawInPlace updates an element, the index of the batch that already contains it; otherwise -1.
    int fixedBatch = -1;
};

}  // namespace engine
