#include "tests/tour/runner/DisplayFaults.h"

#include <algorithm>
#include <glm/common.hpp>
#include <limits>
#include <regex>
#include <vector>

#include "engine/core/Screen.h"
#include "engine/core/World.h"
#include "engine/draw/RenderTexture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasDrawList.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace {

// A rectangle on the screen, in pixels.
struct Area {
    glm::vec2 min{std::numeric_limits<float>::max()}, max{std::numeric_limits<float>::lowest()};

    glm::vec2 Size() const { return glm::max(max - min, glm::vec2(0)); }
    bool IsEmpty() const { return Size().x <= 0 || Size().y <= 0; }
    bool Contains(const Area& other) const { return SharedWith(other).Size() == other.Size(); }
    Area SharedWith(const Area& other) const { return {glm::max(min, other.min), glm::min(max, other.max)}; }
};

struct DrawnElement {
    const Graphic* graphic;
    const Text* text;  // null if the element isn't a text
    Area area;
    float textureHeight;  // height in texture pixels of the part of a texture that a picture shows
};

// Returns the area of the screen that an element covers. It is empty if the element is mostly transparent.
Area AreaOf(const CanvasDrawList::Element& element, const Canvas& canvas, const QuadBuffer& quads) {
    constexpr int minAlpha = 100;
    Area area;
    for (int quad = element.firstQuad; quad < element.firstQuad + element.quadCount; ++quad)
        for (int corner = 0; corner < 4; ++corner) {
            const QuadVertex& vertex = quads.CornersOf(quad)[corner];
            if (vertex.color[3] < minAlpha) continue;
            const glm::vec2 point = Canvas::WorldToScreen(canvas.Object(), vertex.position);
            area.min = glm::min(area.min, point);
            area.max = glm::max(area.max, point);
        }
    return area.SharedWith({glm::vec2(0), Screen::Size()});
}

// Returns the height in texture pixels of the part that a picture shows, or 0 for other elements.
float TextureHeightOf(const CanvasDrawList::Element& element, const QuadBuffer& quads) {
    const auto* picture = dynamic_cast<const RawImage*>(element.graphic.Raw());
    if (!picture || !picture->GetTexture() || element.quadCount == 0) return 0;
    const QuadVertex* corners = quads.CornersOf(element.firstQuad);
    const auto [min, max] = std::minmax({corners[0].uv.y, corners[1].uv.y, corners[2].uv.y});
    return (max - min) * static_cast<float>(picture->GetTexture()->height);
}

// Returns all visible UI elements, from back to front.
std::vector<DrawnElement> DrawnElements() {
    std::vector<DrawnElement> drawn;
    for (Canvas* canvas : Canvas::BackToFront()) {
        CanvasDrawList& list = canvas->UpdateDrawList();
        for (const auto& element : list.UpdateElements(*canvas->Object())) {
            const Graphic* graphic = element.graphic.Raw();
            const Area area = AreaOf(element, *canvas, list.Quads());
            if (area.IsEmpty()) continue;
            const float textureHeight = TextureHeightOf(element, list.Quads());
            drawn.push_back({graphic, dynamic_cast<const Text*>(graphic), area, textureHeight});
        }
    }
    return drawn;
}

// Returns true if the areas of two texts share more than their edges.
bool Overlap(const Area& one, const Area& other) {
    const glm::vec2 shared = one.SharedWith(other).Size();
    const glm::vec2 smaller = glm::min(one.Size(), other.Size());
    return shared.x > smaller.x * 0.1f && shared.y > smaller.y * 0.35f;
}

// Returns true if the picture shows footballers that were rendered for a smaller screen. Ignores pictures of
// effects, which don't cache frames: they have a fixed resolution.
bool IsBlurred(const RawImage& picture, const DrawnElement& drawn) {
    constexpr float tolerance = 1.5f;  // because footballers grow while they are dragged
    const auto* target = dynamic_cast<const RenderTexture*>(picture.GetTexture().get());
    const bool showsFootballers = target && target->maxCachedFrames > 0;
    return showsFootballers && drawn.area.Size().y > drawn.textureHeight * tolerance;
}

std::string Describe(const Text& text) { return text.Object()->name + " (\"" + text.GetText() + "\")"; }

std::string FindFaultIn(const Text& text, bool expectsNames) {
    static const std::regex key("[A-Z0-9]+(_[A-Z0-9]+)+");
    // Text with an unfilled placeholder, or with a gap where an empty name was inserted.
    static const std::regex gap("^ | [,.]|\\{[0-9]");
    if (!text.Fits()) return Describe(text) + " is cut off";
    if (std::regex_match(text.GetText(), key)) return Describe(text) + " has no translation";
    if (expectsNames && std::regex_search(text.GetText(), gap)) return Describe(text) + " is incomplete";
    return "";
}

// Searches for a text that overlaps another one behind it. Ignores texts with something in between, such as
// the panel of a dialog.
std::string FindOverlap(const std::vector<DrawnElement>& drawn) {
    for (auto back = drawn.begin(); back != drawn.end(); ++back) {
        if (!back->text) continue;
        for (auto front = back + 1; front != drawn.end(); ++front) {
            if (!front->text || !Overlap(back->area, front->area)) continue;
            const Area shared = back->area.SharedWith(front->area);
            const bool isSeparated = std::any_of(back + 1, front, [&](const DrawnElement& between) {
                return !between.text && between.area.Contains(shared);
            });
            if (!isSeparated) return Describe(*front->text) + " overlaps " + Describe(*back->text);
        }
    }
    return "";
}

}  // namespace

std::string FindDisplayFault(bool expectsNames) {
    for (const auto& text : World::FindAll<Text>()) {
        if (!text->IsActiveAndEnabled() || CanvasGroup::OpacityOf(text->Object()) <= 0) continue;
        if (const std::string fault = FindFaultIn(*text, expectsNames); !fault.empty()) return fault;
    }

    const std::vector<DrawnElement> drawn = DrawnElements();
    for (const auto& element : drawn) {
        const auto* picture = dynamic_cast<const RawImage*>(element.graphic);
        if (!picture) continue;
        if (!picture->GetTexture()) return picture->Object()->name + " has no picture";
        if (IsBlurred(*picture, element)) return picture->Object()->name + " is blurred";
    }
    return FindOverlap(drawn);
}
