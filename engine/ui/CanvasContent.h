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
struct UiPiece;

// What one canvas draws: all its elements in their order, cut by their masks. Kept from frame to frame; only
// elements that changed are computed again.
class CanvasContent {
public:
    struct Element {
        Ptr<Graphic> graphic;
        int group, clip;  // innermost ones around it, or -1
        unsigned look = 0, place = 0;
        int firstQuad = 0, quadCount = 0;
        int batch = -1;  // the only one that it is part of, or -1
    };

    // Below the canvas's object; found again only when objects came, went or changed places.
    const std::vector<Element>& Elements(const SceneObject& root);
    void Update(const SceneObject& root);
    void Clear();

    QuadBuffer& Quads() { return quads; }  // in world space, for canvases over everything screen pixels

private:
    struct Group {
        const CanvasGroup* group;
        int outer;
        float opacity;
        bool changed;
    };
    // A part of a mask, seen from the world: the sides that bound it and, for shapes, where it lies in the
    // sprite.
    struct Cell {
        std::array<glm::vec4, 4> sides;
        glm::vec4 u, v;
    };
    struct Clip {
        const Mask* mask;
        int outer;
        unsigned place;
        const Sprite* shape;
        bool changed;
        Cell whole;
        std::vector<Cell> cells;  // of its shape
    };
    struct Around {
        int group = -1, clip = -1;
    };

    void EnterFromTop(const SceneObject* object, Around& around);
    void EnterGroup(const CanvasGroup& group, Around& around);
    void EnterMask(const Mask& mask, Around& around);
    void Gather(const SceneObject& object, Around around, bool isRoot);

    void UpdateGroups(bool all);
    void UpdateClips(bool all);
    bool HasChanged(const Element& element) const;
    void DrawAll();
    bool DrawInPlace(Element& element);

    glm::vec3 ToWholePixels(const Transform& place) const;
    // Adds the element's quads to `drawn`; false when textures don't fit into the batch that they have to.
    bool Draw(Element& element);
    bool DrawCut(const UiPiece& piece, int clip, const TextureRef& texture);
    bool AddQuads(const UiPiece& piece, const TextureRef& texture, const Clip* shape, const Cell* cell);
    QuadBuffer::Batch* BatchFor(const TextureRef& texture, const TextureRef& mask);

    struct Tree {
        std::vector<Element> elements;
        std::vector<Group> groups;
        std::vector<Clip> clips;

        bool IsLike(const Tree& other) const;  // but for what was computed of it
    };

    Tree tree, found;
    unsigned treeVersion = 0, groupVersion = 0;
    bool treeChanged = true;

    const Canvas* screen = nullptr;  // the outermost canvas, while elements are drawn
    float pixels = 1;                // of the screen for one of its reference pixels

    QuadBuffer quads;
    std::vector<QuadVertex> drawn;  // of the element at hand
    int fixedBatch = -1;            // has to do for an element that is drawn in its place
};

}  // namespace engine
