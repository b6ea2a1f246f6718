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

// The quads of all elements of a canvas, in drawing order and clipped by their masks. They are cached; only
// elements that have changed are rebuilt.
class CanvasDrawList {
public:
    struct Element {
        Ptr<Graphic> graphic;
        int group, clip;  // indices of the innermost ones that contain the element, or -1
        unsigned graphicVersion = 0, transformVersion = 0;
        int firstQuad = 0, quadCount = 0;
        int batch = -1;  // index of the batch; -1 if the quads may be in several
    };

    // Returns the elements of the canvas in drawing order. The tree is only searched again if
    // Transform::treeVersion has changed.
    const std::vector<Element>& Elements(const SceneObject& root);
    void Update(const SceneObject& root);
    void Clear();

    QuadBuffer& Quads() { return quads; }  // in world space; for overlays, in screen pixels

private:
    struct Group {
        const CanvasGroup* group;
        int outer;
        float opacity;
        bool changed;
    };
    // One cell of a mask: its edges as world-space planes and, for masks with a shape, the mapping from world
    // positions to the sprite's texture coordinates.
    struct Cell {
        std::array<glm::vec4, 4> sides;
        glm::vec4 u, v;
    };
    struct Clip {
        const Mask* mask;
        int outer;
        unsigned transformVersion;
        const Sprite* shape;
        bool changed;
        Cell whole;
        std::vector<Cell> cells;  // nine-slice cells of the shape
    };
    struct Enclosing {
        int group = -1, clip = -1;
    };

    void EnterAncestors(const SceneObject* object, Enclosing& enclosing);
    void EnterGroup(const CanvasGroup& group, Enclosing& enclosing);
    void EnterMask(const Mask& mask, Enclosing& enclosing);
    void Gather(const SceneObject& object, Enclosing enclosing, bool isRoot);

    void UpdateGroups(bool all);
    void UpdateClips(bool all);
    bool HasChanged(const Element& element) const;
    void DrawAll();
    bool DrawInPlace(Element& element);

    glm::vec3 PixelSnapOffset(const Transform& transform) const;
    // Appends the element's quads to `elementQuads`. Returns false if fixedBatch is set and that batch lacks
    // one of the textures.
    bool Draw(Element& element);
    bool DrawClipped(const UiPolygon& piece, int clip, const TextureRef& texture);
    bool AddQuads(const UiPolygon& piece, const TextureRef& texture, const Clip* shape, const Cell* cell);
    QuadBuffer::Batch* BatchFor(const TextureRef& texture, const TextureRef& mask);

    struct Tree {
        std::vector<Element> elements;
        std::vector<Group> groups;
        std::vector<Clip> clips;

        bool HasSameStructure(const Tree& other) const;  // ignores cached values
    };

    Tree tree, newTree;
    unsigned treeVersion = 0, groupVersion = 0;
    bool treeChanged = true;

    const Canvas* screen = nullptr;  // the outermost canvas; set by Update
    float pixelScale = 1;            // screen pixels per reference pixel

    QuadBuffer quads;
    std::vector<QuadVertex> elementQuads;  // quads of the element being drawn
    int fixedBatch = -1;                   // batch to use when an element is updated in place, or -1
};

}  // namespace engine
